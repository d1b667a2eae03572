#pragma once

#include <functional>
#include <vector>

#include "engine/action/Action.h"
#include "engine/base/Color.h"
#include "engine/base/Math.h"

namespace engine {

// --- At once. Inside a sequence they take no time of their own.

class InstantAction : public IntervalAction {
public:
    void update(float t) final;
    virtual void run() = 0;
};

class Call : public InstantAction {
public:
    static Call* create(std::function<void()> function);
    virtual bool init(std::function<void()> function);
    void run() override;

private:
    std::function<void()> _function;
};

class Show : public InstantAction {
public:
    static Show* create();
    virtual bool init();
    void run() override;
};

// Removes its node, with clean-up.
class RemoveSelf : public InstantAction {
public:
    static RemoveSelf* create();
    virtual bool init();
    void run() override;
};

class Place : public InstantAction {
public:
    static Place* create(const Vec2& position);
    virtual bool init(const Vec2& position);
    void run() override;

private:
    Vec2 _position;
};

// --- Over time. "To" ends exactly there; "By" keeps what others add meanwhile, so that two of them add up.

class Delay : public IntervalAction {
public:
    static Delay* create(float seconds);
};

// The 2D form leaves z alone.
class MoveTo : public IntervalAction {
public:
    static MoveTo* create(float seconds, const Vec2& position);
    static MoveTo* create(float seconds, const Vec3& position);
    virtual bool init(float seconds, const Vec3& position, bool withZ);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Vec3 _from, _to;
    bool _withZ = false;
};

class MoveBy : public IntervalAction {
public:
    static MoveBy* create(float seconds, const Vec2& way);
    static MoveBy* create(float seconds, const Vec3& way);
    virtual bool init(float seconds, const Vec3& way);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Vec3 _way, _from, _last;
};

// The shorter way on each axis.
class RotateTo : public IntervalAction {
public:
    static RotateTo* create(float seconds, const Vec3& degrees);
    static RotateTo* create(float seconds, float degrees);
    virtual bool init(float seconds, const Vec3& degrees, bool allAxes);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Vec3 _from, _way, _to;
    bool _allAxes = false;
};

class RotateBy : public IntervalAction {
public:
    static RotateBy* create(float seconds, const Vec3& degrees);
    static RotateBy* create(float seconds, float degrees);
    virtual bool init(float seconds, const Vec3& degrees);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Vec3 _way, _from, _last;
};

// One factor also scales z.
class ScaleTo : public IntervalAction {
public:
    static ScaleTo* create(float seconds, float factor);
    static ScaleTo* create(float seconds, float x, float y);
    virtual bool init(float seconds, const Vec3& factors, bool withZ);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

protected:
    Vec3 _from, _to;
    bool _withZ = false;
};

class ScaleBy : public ScaleTo {
public:
    static ScaleBy* create(float seconds, float factor);
    static ScaleBy* create(float seconds, float x, float y);
    void startWithTarget(SceneNode* target) override;

    bool init(float seconds, const Vec3& factors, bool withZ) override;

private:
    Vec3 _factors;
};

class FadeTo : public IntervalAction {
public:
    static FadeTo* create(float seconds, uint8_t opacity);
    virtual bool init(float seconds, uint8_t opacity);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

protected:
    float _from = 0, _to = 0;
};

class FadeOut : public FadeTo {
public:
    static FadeOut* create(float seconds);
};

// From the present opacity to 255. A node that is fully opaque begins at 0, which is set when the action starts.
class FadeIn : public FadeTo {
public:
    static FadeIn* create(float seconds);
    void startWithTarget(SceneNode* target) override;
};

class TintTo : public IntervalAction {
public:
    static TintTo* create(float seconds, const Color3B& color);
    virtual bool init(float seconds, const Color3B& color);
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Color3B _from, _to;
};

// --- Made of others. Null actions are left out.

using ActionList = std::vector<RefPtr<Action>>;

class ActionGroup : public IntervalAction {
public:
    void startWithTarget(SceneNode* target) override;
    void stop() override;
    // For easings: steps as far as this moment. A group cannot go back.
    void update(float t) override;

protected:
    bool initWithActions(const ActionList& actions);
    // Steps one part; false when that has ended or restarted the group itself.
    bool stepPart(Action& part, float seconds);

    ActionList _actions;

private:
    unsigned _starts = 0;
};

// One after another. As many steps run in one pass as its time covers.
class Sequence : public ActionGroup {
public:
    static Sequence* create(const ActionList& actions);
    virtual bool init(const ActionList& actions);
    void startWithTarget(SceneNode* target) override;
    void step(float seconds) override;
    bool isDone() const override;
    void stop() override;

private:
    size_t _current = 0;
    bool _currentIsFresh = true;
};

// Side by side, as long as the longest.
class Together : public ActionGroup {
public:
    static Together* create(const ActionList& actions);
    virtual bool init(const ActionList& actions);
    void startWithTarget(SceneNode* target) override;
    void step(float seconds) override;
    bool isDone() const override;
    void stop() override;

private:
    std::vector<bool> _running;
};

// For ever; the surplus of a round counts for the next. It cannot stand in a sequence.
class Repeat : public Action {
public:
    static Repeat* create(IntervalAction* action);
    virtual bool init(IntervalAction* action);
    void startWithTarget(SceneNode* target) override;
    void step(float seconds) override;
    bool isDone() const override { return false; }
    void stop() override;

private:
    RefPtr<IntervalAction> _action;
    bool _roundIsOver = false;
    unsigned _starts = 0;
};

// Runs an action on another node, which is retained; paused and stopped with the owner.
class OnNode : public IntervalAction {
public:
    static OnNode* create(SceneNode* node, IntervalAction* action);
    virtual bool init(SceneNode* node, IntervalAction* action);
    void startWithTarget(SceneNode* target) override;
    void step(float seconds) override;
    bool isDone() const override;
    void stop() override;
    void update(float t) override;

private:
    RefPtr<SceneNode> _node;
    RefPtr<IntervalAction> _action;
};

// --- Bent in time.

class Ease : public IntervalAction {
public:
    virtual bool init(IntervalAction* action, float rate);
    void startWithTarget(SceneNode* target) override;
    void stop() override;
    void update(float t) override;

protected:
    virtual float bend(float t) const = 0;
    float _rate = 1;

private:
    RefPtr<IntervalAction> _action;
};

// t^rate.
class EaseIn : public Ease {
public:
    static EaseIn* create(IntervalAction* action, float rate);

protected:
    float bend(float t) const override;
};

// t^(1 / rate).
class EaseOut : public Ease {
public:
    static EaseOut* create(IntervalAction* action, float rate);

protected:
    float bend(float t) const override;
};

// (2t)^rate / 2, mirrored for the second half.
class EaseInOut : public Ease {
public:
    static EaseInOut* create(IntervalAction* action, float rate);

protected:
    float bend(float t) const override;
};

// Runs a little beyond the end and comes back.
class EaseBackOut : public Ease {
public:
    static EaseBackOut* create(IntervalAction* action);

protected:
    float bend(float t) const override;
};

}  // namespace engine
