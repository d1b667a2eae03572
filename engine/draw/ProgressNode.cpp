/*
 * Cuts a sprite's quad into a fan of triangles round its middle, covering the part that a clock
 * hand has swept. The sprite supplies corners, texture, blend and shader state on each draw, so
 * its changes show without a further call; only its size is copied in init.
 */
#include "engine/draw/ProgressNode.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

namespace {

// Between the corners of a quad, by fractions from the lower left.
QuadVertex between(const Quad& quad, float x, float y) {
    // Reads just two opposite corners and one colour, so draw has to tint only the lower left one.
    const Vec2 &low = quad.lowerLeft.texCoord, &high = quad.upperRight.texCoord;
    const Vec3 &from = quad.lowerLeft.position, &to = quad.upperRight.position;
    return {{from.x + (to.x - from.x) * x, from.y + (to.y - from.y) * y, 0},
            quad.lowerLeft.color,
            {low.x + (high.x - low.x) * x, low.y + (high.y - low.y) * y}};
}

// Where the hand of a clock leaves the square with sides 0 to 1. A turn is 1.
Vec2 rim(float turn) {
    const float x = std::sin(turn * 2 * PI), y = std::cos(turn * 2 * PI);
    // Stretches the direction until its longer part is half a side: turn 0.125 gives (1, 1). The
    // longer part is at least 0.7, so the division holds.
    const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    return {0.5f + x * reach, 0.5f + y * reach};
}

}  // namespace

ProgressNode* ProgressNode::create(Sprite* sprite) { return make<ProgressNode>(sprite); }

bool ProgressNode::init(Sprite* sprite) {
    if (!sprite || !SceneNode::init()) return false;
    _sprite = sprite;
    setAnchor({0.5f, 0.5f});
    setCascadeOpacity(false);
    setContentSize(sprite->getContentSize());
    return true;
}

void ProgressNode::setPercentage(float percentage) { _percentage = std::clamp(percentage, 0.f, 100.f); }

void ProgressNode::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const float end = _percentage / 100;
    if (!_sprite->getTexture() || end <= 0) return;
    Quad quad = _sprite->quad();
    // Both the sprite's look and the node's own count.
    const Color3B tint = shownColor();
    Color4B& color = quad.lowerLeft.color;
    color = {uint8_t(color.r * tint.r / 255), uint8_t(color.g * tint.g / 255), uint8_t(color.b * tint.b / 255),
             uint8_t(color.a * shownOpacity() / 255)};
    if (!color.a) return;

    std::vector<QuadVertex> corners;
    float from = 0;
    // Stops at the corners keep the outer edges on the border. At 30 percent the pieces are 0 to
    // 0.125 and 0.125 to 0.3.
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
        const float to = std::min(corner, end);
        const Vec2 a = rim(from), b = rim(to);
        corners.push_back(between(quad, 0.5f, 0.5f));
        corners.push_back(between(quad, a.x, a.y));
        corners.push_back(between(quad, b.x, b.y));
        if (end <= corner) break;
        from = corner;
    }
    renderer->addTriangles(corners.data(), corners.size(), transform, _sprite->getTexture(), _sprite->getBlend(),
                           getGlobalZOrder(), _sprite->getShaderState());
}

}  // namespace engine
