#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "app/parameter/master/ProduceTables.h"

namespace talvek::parameter::user {

class AcquaintanceCharacter;

// One of the trainings on offer, as it would turn out this turn.
class Menu {
public:
    static constexpr int32_t MAX_LEVEL = 5;
    static constexpr size_t MAX_TRAINEES = 5;
    // The training that restores fitness.
    static constexpr int32_t FOCUS_TRAINING_ID = 6;

    // The row of the level in effect, which a storm raises above `level`.
    const master::TrainingMenu* training = nullptr;
    int32_t staminaCost = 0;
    // How often it was chosen since its last level-up.
    int32_t count = 0;
    int32_t injuryPercentage = 0;
    std::vector<AcquaintanceCharacter*> trainees;
    master::ExperimentPoint experience;
    // On top of that in a limit training; else null.
    std::shared_ptr<master::ExperimentPoint> limitBonusExperience;
    bool isRecommended = false;
    int32_t level = 1;
    // The storm's visitor trains here.
    bool stormFlag = false;

    int32_t getTrainingId() const { return training->trainingId; }
    // Whether any trainee has the special tag.
    bool isSpecialTagEnable() const;
};

// What came of a training.
class TrainingResult {
public:
    // Pictures of those who trained with the special tag.
    std::vector<std::string> cutInList;
    // Each trainee and the evaluation gained.
    std::vector<std::pair<AcquaintanceCharacter*, int32_t>> evaluationList;
    int32_t staminaChange = 0;
    // Companions only.
    std::vector<std::pair<AcquaintanceCharacter*, const master::Skill*>> learnedSkills;
    bool isInjury = false;
    bool isCritical = false;
    // The steps of condition that an injury will cost, negative.
    int32_t condition = 0;
    // The injury will cost the fighting spirit instead.
    bool isFightingSpiritInjury = false;
    // The points gained. For an injury those to lose, negative: its story takes them.
    master::ExperimentPoint experience;
};

// What a companion's trick teaches: a skill discount if it is a true one, else points.
class TrickParameter {
public:
    bool isTrueTrick = false;
    int32_t eventCharacterId = 0;
    master::ExperimentPoint experience;
    const master::SkillDiscountDetail* skillDiscountDetail = nullptr;
};

// The judge's verdict.
class DraftResult {
public:
    // 0 for none.
    int32_t no = 0;
    master::ExperimentPoint experience;
};

}  // namespace talvek::parameter::user
