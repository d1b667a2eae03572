#pragma once

#include <functional>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::scene {

// The steps of a produce run: each changes to the scene or the story of its phase. The run's own room implements them.
class ProduceSteps {
public:
    // Null until that room sets it at launch.
    static ProduceSteps* s_instance;
    virtual ~ProduceSteps() = default;

    // --- The run that is saved on the device.

    // Where it goes on, from 1 to 18.
    virtual int getSavePoint() = 0;
    // The publisher's statistics count runs that were taken up again.
    virtual void trackRestartedProduce() = 0;

    // --- In the order of a turn. A resumed step has what was drawn for it already.

    virtual void changePreFirstHarfPhase() = 0;
    virtual void changeFirstHarfPhase(bool isResumed) = 0;
    virtual void changeProduceHome() = 0;
    virtual void changeAfterTraining() = 0;
    virtual void changeInjuryScene() = 0;
    virtual void changeRestScene() = 0;
    virtual void changeSceneRefresh(bool isResumed) = 0;
    virtual void changeSpecialTrainingScene() = 0;
    virtual void changeSecondHarfPhase(bool isResumed) = 0;
    virtual void changeBeforeChoiceBattleDifficulty() = 0;
    virtual void changeAfterChoiceBattleDifficulty() = 0;
    virtual void changeBeforeBattleHome() = 0;
    // The battle was left, so the whole party counts as fallen. Then as after any battle.
    virtual void changeAfterLeftBattle() = 0;
    virtual void changeAfterBattleCommonPhase() = 0;
    virtual void changeAfterBattleUniquePhase() = 0;
    virtual void changeSceneSectionClear(bool isResumed) = 0;
    virtual void changeEpilogue(bool isResumed) = 0;
    virtual void completeProduce() = 0;

    // --- Given up.

    // Applies the server's answer and shows on the running scene what it brought. When the player dismisses that:
    // `onDismissed` with the experience gained, and with what closes it.
    using OnDismissed = std::function<void(int experience, std::function<void()> close)>;
    virtual void showGivenUp(VariantValue&& answer, OnDismissed onDismissed) = 0;
};

}  // namespace talvek::scene
