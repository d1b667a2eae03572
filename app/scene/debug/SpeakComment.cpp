/*
 * Lists the character groups by nickname and plays a test script with the chosen one as the main
 * character. A touch on a row just stores the group and colours its label; the start button reads
 * that group, sets up the run and pushes the novel scene, which returns here when it finishes.
 */
#include "app/scene/debug/SpeakComment.h"

#include <map>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/debug/TouchRow.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ListView.h"
#include "lib/Assert.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

namespace master = parameter::master;

namespace {

constexpr int FIRST_OTHER_GROUP_ID = 2000, CHARACTERS_A_GROUP = 100;

}  // namespace

void SpeakComment::onEnter() {
    Base::onEnter();
    // onEnter runs again when the novel returns, and the list and the choice have to survive that.
    if (std::exchange(_isBuilt, true)) return;
    addList();
    addStartButton();
}

void SpeakComment::addList() {
    // Characters that share a group fall into one row, which takes the nickname set last. The map
    // also sorts the rows by group id.
    std::map<int, std::string> names;
    for (const master::Character& character : rules().getCharacters()) {
        const master::CharacterGroup& group = *character.characterGroup;
        if (group.characterGroupId < FIRST_OTHER_GROUP_ID) names[group.characterGroupId] = group.nickname;
    }
    const Size window = Engine::getInstance()->windowSize();
    ListView* const list = ListView::create();
    list->setContentSize(window);
    const auto onTouch = [this](int groupId, Label* label) { select(groupId, label); };
    for (const auto& [groupId, name] : names)
        list->pushBackCustomItem(parts::createTouchRow(name, groupId, window.width, onTouch));
    addChild(list);
}

void SpeakComment::addStartButton() {
    BuilderNode* const layout = BuilderNode::createFromFile("ccbi/scene/SpeakComment.ccbi");
    layout->setHandler("start", [this] { start(); });
    addChild(layout);
}

void SpeakComment::select(int groupId, Label* label) {
    _groupId = groupId;
    if (_selectedLabel) _selectedLabel->setColor(Color3B::WHITE);
    _selectedLabel = label;
    label->setColor(Color3B::RED);
}

void SpeakComment::start() {
    // The first character of the group: 1001 * 100 + 1 = 100101. Before any touch the group is the
    // default one, though no row is red.
    const auto* const character = rules().findCharacterById(_groupId * CHARACTERS_A_GROUP + 1);
    if (!ASSERTED(character)) return;
    // Set before the push, so that the novel scene starts with this character in place.
    thisRun::characters().setMainCharacterBase(thisRun::characters().createDummyCharacter(character));
    auto* const argument = createArgument<ProduceNovelArgument>();
    argument->scriptPath = "script/test/testSpeakComment.lua";
    argument->finishCallback = [] { Manager::getInstance()->returnScene(); };
    Manager::getInstance()->pushScene("ProduceNovel", argument);
}

}  // namespace talvek::scene
