// The property file of an `EffectSprite3D`.

#include <cstdlib>

#include "engine/file/FileUtils.h"
#include "lib/Cipher.h"
#include "lib/StringUtil.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek {

namespace {

using Row = std::vector<std::string>;

// Models hang on models; a file that names itself must come to an end.
constexpr int DEEPEST = 8;
// Counts the `reloadProperty` calls that are nested through `hang` and `create`. The outermost
// model runs at 1, so with a limit of 8 a file that names itself gives eight further models, one
// below the other; the last runs at 9 and hangs nothing.
int depth = 0;

// Text that is no number gives 0. The caller makes sure that the field exists.
float number(const Row& row, size_t field) { return std::strtof(row[field].c_str(), nullptr); }
Vec3 vector(const Row& row, size_t field) { return {number(row, field), number(row, field + 1), number(row, field + 2)}; }

}  // namespace

void EffectSprite3D::reloadProperty() {
    const size_t dot = _path.rfind('.');
    // "model/hero.c3b" leads to "model/hero.csv". If that file is missing or cannot be read, the
    // rows read before stay and are applied again.
    const std::string file = _path.substr(0, dot) + ".csv";
    if (FileUtils::fileExists(file)) {
        const ByteBuffer data = Cipher::getCipheredDataFromFile(file);
        if (!data.isNull()) _properties = StringUtil::parseCsv({reinterpret_cast<const char*>(data.bytes()), data.size()});
    }
    ++depth;
    for (const Row& row : _properties) applyProperty(row);
    --depth;
}

void EffectSprite3D::applyProperty(const Row& row) {
    const std::string& key = row[0];
    // The number of values after the key. A row too short for its key is passed over, as is an
    // unknown key.
    const size_t fields = row.size() - 1;
    if (key == "uv" && fields >= 3) {
        setUVScroll(row[1], {number(row, 2), number(row, 3)});
    } else if (key == "uvNode" && fields >= 2) {
        SceneNode* const node = findNode(row[1]);
        MaterialGroup* const group = getMaterialByName(row[2]);
        if (node && group) _uvNodes.push_back({node, group});
    } else if (key == "particle" && fields >= 1) {
        hang<BishamonDrawNode>(row, BishamonDrawNode::createLoop, _propertyEffects);
    } else if (key == "c3b" && fields >= 1) {
        hang<EffectSprite3D>(row, EffectSprite3D::create, _propertySprites);
    } else if (key == "meshGroup" && fields >= 1) {
        std::vector<Mesh*>& group = _meshGroups[row[1]];
        // Names without a mesh are left out, but the group exists even if none is found. Rows with
        // the same group name add to one group.
        for (size_t i = 2; i <= fields; ++i)
            if (Mesh* const mesh = findMesh(row[i])) group.push_back(mesh);
    } else if (key == "boundingSphereRadius" && fields >= 1) {
        _boundingRadius = number(row, 1);
    } else if (key == "boundingSphereOffset" && fields >= 3) {
        _boundingCenter = vector(row, 1);
    } else if (key == "offset" && fields >= 3) {
        _offsetPosition = vector(row, 1);
        // The model moves at once; `applyOffsetPosition(false)` takes it back to the origin.
        applyOffsetPosition(true);
    }
}

template <class T>
void EffectSprite3D::hang(const Row& row, T* (*create)(const std::string&), std::vector<RefPtr<T>>& list) {
    const std::string bone = row.size() > 2 ? row[2] : "";
    // An empty bone field means the model itself. With a bone that gives no attach node, nothing
    // is created.
    SceneNode* const parent = bone.empty() ? this : static_cast<SceneNode*>(attachNode(bone));
    T* const child = parent && depth <= DEEPEST ? create(row[1]) : nullptr;
    if (!child) return;
    list.emplace_back(child);
    parent->addChild(child);
    // Each part counts only when complete: six fields set the position, nine also the rotation,
    // and the tenth is the scale.
    if (row.size() > 5) child->setPosition3D(vector(row, 3));
    if (row.size() > 8) child->setRotation3D(vector(row, 6));
    if (row.size() > 9) child->setScale(number(row, 9));
}

void EffectSprite3D::callProperty(const std::string& key, const std::function<void(const Row&)>& callback) const {
    // Without a matching row the callback does not come.
    for (const Row& row : _properties)
        if (row[0] == key) return callback(row);
}

const std::vector<Mesh*>& EffectSprite3D::getMeshGroup(const std::string& name) const {
    // Static, so that the returned reference outlives the call.
    static const std::vector<Mesh*> NONE;
    const auto found = _meshGroups.find(name);
    return found == _meshGroups.end() ? NONE : found->second;
}

}  // namespace talvek
