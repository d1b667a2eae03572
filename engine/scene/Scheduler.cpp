/*
 * Calls functions as time passes, from one list of entries found by target address and told apart
 * by a key or by being the target's update. Scheduling comes down to `add` or `addUpdate`, and
 * ending to `Entry::end`. `update` scales the time and hands it to `Entry::run`, which decides
 * whether a call is due. Ending marks an entry and drops its function, so it also works from
 * inside the entry's own call.
 */
#include "engine/scene/Scheduler.h"

#include "engine/scene/SceneNode.h"

namespace engine {

namespace {
// Sums of frame times miss a whole interval by a hair; that must not cost a frame.
constexpr double ROUNDING = 1e-5;
}  // namespace

struct Scheduler::Entry {
    const void* target;
    std::string key;
    bool isUpdate;
    Function function;
    // Set when the target is passed as a node; valid as long as `counted` is.
    SceneNode* node;
    // Tells a target that was never counted from one that has died: `counted` is empty in both
    // cases.
    bool isCounted;
    WeakPtr<RefCounted> counted;
    double interval = 0;
    bool once = false;
    double waited = 0;
    // The time reported to the function. `waited` cannot serve for that, as it keeps the remainder
    // after a call.
    double sinceCall = 0;
    bool ended = false;

    bool isOver() const { return ended || (isCounted && !counted); }

    void end() {
        ended = true;
        // Dies after the assignment, since it may own what ends other entries.
        const Function old = std::exchange(function, nullptr);
    }

    void run(float seconds) {
        // An inactive node's entry gathers no time, so it goes on later from where it stood.
        if (node && !node->isActive()) return;
        sinceCall += seconds;
        if (interval > 0) {
            waited += seconds;
            // The clamp below can leave a whole interval waiting, so a pass without time must be
            // stopped here.
            if (seconds <= 0 || waited + ROUNDING < interval) return;
            // With an interval of 1, reaching 1.2 leaves 0.2 for the next round. Reaching 5 leaves
            // 1, not 4: one late call follows in the next pass and the rest is dropped.
            waited = std::clamp(waited - interval, 0., interval);
        }
        // Keeps a counted target alive if the function lets go of its last reference.
        const RefPtr<RefCounted> held(counted);
        // Taken out during the call, which may end the entry.
        Function running = std::exchange(function, nullptr);
        // Empty after `end`, or when a nested pass meets an entry that is still running.
        if (!running) return;
        ended = once;
        running(static_cast<float>(std::exchange(sinceCall, 0)));
        // An entry ended by its own call does not get its function back.
        if (!ended) function = std::move(running);
    }
};

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

void Scheduler::schedule(Function function, SceneNode* target, const std::string& key, float interval) {
    add(std::move(function), target, target, key, interval, false);
}

void Scheduler::schedule(Function function, void* target, const std::string& key, float interval) {
    add(std::move(function), target, nullptr, key, interval, false);
}

void Scheduler::scheduleOnce(Function function, SceneNode* target, const std::string& key, float delay) {
    add(std::move(function), target, target, key, delay, true);
}

void Scheduler::scheduleOnce(Function function, void* target, const std::string& key, float delay) {
    add(std::move(function), target, nullptr, key, delay, true);
}

void Scheduler::add(Function function, const void* target, SceneNode* node, const std::string& key, float interval, bool once) {
    if (!target || !function) return;
    // An empty function has returned by now, so it does not cancel the entry that has this key.
    unschedule(target, key);
    const auto entry = std::make_shared<Entry>(Entry{target, key, false, std::move(function), node, node != nullptr, node});
    entry->interval = interval;
    entry->once = once;
    _entries.add(entry);
}

// The cast picks the overload for addresses; without it this one would call itself for ever.
void Scheduler::unschedule(const SceneNode* target, const std::string& key) { unschedule(static_cast<const void*>(target), key); }

void Scheduler::unschedule(const void* target, const std::string& key) {
    for (const auto& entry : _entries.of(target))
        if (!entry->isUpdate && entry->key == key) entry->end();
}

void Scheduler::unscheduleAll(const SceneNode* target) { unscheduleAll(static_cast<const void*>(target)); }

void Scheduler::unscheduleAll(const void* target) {
    for (const auto& entry : _entries.of(target)) entry->end();
}

bool Scheduler::isScheduled(const SceneNode* target, const std::string& key) const {
    return isScheduled(static_cast<const void*>(target), key);
}

bool Scheduler::isScheduled(const void* target, const std::string& key) const {
    return _entries.find(target, [&](const Entry& entry) { return !entry.isUpdate && entry.key == key; });
}

void Scheduler::startUpdate(SceneNode* target) {
    addUpdate([target](float seconds) { target->update(seconds); }, target, target, target);
}

void Scheduler::addUpdate(Function function, const void* target, RefCounted* counted, SceneNode* node) {
    // A second start keeps the running entry, whereas `add` replaces its own.
    if (!target || hasUpdate(target)) return;
    _entries.add(std::make_shared<Entry>(Entry{target, "", true, std::move(function), node, counted != nullptr, counted}));
}

void Scheduler::stopUpdate(const SceneNode* target) { stopUpdate(static_cast<const void*>(target)); }

void Scheduler::stopUpdate(const void* target) {
    for (const auto& entry : _entries.of(target))
        if (entry->isUpdate) entry->end();
}

bool Scheduler::hasUpdate(const SceneNode* target) const { return hasUpdate(static_cast<const void*>(target)); }

bool Scheduler::hasUpdate(const void* target) const {
    return _entries.find(target, [](const Entry& entry) { return entry.isUpdate; });
}

void Scheduler::update(float seconds) {
    // A called function may release the last reference to this scheduler in the middle of the
    // pass.
    const RefPtr<Scheduler> self(this);
    // Fixed for the whole pass. At scale 0 intervals stand still, but entries without one are
    // still called, with 0 seconds.
    const float passed = seconds * _timeScale;
    _entries.pass([passed](Entry& entry) { entry.run(passed); });
}

void Scheduler::endEntries(SceneNode* node) {
    for (const auto& entry : _entries.of(node))
        if (entry->node) entry->end();
}

void Scheduler::moveEntries(SceneNode* node, Scheduler* to) {
    _entries.move(node, to->_entries, [](const Entry& entry) { return entry.node != nullptr; });
}

}  // namespace engine
