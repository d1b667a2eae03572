/*
 * Draws a LayeredScene on a GL stage and judges it mainly by single pixels of the picture taken.
 * The fixture's show() builds, names and shows the scene; a test then changes it and calls
 * stage.shot(). Tests of settings write JSON into the downloads folder first, since the scene
 * picks up its settings as it enters. Expected points follow from the positions and sizes given to
 * the layers.
 */
#include "app/3d/LayeredScene.h"

#include <gtest/gtest.h>

#include "app/AppData.h"
#include "app/parameter/Graphics.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/model/Model.h"
#include "engine/scene/Layer.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"

namespace talvek::scene {

namespace {

struct LayeredSceneTest : testing::Test {
    ShippedAssets assets;
    GlStage stage;
    LayeredScene* scene = nullptr;

    void show() {
        scene = make<LayeredScene>();
        scene->activate3dLayer(40, 1000);
        // As the manager does it: after the scene was built.
        scene->setName("Shown");
        stage.show(scene);
    }
    // As if it had been downloaded.
    static void addFile(const std::string& path, const std::string& text) {
        FileUtils::write(FileUtils::writablePath() + "downloads/" + path, text.data(), text.size());
        // The downloads folder is searched first, so a file written here wins over a shipped one
        // of the same path. Call this before show(), or the scene enters without it.
        FileUtils::setSearchPaths({FileUtils::writablePath() + "downloads/", "assets/", ""});
    }
};

}  // namespace

TEST_F(LayeredSceneTest, TwoDimensionalPartsLieAboveTheStage) {
    show();
    scene->setBackgroundColor({0, 0, 255});
    scene->get3dLayer()->addChild(EffectSprite3D::create("3d/models/chara/ch001001/ch001001.c3b"));
    scene->getCamera()->setPosition3D({0, 60, 250});
    // The green strip covers x from 0 to 60: the point at x = 30 lies on it, the one at x = 310
    // shows the bare background.
    scene->addChild(ColorLayer::create(Color4B::GREEN, 60, 568));
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 30, 284), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 310, 20), Color4B(0, 0, 255));
    EXPECT_NE(GlStage::at(*picture, 160, 284), Color4B(0, 0, 255)) << "the fighter";
}

TEST_F(LayeredSceneTest, ACapturedPictureStaysWhileTheStageGoesOn) {
    show();
    scene->setBackgroundColor(Color3B::RED);
    // The red picture must be drawn before the texture is taken. If the texture followed the live
    // stage, the still would turn green with it.
    stage.shot();
    Texture* const captured = scene->getCapturedTexture();
    scene->setBackgroundColor(Color3B::GREEN);
    Sprite* const still = Sprite::createWithTexture(captured);
    // Shrunk to a quarter, the still leaves the corner at (10, 10) free to show the live
    // background.
    still->setScale(0.25f);
    still->setPosition(160, 284);
    scene->addChild(still);
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 160, 284), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 10, 10), Color4B::GREEN);
}

TEST_F(LayeredSceneTest, EconomyGraphicsHaveAQuarterOfThePixels) {
    show();
    EXPECT_EQ(scene->getFrameBufferTextureScale(), 1);
    appData().setEconomyGraphics(true);
    // A new scene is built, as the first one was made under the old setting. Half the width times
    // half the height gives a quarter of the pixels.
    show();
    EXPECT_EQ(scene->getFrameBufferTextureScale(), 0.5f);
    appData().setEconomyGraphics(false);
}

TEST_F(LayeredSceneTest, ASceneGetsTheSettingsOfItsNameEachTimeItEnters) {
    addFile("3d/sceneconfig/Shown.bin", R"({"outline": {"width": 0.5}})");
    addFile("3d/sceneconfig/Default.bin", R"({"outline": {"width": 0.25}})");
    show();
    // A reference, not a copy: the later checks read whatever the latest scene to enter has put
    // there.
    const float& width = parameter::Graphics::getInstance()->outline.width;
    EXPECT_EQ(width, 0.5f);
    // This scene has neither a name nor a 3D layer, so it gets the values of Default.
    stage.engine->push(make<LayeredScene>());
    stage.frame();
    EXPECT_EQ(width, 0.25f) << "a flat scene too";
    stage.engine->pop();
    stage.frame();
    EXPECT_EQ(width, 0.5f);
}

TEST_F(LayeredSceneTest, TheGlowLiesWhereTheLightIs) {
    addFile("3d/sceneconfig/Shown.ban", R"({"bloom": {"blurSize": 0.01, "intensity": 2, "threshold": [0.5, 0.5, 0.5]}})");
    show();
    ColorLayer* const light = ColorLayer::create(Color4B::WHITE, 40, 40);
    // The light covers x 140 to 180 and y 470 to 510, so y = 513 is three above its edge. Its
    // centre, y = 490, mirrored in a height of 568 gives 78.
    light->setPosition(140, 470);
    scene->getBackgroundLayer()->addChild(light);
    const auto picture = stage.shot();
    EXPECT_GT(GlStage::at(*picture, 160, 513).r, 30) << "just above it";
    EXPECT_EQ(GlStage::at(*picture, 60, 513), Color4B::BLACK) << "beside it";
    EXPECT_EQ(GlStage::at(*picture, 160, 78), Color4B::BLACK) << "its mirror image";
}

TEST_F(LayeredSceneTest, ABackgroundModelBringsItsFogAndCanBeTakenAway) {
    const std::string model = "3d/models/bg/bg_produce1_01/bg_produce1_training";
    addFile(model + ".bin", R"({"fog": {"start": 0, "end": 1, "power": 1, "color": [1, 0, 1]}})");
    show();
    scene->setBackgroundModel(model + ".c3b");
    ASSERT_TRUE(scene->getBackgroundModel());
    scene->getCamera()->setPosition3D({0, 200, 900});
    const Color4B ground = GlStage::at(*stage.shot(), 160, 60);
    // The fog colour has full red and no green, so fogged ground must be far redder than green.
    EXPECT_GT(ground.r, ground.g + 200);
    scene->setBackgroundModel("");
    EXPECT_FALSE(scene->getBackgroundModel());
    EXPECT_EQ(GlStage::at(*stage.shot(), 160, 60), Color4B::BLACK);
}

}  // namespace talvek::scene
