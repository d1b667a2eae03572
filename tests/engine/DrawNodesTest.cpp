#include <gtest/gtest.h>

#include "engine/draw/DrawNode.h"
#include "engine/draw/ProgressNode.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/GlStage.h"

using namespace engine;

TEST(Drawing, ASpriteShowsItsPictureUprightAtItsPlace) {
    GlStage stage;
    Sprite* sprite = Sprite::createWithTexture(GlStage::quarters(80));
    sprite->setPosition(100, 200);
    stage.scene()->addChild(sprite);
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 90, 210), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 110, 210), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 90, 190), Color4B(0, 0, 255));
    EXPECT_EQ(GlStage::at(*picture, 110, 190), Color4B::WHITE);
    EXPECT_EQ(GlStage::at(*picture, 121, 190), Color4B::BLACK);
}
