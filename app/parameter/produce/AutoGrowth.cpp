/*
 * Raises four statuses and builds a skill list for one fighter. Each status gain is a base value
 * multiplied by factors from the main character, by party averages and by a random luck factor,
 * then scaled by party size. Every new value goes through `setMainCharacterStatus`, which prices
 * the step before storing it, so `totalExperience` adds up over the calls. Skills are separate:
 * three default slots are copied and up to two more are drawn. The order of the draws is part of
 * the result, since a seed must give the same run.
 */
#include "app/parameter/produce/AutoGrowth.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter {

namespace {

using master::BattleStatusType;
using RoleType = master::CharacterGroup::RoleType;

// The same for all styles. The speed grows by a rule of its own.
constexpr std::pair<BattleStatusType, float> BATTLE_EFFECT_BASE_STATUS[] = {
    {BattleStatusType::HP, 2300}, {BattleStatusType::ATTACK, 110}, {BattleStatusType::DEFENSE, 150}};
constexpr float BASE_SPEED = 17;
// By the size of the party.
constexpr float DECK_CHARACTER_BONUS[] = {0.7f, 0.75f, 0.8f, 0.85f, 0.9f, 0.95f, 1};
constexpr double MASTER_DECK_BONUS = 0.05, MASTER_FACTOR = 1.05, MASTER_SPEED = 7;

// How a status grows: so much of each doubles the growth, and luck takes it into a range.
struct Growth {
    float awakenings, level;
    float partyLevel, partyRarity, partyAwakenings;
    double worstLuck, bestLuck;
};
constexpr Growth USUAL_GROWTH = {100, 80, 120, 20, 100, 0.85, 1};
// Speed needs twice as much of everything except party awakenings, and luck never leaves it more
// than 0.9 of the product.
constexpr Growth SPEED_GROWTH = {200, 160, 240, 40, 100, 0.8, 0.9};

// Slots of the default skills.
constexpr int32_t FIRST_SKILL = 2, SECOND_SKILL = 3;
// In percent.
constexpr float OWN_SKILL_CHANCE = 70;
constexpr int OWN_SKILL_SECOND_CHANCE = 50;

bool hasRole(const user::ProduceCharacter* member, RoleType role) { return member->master->characterGroup->roleType == role; }

// Rounded down; 0 for nobody.
float average(const AutoGrowth::Party& party, int32_t user::ProduceCharacter::*field) {
    // The division is done in whole numbers, so levels 10, 11 and 11 average 10.
    int32_t sum = 0;
    for (const auto* const member : party) sum += member->*field;
    return party.empty() ? 0 : float(sum / int32_t(party.size()));
}

// Of two draws, for all the digits of a double.
double drawReal(double low, double high) {
    // Stored one after the other because C++ leaves the order of two calls within one expression
    // open. The second draw is weighted by 2^32 and the first fills in the digits below it.
    const double first = double(randomGenerator()());
    const double second = double(randomGenerator()());
    return low + std::ldexp(first + std::ldexp(second, 32), -64) * (high - low);
}

double drawIncrease(float base, const Growth& growth, const user::ProduceCharacter& main, const AutoGrowth::Party& party) {
    using user::ProduceCharacter;
    // With the usual divisors, 50 awakenings and level 40 give 1.5 * 1.5 = 2.25. An empty party
    // averages 0 everywhere, which leaves `company` at 1.
    const float own = (float(main.awakenCount) / growth.awakenings + 1) * (float(main.level) / growth.level + 1);
    const float company = (average(party, &ProduceCharacter::level) / growth.partyLevel + 1) *
                          (average(party, &ProduceCharacter::rarityType) / growth.partyRarity + 1) *
                          (average(party, &ProduceCharacter::awakenCount) / growth.partyAwakenings + 1);
    return double(base * own * company) * drawReal(growth.worstLuck, growth.bestLuck);
}

// A rank without a price, or with one that buys nothing, ends the sum.
int32_t priceOfRaising(BattleStatusType type, float from, float to) {
    const auto prices = rules().findCharacterStatusUpPtrListByBattleStatusType(type);
    int32_t total = 0;
    // The rank is looked up again at each step because the price changes with it. The last step is
    // paid in full even if it overshoots: from 100 to 105 in steps of 2 costs three steps. Nothing
    // is charged when `to` is not above `from`.
    for (float value = from; value < to;) {
        master::ProduceBattleStatusRank rank;
        CharacterBonusCalculator::getProduceBattleStatusRank(type, value, &rank);
        const auto found = std::find_if(prices.begin(), prices.end(),
                                        [&](const auto* row) { return row->battleStatusRank == rank.battleStatusRank; });
        // The second test also stops on a step too small to change the float, which would
        // otherwise loop forever.
        if (found == prices.end() || value + (*found)->upValue <= value) break;
        const master::CharacterStatusUp& step = **found;
        total += step.strength + step.agility + step.dexterity + step.spirit;
        value += step.upValue;
    }
    return total;
}

}  // namespace

// The main character is kept by reference and the party as plain pointers, so both must outlive
// this object.
AutoGrowth::AutoGrowth(user::BattleCharacter start, const user::ProduceCharacter& mainCharacter, Party party)
    : fighter(std::move(start)), _mainCharacter(mainCharacter), _party(std::move(party)) {}

// --- Statuses.

void AutoGrowth::calcMainCharacterStatus() {
    const bool hasMaster = std::any_of(_party.begin(), _party.end(), [](auto* each) { return hasRole(each, RoleType::MASTER); });
    // Indexed by party size and capped at the last entry: nobody gives 0.7, two give 0.8, six or
    // more give 1.
    float deck = DECK_CHARACTER_BONUS[std::min(_party.size(), std::size(DECK_CHARACTER_BONUS) - 1)];
    if (hasMaster) deck = float(deck + MASTER_DECK_BONUS);

    for (const auto& [type, base] : BATTLE_EFFECT_BASE_STATUS) {
        // With all growth factors and luck at 1 and no party, HP gains 2300 * 0.7 = 1610. Each
        // pass uses up draws, so reordering the table changes what a seed yields.
        const double increase = drawIncrease(base, USUAL_GROWTH, _mainCharacter, _party) * (hasMaster ? MASTER_FACTOR : 1) * deck;
        setMainCharacterStatus(type, float(fighter.getStatus(type) + increase));
    }
    const double increase = drawIncrease(BASE_SPEED, SPEED_GROWTH, _mainCharacter, _party) * deck;
    // A master adds a flat 7 here, outside the deck factor, in place of the 1.05 that the other
    // statuses get.
    setMainCharacterStatus(BattleStatusType::SPEED, float(fighter.speed + increase + (hasMaster ? MASTER_SPEED : 0)));
}

void AutoGrowth::setMainCharacterStatus(BattleStatusType type, float value) {
    // Must come before `setStatus`, since the price starts from the old value.
    totalExperience += priceOfRaising(type, fighter.getStatus(type), value);
    fighter.setStatus(type, value);
}

// --- Skills.

void AutoGrowth::setMainCharacterSkill() {
    const master::Character* const main = _mainCharacter.master;
    fighter.skills.clear();
    for (int32_t slot = 0; slot <= FIRST_SKILL; ++slot) addDefaultSkill(main, slot, slot);

    const auto teammates = findTeammatesOfSameStyle();
    // With a uniform draw between 0 and 1 this holds up to 69/99, so the chance is slightly below
    // 70 percent.
    const bool takesOwn = 1 + 99 * randomFloat() <= OWN_SKILL_CHANCE;
    int32_t slot = SECOND_SKILL;
    // `slot` moves on only if one of these branches runs. Without the own skill and without
    // teammates it stays 3, and the next pick goes there instead of 4.
    if (takesOwn)
        addDefaultSkill(main, SECOND_SKILL, slot++);
    else if (!teammates.empty())
        addDefaultSkill(teammates[drawIndex(teammates.size())], FIRST_SKILL, slot++);

    // `drawPercent` stands first so that it uses a draw even when the own skill is already in. The
    // second test keeps that skill from being added twice.
    if (drawPercent() <= OWN_SKILL_SECOND_CHANCE && !takesOwn)
        addDefaultSkill(main, SECOND_SKILL, slot);
    else
        addSkillOfAny(teammates, slot);
}

std::vector<const master::Character*> AutoGrowth::findTeammatesOfSameStyle() const {
    std::vector<const master::Character*> teammates;
    for (const auto* const member : _party) {
        // Styles are compared by pointer, and masters are left out by the role.
        if (member->master->style == _mainCharacter.master->style && hasRole(member, RoleType::PLAYABLE))
            teammates.push_back(member->master);
    }
    return teammates;
}

void AutoGrowth::addDefaultSkill(const master::Character* owner, int32_t ownersSlot, int32_t slot) {
    for (const master::DefaultSkill* const row : rules().findDefaultSkillList(owner->characterId)) {
        // Only the first row for the slot counts; an owner without one adds nothing.
        if (row->slot == ownersSlot) return addSkill(row->skillId, slot);
    }
}

void AutoGrowth::addSkillOfAny(const std::vector<const master::Character*>& owners, int32_t slot) {
    const auto isHeld = [this](int32_t skillId) {
        return std::any_of(fighter.skills.begin(), fighter.skills.end(),
                           [=](auto& held) { return held.skill->skillId == skillId; });
    };
    std::vector<int32_t> pool;
    for (const master::Character* const owner : owners) {
        for (const master::DefaultSkill* const row : rules().findDefaultSkillList(owner->characterId)) {
            // A skill that two teammates share enters the pool twice and is twice as likely. As
            // only one is drawn, it still cannot be added twice.
            if ((row->slot == FIRST_SKILL || row->slot == SECOND_SKILL) && !isHeld(row->skillId)) pool.push_back(row->skillId);
        }
    }
    // `drawIndex` divides by the count, so an empty pool must not reach it.
    if (!pool.empty()) addSkill(pool[drawIndex(pool.size())], slot);
}

void AutoGrowth::addSkill(int32_t skillId, int32_t slot) {
    // An unknown id is dropped, so the list holds no null skill from here, and `isHeld` relies on
    // that. New skills start at level 1.
    if (const master::Skill* const skill = rules().findSkill(skillId)) fighter.skills.push_back({skill, 1, slot});
}

}  // namespace talvek::parameter
