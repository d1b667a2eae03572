#pragma once

#include <vector>

#include "app/parts/rune/RuneTop.h"
#include "app/parts/rune/RuneEnhance.h"
#include "app/parts/rune/RuneInstaller.h"

namespace talvek::parts {

class PopupFrame;
class TutorialMask;

// The lesson on runes leads three times from the slots into the installer: to equip a rune, to equip a second one, which makes a
// set, and to enhance the first. Each of the three screens has a state for it.

// Where a state is in its steps. Each step's guidance starts once.
class RuneTutorialSteps {
public:
    explicit RuneTutorialSteps(int first = 0) : _step(first) {}
    int current() const { return _step; }
    // True once for each step, and not while the mask waits for a popup.
    bool start(const TutorialMask& mask);
    void repeat() { _isStarted = false; }
    void advance() { ++_step, _isStarted = false; }

private:
    int _step;
    bool _isStarted = false;
};

class RuneTopTutorialState : public RuneTopState {
public:
    // The runes that the player was given for it.
    explicit RuneTopTutorialState(std::vector<int64_t> runeIds) : _runeIds(std::move(runeIds)) {}

    // Notes that the lesson has begun, and gives the mask for its first words, on the scene that leads to the slots.
    static TutorialMask* beginOn(SceneNode* scene);

    void setup(RuneTop* runeTop) override;
    void updateRuneState(float seconds) override;
    void onTappedRune(int index, const Rune* rune) override;
    void onTappedLongRune(const Rune*) override {}

private:
    enum Step { FIRST_SLOT, EQUIPPED, SECOND_SLOT, SET, ENHANCEMENT, END };

    void askForSlot(const std::vector<std::string>& texts, int index);
    void pointAt(const SceneNode* node, float below);
    void finish();

    std::vector<int64_t> _runeIds;
    RuneTutorialSteps _steps;
    int _visitCount = 0;
    // Null once the lesson is over.
    TutorialMask* _mask = nullptr;
};

class RuneInstallerTutorialState : public RuneInstallerState {
public:
    // Which visit it is, from 1. Before `setup`.
    void setCount(int visit);
    // The installer does not have what the lesson is about.
    std::function<void()> abortCallback;

    void setup(RuneInstaller* installer) override;
    void update(float seconds) override;
    void onTappedRune() override;
    void onTappedEnhanceButton(const parameter::user::Rune* rune) override;
    void onTappedDecideButton() override;

private:
    enum Step { FIRST_RUNE, FIRST_DECISION, SECOND_RUNE, SECOND_DECISION, ENHANCEMENT, END };
    enum class Phase { Waiting, Running, Finished };

    void askForRune();
    void askForEnhancement();
    void abort();
    void finish();

    RuneTutorialSteps _steps;
    Phase _phase = Phase::Waiting;
    TutorialMask* _mask = nullptr;
};

class RuneEnhanceTutorialState : public RuneEnhanceState {
public:
    void setup(RuneEnhance* part) override;
    void update(float seconds) override;
    void onTappedEnhance() override;
    void onFinishedEnhance() override { _steps.advance(); }
    void onInterruptedEnhance() override { _steps.repeat(); }

private:
    enum Step { FIRST, PRAISE, SECOND, THIRD, SUB_OPTION, END };

    void explainSubOption();
    void sayFarewell();

    RuneTutorialSteps _steps;
    // Null once the lesson is over.
    TutorialMask* _mask = nullptr;
};

}  // namespace talvek::parts
