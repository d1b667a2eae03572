#pragma once

#include <functional>
#include <memory>

#include "app/parameter/user/Rune.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class RuneEnhance;
class ThumbnailRune;

// Hears what happens in a `RuneEnhance`. Only the lesson cares.
class RuneEnhanceState {
public:
    virtual ~RuneEnhanceState() = default;
    virtual void setup(RuneEnhance* part) { _part = part; }
    virtual void update(float seconds);
    virtual void onTappedEnhance() {}
    // A run ends in one of the two: the second when a request failed.
    virtual void onFinishedEnhance() {}
    virtual void onInterruptedEnhance() {}

protected:
    RuneEnhance* _part = nullptr;
};

// Raises a rune's level for coins: one attempt, or up to ten until one succeeds. The server decides.
class RuneEnhance : public BuilderPart {
public:
    static RuneEnhance* create() { return make<RuneEnhance>(); }
    bool init() override;
    // One of the player's runes.
    void setup(const parameter::user::Rune* rune, std::shared_ptr<RuneEnhanceState> state);

    void updateView();
    // False once it was sold.
    bool isRuneThere() const;

    // The part removes itself afterwards.
    std::function<void()> closedCallback;

    // What the lesson points at.
    SceneNode* getEnhanceButton() const { return findMember("enhanceButton")->getParent(); }
    SceneNode* getSubOptionNode(int index) const;

    void update(float seconds) override { _state->update(seconds); }

private:
    void updateCoin();
    void setEnabledEnhance(bool enabled);
    void setBusy(bool isBusy);
    // Null at the last level.
    const parameter::master::RuneEnhanceCost* findCost() const;

    void startRun(int attempts);
    void enhance();
    void animate(bool success);
    void endRun();
    void onFinishedEnhance();

    void onTappedClose();
    void onTappedPlus();

    std::shared_ptr<parameter::user::Rune> _rune;
    std::shared_ptr<RuneEnhanceState> _state;
    ThumbnailRune* _thumbnail = nullptr;
    int _remainingAttempts = 0;
    bool _isLongRun = false;
    bool _isBusy = false;
};

}  // namespace talvek::parts
