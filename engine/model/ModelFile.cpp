/*
 * Reads a binary glTF file and turns it into a ModelData that can be shared by all who load the
 * same path. gltf::read parses the bytes and makes node names distinct, then the Builder walks the
 * node tree and sorts it into bones, plain nodes and meshes. Skinned meshes wait until the walk is
 * over, because their joints need bone numbers, and the box is measured last from the finished
 * data. Vertices are interleaved floats, 14 for each or 22 with a skin, and readMesh, measure and
 * indexType must agree on that. GL buffers come later, when makeBuffers copies the arrays to the
 * graphics side.
 */
#include "engine/model/ModelFile.h"

#include <GLES2/gl2.h>
#include <tiny_gltf.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Text.h"
#include "engine/base/Url.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Missing.h"
#include "engine/host/GlView.h"

namespace engine {
namespace {

// Room in the shaders' "u_matrixPalette".
constexpr size_t MAX_JOINTS = 60;
// Trees are walked by recursion, here and on stage.
constexpr int MAX_DEPTH = 100;

// Between a name that several nodes have and the number that tells them apart.
constexpr char NUMBER_MARK = '\t';

// Made with new and not deleted, so no mesh is destroyed from here while the program's static
// objects go down. Failed loads are not kept in it.
auto& cache = *new std::map<std::string, std::shared_ptr<const ModelData>>;

// The reader asks for other files only through these.
bool noFile(const std::string&, void*) { return false; }
std::string samePath(const std::string& path, void*) { return path; }
// The file system is closed to the reader, so geometry must lie inside the binary file itself. A
// picture in a file of its own keeps its uri, from which readMaterial makes a path.
bool noBytes(std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; }
bool noWriting(std::string*, const std::string&, const std::vector<unsigned char>&, void*) { return false; }
// Claims success without decoding, so that a picture inside the file does not make the whole load
// fail.
bool noPicture(tinygltf::Image*, int, std::string*, std::string*, int, int, const unsigned char*, int, void*) { return true; }

// Gives one number of an accessor as a float. Normalized whole numbers are scaled to 0..1 or
// -1..1: an unsigned byte 51 becomes 0.2. Signed types have one value more below zero, so -128 /
// 127 would be about -1.008 and is raised to -1.
float component(const uint8_t* bytes, int type, bool normalized) {
    // The argument counts for its type alone. Copying the bytes avoids reading a number through a
    // pointer that may not be aligned for it.
    const auto get = [&](auto value) {
        std::memcpy(&value, bytes, sizeof value);
        return value;
    };
    switch (type) {
        case TINYGLTF_COMPONENT_TYPE_BYTE: return normalized ? std::max(get(int8_t()) / 127.f, -1.f) : get(int8_t());
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return normalized ? *bytes / 255.f : *bytes;
        case TINYGLTF_COMPONENT_TYPE_SHORT: return normalized ? std::max(get(int16_t()) / 32767.f, -1.f) : get(int16_t());
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return normalized ? get(uint16_t()) / 65535.f : get(uint16_t());
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return float(get(uint32_t()));
        default: return get(float());
    }
}

// Where the elements of an accessor lie; null bytes when any of them would leave the file.
struct Elements {
    const uint8_t* bytes = nullptr;
    // The stride is in bytes from the start of one element to the start of the next, and can be
    // larger than the element when attributes are interleaved.
    size_t count = 0, stride = 0;
    int type = 0, componentSize = 0, width = 0;
    bool normalized = false;
};

// Checks every number on the way from accessor to view to buffer, since each comes from the file.
// A failure gives a count of 0 as well, so callers that loop over the elements do nothing. Sparse
// accessors count as failures.
Elements elements(const tinygltf::Model& file, int index) {
    if (index < 0 || size_t(index) >= file.accessors.size()) return {};
    const tinygltf::Accessor& accessor = file.accessors[index];
    if (accessor.bufferView < 0 || size_t(accessor.bufferView) >= file.bufferViews.size() || accessor.sparse.isSparse) return {};
    const tinygltf::BufferView& view = file.bufferViews[accessor.bufferView];
    if (view.buffer < 0 || size_t(view.buffer) >= file.buffers.size()) return {};
    const std::vector<unsigned char>& data = file.buffers[view.buffer].data;
    const int size = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const int width = tinygltf::GetNumComponentsInType(accessor.type);
    const int stride = accessor.ByteStride(view);
    if (size <= 0 || width <= 0 || stride <= 0 || accessor.count == 0) return {};
    // Written as subtractions after a comparison, because the sum of two huge offsets could wrap
    // round and look small.
    if (view.byteOffset > data.size() || accessor.byteOffset > data.size() - view.byteOffset) return {};
    const size_t start = view.byteOffset + accessor.byteOffset, room = data.size() - start, last = size_t(size) * width;
    // The last element needs its own bytes but no full stride. Three elements of 12 bytes with a
    // stride of 16 need 44: (44 - 12) / 16 is 2, just enough for the two that follow the first. A
    // count of 0 was refused above, so count - 1 cannot wrap.
    if (room < last || (room - last) / stride < accessor.count - 1) return {};
    return {data.data() + start, accessor.count, size_t(stride), accessor.componentType, size, width, accessor.normalized};
}

std::vector<uint32_t> integers(const tinygltf::Model& file, int accessor) {
    const Elements from = elements(file, accessor);
    // A wider component would be copied past the end of its place in the result. Narrower ones
    // fill the low bytes and leave the zeros above them.
    if (from.componentSize > int(sizeof(uint32_t))) return {};
    std::vector<uint32_t> result(from.count);
    // The file's bytes have the order of ours.
    for (size_t i = 0; i < from.count; ++i) std::memcpy(&result[i], from.bytes + i * from.stride, from.componentSize);
    return result;
}

int number(const tinygltf::Value& extras, const std::string& key, int otherwise) {
    return extras.IsObject() && extras.Has(key) && extras.Get(key).IsNumber() ? extras.Get(key).GetNumberAsInt() : otherwise;
}

// The reader descends into the file's description by recursion.
bool isNestedTooDeeply(const ByteBuffer& bytes) {
    // A binary glTF starts with a header of 12 bytes, then come the length and type of the first
    // chunk, four bytes each, then its JSON text.
    constexpr size_t LENGTH_AT = 12, DESCRIPTION_AT = 20;
    if (bytes.size() < DESCRIPTION_AT) return false;
    uint32_t length = 0;
    std::memcpy(&length, bytes.bytes() + LENGTH_AT, sizeof length);
    // The length is the file's own claim, so the real size limits it.
    const size_t end = std::min<size_t>(bytes.size(), DESCRIPTION_AT + length);
    int depth = 0;
    bool inText = false;
    for (size_t i = DESCRIPTION_AT; i < end && depth <= MAX_DEPTH; ++i) {
        const uint8_t sign = bytes.bytes()[i];
        // Brackets inside a text do not count, and a backslash skips the sign after it, so an
        // escaped quote does not end the text. {"a":"[["} therefore has a depth of 1.
        if (sign == '"')
            inText = !inText;
        else if (inText)
            i += sign == '\\';
        else
            depth += (sign == '[' || sign == '{') - (sign == ']' || sign == '}');
    }
    return depth > MAX_DEPTH;
}

// Motions find their nodes by name, so each node that can move gets one of its own.
void nameNodes(tinygltf::Model& file) {
    std::unordered_set<std::string> taken;
    for (size_t i = 0; i < file.nodes.size(); ++i) {
        tinygltf::Node& node = file.nodes[i];
        // A node without a name borrows that of its mesh, before names are compared.
        if (node.name.empty() && node.mesh >= 0 && size_t(node.mesh) < file.meshes.size())
            node.name = file.meshes[node.mesh].name;
        // The first node with a name keeps it and later ones get the mark and their index: with
        // "arm" at 3 and 7, the second becomes "arm", a tab and 7. Nodes with a skin stay as they
        // are and do not occupy a name, as their bones move them.
        if (node.skin < 0 && (node.name.empty() || !taken.insert(node.name).second)) node.name += NUMBER_MARK + std::to_string(i);
    }
}

}  // namespace

namespace gltf {

// On false the file may be partly filled and must not be used. A file that cannot be read is noted
// as missing, one that cannot be understood is logged with the reason.
bool read(const std::string& path, tinygltf::Model& file) {
    const ByteBuffer bytes = FileUtils::readData(path);
    if (bytes.isNull()) {
        missing::note("model", path);
        return false;
    }
    tinygltf::TinyGLTF reader;
    reader.SetFsCallbacks({noFile, samePath, noBytes, noWriting, nullptr});
    reader.SetImageLoader(noPicture, nullptr);
    std::string error, warning;
    // Both checks must come before the reader starts: it takes the size as an unsigned int, and
    // deep nesting could use up the stack.
    if (bytes.size() >= UINT32_MAX || isNestedTooDeeply(bytes)) {
        error = "too large or too deeply nested";
    } else if (reader.LoadBinaryFromMemory(&file, &error, &warning, bytes.bytes(), unsigned(bytes.size()))) {
        // Done here and not in the Builder, so that everyone who reads the same file through this
        // function sees the same names.
        nameNodes(file);
        return true;
    }
    logLine("%s: no readable model: %s", path.c_str(), error.c_str());
    return false;
}

// Packs the values tightly, whatever the stride in the file. A different width gives an empty
// result just as a broken accessor does, which lets readMesh try colors with four parts and then
// with three.
std::vector<float> floats(const tinygltf::Model& file, int accessor, int width) {
    const Elements from = elements(file, accessor);
    if (from.width != width) return {};
    std::vector<float> result;
    result.reserve(from.count * width);
    for (size_t i = 0; i < from.count; ++i)
        for (int part = 0; part < width; ++part)
            result.push_back(component(from.bytes + i * from.stride + part * from.componentSize, from.type, from.normalized));
    return result;
}

// The index must be valid. A matrix takes precedence over the separate parts, and a part that the
// node lacks stays as a new Pose has it.
Pose restPose(const tinygltf::Model& file, int index) {
    const tinygltf::Node& node = file.nodes[index];
    Pose pose;
    if (node.matrix.size() == 16) {
        Mat4 matrix;
        std::copy(node.matrix.begin(), node.matrix.end(), matrix.m);
        matrix.decompose(&pose.scale, &pose.rotation, &pose.translation);
        return pose;
    }
    const auto &t = node.translation, &r = node.rotation, &s = node.scale;
    if (t.size() == 3) pose.translation = Vec3(float(t[0]), float(t[1]), float(t[2]));
    if (r.size() == 4) pose.rotation = Quaternion(float(r[0]), float(r[1]), float(r[2]), float(r[3])).normalized();
    if (s.size() == 3) pose.scale = Vec3(float(s[0]), float(s[1]), float(s[2]));
    return pose;
}

// 0 means that the file says nothing, and the Builder then takes the top of the box. A default
// scene that is not set or out of range leads to the first one.
float height(const tinygltf::Model& file) {
    if (file.scenes.empty()) return 0;
    const size_t index = std::max(file.defaultScene, 0);
    const tinygltf::Value& extras = file.scenes[index < file.scenes.size() ? index : 0].extras;
    if (!extras.IsObject() || !extras.Has("height") || !extras.Get("height").IsNumber()) return 0;
    return float(extras.Get("height").GetNumberAsDouble());
}

const std::string& nodeName(const tinygltf::Model& file, int index) { return file.nodes[index].name; }

}  // namespace gltf

namespace {

// Turns the file's one tree into bones, other nodes and meshes.
class Builder {
public:
    // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the folder is empty.
    // "models/cat.glb" gives "models/". Path and file are held by reference and must outlive the
    // Builder.
    Builder(const std::string& path, const tinygltf::Model& file)
        : _path(path), _folder(path.substr(0, path.rfind('/') + 1)), _file(file) {}

    std::shared_ptr<const ModelData> build() {
        for (const tinygltf::Image& image : _file.images)
            if (image.uri.empty()) logLine("%s: the picture \"%s\" inside it is ignored", _path.c_str(), image.name.c_str());
        _isJoint.resize(_file.nodes.size());
        _visited.resize(_file.nodes.size());
        _searched.resize(_file.nodes.size());
        // All joints have to be marked before holdsJoint looks for them in the trees.
        for (const tinygltf::Skin& skin : _file.skins)
            for (const int joint : skin.joints)
                if (isNode(joint)) _isJoint[joint] = true;

        // One joint anywhere below a root makes the whole tree a skeleton. Nodes above or between
        // joints then become bones too, and their transforms still reach the joints.
        for (const int root : roots()) walk(root, -1, -1, holdsJoint(root, 0), 0);
        // Only now every joint has its bone.
        for (const auto& [node, name] : _skinnedNodes) addSkinned(node, name);
        // Needs the skinned meshes of the line before, and the height below may need the box.
        measure();
        _data->height = gltf::height(_file);
        if (_data->height <= 0) _data->height = _data->box.max.y;
        return _data;
    }

private:
    bool isNode(int index) const { return index >= 0 && size_t(index) < _file.nodes.size(); }

    std::vector<int> roots() const {
        if (!_file.scenes.empty()) {
            const size_t index = std::max(_file.defaultScene, 0);
            return _file.scenes[index < _file.scenes.size() ? index : 0].nodes;
        }
        // Without a scene, the roots are the nodes that no other node names as its child.
        std::vector<int> result;
        std::vector<bool> isChild(_file.nodes.size());
        for (const tinygltf::Node& node : _file.nodes)
            for (const int child : node.children)
                if (isNode(child)) isChild[child] = true;
        for (size_t i = 0; i < isChild.size(); ++i)
            if (!isChild[i]) result.push_back(int(i));
        return result;
    }

    // Stops at the first joint found. The marks end a circle and keep each node from being
    // searched twice; they are separate from those of walk, which visits the same nodes
    // afterwards.
    bool holdsJoint(int index, int depth) {
        if (!isNode(index) || _searched[index] || depth > MAX_DEPTH) return false;
        _searched[index] = true;
        const auto& children = _file.nodes[index].children;
        return _isJoint[index] ||
               std::any_of(children.begin(), children.end(), [&](int child) { return holdsJoint(child, depth + 1); });
    }

    // The parents are places in the lists of nodes and of bones, -1 for none. Below a plain node
    // everything stays plain, even in a skeleton. A parent is stored before its children, so its
    // place is always the smaller one, and measure relies on that.
    void walk(int index, int parentNode, int parentBone, bool inSkeleton, int depth) {
        // A damaged file may lead in a circle.
        if (!isNode(index) || _visited[index] || depth > MAX_DEPTH) return;
        _visited[index] = true;
        const tinygltf::Node& node = _file.nodes[index];
        const std::string& name = gltf::nodeName(_file, index);
        const bool hasMesh = node.mesh >= 0 && size_t(node.mesh) < _file.meshes.size();
        if (hasMesh && node.skin >= 0 && size_t(node.skin) < _file.skins.size()) {
            // Its bones move it, not its place in the tree.
            _skinnedNodes.emplace_back(index, name);
        } else if (inSkeleton && !hasMesh && parentNode < 0) {
            _boneOf[index] = int(_data->bones.size());
            _data->bones.push_back({name, parentBone, gltf::restPose(_file, index)});
            parentBone = _boneOf[index];
        } else {
            // A node hangs on a plain node or on a bone, never on both: the bone is noted only
            // where no plain node lies between.
            ModelData::Node made{name, parentNode, parentNode < 0 ? parentBone : -1, gltf::restPose(_file, index), 0, {}};
            // The file has the angle in radians.
            if (node.camera >= 0 && size_t(node.camera) < _file.cameras.size())
                made.fieldOfView = toDegrees(float(_file.cameras[node.camera].perspective.yfov));
            if (hasMesh)
                for (const tinygltf::Primitive& primitive : _file.meshes[node.mesh].primitives)
                    if (auto mesh = readMesh(name, primitive, nullptr)) made.meshes.push_back(std::move(mesh));
            parentNode = int(_data->nodes.size());
            _data->nodes.push_back(std::move(made));
        }
        for (const int child : node.children) walk(child, parentNode, parentBone, inSkeleton, depth + 1);
    }

    void addSkinned(int index, const std::string& name) {
        const tinygltf::Node& node = _file.nodes[index];
        for (const tinygltf::Primitive& primitive : _file.meshes[node.mesh].primitives)
            if (auto mesh = readMesh(name, primitive, &_file.skins[node.skin])) _data->skinnedMeshes.push_back(std::move(mesh));
    }

    // Makes one mesh from one primitive. Null means that this primitive is left out and logged;
    // the others of its node are still read.
    std::shared_ptr<MeshData> readMesh(const std::string& name, const tinygltf::Primitive& primitive,
                                       const tinygltf::Skin* skin) {
        auto mesh = std::make_shared<MeshData>();
        // Takes off the number that nameNodes may have added, so that several meshes can have one
        // name again. Without the mark, the name stays whole.
        mesh->name = name.substr(0, name.find(NUMBER_MARK));
        mesh->mode = primitive.mode < 0 ? TINYGLTF_MODE_TRIANGLES : primitive.mode;
        readMaterial(*mesh, primitive.material);

        // A sparse accessor yields no values and would pass for a missing attribute. The mesh
        // would then be drawn with fillings in place of its real data, so it is refused here.
        for (const auto& [attribute, index] : primitive.attributes)
            if (index >= 0 && size_t(index) < _file.accessors.size() && _file.accessors[index].sparse.isSparse)
                return fail(name, "sparse vertices are not read");

        const auto read = [&](const char* attribute, int width, unsigned bit) {
            const auto found = primitive.attributes.find(attribute);
            if (found == primitive.attributes.end()) return std::vector<float>();
            std::vector<float> values = gltf::floats(_file, found->second, width);
            if (!values.empty()) mesh->has |= bit;
            return values;
        };
        const std::vector<float> positions = read("POSITION", 3, 0), normals = read("NORMAL", 3, MeshData::Normal),
                                 first = read("TEXCOORD_0", 2, MeshData::TexCoord),
                                 second = read("TEXCOORD_1", 2, MeshData::TexCoord1);
        std::vector<float> colors = read("COLOR_0", 4, MeshData::Color), weights, joints;
        // Settled before the second attempt, since colors may be filled again after it with three
        // parts each.
        const int colorWidth = colors.empty() ? 3 : 4;
        if (colors.empty()) colors = read("COLOR_0", 3, MeshData::Color);
        if (skin) {
            weights = read("WEIGHTS_0", 4, MeshData::Weights);
            joints = read("JOINTS_0", 4, MeshData::Joints);
        }
        const size_t count = positions.size() / 3;
        const auto fits = [&](const std::vector<float>& values, int width) {
            return values.empty() || values.size() == count * width;
        };
        // Optional attributes may be missing but not have a different length, as put reads them
        // all with the same vertex number. With a skin, weights and joints are required.
        if (!count || !fits(normals, 3) || !fits(first, 2) || !fits(second, 2) || !fits(colors, colorWidth) ||
            (skin && (weights.size() != count * 4 || joints.size() != count * 4)))
            return fail(name, "its vertices do not fit each other");
        // Must come before the vertices are written, because it changes joints and weights in
        // place.
        if (skin && !keepUsedJoints(*mesh, *skin, joints, weights))
            return fail(name, "it uses no joint, too many, or one that is no bone");

        if (primitive.indices >= 0) {
            mesh->indices = integers(_file, primitive.indices);
            // Such an index would make the drawing read past the vertex buffer.
            const auto outside = [&](uint32_t i) { return i >= count; };
            if (mesh->indices.empty() || std::any_of(mesh->indices.begin(), mesh->indices.end(), outside))
                return fail(name, "its indices do not fit its vertices");
        } else {
            for (size_t i = 0; i < count; ++i) mesh->indices.push_back(uint32_t(i));
        }

        // Appends one attribute of vertex i, or the filling when the mesh has none, so that every
        // vertex has the same layout.
        const auto put = [&](const std::vector<float>& values, size_t i, int width, std::initializer_list<float> filling) {
            if (values.empty())
                mesh->vertices.insert(mesh->vertices.end(), filling);
            else
                mesh->vertices.insert(mesh->vertices.end(), &values[i * width], &values[i * width] + width);
        };
        // The order is position 3, normal 3, color 4, first coordinates 2, second 2, which makes
        // 14. A skin adds 4 weights from place 14 and 4 joints from place 18.
        for (size_t i = 0; i < count; ++i) {
            put(positions, i, 3, {});
            put(normals, i, 3, {0, 0, 1});
            put(colors, i, colorWidth, {1, 1, 1, 1});
            // Colors of three parts get full opacity. The filling for missing colors has its
            // fourth part already, though colorWidth is 3 then as well.
            if (colorWidth == 3 && !colors.empty()) mesh->vertices.push_back(1);
            put(first, i, 2, {0, 0});
            // Without a second set, both hold the first, so a picture that asks for either finds
            // coordinates.
            put(second.empty() ? first : second, i, 2, {0, 0});
            if (!skin) continue;
            put(weights, i, 4, {});
            put(joints, i, 4, {});
        }
        return mesh;
    }

    void readMaterial(MeshData& mesh, int index) const {
        if (index < 0 || size_t(index) >= _file.materials.size()) return;
        const tinygltf::Material& material = _file.materials[index];
        mesh.materialName = material.name;
        // Cut-outs look right when blended, too.
        mesh.blends = material.alphaMode != "OPAQUE";
        const auto slot = [&](int number, int texture, int coordinates) {
            if (texture < 0 || size_t(texture) >= _file.textures.size()) return;
            const int image = _file.textures[texture].source;
            if (image < 0 || size_t(image) >= _file.images.size() || _file.images[image].uri.empty()) return;
            // The uri is relative to the model and percent-encoded: beside "models/cat.glb",
            // "dark%20fur.png" becomes "models/dark fur.png".
            mesh.pictures[number] = _folder + percentDecoded(_file.images[image].uri);
            (&mesh.coordinateSets.x)[number] = coordinates == 1 ? 1.f : 0.f;
            // One more than the highest slot in use, not the number of pictures. With a picture in
            // slot 2 alone there are 3 stages, and two have no path.
            mesh.stages = std::max(mesh.stages, number + 1);
        };
        slot(0, material.pbrMetallicRoughness.baseColorTexture.index, material.pbrMetallicRoughness.baseColorTexture.texCoord);
        slot(1, material.occlusionTexture.index, material.occlusionTexture.texCoord);
        slot(2, material.emissiveTexture.index, material.emissiveTexture.texCoord);
        mesh.modes = {0, number(material.extras, "mode1", 1), number(material.extras, "mode2", 2)};
    }

    // Renumbers the joints of the vertices, so that the palette holds none that the mesh does without.
    bool keepUsedJoints(MeshData& mesh, const tinygltf::Skin& skin, std::vector<float>& joints, std::vector<float>& weights) {
        // Gives each joint the next free place when it first appears: joints 7, 2, 7 become 0, 1,
        // 0, and the mesh lists the bones of 7 and 2. False means that the mesh cannot be drawn
        // with a palette.
        const std::vector<float> inverseBinds = gltf::floats(_file, skin.inverseBindMatrices, 16);
        std::unordered_map<int, int> places;
        for (size_t i = 0; i < joints.size(); ++i) {
            // The condition is negated as a whole so that a weight that is not a number fails it
            // too. Such an entry points to place 0 with no weight, which adds nothing and stays
            // within the palette.
            if (!(weights[i] > 0 && joints[i] >= 0 && joints[i] < float(skin.joints.size()))) {
                joints[i] = weights[i] = 0;
                continue;
            }
            const int joint = int(joints[i]);
            const auto [found, isNew] = places.emplace(joint, int(places.size()));
            joints[i] = float(found->second);
            if (!isNew) continue;
            const auto bone = _boneOf.find(skin.joints[joint]);
            // The new joint is already counted, so the 60th passes and the 61st does not. A joint
            // has no bone when the walk did not reach it or found it below a plain node.
            if (bone == _boneOf.end() || places.size() > MAX_JOINTS) return false;
            mesh.joints.push_back(bone->second);
            Mat4 inverseBind;
            if (inverseBinds.size() >= size_t(joint + 1) * 16) std::copy_n(&inverseBinds[joint * 16], 16, inverseBind.m);
            // Stays parallel to the joints, as measure pairs the two by place.
            mesh.inverseBinds.push_back(inverseBind);
        }
        // With at least one joint, place 0 exists for the entries that were set to zero.
        return !mesh.joints.empty();
    }

    std::shared_ptr<MeshData> fail(const std::string& mesh, const char* reason) const {
        logLine("%s: mesh \"%s\" is left out: %s", _path.c_str(), mesh.c_str(), reason);
        return nullptr;
    }

    // The box round all meshes in the rest pose.
    void measure() {
        std::vector<Mat4> bones, nodes;
        // One pass is enough, since a parent's matrix is finished before its children need it.
        for (const ModelData::Bone& bone : _data->bones)
            bones.push_back(bone.parent < 0 ? matrixOf(bone.rest) : bones[bone.parent] * matrixOf(bone.rest));
        bool any = false;
        const auto add = [&](const Vec3& point) {
            // The first point starts the box. Uniting it with the box as it was made could draw in
            // a place where no vertex lies.
            _data->box = any ? _data->box.united({point, point}) : Box3(point, point);
            any = true;
        };
        const auto position = [](const float* vertex) { return Vec3(vertex[0], vertex[1], vertex[2]); };
        for (const ModelData::Node& node : _data->nodes) {
            const Mat4 rest = matrixOf(node.rest);
            // A parent node's matrix contains that of its bone already, so the bone is applied
            // only to the topmost plain node.
            nodes.push_back(node.parent >= 0 ? nodes[node.parent] * rest : node.bone >= 0 ? bones[node.bone] * rest : rest);
            for (const auto& mesh : node.meshes)
                for (size_t i = 0; i < mesh->vertices.size(); i += FLOATS)
                    add(nodes.back().transformPoint(position(&mesh->vertices[i])));
        }
        for (const auto& mesh : _data->skinnedMeshes) {
            std::vector<Mat4> palette;
            // The inverse bind takes a vertex from the mesh's space to the bone's, and the bone's
            // rest matrix takes it from there to the model's.
            for (size_t i = 0; i < mesh->joints.size(); ++i) palette.push_back(bones[mesh->joints[i]] * mesh->inverseBinds[i]);
            for (size_t i = 0; i < mesh->vertices.size(); i += SKINNED_FLOATS) {
                const float* vertex = &mesh->vertices[i];
                Vec3 point;
                // Blends the places that up to four bones give the vertex, each by its weight,
                // from the offsets that readMesh wrote.
                for (int k = 0; k < 4; ++k)
                    point += palette[size_t(vertex[FLOATS + 4 + k])].transformPoint(position(vertex)) * vertex[FLOATS + k];
                add(point);
            }
        }
    }

    static constexpr int FLOATS = 14, SKINNED_FLOATS = FLOATS + 8;

    const std::string& _path;
    const std::string _folder;
    const tinygltf::Model& _file;
    const std::shared_ptr<ModelData> _data = std::make_shared<ModelData>();
    std::vector<bool> _isJoint, _searched, _visited;
    // From a node's index in the file to its place among the bones; joints are listed by the
    // former, palettes need the latter.
    std::unordered_map<int, int> _boneOf;
    std::vector<std::pair<int, std::string>> _skinnedNodes;
};

}  // namespace

Mat4 matrixOf(const Pose& pose) {
    Mat4 result = Mat4::rotation(pose.rotation);
    const float scale[] = {pose.scale.x, pose.scale.y, pose.scale.z};
    // Elements 0 to 3 are the first column, so each column gets the scale of its own axis. A point
    // is thus scaled first, then rotated, then moved.
    for (int i = 0; i < 12; ++i) result.m[i] *= scale[i / 4];
    result.m[12] = pose.translation.x;
    result.m[13] = pose.translation.y;
    result.m[14] = pose.translation.z;
    return result;
}

// Null on failure, and since that is not cached, the next call tries the file again. The parsed
// file is gone on return; what models need was copied by the Builder.
std::shared_ptr<const ModelData> ModelData::load(const std::string& path) {
    const auto found = cache.find(path);
    if (found != cache.end()) return found->second;
    tinygltf::Model file;
    if (!gltf::read(path, file)) return nullptr;
    return cache[path] = Builder(path, file).build();
}

// A later load of the same path reads the file anew and makes a second copy beside the one that
// living models hold.
void ModelData::dropCached() { cache.clear(); }

// --- MeshData

MeshData::~MeshData() {
    // Without a view there is no GL to call, and a vertex buffer of 0 means that none were made.
    if (!vertexBuffer || !GlView::exists()) return;
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

// Goes by the number of vertices: 65535 still have short indices, 65536 get long ones. Whoever
// draws must pass this type to GL, as makeBuffers stores the indices by it.
unsigned MeshData::indexType() const {
    const size_t floats = isSkinned() ? 22 : 14;
    return vertices.size() / floats > 0xffff ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT;
}

// Does nothing once the buffers exist, so it can be called before each drawing. When it makes
// them, both stay bound.
void MeshData::makeBuffers() const {
    if (vertexBuffer || !GlView::exists()) return;
    glGenBuffers(1, &vertexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(float), vertices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    if (indexType() == GL_UNSIGNED_INT) {
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(), GL_STATIC_DRAW);
    } else {
        // No index loses anything here: readMesh made sure that each is below the number of
        // vertices, which is at most 65535 in this branch.
        const std::vector<uint16_t> small(indices.begin(), indices.end());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, small.size() * sizeof(uint16_t), small.data(), GL_STATIC_DRAW);
    }
}

}  // namespace engine
