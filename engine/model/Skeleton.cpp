/*
 * Poses the bones of one model and works out their matrices only when somebody asks for them.
 * Changes just set a flag; the next call for a matrix or for `version` runs `refresh`, which has
 * the model fill `_poses` if needed and then rebuilds the local and world matrices in one pass.
 * `AttachNode` reads its bone's world matrix and so follows the same path.
 */
#include "engine/model/Skeleton.h"

#include "engine/model/Model.h"
#include "engine/model/ModelFile.h"

namespace engine {

// --- Bone

const Mat4& Bone::localMatrix() const {
    if (_skeleton) _skeleton->refresh();
    return _local;
}

const Mat4& Bone::worldMatrix() const {
    if (_skeleton) _skeleton->refresh();
    return _world;
}

void Bone::setPreTransform(const Mat4& turn) {
    _preTransform = turn;
    _hasPreTransform = true;
    if (_skeleton) _skeleton->_matricesChanged = true;
}

void Bone::setTranslatePolicy(int policy) {
    _translatePolicy = policy;
    if (_skeleton) _skeleton->_poseChanged = true;
}

// --- Skeleton

Skeleton::Skeleton(Model* model, std::shared_ptr<const ModelData> data) : _model(model), _data(std::move(data)) {
    for (const ModelData::Bone& from : _data->bones) {
        const auto bone = RefPtr<Bone>::adopt(new Bone);
        bone->_skeleton = this;
        bone->_name = from.name;
        if (from.parent >= 0) {
            // Works because parents come first in the data: the parent's entry in `_bones` exists
            // already.
            bone->_parent = _bones[from.parent];
            bone->_parent->_children.push_back(bone);
        } else {
            _roots.push_back(bone);
        }
        _bones.push_back(bone);
        _poses.push_back(from.rest);
    }
}

Skeleton::~Skeleton() {
    // Somebody may still hold a bone; it keeps its last place.
    for (Bone* bone : _bones) {
        bone->_skeleton = nullptr;
        bone->_parent = nullptr;
        bone->_children.clear();
    }
}

Bone* Skeleton::bone(const std::string& name) const {
    for (Bone* bone : _bones)
        if (bone->_name == name) return bone;
    return nullptr;
}

unsigned Skeleton::version() {
    refresh();
    return _version;
}

void Skeleton::refresh() {
    if (!_poseChanged && !_matricesChanged) return;
    // A new pre-transform alone leaves `_poses` as they are; only the matrices are made again.
    if (_poseChanged && _model) _model->samplePoses(_poses);
    _poseChanged = _matricesChanged = false;
    ++_version;
    for (size_t i = 0; i < _bones.size(); ++i) {
        Bone& bone = *_bones[i];
        bone._local = matrixOf(_poses[i]);
        if (bone._hasPreTransform) {
            const Mat4 place = Mat4::translation(_poses[i].translation);
            // Read from the right: the bone's origin is moved to zero, turned and moved back, so a
            // turn in `_preTransform` swings the bone without shifting its joint.
            bone._local = place * bone._preTransform * Mat4::translation(-_poses[i].translation) * bone._local;
        }
        bone._world = bone._parent ? bone._parent->_world * bone._local : bone._local;
    }
}

// --- AttachNode

AttachNode::AttachNode(Bone* bone) : _bone(bone) {
    setCascadeOpacity(true);
    setCascadeColor(true);
}

Mat4 AttachNode::getNodeToParentTransform() const {
    const Mat4 own = SceneNode::getNodeToParentTransform();
    return _bone ? _bone->worldMatrix() * own : own;
}

}  // namespace engine
