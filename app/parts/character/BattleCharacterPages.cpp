/*
 * Fills the pages of a fighter's detail: statuses with runes, skills in two forms, and the deck
 * that trained it. `init` loads a page's layout and the data methods look up its children by name,
 * so `init` has to succeed first. Both skill pages take their order from `listedSkills` and reset
 * the cells left over. The deck page turns logged members into thumbnails, and a tap on one into a
 * `ProduceCharacter` built for that moment.
 */
#include "app/parts/character/BattleCharacterPages.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/character/EquippedRunes.h"
#include "app/parts/event/ThemeEventBattleBonus.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillCellMini.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::BattleCharacter;
using parameter::user::BattleCharacterSkill;

namespace {

constexpr int SKILL_CELLS = 4, DECK_SIZE = 6, TRAINING_KINDS = 6;

// All but the leader skill, by type.
std::vector<BattleCharacterSkill> listedSkills(const BattleCharacter& fighter) {
    std::vector<BattleCharacterSkill> skills;
    for (const BattleCharacterSkill& each : fighter.skills) {
        // An entry whose `skill` is null is dropped here, so the sort below and the callers can
        // read `skill` unchecked.
        if (each.skill && each.skill->skillType != parameter::master::Skill::TYPE_LEADER) skills.push_back(each);
    }
    // Stable, so skills of one type keep the fighter's own order: types 3, 1, 3 become 1, 3, 3
    // with the two 3s as they were.
    std::stable_sort(skills.begin(), skills.end(),
                     [](const auto& a, const auto& b) { return a.skill->skillType < b.skill->skillType; });
    return skills;
}

// Counts from 0 while the layout counts from 1: index 0 is "character1".
ThumbnailEventCharacter* deckThumbnail(const BuilderNode* layout, int index) {
    return layout->getVariableAs<ThumbnailEventCharacter*>(format("character%d", index + 1).c_str());
}

}  // namespace

bool BattleCharacterParameterGraphTable::init() {
    return BuilderPart::init("ccbi/parts/battleCharacter/BattleCharacterParameterGraphTable.ccbi");
}

BattleCharacterParameterGraph* BattleCharacterParameterGraphTable::getGraph() const {
    return layout()->getVariableAs<BattleCharacterParameterGraph*>("_partsBattleCharacterParameterGraph");
}

void BattleCharacterParameterGraphTable::setBattleCharacterData(const BattleCharacter* fighter) {
    if (!ASSERTED(fighter)) return;
    getGraph()->showWithRunes(fighter);
    // A change of runes comes back through this callback with the changed fighter, and both the
    // chart and the runes are set again.
    showEquippedRunes(layout(), *fighter, [this](const BattleCharacter* changed) { setBattleCharacterData(changed); });
}

void BattleCharacterParameterGraphTable::setDisableRuneEdit() { showMembers(layout(), true, {"_nodeDisableRuneEdit"}); }

void BattleCharacterParameterGraphTable::setThemeEventBonus(const parameter::master::ThemeEvent* event, float value) {
    auto* const bonus = ThemeEventBattleCharacterDetailBonus::create();
    bonus->setIconTexture(event);
    bonus->setBonusValue(value);
    findMember("_eventNode")->addChild(bonus);
    layout()->runAnimation("event");
}

bool BattleCharacterSkillTable::init() { return BuilderPart::init("ccbi/parts/battleCharacter/BattleCharacterSkillTable.ccbi"); }

void BattleCharacterSkillTable::setSkillData(const BattleCharacter* fighter) {
    const auto skills = listedSkills(*fighter);
    for (int index = 0; index < SKILL_CELLS; ++index) {
        auto* const cell = layout()->getVariableAs<SkillCell*>(format("skill%d", index).c_str());
        // `skills` is local, so the pointer is good only during this method. With two skills,
        // cells 0 and 1 are filled while 2 and 3 are reset; a fifth skill is not shown.
        if (index < int(skills.size()))
            cell->setSkillInfo(&skills[index]);
        else
            cell->reset();
    }
    const parameter::master::Skill* const leaderSkill = fighter->getLeaderSkill();
    layout()->setLabelText("_labelLeaderSkill", leaderSkill ? leaderSkill->description : std::string());
    if (leaderSkill) layout()->setLabelText("skillNameLabel", leaderSkill->name);
}

bool BattleCharacterSkillTableSimple::init() {
    return BuilderPart::init("ccbi/parts/battleCharacter/BattleCharacterSkillTableSimple.ccbi");
}

void BattleCharacterSkillTableSimple::setSkillData(const BattleCharacter* fighter) {
    const auto skills = listedSkills(*fighter);
    for (int index = 0; index < SKILL_CELLS; ++index) {
        auto* const cell = layout()->getVariableAs<SkillCellMini*>(format("_partsSkillCellMini%d", index + 1).c_str());
        // Cleared before the check, or a cell that becomes empty would still open the former
        // fighter's skill.
        cell->_tapCallback = nullptr;
        if (index >= int(skills.size())) {
            cell->reset();
            continue;
        }
        // Taken out of the local list, which is gone by the time the callback runs.
        const parameter::master::Skill* const skill = skills[index].skill;
        // For another player's fighter the popup gets level 0 in place of the stored one.
        const int level = fighter->isOtherUserCharacter() ? 0 : skills[index].skillLevel;
        cell->setSkillInfo(skill);
        cell->_tapCallback = [skill, level](Control*, Control::EventType) {
            SkillRankingSkillDetailContainer::openPopup(skill, level);
        };
    }
}

bool BattleCharacterProduceDeckTable::init() {
    if (!BuilderPart::init("ccbi/parts/battleCharacter/BattleCharacterProduceDeckTable.ccbi")) return false;
    // The slots start empty and closed to taps; `setTranningData` opens only those it fills.
    for (int index = 0; index < DECK_SIZE; ++index) {
        deckThumbnail(layout(), index)->resetCharacterData();
        deckThumbnail(layout(), index)->_isTouchEnabled = false;
    }
    return true;
}

void BattleCharacterProduceDeckTable::setTranningData(const std::vector<Member>& deck) {
    int counts[TRAINING_KINDS] = {};
    for (int index = 0; index < std::min(int(deck.size()), DECK_SIZE); ++index) {
        const Member& member = deck[index];
        const auto* const character = rules().findCharacterById(int(member.characterId));
        // An unknown id leaves its slot as it was and stays out of the counts.
        if (!character) continue;
        // Kinds 1 to 6 go to places 0 to 5; a member with another `trainingId` is shown but not
        // counted. Members of kinds 1, 1 and 4 give the labels 2, 0, 0, 1, 0, 0.
        if (character->trainingId >= 1 && character->trainingId <= TRAINING_KINDS) ++counts[character->trainingId - 1];
        ThumbnailEventCharacter* const thumbnail = deckThumbnail(layout(), index);
        thumbnail->setCharacter(character);
        thumbnail->showLevelAndTraining();
        thumbnail->setLevel(member.level);
        thumbnail->setTraining(character->trainingId);
        thumbnail->setRarity(member.rarityType);
        thumbnail->setAwakenCount(member.awakenCount);
        thumbnail->_isTouchEnabled = true;
        // The member is captured by copy, so the tap still works when `deck` is gone. `isViewOnly`
        // is read at the tap and may be set after this call.
        thumbnail->_tapCallback = [this, member](ThumbnailEventCharacter*, const Vec2&) { openMember(member); };
    }
    for (int kind = 0; kind < TRAINING_KINDS; ++kind) {
        auto* const label = layout()->getVariableAs<Label*>(format("_training%d", kind + 1).c_str());
        label->setString(std::to_string(counts[kind]));
        label->setTextColor(counts[kind] > 0 ? Color4B::WHITE : Color4B::GRAY);
    }
}

// Rebuilds the member from the logged level, rarity and awakenings. Only slots whose id was found
// get a callback that leads here.
void BattleCharacterProduceDeckTable::openMember(const Member& member) const {
    const auto character = std::make_shared<parameter::user::ProduceCharacter>();
    character->master = rules().findCharacterById(int(member.characterId));
    character->rarityType = member.rarityType;
    character->level = member.level;
    character->awakenCount = member.awakenCount;
    scene::ProduceCharacterDetail::pushStranger(character, !isViewOnly);
}

}  // namespace talvek::parts
