/*
 * Keeps the main character's fitness, condition and experience within their bounds and reports to
 * callers what really changed, which can be less than what was asked. Fitness and condition
 * changes are clamped first and measured afterwards. Experience runs into a total for the section
 * under way, which `endSection` files under its id. The fighting spirit passes from trigger to
 * flag, then through continuation draws until it is cancelled.
 */
#include "app/parameter/produce/ProduceCondition.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Menu.h"
#include "app/parameter/produce/Points.h"

namespace talvek::parameter {

namespace {

constexpr float FULL_FITNESS = 100;
// In percent, for each turn that the fighting spirit has lasted.
constexpr int FIGHTING_SPIRIT_DECAY = 20;
constexpr float GOOD_SLEEP_FITNESS = 70, NORMAL_SLEEP_FITNESS = 50, BAD_SLEEP_FITNESS = 30;
// Of a draw from 0 to 9, where 0 is a bad sleep.
constexpr int LAST_GOOD_SLEEP_DRAW = 3;

bool isSection(int32_t sectionId) { return sectionId >= 1 && sectionId <= ProduceCondition::SECTION_COUNT; }

}  // namespace

void ProduceCondition::initData() {
    fitness = maxFitness = FULL_FITNESS;
    condition = NORMAL_CONDITION;
    fightingSpiritFlag = fightingSpiritTrigger = false;
    fightingSpiritCount = 0;
    currentSectionTotalExp = 0;
    sectionExpArray = {};
}

// The change is taken before `fitness` is overwritten, since `getFitnessValue` measures from the
// current value.
float ProduceCondition::addCurrentFitness(float delta) {
    const float change = getFitnessValue(delta);
    fitness = std::clamp(fitness + delta, 0.0f, maxFitness);
    return change;
}

float ProduceCondition::getFitnessValue(float delta) const {
    // From 40.6 with a delta of 0.5 this gives 41.1 - 40 = 1.1, so a cast to int yields the step
    // from 40 to 41.
    return std::clamp(fitness + delta, 0.0f, maxFitness) - std::trunc(fitness);
}

int32_t ProduceCondition::updateCondition(int32_t delta) {
    const ConditionType before = condition;
    // Lower is better, hence the minus: from 1, a delta of 3 stops at 0 and 1 is returned.
    condition = std::clamp(condition - delta, BEST_CONDITION, WORST_CONDITION);
    return before - condition;
}

bool ProduceCondition::pullFightingSpiritTrigger() {
    if (!fightingSpiritTrigger) return false;
    fightingSpiritFlag = true;
    fightingSpiritTrigger = false;
    ++fightingSpiritCount;
    condition = BEST_CONDITION;
    fightingSpiritTurnCount = 0;
    return true;
}

bool ProduceCondition::executeFightingSpiritContinuationLottery() {
    // The count rises after it is read, so successive draws have chances of 100, 80, 60 and so on.
    const int chance = 100 - FIGHTING_SPIRIT_DECAY * fightingSpiritTurnCount;
    ++fightingSpiritTurnCount;
    return chance >= drawPercent();
}

int32_t ProduceCondition::cancelFightingSpirit() {
    fightingSpiritFlag = false;
    return downCondition(1);
}

void ProduceCondition::setSleepEffect() {
    const int draw = randomInt(0, 9);
    // 0 is bad, 1 to 3 good, 4 to 9 normal. The fitness is only stored here, already capped: at 80
    // of 100, a normal sleep stores 20, not 50.
    if (draw > LAST_GOOD_SLEEP_DRAW) {
        sleepEffect = {SleepEffect::NORMAL, int32_t(getFitnessValue(NORMAL_SLEEP_FITNESS))};
    } else if (draw > 0) {
        sleepEffect = {SleepEffect::GOOD, int32_t(getFitnessValue(GOOD_SLEEP_FITNESS))};
    } else {
        sleepEffect = {SleepEffect::BAD, int32_t(getFitnessValue(BAD_SLEEP_FITNESS))};
        if (condition != WORST_CONDITION && randomInt(0, 2) == 0) sleepEffect.condition = downCondition(1);
    }
}

master::ExperimentPoint ProduceCondition::addExperimentPoint(const master::ExperimentPoint& points) {
    master::ExperimentPoint added;
    for (const auto type : POINT_TYPES) pointsOf(added, type) = experiencePoint.add(type, points.get(type));
    // Counts what the points accepted, not what was offered.
    currentSectionTotalExp += sumOf(added);
    return added;
}

master::ExperimentPoint ProduceCondition::addExperimentPoint(const user::Menu& menu) {
    master::ExperimentPoint added = addExperimentPoint(menu.experience);
    if (!menu.limitBonusExperience) return added;
    const master::ExperimentPoint bonus = addExperimentPoint(*menu.limitBonusExperience);
    for (const auto field : POINT_FIELDS) added.*field += bonus.*field;
    return added;
}

void ProduceCondition::endSection(int32_t sectionId) {
    // The running total restarts at zero. Ending the same section twice replaces its score.
    if (isSection(sectionId)) sectionExpArray[size_t(sectionId - 1)] = std::exchange(currentSectionTotalExp, 0);
}

int32_t ProduceCondition::getSectionScore(int32_t sectionId) const {
    return isSection(sectionId) ? sectionExpArray[size_t(sectionId - 1)] : currentSectionTotalExp;
}

int32_t ProduceCondition::getTotalScore() const {
    // With 300 and 200 filed and 50 running, the total is 550.
    return std::accumulate(sectionExpArray.begin(), sectionExpArray.end(), currentSectionTotalExp);
}

void ProduceCondition::setSectionExpArray(const std::vector<int32_t>& scores) {
    // Surplus scores are ignored; a shorter list leaves the later sections as they were.
    std::copy_n(scores.begin(), std::min(scores.size(), sectionExpArray.size()), sectionExpArray.begin());
}

}  // namespace talvek::parameter
