#pragma once

#include <memory>

#include "app/parameter/produce/ProduceBase.h"
#include "app/parameter/produce/ProduceCharacter.h"
#include "app/parameter/produce/ProduceCondition.h"
#include "app/parameter/produce/ProduceLocalSave.h"
#include "app/parameter/produce/ProduceProgress.h"
#include "app/parameter/produce/ProduceScript.h"
#include "app/parameter/produce/ProduceTournament.h"
#include "app/parameter/produce/ProduceTraining.h"

namespace talvek::parameter {

// The one run that the player can be in. It owns the run's parts, and does what concerns several of them. It knows no
// screen: README.md in this folder tells in which order the screens call it. Engine thread.
class Produce {
public:
    static Produce* getInstance();

    // Empties the run, and leaves its save. All pointers into it end here.
    void clear();

    // Each is made when it is first asked for.
    ProduceBase* getProduceBaseData();
    ProduceCharacter* getProduceCharacterData();
    ProduceCondition* getProduceConditionData();
    user::ProduceTournament* getProduceTournamentData();
    ProduceTraining* getProduceTrainingData();
    ProduceLocalSave* getProduceLocalSaveData();
    ProduceProgress* getProduceProgressData();
    const std::shared_ptr<user::ProduceScript>& getProduceScript() { return getProduceBaseData()->_produceScript; }

    // --- Beginning and end.
    // After `clear`, and once the character data has the main character and the companions.
    void produceStartSetup(int32_t produceId, int32_t routeId);
    // False leaves an empty run and no save.
    bool loadFromSaveData();
    // The run is over and will not be resumed.
    void deleteFromSaveData();

    // --- A turn.
    // `progressTurn`, then queues the stories that interrupt: the end of the fighting spirit and of the rainbow.
    void readyTurn();
    void progressTurn();
    // Before the hub: what the menus offer.
    void readyAction();
    // `training`, with all that the choice of a menu entails for the weather and the limit training.
    const user::TrainingResult& chooseTraining(const user::Menu& menu);
    const user::TrainingResult& training(const user::Menu& menu);
    void setTrick(const user::Menu& menu);

    // --- What stories give.
    // Afterwards the config holds what was really given, and its evaluations are by character id. Without
    // `applyToWholeGroup`, an evaluation for the group of the story's own character goes to that character alone.
    void applyReward(master::ProduceScriptConfig& config, bool applyToWholeGroup);
    // Gives what the last match is worth. Tells the judge's real change, which the effect then holds too.
    int32_t adjustBattleEffect(ProduceMatchResultEffect* effect);
    user::DraftResult getDraftResult();

    // --- Questions.
    // What the narrowest win over these enemies would give.
    int32_t getLowestNextMatchExperiencePoint(const master::ProduceEnemyLeaderCharacter* enemyLeader);
    // Whether it is one of the course's own characters.
    bool isUniqueMobCharacter(int32_t characterId) const;
    bool isUniqueMobCharacterGroup(int32_t characterGroupId) const;
    bool wonExtraBattle() const;

    // --- For the publisher's statistics.
    void trackStartedProduce() const { track("PRODUCE_START"); }
    void trackEndedProduce() const { track("PRODUCE_END"); }
    void trackInterceptedProduce() const { track("PRODUCE_INTERCEPT"); }
    void trackRestartedProduce() const { track("PRODUCE_RESTART"); }
    void trackUpdateTurn() const { track("PRODUCE_UPDATE_TURN"); }
    void trackTraining() const { track("PRODUCE_TRAINING"); }
    void trackInjury() const { track("PRODUCE_INJURY"); }
    void trackSleep() const { track("PRODUCE_INJURY"); }
    void trackNovelEnd(const master::ProduceScriptConfig*) const { track("PRODUCE_NOVEL_END"); }
    void trackRefresh() const { track("PRODUCE_REFRESH"); }
    void trackMasterEvent() const { track("PRODUCE_MASTER_EVENT"); }
    void trackEnterHome() const { track("PRODUCE_ENTRY_HOME"); }

private:
    Produce() = default;
    static void track(const char* event);
    void drawExtraBattle();
    const std::vector<int32_t>& uniqueMobCharacterIds() const;

    std::unique_ptr<ProduceBase> _produceBaseData;
    std::unique_ptr<ProduceCharacter> _produceCharacterData;
    std::unique_ptr<ProduceCondition> _produceConditionData;
    std::unique_ptr<user::ProduceTournament> _produceTournamentData;
    std::unique_ptr<ProduceTraining> _produceTrainingData;
    std::unique_ptr<ProduceLocalSave> _produceLocalSaveData;
    std::unique_ptr<ProduceProgress> _produceProgressData;
};

}  // namespace talvek::parameter
