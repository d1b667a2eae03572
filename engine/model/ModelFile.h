#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/model/Mesh.h"
#include "engine/model/Skeleton.h"

namespace tinygltf {
class Model;
}

namespace engine {

// What the classes of this folder share: a 3D file as read, without anything that belongs to one model on stage.

// Geometry and look of one mesh. The GL buffers are made when first drawn.
struct MeshData {
    ~MeshData();
    enum Has { Normal = 1, Color = 2, TexCoord = 4, TexCoord1 = 8, Weights = 16, Joints = 32 };

    std::string name, materialName;
    // Pictures of the slots, by path, how the upper two are laid on, and which set of coordinates each takes.
    std::array<std::string, Mesh::SLOTS> pictures;
    std::array<int, Mesh::SLOTS> modes{};
    Vec3 coordinateSets;
    int stages = 1;
    bool blends = false;
    unsigned has = 0;
    unsigned mode = 4;

    // Interleaved as `Mesh::attributes` tells.
    std::vector<float> vertices;
    std::vector<uint32_t> indices;
    // Where the mesh has a skin: for each joint that it uses, the bone and the way from the mesh's space to that bone's.
    std::vector<int> joints;
    std::vector<Mat4> inverseBinds;

    bool isSkinned() const { return !joints.empty(); }
    unsigned indexType() const;
    void makeBuffers() const;
    mutable unsigned vertexBuffer = 0, indexBuffer = 0;
};

struct ModelData {
    struct Bone {
        std::string name;
        int parent;
        Pose rest;
    };
    // A node that is no bone. It hangs on another one, else on a bone, else on the model.
    struct Node {
        std::string name;
        int parent, bone;
        Pose rest;
        float fieldOfView;
        std::vector<std::shared_ptr<const MeshData>> meshes;
    };
    // Parents come before their children.
    std::vector<Bone> bones;
    std::vector<Node> nodes;
    std::vector<std::shared_ptr<const MeshData>> skinnedMeshes;
    float height = 0;
    Box3 box;

    // Kept by path; null, with a logged line, for what is missing or damaged.
    static std::shared_ptr<const ModelData> load(const std::string& path);
    static void dropCached();
};

Mat4 matrixOf(const Pose& pose);

// Checked reading of glTF files, for models and motions.
namespace gltf {

// False, with a logged line, for what is missing or damaged. No other file is touched.
bool read(const std::string& path, tinygltf::Model& file);
// The values of an accessor as floats, `width` for each element; empty when it does not fit the file.
std::vector<float> floats(const tinygltf::Model& file, int accessor, int width);
Pose restPose(const tinygltf::Model& file, int node);
// The scene's own word on the height of what it holds; 0 without one.
float height(const tinygltf::Model& file);
const std::string& nodeName(const tinygltf::Model& file, int node);

}  // namespace gltf

}  // namespace engine
