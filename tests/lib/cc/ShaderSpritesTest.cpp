/*
 * Draws sprites that have shaders of their own and reads single points back from the picture. One
 * test looks at colour and repetition before and after the return to the foreground, the other
 * builds a scrolling sprite from layout data and lets time move its texture.
 */
#include "lib/cc/ShaderSprites.h"

#include <gtest/gtest.h>

#include <cstring>

#include "app/parts/NodeLoaders.h"
#include "engine/host/Application.h"
#include "lib/cc/BuilderNode.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"

using namespace talvek;

namespace {

class ShaderSpritesTest : public testing::Test {
protected:
    template <class T>
    T* show(T* sprite, float x) {
        sprite->setPosition(x, 284);
        stage.scene()->addChild(sprite);
        return sprite;
    }
    // Stands before the stage, so it is built first and destroyed last.
    const ShippedAssets assets;
    GlStage stage;
};

TEST_F(ShaderSpritesTest, DrawWithTheirOwnShadersAlsoAfterAReturn) {
    show(SpriteSilhouette::createWithTexture(GlStage::quarters(200)), 80)->setColor({255, 128, 0});
    SpriteUVScroll* const scrolling = show(SpriteUVScroll::createWithTexture(GlStage::quarters(200)), 220);
    scrolling->setScale(1, 2);
    for (int i = 0; i < 2; ++i) {
        const auto picture = stage.shot();
        for (const float x : {40.f, 120.f}) EXPECT_EQ(GlStage::at(*picture, x, 320), Color4B(255, 128, 0));
        // Twice as high, the picture shows twice.
        for (const float y : {355.f, 255.f}) {
            EXPECT_EQ(GlStage::at(*picture, 200, y), Color4B::RED);
            EXPECT_EQ(GlStage::at(*picture, 240, y - 40), Color4B::WHITE);
        }
        // The second round draws after this event, with the same sprites.
        stage.dispatcher->dispatchAlways(Application::CAME_TO_FOREGROUND);
    }
}

TEST_F(ShaderSpritesTest, LayoutsSetThePictureInMotion) {
    // The loaders must be registered before the layout is read, or its class name would be
    // unknown.
    register_node_loader();
    constexpr auto TEXT = R"({"nodes": {"_sea": {"class": "SpriteUVScroll", "custom": {"u": 0.5}}}})";
    BuilderNode* const layout = BuilderNode::createFromData(std::make_shared<ByteBuffer>(TEXT, std::strlen(TEXT)), "test");
    auto* const sea = layout->getVariableAs<SpriteUVScroll*>("_sea");
    ASSERT_TRUE(sea);
    sea->setTexture(GlStage::quarters(200));
    stage.scene()->addChild(layout);
    sea->setWorldPosition({160, 284});
    stage.frame(0);
    EXPECT_EQ(GlStage::at(*stage.shot(), 140, 300), Color4B::RED);
    // At 0.5 a second, one second shifts the picture by half its width, and green stands where red
    // was.
    EXPECT_EQ(GlStage::at(*stage.shot("", 1), 140, 300), Color4B::GREEN);
    // Round once more, beyond the picture's edge.
    stage.frame(1);
    // Three seconds make a shift of 1.5, which looks the same as 0.5.
    EXPECT_EQ(GlStage::at(*stage.shot("", 1), 140, 300), Color4B::GREEN);
}

}  // namespace
