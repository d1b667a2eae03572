/*
 * Gives layers the window's size at the time of `init`, and draws a colour layer as a single quad.
 */
#include "engine/scene/Layer.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/Engine.h"

namespace engine {

Layer* Layer::create() { return make<Layer>(); }

bool Layer::init() {
    if (!SceneNode::init()) return false;
    setContentSize(Engine::getInstance()->windowSize());
    return true;
}

ColorLayer* ColorLayer::create(const Color4B& color) { return make<ColorLayer>(color); }
ColorLayer* ColorLayer::create(const Color4B& color, float width, float height) { return make<ColorLayer>(color, width, height); }

bool ColorLayer::init(const Color4B& color) {
    const Size window = Engine::getInstance()->windowSize();
    return init(color, window.width, window.height);
}

bool ColorLayer::init(const Color4B& color, float width, float height) {
    if (!Layer::init()) return false;
    // The rectangle's own alpha must not fade its children.
    setCascadeOpacity(false);
    // Replaces the window size that `Layer::init` has just set.
    setContentSize({width, height});
    setColor(Color3B(color));
    setOpacity(color.a);
    return true;
}

void ColorLayer::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    // Includes what the parents pass down, so a faded-out parent can bring alpha to 0 and spare
    // the quad.
    const Color4B color(shownColor(), shownOpacity());
    if (color.a == 0) return;
    const auto [width, height] = getContentSize();
    const Quad quad{
        {{0, 0, 0}, color, {}}, {{width, 0, 0}, color, {}}, {{0, height, 0}, color, {}}, {{width, height, 0}, color, {}}};
    renderer->addQuads(&quad, 1, transform, nullptr, _blend, getGlobalZOrder());
}

}  // namespace engine
