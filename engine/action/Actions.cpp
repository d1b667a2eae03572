/*
 * Changes a node's position, rotation, scale, opacity or colour over time, runs one-off steps, and
 * combines actions into larger ones. Timed actions read their start values in startWithTarget and
 * set the node from the share handed to update. Combining actions start, step and stop their parts
 * themselves, and carry time that one part leaves over into the next. Curves skip the inner
 * action's step and call its update, which groups turn back into seconds.
 */
#include "engine/action/Actions.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneNode.h"

namespace engine {

namespace {

// Halfway from 0 to 255 gives 127.5, rounded to 128. The clamp matters for curves that overshoot:
// at t = 1.1 the value would be 281 and wrap around in a byte.
uint8_t mixed(float from, float to, float t) {
    return static_cast<uint8_t>(std::clamp(std::lround(from + (to - from) * t), 0L, 255L));
}

// What a step left unused: the time behind the action's end.
float surplus(const Action& action, float seconds) {
    // An action of 1 second whose clock reads 1.25 after a step of 0.5 leaves 0.25. The result
    // never exceeds the step itself, and an action without a clock leaves nothing.
    const auto* interval = dynamic_cast<const IntervalAction*>(&action);
    return interval ? std::clamp(interval->getElapsed() - interval->getDuration(), 0.f, seconds) : 0;
}

}  // namespace

// --- At once.

void InstantAction::update(float) { run(); }

Call* Call::create(std::function<void()> function) { return make<Call>(std::move(function)); }
bool Call::init(std::function<void()> function) {
    _function = std::move(function);
    return true;
}
void Call::run() { call(_function); }

Show* Show::create() { return make<Show>(); }
bool Show::init() { return true; }
void Show::run() { _target->setVisible(true); }

RemoveSelf* RemoveSelf::create() { return make<RemoveSelf>(); }
bool RemoveSelf::init() { return true; }
void RemoveSelf::run() { _target->removeFromParent(); }

Place* Place::create(const Vec2& position) { return make<Place>(position); }
bool Place::init(const Vec2& position) {
    _position = position;
    return true;
}
void Place::run() { _target->setPosition(_position); }

// --- Over time.

Delay* Delay::create(float seconds) {
    auto* action = new Delay;
    action->initWithDuration(seconds);
    action->autorelease();
    return action;
}

MoveTo* MoveTo::create(float seconds, const Vec2& position) { return make<MoveTo>(seconds, Vec3(position), false); }
MoveTo* MoveTo::create(float seconds, const Vec3& position) { return make<MoveTo>(seconds, position, true); }
bool MoveTo::init(float seconds, const Vec3& position, bool withZ) {
    _to = position;
    _withZ = withZ;
    return initWithDuration(seconds);
}
void MoveTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    // Read at the start and not at creation, so a move later in a sequence sets out from where the
    // earlier ones left the node.
    _from = target->getPosition3D();
}
void MoveTo::update(float t) {
    // The end is set exactly, free of the rounding in the interpolation.
    Vec3 position = t == 1 ? _to : _from.lerp(_to, t);
    // A flat move keeps the node's present z, so something else may change z meanwhile.
    if (!_withZ) position.z = _target->getPosition3D().z;
    _target->setPosition3D(position);
}

MoveBy* MoveBy::create(float seconds, const Vec2& way) { return make<MoveBy>(seconds, Vec3(way)); }
MoveBy* MoveBy::create(float seconds, const Vec3& way) { return make<MoveBy>(seconds, way); }
bool MoveBy::init(float seconds, const Vec3& way) {
    _way = way;
    return initWithDuration(seconds);
}
void MoveBy::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = _last = target->getPosition3D();
}
// Lets several changes to one position add up. With a way of 10 from 0, half time sets 5; if
// another action then moves the node to 8, the base becomes 3 and the end 13.
void MoveBy::update(float t) {
    // What others have added since the last step.
    _from += _target->getPosition3D() - _last;
    _last = _from + _way * t;
    _target->setPosition3D(_last);
}

RotateTo* RotateTo::create(float seconds, const Vec3& degrees) { return make<RotateTo>(seconds, degrees, true); }
RotateTo* RotateTo::create(float seconds, float degrees) { return make<RotateTo>(seconds, Vec3(0, 0, degrees), false); }
bool RotateTo::init(float seconds, const Vec3& degrees, bool allAxes) {
    _to = degrees;
    _allAxes = allAxes;
    return initWithDuration(seconds);
}
void RotateTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = target->getRotation3D();
    const Vec3 way = _to - _from;
    // Picks the shorter way round: from 350 to 10 degrees the difference of -340 becomes 20, so
    // the node turns through 360 instead of back.
    _way = {std::remainder(way.x, 360.f), std::remainder(way.y, 360.f), std::remainder(way.z, 360.f)};
}
void RotateTo::update(float t) {
    // The last step sets the wanted angle itself, 10 and not 370, which looks the same and keeps
    // angles from growing.
    const Vec3 angles = t == 1 ? _to : _from + _way * t;
    if (_allAxes)
        _target->setRotation3D(angles);
    else
        _target->setRotation(angles.z);
}

RotateBy* RotateBy::create(float seconds, const Vec3& degrees) { return make<RotateBy>(seconds, degrees); }
RotateBy* RotateBy::create(float seconds, float degrees) { return make<RotateBy>(seconds, Vec3(0, 0, degrees)); }
bool RotateBy::init(float seconds, const Vec3& degrees) {
    _way = degrees;
    return initWithDuration(seconds);
}
void RotateBy::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = _last = target->getRotation3D();
}
void RotateBy::update(float t) {
    // Takes in turns made by others, as MoveBy does with positions. The way is not shortened here,
    // so 720 degrees really are two turns.
    _from += _target->getRotation3D() - _last;
    _last = _from + _way * t;
    _target->setRotation3D(_last);
}

ScaleTo* ScaleTo::create(float seconds, float factor) { return make<ScaleTo>(seconds, Vec3(factor, factor, factor), true); }
// The z of 1 only fills the vector; without the flag the node's own z scale is left alone.
ScaleTo* ScaleTo::create(float seconds, float x, float y) { return make<ScaleTo>(seconds, Vec3(x, y, 1), false); }
bool ScaleTo::init(float seconds, const Vec3& factors, bool withZ) {
    _to = factors;
    _withZ = withZ;
    return initWithDuration(seconds);
}
void ScaleTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = {target->getScaleX(), target->getScaleY(), target->getScaleZ()};
}
void ScaleTo::update(float t) {
    const Vec3 scale = t == 1 ? _to : _from.lerp(_to, t);
    _target->setScale(scale.x, scale.y);
    if (_withZ) _target->setScaleZ(scale.z);
}

ScaleBy* ScaleBy::create(float seconds, float factor) { return make<ScaleBy>(seconds, Vec3(factor, factor, factor), true); }
ScaleBy* ScaleBy::create(float seconds, float x, float y) { return make<ScaleBy>(seconds, Vec3(x, y, 1), false); }
bool ScaleBy::init(float seconds, const Vec3& factors, bool withZ) {
    _factors = factors;
    return ScaleTo::init(seconds, factors, withZ);
}
void ScaleBy::startWithTarget(SceneNode* target) {
    ScaleTo::startWithTarget(target);
    // Needs the start scale that the call above has read. A scale of 2 with a factor of 1.5 ends
    // at 3, and a repeated start goes on from there to 4.5, which is why the factors are kept
    // apart from the end value.
    _to = {_from.x * _factors.x, _from.y * _factors.y, _from.z * _factors.z};
}

FadeTo* FadeTo::create(float seconds, uint8_t opacity) { return make<FadeTo>(seconds, opacity); }
bool FadeTo::init(float seconds, uint8_t opacity) {
    _to = opacity;
    return initWithDuration(seconds);
}
void FadeTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = target->getOpacity();
}
void FadeTo::update(float t) { _target->setOpacity(mixed(_from, _to, t)); }

FadeOut* FadeOut::create(float seconds) { return make<FadeOut>(seconds, uint8_t(0)); }

FadeIn* FadeIn::create(float seconds) { return make<FadeIn>(seconds, uint8_t(255)); }
void FadeIn::startWithTarget(SceneNode* target) {
    // A fully opaque node would have nothing to fade, so it begins at 0. One at opacity 100 goes
    // on from 100. This must precede the base call, which reads the start value.
    if (target->getOpacity() == 255) target->setOpacity(0);
    FadeTo::startWithTarget(target);
}

TintTo* TintTo::create(float seconds, const Color3B& color) { return make<TintTo>(seconds, color); }
bool TintTo::init(float seconds, const Color3B& color) {
    _to = color;
    return initWithDuration(seconds);
}
void TintTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _from = target->getColor();
}
void TintTo::update(float t) {
    _target->setColor({mixed(_from.r, _to.r, t), mixed(_from.g, _to.g, t), mixed(_from.b, _to.b, t)});
}

// --- Made of others.

bool ActionGroup::initWithActions(const ActionList& actions) {
    for (const auto& action : actions)
        if (action) _actions.push_back(action);
    return true;
}

void ActionGroup::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    // Counts starts and stops alike. A step that sees the number change knows that its run is
    // over.
    ++_starts;
}

void ActionGroup::stop() {
    IntervalAction::stop();
    ++_starts;
}

void ActionGroup::update(float t) {
    // At the end rounding must not leave a last step undone.
    const float seconds = t >= 1 ? _duration - _elapsed + 1 : t * _duration - _elapsed;
    // The first step counts as time 0 whatever it is given, so it is spent here before the real
    // one. It may also stop the group, hence the look at the target afterwards.
    if (_firstTick) step(0);
    if (_target && !isDone() && seconds > 0) step(seconds);
}

// False when the part's step stopped or restarted this group. The caller must then return at once,
// because its position in the parts belongs to a run that has ended.
bool ActionGroup::stepPart(Action& part, float seconds) {
    const unsigned start = _starts;
    part.step(seconds);
    return start == _starts;
}

Sequence* Sequence::create(const ActionList& actions) { return make<Sequence>(actions); }

// Adds up the lengths of the timed parts; others, and negative lengths, count as 0.
bool Sequence::init(const ActionList& actions) {
    initWithActions(actions);
    float sum = 0;
    for (const auto& action : _actions)
        if (const auto* interval = dynamic_cast<IntervalAction*>(action.get())) sum += std::max(0.f, interval->getDuration());
    return initWithDuration(sum);
}

void Sequence::startWithTarget(SceneNode* target) {
    ActionGroup::startWithTarget(target);
    _current = 0;
    _currentIsFresh = true;
    // Only the first part starts now. Each later one starts when its predecessor has ended, and so
    // reads the values that one left behind.
    if (!_actions.empty()) _actions[0]->startWithTarget(target);
}

void Sequence::step(float seconds) {
    float left = _firstTick ? 0 : seconds;
    _firstTick = false;
    _elapsed += left;
    // Several parts can end in one pass. If a delay of 1 second stands at 0.9 and gets 0.3, the
    // 0.2 left over go to the next part in the same pass, so a sequence does not fall behind at
    // its seams.
    while (!isDone()) {
        const RefPtr<Action> action(_actions[_current]);
        // A part takes its first step as time 0. Giving it that step separately keeps it from
        // swallowing the time that is left.
        if (_currentIsFresh) {
            _currentIsFresh = false;
            if (!stepPart(*action, 0)) return;
        }
        if (!action->isDone() && left > 0) {
            if (!stepPart(*action, left)) return;
            left = surplus(*action, left);
        }
        if (!action->isDone()) return;
        action->stop();
        ++_current;
        _currentIsFresh = true;
        if (!isDone()) _actions[_current]->startWithTarget(_target);
    }
}

// Goes by the parts and not by the clock, so rounding cannot skip the last one. An empty sequence
// is done from the start.
bool Sequence::isDone() const { return _current >= _actions.size(); }

void Sequence::stop() {
    ActionGroup::stop();
    // Earlier parts were stopped as they ended and later ones have not started, so the current one
    // alone needs it.
    if (!isDone()) RefPtr<Action>(_actions[_current])->stop();
}

Together* Together::create(const ActionList& actions) { return make<Together>(actions); }

// Lasts as long as its longest part.
bool Together::init(const ActionList& actions) {
    initWithActions(actions);
    float longest = 0;
    for (const auto& action : _actions)
        if (const auto* interval = dynamic_cast<IntervalAction*>(action.get()))
            longest = std::max(longest, interval->getDuration());
    return initWithDuration(longest);
}

void Together::startWithTarget(SceneNode* target) {
    ActionGroup::startWithTarget(target);
    _running.assign(_actions.size(), true);
    for (const auto& action : _actions) action->startWithTarget(target);
}

void Together::step(float seconds) {
    _elapsed += _firstTick ? 0 : seconds;
    _firstTick = false;
    for (size_t i = 0; i < _actions.size(); ++i) {
        if (!_running[i]) continue;
        const RefPtr<Action> action(_actions[i]);
        if (!stepPart(*action, seconds)) return;
        if (!action->isDone()) continue;
        // Cleared before the stop, so that stopping the group from within it does not stop this
        // part twice.
        _running[i] = false;
        action->stop();
    }
}

bool Together::isDone() const { return std::find(_running.begin(), _running.end(), true) == _running.end(); }

void Together::stop() {
    ActionGroup::stop();
    // The flags are taken away first, so a nested stop finds none left and each running part is
    // stopped once.
    const std::vector<bool> running = std::move(_running);
    _running.clear();
    for (size_t i = 0; i < running.size(); ++i)
        if (running[i]) _actions[i]->stop();
}

Repeat* Repeat::create(IntervalAction* action) { return make<Repeat>(action); }

bool Repeat::init(IntervalAction* action) {
    _action = action;
    // Without an action the init fails, so the other methods can use it unchecked.
    return action != nullptr;
}

void Repeat::startWithTarget(SceneNode* target) {
    Action::startWithTarget(target);
    ++_starts;
    _roundIsOver = false;
    _action->startWithTarget(target);
}

void Repeat::step(float seconds) {
    const unsigned start = _starts;
    float left = seconds;
    if (!_roundIsOver) {
        _action->step(seconds);
        // The action's own step may have stopped or restarted the repeat; going on would disturb
        // the new state.
        if (start != _starts) return;
        _roundIsOver = _action->isDone();
        left = surplus(*_action, seconds);
        // A round that ends with the pass, or takes no time, leaves the next one to the next pass.
        if (!_roundIsOver || left <= 0) return;
    }
    // Closes the finished round, which has stayed unstopped until now, before the same action
    // starts anew.
    _action->stop();
    _action->startWithTarget(_target);
    _action->step(0);
    if (start != _starts) return;
    if (!_action->isDone() && left > 0) _action->step(left);
    if (start != _starts) return;
    _roundIsOver = _action->isDone();
}

void Repeat::stop() {
    Action::stop();
    ++_starts;
    _action->stop();
}

OnNode* OnNode::create(SceneNode* node, IntervalAction* action) { return make<OnNode>(node, action); }

bool OnNode::init(SceneNode* node, IntervalAction* action) {
    _node = node;
    _action = action;
    // Copies the length so that a sequence around it adds up correctly.
    return node && action && initWithDuration(action->getDuration());
}

void OnNode::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    // The inner action works on its own node, while this one stays bound to the node that runs it.
    _action->startWithTarget(_node);
}

void OnNode::step(float seconds) {
    _action->step(seconds);
    // Follows the inner clock, from which a surrounding sequence works out the time left over.
    _elapsed = _action->getElapsed();
}

bool OnNode::isDone() const { return _action->isDone(); }

void OnNode::stop() {
    IntervalAction::stop();
    _action->stop();
}

void OnNode::update(float t) { _action->update(t); }

// --- Bent in time.

bool Ease::init(IntervalAction* action, float rate) {
    _action = action;
    _rate = rate;
    return action && initWithDuration(action->getDuration());
}

void Ease::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _action->startWithTarget(target);
}

void Ease::stop() {
    IntervalAction::stop();
    _action->stop();
}

// The inner action is started and stopped but not stepped; its share comes from here. The curves
// below all give 1 at t = 1, so the end values are met.
void Ease::update(float t) { _action->update(bend(t)); }

EaseIn* EaseIn::create(IntervalAction* action, float rate) { return make<EaseIn>(action, rate); }
// With a rate of 2, half time gives 0.25: slow first, then fast.
float EaseIn::bend(float t) const { return std::pow(t, _rate); }

EaseOut* EaseOut::create(IntervalAction* action, float rate) { return make<EaseOut>(action, rate); }
// The inverse of EaseIn: with a rate of 2, a quarter of the time already gives 0.5.
float EaseOut::bend(float t) const { return std::pow(t, 1 / _rate); }

EaseInOut* EaseInOut::create(IntervalAction* action, float rate) { return make<EaseInOut>(action, rate); }
// Two mirrored halves that meet at 0.5. With a rate of 2, t = 0.25 gives 0.125 and t = 0.75 gives
// 0.875.
float EaseInOut::bend(float t) const { return t < 0.5f ? std::pow(2 * t, _rate) / 2 : 1 - std::pow(2 * (1 - t), _rate) / 2; }

EaseBackOut* EaseBackOut::create(IntervalAction* action) { return make<EaseBackOut>(action, 1.f); }
// Runs past the end and comes back: t = 0.5 gives about 1.09, the peak is about 1.1 shortly after,
// and t = 1 gives 1. Inner actions must therefore cope with shares above 1. The rate is not used.
float EaseBackOut::bend(float t) const {
    constexpr float OVERSHOOT = 1.70158f;
    const float u = t - 1;
    return 1 + u * u * ((OVERSHOOT + 1) * u + OVERSHOOT);
}

}  // namespace engine
