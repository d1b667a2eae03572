/*
 * Turns one animation of a glTF file into curves that are looked up by node name, and keeps the
 * result in a process-wide cache. `load` goes over the samplers first to find the duration and
 * then over the channels, since `readCurve` divides the key times by it. From then on `Curve::at`
 * takes a share of the motion, 0 to 1, and relies on what `readCurve` checked: at least one key,
 * sorted times and as many values as times.
 */
#include "engine/model/Motion.h"

#include <tiny_gltf.h>

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/model/ModelFile.h"

namespace engine {
namespace {

// Never deleted, so cached motions are not destroyed at process exit. The key holds the name as
// asked for: "" and the first animation's real name make two entries.
auto& cache = *new std::map<std::pair<std::string, std::string>, RefPtr<Motion>>;

Vec3 between(const Vec3& a, const Vec3& b, float t) { return a.lerp(b, t); }
Quaternion between(const Quaternion& a, const Quaternion& b, float t) { return a.slerp(b, t); }

const tinygltf::Animation* findAnimation(const tinygltf::Model& file, const std::string& name) {
    for (const tinygltf::Animation& animation : file.animations)
        if (name.empty() || animation.name == name) return &animation;
    return nullptr;
}

// Null for a damaged channel.
template <class Value>
std::unique_ptr<const Curve<Value>> readCurve(const tinygltf::Model& file, const tinygltf::AnimationSampler& sampler,
                                              std::vector<float> times, float duration) {
    constexpr int WIDTH = sizeof(Value) / sizeof(float);
    const std::vector<float> parts = gltf::floats(file, sampler.output, WIDTH);
    // Splines have two tangents round each value; straight lines between the values do.
    const size_t group = sampler.interpolation == "CUBICSPLINE" ? 3 : 1;
    if (times.empty() || parts.size() != times.size() * group * WIDTH || !std::is_sorted(times.begin(), times.end()))
        return nullptr;
    std::vector<Value> values(times.size());
    // For splines `group / 2` is 1 and skips the tangent in front: the value of key 2 of a Vec3
    // curve starts at float (2 * 3 + 1) * 3 = 21. Without tangents it is 0.
    for (size_t i = 0; i < values.size(); ++i) std::copy_n(&parts[(i * group + group / 2) * WIDTH], WIDTH, &values[i].x);
    if (duration > 0)
        for (float& time : times) time /= duration;
    return std::make_unique<const Curve<Value>>(std::move(times), std::move(values), sampler.interpolation == "STEP");
}

}  // namespace

template <class Value>
Value Curve<Value>::at(float t) const {
    // The first key later than `t`, so the two keys blended below differ in time and the division
    // never meets a zero. With keys 0, 0.5 and 1, `t` = 0.75 gives `next` = 2 and a blend of 0.5.
    const size_t next = size_t(std::upper_bound(_times.begin(), _times.end(), t) - _times.begin());
    if (next == 0) return _values.front();
    if (next == _times.size()) return _values.back();
    if (_steps) return _values[next - 1];
    return between(_values[next - 1], _values[next], (t - _times[next - 1]) / (_times[next] - _times[next - 1]));
}

template class Curve<Vec3>;
template class Curve<Quaternion>;

Motion* Motion::load(const std::string& path, const std::string& name) {
    const auto found = cache.find({path, name});
    if (found != cache.end()) return found->second;
    tinygltf::Model file;
    if (!gltf::read(path, file)) return nullptr;
    const tinygltf::Animation* animation = findAnimation(file, name);
    if (!animation) {
        logLine("%s: no motion \"%s\"", path.c_str(), name.c_str());
        return nullptr;
    }

    const auto motion = RefPtr<Motion>::adopt(new Motion);
    motion->_baseHeight = gltf::height(file);
    // Key times by sampler index. With samplers that end at 1.5 and 2 seconds the duration is 2,
    // and the first one's last key lands at 0.75.
    std::vector<std::vector<float>> times;
    for (const tinygltf::AnimationSampler& sampler : animation->samplers) {
        times.push_back(gltf::floats(file, sampler.input, 1));
        if (!times.back().empty()) motion->_duration = std::max(motion->_duration, times.back().back());
    }
    for (const tinygltf::AnimationChannel& channel : animation->channels) {
        if (channel.target_node < 0 || size_t(channel.target_node) >= file.nodes.size()) continue;
        if (channel.sampler < 0 || size_t(channel.sampler) >= animation->samplers.size()) continue;
        const tinygltf::AnimationSampler& sampler = animation->samplers[channel.sampler];
        const std::vector<float>& keys = times[channel.sampler];
        CurveSet& set = motion->_curves[gltf::nodeName(file, channel.target_node)];
        set.restTranslation = gltf::restPose(file, channel.target_node).translation;
        // `keys` is copied on the way in, so channels that share a sampler each scale the original
        // seconds. A damaged channel leaves a null curve.
        if (channel.target_path == "translation") set.translation = readCurve<Vec3>(file, sampler, keys, motion->_duration);
        if (channel.target_path == "rotation") set.rotation = readCurve<Quaternion>(file, sampler, keys, motion->_duration);
        if (channel.target_path == "scale") set.scale = readCurve<Vec3>(file, sampler, keys, motion->_duration);
    }
    return cache[{path, name}] = motion;
}

// A count of 1 is the cache's own reference. Whoever keeps a pointer from `load` past this call
// has to hold a RefPtr.
void Motion::dropUnused() {
    for (auto entry = cache.begin(); entry != cache.end();)
        entry = entry->second->referenceCount() == 1 ? cache.erase(entry) : std::next(entry);
}

const CurveSet* Motion::curves(const std::string& nodeName) const {
    const auto found = _curves.find(nodeName);
    return found == _curves.end() ? nullptr : &found->second;
}

std::vector<std::string> Motion::names() const {
    std::vector<std::string> result;
    for (const auto& [name, curves] : _curves) result.push_back(name);
    return result;
}

}  // namespace engine
