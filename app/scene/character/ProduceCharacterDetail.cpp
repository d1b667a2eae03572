/*
 * Shows one raised character as a 3D model beside a panel and four tabs. The static push functions
 * gather everything into an argument and push the scene by name; the first onEnter reads that
 * argument and builds model, panel and tabs. Later entries find the tabs already there and only
 * restore the music and the chosen tab. A character the player doesn't own is held by a shared
 * pointer in the argument, next to the bare pointer that the views use.
 */
#include "app/scene/character/ProduceCharacterDetail.h"

#include "app/3d/CharacterModel.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/ProduceCharacterViews.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/talk/CharacterTalk.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/CharacterViews.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parameter::user::ProduceCharacter;

namespace {

constexpr float BACKGROUND_DEPTH = 500, TAB_SPACING = -4;
const Vec3 CAMERA_FROM_CHEST{-1.61595f, -10.016205f, 744.65686f}, ROTATION_WITH_CHEST{-15.5f, 0, 0};
const Vec3 CAMERA_WITHOUT_CHEST{31.418015f, 112.27214f, 647.95831f}, ROTATION_WITHOUT_CHEST{-12.814346f, 2.683099f, 0};

// `character` is what the scene reads, while `owner` only keeps it alive. A null owner is right
// for a character that the player's own data holds.
void pushWithoutChat(const ProduceCharacter* character, std::shared_ptr<ProduceCharacter> owner, bool isTalkButtonVisible) {
    auto* const argument = createArgument<ProduceCharacterDetailArgument>();
    argument->produceCharacter = character;
    argument->sharedProduceCharacter = std::move(owner);
    argument->isChatAllowed = false;
    argument->isTalkButtonVisible = isTalkButtonVisible;
    Manager::getInstance()->pushScene("ProduceCharacterDetail", argument);
}

}  // namespace

// For another player the scene opens only once the server has answered, so nothing is on screen
// when this returns. The player's own character is looked up locally and opens at once.
void ProduceCharacterDetail::pushScene(int characterId, int64_t userId) {
    if (userId != player().auth.userId) {
        api::User::create()->getProduceCharacterDetail(
            userId, characterId, [](const std::shared_ptr<ProduceCharacter>& character) { pushStranger(character); });
    } else if (const ProduceCharacter* const own = player().findProduceCharacter(characterId)) {
        pushWithoutChat(own, nullptr, true);
    }
}

void ProduceCharacterDetail::pushScene(const parameter::master::Character* character) {
    if (!ASSERTED(character)) return;
    const auto preview = std::make_shared<ProduceCharacter>();
    preview->master = character;
    preview->rarityType = character->rarityType;
    preview->level = 1;
    pushStranger(preview);
}

void ProduceCharacterDetail::pushStranger(std::shared_ptr<ProduceCharacter> character, bool isTalkButtonVisible) {
    // The shared pointer is copied here, not moved: the order in which arguments are evaluated is
    // open, and a move could empty it before get() is called.
    pushWithoutChat(character.get(), character, isTalkButtonVisible);
}

void ProduceCharacterDetail::pushOwn(const ProduceCharacter* character, std::shared_ptr<ProduceCharacter> previous) {
    // Chat and talk button are left as the argument has them by default.
    auto* const argument = createArgument<Argument>();
    argument->produceCharacter = character;
    argument->previousProduceCharacter = std::move(previous);
    Manager::getInstance()->pushScene("ProduceCharacterDetail", argument);
}

bool ProduceCharacterDetail::init() {
    if (!Base::init()) return false;
    setContentSize(Engine::getInstance()->visibleSize());
    activate3dLayer(CHARACTER_FIELD_OF_VIEW, BACKGROUND_DEPTH);
    BuilderNode* const background = BuilderNode::createFromFile("ccbi/parts/home/character/ProduceCharacterDetailBG.ccbi");
    _layout = BuilderNode::createFromFile("ccbi/parts/home/character/ProduceCharacterDetail.ccbi");
    if (!ASSERTED(background && _layout)) return false;
    getBackgroundLayer()->addChild(background);
    addChild(_layout);
    _layout->setHandler("_closeButton", [] { Manager::getInstance()->returnScene(); });
    return true;
}

// The first entry only notes which music is playing. Each later one starts that music again, as
// `_bgmName` is then filled.
void ProduceCharacterDetail::onEnter() {
    // A comic may have played its own.
    if (_bgmName.empty())
        _bgmName = Audio::getInstance()->getBgmName();
    else
        Audio::getInstance()->playBGM(_bgmName, 0);
    const auto* const argument = getArgument<Argument>();
    // The permission is set before Base::onEnter runs, and again on each return to the scene.
    if (argument) setChatAllowed(argument->isChatAllowed);
    Base::onEnter();
    // The tabs double as the mark that the scene is built, so nothing is added twice. Choosing the
    // same tab again also pauses the hidden views once more after Base::onEnter.
    if (!_tabs.empty()) return changeTabType(_tabType);
    if (!ASSERTED(argument && argument->produceCharacter && argument->produceCharacter->master)) return;

    const ProduceCharacter* const character = argument->produceCharacter;
    const ProduceCharacter* const previous = argument->previousProduceCharacter.get();
    initModel(character->master);
    initPanel(character, previous);
    initTabs(character, previous);
    showMembers(_layout, argument->isTalkButtonVisible, {"talkBtnNode"});
    _layout->setHandler("talkBtn", [this, character] { addChild(parts::CharacterTalk::create(character->master->characterId)); });
}

// The camera is placed relative to the chest, so that tall and short characters are framed alike:
// a chest at (0, 100, 0) puts it at about (-1.6, 90, 744.7). Without a chest bone a fixed place
// and angle serve instead.
void ProduceCharacterDetail::initModel(const parameter::master::Character* character) {
    auto* const model = parts::CharacterModel::create();
    get3dLayer()->addChild(model);
    model->initWithData(character);
    // The pose is started before the chest is looked up, with a blend of 0.
    model->animateBasic(parts::AnimBattleDefault, nullptr, 0);
    Vec3 chest;
    const bool hasChest = findChest(model, chest);
    getCamera()->setPosition3D(hasChest ? chest + CAMERA_FROM_CHEST : CAMERA_WITHOUT_CHEST);
    getCamera()->setRotation3D(hasChest ? ROTATION_WITH_CHEST : ROTATION_WITHOUT_CHEST);
}

void ProduceCharacterDetail::initPanel(const ProduceCharacter* character, const ProduceCharacter* previous) {
    auto* const panel = _layout->getVariableAs<parts::CharacterInfo*>("charainfo");
    panel->setThemeEvent(parameter::EventManager::getInstance()->getActiveThemeEvent());
    panel->setProduceCharacter(character);
    // The maximum is marked only when the rarity differs from before; a rise in level alone leaves
    // the panel plain.
    if (!previous || previous->rarityType == character->rarityType) return;
    panel->addArrowMaxLabel();
    panel->setColorMaxLabel();
}

// Views are added to the inner node and sized by it, while the tabs are stacked in a column of
// their own. The order of the addTab calls is the order in that column.
void ProduceCharacterDetail::initTabs(const ProduceCharacter* character, const ProduceCharacter* previous) {
    const Size size = _layout->getVariable("_innerNode")->getContentSize();
    const auto* const event = parameter::EventManager::getInstance()->getActiveThemeEvent();
    addTab(TabType::Info, "2d/common/text/produce_character_detail_data_text.png", parts::createCharaInfoNode(character->master));
    addTab(TabType::Skill, "2d/common/text/characterdetail_tab_text_skill.png", parts::createSkillNode(character->master, size));
    addTab(TabType::Story, "2d/common/text/characterdetail_tab_text_story.png", parts::createStoryNode(character, size));
    addTab(TabType::Bonus, "2d/common/text/characterdetail_tab_text_bonus.png",
           parts::createBonusNode(character, previous, event, size));
    std::vector<SceneNode*> column;
    for (const TabInfo& info : _tabs) column.push_back(info.tab);
    // One width serves the whole column, because every tab is loaded from the same file.
    const float width = column.front()->getContentSize().width;
    _layout->getVariable("_nodeTabParent")
        ->addChild(NodeUtil::createVerticalLayer(column, width, TAB_SPACING, NodeUtil::ALIGN_CENTER));
    // `_tabType` starts as Bonus, so that tab is the one open at first.
    changeTabType(_tabType);
}

// Joins a tab button to its view. Both are recorded under the type, which the callback captures by
// value, so a tap finds its view whatever its place in the column.
void ProduceCharacterDetail::addTab(TabType type, const char* caption, SceneNode* view) {
    auto* const tab =
        dynamic_cast<parts::TabFriend*>(BuilderNode::createFromFile("ccbi/parts/common/tab/TabSkillRankingFloor.ccbi"));
    if (!ASSERTED(tab)) return;
    tab->setTextSpriteFileName(caption);
    tab->setCallback([this, type](Control*, Control::EventType) { changeTabType(type); });
    _layout->getVariable("_innerNode")->addChild(view);
    _tabs.push_back({type, tab, view});
}

// Shows one view and hides the others. Hidden views are paused as well, so they don't go on
// running behind the chosen one.
void ProduceCharacterDetail::changeTabType(TabType type) {
    _tabType = type;
    for (const TabInfo& info : _tabs) {
        const bool isActive = info.type == type;
        info.tab->setActive(isActive);
        info.view->setVisible(isActive);
        if (isActive)
            info.view->resume();
        else
            info.view->pause();
    }
}

}  // namespace talvek::scene
