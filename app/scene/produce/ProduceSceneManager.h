#pragma once

#include <functional>
#include <string>

#include "lib/Singleton.h"

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::scene {

// The turns of a run. Each step saves the run and changes to the scene of its phase, which calls the next step when it is
// done. A resumed step has what was drawn for it already.
class ProduceSceneManager {
public:
    enum Phase { NO_PHASE, FIRST_HALF, ACTION, AFTER_ACTION, SECOND_HALF, BEFORE_MATCH, AFTER_MATCH };

    static ProduceSceneManager* getInstance();

    Phase getPhase() const { return _phase; }
    // Goes on where the run, which has been loaded, was saved.
    void resume();

    // --- Up to the hub.
    void startSection();
    void readyTurn();
    void changePreFirstHarfPhase();
    void changeFirstHarfPhase(bool isResumed);
    void changeBeforeActionPhase(bool isAfterScript);

    // --- What the player chose there.
    void changeAfterTraining();
    void changeInjuryScene();
    void changeRestScene();
    void changeSceneRefresh(bool isResumed);
    // Null when resumed.
    void changeSpecialTrainingScene(const parameter::user::AcquaintanceCharacter* master);
    void changeSecondHarfPhase(bool isResumed);

    // --- A match.
    void changeBeforeChoiceBattleDifficulty();
    void changeAfterChoiceBattleDifficulty();
    void changeBeforeBattleHome();
    void changeAfterBattleCommonPhase();
    void changeAfterBattleUniquePhase();

    // --- The ends.
    void changeSceneSectionClear(bool isResumed);
    void changeEpilogue(bool isFirst);
    void completeProduce();

    void changeTutorialNovelScene(bool) {}

private:
    friend class Singleton<ProduceSceneManager>;
    ProduceSceneManager() = default;

    // That of a section's start if it is still owed, else the given one.
    int takeTransition(bool showsTurn);
    void playThenSecondHalf(int transition);
    void playSeededMatch();
    void endSecondHalf();
    void endMatch();
    void endTurn();

    Phase _phase = NO_PHASE;
    // False while the transition that announces it is owed.
    bool _isSectionStarted = true;
    bool _isTurnChanged = true;
};

}  // namespace talvek::scene
