#include "lib/cc/LayoutNodes.h"

#include "engine/draw/ClipNode.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek {

namespace {
constexpr int FOLLOWS_EMITTER = 1;
}

void SpriteScaleFit::onEnter() {
    Sprite::onEnter();
    const Size size = getContentSize();
    if (!ASSERTED(size.width > 0.0f) || !ASSERTED(size.height > 0.0f)) return;
    Size target = getParent() ? getParent()->getContentSize() : Size();
    if (target.width == 0 || target.height == 0) target = Engine::getInstance()->windowSize();
    const float byWidth = target.width / size.width, byHeight = target.height / size.height;
    const float scale = _mode == Width ? byWidth : _mode == Height ? byHeight : std::max(byWidth, byHeight);
    if (scale != 1) setScale(scale, scale);
}

SceneNode* ClippingRectangleNodeLoader::createNode(SceneNode*, LayoutReader*) { return ClipNode::create(); }

void ClippingRectangleNodeLoader::onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name,
                                                       const Size& size, LayoutReader* reader) {
    NodeLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<ClipNode*>(node)->setClippingRegion({Vec2(), size});
}

void ParticleSystemRelative::onNodeLoaded(SceneNode*, NodeLoader*) { set("positionType", FOLLOWS_EMITTER); }

}  // namespace talvek
