/*
 * Models are drawn with OpenGL ES and judged by pixels read back from a shot of the stage. One
 * test just compiles and links shader files; the others put a model into the scene, between
 * sprites, under a light or with an outline, and compare single points or a whole row of them.
 * `program` supplies linked shaders to the compile test and to the outlines. `Outlined` adds a
 * second draw of its meshes to the renderer after the usual one.
 */
#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/model/Camera.h"
#include "engine/model/Light.h"
#include "engine/model/Model.h"
#include "engine/model/MotionAction.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

// Gives null when a text is empty or when compiling or linking fails. The `||` stops at the first
// failure, so nothing is linked that did not compile.
RefPtr<ShaderProgram> program(const std::string& vertex, const std::string& fragment, const std::string& defines = "") {
    auto program = RefPtr<ShaderProgram>::adopt(new ShaderProgram);
    const std::string first = FileUtils::readText("shader/" + vertex), second = FileUtils::readText("shader/" + fragment);
    if (first.empty() || second.empty() || !program->init(first, second, defines) || !program->link()) return nullptr;
    // Uniform locations exist only once a program is linked, so this has to come after `link`.
    program->updateUniforms();
    return program;
}

class ModelDrawTest : public testing::Test {
protected:
    // The stage is a member and therefore already built when this body sets the paths; models and
    // shaders are looked up later, inside the tests.
    ModelDrawTest() {
        FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        FileUtils::setSearchPaths({"assets/", ""});
    }

    // In the middle of the window, as large as the interface shows it.
    Model* addBody(float z) {
        Model* model = Model::create("3d/test/mannequin.c3b");
        model->setPosition3D({160, 200, z});
        model->setScale(2);
        // Together with the line before, this doubles the body in all three directions.
        model->setScaleZ(2);
        stage.scene()->addChild(model);
        return model;
    }

    GlStage stage;
};

TEST_F(ModelDrawTest, ShippedShadersCompile) {
    // Preprocessor branches are compiled just when their names are defined, so the same files
    // appear with several sets. A set separates its names by semicolons and may give a name a
    // value after a space.
    const struct {
        const char *vertex, *fragment, *defines;
    } CASES[] = {
        {"toon.vert", "toon.frag", ""},
        {"SkinnedToon.vert", "toon.frag", ""},
        {"toon.vert", "toonMirror.frag", ""},
        {"SkinnedToon.vert", "toonMirror.frag", ""},
        {"OutLine.vert", "OutLine.frag", ""},
        {"SkinnedOutline.vert", "OutLine.frag", ""},
        {"bloom.vert", "bloom.frag", ""},
        {"crystal.vert", "crystal.frag", ""},
        {"parameter_graph.vert", "parameter_graph.frag", ""},
        {"parameter_outline.vert", "parameter_outline.frag", ""},
        {"water.vert", "water.frag", "FOG_MODE 2;DUMMY"},
        {"bg.vert", "bg.frag", "FOG_MODE 0;DUMMY"},
        {"bg.vert", "bg.frag", "BLEND_TEX2 texModulate;BLEND_TEX3 texOver;FOG_MODE 1;WITH_NORMAL;WITH_VCOLOR;DUMMY"},
        {"bg.vert", "bg.frag", "BLEND_TEX2 texAdditive;BLEND_TEX3 texSubtract;FOG_MODE 2;WITH_NORMAL;DUMMY"},
        {"bg.vert", "bg.frag", "BLEND_TEX2 texLuminosity;FOG_MODE 2;DUMMY"},
    };
    // A null program counts as false. The loop goes on after a failure, so one run names each
    // broken combination.
    for (const auto& c : CASES)
        EXPECT_TRUE(program(c.vertex, c.fragment, c.defines)) << c.vertex << " " << c.fragment << " " << c.defines;
    // These are fragment texts for sprites and have to link with the engine's own vertex text, not
    // with one from a file.
    for (const char* name : {"silhouette.frag", "uvscroll.frag"}) {
        ShaderProgram sprite;
        EXPECT_TRUE(
            sprite.init(ShaderProgram::vertexText(ShaderProgram::Sprite), FileUtils::readText(std::string("shader/") + name)));
        EXPECT_TRUE(sprite.link()) << name;
    }
}

TEST_F(ModelDrawTest, ModelsInTheInterfaceLieBetweenSprites) {
    const auto addSprite = [&](const Color3B& color, float x) {
        Sprite* sprite = Sprite::create("2d/common/white_dummy.png");
        sprite->setScale(100, 300);
        sprite->setColor(color);
        sprite->setPosition(x, 284);
        stage.scene()->addChild(sprite);
    };
    addSprite(Color3B::GREEN, 160);
    Model* model = addBody(-250);
    // The body lies at depth -250 and must still cover the green sprite: in this queue the order
    // of adding decides, so it ends up above the first sprite and below the second.
    model->setForce2DQueue(true);
    addSprite(Color3B::RED, 210);
    const auto picture = stage.shot();
    // The belly, light in front; its back, in the colour of the fur, is hidden.
    const Color4B belly = GlStage::at(*picture, 150, 258);
    EXPECT_GT(belly.r, 220);
    EXPECT_GT(belly.g, 220);
    EXPECT_EQ(GlStage::at(*picture, 130, 420), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 180, 258), Color4B::RED);

    // Only the sprite shines through, not the model's own back.
    model->setOpacity(128);
    // At about half opacity red falls to half, since the green sprite behind has none, and green
    // moves halfway to 255: a belly with 240 in both gives about 120 and 247.
    const Color4B faded = GlStage::at(*stage.shot(), 150, 258);
    EXPECT_NEAR(faded.r, belly.r / 2, 3);
    EXPECT_NEAR(faded.g, (belly.g + 255) / 2, 3);
}

TEST_F(ModelDrawTest, LightsColourTheModelsOfTheirScene) {
    addBody(0);
    // Without a light the model shows its plain colour. The ambient light of (0.5, 0, 0)
    // multiplies it, so a red of 240 becomes 120 and green becomes 0; with the light hidden, the
    // plain colour has to return exactly.
    const Color4B plain = GlStage::at(*stage.shot(), 150, 258);
    Light* light = Light::createAmbient(Color4F(0.5f, 0, 0));
    stage.scene()->addChild(light);
    const Color4B red = GlStage::at(*stage.shot(), 150, 258);
    EXPECT_NEAR(red.r, plain.r / 2, 2);
    EXPECT_EQ(red.g, 0);
    light->setVisible(false);
    EXPECT_EQ(GlStage::at(*stage.shot(), 150, 258), plain);
}

// Draws the meshes of a model once more, as the game's outline does.
class Outlined : public Model {
public:
    // Both have to be set before the first draw, since `outline` uses one of them for each mesh
    // without looking for null.
    RefPtr<ShaderState> plain, skinned;

    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override {
        Model::draw(renderer, transform, flags);
        DrawCommand command;
        command.queue = DrawCommand::Opaque;
        command.keep = this;
        // The matrix is captured by value because the caller's reference need not outlive this
        // call. The model itself is captured as a bare pointer, which is why the command also
        // carries it in `keep`.
        command.draw = [this, transform] {
            for (Mesh* mesh : allMeshes()) outline(*mesh, transform);
        };
        renderer->add(command);
    }

private:
    void outline(Mesh& mesh, const Mat4& transform) {
        ShaderState& state = mesh.skin() ? *skinned : *plain;
        size_t offset = 0;
        for (const Mesh::Attribute& attribute : mesh.attributes()) {
            // The attributes lie one after another inside a vertex, so each starts where the
            // floats before it end: behind a first one of three floats the next begins at byte 12.
            state.setAttribute(attribute.name, attribute.count, attribute.type, false, mesh.vertexSize(), offset);
            offset += attribute.count * sizeof(float);
        }
        state.set("OutLineColor", Vec3(1, 0, 0));
        state.set("Opacity", 1.f);
        state.set("OutlineWidth", 0.0118113f);
        // Four times the usual, to be met by single pixels.
        state.set("OutlineDepthScale", 0.5f);
        state.set("OutlineOffsetZ", 0.3f);
        // Skinned vertices get their places from the bone palette. A rigid mesh has none and takes
        // the matrix of the model's first part.
        if (Skin* skin = mesh.skin()) {
            state.set("u_matrixPalette", std::vector<Vec4>(skin->palette(), skin->palette() + skin->paletteSize()));
        } else {
            const Mat4 place = subModels()[0]->getNodeToParentTransform();
            // Three rows are enough for an affine matrix, whose fourth is 0, 0, 0, 1.
            state.set("WorldMatrix", std::vector<Vec4>{place.row(0), place.row(1), place.row(2)});
        }
        // OpenGL ties an attribute pointer to the array buffer bound at that moment, so the vertex
        // buffer has to be bound before the state is applied.
        glBindBuffer(GL_ARRAY_BUFFER, mesh.vertexBuffer());
        state.apply(transform);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indexBuffer());
        // With an index buffer bound, the null pointer means offset 0 in that buffer.
        glDrawElements(mesh.mode(), mesh.indexCount(), mesh.indexType(), nullptr);
    }
};

TEST_F(ModelDrawTest, OutlinesRunRoundTheBodyAndLeaveItsInsideFree) {
    // The mannequin has a skeleton and the sword has none, so the two models take different
    // branches of `outline`.
    for (const char* path : {"3d/test/mannequin.c3b", "3d/test/sword.c3b"}) {
        const auto model = RefPtr<Outlined>::adopt(new Outlined);
        ASSERT_TRUE(model->initWithFile(path));
        model->plain = ShaderState::create(program("OutLine.vert", "OutLine.frag"));
        model->skinned = ShaderState::create(program("SkinnedOutline.vert", "OutLine.frag"));
        model->setPosition3D({160, 200, 0});
        model->setScale(2);
        model->setScaleZ(2);
        // The sword shows its broad side.
        if (!model->skeleton()) model->setRotation3D({90, 0, 0});
        // A fresh scene for each round, or the model before would still be in the picture.
        stage.show(Scene::create());
        stage.scene()->addChild(model);
        const auto picture = stage.shot();

        // Along a line through the middle: outside, rim, body, rim, outside.
        const float y = model->skeleton() ? 316 : 160;
        std::string seen;
        // Neighbours of the same kind are folded into one letter, so "..RbbbR." reads ".RbR." and
        // a rim may be one sample thin. A red line inside the body would give ".RbRbR.". A colour
        // that is neither pure black nor pure red counts as body, so even a blended pixel outside
        // the rim fails the test.
        for (float x = 60; x < 260; x += 0.5f) {
            const Color4B color = GlStage::at(*picture, x, y);
            const char kind = color == Color4B::BLACK ? '.' : color == Color4B::RED ? 'R' : 'b';
            if (seen.empty() || seen.back() != kind) seen += kind;
        }
        EXPECT_EQ(seen, ".RbR.") << path;
    }
}

}  // namespace
