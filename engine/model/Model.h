#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/model/Mesh.h"
#include "engine/model/Skeleton.h"
#include "engine/scene/SceneNode.h"

namespace engine {

class Motion;
class MotionAction;
struct CurveSet;
struct ModelData;

// A 3D file as a node: meshes, bones and plain nodes. A file with nodes alone (a camera's path, a location) is a model
// too.
class Model : public SceneNode {
public:
    // Null on failure.
    static Model* create(const std::string& path);
    Model();
    ~Model() override;
    using SceneNode::init;
    virtual bool initWithFile(const std::string& path);
    // Lets go of the read files; living models keep theirs.
    static void dropCachedData();

    // The meshes that its bones move. Every node with other meshes is a model of its own below this one.
    const std::vector<RefPtr<Mesh>>& meshes() const { return _meshes; }
    const std::vector<Model*>& subModels() const { return _subModels; }
    std::vector<Mesh*> allMeshes() const;
    // Null without one of that name, here and in all others below.
    Mesh* findMesh(const std::string& name) const;
    // A node of the file that is no bone.
    SceneNode* findNode(const std::string& name) const;
    // Of the perspective camera on a node of the file, in degrees; 0 without one.
    float fieldOfView(const std::string& nodeName) const;

    // Null without bones.
    Skeleton* skeleton() const { return _skeleton; }
    // Always the same node for a bone: a child that moves with it.
    AttachNode* attachNode(const std::string& boneName);
    const std::vector<RefPtr<AttachNode>>& attachNodes() const { return _attachNodes; }

    // As the file says, else the top of the box.
    float modelHeight() const;
    // Around the rest pose, with all sub-models, in the model's own space.
    const Box3& box() const;
    // The same in the world, for culling. It follows what the bounds node does from its setting on.
    Box3 worldBox3D() const;
    void setBoundsNode(SceneNode* node);
    SceneNode* getBoundsNode() const { return _boundsNode; }

    // Draws it and its sub-models in order with the sprites around it, as pictures are.
    virtual void setForce2DQueue(bool flat);
    bool isForce2DQueue() const { return _force2DQueue; }
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    friend class MotionAction;
    friend class Skeleton;
    void bindCurves(const Motion& motion, std::vector<const CurveSet*>& bones, std::vector<const CurveSet*>& nodes) const;
    // How much the motion that fades in counts.
    float enteringShare() const;
    void samplePoses(std::vector<Pose>& poses) const;
    void motionChanged();
    void motionEnds(MotionAction* action);

    std::shared_ptr<const ModelData> _data;
    std::vector<RefPtr<Mesh>> _meshes;
    std::vector<Model*> _subModels;
    // Parallel to the file's nodes that are no bones.
    std::vector<RefPtr<SceneNode>> _nodes;
    RefPtr<Skeleton> _skeleton;
    std::vector<RefPtr<AttachNode>> _attachNodes;
    // The one that runs, and the one that fades in over it. They take themselves out when they die.
    MotionAction* _running = nullptr;
    MotionAction* _entering = nullptr;
    WeakPtr<SceneNode> _boundsNode;
    // Where the bounds node was at its setting, in the model's space.
    Vec3 _boundsStart;
    bool _force2DQueue = false;
};

}  // namespace engine
