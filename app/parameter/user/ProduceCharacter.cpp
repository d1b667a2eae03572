/*
 * Sets up a character from its master record and works out which bonuses its level and awakenings
 * have switched on. The lists are made in the same steps: selectActive() keeps one condition for
 * each kind of bonus, sortByStep() orders them where the getter wants that, and bonusesOf() takes
 * out the bonuses. create() may leave `master` null, so the getters test for it and answer with an
 * empty list or false.
 */
#include "app/parameter/user/ProduceCharacter.h"

#include <algorithm>
#include <tuple>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::user {

using master::CharacterBonus;
using master::CharacterBonusCondition;
using master::MainCharacterBonusCondition;

namespace {
// Of each kind of bonus the condition that was met last, up to the limit of `step`: a level or an awakening.
template <class Condition>
std::vector<const Condition*> selectActive(const std::vector<const Condition*>& conditions, int16_t Condition::*step, int limit) {
    // For one kind with conditions at levels 1, 10 and 30 and a limit of 20, the 30 is skipped and
    // the 10 replaces the 1. It takes over the same slot, so the kinds stay in the order in which
    // they first came up.
    std::vector<const Condition*> active;
    for (const Condition* condition : conditions) {
        // Conditions without a bonus end here, so the comparison below and the callers can read it
        // unchecked.
        if (condition->*step > limit || !condition->characterBonus) continue;
        const auto kept = std::find_if(active.begin(), active.end(), [&](const Condition* other) {
            return other->characterBonus->characterBonusLogicType == condition->characterBonus->characterBonusLogicType &&
                   other->characterBonus->effectType == condition->characterBonus->effectType;
        });
        // On an equal step the one already kept stays, so the order of the input decides ties.
        if (kept == active.end())
            active.push_back(condition);
        else if ((*kept)->*step < condition->*step)
            *kept = condition;
    }
    return active;
}

template <class Condition>
void sortByStep(std::vector<const Condition*>& conditions, int16_t Condition::*step) {
    // Conditions of the same step are ordered by display id, then by bonus id.
    const auto key = [=](const Condition* c) { return std::make_tuple(c->*step, c->displayId, c->characterBonusId); };
    std::stable_sort(conditions.begin(), conditions.end(),
                     [=](const Condition* a, const Condition* b) { return key(a) < key(b); });
}

template <class Condition>
std::vector<const CharacterBonus*> bonusesOf(const std::vector<const Condition*>& conditions) {
    std::vector<const CharacterBonus*> bonuses;
    for (const Condition* condition : conditions) bonuses.push_back(condition->characterBonus);
    return bonuses;
}

bool isSpecialSkill(const master::Skill* skill) { return skill && (skill->skillType == 4 || skill->skillType == 6); }
}  // namespace

std::unique_ptr<ProduceCharacter> ProduceCharacter::create(int characterId) {
    auto character = std::make_unique<ProduceCharacter>();
    character->level = 1;
    character->master = rules().findCharacterById(characterId);
    // The rest is read from the tables, so a character without a master has only its level set.
    if (!character->master) return character;
    character->rarityType = character->master->rarityType;
    character->skillDiscounts = rules().findCharacterSkillDiscountListByCharacterId(characterId);
    character->produceMainCharacter = rules().findProduceMainCharacterByCharacterId(characterId);
    return character;
}

std::vector<const CharacterBonusCondition*> ProduceCharacter::getBonusConditionList() const {
    return master ? master->bonusConditions : std::vector<const CharacterBonusCondition*>();
}

std::vector<const CharacterBonus*> ProduceCharacter::getActiveCharacterBonusListByLevel(int atLevel) const {
    // The record has the last row of the table first.
    std::vector<const CharacterBonusCondition*> conditions = getBonusConditionList();
    // The list is a copy, so turning it round leaves the record alone. Ties in selectActive() then
    // go to the earlier row of the table.
    std::reverse(conditions.begin(), conditions.end());
    auto active = selectActive(conditions, &CharacterBonusCondition::level, atLevel);
    sortByStep(active, &CharacterBonusCondition::level);
    return bonusesOf(active);
}

std::vector<const CharacterBonus*> ProduceCharacter::getActiveCharacterBonusList() const {
    return getActiveCharacterBonusListByLevel(level);
}

std::vector<const CharacterBonus*> ProduceCharacter::getActiveMainCharacterBonusList(int count) const {
    if (!master) return {};
    auto active = selectActive(master->mainBonusConditions, &MainCharacterBonusCondition::awakenCount, count);
    sortByStep(active, &MainCharacterBonusCondition::awakenCount);
    return bonusesOf(active);
}

std::vector<const CharacterBonus*> ProduceCharacter::getActiveCharacterBonusListByCount(int count) const {
    if (!master) return {};
    return bonusesOf(selectActive(master->mainBonusConditions, &MainCharacterBonusCondition::awakenCount, count));
}

std::vector<const CharacterBonus*> ProduceCharacter::getActiveMainCharacterBonusList() const {
    // Goes through `ByCount`, so unlike the overload that takes a count, this one doesn't sort.
    return getActiveCharacterBonusListByCount(awakenCount);
}

bool ProduceCharacter::hasGotNewSpecialSkill() const {
    if (!master) return false;
    for (const master::ProduceCharacterScript* entry : rules().findProduceCharacterScriptLists(master->characterId)) {
        const master::ProduceScript* script = entry->script;
        // Looks for scripts open at this rarity but not at the one below. If a script needs at
        // least 3, it passes for a character of rarity 3 and is skipped for one of 4.
        if (!script || !script->isFullfilledRarity(rarityType) || script->isFullfilledRarity(rarityType - 1)) continue;
        for (const master::ProduceScriptConfig* config : rules().getProduceScriptConfigPtrList(script->scriptId))
            if (isSpecialSkill(config->attackSkill.skill) || isSpecialSkill(config->defenseSkill.skill) ||
                isSpecialSkill(config->supportSkill.skill))
                return true;
    }
    return false;
}

}  // namespace talvek::parameter::user
