#pragma once

#include "engine/draw/ParticleNode.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/layout/StandardLoaders.h"
#include "lib/Names.h"

namespace talvek {

// A sprite that scales itself to its parent on entering: to its width, to its height, or to cover it.
class SpriteScaleFit : public Sprite {
public:
    enum Mode { Width, Height, Cover };
    void setMode(Mode mode) { _mode = mode; }
    void onEnter() override;

private:
    Mode _mode = Width;
};

template <SpriteScaleFit::Mode MODE>
class SpriteScaleFitLoaderFor : public SpriteLoader {
public:
    SceneNode* createNode(SceneNode*, LayoutReader*) override {
        auto* const sprite = make<SpriteScaleFit>();
        if (sprite) sprite->setMode(MODE);
        return sprite;
    }
};
using SpriteScaleFitLoaderW = SpriteScaleFitLoaderFor<SpriteScaleFit::Width>;
using SpriteScaleFitLoaderH = SpriteScaleFitLoaderFor<SpriteScaleFit::Height>;
using SpriteScaleFitLoader = SpriteScaleFitLoaderFor<SpriteScaleFit::Cover>;

// A clip node whose region is its size.
class ClippingRectangleNodeLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    void onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name, const Size& size,
                              LayoutReader* reader) override;
};

// Particles that follow their emitter, whatever the layout says.
class ParticleSystemRelative : public ParticleNode, public NodeLoadedListener {
public:
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};
using ParticleSystemRelativeLoader = LoaderFor<ParticleSystemRelative, ParticleLoader>;

}  // namespace talvek
