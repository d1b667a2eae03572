#pragma once

#include <string>
#include <unordered_map>

#include "engine/layout/NodeLoader.h"

namespace engine {

// The loaders of all classes that layouts may name. It begins with the standard ones: "Node", "Layer", "ColorLayer",
// "Sprite", "NineSliceSprite", "Label", "ControlButton", "ScrollView", "ParticleNode". "BuilderNode" is a plain
// `LayoutNode` until a loader of that name is added.
class NodeLoaderLibrary {
public:
    static NodeLoaderLibrary* shared();

    // The first loader of a name stays. One loader may have several names.
    void add(const std::string& className, NodeLoader* loader);
    void remove(const std::string& className);
    // Null for an unknown class.
    NodeLoader* find(const std::string& className) const;

private:
    NodeLoaderLibrary();
    std::unordered_map<std::string, RefPtr<NodeLoader>> _loaders;
    RefPtr<NodeLoader> _plainBuilder;
};

}  // namespace engine
