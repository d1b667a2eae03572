#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"

namespace engine {

// A value over the time of a motion, which runs from 0 to 1. Outside the keys the end values hold.
template <class Value>
class Curve {
public:
    Curve(std::vector<float> times, std::vector<Value> values, bool steps)
        : _times(std::move(times)), _values(std::move(values)), _steps(steps) {}
    Value at(float t) const;
    float lastKey() const { return _times.back(); }

private:
    std::vector<float> _times;
    std::vector<Value> _values;
    bool _steps;
};

// What a motion does with one node. Each curve may be null.
struct CurveSet {
    std::unique_ptr<const Curve<Vec3>> translation;
    std::unique_ptr<const Curve<Quaternion>> rotation;
    std::unique_ptr<const Curve<Vec3>> scale;
    // Where the node rests in the motion's file.
    Vec3 restTranslation;
};

// The data of an animation. `MotionAction` plays it.
class Motion : public RefCounted {
public:
    // The animation of that name, or the file's first for "". Kept by path; null on failure.
    static Motion* load(const std::string& path, const std::string& name = "");
    // Drops what only the cache holds.
    static void dropUnused();

    // Seconds.
    float duration() const { return _duration; }
    // Of the body that it was made on; 0 when unknown.
    float baseHeight() const { return _baseHeight; }
    // Null without that node.
    const CurveSet* curves(const std::string& nodeName) const;
    // Of all nodes that move, sorted.
    std::vector<std::string> names() const;

private:
    Motion() = default;
    std::map<std::string, CurveSet> _curves;
    float _duration = 0, _baseHeight = 0;
};

}  // namespace engine
