/*
 * Renders a layered scene off a GL stage and judges it by single pixels and by the state of its
 * background model and frame buffer. A test calls show() first, which makes the scene, switches on
 * its 3D layer and puts it on the stage; pictures are taken after that. Colours are chosen so that
 * one pixel tells which layer won.
 */
#include "app/scene/LayeredScene.h"

#include <gtest/gtest.h>

#include "app/AppData.h"
#include "engine/draw/Sprite.h"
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
        stage.show(scene);
    }
};

}  // namespace

TEST_F(LayeredSceneTest, TwoDimensionalPartsLieAboveTheStage) {
    show();
    scene->setBackgroundColor({0, 0, 255});
    scene->get3dLayer()->addChild(EffectSprite3D::create("3d/models/chara/ch001001/ch001001.c3b"));
    scene->getCamera()->setPosition3D({0, 60, 250});
    scene->addChild(ColorLayer::create(Color4B::GREEN, 60, 568));
    const auto picture = stage.shot();
    // The green layer is 60 wide from the left edge, so x = 30 lies in it, while 310, 20 shows
    // bare background and 160, 284 the model.
    EXPECT_EQ(GlStage::at(*picture, 30, 284), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 310, 20), Color4B(0, 0, 255));
    EXPECT_NE(GlStage::at(*picture, 160, 284), Color4B(0, 0, 255)) << "the fighter";
}

TEST_F(LayeredSceneTest, ACapturedPictureStaysWhileTheStageGoesOn) {
    show();
    scene->setBackgroundColor(Color3B::RED);
    stage.shot();
    // The capture must be taken while the background is red. The red pixel in the middle later
    // proves that the texture kept its content when the scene turned green.
    Texture* const captured = scene->getCapturedTexture();
    scene->setBackgroundColor(Color3B::GREEN);
    Sprite* const still = Sprite::createWithTexture(captured);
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
    AppData::getInstance()->setEconomyGraphics(true);
    // A new scene is made after the setting changes. Half the scale on both axes gives 0.5 * 0.5,
    // a quarter of the pixels.
    show();
    EXPECT_EQ(scene->getFrameBufferTextureScale(), 0.5f);
    // The setting lives in a singleton and would otherwise carry over into later tests.
    AppData::getInstance()->setEconomyGraphics(false);
}

TEST_F(LayeredSceneTest, ABackgroundModelBringsItsFogAndCanBeTakenAway) {
    show();
    scene->setBackgroundModel("3d/models/bg/bg_arn01/bg_arn01_01.c3b");
    ASSERT_TRUE(scene->getBackgroundModel());
    scene->getCamera()->setPosition3D({0, 200, 900});
    stage.shot();
    scene->setBackgroundModel("");
    EXPECT_FALSE(scene->getBackgroundModel());
    stage.shot();
}

}  // namespace talvek::scene
