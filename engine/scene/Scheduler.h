#pragma once

#include <functional>
#include <string>

#include "engine/base/RefCounted.h"
#include "engine/scene/PassList.h"

namespace engine {

class ActionManager;
class SceneNode;

// Calls functions as time passes. A target passed as a node lets the entry sleep while the node is not active, and die
// with it; any other address always runs, and its owner ends it. Inside a call everything is allowed: entries made
// during a pass wait for the next one, entries ended during it are not called any more.
class Scheduler : public RefCounted {
public:
    using Function = std::function<void(float)>;
    Scheduler();
    ~Scheduler() override;

    // Called with the time since its last call: in every pass, or once each interval. The same target and key again
    // replace the entry, time and all.
    void schedule(Function function, SceneNode* target, const std::string& key, float interval = 0);
    void schedule(Function function, void* target, const std::string& key, float interval = 0);
    // Delay 0 is the next pass.
    void scheduleOnce(Function function, SceneNode* target, const std::string& key, float delay);
    void scheduleOnce(Function function, void* target, const std::string& key, float delay);
    // Unknown ones are harmless, null too.
    void unschedule(const SceneNode* target, const std::string& key);
    void unschedule(const void* target, const std::string& key);
    void unscheduleAll(const SceneNode* target);
    void unscheduleAll(const void* target);
    bool isScheduled(const SceneNode* target, const std::string& key) const;
    bool isScheduled(const void* target, const std::string& key) const;

    // Calls `target->update(seconds)` in every pass. Counted targets are held weakly.
    void startUpdate(SceneNode* target);
    template <class T>
    void startUpdate(T* target);
    void stopUpdate(const SceneNode* target);
    void stopUpdate(const void* target);
    bool hasUpdate(const SceneNode* target) const;
    bool hasUpdate(const void* target) const;

    void setTimeScale(float factor) { _timeScale = factor; }
    float getTimeScale() const { return _timeScale; }
    // One pass. Only the owner of a private scheduler advances it; the engine's is advanced each frame.
    void update(float seconds);

private:
    friend class SceneNode;
    struct Entry;
    void add(Function function, const void* target, SceneNode* node, const std::string& key, float interval, bool once);
    void addUpdate(Function function, const void* target, RefCounted* counted, SceneNode* node = nullptr);
    // Only entries that know their node: those made for its plain address belong to whoever made them.
    void endEntries(SceneNode* node);
    void moveEntries(SceneNode* node, Scheduler* to);

    PassList<Entry> _entries;
    float _timeScale = 1;
};

template <class T>
void Scheduler::startUpdate(T* target) {
    if constexpr (std::is_base_of_v<SceneNode, T>)
        startUpdate(static_cast<SceneNode*>(target));
    else if constexpr (std::is_base_of_v<RefCounted, T>)
        addUpdate([target](float seconds) { target->update(seconds); }, target, target);
    else
        addUpdate([target](float seconds) { target->update(seconds); }, target, nullptr);
}

}  // namespace engine
