#pragma once

#include <map>
#include <memory>
#include <vector>

#include "app/parameter/produce/Menu.h"
#include "app/parameter/produce/TrainingRainbow.h"

namespace talvek::parameter {

class ProduceCharacter;
class ProduceCondition;
class ProduceProgress;

namespace user {
class ProduceScript;
}

// A training row's `injuryLogicType`.
enum class InjuryCalcType : int32_t { SAFE = 1, NORMAL, RISKY };

// The gauge of the limit training. Trainings fill it; the player may spend it on one training with a bonus, and a full one
// bursts by itself.
class LimitTrainingCondition {
public:
    static constexpr float AVAILABLE_FROM = 50, FULL = 100;
    enum LastUpdate : int32_t { ROSE, USED, BURST, HALVED };

    float value = 0;
    // Whoever shows it sets it back to 0.
    float lastChangedValue = 0;
    // How fast the party fills the gauge.
    float coefficient = 0;
    // Trainings in a row that raised it.
    int32_t count = 0;
    // Switched on by the player.
    bool isActive = false;
    // What each menu would add.
    std::map<const user::Menu*, int32_t> valueMap;
    LastUpdate lastUpdate = ROSE;

    bool isFull() const { return value == FULL; }
    // The player may spend it.
    bool isAvailable() const { return value >= AVAILABLE_FROM; }
    // The player has to train.
    bool isDue() const { return isActive || isFull(); }
};

// The monsters that haunt the training grounds for some turns.
class TrainingMonsterInfo {
public:
    // Those at each menu this turn.
    std::map<const user::Menu*, int32_t> counts;
    // Those beaten so far.
    int32_t totalCount = 0;
};

// The trainings of a run: what each menu offers this turn, who trains where, and what comes of the one that is chosen.
class ProduceTraining {
public:
    // One for each training. They keep their places for the whole run.
    std::vector<user::Menu> menus;
    user::TrainingResult lastResult;
    // 0 before the first training.
    int32_t lastTrainingId = 0;
    // Somebody has the special tag this turn.
    bool specialTagFlag = false;
    int32_t specialTagRunCount = 0;
    // Each is null in runs and at times without it.
    std::unique_ptr<LimitTrainingCondition> limitTrainingCondition;
    std::unique_ptr<TrainingMonsterInfo> trainingMonsterInfo;
    std::unique_ptr<TrainingRainbow> rainbow;

    // --- The menus of a turn: `initMenuList`, then `restructTrainingMenuList`.
    void createTrainingMenuList();
    user::Menu* findMenu(int32_t trainingId);
    // Back to the plain values of their levels.
    void initMenuList(bool clearTrainees, const ProduceProgress* progress, float fitness);
    void initMenu(user::Menu& menu, int32_t level, float fitness);
    static int32_t calculateInjuryPercentage(InjuryCalcType type, float fitness);
    // Spreads the acquaintances over the menus, then corrects and recommends.
    void restructTrainingMenuList();
    static bool isRest(const user::AcquaintanceCharacter* member);
    void selectMenuOfMaster(user::AcquaintanceCharacter* member);
    void selectMenuOfTeammate(user::AcquaintanceCharacter* member, const ProduceCharacter* characters);
    // Works condition, bonuses and company into plain values: once after each `initMenu`.
    void correctTrainingEffect(user::Menu& menu, const ProduceCondition* condition, const ProduceCharacter* characters);
    void correctAllTrainingEffect();
    void setRecommendMenu();
    // For a restored run, whose trainees have their places.
    void loadTrainingMenu(const ProduceProgress* progress, const ProduceCondition* condition, const ProduceCharacter* characters);

    // --- The chosen training: see `Produce::training`.
    void setTrick(const user::Menu& menu, ProduceCharacter* characters, const std::shared_ptr<user::ProduceScript>& script);
    const user::TrainingResult& training(const user::Menu& menu, ProduceCondition* condition, const ProduceProgress* progress,
                                         ProduceCharacter* characters, const std::shared_ptr<user::ProduceScript>& script);
    const user::TrainingResult& setInjureDetail(const master::TrainingMenu* row, const ProduceCondition* condition);
    void setInjureSlightly(const master::TrainingMenu* row, const ProduceCondition* condition);
    // No injury is worse than a critical one.
    void setInjureFatality(const master::TrainingMenu*, const ProduceCondition*) {}

    // --- What stories do.
    // Tells the levels gained.
    int32_t levelupTrainingMenu(int32_t trainingId, int32_t levels);
    void levelupAllTrainingMenu();
    // Tells the trainings that rose.
    std::vector<int32_t> levelupRandomTrainingMenu(int32_t count, int32_t levels);
    // Adds the verdict's points to the run.
    user::DraftResult getDraftResult(ProduceCondition* condition, const ProduceCharacter* characters);

    // --- Limit training. Without its gauge these do nothing.
    void setLimitTrainingCondition(std::unique_ptr<LimitTrainingCondition> condition);
    bool isLimitTrainingDue() const { return limitTrainingCondition && limitTrainingCondition->isDue(); }
    void setActiveLimitTrainingFlag(bool isActive);
    void addLimitConditionValue(int32_t amount);
    // After a training, or with null for a turn without one.
    void updateLimitTrainingCondition(const user::Menu* menu);
    int32_t calculateAddLimitTrainingValue(const user::Menu* menu);
    void setLimitTrainingMenuExpBonus(user::Menu* menu, bool isFull);
    void setLimitAllTrainingMenuExpBonus(bool isFull);
    void resetMenuExpBonus();

    // --- Weather. Without it these do nothing.
    void setRainbow(std::unique_ptr<TrainingRainbow> state) { rainbow = std::move(state); }
    bool isUnderRainbow() const { return rainbow && rainbow->weather == TrainingRainbow::RAINBOW; }
    // The value of a weather's effect, or 0. One that holds has its notice reserved.
    float useWeatherEffect(TrainingRainbow::Weather weather);
    void calculateRainbowPower(const user::Menu* menu) const;
    void calculateRainbowPowerAll() const;
    void applyOverflowRainbowPower(TrainingRainbow::Power& add) const;
    void updateRainbowPower(const TrainingRainbow::Power& add, const std::string& adverb,
                            const std::vector<int32_t>& candidates) const;

private:
    void hostStormVisitor(user::Menu& menu, float fitness);
    bool isBetter(const user::Menu& menu, const user::Menu& best) const;
    void trainWith(user::AcquaintanceCharacter* trainee, ProduceCondition& condition, user::ProduceScript& script);
};

}  // namespace talvek::parameter
