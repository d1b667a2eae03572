/*
 * Builds the panels of a character's detail view: profile, skills, stories and bonuses. Each
 * create function loads its layout, fills it from master or user data and returns a node; all but
 * the profile are wrapped in a scrolling view of the size given. The bonus panel can compare the
 * character with an earlier state, mark what is new or changed and start scrolled to it. The
 * handlers keep the plain character pointer, so the character must outlive the node.
 */
#include "app/parts/character/ProduceCharacterViews.h"

#include <algorithm>

#include "app/Voice.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/character/CellStory.h"
#include "app/parts/character/PopupProduceCharacterBonus.h"
#include "app/parts/character/ProduceCharacterBonusLabel.h"
#include "app/parts/comic/ComicScript.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/growth/ProduceCharacterLimitedEventBonusInfo.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "app/parts/skill/SkillCell.h"
#include "app/scene/SceneManager.h"
#include "app/scene/comic/Comic.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ScrollView.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::Character;
using parameter::master::CharacterBonus;
using parameter::user::ProduceCharacter;
using Bonuses = std::vector<const CharacterBonus*>;

namespace {

constexpr int VOICE_COUNT = 6, SKILL_CELLS = 4, BONUS_SLOTS = 8;
constexpr float STORY_GAP = 5, EVENT_GAP = 10, BONUS_LINE = 20, BONUS_GAP = 6;

void openComic(const parameter::master::CharacterGroup* group) {
    // Only the first comic of the group is tried. No group, a group without comics and a comic
    // that the player does not have all end in the same message.
    const auto* const comic = group && !group->comicIds.empty() ? player().findComic(group->comicIds.front()) : nullptr;
    if (!comic) return AlertMessage::showInMiddle("아직 읽을 수 있는 만화가 없습니다.");
    scene::Comic::pushScene(comic, group->characterGroupId, [](scene::Comic* reader, int64_t rewardGroupId) {
        // The closing page is laid over the reader, built from the comic it shows and the reward
        // it reports.
        ComicScript* const lastPage = ComicScript::create(reader->getUserComic(), rewardGroupId);
        lastPage->setFromNotComicSceneState();
        // The reader was pushed over the current scene, so going back means returning to that one.
        lastPage->_onToBeforeButtonTouched = [] { scene::Manager::getInstance()->returnScene(); };
        reader->addChild(lastPage);
    });
}

void fillSkills(const BuilderNode* layout, const Character* character) {
    std::vector<const parameter::master::Skill*> skills;
    std::vector<const parameter::master::SkillDiscount*> discounts;
    // For a master both lists stay empty, and the loop below then hides the cells and the plates.
    if (!character->isMaster()) {
        for (const auto* const row : character->defaultSkills) {
            const auto* const skill = rules().findSkill(row->skillId);
            // The leader skill has its own place, filled by setLeaderSkill(). Unknown skills are
            // left out too, and the rest move up without a gap.
            if (skill && skill->skillType != parameter::master::Skill::TYPE_LEADER) skills.push_back(skill);
        }
        for (const auto* const row : rules().findCharacterSkillDiscountListByCharacterId(character->characterId)) {
            if (const auto* const discount = rules().findSkillDiscount(row->discountId)) discounts.push_back(discount);
        }
    }
    for (int index = 0; index < SKILL_CELLS; ++index) {
        auto* const cell = layout->getVariableAs<SkillCell*>(format("cell%d", index + 1).c_str());
        cell->setVisible(!character->isMaster());
        // With 2 skills and 1 discount, cells 3 and 4 stay visible with a null skill, while plates
        // 2 to 4 are hidden. Entries past the fourth are not shown.
        cell->setSkillInfo(index < int(skills.size()) ? skills[index] : nullptr, 0);
        auto* const plate = layout->getVariableAs<CellDiscountSkill*>(format("discount%d", index + 1).c_str());
        plate->setVisible(index < int(discounts.size()));
        // A visible plate means that the index is within `discounts`.
        if (plate->isVisible()) plate->setup(discounts[index]);
    }
}

void setLeaderSkill(BuilderNode* layout, const parameter::master::Skill* skill) {
    layout->setLabelText("_leaderSkillName", skill ? skill->name : "리더 스킬 없음");
    layout->setLabelText("_leaderSkillDetail", skill ? skill->description : "");
    // Only the case without a skill swaps the picture. Otherwise the one from the layout stays.
    if (!skill) layout->setSpriteTexture("_leaderSkillNameBg", "2d/common/02_headline/common_headline_square_m_w200_g.png");
}

// Into the slots of this name. Without a list of before nothing is marked. Whether something rose.
bool fillBonuses(const BuilderNode* layout, const char* slotName, Bonuses bonuses, const Bonuses* before) {
    // Sorted by type in a copy, so the caller's list keeps its order. Bonuses of the same type
    // stay in the order they came in.
    std::stable_sort(bonuses.begin(), bonuses.end(), [](const CharacterBonus* a, const CharacterBonus* b) {
        return a->characterBonusLogicType < b->characterBonusLogicType;
    });
    bool hasRisen = false;
    // Bonuses past the eighth get no line, and do not count towards the result either.
    for (int index = 0; index < std::min(int(bonuses.size()), BONUS_SLOTS); ++index) {
        const CharacterBonus* const bonus = bonuses[index];
        auto* const label = make<ProduceCharacterBonusLabel>();
        label->setCharacterBonus(bonus);
        layout->getVariable(format("%s%d", slotName, index + 1).c_str())->addChild(label);
        if (!before) continue;
        // The old bonus is found by its type, not by its identity, since a grown bonus may be
        // another record.
        const auto old = std::find_if(before->begin(), before->end(), [bonus](const CharacterBonus* each) {
            return each->characterBonusLogicType == bonus->characterBonusLogicType;
        });
        // A type that was not there before gets its name coloured as well as its value. A change
        // from 5 to 8 colours only the value, and 5 to 5 leaves the line plain.
        if (old == before->end())
            label->setColorLeftLabel();
        else if ((*old)->effectValue == bonus->effectValue)
            continue;
        label->setColorRightLabel();
        label->addUpArrow();
        hasRisen = true;
    }
    return hasRisen;
}

// Leaves the panels as high as their lines need, one above the other, with a gap above each.
void fitBonusPanels(BuilderNode* layout, size_t mainLines, size_t partnerLines) {
    float top = 0;
    for (const auto& [name, lines] : {std::pair("main", mainLines), std::pair("partner", partnerLines)}) {
        SceneNode* const ground = layout->getVariable(format("_%sGround", name).c_str());
        const Size size = ground->getContentSize();
        // An empty list still keeps room for one line. 3 lines leave 5 spare, which takes 100 off
        // the height; none leaves 7 spare and takes off 140.
        const int spare = BONUS_SLOTS - std::clamp(int(lines), 1, BONUS_SLOTS);
        // Cuts from the present height, so this is for a freshly loaded layout. A second call
        // would shrink the panel again.
        ground->setContentSize({size.width, size.height - float(spare) * BONUS_LINE});
        top += ground->getContentSize().height;
        // Stacked from the bottom up, with each panel placed by its top edge. If both are 200 high
        // after the cut, main stands at 200 and partner at 406, and the layout becomes 412 high.
        layout->getVariable(format("_%sPanel", name).c_str())->setPositionY(top);
        top += BONUS_GAP;
    }
    layout->setContentSize({layout->getContentSize().width, top});
}

// Null when the character brings nothing to the event.
SceneNode* createEventBonusNode(const ProduceCharacter& character, const parameter::master::ThemeEvent& event) {
    using Block = ProduceCharacterLimitedEventBonusInfo;
    const int id = character.master->characterId;
    // The bonus depends on the awakening count, while the scripts depend only on character and
    // event. Either one is enough for a block.
    const auto* const bonus = event.findThemeEventCharacterEventBonus(id, character.awakenCount);
    const auto scripts = rules().findProduceCharacterScriptListByEventId(id, event.event->eventId);
    if (!bonus && scripts.empty()) return nullptr;
    Block* const block = Block::create();
    if (bonus) block->setThemeEventCharacterEventBonus(bonus);
    // Each role is added once at most, however many scripts it has, with the main character first.
    for (const bool asMain : {true, false}) {
        if (std::any_of(scripts.begin(), scripts.end(),
                        [asMain](const auto* script) { return script->mainCharacterFlag == asMain; }))
            block->addProduceCharacterEventScript(asMain ? Block::BonusType::MainCharacter : Block::BonusType::Teammate);
    }
    return block;
}

void openBonusList(const ProduceCharacter* character, bool asMain) {
    auto* const popup = make<PopupProduceCharacterBonus>();
    // The lists are filled only after the popup has opened. The callback must therefore be set
    // before open().
    popup->openedCallback = [popup, character, asMain] {
        if (asMain)
            popup->setMainCharacterBonusList(character);
        else
            popup->setCharacterBonusList(character);
    };
    popup->open();
}

}  // namespace

SceneNode* createCharaInfoNode(const Character* character) {
    BuilderNode* const layout = BuilderNode::createFromFile("ccbi/parts/produceCharacter/ProduceCharacterCharacterData.ccbi");
    layout->setLabelText("name", character->name);
    layout->setLabelText("desc", character->flavorText);
    // Without a group the line reads just "CV.".
    layout->setLabelText("cv", "CV.%s", character->characterGroup ? character->characterGroup->voiceActor.c_str() : "");
    // Kinds 0 to 5 belong to the handlers "voice1" to "voice6".
    for (int kind = 0; kind < VOICE_COUNT; ++kind)
        layout->setHandler(format("voice%d", kind + 1).c_str(),
                           [character, kind] { voice::play(voice::Character(kind), character); });
    layout->setHandler("manga", [character] { openComic(character->characterGroup); });
    return layout;
}

SceneNode* createSkillNode(const Character* character, const Size& view) {
    BuilderNode* const layout = BuilderNode::createFromFile("ccbi/parts/produceCharacter/ProduceCharacterSkillInfo.ccbi");
    // A master has notes in place of the skill explanation, matching the cells that fillSkills()
    // hides.
    showMembers(layout, character->isMaster(), {"_masterAttentionLabel1", "_masterAttentionLabel2"});
    showMembers(layout, !character->isMaster(), {"_skillExplainLabel"});
    fillSkills(layout, character);
    setLeaderSkill(layout, character->findLeaderSkill());
    // The whole layout goes into the list as a single row, so the list serves only to scroll it.
    Widget* const row = createHolder(layout->getContentSize(), layout);
    CustomListView* const list = CustomListView::create();
    list->setViewSize(view);
    list->pushBackCustomItem(row);
    return list;
}

SceneNode* createStoryNode(const ProduceCharacter* character, const Size& view) {
    std::vector<SceneNode*> column;
    // The story as main character comes first, then the one as partner.
    for (const bool asMain : {true, false}) {
        CellStory* const cell = CellStory::create();
        cell->setup(character, asMain);
        column.push_back(cell);
    }
    // The story cells set the width of the column; the time banner added below does not affect it.
    const float width = column.front()->getContentSize().width;
    const bool isAM = character->master->isAM();
    BuilderNode* const time = BuilderNode::createFromFile("ccbi/parts/cell/CellAmPmEvent.ccbi");
    time->setSpriteTexture("sprite", "2d/produce/novel/produce_novel_icon_%s.png", isAM ? "am" : "pm");
    time->setLabelText("text", "이 캐릭터의 스토리는 %s입니다", isAM ? "특훈 전(오전)" : "특훈 후(오후)");
    column.push_back(time);
    return ScrollView::create(view, NodeUtil::createVerticalLayer(column, width, STORY_GAP, NodeUtil::ALIGN_LEFT));
}

SceneNode* createBonusNode(const ProduceCharacter* character, const ProduceCharacter* previous,
                           const parameter::master::ThemeEvent* event, const Size& view) {
    BuilderNode* const layout = BuilderNode::createFromFile("ccbi/parts/produceCharacter/ProduceCharacterBonusInfo.ccbi");
    const Bonuses mainBonuses = character->getActiveMainCharacterBonusList(),
                  mateBonuses = character->getActiveCharacterBonusList();
    // Kept in locals because fillBonuses() takes their addresses.
    const Bonuses mainBefore = previous ? previous->getActiveMainCharacterBonusList() : Bonuses();
    const Bonuses mateBefore = previous ? previous->getActiveCharacterBonusList() : Bonuses();
    // Null and an empty list mean different things here: null marks nothing, while an empty list
    // from before would mark each bonus as new.
    const bool hasMainRisen = fillBonuses(layout, "mb", mainBonuses, previous ? &mainBefore : nullptr);
    const bool hasMateRisen = fillBonuses(layout, "sb", mateBonuses, previous ? &mateBefore : nullptr);
    fitBonusPanels(layout, mainBonuses.size(), mateBonuses.size());
    // Skipped without an event, and also when the character brings nothing to it.
    if (SceneNode* const block = event ? createEventBonusNode(*character, *event) : nullptr) {
        const Size size = layout->getContentSize();
        // Goes above both panels, so it needs the height that fitBonusPanels() has just set. With
        // 412 and a block of 90 it stands at 412, and the layout grows to 512. The panels keep
        // their places, as the new room is all on top.
        block->setPositionY(size.height);
        layout->setContentSize({size.width, size.height + block->getContentSize().height + EVENT_GAP});
        layout->addChild(block);
    }
    // A master uses the main panel under another title and button text.
    if (character->master->isMaster()) {
        layout->setLabelText("_mainBonusTitle", "[보너스]스승 설정 시");
        layout->setSpriteTexture("_mainBtnText", "2d/common/09_text/btn/charaDetail_text_btn_master.png");
    }
    layout->setHandler("stBtn", [character] { openBonusList(character, false); });
    layout->setHandler("mainBtn", [character] { openBonusList(character, true); });
    ScrollView* const scroll = ScrollView::create(view, layout);
    // The main panel lies below the partner one, so the view moves down to it when it alone has
    // something new. If partner bonuses rose too, the view stays where it starts.
    if (hasMainRisen && !hasMateRisen) scroll->setContentOffset(scroll->maxContainerOffset());
    return scroll;
}

}  // namespace talvek::parts
