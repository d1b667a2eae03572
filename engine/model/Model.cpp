/*
 * Builds a tree of nodes from a model file, moves it by motions and hands its meshes to the
 * renderer. Skinned meshes belong to the model itself, while a file node with meshes becomes a
 * smaller model among the children and draws itself. At most two motions count at a time, one
 * running and one entering, and their weights decide the mixture. Bones take their poses from
 * samplePoses, nodes are placed directly in motionChanged.
 */
#include "engine/model/Model.h"

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/model/Camera.h"
#include "engine/model/Light.h"
#include "engine/model/ModelFile.h"
#include "engine/model/MotionAction.h"

namespace engine {
namespace {

// Beyond everything that a scene holds.
constexpr float FAR_AWAY = 1e6f;

// Whatever has no curve keeps its rest value. Policy 0 adds only the motion's departure from its
// own rest: with rest 10, the motion's rest 8 and a curve value of 9, the result is 11. Policy 1
// scales the movement to the height of this model, and others take it unchanged.
Pose sample(const CurveSet& curves, float t, const Pose& rest, int translatePolicy, float heightRatio) {
    Pose pose = rest;
    if (curves.rotation) pose.rotation = curves.rotation->at(t);
    if (curves.scale) pose.scale = curves.scale->at(t);
    if (!curves.translation) return pose;
    const Vec3 moved = curves.translation->at(t);
    switch (translatePolicy) {
        case 0: pose.translation = rest.translation + (moved - curves.restTranslation); break;
        case 1: pose.translation = moved * heightRatio; break;
        default: pose.translation = moved;
    }
    return pose;
}

void place(SceneNode& node, const Pose& pose) {
    node.setPosition3D(pose.translation);
    node.setRotationQuat(pose.rotation);
    node.setScale(pose.scale.x, pose.scale.y);
    node.setScaleZ(pose.scale.z);
}

Pose mix(const Pose& a, const Pose& b, float t) {
    return {a.translation.lerp(b.translation, t), a.rotation.slerp(b.rotation, t), a.scale.lerp(b.scale, t)};
}

}  // namespace

Model* Model::create(const std::string& path) {
    Model* model = new Model;
    // Handed to the pool before loading, so that a model whose file fails is released as well.
    model->autorelease();
    return model->initWithFile(path) ? model : nullptr;
}

Model::Model() = default;

Model::~Model() {
    // Skins retain the skeleton too, so it may outlive the model and must not keep a pointer to
    // it.
    if (_skeleton) _skeleton->_model = nullptr;
}

void Model::dropCachedData() { ModelData::dropCached(); }

bool Model::initWithFile(const std::string& path) {
    _data = SceneNode::init() ? ModelData::load(path) : nullptr;
    if (!_data) return false;
    // Comes before the meshes, which are given the skeleton, and before the nodes, which may hang
    // on its bones. Without bones it stays null.
    if (!_data->bones.empty()) _skeleton = RefPtr<Skeleton>::adopt(new Skeleton(this, _data));
    for (const auto& mesh : _data->skinnedMeshes) _meshes.push_back(RefPtr<Mesh>::adopt(new Mesh(mesh, _skeleton)));
    for (const ModelData::Node& from : _data->nodes) {
        RefPtr<SceneNode> node;
        if (from.meshes.empty()) {
            node = SceneNode::create();
        } else {
            // Such a part gets meshes but no data and no skeleton. Its own height is therefore 0
            // and its box the empty default.
            Model* model = make<Model>();
            for (const auto& mesh : from.meshes) model->_meshes.push_back(RefPtr<Mesh>::adopt(new Mesh(mesh, nullptr)));
            _subModels.push_back(model);
            node = model;
        }
        node->setName(from.name);
        place(*node, from.rest);
        // A parent node goes before a bone, and with neither the node hangs on the model. The
        // parent is looked up in the list being filled, so the file must name parents before their
        // children.
        SceneNode* parent = this;
        if (from.parent >= 0)
            parent = _nodes[from.parent];
        else if (from.bone >= 0)
            parent = attachNode(_data->bones[from.bone].name);
        parent->addChild(node);
        // One entry for each node of the file, in the same order: motionChanged uses one index for
        // both lists and for the curves.
        _nodes.push_back(std::move(node));
    }
    return true;
}

// --- Parts

std::vector<Mesh*> Model::allMeshes() const {
    std::vector<Mesh*> result(_meshes.begin(), _meshes.end());
    for (const Model* model : _subModels) result.insert(result.end(), model->_meshes.begin(), model->_meshes.end());
    return result;
}

Mesh* Model::findMesh(const std::string& name) const {
    for (Mesh* mesh : allMeshes())
        if (mesh->name() == name) return mesh;
    return nullptr;
}

SceneNode* Model::findNode(const std::string& name) const {
    for (SceneNode* node : _nodes)
        if (node->getName() == name) return node;
    return nullptr;
}

float Model::fieldOfView(const std::string& nodeName) const {
    if (_data)
        for (const ModelData::Node& node : _data->nodes)
            if (node.name == nodeName) return node.fieldOfView;
    // Also the answer for an unknown name. Camera::setPerspective refuses a field of view of 0 and
    // keeps its old projection.
    return 0;
}

// Each bone gets one node at most, made at the first request and returned again later, so whatever
// hangs on a bone shares it. Null without a skeleton or for an unknown bone.
AttachNode* Model::attachNode(const std::string& boneName) {
    for (AttachNode* node : _attachNodes)
        if (node->bone()->name() == boneName) return node;
    Bone* bone = _skeleton ? _skeleton->bone(boneName) : nullptr;
    if (!bone) return nullptr;
    const auto node = RefPtr<AttachNode>::adopt(new AttachNode(bone));
    _attachNodes.push_back(node);
    addChild(node);
    return node;
}

// --- Size

float Model::modelHeight() const { return _data ? _data->height : 0; }

const Box3& Model::box() const {
    static const Box3 NOTHING;
    return _data ? _data->box : NOTHING;
}

void Model::setBoundsNode(SceneNode* node) {
    _boundsNode = node;
    // Remembers where the node is now, in the space of the model. The box later moves by the
    // difference from here, so this should be called while the node stands where the box of the
    // file fits.
    if (node) _boundsStart = toLocal(node->getWorldPosition3D());
}

Box3 Model::worldBox3D() const {
    Box3 result = box();
    if (_boundsNode) {
        // A bone's node is a child, and needs no way through the world.
        const Vec3 place = _boundsNode->getParent() == this ? _boundsNode->getNodeToParentTransform().translation()
                                                            : toLocal(_boundsNode->getWorldPosition3D());
        // A node that started at y 2 and is now at y 5 lifts the box by 3. The shift comes before
        // the transform, because both places are in the model's space. Only the place counts;
        // turning the node does not turn the box.
        const Vec3 way = place - _boundsStart;
        result = {result.min + way, result.max + way};
    }
    return result.transformed(nodeToWorld());
}

// --- Drawing

void Model::setForce2DQueue(bool flat) {
    _force2DQueue = flat;
    // The parts draw themselves and read their own flag.
    for (Model* model : _subModels) model->setForce2DQueue(flat);
}

void Model::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const uint8_t opacity = shownOpacity();
    // Also ends here for a model whose meshes all belong to its parts, which are drawn as
    // children.
    if (opacity == 0 || _meshes.empty()) return;
    const Color4F color = shownColor();
    const Light::Sum light = Light::sum(getScene());
    Mesh::Look look{transform, {color.r, color.g, color.b, opacity / 255.f}, light.ambient, light.directional, light.direction,
                    true};

    DrawCommand command;
    command.globalZ = getGlobalZOrder();
    for (Mesh* mesh : _meshes) {
        if (!mesh->isVisible()) continue;
        const bool fades = opacity < 255;
        // Depends on the mesh alone, not on opacity: a solid mesh that fades goes among the
        // transparent ones but still writes depth, which makes Mesh::draw lay down the depth
        // first.
        look.depthWrite = !mesh->isTransparent();
        command.queue = _force2DQueue                    ? DrawCommand::Flat
                        : fades || mesh->isTransparent() ? DrawCommand::Transparent
                                                         : DrawCommand::Opaque;
        // Set anew for each mesh, because the command is reused and the line below may have
        // replaced it. The mesh is drawn with the transform in the look, so that replacement does
        // not move it.
        command.transform = transform;
        // Behind all others, so that it comes before them, where all of its kind stay in order.
        if (!mesh->isSorted() && Camera::current())
            command.transform = Camera::current()->nodeToWorld() * Mat4::translation({0, 0, -FAR_AWAY});
        // The look is copied, since the loop changes it for the next mesh and the command runs
        // later.
        command.draw = [mesh, look] { mesh->draw(look); };
        command.keep = mesh;
        renderer->add(command);
    }
}

// --- Motions

void Model::bindCurves(const Motion& motion, std::vector<const CurveSet*>& bones, std::vector<const CurveSet*>& nodes) const {
    bones.clear();
    nodes.clear();
    if (!_data) return;
    for (const ModelData::Bone& bone : _data->bones) bones.push_back(motion.curves(bone.name));
    for (const ModelData::Node& node : _data->nodes) nodes.push_back(motion.curves(node.name));
}

void Model::samplePoses(std::vector<Pose>& poses) const {
    // Without a motion the poses stay as they were. There must be no more of them than bones,
    // since the index goes into both.
    if (!_running && !_entering) return;
    const auto from = [&](const MotionAction& action, size_t bone) {
        const CurveSet* curves = action._boneCurves[bone];
        const Pose& rest = _data->bones[bone].rest;
        if (!curves) return rest;
        // A model 1.8 high with a motion made for 1.2 moves 1.5 times as far. If either height is
        // unknown, the ratio is 1.
        const float base = action._motion->baseHeight(), own = modelHeight();
        return sample(*curves, action._time, rest, _skeleton->bones()[bone]->getTranslatePolicy(),
                      base > 0 && own > 0 ? own / base : 1);
    };
    const float share = enteringShare();
    for (size_t i = 0; i < poses.size(); ++i) {
        // The order protects the pointers: a share of 0 is given without an entering motion and 1
        // without a running one, so only the mixture reads both.
        if (share <= 0)
            poses[i] = from(*_running, i);
        else if (share >= 1)
            poses[i] = from(*_entering, i);
        else
            poses[i] = mix(from(*_running, i), from(*_entering, i), share);
    }
}

float Model::enteringShare() const {
    if (!_entering) return 0;
    if (!_running) return 1;
    // Weights of 0.25 and 0.75 give a share of 0.25. The small minimum prevents a division by 0
    // when both weights are 0, and the share is then 0.
    return _entering->_weight / std::max(_entering->_weight + _running->_weight, 1e-6f);
}

void Model::motionChanged() {
    // Bones are only marked here, while nodes are placed below.
    if (_skeleton) _skeleton->_poseChanged = true;
    // At once, since callers read the places of nodes right after a step.
    const float share = enteringShare();
    for (size_t i = 0; i < _nodes.size(); ++i) {
        const CurveSet* out = _running ? _running->_nodeCurves[i] : nullptr;
        const CurveSet* in = _entering ? _entering->_nodeCurves[i] : nullptr;
        // A node that neither motion moves keeps whatever place it has been given. If just one
        // moves it, the rest pose stands in for the other, so the node glides from or to its rest.
        if (!out && !in) continue;
        const Pose& rest = _data->nodes[i].rest;
        const auto from = [&](const CurveSet* curves, const MotionAction* action) {
            return curves ? sample(*curves, action->_time, rest, 2, 1) : rest;
        };
        place(*_nodes[i], share <= 0   ? from(out, _running)
                          : share >= 1 ? from(in, _entering)
                                       : mix(from(out, _running), from(in, _entering), share));
    }
}

void Model::motionEnds(MotionAction* action) {
    // The last pose holds.
    if (_skeleton) _skeleton->refresh();
    // Cleared only after the refresh: with both pointers null, samplePoses has nothing to read and
    // would skip the final step. An action that is neither of the two changes nothing here.
    if (_running == action) _running = nullptr;
    if (_entering == action) _entering = nullptr;
}

}  // namespace engine
