/*
 * Plays the timelines of a builder node. A single action on that node passes each frame to the
 * state, which calls the functions that are due, writes the tracks to their nodes and then, at the
 * end, begins the following timeline or stops and tells the delegate. Functions and the delegate
 * may start or stop timelines while a step is under way; `serial` changes with each start and
 * stop, so the step can notice this and leave off. An id is an index into the timelines, and a
 * negative one stands for an empty timeline.
 */
#include "engine/layout/TimelineManager.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/SelectorResolver.h"
#include "engine/layout/TimelineDelegate.h"
#include "engine/layout/TimelineState.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"

namespace engine {
namespace {

using Values = std::array<float, 4>;

// Maps progress from 0 to 1 onto eased progress: at 0.5, `In` gives 0.25 and `Out` 0.75. `InOut`
// gives 0.125 at 0.25 and 0.875 at 0.75. `Hold` stays at 0, so the old value remains until the
// next key is reached.
float eased(TimelineTrack::Ease ease, float t) {
    switch (ease) {
        case TimelineTrack::Linear: return t;
        case TimelineTrack::In: return t * t;
        case TimelineTrack::Out: return t * (2 - t);
        case TimelineTrack::InOut: return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
        case TimelineTrack::Hold: return 0;
    }
    return t;
}

// The last key that has been reached; before the first key its value holds already.
const TimelineTrack::Key& reachedKey(const TimelineTrack& track, float time) {
    // Needs at least one key, and keys sorted by time. Of several keys at the same time the last
    // one counts.
    const auto after = std::upper_bound(track.keys.begin(), track.keys.end(), time,
                                        [](float t, const TimelineTrack::Key& key) { return t < key.time; });
    return after == track.keys.begin() ? *after : *(after - 1);
}

Values valuesAt(const TimelineTrack& track, float time) {
    const TimelineTrack::Key& from = reachedKey(track, time);
    const TimelineTrack::Key* to = &from + 1;
    // Covers times before the first key and after the last, where `to` points past the end and
    // must not be read. Beyond this line `to->time` is greater than `time`, so the division below
    // cannot be by zero.
    if (time <= from.time || to == track.keys.data() + track.keys.size()) return from.values;
    // The ease belongs to the key being approached. From 10 at second 1 to 20 at second 3 with
    // `In`, second 2 gives 0.25 and so 12.5.
    const float t = eased(to->ease, (time - from.time) / (to->time - from.time));
    Values values;
    for (size_t i = 0; i < values.size(); i++) values[i] = from.values[i] + (to->values[i] - from.values[i]) * t;
    return values;
}

// Adding a half rounds to the nearest: 127.6 gives 128. Clamping comes before the cast, so 300
// gives 255 and -5 gives 0.
uint8_t toByte(float value) { return uint8_t(std::clamp(value + 0.5f, 0.f, 255.f)); }

// A label is coloured through its text, as the `color` key of a layout does it.
void setColor(SceneNode* node, const Color3B& color) {
    if (auto* label = dynamic_cast<Label*>(node))
        label->setTextColor(color);
    else
        node->setColor(color);
}

// Nodes that are neither sprites nor buttons are left alone.
void setImage(SceneNode* node, const std::string& path) {
    if (auto* sprite = dynamic_cast<Sprite*>(node))
        sprite->setTexture(path);
    else if (auto* button = dynamic_cast<ControlButton*>(node))
        button->setBackground(path);
}

// Lets `current` return a reference even when no timeline was found.
const Timeline EMPTY;

}  // namespace

// The one action that stands for all tracks of a builder node.
class TimelineAction : public Action {
public:
    explicit TimelineAction(TimelineManager* manager) : _manager(manager) {}
    void step(float seconds) override { _manager->_state->step(seconds); }
    // Also done if the state has gone over to another action, so a leftover one cannot drive it.
    bool isDone() const override { return _manager->_state->action != this || !_manager->_state->running; }
    void stop() override {
        Action::stop();
        _manager->_state->actionStopped(this);
    }

private:
    // Keeps the manager, and with it the state, for as long as the action exists.
    RefPtr<TimelineManager> _manager;
};

// --- State

int TimelineManager::State::find(const std::string& name) const {
    // Gives the first of equal names, and -1 if there is none or no timelines are set.
    if (!timelines) return -1;
    for (size_t i = 0; i < timelines->size(); i++)
        if ((*timelines)[i].name == name) return int(i);
    return -1;
}

const Timeline& TimelineManager::State::current() const { return id < 0 ? EMPTY : (*timelines)[id]; }

void TimelineManager::State::start(TimelineManager* manager, int newId, const std::string& newName) {
    lastRun = newId;
    firstStep = true;
    // The first values are written at once, not only at the next frame.
    begin(newId, newName, 0);
    // An action that is still running carries on with the new timeline. Without a node there is
    // nothing to run one on.
    if (action || !node) return;
    action = new TimelineAction(manager);
    node->runAction(action);
    // The node holds the action from here on. The bare pointer is kept until `actionStopped`
    // clears it.
    action->release();
}

// Sets all values of the timeline's beginning.
void TimelineManager::State::begin(int newId, const std::string& newName, float time) {
    serial++;
    id = newId;
    name = newName;
    running = true;
    nextCall = 0;
    elapsed = time;
    const RefPtr<SceneNode> self = node.get();
    // Targets of all timelines share one list, so those of other timelines are passed over.
    for (Target& target : targets)
        if (target.timeline == id) write(target, self, elapsed);
}

void TimelineManager::State::step(float seconds) {
    // A reference of its own, because a called function may remove the node in the middle of the
    // step.
    const RefPtr<SceneNode> self = node.get();
    if (!running || !self) return;
    // The first step shows the beginning, however long the frame was that led to it.
    if (firstStep) seconds = 0;
    firstStep = false;
    const Timeline& timeline = current();
    const float before = elapsed, now = elapsed + seconds;
    // Leaves `elapsed` alone, since a timeline started by the function has set its own.
    if (!callFunctions(self, now)) return;
    elapsed = now;
    // A track whose last key is written leaves its node to others.
    for (Target& target : targets)
        if (target.timeline == id && target.track->keys.back().time > before) write(target, self, now);
    if (now < timeline.length) return;

    // Copied before `begin` or `clear` changes the name that the delegate must hear.
    const std::string ended = name;
    if (timeline.next >= 0) {
        const Timeline& next = (*timelines)[timeline.next];
        // Time beyond the end is carried over: at 2.3 in a timeline of length 2 the next one
        // begins at 0.3, but never past its own end. Its calls up to 0.3 are made in the next
        // step, as `nextCall` starts from 0.
        begin(timeline.next, next.name, std::min(now - timeline.length, next.length));
    } else {
        running = false;
        name.clear();
    }
    // Holds the delegate while it is called, since it may be replaced inside. The call comes last,
    // so no later line depends on a state that it may have changed.
    const RefPtr<RefCounted> keep = delegateObject;
    if (delegate) delegate->completedAnimationSequenceNamed(ended);
}

// False when one of the functions has started or stopped a timeline.
bool TimelineManager::State::callFunctions(SceneNode* self, float now) {
    const auto& calls = current().calls;
    auto* resolver = dynamic_cast<SelectorResolver*>(self);
    // Makes up for all calls passed in this frame, in order; they must be sorted by time. Without
    // a resolver they are just counted off.
    while (nextCall < calls.size() && calls[nextCall].time <= now) {
        const std::string& function = calls[nextCall++].function;
        const unsigned before = serial;
        if (resolver) call(resolver->resolveCall(self, function), self);
        if (serial != before) return false;
    }
    return true;
}

void TimelineManager::State::write(Target& target, SceneNode* self, float time) {
    // A target without a node means the builder node itself.
    SceneNode* const node = target.node ? target.node.get() : self;
    if (!node) return;
    const TimelineTrack& track = *target.track;
    const Values v = valuesAt(track, time);
    // A fixed part plus a share of the room: 10 and 0.5 in a width of 200 give x = 110.
    const Vec2 point{v[0] + v[1] * target.room.width, v[2] + v[3] * target.room.height};
    switch (track.property) {
        case TimelineProperty::At: node->setPosition(point); break;
        case TimelineProperty::Move:
            // The builder node itself is placed by whoever holds it, at any time.
            if (!target.node && node->getPosition() != ownPlace) ownHome = node->getPosition();
            // The offset is added to the resting place. If the builder rests at 100 and is then
            // put at 300 by its holder, an offset of 20 gives 320, not 120.
            node->setPosition((target.node ? target.home : ownHome) + point);
            // Read back from the node, so that the next comparison is with what the node really
            // reports.
            if (!target.node) ownPlace = node->getPosition();
            break;
        case TimelineProperty::Scale: node->setScale(v[0], v[1]); break;
        case TimelineProperty::Rotation: node->setRotation(v[0]); break;
        case TimelineProperty::Opacity: node->setOpacity(toByte(v[0])); break;
        case TimelineProperty::Color: setColor(node, {toByte(v[0]), toByte(v[1]), toByte(v[2])}); break;
        case TimelineProperty::Visible: node->setVisible(v[0] != 0); break;
        case TimelineProperty::Image: setImage(node, reachedKey(track, time).image); break;
    }
}

void TimelineManager::State::stop() {
    serial++;
    running = false;
    name.clear();
}

void TimelineManager::State::actionStopped(const TimelineAction* stopped) {
    // The end of an older action must not stop a timeline that belongs to a newer one.
    if (action != stopped) return;
    action = nullptr;
    stop();
}

// --- The manager

TimelineManager::TimelineManager() : _state(std::make_unique<State>()) {}
TimelineManager::~TimelineManager() = default;

void TimelineManager::run(const std::string& name, float) {
    const int id = _state->find(name);
    // An unknown name still goes to `start` with -1, which ends whatever was playing before.
    if (id < 0) logLine("%s: no timeline \"%s\"", _state->file ? _state->file->c_str() : "layout", name.c_str());
    _state->start(this, id, std::string(name));
}

void TimelineManager::run(int id, float) {
    // Checked here because `current` indexes the list without a test of its own.
    const bool known = _state->timelines && id >= 0 && size_t(id) < _state->timelines->size();
    if (known)
        _state->start(this, id, (*_state->timelines)[id].name);
    else
        run(std::string());
}

void TimelineManager::stop() {
    // Ending the action stops the state too.
    if (_state->action && _state->node)
        _state->node->stopAction(_state->action);
    else
        _state->stop();
}
bool TimelineManager::isRunning() const { return _state->running; }
const std::string& TimelineManager::runningName() const { return _state->name; }
bool TimelineManager::has(const std::string& name) const { return _state->find(name) >= 0; }

void TimelineManager::setDelegate(TimelineDelegate* delegate) {
    _state->delegate = delegate;
    // Null for a delegate that is not reference counted; `step` then has nothing to hold during
    // the call.
    _state->delegateObject = dynamic_cast<RefCounted*>(delegate);
}

// Gives the default timeline if nothing was started yet or if it was itself the last one started,
// else -1. Timelines that merely followed another do not count, as `lastRun` is set in `start`
// alone.
int TimelineManager::autoPlayId() const {
    const int id = _state->find(DEFAULT_TIMELINE);
    return _state->lastRun == State::NEVER || _state->lastRun == id ? id : -1;
}

}  // namespace engine
