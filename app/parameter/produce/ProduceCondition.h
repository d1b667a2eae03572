#pragma once

#include <array>
#include <vector>

#include "app/parameter/master/ProduceTables.h"

namespace talvek::parameter {

namespace user {
class Menu;
}

// From 0, the best, to 4.
using ConditionType = int32_t;

// How the main character is, and the points that it has gathered.
class ProduceCondition {
public:
    static constexpr int32_t SECTION_COUNT = 4;
    static constexpr ConditionType BEST_CONDITION = 0, NORMAL_CONDITION = 2, WORST_CONDITION = 4;

    // What the last rest was drawn to give.
    struct SleepEffect {
        enum Type : int32_t { NONE, GOOD, NORMAL, BAD };
        int32_t type = NONE;
        int32_t fitness = 0;
        // 0 or -1; it has been applied already.
        int32_t condition = 0;
    };

    float fitness = 0;
    float maxFitness = 0;
    ConditionType condition = 0;
    // Draws for its going on since the fighting spirit came.
    int32_t fightingSpiritTurnCount = 0;
    bool fightingSpiritFlag = false;
    // It comes with the next story that pulls the trigger.
    bool fightingSpiritTrigger = false;
    // How often it came.
    int32_t fightingSpiritCount = 0;
    SleepEffect sleepEffect;
    master::ExperimentPoint experiencePoint;
    // The section's experience moves into its place in the list when the section ends.
    int32_t currentSectionTotalExp = 0;
    std::array<int32_t, SECTION_COUNT> sectionExpArray{};

    ProduceCondition() { initData(); }
    void initData();

    // Both tell the change as the player sees it: from the whole part of the fitness before.
    float addCurrentFitness(float delta);
    float getFitnessValue(float delta) const;

    // These tell by how many steps the condition got better. A positive delta improves it.
    ConditionType getConditon() const { return condition; }
    int32_t upCondition(int32_t steps) { return updateCondition(steps); }
    int32_t downCondition(int32_t steps) { return updateCondition(-steps); }
    int32_t addCondition(int32_t delta) { return updateCondition(delta); }
    int32_t updateCondition(int32_t delta);

    void setFightingSpiritTrigger(bool on) { fightingSpiritTrigger = on && !fightingSpiritFlag; }
    // Whether the fighting spirit came.
    bool pullFightingSpiritTrigger();
    // Whether it lasts another turn. If not, a story cancels it.
    bool executeFightingSpiritContinuationLottery();
    int32_t cancelFightingSpirit();

    // Draws how the main character sleeps. The rest's story adds the fitness.
    void setSleepEffect();
    void resetSleepEffect() { sleepEffect.type = SleepEffect::NONE; }

    const master::ExperimentPoint& getExperiencePoint() const { return experiencePoint; }
    // Spending goes through here: it doesn't count against the section's score.
    void setExperimentPoint(const master::ExperimentPoint& points) { experiencePoint = points; }
    // Both tell what was really added.
    master::ExperimentPoint addExperimentPoint(const master::ExperimentPoint& points);
    master::ExperimentPoint addExperimentPoint(const user::Menu& menu);

    void endSection(int32_t sectionId);
    // For an id outside 1 to 4, that of the section under way.
    int32_t getSectionScore(int32_t sectionId) const;
    int32_t getTotalScore() const;
    const std::array<int32_t, SECTION_COUNT>& getSectionExpArray() const { return sectionExpArray; }
    void setSectionExpArray(const std::vector<int32_t>& scores);
    int32_t getCurrentSectionExp() const { return currentSectionTotalExp; }
    void setCurrentSectionExp(int32_t points) { currentSectionTotalExp = points; }
};

}  // namespace talvek::parameter
