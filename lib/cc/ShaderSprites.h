#pragma once

#include "engine/draw/Sprite.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/layout/StandardLoaders.h"
#include "lib/Names.h"

namespace talvek {

// A sprite that draws with a fragment shader of the game's. The shader is built anew when the game comes back to the
// foreground.
class ShaderSprite : public Sprite {
public:
    bool init() override;

protected:
    explicit ShaderSprite(const char* fragShaderFile);

private:
    void initProgram();
    const char* const _file;
};

// The picture's shape in the sprite's colour.
class SpriteSilhouette : public ShaderSprite {
public:
    static constexpr auto _fragShaderFile = "shader/silhouette.frag";
    SpriteSilhouette() : ShaderSprite(_fragShaderFile) {}
    static SpriteSilhouette* create() { return make<SpriteSilhouette>(); }
    static SpriteSilhouette* createWithTexture(Texture* texture);
};
using SpriteSilhouetteLoader = LoaderFor<SpriteSilhouette, SpriteLoader>;

// A picture that wanders inside the sprite and repeats. Layouts give its speed as "u" and "v", in pictures a second.
class SpriteUVScroll : public ShaderSprite, public NodeLoadedListener {
public:
    static constexpr auto _fragShaderFile = "shader/uvscroll.frag";
    SpriteUVScroll() : ShaderSprite(_fragShaderFile) {}
    static SpriteUVScroll* create() { return make<SpriteUVScroll>(); }
    static SpriteUVScroll* createWithTexture(Texture* texture);

    using Sprite::setTexture;
    void setTexture(Texture* texture) override;
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    Vec2 _uvOffset, _uvSpeed;
};
using SpriteUVScrollLoader = LoaderFor<SpriteUVScroll, SpriteLoader>;

}  // namespace talvek
