#include "third/BISHAMON/Bishamon.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "engine/draw/Sprite.h"
#include "engine/host/Application.h"
#include "engine/kit/Kit.h"
#include "lib/MovieSprite.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"
#include "third/BISHAMON/BishamonDrawNode.h"

using namespace talvek;

namespace {

constexpr auto EFFECT = "s.bmb";

class BishamonTest : public testing::Test {
protected:
    void SetUp() override { bishamon->init(); }
    void TearDown() override {
        stage.engine->setFrameInterval(1 / 60.f);
        bishamon->frameScale = 0.5f;
    }
    int users(const std::string& file) const {
        const auto found = bishamon->data().find(file);
        return found == bishamon->data().end() ? 0 : found->second.users;
    }
    BishamonDrawNode* show(BishamonDrawNode* node) {
        node->finishedCallback = [this](BishamonDrawNode*) { ++ended; };
        node->setPosition(160, 284);
        stage.scene()->addChild(node);
        return node;
    }

    const ShippedAssets assets;
    GlStage stage;
    Bishamon* const bishamon = Bishamon::getInstance();
    int ended = 0;
};

TEST_F(BishamonTest, FilesAreSharedForAsLongAsTheyAreNeeded) {
    auto loader = bishamon->preload(EFFECT);
    EXPECT_EQ(users("glow.png"), 1);
    show(BishamonDrawNode::createOneShot(EFFECT));
    show(BishamonDrawNode::createLoop(std::string("3d/bishamon/bmsln/") + EFFECT));
    EXPECT_EQ(users(EFFECT), 3);
    EXPECT_EQ(bishamon->textures().at("glow").users, 2);
    stage.scene()->removeAllChildren();
    stage.frame();
    EXPECT_EQ(users(EFFECT), 1);
    EXPECT_TRUE(bishamon->textures().empty());
    loader = nullptr;
    EXPECT_TRUE(bishamon->data().empty());
}

TEST_F(BishamonTest, EffectsLastAsLongAtAnyFrameRate) {
    for (const int rate : {30, 60}) {
        stage.engine->setFrameInterval(1.f / rate);
        bishamon->frameScale = 30.f / rate;
        ended = 0;
        show(BishamonDrawNode::createOneShot(EFFECT));
        stage.frames(rate * 3 / 2 - 1, 1.f / rate);
        EXPECT_EQ(ended, 0) << rate;
        stage.frames(2, 1.f / rate);
        EXPECT_EQ(ended, 1) << rate;
    }
    show(BishamonDrawNode::createOneShot("missing.bmb"));
    stage.frame();
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST_F(BishamonTest, ALoopEndsAfterItsLifeTimeAndFades) {
    BishamonDrawNode* const node = show(BishamonDrawNode::createLoop(EFFECT));
    stage.frames(50);
    EXPECT_EQ(ended, 0);
    node->setLifeTime(2, 0.5f);
    stage.frames(20);
    EXPECT_EQ(node->getOpacity(), 255);
    stage.frames(4);
    EXPECT_GT(node->getOpacity(), 50);
    EXPECT_LT(node->getOpacity(), 200);
    stage.frames(4);
    EXPECT_EQ(ended, 1);
}

TEST_F(BishamonTest, FollowsANodeAndStaysWhenThatIsGone) {
    const RefPtr<SceneNode> leader = SceneNode::create();
    leader->setPosition(50, 100);
    stage.scene()->addChild(leader);
    BishamonDrawNode* const node = show(BishamonDrawNode::createLoop(EFFECT));
    node->setPosition(10, 0);
    node->attachToNode(leader, true);
    stage.frame();
    EXPECT_GT(GlStage::at(*stage.shot(), 60, 100).r, 100);
    leader->removeFromParent();
    stage.frame();
    EXPECT_GT(GlStage::at(*stage.shot(), 60, 100).r, 100);

    // Placed once.
    leader->setScale(2);
    node->setPosition(10, 0);
    node->attachToNode(leader, false);
    EXPECT_EQ(node->getPosition(), Vec2(60, 100));
    EXPECT_EQ(node->getScaleX(), 2);
}

// Between other pictures: each must look as if the others were not there.
TEST_F(BishamonTest, DrawsBesideSpritesAndMoviesAlsoAfterALostContext) {
    MovieSprite* const movie = MovieSprite::create("movie/splash.usm", false, 1);
    movie->setContentSize({200, 355});
    stage.scene()->addChild(movie);
    BishamonDrawNode* const below = show(BishamonDrawNode::createLoop(EFFECT));
    below->setForce2DQueue();
    below->setColor({255, 128, 0});
    below->setScale(3);
    Sprite* const sprite = Sprite::createWithTexture(GlStage::quarters(80));
    sprite->setPosition(160, 150);
    stage.scene()->addChild(sprite);
    stage.frame();
    kit::advance(0.1f);
    const auto check = [&] {
        const auto picture = stage.shot();
        EXPECT_GT(GlStage::at(*picture, 160, 284).r, 200);
        EXPECT_GT(GlStage::at(*picture, 80, 200).b, 150) << "the movie's sky";
        EXPECT_EQ(GlStage::at(*picture, 150, 160), Color4B::RED);
        EXPECT_EQ(GlStage::at(*picture, 170, 140), Color4B::WHITE);
    };
    check();
    const GLuint lost = bishamon->textures().at("glow").glName;
    stage.dispatcher->dispatchAlways(Application::RENDERER_RECREATED);
    EXPECT_NE(bishamon->textures().at("glow").glName, lost);
    // The context was lost in play only.
    glDeleteTextures(1, &lost);
    check();
    EXPECT_EQ(bishamon->textures().at("glow").users, 1);
}

}  // namespace
