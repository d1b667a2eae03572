/*
 * Gathers formulas and draws without a state of their own, which the rules of a run call with the
 * objects to work on. Character bonuses feed many of them: single values come from findBonus, and
 * the sum over a story's characters from sumBonuses. For a story's reward, getReward first gives a
 * copy, and applyBonusToReward then raises it in place. Chances are drawn afresh at each call, so
 * a caller that needs the result twice has to keep it.
 */
#include "app/parameter/produce/ProduceCalculator.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter {

using master::LogicType;

namespace {

// Indexed by the condition: a tenth more at index 0, down to a fifth less at index 4.
constexpr float CONDITION_EFFECTS[] = {0.1f, 0.05f, 0, -0.1f, -0.2f};
constexpr int32_t TRICK_RATES[] = {1, 4, 4, 11, 15, 15};
constexpr int32_t POINTS_LOST = 10;
constexpr int CRITICAL_PERCENT = 30;
constexpr int32_t NORMAL_SKILL_TYPE = 2;
// The skills that come with a discount for a main character who has the bonus.
constexpr int32_t SPECIAL_SKILL_TYPE = 4, SPECIAL_PASSIVE_SKILL_TYPE = 6;

// The first match decides, so a second bonus of the same kind in the list has no effect here.
const master::CharacterBonus* findBonus(LogicType type, const ProduceCharacter::Bonuses& bonuses) {
    for (const master::CharacterBonus* bonus : bonuses)
        if (LogicType(bonus->characterBonusLogicType) == type) return bonus;
    return nullptr;
}

float sumBonuses(const std::vector<int32_t>& characterIds, LogicType type, const ProduceCharacter& characters) {
    float sum = 0;
    for (const int32_t id : characterIds) {
        // The main character's bonuses are in a list of their own; the others are looked up among
        // the members.
        const bool isMain = id == characters.getMainCharacterParam()->characterId;
        for (const auto* bonus :
             isMain ? characters.mainCharacterBonusList : characters.findActiveCharacterBonusPtrList(id, false))
            if (LogicType(bonus->characterBonusLogicType) == type) sum += characters.findBonusEffectValue(id, type, false);
    }
    return sum;
}

void addDiscountForSkill(master::ProduceScriptConfig& config, const ProduceCharacter& characters) {
    const auto* const gain = characters.findSkillGain(config);
    const master::Skill* const skill = gain ? gain->skill : nullptr;
    // The gain depends on the main character's style. Without a style, or without a skill in the
    // gain, there is no discount to give.
    if (!skill || (skill->skillType != SPECIAL_SKILL_TYPE && skill->skillType != SPECIAL_PASSIVE_SKILL_TYPE)) return;
    const master::CharacterBonus* const bonus = findBonus(LogicType::SKILL_DISCOUNT_LEVEL, characters.mainCharacterBonusList);
    if (!bonus) return;
    // A discount that the reward already brings goes up by the bonus: level 1 with a bonus of 2
    // becomes 3. Otherwise the skill's own discount is added, at the level of the bonus.
    if (config.skillDiscount.discount)
        config.skillDiscount.level = int32_t(float(config.skillDiscount.level) + bonus->effectValue);
    else
        config.skillDiscount = {rules().findSkillDiscountBySkill(skill), int32_t(bonus->effectValue)};
}

}  // namespace

ProduceCalculator::StormType ProduceCalculator::getStormTypeByTurn(int32_t turn) {
    if (turn == ProduceProgress::FIRST_STORM_TURN) return STORM_BEGINS;
    // The end is told one turn after the last storm turn, so that turn itself is still part of the
    // storm.
    return turn == ProduceProgress::LAST_STORM_TURN + 1 ? STORM_IS_OVER : NO_CHANGE;
}

float ProduceCalculator::getConditionEffectByConditionType(ConditionType condition) {
    // The cast turns a negative value into a huge one, so one comparison covers both ends of the
    // table.
    return size_t(condition) < std::size(CONDITION_EFFECTS) ? CONDITION_EFFECTS[condition] : 0;
}

int32_t ProduceCalculator::getRateByRank(user::EvaluationRank rank) {
    return size_t(rank) < std::size(TRICK_RATES) ? TRICK_RATES[rank] : -1;
}

float ProduceCalculator::getEffectValue(LogicType type, const ProduceCharacter::Bonuses& bonuses) {
    const master::CharacterBonus* const bonus = findBonus(type, bonuses);
    return bonus ? bonus->effectValue : 0;
}

int32_t ProduceCalculator::addEvaluation(user::AcquaintanceCharacter* member, int32_t amount) {
    return member ? member->adjustEvaluation(float(member->evaluation) + float(amount), member->getMaxEvaluation()) : 0;
}

int32_t ProduceCalculator::addEvaluation(int32_t characterId, int32_t amount, const ProduceCharacter::Acquaintances* members) {
    for (user::AcquaintanceCharacter* member : *members)
        if (member->getCharacterId() == characterId) return addEvaluation(member, amount);
    return 0;
}

int32_t ProduceCalculator::decreaseExpPoint(master::ExperimentPoint* points, master::EffectStatusType type) {
    const int32_t taken = points->sub(type, POINTS_LOST);
    // Of 25 points it takes 10, and the record then says -10, not 15; of 7 it takes 7 and says -7.
    // With nothing taken the record stays as it is.
    if (taken != 0) pointsOf(*points, type) = -taken;
    return taken;
}

void ProduceCalculator::updateMainBattleCharacterStatus(master::BattleStatusType type, float value,
                                                        user::BattleCharacter* character) {
    if (type != master::BattleStatusType::EFFECT_HIT_RATE) character->setStatus(type, value);
}

bool ProduceCalculator::isInjure(float injuryPercentage) {
    const int firstDie = randomInt(0, 99);
    const int secondDie = randomInt(0, 99);
    // The sum runs from 0 to 198, and its middle values are the likeliest. At 10 percent, 210 of
    // the 10,000 pairs are below 20, so about 2 percent get hurt; at 50 it is about half, and at
    // 90 about 98 percent.
    return float(firstDie + secondDie) < 2 * injuryPercentage;
}

bool ProduceCalculator::isCritical() { return drawPercent() <= CRITICAL_PERCENT; }

void ProduceCalculator::drawTrickEvent(user::AcquaintanceCharacter* member, const ProduceCharacter* characters) {
    // For anyone else the flag is neither set nor cleared.
    if (!member->eventCharacterFlg || !dynamic_cast<user::Teammate*>(member)) return;
    const float bonus = characters->findBonusEffectValue(member->getCharacterId(), LogicType::TRICK_RATE, false);
    const float rate = float(getRateByRank(member->getEvaluationRankByValue()));
    member->setTrickFlag(float(drawPercent()) <= CharacterBonusCalculator::calculate(rate, bonus));
}

bool ProduceCalculator::isTrickEnable(const ProduceCharacter::Acquaintances* members) {
    return std::any_of(members->begin(), members->end(), [](const auto* member) { return member->isTrickable(); });
}

master::ProduceScriptConfig ProduceCalculator::getReward(int32_t internalId, const std::shared_ptr<user::ProduceScript>& script) {
    const master::ProduceScriptConfig* const config = script->getCurrentScriptConfig(internalId);
    return ASSERTED(config) ? *config : master::ProduceScriptConfig();
}

void ProduceCalculator::applyBonusToReward(const std::vector<int32_t>& characterIds, master::ProduceScriptConfig& config,
                                           const ProduceCharacter* characters) {
    // A loss of stamina stays as it is, so that a recovery bonus cannot make it bigger.
    if (config.stamina > 0) {
        const float recoveryBonus = sumBonuses(characterIds, LogicType::EVENT_RECOVERY, *characters);
        config.stamina = CharacterBonusCalculator::calculate(config.stamina, recoveryBonus);
    }
    const float bonus = sumBonuses(characterIds, LogicType::EVENT_EXPERIENCE, *characters);
    // Asked once before the loop, so that all four kinds of points get the same effect.
    const float thunder = thisRun::training().useWeatherEffect(TrainingRainbow::THUNDER);
    // Both parts start from the points before the bonus, and the thunder's share is rounded up: 10
    // points with a thunder of 0.25 gain 3 more on top of the bonus.
    for (float* points : {&config.strength, &config.agility, &config.dexterity, &config.spirit})
        *points = CharacterBonusCalculator::calculate(*points, bonus) + std::ceil(thunder * *points);
    addDiscountForSkill(config, *characters);
}

void ProduceCalculator::generateBattleCharacterSkillList(int32_t characterId, std::vector<user::BattleCharacterSkill>* skillList,
                                                         std::vector<user::BattleCharacterSkill>* possessionSkillList) {
    for (const master::DefaultSkill* row : rules().findDefaultSkillList(characterId)) {
        const master::Skill* const skill = rules().findSkill(row->skillId);
        if (!skill || (skill->skillType != master::Skill::TYPE_LEADER && skill->skillType != NORMAL_SKILL_TYPE)) continue;
        skillList->push_back({skill, 1, row->slot});
        // The leader skill goes to the first list alone; the normal one is also among the skills
        // possessed.
        if (skill->skillType == NORMAL_SKILL_TYPE) possessionSkillList->push_back(skillList->back());
    }
}

}  // namespace talvek::parameter
