#pragma once

#include <string>
#include <type_traits>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "engine/base/Variant.h"
#include "engine/layout/LayoutReader.h"

namespace engine {

class SceneNode;

// Makes the nodes of one class that layouts name, and knows the keys that may be written for them. One loader serves all
// nodes of its class, so it keeps nothing of a single node. Derive from the standard loader whose keys the class shares.
class NodeLoader : public RefCounted {
public:
    // An autoreleased node, or null to leave it out. `parent` (null for the root of a file) is only to look at: the
    // reader adds the node.
    virtual SceneNode* createNode(SceneNode* parent, LayoutReader* reader);

    // Sets what the file leaves out, right after `createNode`: `reader->isGiven(key)` tells. The name is the member's.
    virtual void setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader);
    // One key of the file, or false if this class does not know it. Overrides handle theirs and pass on the rest.
    virtual bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                             LayoutReader* reader);
    // A size, percentages resolved. `name` is "size", or "inner" for what a scroll view holds.
    virtual void onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name, const Size& size,
                                      LayoutReader* reader);
    // The size of a node for which the file gives none, asked after all keys are set: what the node has by then, else
    // `FITTING`, which is as wide as the room and as high as the children need, or 64 x 64 without children.
    static constexpr Size FITTING{-1, -1};
    virtual Size defaultSize(SceneNode* node) const;
    // The node in whose space the children lie.
    virtual SceneNode* holder(SceneNode* node) const;

    // "#rrggbb".
    static Color3B colorOf(const VariantValue& value);

    // The custom properties of the node whose `onNodeLoaded` is running.
    const VariantMap& customProperties() const { return _customProperties; }

private:
    friend class LayoutReader;
    VariantMap _customProperties;
};

// A loader whose nodes come from `make<T>()`, with the keys of `Base`. A class with `setAnimationManager` is a builder
// node: it gets a manager for timelines of its own.
template <class T, class Base = NodeLoader>
class LoaderFor : public Base {
public:
    SceneNode* createNode(SceneNode*, LayoutReader* reader) override {
        T* node = make<T>();
        if constexpr (hasTimelines<T>(0)) {
            if (node) node->setAnimationManager(reader->timelineManager());
        }
        return node;
    }

private:
    template <class U>
    static constexpr auto hasTimelines(int) -> decltype(std::declval<U>().setAnimationManager(nullptr), true) {
        return true;
    }
    template <class U>
    static constexpr bool hasTimelines(long) {
        return false;
    }
};

}  // namespace engine
