#pragma once

#include "engine/draw/BlendMode.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/SceneNode.h"

namespace engine {

class ShaderProgram;

// Shows a picture or a part of it. Always a sprite: without a picture it has size 0 and draws nothing.
class Sprite : public SceneNode {
public:
    static Sprite* create();
    static Sprite* create(const std::string& path);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithFrame(const std::string& frame);
    Sprite();
    ~Sprite() override;
    virtual bool initWithFile(const std::string& path);

    // The whole picture shows, and the content size is the picture's at once. A missing picture draws nothing and
    // keeps the size. The same path again costs a comparison.
    virtual void setTexture(const std::string& path);
    void setFrame(const std::string& frame);
    // Rectangle and size stay, except that a sprite without texture takes the whole. Null is allowed.
    virtual void setTexture(Texture* texture);
    Texture* getTexture() const { return _texture; }
    // The part to show: points, origin at the top left, y down. The content size follows.
    void setTextureRect(const Rect& rect);
    const Rect& getTextureRect() const { return _textureRect; }

    void setFlippedX(bool flipped) { _flippedX = flipped; }
    bool isFlippedX() const { return _flippedX; }
    void setFlippedY(bool flipped) { _flippedY = flipped; }
    bool isFlippedY() const { return _flippedY; }
    void setBlend(const BlendMode& blend) { _blend = blend; }
    const BlendMode& getBlend() const { return _blend; }
    // A state of the sprite's own for this program; null: the built-in one.
    void setProgram(ShaderProgram* program);
    void setShaderState(ShaderState* state);
    ShaderState* getShaderState() const { return _shaderState; }

    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;
    // The corners as they are drawn, for nodes that show a part of them.
    Quad quad() const;

protected:
    // The drawn rectangle, in node space; from then on it no longer follows the size.
    void setQuad(const Rect& rect);
    // The corners of any part: its place in node space, and what shows there in points of the picture, y down.
    Quad quad(const Rect& place, const Rect& part) const;
    void addQuads(Renderer* renderer, const Mat4& transform, const Quad* quads, size_t count) const;

private:
    RefPtr<Texture> _texture;
    std::string _path;
    Rect _textureRect;
    Rect _quad;
    BlendMode _blend = BlendMode::premultiplied;
    RefPtr<ShaderState> _shaderState;
    bool _flippedX = false, _flippedY = false;
    bool _ownQuad = false;
};

// Stretches a picture without its border.
class NineSliceSprite : public Sprite {
public:
    static NineSliceSprite* create();
    // The border is half as wide as the picture's shorter side.
    static NineSliceSprite* create(const std::string& path);

    // Points of the picture.
    void setInsets(float left, float top, float right, float bottom);
    // The same value as the content size. 0 is legal and draws nothing.
    void setPreferredSize(const Size& size) { setContentSize(size); }
    const Size& getPreferredSize() const { return getContentSize(); }
    using Sprite::setTexture;
    // Keeps a size that was set.
    void setTexture(const std::string& path) override;
    void setContentSize(const Size& size) override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    float _left = -1, _top = -1, _right = -1, _bottom = -1;
    bool _sizeSet = false;
};

}  // namespace engine
