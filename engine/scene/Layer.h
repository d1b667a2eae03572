#pragma once

#include "engine/draw/BlendMode.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// A node of window size.
class Layer : public SceneNode {
public:
    static Layer* create();
    bool init() override;
};

// A rectangle of its size in one colour. The colour's alpha becomes the opacity.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(const Color4B& color);
    static ColorLayer* create(const Color4B& color, float width, float height);
    using Layer::init;
    virtual bool init(const Color4B& color);
    virtual bool init(const Color4B& color, float width, float height);

    void setBlend(const BlendMode& blend) { _blend = blend; }
    const BlendMode& getBlend() const { return _blend; }
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    BlendMode _blend = BlendMode::alpha;
};

}  // namespace engine
