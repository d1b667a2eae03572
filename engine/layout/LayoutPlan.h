#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Math.h"
#include "engine/base/Variant.h"
#include "engine/layout/LayoutText.h"

namespace engine {

// The compiled form of a layout file, shared by all trees that are made from it: names spread out, bases merged, values
// ready to use. Nodes have numbers, each before its children, in file order.

// "50%+8": a part of the room plus points.
struct LayoutCoordinate {
    float points = 0;
    float part = 0;
    float in(float room) const { return points + part * room; }
};

struct LayoutPoint {
    LayoutCoordinate x, y;
    Vec2 in(const Size& room) const { return {x.in(room.width), y.in(room.height)}; }
    bool isRelative() const { return x.part != 0 || y.part != 0; }
};

enum class TimelineProperty { At, Move, Scale, Rotation, Opacity, Color, Visible, Image };

// What happens to one property of one node.
struct TimelineTrack {
    enum Ease { Linear, In, Out, InOut, Hold };
    struct Key {
        float time = 0;
        // Of the way to this key.
        Ease ease = Linear;
        // A place: points and parts of x, then of y.
        std::array<float, 4> values{};
        std::string image;
    };
    TimelineProperty property = TimelineProperty::At;
    std::string name;
    // The nodes of that name, of which one belongs to the timeline's owner. Empty: the builder node itself.
    std::vector<int> nodes;
    std::vector<Key> keys;
    LayoutLine line;
};

struct Timeline {
    struct Call {
        float time;
        std::string function;
    };
    std::string name;
    float length = 0;
    // The number of the timeline that follows, or -1.
    int next = -1;
    std::vector<TimelineTrack> tracks;
    // In order of time.
    std::vector<Call> calls;
};

struct NodePlan {
    struct Property {
        std::string key;
        VariantValue value;
        LayoutLine line;
    };
    std::string name;
    // Into `LayoutPlan::classes`; -1 for a nested layout.
    int classNumber = -1;
    std::string file;
    int number = 0;
    // The first number after the last one below this node.
    int end = 0;
    LayoutLine line;

    bool hasPlace = false, hasSize = false, hasInner = false, hasAnchor = false;
    LayoutPoint place, size, inner;
    Vec2 anchor;
    std::vector<Property> properties;
    std::vector<std::pair<std::string, VariantValue>> custom;
    std::vector<NodePlan> children;
    std::vector<Timeline> timelines;
};

struct LayoutPlan {
    struct Class {
        std::string name;
        LayoutLine line;
    };
    NodePlan root;
    std::vector<Class> classes;

    // `load` gives the bytes of a base, or null, and makes its path whole. Null for a file that is no layout.
    using Load = std::function<std::shared_ptr<ByteBuffer>(std::string& path)>;
    static std::shared_ptr<const LayoutPlan> compile(const ByteBuffer& bytes, const std::string& path, const Load& load,
                                                     const LayoutText::Tell& tell);
};

}  // namespace engine
