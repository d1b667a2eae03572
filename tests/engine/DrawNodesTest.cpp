/*
 * Checks what each kind of drawing node puts on the screen, by reading pixels at places where
 * right and wrong results differ in colour. It covers sprites, nine-slice sprites, progress rings,
 * shapes, clips and particles, along with the way the view fits a design area into its frame.
 * Places are in points with y upwards, and the frame is 640 x 1136 pixels for the usual 320 x 568
 * points. The view is shared, so the tests that change its design size set the usual one again at
 * their end.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/ParticleNode.h"
#include "engine/draw/ProgressNode.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Layer.h"
#include "tests/engine/GlStage.h"

using namespace engine;

// An 80 pixel picture covers 40 points, here x from 80 to 120 and y from 180 to 220. One sample in
// each quarter shows that nothing is flipped, and x 121 lies just beyond the edge.
TEST(DrawNodes, ASpriteShowsItsPictureUprightAtItsPlace) {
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

TEST(DrawNodes, ANineSliceSpriteStretchesOnlyItsMiddle) {
    GlStage stage;
    NineSliceSprite* sprite = NineSliceSprite::create();
    sprite->Sprite::setTexture(GlStage::quarters(40));
    sprite->setInsets(9, 9, 9, 9);
    sprite->setPreferredSize({200, 100});
    sprite->setPosition(160, 300);
    stage.scene()->addChild(sprite);
    auto picture = stage.shot();
    // The corners keep their size; between them the two colours of the middle are stretched evenly.
    EXPECT_EQ(GlStage::at(*picture, 65, 345), Color4B::RED);
    // The sprite reaches from (60, 250) to (260, 350), so this is 5 points inside its lower right
    // corner.
    EXPECT_EQ(GlStage::at(*picture, 255, 255), Color4B::WHITE);
    EXPECT_EQ(GlStage::at(*picture, 110, 320), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 210, 320), Color4B::GREEN);

    // Without any height there is nothing to draw, and the fixed corners must not stick out of the
    // empty area.
    sprite->setContentSize({10, 0});
    picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 160, 300), Color4B::BLACK);
    // Smaller than the corners together, which now have to shrink. All four quarters must still be
    // in their places instead of overlapping.
    sprite->setContentSize({10, 10});
    picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 157, 303), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 163, 297), Color4B::WHITE);
}

TEST(DrawNodes, RoundCornersStayRoundInASpriteTooSmallForThem) {
    // A disc.
    constexpr int SIDE = 40;
    Image disc;
    disc.initWithPixels(nullptr, SIDE, SIDE, PixelFormat::RGBA8888);
    for (int i = 0; i < SIDE * SIDE; ++i) {
        // Measured from the middle of each pixel, hence the 0.5; the values run from -19.5 to
        // 19.5, which makes the disc symmetrical. Pixels outside it stay transparent.
        const Vec2 place(i % SIDE - SIDE / 2 + 0.5f, i / SIDE - SIDE / 2 + 0.5f);
        if (place.length() < SIDE / 2) std::fill_n(disc.pixels() + i * 4, 4, 255);
    }
    GlStage stage;
    // The rounding must also hold for a sprite without insets of its own.
    for (const bool hasInsets : {true, false}) {
        NineSliceSprite* sprite = NineSliceSprite::create();
        sprite->Sprite::setTexture(Texture::create(disc));
        if (hasInsets) sprite->setInsets(9, 9, 9, 9);
        sprite->setPreferredSize({60, 10});
        sprite->setAnchor({0, 0});
        stage.scene()->addChild(sprite);
        const auto picture = stage.shot();
        // At a height of 10 the ends should be half discs of radius 5 about (5, 5). The point
        // (0.5, 0.5) is 6.4 away from there and stays black, while (4.5, 0.5) is 4.5 away and is
        // white. In a disc merely pressed to 60 x 10 the second point would be outside: (25.5 /
        // 30)² + (4.5 / 5)² = 1.53, which is more than 1.
        EXPECT_EQ(GlStage::at(*picture, 0.5f, 0.5f), Color4B::BLACK);
        // Within half a disc, but not within one that is only pressed flat.
        EXPECT_EQ(GlStage::at(*picture, 4.5f, 0.5f), Color4B::WHITE) << hasInsets;
        EXPECT_EQ(GlStage::at(*picture, 30, 0.5f), Color4B::WHITE);
        sprite->removeFromParent();
    }
}

TEST(DrawNodes, ProgressRunsClockwiseFromTheTop) {
    GlStage stage;
    ProgressNode* progress = ProgressNode::create(Sprite::createWithTexture(GlStage::quarters(80)));
    progress->setPosition(100, 100);
    stage.scene()->addChild(progress);
    // The four samples lie about 8, 42, 67 and 92 percent of the way round, clockwise from the
    // top. So 30 shows the first alone, 55 two and 80 three. A value of 400 must act like 100 and
    // not wrap around.
    const struct {
        float percentage;
        bool topRight, lowRight, lowLeft, topLeft;
    } cases[] = {{0, 0, 0, 0, 0}, {30, 1, 0, 0, 0}, {55, 1, 1, 0, 0}, {80, 1, 1, 1, 0}, {400, 1, 1, 1, 1}};
    for (const auto& each : cases) {
        progress->setPercentage(each.percentage);
        const auto picture = stage.shot();
        const auto shows = [&](float x, float y) { return GlStage::at(*picture, x, y) != Color4B::BLACK; };
        EXPECT_EQ(shows(108, 115), each.topRight) << each.percentage;
        EXPECT_EQ(shows(108, 85), each.lowRight) << each.percentage;
        EXPECT_EQ(shows(85, 92), each.lowLeft) << each.percentage;
        EXPECT_EQ(shows(92, 115), each.topLeft) << each.percentage;
    }
}

TEST(DrawNodes, ADrawNodeFadesWithItsOpacity) {
    GlStage stage;
    DrawNode* shapes = DrawNode::create();
    shapes->triangle({0, 0}, {100, 0}, {0, 100}, Color4B(0, 0, 255));
    // The 20 is the whole thickness, which makes the ends half discs of radius 10. Seen from the
    // start of the segment, the sample at (122, 28) is 8.2 away and painted, the one at (119, 38)
    // is 13.6 away and empty.
    shapes->segment({120, 20}, {280, 60}, 20, Color4F(1, 1, 0));
    shapes->setPosition(10, 10);
    stage.scene()->addChild(shapes);
    auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 20, 20), Color4B(0, 0, 255));
    EXPECT_EQ(GlStage::at(*picture, 210, 50), Color4B::YELLOW);
    EXPECT_EQ(GlStage::at(*picture, 122, 28), Color4B::YELLOW) << "round end";
    EXPECT_EQ(GlStage::at(*picture, 119, 38), Color4B::BLACK) << "round end";
    shapes->setOpacity(128);
    picture = stage.shot();
    // Half of the full blue over black: 255 * 128 / 255 = 128.
    EXPECT_NEAR(GlStage::at(*picture, 20, 20).b, 128, 2);
}

TEST(DrawNodes, AClipHoldsForAllThatHangsBelowIt) {
    GlStage stage;
    // A lower design area leaves bars above and below it, 128 pixels each.
    GlStage::view()->setDesignSize(320, 440, GlView::Policy::ShowAll);
    stage.show(Scene::create());
    // The outer clip shows 50 to 150 on both axes. The inner one is placed within it and would
    // show 100 to 200, so together they leave 100 to 150.
    ClipNode* outer = ClipNode::create({0, 0, 100, 100});
    outer->setPosition(50, 50);
    ClipNode* inner = ClipNode::create({50, 50, 100, 100});
    ColorLayer* layer = ColorLayer::create(Color4B::RED, 300, 300);
    // A global z takes the layer out of the usual drawing order, so the clip has to travel with
    // its command and cannot depend on when the clip nodes themselves are drawn.
    layer->setGlobalZOrder(1);
    stage.scene()->addChild(outer);
    outer->addChild(inner);
    inner->addChild(layer);
    // Turns points into pixels by hand because of the bars: the scale is 2, and rows count from
    // the top, so y 0 is the last row of the area, 128 + 880 - 1 = 1007.
    const auto shows = [](const Image& picture, float x, float y) {
        return picture.pixel(int(x * 2), 128 + 880 - 1 - int(y * 2)) == Color4B::RED;
    };
    auto picture = stage.shot();
    EXPECT_TRUE(shows(*picture, 101, 101) && shows(*picture, 149, 149));
    EXPECT_FALSE(shows(*picture, 99, 120) || shows(*picture, 120, 99) || shows(*picture, 151, 120));
    // Switches off the inner clip alone. The layer now shows from 50 on, but still ends at 150,
    // where the outer one cuts it.
    inner->setClipping(false);
    picture = stage.shot();
    EXPECT_TRUE(shows(*picture, 51, 51));
    EXPECT_FALSE(shows(*picture, 151, 120));
    GlStage::view()->setDesignSize(320, 568, GlView::Policy::ShowAll);
}

TEST(DrawNodes, ParticlesRiseFadeAndLeaveTheirNode) {
    GlStage stage;
    // Holds the node, which takes itself off the scene when its last particle is gone. Without
    // this reference the later questions would go to a deleted object.
    const auto swarm = RefPtr<ParticleNode>(ParticleNode::create());
    const VariantVector red{1.f, 0.f, 0.f, 1.f}, yellow{1.f, 1.f, 0.f, 0.f}, area{20, 0};
    const std::pair<const char*, VariantValue> settings[] = {
        {"max", 50},       {"life", 1},         {"duration", 0.5f},   {"speed", 200}, {"angleVar", 10},
        {"startSize", 16}, {"startColor", red}, {"endColor", yellow}, {"area", area}, {"positionType", 1}};
    // `set` returns whether it knows the name, so a misspelt setting fails here instead of being
    // ignored.
    for (const auto& [name, value] : settings) EXPECT_TRUE(swarm->set(name, value)) << name;
    EXPECT_FALSE(swarm->set("wind", 1));
    Image dot;
    dot.initWithPixels(std::vector<uint8_t>(16 * 4, 255).data(), 4, 4, PixelFormat::RGBA8888);
    dot.savePng(FileUtils::writablePath() + "dot.png");
    swarm->set("texture", FileUtils::writablePath() + "dot.png");
    swarm->setRemoveWhenFinished(true);
    swarm->setPosition(160, 100);
    stage.scene()->addChild(swarm);
    stage.frames(5);
    // At most 50 particles that live for 1 second make 50 a second, and the node sends them out
    // for half a second: 25. The margin allows for where the frames fall.
    EXPECT_NEAR(double(swarm->particleCount()), 25, 2);
    const auto picture = stage.shot();
    // Counts the points of a strip around the node that have any red. Both the start and the end
    // colour contain it, so particles are found at any age.
    const auto countAt = [&](int fromY, int toY) {
        int count = 0;
        for (int y = fromY; y < toY; ++y) {
            for (int x = 100; x < 220; ++x) count += GlStage::at(*picture, float(x), float(y)).r > 0;
        }
        return count;
    };
    EXPECT_GT(countAt(140, 200), 100);
    // None below the node at y 100: they rise and do not spread in all directions.
    EXPECT_EQ(countAt(50, 90), 0);
    stage.frames(4);
    EXPECT_NEAR(double(swarm->particleCount()), 25, 2) << "no new ones after the duration";
    // Long enough for the youngest particle to pass its life of 1 second, after which the node
    // must be empty and off its parent.
    stage.frames(10);
    EXPECT_EQ(swarm->particleCount(), 0u);
    EXPECT_EQ(swarm->getParent(), nullptr);
}

TEST(DrawNodes, TheViewFitsTheDesignAreaIntoItsFrame) {
    GlView& view = *GlStage::view();
    view.setDesignSize(320, 440, GlView::Policy::ShowAll);
    // The scale is the smaller of 640 / 320 = 2 and 1136 / 440 = 2.6. The area then takes 880 of
    // the 1136 pixels, and the other 256 become two bars of 128.
    EXPECT_EQ(view.viewport(), Rect(0, 128, 640, 880));
    EXPECT_EQ(view.toDesign({100, 1136 - 128}), Vec2(50, 0));
    // Frame pixels count from the top and design points from the bottom. The bar of 128 pixels
    // adds 64 points above the area: 440 + 64 = 504. Places on a bar are thus not clamped to the
    // area.
    EXPECT_EQ(view.toDesign({0, 0}), Vec2(0, 504)) << "on the upper bar";
    // The height alone sets the scale: 1136 / 284 = 4. The width that was asked for gives way to
    // 640 / 4 = 160.
    view.setDesignSize(320, 284, GlView::Policy::FixedHeight);
    EXPECT_EQ(view.scale(), 4);
    EXPECT_EQ(view.designSize(), Size(160, 284));
    view.setDesignSize(320, 568, GlView::Policy::ShowAll);
}

TEST(DrawNodes, TheSparksOfATapComeFromTheirFile) {
    GlStage stage;
    FileUtils::setSearchPaths({"assets"});
    ParticleNode* sparks = ParticleNode::create("2d/common/particle_texture.plist");
    // The paths are shared, so they are put back before the `ASSERT`, which would leave the test
    // at once on failure.
    FileUtils::setSearchPaths({""});
    ASSERT_TRUE(sparks);
    sparks->setPosition(160, 284);
    stage.scene()->addChild(sparks);
    stage.frames(10, 1 / 60.f);
    EXPECT_EQ(sparks->particleCount(), 20u);
    EXPECT_GT(GlStage::at(*stage.shot(), 160, 300).r, 100);
    // A file that cannot be found gives null and not an empty node, so callers have to check the
    // result.
    EXPECT_EQ(ParticleNode::create("missing.plist"), nullptr);
}
