#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneNode.h"

namespace engine {

class Model;
class Skeleton;
struct ModelData;

// One joint of a posed model.
class Bone : public RefCounted {
public:
    const std::string& name() const { return _name; }
    Bone* parent() const { return _parent; }
    const std::vector<Bone*>& children() const { return _children; }

    // The pose, worked out when asked for. The world matrix is relative to the model, not to the scene.
    const Mat4& localMatrix() const;
    const Mat4& worldMatrix() const;

    // A further turn about the bone's own origin, in its parent's axes.
    void setPreTransform(const Mat4& turn);
    // How translations of a motion made on another body are taken: 0, as at first, the difference from that body's rest;
    // 1 in proportion to the height; 2 as they stand.
    void setTranslatePolicy(int policy);
    int getTranslatePolicy() const { return _translatePolicy; }

private:
    friend class Skeleton;
    Skeleton* _skeleton = nullptr;
    Bone* _parent = nullptr;
    std::vector<Bone*> _children;
    std::string _name;
    Mat4 _local, _world, _preTransform;
    int _translatePolicy = 0;
    bool _hasPreTransform = false;
};

// Place, turn and size of a bone or node.
struct Pose {
    Vec3 translation;
    Quaternion rotation;
    Vec3 scale{1, 1, 1};
};

// The posed bones of one model.
class Skeleton : public RefCounted {
public:
    Skeleton(Model* model, std::shared_ptr<const ModelData> data);
    ~Skeleton() override;

    const std::vector<Bone*>& roots() const { return _roots; }
    // The first of that name, or null.
    Bone* bone(const std::string& name) const;
    // Parents come before their children.
    const std::vector<RefPtr<Bone>>& bones() const { return _bones; }
    // Another number after each change of the matrices.
    unsigned version();

private:
    friend class Bone;
    friend class Model;
    // Brings all matrices up to date.
    void refresh();

    // Null once the model is gone.
    Model* _model;
    std::shared_ptr<const ModelData> _data;
    std::vector<RefPtr<Bone>> _bones;
    std::vector<Bone*> _roots;
    std::vector<Pose> _poses;
    unsigned _version = 0;
    bool _poseChanged = true, _matricesChanged = true;
};

// Moves with a bone; without one it is a plain node. What hangs on it takes its colour and opacity.
class AttachNode : public SceneNode {
public:
    explicit AttachNode(Bone* bone = nullptr);
    Bone* bone() const { return _bone; }
    Mat4 getNodeToParentTransform() const override;

private:
    RefPtr<Bone> _bone;
};

}  // namespace engine
