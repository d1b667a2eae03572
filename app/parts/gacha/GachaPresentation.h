#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Base of the stages of a draw's presentation. One goes through numbered steps, each entered in the frame after the one
// before has ended, and takes all touches meanwhile.
class GachaPresentation : public BuilderPart {
public:
    using Callback = std::function<void()>;

    // Ends it and calls back, once a run.
    void finish();
    // Ends it without calling back.
    void stop();
    void update(float seconds) override;

protected:
    void start(int step, Callback onFinished);
    int getStep() const { return _step; }
    void advance() { _step += 1, _isEntered = false; }
    // The step ends with this timeline.
    void playStep(const std::string& timeline);
    // Stops the timeline where it is, and goes on.
    void skipStep();
    void stopTimeline();

    virtual void enterStep(int step) = 0;
    virtual void tap() = 0;
    // At each end.
    virtual void clear() {}

private:
    Callback _onFinished;
    int _step = 0;
    bool _isEntered = false;
    bool _isRunning = false;
    bool _isListening = false;
};

}  // namespace talvek::parts
