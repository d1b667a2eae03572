/*
 * Builds a column of story rows for one character and grows the cell around it. `setup` collects
 * the rows, which are either a single message or one row for each listed story, stacks them and
 * then raises the background and the cell by the column's height. A row pairs the story's plate
 * with the skills that its script's configs give, if there are some. The height is added to the
 * background's current size, so running `setup` twice would add a second list and grow the cell
 * again.
 */
#include "app/parts/character/CellStory.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/character/CellSkillWithBranch.h"
#include "app/parts/character/CellStoryMini.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::ProduceCharacterScript;
using parameter::master::ProduceScript;
using parameter::master::ProduceScriptConfig;
using parameter::master::Skill;
using parameter::user::ProduceCharacter;

namespace {

constexpr float WIDTH = 260;
constexpr float ROW_SPACING = 10, SKILL_SPACING = 5;
// Attack, defence, support.
constexpr ProduceScriptConfig::SkillGain ProduceScriptConfig::*SKILLS[] = {
    &ProduceScriptConfig::attackSkill, &ProduceScriptConfig::defenseSkill, &ProduceScriptConfig::supportSkill};

// A row with an `eventId` other than 0 is left out, and so is one without a script. The null test
// has to come first because the part type is read through the script.
bool isListed(const ProduceCharacterScript* row) {
    if (!row->script || row->eventId != 0) return false;
    const int32_t part = row->script->partType;
    return part == ProduceScript::FIRST_HALF || part == ProduceScript::SECOND_HALF || part == ProduceScript::SPECIAL_TRAINING ||
           part == ProduceScript::SECTION;
}

std::vector<const ProduceCharacterScript*> findStories(int characterId, bool asMain) {
    auto rows = rules().findProduceCharacterScriptListByFlag(characterId, asMain);
    // Filtering must come before the sort, whose comparison reads `script` without a null test.
    rows.erase(std::remove_if(rows.begin(), rows.end(), [](const auto* row) { return !isListed(row); }), rows.end());
    // Rows with the same script id keep the order in which the lookup gave them.
    std::stable_sort(rows.begin(), rows.end(),
                     [](const auto* a, const auto* b) { return a->script->scriptId < b->script->scriptId; });
    return rows;
}

// A main character learns what fits its style.
std::vector<const Skill*> findSkills(const ProduceCharacter* character, const ProduceScript* script, bool asMain) {
    // Without a style this is 0, which matches no type below because the loop starts at 1, so a
    // main character then gets no skills.
    const int style = character->master->style ? int(character->master->style->styleType) : 0;
    std::vector<const Skill*> skills;
    for (const auto* config : rules().getProduceScriptConfigPtrList(script->scriptId)) {
        // Types count from 1 and the array from 0: type 2 reads SKILLS[1], the defence skill. A
        // main character of style 2 takes just that one from each config, a partner takes all
        // three.
        for (int type = 1; type <= int(std::size(SKILLS)); ++type) {
            const Skill* const skill = (config->*SKILLS[type - 1]).skill;
            // Several styles may learn the same one.
            const bool isNew = std::find(skills.begin(), skills.end(), skill) == skills.end();
            if (skill && isNew && (!asMain || type == style)) skills.push_back(skill);
        }
    }
    return skills;
}

SceneNode* createRow(const ProduceCharacter* character, const ProduceCharacterScript* story, bool asMain) {
    auto* const plate = CellStoryMini::create();
    plate->setup(character, story);
    const std::vector<const Skill*> skills = findSkills(character, story->script, asMain);
    // The plate alone is the row then, and `cells.front()` below can rely on a list that isn't
    // empty.
    if (skills.empty()) return plate;
    std::vector<SceneNode*> cells;
    for (const Skill* skill : skills) {
        auto* const cell = CellSkillWithBranch::create();
        // The index is the number of cells made so far, so the first skill gets 0 and a different
        // branch from those after it.
        cell->setup(skill, int(cells.size()));
        cells.push_back(cell);
    }
    const float width = cells.front()->getContentSize().width;
    // Columns grow upwards.
    std::reverse(cells.begin(), cells.end());
    SceneNode* const column = NodeUtil::createVerticalLayer(cells, width, SKILL_SPACING, NodeUtil::ALIGN_CENTER);
    return NodeUtil::createHorizontalLayer({plate, column}, column->getContentSize().height, 0, NodeUtil::ALIGN_TOP);
}

SceneNode* createMasterMessage() {
    Label* const label = Label::create("스승은 주인공으로 설정할 수 없습니다", "fonts/TBPGothic-H.ttf", 13);
    label->setOutline(Color4B::BLACK, 2);
    SceneNode* const row = SceneNode::create();
    row->setContentSize({WIDTH, label->getContentSize().height});
    row->setAnchor({0.5f, 0.5f});
    // With a width of 260 the label stands at x = 120, ten units left of the row's middle.
    label->setPosition(WIDTH / 2 - 10, row->getContentSize().height / 2);
    row->addChild(label);
    return row;
}

}  // namespace

bool CellStory::init() { return BuilderPart::init("ccbi/parts/cell/CellStory.ccbi"); }

void CellStory::setup(const ProduceCharacter* character, bool asMain) {
    if (!ASSERTED(character) || !ASSERTED(character->master)) return;
    layout()->setLabelText("storyName", "%s 스토리", asMain ? "주인공" : "동료 설정 시");
    std::vector<SceneNode*> rows;
    // A master gets the message only as main character; as a partner it has stories like the
    // others.
    if (asMain && character->master->isMaster()) {
        rows.push_back(createMasterMessage());
    } else {
        for (const auto* story : findStories(character->master->characterId, asMain))
            rows.push_back(createRow(character, story, asMain));
    }
    // This column grows upwards too, so the first story has to come last to stand on top.
    std::reverse(rows.begin(), rows.end());
    SceneNode* const list = NodeUtil::createVerticalLayer(rows, WIDTH, ROW_SPACING, NodeUtil::ALIGN_LEFT);

    SceneNode* const place = layout()->getVariable("targetPos");
    SceneNode* const background = layout()->getVariable("bg");
    if (!ASSERTED(place) || !ASSERTED(background)) return;
    place->addChild(list);
    const Size size = background->getContentSize();
    // A background 40 high and a list 200 high give 240, which the background, "top" and the cell
    // itself all use.
    const float height = size.height + list->getContentSize().height;
    background->setContentSize({size.width, height});
    if (SceneNode* const top = layout()->getVariable("top")) top->setPositionY(height);
    setContentSize({getContentSize().width, height});
}

}  // namespace talvek::parts
