/*
 * Plays an effect of the runtime as a node of the scene. Each update ages the effect, works out
 * its place, hands both to the runtime and steps it; an effect that has run out then starts again
 * or leaves the stage. Drawing only queues a command, which later calls the runtime with the
 * renderer's matrices. `_transform` links the two: the runtime keeps a pointer to it, and it holds
 * the last place when a followed node vanishes.
 */
#include "third/BISHAMON/BishamonDrawNode.h"

#include <algorithm>
#include <limits>

#include "engine/draw/Renderer.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "third/BISHAMON/Bishamon.h"
#include "third/BISHAMON/ScopedStateCache.h"

namespace talvek {

namespace runtime = ml::bmfw;

namespace {
// Above all that is drawn in 3D without an order of its own.
constexpr float GLOBAL_Z = 1;
// In `age` a life of 0 means no limit, so a requested 0 becomes the smallest step above it and is
// used up in the next frame.
constexpr float SHORTEST_LIFE = std::numeric_limits<float>::epsilon();
// Keeps the fade above 0 when it starts, so that the last branch of `age` is reached and can end
// the node.
constexpr float SHORTEST_FADE = 0.01f;
}  // namespace

BishamonDrawNode* BishamonDrawNode::create(const std::string& path, bool loop) {
    BishamonDrawNode* const node = make<BishamonDrawNode>(path);
    if (node) node->_loop = loop;
    return node;
}

BishamonDrawNode* BishamonDrawNode::createOneShot(const std::string& path) { return create(path, false); }
BishamonDrawNode* BishamonDrawNode::createLoop(const std::string& path) { return create(path, true); }

// The list holds bare pointers for restoring after a lost context, so the destructor must take
// this one out again.
BishamonDrawNode::BishamonDrawNode() { Bishamon::getInstance()->_drawNodes.push_back(this); }

BishamonDrawNode::~BishamonDrawNode() {
    runtime::DestroyAnimation(_bmfwAnim);
    auto& nodes = Bishamon::getInstance()->_drawNodes;
    nodes.erase(std::remove(nodes.begin(), nodes.end(), this), nodes.end());
}

bool BishamonDrawNode::init(const std::string& path) {
    if (!SceneNode::init()) return false;
    // Without an animation the node is still made; `update` then ends it.
    _bmfwAnim = runtime::CreateAnimation(path);
    setGlobalZOrder(GLOBAL_Z);
    return true;
}

void BishamonDrawNode::setForce2DQueue() {
    // Call this after `init`, which sets the order to `GLOBAL_Z`.
    setGlobalZOrder(0);
    _force2D = true;
}

// --- Its end

void BishamonDrawNode::setLifeTime(float seconds, float fadeSeconds) {
    _lifeTime = std::max(seconds, SHORTEST_LIFE);
    _fadeTime = fadeSeconds;
}

void BishamonDrawNode::suspend() {
    if (!ASSERTED(_bmfwAnim)) return;
    _bmfwAnim->stopEmitting = true;
    // Otherwise `update` would reset the effect once it has run out.
    _loop = false;
}

void BishamonDrawNode::finish() {
    // The callback or the removal may drop the last reference, so the node holds itself until both
    // are done.
    const RefPtr<BishamonDrawNode> self(this);
    call(finishedCallback, this);
    removeFromParent();
}

// Passes through life, request and fade in separate frames. With a life of 1, a fade of 0.5 and
// frames of 0.4 seconds, life goes 0.6, 0.2, -0.2; the next frame starts the fade at 0.5 - 0.2 =
// 0.3, and the one after ends it.
bool BishamonDrawNode::age(float seconds) {
    if (_lifeTime > 0) {
        _lifeTime -= seconds;
        _endRequested = _lifeTime <= 0;
    } else if (_endRequested) {
        _endRequested = false;
        suspend();
        _fadeRemaining = std::max(_fadeTime + _lifeTime, SHORTEST_FADE);
    } else if (_fadeRemaining > 0) {
        _fadeRemaining -= seconds;
        // With 0.25 of 0.5 seconds left the opacity is 127. A fade time of 0 gives 0 without
        // dividing.
        const float rest = _fadeTime > 0 ? std::clamp(_fadeRemaining / _fadeTime, 0.f, 1.f) : 0;
        setOpacity(static_cast<uint8_t>(rest * 255));
        return _fadeRemaining > 0;
    }
    return true;
}

// --- Its place

void BishamonDrawNode::attachToNode(SceneNode* node, bool follow) {
    if (!ASSERTED(node)) return;
    if (follow) {
        // The reference keeps the node alive even after it has left the tree, which is why `place`
        // looks at its parent.
        _attachedNode = node;
        return;
    }
    Vec3 scale, translation;
    Quaternion rotation;
    node->nodeToWorld().decompose(&scale, &rotation, &translation);
    setPosition3D(translation + rotation.rotate(getPosition3D()));
    setRotationQuat(rotation * getRotationQuat());
    setScale(getScaleX() * scale.x, getScaleY() * scale.y);
    setScaleZ(getScaleZ() * scale.z);
}

void BishamonDrawNode::detachFromNode() { _attachedNode = nullptr; }

Mat4 BishamonDrawNode::place() {
    if (!_attachedNode) return nodeToWorld();
    if (_attachedNode->getParent()) return _attachedNode->nodeToWorld() * getNodeToParentTransform();
    // What it followed is gone: it stays where it was.
    detachFromNode();
    // `_transform` still holds last frame's place in the world. Turned into the parent's space it
    // becomes the node's own, so later frames get the same place from `nodeToWorld`.
    setTransform(getParent() ? getParent()->worldToNode() * _transform : _transform);
    return _transform;
}

// --- In time

void BishamonDrawNode::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void BishamonDrawNode::onExit() {
    stopUpdate();
    detachFromNode();
    SceneNode::onExit();
}

void BishamonDrawNode::update(float seconds) {
    if (!_bmfwAnim || !age(seconds)) return finish();
    _transform = place();
    _bmfwAnim->transform = &_transform;
    // At 60 frames a second and a scale of 0.5, a punctual frame advances the effect by 0.5 and
    // one twice as long by 1, so its speed does not depend on the frame rate.
    const float frames = seconds / Engine::getInstance()->getFrameInterval() * Bishamon::getInstance()->frameScale;
    _bmfwAnim->frameStep = std::max(_speed * frames, 0.f);
    // Read after `age`, so the fade shows in the same frame.
    _bmfwAnim->color = Color4F(Color4B(getColor(), getOpacity()));
    _bmfwAnim->Update();
    if (!_bmfwAnim->isExpired()) return;
    if (!_loop) return finish();
    _bmfwAnim->Reset();
}

void BishamonDrawNode::draw(Renderer* renderer, const Mat4&, unsigned) {
    // Without a place before its first update.
    if (!_bmfwAnim || !_bmfwAnim->transform) return;
    DrawCommand command;
    command.queue = _force2D ? DrawCommand::Flat : DrawCommand::Transparent;
    command.globalZ = getGlobalZOrder();
    command.transform = _transform;
    // The lambda holds only a bare pointer, so the command carries the node along in `keep`.
    command.draw = [this] { onDraw(); };
    command.keep = this;
    renderer->add(command);
}

void BishamonDrawNode::onDraw() {
    // Declared first, so it is destroyed last and puts GL back after `DrawEnd`.
    const ScopedStateCache state;
    const Renderer* const renderer = Engine::getInstance()->renderer();
    // All effects share `Scene`, so the matrices are set anew for each draw.
    runtime::Scene.view = renderer->viewMatrix();
    runtime::Scene.projection = renderer->projectionMatrix();
    runtime::DrawBegin();
    _bmfwAnim->Draw();
    runtime::DrawEnd();
}

}  // namespace talvek
