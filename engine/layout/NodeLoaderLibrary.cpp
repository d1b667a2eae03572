/*
 * Maps the class names of layouts to shared loaders. The constructor fills in the standard ones,
 * and the game may add or remove names later. The plain builder is kept beside the table, not in
 * it, so its name stays free for a loader of the game.
 */
#include "engine/layout/NodeLoaderLibrary.h"

#include "engine/layout/LayoutNode.h"
#include "engine/layout/StandardLoaders.h"
#include "engine/scene/Layer.h"

namespace engine {
namespace {

constexpr auto BUILDER_CLASS = "BuilderNode";

class ColorLayerLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode*, LayoutReader*) override { return ColorLayer::create(Color4B::BLACK); }
};

template <class Loader>
RefPtr<NodeLoader> loader() {
    return RefPtr<NodeLoader>::adopt(new Loader);
}

}  // namespace

NodeLoaderLibrary* NodeLoaderLibrary::shared() {
    // Never deleted, so the loaders remain usable while other static objects are destroyed.
    static NodeLoaderLibrary* const instance = new NodeLoaderLibrary;
    return instance;
}

NodeLoaderLibrary::NodeLoaderLibrary() : _plainBuilder(loader<LoaderFor<LayoutNode>>()) {
    add("Node", loader<NodeLoader>());
    add("Layer", loader<LoaderFor<Layer>>());
    add("ColorLayer", loader<ColorLayerLoader>());
    add("Sprite", loader<SpriteLoader>());
    add("NineSliceSprite", loader<NineSliceLoader>());
    add("Label", loader<LabelLoader>());
    add("ControlButton", loader<ControlButtonLoader>());
    add("ScrollView", loader<ScrollViewLoader>());
    add("ParticleNode", loader<ParticleLoader>());
}

void NodeLoaderLibrary::add(const std::string& className, NodeLoader* loader) {
    // `emplace` leaves an existing entry alone, so replacing a standard loader takes `remove`
    // first. Null is ignored.
    if (loader) _loaders.emplace(className, loader);
}

void NodeLoaderLibrary::remove(const std::string& className) { _loaders.erase(className); }

NodeLoader* NodeLoaderLibrary::find(const std::string& className) const {
    const auto found = _loaders.find(className);
    if (found != _loaders.end()) return found->second;
    // Reached also after a game's loader of this name was removed, which brings the plain one
    // back.
    return className == BUILDER_CLASS ? _plainBuilder.get() : nullptr;
}

}  // namespace engine
