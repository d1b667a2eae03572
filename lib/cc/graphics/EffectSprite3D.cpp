/*
 * Carries a model through its frames. Loading reads the model and then its property rows, which
 * look up meshes and nodes and so need the model to be there. After that, `update` copies node
 * positions into texture offsets and steps at most two motions, the current one and the one fading
 * out. `visit` scrolls textures, lets the base class queue the drawing through `draw`, and then
 * places the attached 2D nodes on the screen. Material and bone maps are built on first request
 * and kept, and picking works on a sphere in the model's own space.
 */
#include "lib/cc/graphics/EffectSprite3D.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"
#include "engine/model/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/Geometry.h"
#include "lib/cc/graphics/DrawNodes3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek {

namespace {

// A fade time of 0 is raised to this, while a negative one stands for the default.
constexpr float MINIMUM_FADE_TIME = 0.001f;
// So long before the end of a motion its callback comes: as long as the next one fades in.
constexpr float CALLBACK_LEAD = 0.15f;
// The sphere is smaller than the box, so that a touch near an empty corner does not count: a
// longest side of 4 gives a radius of 4 / 2 * 0.8 = 1.6.
constexpr float SPHERE_SHARE = 0.8f;
constexpr unsigned SPHERE_SEGMENTS = 15;

// Texture offsets stay small, else they lose their precision.
float wrapped(float offset) {
    // The shift is by 2, a whole number of repeats, so a repeating texture looks the same: 1.25
    // becomes -0.75, and -1.25 becomes 0.75. One shift is enough only while a single step stays
    // small.
    if (offset > 1) return offset - 2;
    return offset < -1 ? offset + 2 : offset;
}

// Walks depth first, a bone before its children. `emplace` keeps the first bone of a name, so a
// later one with the same name is not in the map.
void collectBones(const std::vector<Bone*>& bones, std::map<std::string, Bone*>& found) {
    for (Bone* bone : bones) {
        found.emplace(bone->name(), bone);
        collectBones(bone->children(), found);
    }
}

float windowHeight() { return Engine::getInstance()->windowSize().height; }

}  // namespace

EffectSprite3D* EffectSprite3D::create(const std::string& path) { return createWithAttribsCallback(path, nullptr); }

EffectSprite3D* EffectSprite3D::createWithAttribsCallback(const std::string& path, const AttribsCallback& callback) {
    auto* const sprite = new EffectSprite3D;
    // Comes before loading, so a model that fails to load needs no release of its own.
    sprite->autorelease();
    if (!sprite->initWithFile(path)) return nullptr;
    // The properties have been applied by now, which is why the callback may ask for them.
    if (callback)
        for (Mesh* mesh : sprite->allMeshes()) mesh->setShaderState(callback(sprite, mesh));
    return sprite;
}

EffectSprite3D::EffectSprite3D() = default;
EffectSprite3D::~EffectSprite3D() = default;

bool EffectSprite3D::initWithFile(const std::string& path) {
    if (!Model::initWithFile(path)) return false;
    // Must be set before `reloadProperty`, which derives the name of the property file from it.
    _path = path;
    reloadProperty();
    return true;
}

// Without a "/" `rfind` gives npos, and npos + 1 is 0, so the result is empty. "a/b/c.c3b" gives
// "a/b/".
std::string EffectSprite3D::getModelDirectory() const { return _path.substr(0, _path.rfind('/') + 1); }

std::string EffectSprite3D::getModelName() const {
    const std::string file = _path.substr(_path.rfind('/') + 1);
    // Cuts at the last dot only: "a.b.c3b" gives "a.b". A name without a dot stays whole.
    return file.substr(0, file.rfind('.'));
}

// --- Motions

void EffectSprite3D::animate(const std::string& file, const std::function<void()>& callback, float fadeTime) {
    AttachableAnimate3D* const next = AttachableAnimate3D::create(Motion::load(file));
    // Nothing has been touched up to here, so the running motion and its callback go on after a
    // failed load.
    if (!next) return;
    _animateName = file;
    _animateCallback = callback;
    _isLoop = !callback;
    // A motion that was still fading out is dropped here at once, as only one place is kept for
    // it.
    _previousAnimate = std::move(_animate);
    if (_previousAnimate) _previousAnimate->forceFadeOut();
    _animate = next;
    next->setFadeTime(fadeTime < 0 ? DEFAULT_FADE_TIME : std::max(fadeTime, MINIMUM_FADE_TIME));
    next->startWithTarget(this);
    next->step(0);
}

float EffectSprite3D::getAnimateDuration() const { return _animate ? _animate->getDuration() : 0; }
float EffectSprite3D::getAnimateFrame() const { return _animate ? _animate->getElapsed() : 0; }

// Works on the current motion alone. The next `animate` starts with a new object, so this has to
// be set again after it; the same goes for frame and speed.
void EffectSprite3D::setAnimateDuration(float seconds) {
    if (_animate) _animate->setDurationForce(seconds);
}

void EffectSprite3D::setAnimateFrame(float seconds) {
    if (_animate) _animate->setElapsed(seconds);
}

void EffectSprite3D::setAnimateSpeed(float speed) {
    if (_animate) _animate->setSpeed(speed);
}

void EffectSprite3D::advanceMotions(float seconds) {
    if (!_animate) return;
    _animate->step(seconds);
    if (_previousAnimate) {
        _previousAnimate->step(seconds);
        // Once its weight is used up the old motion no longer shows and can go.
        if (_previousAnimate->weight() <= 0) _previousAnimate = nullptr;
    }
    if (!_isLoop) {
        // Last, as it may start the next motion or remove the model.
        if (_animateCallback && _animate->getRemainedDuration() <= CALLBACK_LEAD) std::exchange(_animateCallback, nullptr)();
        // Nothing of the model may be used after the callback. `std::exchange` empties the member
        // before the call, so the callback comes once, and a new one that it sets through
        // `animate` is not wiped out.
        return;
    }
    if (!_animate->isDone()) return;
    const float duration = _animate->getDuration();
    // The time beyond the end is carried into the next round, so that a loop keeps its beat: with
    // a duration of 2 and 2.3 elapsed, it goes on at 0.3. `fmod` also copes with a step longer
    // than the whole motion, and a duration of 0 must not reach it.
    const float over = duration > 0 ? std::fmod(_animate->getElapsed() - duration, duration) : 0;
    _animate->startWithTarget(this);
    _animate->step(0);
    _animate->step(over);
}

void EffectSprite3D::update(float seconds) {
    // Comes before the motions, whose callback may remove the model. The node's position replaces
    // the offset, so for such a material any scrolling is overwritten here.
    for (const UVNode& leader : _uvNodes)
        for (Material* material : leader.group->materials) material->uvOffset = leader.node->getPosition();
    advanceMotions(seconds);
}

void EffectSprite3D::onEnter() {
    Model::onEnter();
    startUpdate();
}

void EffectSprite3D::onExit() {
    Model::onExit();
    stopUpdate();
    // Otherwise the callback waits, and can still come after the model has entered a scene again.
    if (clearCallbackOnExit) _animateCallback = nullptr;
}

// --- Drawing

void EffectSprite3D::addEffect(Effect3D* effect) {
    if (!ASSERTED(effect)) return;
    _effects.emplace_back(effect);
    effect->setTarget(this);
}

// Kept apart from the list of `addEffect`: those effects are still drawn when this one stands in
// for the meshes.
void EffectSprite3D::setEffect3D(Effect3D* effect) { _defaultEffect = effect; }

void EffectSprite3D::queueEffect(Renderer* renderer, Effect3D* effect, const Mat4& transform) {
    DrawCommand command;
    command.queue = isForce2DQueue() ? DrawCommand::Flat : DrawCommand::Opaque;
    command.globalZ = getGlobalZOrder();
    command.transform = transform;
    // The lambda holds only a bare pointer and runs later, so the command carries the effect
    // itself along as well. The transform is captured as a copy.
    command.keep = effect;
    command.draw = [effect, transform] { effect->draw(transform); };
    renderer->add(command);
}

void EffectSprite3D::draw(Renderer* renderer, const Mat4& transform, unsigned flags) {
    // Effects are skipped together with the model, even if they would reach beyond its box.
    if (Camera::current() && !Camera::current()->sees(worldBox3D())) return;
    const bool flat = isForce2DQueue();
    const auto queueEffects = [&] {
        for (Effect3D* effect : _effects) {
            // Set again at each draw, since the model can change queues: flat effects are queued
            // before the model and lie under it, the others come after it.
            effect->isAfterModel = !flat;
            queueEffect(renderer, effect, transform);
        }
    };
    // Flat ones keep the order of arrival.
    if (flat) queueEffects();
    if (_defaultEffect)
        queueEffect(renderer, _defaultEffect, transform);
    else
        Model::draw(renderer, transform, flags);
    if (!flat) queueEffects();
}

void EffectSprite3D::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    if (isVisible()) {
        if (Camera::current()) _cameraDistance = Camera::current()->getWorldPosition3D().distance(getWorldPosition3D());
        // Uses the scheduler's time scale, so slow motion slows the scrolling too. A hidden model
        // does not scroll.
        const float seconds = Engine::getInstance()->delta() * Engine::getInstance()->scheduler()->getTimeScale();
        for (auto& [name, group] : _materials) {
            if (group.uvScroll == Vec2()) continue;
            for (Material* material : group.materials) {
                const Vec2 offset = material->uvOffset + group.uvScroll * seconds;
                material->uvOffset = {wrapped(offset.x), wrapped(offset.y)};
            }
        }
    }
    Model::visit(renderer, parentTransform, flags);
    // After the base class, and only for a visible model; the nodes of a hidden one stay where
    // they were.
    if (isVisible()) place2dNodes();
}

void EffectSprite3D::setVisible(bool visible) {
    Model::setVisible(visible);
    // These nodes are held weakly and may be gone before the next `place2dNodes` sorts them out.
    for (const Attached2dNode& attached : _attached2dNodes)
        if (attached.node) attached.node->setVisible(visible);
}

void EffectSprite3D::setColor(const Color3B& color) {
    Model::setColor(color);
    for (AttachNode* node : attachNodes()) node->setColor(color);
    // An attach node hands its colour on; what hangs there would be tinted twice.
    for (Model* model : subModels())
        if (!dynamic_cast<AttachNode*>(model->getParent())) model->setColor(color);
}

void EffectSprite3D::setForce2DQueue(bool flat) {
    Model::setForce2DQueue(flat);
    // Reaches what the property rows have hung on the model, not models that were added by other
    // means.
    for (EffectSprite3D* sprite : _propertySprites) sprite->setForce2DQueue(flat);
    // Effects know only the one way.
    for (BishamonDrawNode* effect : _propertyEffects) effect->setForce2DQueue();
}

// --- Meshes, bones, textures

std::map<std::string, EffectSprite3D::MaterialGroup>& EffectSprite3D::getMaterialMap() {
    // Meshes whose materials share a name fall into one group, so that one scroll speed moves them
    // all. Pointers to a group stay valid, as `std::map` does not move its entries; the UV nodes
    // rely on that.
    if (_materials.empty())
        for (Mesh* mesh : allMeshes()) _materials[mesh->material()->name()].materials.emplace_back(mesh->material());
    return _materials;
}

EffectSprite3D::MaterialGroup* EffectSprite3D::getMaterialByName(const std::string& name) {
    const auto found = getMaterialMap().find(name);
    return found == _materials.end() ? nullptr : &found->second;
}

void EffectSprite3D::setUVScroll(const std::string& materialName, const Vec2& speed) {
    if (MaterialGroup* const group = getMaterialByName(materialName)) group->uvScroll = speed;
}

void EffectSprite3D::visibleMesh(const std::string& meshName, bool visible) {
    if (Mesh* const mesh = findMesh(meshName)) mesh->setVisible(visible);
}

const std::map<std::string, Bone*>& EffectSprite3D::getBoneMap() {
    // A model without a skeleton gets an empty map.
    if (_bones.empty() && skeleton()) collectBones(skeleton()->roots(), _bones);
    return _bones;
}

void EffectSprite3D::addTranslatePolicy(const std::string& boneName, int policy) {
    if (Bone* const bone = skeleton() ? skeleton()->bone(boneName) : nullptr) bone->setTranslatePolicy(policy);
}

void EffectSprite3D::changeTexture(const std::string& oldImage, const std::string& newImage) {
    Texture* const from = TextureCache::load(oldImage);
    Texture* const to = TextureCache::load(newImage);
    // A missing picture would match every empty slot.
    if (!from || !to) return;
    // Scrolling takes the offsets beyond the picture's edge, where the texture has to go on.
    to->setRepeat(true);
    // Slots are compared by pointer, so one matches only if it holds the very texture that the
    // cache gives for the old image.
    for (Mesh* mesh : allMeshes())
        for (int slot = 0; slot < Mesh::SLOTS; ++slot)
            if (mesh->texture(slot) == from) mesh->setTexture(slot, to);
}

void EffectSprite3D::applyOffsetPosition(bool on) { setPosition3D(on ? _offsetPosition : Vec3()); }

// --- Picking

void EffectSprite3D::updateBoundingSphere() {
    const Vec3 size = box().max - box().min;
    // Fills only what is still open. A centre of exactly zero counts as not given, and so does a
    // radius of 0 or less.
    if (_boundingCenter == Vec3()) _boundingCenter = box().center();
    if (_boundingRadius <= 0) _boundingRadius = std::max({size.x, size.y, size.z}) / 2 * SPHERE_SHARE;
}

void EffectSprite3D::showBoundingSphere(bool visible) {
    if (!visible) {
        if (_boundingSphere) _boundingSphere->removeFromParent();
        _boundingSphere = nullptr;
        return;
    }
    if (_boundingRadius <= 0) updateBoundingSphere();
    // The radius is fixed when the sphere is made; after a change, hide it and show it again. The
    // centre is set on each call.
    if (!_boundingSphere) {
        _boundingSphere = DrawSphere::create(SPHERE_SEGMENTS, _boundingRadius);
        SceneNode* const parent = getBoundsNode() ? getBoundsNode() : this;
        parent->addChild(_boundingSphere);
    }
    _boundingSphere->setPosition3D(_boundingCenter);
}

bool EffectSprite3D::intersectsSegment(const Vec3& from, const Vec3& to) const {
    // The segment is taken into the model's space, so the radius counts in model units and grows
    // with the model's scale. The radius is not worked out here: if the properties give none,
    // `updateBoundingSphere` has to come first.
    const Mat4 toModel = worldToNode();
    Vec3 point;
    return math::intersectsSegmentSphere(point, toModel.transformPoint(from), toModel.transformPoint(to), _boundingCenter,
                                         _boundingRadius);
}

bool EffectSprite3D::intersectsScreenPosition(const Vec2& point, const Camera* camera) const {
    if (!camera) camera = _attachCamera;
    if (!ASSERTED(camera)) return false;
    // Turns y over: in a window 640 high, 100 becomes 540. The segment then runs through the view
    // from depth 0 to depth 1.
    const float y = windowHeight() - point.y;
    return intersectsSegment(camera->unproject({point.x, y, 0}), camera->unproject({point.x, y, 1}));
}

// --- 2D nodes

void EffectSprite3D::attach2dNode(SceneNode* node, const Vec3& offset, SceneNode* anchor) {
    if (!ASSERTED(node)) return;
    const bool known = std::any_of(_attached2dNodes.begin(), _attached2dNodes.end(),
                                   [&](const Attached2dNode& attached) { return attached.node == node; });
    // A node that is known already keeps its old offset and anchor; detach it first to change
    // them. `hasAnchor` is stored because a lost anchor reads as null, just like one that was
    // never given.
    if (!known) _attached2dNodes.push_back({node, offset, anchor != nullptr, anchor});
    node->setVisible(isVisible());
}

void EffectSprite3D::detach2dNode(SceneNode* node) {
    const auto isIt = [&](const Attached2dNode& attached) { return attached.node == node; };
    _attached2dNodes.erase(std::remove_if(_attached2dNodes.begin(), _attached2dNodes.end(), isIt), _attached2dNodes.end());
}

void EffectSprite3D::place2dNodes() {
    // Those that are gone, or whose anchor is.
    const auto isGone = [](const Attached2dNode& attached) { return !attached.node || (attached.hasAnchor && !attached.anchor); };
    _attached2dNodes.erase(std::remove_if(_attached2dNodes.begin(), _attached2dNodes.end(), isGone), _attached2dNodes.end());
    for (const Attached2dNode& attached : _attached2dNodes) {
        const SceneNode* const anchor = attached.hasAnchor ? attached.anchor.get() : this;
        // The offset is added in world axes, so it does not turn or scale with the anchor.
        applyAttached2dNode(attached.node, anchor->getWorldPosition3D() + attached.offset);
    }
}

void EffectSprite3D::applyAttached2dNode(SceneNode* node, const Vec3& worldPoint) {
    if (!ASSERTED(_attachCamera)) return;
    // The nodes do not tremble with the camera.
    _attachCamera->setShakeEnabled(false);
    const Vec2 point = _attachCamera->project(worldPoint);
    _attachCamera->setShakeEnabled(true);
    // Turns y back, the reverse of what `intersectsScreenPosition` does.
    node->setPosition(point.x, windowHeight() - point.y);
}

}  // namespace talvek
