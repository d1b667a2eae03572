#pragma once

#include <memory>
#include <string>

#include "engine/base/RefCounted.h"

namespace engine {

class TimelineAction;
class TimelineDelegate;

// Plays the timelines of one builder node, one at a time, as an action of that node. So they rest while the node is
// paused or off stage, and end with its actions.
class TimelineManager : public RefCounted {
public:
    static constexpr auto DEFAULT_TIMELINE = "Default Timeline";

    TimelineManager();
    ~TimelineManager() override;

    // The values of time 0 are set inside the call, the rest follows frame by frame on stage. The running timeline is cut
    // off without a report. An unknown name plays an empty timeline, so whoever waits for its end hears it. No blending:
    // the tween is ignored.
    void run(const std::string& name, float tween = 0);
    // By number, for `autoPlayId`.
    void run(int id, float tween = 0);
    // Values stay as they are; no report.
    void stop();
    bool isRunning() const;
    // "" while nothing runs.
    const std::string& runningName() const;
    bool has(const std::string& name) const;

    // Hears each end, one step after the start at the earliest. Null clears. A counted delegate is retained, so it must not
    // retain the manager or the node.
    void setDelegate(TimelineDelegate* delegate);

    // The timeline that the node starts by itself on entering the stage, or -1: there is no "Default Timeline", or code
    // has run another one, whose look is to stay.
    int autoPlayId() const;

private:
    friend class LayoutReader;
    friend class TimelineAction;
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
