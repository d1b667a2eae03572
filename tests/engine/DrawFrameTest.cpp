/*
 * Draws whole frames through the real renderer and reads single pixels back, to fix how cameras,
 * buffers, blending and drawing order work together. `World` builds the usual arrangement: one
 * camera draws into a buffer, and a second layer shows the texture of that buffer beneath the
 * interface. `Solid` adds geometry with depth to scenes that otherwise hold flat sprites. The
 * places are in points with y upwards, two pixels to a point on the screen, so pictures are half
 * as large in points as in pixels. The view is shared between tests, so a test that changes its
 * settings puts them back.
 */
#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "engine/draw/FrameBuffer.h"
#include "engine/draw/Primitive.h"
#include "engine/draw/Sprite.h"
#include "engine/model/Camera.h"
#include "engine/scene/Layer.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

// Single bits, since a camera's flag is matched against the masks of nodes.
constexpr unsigned WORLD = 4, BLOOM = 8, INTERFACE = 16;
const Color4B BLUE(0, 0, 255);

// The picture has red at the upper left, green at the upper right, blue at the lower left and
// white at the lower right, so any flip or turn shows. With the default side it covers 20 x 20
// points. The parent owns the sprite; the pointer is only lent.
Sprite* quartersAt(SceneNode* parent, float x, float y, int side = 40) {
    Sprite* sprite = Sprite::createWithTexture(GlStage::quarters(side));
    sprite->setPosition(x, y);
    parent->addChild(sprite);
    return sprite;
}

// A layer with a camera of its own.
SceneNode* addLayer(SceneNode* scene, unsigned flag, FrameBuffer* buffer) {
    SceneNode* layer = SceneNode::create();
    Camera* camera = Camera::create();
    camera->setFlag(flag);
    // A null buffer makes the camera draw to the screen.
    camera->setFrameBuffer(buffer);
    scene->addChild(layer);
    layer->addChild(camera);
    return layer;
}

// A scene as the game builds it: a world drawn into a buffer, which the interface shows as an opaque picture.
struct World {
    RefPtr<FrameBuffer> buffer = FrameBuffer::create(640, 1136, PixelFormat::RGBA8888, true);
    SceneNode *world, *interface;
    Sprite* output;

    explicit World(SceneNode* scene) {
        world = addLayer(scene, WORLD, buffer);
        interface = addLayer(scene, INTERFACE, nullptr);
        output = Sprite::createWithTexture(buffer->texture());
        // OpenGL stores the rows of a drawn buffer from the bottom up, while loaded pictures start
        // at the top. Without the flip the world would stand on its head.
        output->setFlippedY(true);
        output->setBlend(BlendMode::none);
        output->setPosition(160, 284);
        // Low enough to come before everything else on the screen, even the interface sprite at
        // -1. At 0 the opaque picture could cover things drawn earlier.
        output->setGlobalZOrder(-100);
        interface->addChild(output);
    }
    // Must be called after the children are added: a mask reaches the nodes that hang below the
    // layer at that moment, and one added later would not have it.
    void settle() const {
        world->setCameraMask(WORLD);
        interface->setCameraMask(INTERFACE);
    }
};

// Counts how often the tree is walked, which the finished picture cannot tell.
class Counter : public SceneNode {
public:
    int visits = 0;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override {
        ++visits;
        SceneNode::visit(renderer, parentTransform, flags);
    }
};

// A solid thing of 40 x 40 points: a red front and, drawn after it, a green back.
class Solid : public SceneNode {
public:
    DrawCommand::Queue queue = DrawCommand::Flat;

    // The green back, at z -10, is drawn after the red front at z 10. Only a working depth test
    // keeps the front visible, so a green pixel means that the target had no depth buffer or that
    // it was not used.
    void draw(Renderer* renderer, const Mat4& transform, unsigned) override {
        for (const auto& [color, z] : {std::pair(Color4B::RED, 10.f), std::pair(Color4B::GREEN, -10.f)}) {
            // The layout must match the attributes given below: three floats, then four bytes. The
            // corners run in a Z, as a triangle strip needs.
            struct {
                Vec3 position;
                Color4B color;
            } corners[] = {{{-20, -20, z}, color}, {{20, -20, z}, color}, {{-20, 20, z}, color}, {{20, 20, z}, color}};
            Primitive* side =
                Primitive::create(Primitive::Mode::TriangleStrip,
                                  {{"a_position", 3, Primitive::Attribute::Floats}, {"a_color", 4, Primitive::Attribute::Bytes}},
                                  corners, sizeof corners);
            DrawCommand command = side->command(nullptr, nullptr, BlendMode::alpha, queue, transform);
            // The old function is captured by value before the new one takes its place; otherwise
            // the wrapper would call itself. The depth state is set inside it because the command
            // runs later than this method, after others may have changed that state.
            command.draw = [draw = command.draw] {
                glEnable(GL_DEPTH_TEST);
                glDepthMask(GL_TRUE);
                draw();
            };
            command.globalZ = getGlobalZOrder();
            renderer->add(command);
        }
    }
};

}  // namespace

TEST(DrawFrame, AWorldInABufferLiesUprightUnderTheWholeInterface) {
    GlStage stage;
    quartersAt(stage.scene(), 60, 60);  // hung in before the layers were made
    World layers(stage.scene());
    quartersAt(layers.world, 160, 300);
    quartersAt(layers.world, 260, 60);
    // Below the other interface nodes, but still above the world's picture at -100.
    quartersAt(layers.interface, 60, 500)->setGlobalZOrder(-1);
    Sprite* over = quartersAt(layers.interface, 260, 60);
    // Lies exactly over a world sprite that is red at (255, 65). Black there proves that the
    // interface covers the world.
    over->setColor(Color3B::BLACK);
    auto* counter = new Counter;
    layers.world->addChild(counter);
    layers.settle();

    const auto picture = stage.shot();
    for (const Vec2& middle : {Vec2(60, 60), Vec2(160, 300), Vec2(60, 500)}) {
        // The sprite reaches 10 points to each side, so 5 points off the middle is well within a
        // quarter. Red at the upper left together with white at the lower right rules out both a
        // flip and a turn.
        EXPECT_EQ(GlStage::at(*picture, middle.x - 5, middle.y + 5), Color4B::RED) << middle.x;
        EXPECT_EQ(GlStage::at(*picture, middle.x + 5, middle.y - 5), Color4B::WHITE) << middle.x;
    }
    EXPECT_EQ(GlStage::at(*picture, 255, 65), Color4B::BLACK);
    // Several cameras look at the scene, yet its nodes are visited once a frame.
    EXPECT_EQ(counter->visits, 1);
    counter->release();
}

TEST(DrawFrame, AFigureAloneHasSmoothEdgesAndSeveralHaveThemInPicturesThatAreKept) {
    // Announces itself to the renderer before it draws. The number of such calls in a frame
    // decides about smooth edges.
    class Figure : public Solid {
        void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override {
            renderer->addFigure();
            Solid::draw(renderer, transform, flags);
        }
    };
    GlStage stage;
    World layers(stage.scene());
    // Draws `count` figures into a layer and returns whether the edges were smoothed. The figures
    // are turned by 30 degrees so that their edges cut across pixels; upright ones would give no
    // mixed colours even with smoothing.
    const auto draw = [&](SceneNode* layer, int count, bool isKept) {
        for (int i = 0; i < count; ++i) {
            const auto figure = RefPtr<Figure>::adopt(new Figure);
            figure->setPosition(160, 284 + 100 * float(i));
            figure->setRotation(30);
            layer->addChild(figure);
        }
        layers.settle();
        GlStage::view()->setDrawing(true, isKept);
        const auto picture = stage.shot();
        EXPECT_EQ(GlStage::at(*picture, 160, 284), Color4B::RED) << "its front";
        // Counts pixels whose red is partly covered: both 0 % 255 and 255 % 255 are 0, so the
        // values in between are left.
        int mixed = 0;
        for (int y = 0; y < picture->height(); ++y)
            for (int x = 0; x < picture->width(); ++x) mixed += picture->pixel(x, y).r % 255 > 0;
        for (const auto& child : layer->getChildren())
            if (dynamic_cast<Figure*>(child.get())) child->removeFromParent();
        return mixed > 0;
    };
    // Run in the buffer and on the screen. One figure is smoothed in any frame, two are smoothed
    // only when the picture is to be kept.
    for (SceneNode* const layer : {layers.world, layers.interface}) {
        EXPECT_TRUE(draw(layer, 1, false));
        EXPECT_FALSE(draw(layer, 2, false));
        EXPECT_TRUE(draw(layer, 2, true));
    }
    // The view outlives this test, so the flag for kept pictures must not stay on.
    GlStage::view()->setDrawing(true);
}

TEST(DrawFrame, AHiddenCameraLeavesItsBufferClear) {
    GlStage stage;
    World layers(stage.scene());
    // One pixel to a point, unlike the screen. Rows count from the top, so the point (95, 105) is
    // read at row 568 - 105 = 463.
    const RefPtr<FrameBuffer> bloom = FrameBuffer::create(320, 568, PixelFormat::RGBA8888, false);
    // Transparent, so that a cleared buffer differs from one that was painted black.
    bloom->setClearColor({0, 0, 0, 0});
    SceneNode* glow = addLayer(stage.scene(), BLOOM, bloom);
    glow->setCameraMask(BLOOM);
    quartersAt(glow, 100, 100)->setCameraMask(BLOOM);
    layers.settle();

    stage.shot();
    Renderer& renderer = *Engine::getInstance()->renderer();
    EXPECT_EQ(renderer.capture(bloom)->pixel(95, 568 - 105), Color4B::RED);
    // Hides the layer with its camera, which therefore draws nothing. The buffer must be cleared
    // all the same, or the red of the frame before would stay in it and go on glowing.
    glow->setVisible(false);
    stage.shot();
    EXPECT_EQ(renderer.capture(bloom)->pixel(95, 568 - 105), Color4B(0, 0, 0, 0));
}

TEST(DrawFrame, FadesWorkInEveryBlendMode) {
    GlStage stage;
    Image half;
    half.initWithPixels(nullptr, 20, 20, PixelFormat::RGBA8888);
    for (int i = 0; i < 400; ++i) {
        // Half transparent red with the colour already multiplied by the alpha, as the blend modes
        // expect it.
        const uint8_t pixel[] = {128, 0, 0, 128};
        std::copy(pixel, pixel + 4, half.pixels() + i * 4);
    }
    const RefPtr<Texture> texture = Texture::create(half);
    stage.scene()->addChild(ColorLayer::create(Color4B(0, 100, 200)));
    Sprite* sprite = Sprite::createWithTexture(texture);
    sprite->setPosition(50, 50);
    stage.scene()->addChild(sprite);

    // The results follow from source + background * (1 - alpha). At full opacity that is 128 for
    // red and 100 * 127 / 255 = 50 for green. Opacity 128 halves both the colour and the alpha of
    // the source: 64, and 100 * 191 / 255 = 75. Adding leaves the background whole, and the
    // factors 0 and 771 only darken it. With opacity 0 the background stays untouched in every
    // mode listed, even `none`, which would otherwise overwrite it.
    const struct {
        BlendMode blend;
        uint8_t opacity;
        Color4B expected;
    } cases[] = {
        {BlendMode::premultiplied, 255, {128, 50, 100}},
        {BlendMode::alpha, 255, {128, 50, 100}},
        {BlendMode::premultiplied, 128, {64, 75, 150}},
        {BlendMode::additive, 128, {64, 100, 200}},
        {{1, 1}, 255, {128, 100, 200}},
        {{0, 771}, 255, {0, 50, 100}},
        {BlendMode::premultiplied, 0, {0, 100, 200}},
        {BlendMode::additive, 0, {0, 100, 200}},
        {{1, 1}, 0, {0, 100, 200}},
        {{0, 771}, 0, {0, 100, 200}},
        {BlendMode::none, 0, {0, 100, 200}},
    };
    for (const auto& each : cases) {
        sprite->setBlend(each.blend);
        sprite->setOpacity(each.opacity);
        const Color4B shown = GlStage::at(*stage.shot(), 50, 50);
        // Allows for the rounding of 8-bit colours, which depends on the graphics driver.
        const auto isNear = [](int a, int b) { return std::abs(a - b) <= 2; };
        EXPECT_TRUE(isNear(shown.r, each.expected.r) && isNear(shown.g, each.expected.g) && isNear(shown.b, each.expected.b))
            << each.blend.source << ", " << each.blend.target << " at " << int(each.opacity) << ": " << int(shown.r) << " "
            << int(shown.g) << " " << int(shown.b);
    }
}

TEST(DrawFrame, SolidThingsBetweenSpritesCountByOrder) {
    GlStage stage;
    quartersAt(stage.scene(), 90, 100, 80);
    // One behind all sprites by its place, and one before them.
    for (const float z : {-250.f, 250.f}) {
        const auto solid = RefPtr<Solid>::adopt(new Solid);
        // The first solid covers y from 80 to 120 and the second from 70 to 110, so at y 115 only
        // the one behind the sprites can be seen. Its z of -250 must not put it under the sprite,
        // which is green at that place.
        solid->setPosition3D({100, z < 0 ? 100.f : 90.f, z});
        stage.scene()->addChild(solid);
    }
    // Covers x from 110 to 130, where both solids lie as well. Although one of them is far in
    // front by its z, the layer added later must win.
    ColorLayer* over = ColorLayer::create(BLUE, 20, 100);
    over->setPosition(110, 50);
    stage.scene()->addChild(over);
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 100, 115), Color4B::RED) << "over the sprite before it, its back hidden";
    EXPECT_EQ(GlStage::at(*picture, 75, 105), Color4B::RED) << "the sprite beside it";
    EXPECT_EQ(GlStage::at(*picture, 115, 100), BLUE) << "under what comes after it";
}

TEST(DrawFrame, TransparentThingsAreDrawnFromFarToNearAfterTheOpaqueOnes) {
    GlStage stage;
    std::string order;
    class Marks : public SceneNode {
    public:
        std::string* order;
        void draw(Renderer* renderer, const Mat4&, unsigned) override {
            // Added in the reverse of the expected order, so that a renderer which does not sort
            // fails. Opaque comes first despite its global z of 7. Among the transparent ones the
            // global z counts before the depth: 'd' is farthest away at -9 but waits for 'b' and
            // 'c', which go from -5 to 5. Flat things come last.
            const struct {
                char mark;
                DrawCommand::Queue queue;
                float globalZ, z;
            } all[] = {{'e', DrawCommand::Flat, 0, 0},
                       {'d', DrawCommand::Transparent, 1, -9},
                       {'c', DrawCommand::Transparent, 0, 5},
                       {'b', DrawCommand::Transparent, 0, -5},
                       {'a', DrawCommand::Opaque, 7, 0}};
            for (const auto& each : all) {
                DrawCommand command;
                command.queue = each.queue, command.globalZ = each.globalZ;
                command.transform = Mat4::translation({0, 0, each.z});
                // Pointer and mark are captured by value, because the function runs after this
                // loop has ended.
                command.draw = [text = order, mark = each.mark] { *text += mark; };
                renderer->add(command);
            }
        }
    };
    const auto marks = RefPtr<Marks>::adopt(new Marks);
    marks->order = &order;
    stage.scene()->addChild(marks);
    stage.shot();
    EXPECT_EQ(order, "abcde");
}
