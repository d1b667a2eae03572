#pragma once

#include <array>

#include "app/parameter/produce/Produce.h"

// What the commands of a story do to the run, where that takes more than one call. Each tells what there is to show.
namespace talvek::parameter::ProduceEvents {

// Raises a reward of the current story by the bonuses of the main character and of these others, and gives it. The
// config then holds what was really given.
void giveReward(master::ProduceScriptConfig& config, const std::vector<int32_t>& bonusCharacterIds);

struct Injury {
    // Negative.
    master::ExperimentPoint points;
    int32_t conditionChange = 0;
    // In place of the condition.
    bool costFightingSpirit = false;
    bool isCritical = false;
};
// That of the last training.
Injury injure();
// Gives what the rest was drawn to give, once.
ProduceCondition::SleepEffect sleep();
bool drawStormTrainingResult();
// Ends the time of the monsters, and tells how many were beaten.
int32_t takeBeatenMonsterCount();

enum MasterEventType : int32_t { USUAL_LESSON = 1, FIGHTING_SPIRIT_BEGINS, FIGHTING_SPIRIT_LASTS };
MasterEventType pullMasterEventType();
// The master whose story this is; null, and nothing happens, in anybody else's.
user::Master* setMasterFlag(bool isPupil);

struct Inspection {
    // 1 is the best, 5 the worst; 0 for none.
    int32_t grade = 0;
    int32_t evaluationChange = 0;
    master::ExperimentPoint points;
};
// The judge looks at the status that matters for the main character's style.
Inspection inspect();

struct EnemyOffer {
    // Without a leader when nobody is left for this difficulty.
    user::ProduceTournament::EnemyParty party;
    master::Rank averageRank = master::Rank::NONE;
    // Choosing it wins without a fight.
    bool isSeeded = false;
};
// For the current match, from the easiest.
std::array<EnemyOffer, 3> offerEnemies();
void chooseEnemies(const EnemyOffer& offer);

enum MatchResult : int32_t { CLEAR_WIN = 1, NARROW_WIN, NARROW_DEFEAT, CLEAR_DEFEAT };
MatchResult getMatchResult();

// What a story's gift of weather power adds to each gauge, for `ProduceTraining::updateRainbowPower`.
TrainingRainbow::Power getWeatherAdditions(const TrainingRainbow& rainbow, int32_t amount);

}  // namespace talvek::parameter::ProduceEvents
