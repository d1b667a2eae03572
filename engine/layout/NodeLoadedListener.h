#pragma once

namespace engine {

class NodeLoader;
class SceneNode;

// A node that wants to know when its layout is complete.
class NodeLoadedListener {
public:
    // Members, their places and the timelines are final, and inner parts have heard it already; there is no scene yet.
    // `loader->customProperties()` are those of this node.
    virtual void onNodeLoaded(SceneNode* node, NodeLoader* loader) = 0;

protected:
    ~NodeLoadedListener() = default;
};

}  // namespace engine
