/*
 * Keeps the tree of nodes: their places, looks, order, comings and goings, drawing, timers and
 * actions. A parent holds its children, while a child points back with a plain pointer that is
 * cleared when it leaves or the parent dies. Children enter through `attach` and leave through
 * `detach`, which also make the stage calls. Those calls may change the tree again, so the code
 * checks flags, parents and the `_placings` count after them. The child list stays sorted by local
 * z, on which `visit` relies.
 */
#include "engine/scene/SceneNode.h"

#include <algorithm>
#include <cmath>

#include "engine/action/ActionManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/event/Listeners.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"

namespace engine {

SceneNode* SceneNode::create() { return make<SceneNode>(); }
SceneNode::SceneNode() = default;

SceneNode::~SceneNode() {
    // A child that is held elsewhere outlives this node and must not keep a pointer to it.
    for (const auto& child : _children.now()) child->_parent = nullptr;
}

bool SceneNode::init() { return true; }

// --- Place in the parent.

void SceneNode::setPosition(const Vec2& position) { _position.x = position.x, _position.y = position.y; }

void SceneNode::setRotation3D(const Vec3& degrees) {
    if (degrees == _rotation) return;
    _rotation = degrees;
    // Degrees and quaternion are kept in step: `getNodeToParentTransform` tests the degrees for
    // its short way and turns by the quaternion.
    _quaternion = Quaternion::fromEuler(degrees);
}

void SceneNode::setRotationQuat(const Quaternion& rotation) {
    if (rotation == _quaternion) return;
    _quaternion = rotation;
    _rotation = rotation.toEuler(_rotation);
}

void SceneNode::setContentSize(const Size& size) { _contentSize = size; }
void SceneNode::setAnchor(const Vec2& anchor) { _anchor = anchor; }

void SceneNode::setTransform(const Mat4& transform) {
    Quaternion rotation;
    transform.decompose(&_scale, &rotation, &_position);
    setRotationQuat(rotation);
    // The matrix's offset is where the node's corner goes. With the anchor at zero the position
    // means that same corner; any other anchor would shift the node again.
    _anchor = {};
}

// --- Look.

void SceneNode::setVisible(bool visible) { _visible = visible; }
bool SceneNode::isVisible() const { return _visible; }

// One hidden ancestor is enough to hide the node.
bool SceneNode::isShown() const {
    for (const SceneNode* node = this; node; node = node->_parent)
        if (!node->isVisible()) return false;
    return true;
}

void SceneNode::setOpacity(uint8_t opacity) { _opacity = opacity; }
void SceneNode::setColor(const Color3B& color) { _color = color; }

uint8_t SceneNode::shownOpacity() const {
    float opacity = _opacity;
    // Stops at the first ancestor that does not cascade, even if others above it do. Rounding
    // comes once, at the end: opacity 200 under a cascading parent of 128 gives 100.39, so 100.
    for (const SceneNode* node = _parent; node && node->_cascadeOpacity; node = node->_parent) opacity *= node->_opacity / 255.f;
    return static_cast<uint8_t>(std::lround(opacity));
}

Color3B SceneNode::shownColor() const {
    // The parent's switch decides, not the node's own, which matters only to its children.
    if (!_parent || !_parent->_cascadeColor) return _color;
    Color4F color(_color);
    for (const SceneNode* node = _parent; node && node->_cascadeColor; node = node->_parent) {
        const Color4F above(node->_color);
        color = {color.r * above.r, color.g * above.g, color.b * above.b};
    }
    return Color3B(color);
}

void SceneNode::setCameraMask(unsigned mask, bool children) {
    _cameraMask = mask;
    if (!children) return;
    for (const auto& child : _children.now()) child->setCameraMask(mask);
}

// --- Tree.

void SceneNode::addChild(SceneNode* child) { addChild(child, child ? child->_localZ : 0, child ? child->_name : ""); }
void SceneNode::addChild(SceneNode* child, int z) { addChild(child, z, child ? child->_name : ""); }

void SceneNode::addChild(SceneNode* child, int z, int tag) {
    // Set before attaching, so that the child's `onEnter` sees it. It stays set even if `attach`
    // refuses the child.
    if (child) child->_tag = tag;
    attach(child, z);
}

void SceneNode::addChild(SceneNode* child, int z, const std::string& name) {
    if (child) child->_name = name;
    attach(child, z);
}

void SceneNode::attach(SceneNode* child, int z) {
    // A child that is this node or one of its ancestors would close the tree into a ring, and
    // walks up the parents would not end.
    for (const SceneNode* node = this; child && node; node = node->_parent) {
        if (node != child) continue;
        logLine("Child not added: it is the parent or stands above it");
        return;
    }
    if (!child) {
        logLine("Child not added: it is null");
        return;
    }
    // Taking the child out of its old parent may drop the last other reference to it, and the
    // stage calls may release this node.
    const RefPtr<SceneNode> self(this), held(child);
    if (child->_parent) {
        const unsigned placing = child->_placings;
        // Without clean-up, so timers and actions survive the move. If the child is just leaving,
        // `detach` finds it gone from the list and returns; the `detach` under way then notices
        // the new `_placings` and leaves the new parent alone.
        child->_parent->detach(child, false);
        // Its `onExit` may have chosen another place.
        if (placing != child->_placings) return;
    }
    // Parent, z and list entry are all in place before `onEnter`, which may look at them.
    child->_parent = this;
    child->_localZ = z;
    const unsigned placing = ++child->_placings;
    insertSorted(child);
    // Each call may take the child away again, or this node.
    if (_onStage && !child->_onStage) child->onEnter();
    if (placing != child->_placings || !child->_onStage) return;
    // When this node is still entering, the second call is left to its own
    // `onEnterTransitionDidFinish`.
    if (_enterFinished && !child->_enterFinished) child->onEnterTransitionDidFinish();
}

void SceneNode::insertSorted(SceneNode* child) {
    auto& children = _children.change();
    // Behind all children of equal z, so equals keep the order of adding: a new 0 among 0, 0, 5
    // goes to the third place. The child's z must be set before.
    const auto place = std::upper_bound(children.begin(), children.end(), child->_localZ,
                                        [](int z, const RefPtr<SceneNode>& other) { return z < other->_localZ; });
    children.emplace(place, child);
}

void SceneNode::detach(SceneNode* child, bool cleanup) {
    const RefPtr<SceneNode> self(this), held(child);
    auto& children = _children.change();
    const auto found = std::find(children.begin(), children.end(), child);
    // Absent while it is on its way out already.
    if (found == children.end()) return;
    // Out of the list before `onExit`, so that a nested removal does nothing. The parent pointer
    // stays until afterwards, so `onExit` can still reach the parent and the scene.
    children.erase(found);
    const unsigned placing = child->_placings;
    if (child->_onStage) child->onExit();
    // It may have been put elsewhere, or here again.
    if (placing != child->_placings) return;
    child->_parent = nullptr;
    if (cleanup) child->cleanUp();
}

void SceneNode::setLocalZOrder(int z) {
    if (z == _localZ) return;
    _localZ = z;
    if (!_parent) return;
    // Erasing the entry may drop the last reference to this node before it is inserted again.
    const RefPtr<SceneNode> self(this);
    auto& siblings = _parent->_children.change();
    const auto found = std::find(siblings.begin(), siblings.end(), this);
    // In its own `onExit` during a removal the node has a parent but no entry, and must not be put
    // back. The new z is kept all the same.
    if (found == siblings.end()) return;
    siblings.erase(found);
    _parent->insertSorted(this);
}

void SceneNode::setGlobalZOrder(float z) { _globalZ = z; }

SceneNode* SceneNode::getChildByTag(int tag) const {
    for (const auto& child : _children.now())
        if (child->_tag == tag) return child;
    return nullptr;
}

SceneNode* SceneNode::getChildByName(const std::string& name) const {
    for (const auto& child : _children.now())
        if (child->_name == name) return child;
    return nullptr;
}

Scene* SceneNode::getScene() const {
    for (const SceneNode* node = this; node; node = node->_parent)
        if (Scene* scene = const_cast<SceneNode*>(node)->asScene()) return scene;
    return nullptr;
}

void SceneNode::removeFromParent(bool cleanup) {
    if (_parent) _parent->detach(this, cleanup);
}

void SceneNode::removeChild(SceneNode* child, bool cleanup) {
    // A node that belongs to another parent is left alone. `removeAllChildren` relies on this when
    // an `onExit` has moved a sibling away.
    if (child && child->_parent == this) child->removeFromParent(cleanup);
}

void SceneNode::removeChildByTag(int tag, bool cleanup) { removeChild(getChildByTag(tag), cleanup); }
void SceneNode::removeChildByName(const std::string& name, bool cleanup) { removeChild(getChildByName(name), cleanup); }

void SceneNode::removeAllChildren(bool cleanup) {
    const RefPtr<SceneNode> self(this);
    for (const auto& child : getChildren()) removeChild(child, cleanup);
}

// Ends the timers and actions of the whole subtree but leaves the tree and the stage flags as they
// are.
void SceneNode::cleanUp() {
    getScheduler()->endEntries(this);
    // A node with a clock of its own may have timers on the common one too.
    if (_scheduler) Engine::getInstance()->scheduler()->endEntries(this);
    stopActions();
    for (const auto& child : getChildren()) child->cleanUp();
}

// --- Coming and going.

void SceneNode::onEnter() {
    // Set before the children are called: a child added meanwhile is entered at once by `attach`,
    // and the check below keeps it from entering twice.
    _onStage = true;
    _paused = false;
    _enterFinished = false;
    for (const auto& child : getChildren()) {
        // A child may have taken this node off the stage.
        if (!_onStage) return;
        if (child->_parent == this && !child->_onStage) child->onEnter();
    }
}

void SceneNode::onEnterTransitionDidFinish() {
    // Set first for the same reason as in `onEnter`. The condition is tested anew for each child,
    // since an earlier one may have moved it or taken this node off the stage.
    _enterFinished = true;
    for (const auto& child : getChildren())
        if (_enterFinished && child->_parent == this && child->_onStage && !child->_enterFinished)
            child->onEnterTransitionDidFinish();
    call(_enterFinishedCallback);
}

void SceneNode::onExit() {
    // Cleared first, so that a child added during the exit is not entered. If a child's exit
    // brings this node back on stage, the remaining children are left there.
    _onStage = false;
    _enterFinished = false;
    for (const auto& child : getChildren())
        if (!_onStage && child->_parent == this && child->_onStage) child->onExit();
    call(_exitCallback);
}

void SceneNode::pause(bool recursive) {
    // Does not outlast the next `onEnter`, which clears the flag.
    _paused = true;
    if (!recursive) return;
    for (const auto& child : _children.now()) child->pause(true);
}

void SceneNode::resume(bool recursive) {
    _paused = false;
    if (!recursive) return;
    for (const auto& child : _children.now()) child->resume(true);
}

// --- Places.

Mat4 SceneNode::getNodeToParentTransform() const {
    // Turning and scaling leave the anchor in its place.
    const Vec2 anchor = getAnchorInPoints();
    // With the anchor ignored, the position means the unscaled corner. Position (10, 20) and
    // anchor point (50, 25) give the place (60, 45).
    const Vec2 place = _anchorIgnored ? getPosition() + anchor : getPosition();
    // Most nodes are not turned.
    if (_rotation == Vec3()) {
        // Where the corner lands when scaling leaves the anchor at its place: in the example
        // above, scale 1 gives (10, 20) again and scale 2 gives (-40, -5).
        const Vec2 corner(place.x - _scale.x * anchor.x, place.y - _scale.y * anchor.y);
        return {{_scale.x, 0, 0, 0, 0, _scale.y, 0, 0, 0, 0, _scale.z, 0, corner.x, corner.y, _position.z, 1}};
    }
    Mat4 result = Mat4::rotation(_quaternion);
    float* m = result.m;
    // Scales the columns of the rotation, so the node is scaled along its own axes first and
    // turned afterwards.
    for (int i = 0; i < 3; ++i) {
        m[i] *= _scale.x;
        m[4 + i] *= _scale.y;
        m[8 + i] *= _scale.z;
    }
    // The offset is chosen so that the finished matrix takes the anchor point exactly to `place`,
    // at depth `_position.z`.
    m[12] = place.x - (m[0] * anchor.x + m[4] * anchor.y);
    m[13] = place.y - (m[1] * anchor.x + m[5] * anchor.y);
    m[14] = _position.z - (m[2] * anchor.x + m[6] * anchor.y);
    return result;
}

Mat4 SceneNode::nodeToWorld() const {
    Mat4 result = getNodeToParentTransform();
    // Each ancestor is multiplied on the left, since its transform applies after those below it.
    for (const SceneNode* node = _parent; node; node = node->_parent) result = node->getNodeToParentTransform() * result;
    return result;
}

Vec2 SceneNode::toLocal(const Vec2& point) const {
    // The point of the node's plane that is seen there, also when the plane is turned in depth.
    const Mat4 world = nodeToWorld();
    const float* m = world.m;
    const float area = m[0] * m[5] - m[1] * m[4];
    // The plane is scaled to nothing or seen edge-on, so no single point fits; the input comes
    // back unchanged.
    if (area == 0) return point;
    const Vec2 way(point.x - m[12], point.y - m[13]);
    // Solves the two equations for x and y. With scale 2 and offset (10, 20), the point (30, 60)
    // gives the way (20, 40) and area 4, hence (10, 20).
    return {(m[5] * way.x - m[4] * way.y) / area, (m[0] * way.y - m[1] * way.x) / area};
}

// A position is given in the parent's space, so the parent converts it, not the node itself.
Vec2 SceneNode::getWorldPosition() const { return _parent ? _parent->toWorld(getPosition()) : getPosition(); }
void SceneNode::setWorldPosition(const Vec2& position) { setPosition(_parent ? _parent->toLocal(position) : position); }
Rect SceneNode::boundingBox() const { return Rect({}, _contentSize).transformed(getNodeToParentTransform()); }
Rect SceneNode::worldBox() const { return Rect({}, _contentSize).transformed(nodeToWorld()); }

// --- Drawing.

void SceneNode::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    if (!isVisible()) return;
    const Mat4 transform = parentTransform * getNodeToParentTransform();
    // The parent's mark is dropped because comparing whole transforms already notices a moved
    // parent. The other flags go down unchanged.
    flags &= ~TRANSFORM_CHANGED;
    if (!_visited || transform != _lastTransform) flags |= TRANSFORM_CHANGED;
    _visited = true;
    _lastTransform = transform;

    const auto children = getChildren();
    const auto visitChild = [&](SceneNode* child) {
        // An earlier visit or `draw` may have taken the child away.
        if (child->_parent != this) return;
        renderer->select(child->_cameraMask);
        child->visit(renderer, transform, flags);
    };
    size_t next = 0;
    // Children with negative z are drawn behind the node, the others over it: with -2, -1, 0, 3
    // the node's own `draw` comes after the second.
    for (; next < children.size() && children[next]->_localZ < 0; ++next) visitChild(children[next]);
    // Selected again, since the children just visited have put their own masks in place.
    renderer->select(_cameraMask);
    draw(renderer, transform, flags);
    for (; next < children.size(); ++next) visitChild(children[next]);
}

void SceneNode::draw(Renderer*, const Mat4&, unsigned) {}

// --- In time.

void SceneNode::update(float) {}
void SceneNode::startUpdate() { getScheduler()->startUpdate(this); }
void SceneNode::stopUpdate() { getScheduler()->stopUpdate(this); }
bool SceneNode::hasUpdate() const { return getScheduler()->hasUpdate(this); }

void SceneNode::schedule(std::function<void(float)> function, const std::string& key, float interval) {
    // The node is the timer's target, by which `cleanUp` and `setScheduler` find it again.
    getScheduler()->schedule(std::move(function), this, key, interval);
}

void SceneNode::scheduleOnce(std::function<void(float)> function, const std::string& key, float delay) {
    getScheduler()->scheduleOnce(std::move(function), this, key, delay);
}

void SceneNode::unschedule(const std::string& key) { getScheduler()->unschedule(this, key); }
bool SceneNode::isScheduled(const std::string& key) const { return getScheduler()->isScheduled(this, key); }

Action* SceneNode::runAction(Action* action) {
    getActionManager()->add(action, this);
    return action;
}

void SceneNode::stopActions() { getActionManager()->removeAll(this); }
void SceneNode::stopAction(int tag) { getActionManager()->remove(tag, this); }
void SceneNode::stopAction(Action* action) { getActionManager()->remove(action); }
bool SceneNode::hasAction(int tag) const { return getAction(tag) != nullptr; }
Action* SceneNode::getAction(int tag) const { return getActionManager()->get(tag, this); }
size_t SceneNode::actionCount() const { return getActionManager()->count(this); }

void SceneNode::setScheduler(Scheduler* scheduler) {
    // Held, since the assignment may release the old scheduler while its entries still have to
    // move. Null means the engine's common one, so setting null on a node without its own moves
    // nothing.
    const RefPtr<Scheduler> old = getScheduler();
    _scheduler = scheduler;
    if (old != getScheduler()) old->moveEntries(this, getScheduler());
}

Scheduler* SceneNode::getScheduler() const { return _scheduler ? _scheduler.get() : Engine::getInstance()->scheduler(); }

void SceneNode::setActionManager(ActionManager* manager) {
    const RefPtr<ActionManager> old = getActionManager();
    _actionManager = manager;
    // Running actions go along to the new manager, so that later calls such as `stopActions` still
    // find them.
    if (old != getActionManager()) old->moveEntries(this, getActionManager());
}

ActionManager* SceneNode::getActionManager() const {
    return _actionManager ? _actionManager.get() : Engine::getInstance()->actions();
}

}  // namespace engine
