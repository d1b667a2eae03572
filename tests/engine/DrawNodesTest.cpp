#include <gtest/gtest.h>

#include "engine/draw/DrawNode.h"
#include "engine/draw/ProgressNode.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

// Four quarters: red, green above blue, white.
Texture* quarters(int side) {
    Image image;
    image.initWithPixels(nullptr, side, side, PixelFormat::RGBA8888);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const bool right = x >= side / 2, low = y >= side / 2;
            const Color4B color = low ? right ? Color4B::WHITE : Color4B(0, 0, 255) : right ? Color4B::GREEN : Color4B::RED;
            uint8_t* pixel = image.pixels() + (size_t(y) * side + x) * 4;
            pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b, pixel[3] = 255;
        }
    }
    return Texture::create(image);
}

}  // namespace

TEST(Drawing, ASpriteShowsItsPictureUprightAtItsPlace) {
    GlStage stage;
    Sprite* sprite = Sprite::createWithTexture(quarters(80));
    sprite->setPosition(100, 200);
    stage.scene()->addChild(sprite);
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 90, 210), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 110, 210), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 90, 190), Color4B(0, 0, 255));
    EXPECT_EQ(GlStage::at(*picture, 110, 190), Color4B::WHITE);
    EXPECT_EQ(GlStage::at(*picture, 121, 190), Color4B::BLACK);
}
