#pragma once

#include <string>
#include <vector>

#include "engine/draw/Primitive.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

// A picture that lies on the ground: a shadow. Its size counts from the middle, so it is twice as wide.
class DrawBoard : public SceneNode {
public:
    // Null without the picture.
    static DrawBoard* createWithFile(const std::string& imagePath, const Size& size);
    static DrawBoard* createWithTexture(Texture* texture, const Size& size);
    virtual bool initWithFile(const std::string& imagePath, const Size& size);
    virtual bool initWithTexture(Texture* texture, const Size& size);
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    RefPtr<Texture> _texture;
    RefPtr<Primitive> _primitive;
    RefPtr<ShaderState> _state;
};

// Lines on the ground, around the origin.
class DrawGrid : public SceneNode {
public:
    static DrawGrid* create(unsigned lines, float size, const Color4B& color);
    using SceneNode::init;
    virtual bool init(unsigned lines, float size, const Color4B& color);
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    RefPtr<Primitive> _primitive;
};

// A green ball of wire.
class DrawSphere : public SceneNode {
public:
    static DrawSphere* create(unsigned segments, float radius);
    using SceneNode::init;
    virtual bool init(unsigned segments, float radius);
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    RefPtr<Primitive> _rings, _meridians;
};

}  // namespace talvek
