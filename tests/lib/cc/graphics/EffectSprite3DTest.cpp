/*
 * Puts models with motions, effects and attached nodes before a perspective camera and checks what
 * they do over time. The fixture sets up the camera, and show() ties a model to it and adds it to
 * the scene. Properties come from a .csv beside the model file, so withProperties() copies a model
 * and writes the rows next to it. Other tests fade motions, pick a model on the screen, swap its
 * textures and share shader programs.
 */
#include "lib/cc/graphics/EffectSprite3D.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"
#include "engine/text/Label.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/DrawNodes3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"
#include "third/BISHAMON/Bishamon.h"

using namespace talvek;

namespace {

constexpr auto FIGHTER = "3d/test/mannequin.c3b";
constexpr auto GROUND = "3d/models/bg/bg_arn01/bg_arn01_01.c3b";
constexpr auto WEAPON = "3d/test/sword.c3b";
constexpr auto WIN = "3d/test/mannequin_win.c3b";
constexpr auto RUN = "3d/test/mannequin_run.c3b";
// The camera's flag and the mask of the nodes it draws have to match.
constexpr unsigned SPACE = 4;

class EffectSprite3DTest : public testing::Test {
protected:
    void SetUp() override {
        // With fonts.
        FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        stage.engine->setClearColor({0.6f, 0.7f, 0.8f, 1});
        camera->setPerspective(40, 320 / 568.f, 5, 10000);
        camera->setPosition3D({0, 60, 250});
        camera->setFlag(SPACE);
        stage.scene()->addChild(camera);
    }
    void TearDown() override {
        FileUtils::setRoots(".", FileUtils::writablePath());
        stage.engine->setClearColor(Color4F::BLACK);
    }
    EffectSprite3D* show(EffectSprite3D* sprite) {
        sprite->setCameraMask(SPACE);
        // Given as a plain pointer; the fixture's own reference keeps the camera alive.
        sprite->_attachCamera = camera.get();
        stage.scene()->addChild(sprite);
        return sprite;
    }
    // A shipped model with properties of the test's own.
    EffectSprite3D* withProperties(const std::string& model, const std::string& rows) {
        // Each copy gets a path of its own, so no test meets the model or rows of another. The
        // counter is static because every test has a new fixture.
        const std::string path = FileUtils::writablePath() + "model" + std::to_string(++_models);
        const ByteBuffer file = FileUtils::readData(model);
        FileUtils::write(path + ".c3b", file.bytes(), file.size());
        FileUtils::write(path + ".csv", rows.data(), rows.size());
        // Both files must be written by now, as the rows are read while the model is created.
        return EffectSprite3D::create(path + ".c3b");
    }

    const ShippedAssets assets;
    GlStage stage;
    const RefPtr<MultiCamera> camera = MultiCamera::create();

private:
    static inline int _models = 0;
};

// Draws the hull of skinned meshes, as the characters' outline will.
class Hull : public Effect3D {
public:
    int draws = 0;
    void setTarget(EffectSprite3D* sprite) override { _sprite = sprite; }
    void draw(const Mat4& transform) override {
        // Counted before anything can fail, so it tells how often the model asked for a draw, not
        // how often one succeeded.
        ++draws;
        CachedGLProgram* const program =
            CachedGLProgram::createCacheWithFilenames("shader/SkinnedOutline.vert", "shader/OutLine.frag");
        // Leaves only this method when it fails; the test itself runs on.
        ASSERT_TRUE(program);
        ShaderState* const state = program->getCachedState();
        const auto set = [&](const char* name, float value) { state->set(name, value); };
        set("OutlineWidth", 0.01f);
        set("OutlineDepthScale", 1);
        set("OutlineOffsetZ", 0.3f);
        set("Opacity", 1);
        state->set("OutLineColor", Vec3(1, 1, 0));
        for (Mesh* mesh : _sprite->allMeshes()) {
            // Bound before the attributes are set, because their offsets are meant within this
            // buffer.
            glBindBuffer(GL_ARRAY_BUFFER, mesh->vertexBuffer());
            size_t offset = 0;
            for (const Mesh::Attribute& attribute : mesh->attributes()) {
                state->setAttribute(attribute.name, attribute.count, attribute.type, false, mesh->vertexSize(), offset);
                // The attributes lie one after another in each vertex, and each component counts
                // as a float. After a position of three floats the next attribute starts at byte
                // 12.
                offset += size_t(attribute.count) * sizeof(float);
            }
            // Every mesh needs a skin here, so the effect fits only models that are skinned
            // throughout. The palette is passed as a copy.
            state->set("u_matrixPalette",
                       std::vector<Vec4>(mesh->skin()->palette(), mesh->skin()->palette() + mesh->skin()->paletteSize()));
            // Comes after all values and attributes are set and before the draw that uses them.
            state->apply(transform);
            glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh->indexBuffer());
            // With an index buffer bound, the null pointer means an offset of zero into it.
            glDrawElements(mesh->mode(), mesh->indexCount(), mesh->indexType(), nullptr);
        }
    }

private:
    EffectSprite3D* _sprite = nullptr;
};

TEST_F(EffectSprite3DTest, AFighterWithItsOutlineShadowAndNameTag) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create(FIGHTER));
    const auto hull = RefPtr<Hull>::adopt(new Hull);
    fighter->addEffect(hull);
    fighter->animate(RUN);
    DrawBoard* const shadow = DrawBoard::createWithFile("3d/common/shadow.png", {40, 40});
    fighter->addChild(shadow);
    DrawGrid* const grid = DrawGrid::create(8, 300, Color4B::WHITE);
    fighter->addChild(grid);
    fighter->updateBoundingSphere();
    fighter->showBoundingSphere(true);
    // Set once more for the shadow, the grid and the sphere, which came after show() had set the
    // mask.
    fighter->setCameraMask(SPACE);
    Label* const tag = Label::create("Name", "Arial", 16);
    stage.scene()->addChild(tag);
    // The tag is a child of the flat scene, not of the fighter; its place is worked out from a
    // point 10 above the fighter's head.
    fighter->attach2dNode(tag, {0, fighter->getHeight() + 10, 0});
    camera->getShake()->set({10, 10, 0}, 100);
    camera->setPosition3D({0, 90, 250});
    camera->setRotation3D({-10, 0, 0});
    stage.shot("", 0.1f);
    const Vec2 place = tag->getPosition();
    EXPECT_NEAR(place.x, 160, 1);
    EXPECT_GT(place.y, 284);
    stage.shot("", 0.1f);
    // The camera shakes strongly all the while, but the tag must not tremble with it.
    EXPECT_LT(tag->getPosition().distance(place), 1);
    EXPECT_EQ(hull->draws, 2);
    EXPECT_TRUE(hull->isAfterModel);
    // The camera is at height 90 and depth 250, and the root of 90 * 90 + 250 * 250 is about
    // 265.7.
    EXPECT_NEAR(fighter->getCameraDistance(), 265, 10);

    fighter->setVisible(false);
    // The tag follows at once, without a frame in between.
    EXPECT_FALSE(tag->isVisible());
    fighter->setVisible(true);
    // Out of sight.
    fighter->setPosition3D({0, 0, 1000});
    stage.frame();
    EXPECT_EQ(hull->draws, 2);
    EXPECT_EQ(DrawBoard::createWithFile("missing.png", {1, 1}), nullptr);
}

TEST_F(EffectSprite3DTest, MotionsLoopOrReportTheirEndOnce) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create(FIGHTER));
    int ends = 0;
    fighter->animate(WIN, [&] { ++ends; });
    const float duration = fighter->getAnimateDuration();
    ASSERT_GT(duration, 0.5f);
    stage.frame(duration - 0.2f);
    EXPECT_EQ(ends, 0);
    // The report comes a little ahead of the end: not yet at 0.2 s before it, but already at 0.14
    // s.
    stage.frame(0.06f);
    EXPECT_EQ(ends, 1);
    stage.frames(3, 1);
    EXPECT_EQ(ends, 1);

    // A motion that can't be loaded leaves the current one running.
    fighter->animate("missing.c3b");
    EXPECT_EQ(fighter->getAnimateName(), WIN);
    fighter->animate(RUN);
    stage.frame(fighter->getAnimateDuration() * 2.5f);
    // RUN loops, so two and a half rounds leave it in the middle of the third.
    EXPECT_NEAR(fighter->getAnimateFrame(), fighter->getAnimateDuration() / 2, 0.01f);

    // Leaving the scene drops the report.
    fighter->animate(WIN, [&] { ++ends; });
    // Holds the fighter while it has no parent; without this, removal could destroy it before it
    // is added again.
    const RefPtr<EffectSprite3D> kept(fighter);
    fighter->removeFromParent();
    stage.scene()->addChild(fighter);
    stage.frames(2, duration);
    EXPECT_EQ(ends, 1);
}

TEST_F(EffectSprite3DTest, MotionsFadeIntoEachOther) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create(FIGHTER));
    fighter->animate(WIN);
    // Taken before the next animate(), since getAnimate() gives the newest motion.
    const RefPtr<AttachableAnimate3D> first(fighter->getAnimate());
    fighter->animate(RUN, nullptr, 0.4f);
    EXPECT_EQ(first->weight(), 1);
    stage.frame(0.1f);
    // After 0.1 s of a fade of 0.4 s the old motion has 1 - 0.1 / 0.4 = 0.75 left.
    EXPECT_NEAR(first->weight(), 0.75f, 0.01f);
    // Another one, before the second is there: the first is let go, the second fades out from full weight.
    const RefPtr<AttachableAnimate3D> second(fighter->getAnimate());
    fighter->animate(WIN, nullptr, 0);
    // One reference is the test's own, so the fighter has let the motion go.
    EXPECT_EQ(first->referenceCount(), 1);
    EXPECT_EQ(second->weight(), 1);
    stage.frame(0.1f);
    EXPECT_EQ(second->referenceCount(), 1);
    // A fade of no length is over with the next frame, and the new motion has all the weight.
    EXPECT_EQ(fighter->getAnimate()->weight(), 1);
}

TEST_F(EffectSprite3DTest, AWeaponFollowsABoneOfTheMotion) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create(FIGHTER));
    const RefPtr<AttachableAnimate3D> motion = AttachableAnimate3D::create(Motion::load(RUN));
    motion->attachModel(WEAPON, "_j000");
    Model* const weapon = motion->getAttachedModel();
    ASSERT_TRUE(weapon);
    // The motion creates the weapon but leaves it to the caller to put it into the scene.
    fighter->addChild(weapon);
    const ExpectedAssertion badInput;
    // A second model for the same motion trips an assertion and leaves the first in place.
    motion->attachModel(WEAPON, "_j000");
    EXPECT_EQ(motion->getAttachedModel(), weapon);
    motion->startWithTarget(fighter);
    const float length = motion->getDuration();
    motion->setDurationForce(length * 10);
    // The duration can be cut but not stretched: ten times the length changes nothing.
    EXPECT_FLOAT_EQ(motion->getDuration(), length);
    motion->setDurationForce(length / 4);
    EXPECT_FLOAT_EQ(motion->getPortion(), 0.25f);
    // An eighth of the length is half of the shortened duration, so the curve is read at 0.5. The
    // step of zero then sets the pose without moving time on.
    motion->setElapsed(length / 8);
    motion->step(0);
    const CurveSet* const curves = motion->motion()->curves("_j000");
    ASSERT_TRUE(curves && curves->rotation);
    EXPECT_EQ(weapon->getRotationQuat(), curves->rotation->at(0.5f));
    const size_t children = fighter->getChildrenCount();
    motion->detachModels();
    EXPECT_EQ(fighter->getChildrenCount(), children - 1);
}

TEST_F(EffectSprite3DTest, PropertiesMoveTexturesAndNameMeshes) {
    // The rows also hold what may go wrong: mixed line ends, names the model doesn't have, a uv
    // row without its last value, and a second fogType.
    EffectSprite3D* const ground = show(withProperties(GROUND,
                                                       "uv,ground_mt,0.5,0\r\nuv,absent,1,1\nuv,hills_mt,1\n"
                                                       "uvNode,trees_NOFOG,trees_mt\n"
                                                       "meshGroup,far,hills_NOFOG,absent,trees_NOFOG\n"
                                                       "fogType,1\nfogType,2\noffset,0,5,0\n"));
    ASSERT_TRUE(ground);
    EXPECT_EQ(ground->getPosition3D(), Vec3(0, 5, 0));
    const std::vector<Mesh*> far = ground->getMeshGroup("far");
    ASSERT_EQ(far.size(), 2u);
    // The group keeps the order of its row and passes over the absent name.
    EXPECT_EQ(far[0]->name() + far[1]->name(), "hills_NOFOGtrees_NOFOG");
    EXPECT_TRUE(ground->getMeshGroup("absent").empty());
    std::vector<std::string> rows;
    ground->callProperty("fogType", [&](const auto& row) { rows = row; });
    // Of two rows with the same key, the first is the one that counts.
    EXPECT_EQ(rows, (std::vector<std::string>{"fogType", "1"}));

    const auto offset = [&](const char* name) { return ground->getMaterialByName(name)->materials.at(0)->uvOffset; };
    // The uvNode row ties trees_mt to this node: x and y of its position become the texture
    // offset, and z has no part in it.
    ground->findNode("trees_NOFOG")->setPosition3D({0.25f, 0.75f, 9});
    stage.frames(3, 0.5f);
    EXPECT_EQ(offset("ground_mt"), Vec2(0.75f, 0));
    // The short row moves nothing at all, not even in the one direction it gives.
    EXPECT_EQ(offset("hills_mt"), Vec2());
    EXPECT_EQ(offset("trees_mt"), Vec2(0.25f, 0.75f));
    stage.frame(0.75f);
    // 0.75 + 0.75 * 0.5 = 1.125 is past 1 and goes back by 2, which shows the same picture and
    // keeps the number small.
    EXPECT_EQ(offset("ground_mt"), Vec2(-0.875f, 0));
}

TEST_F(EffectSprite3DTest, PropertiesHangEffectsAndModels) {
    // Comes before the model, because its particle row needs the effect library.
    Bishamon::getInstance()->init();
    // A full path, since the model that names the weapon is copied to another folder.
    const std::string weapon = FileUtils::fullPath(WEAPON);
    EffectSprite3D* const fighter = show(withProperties(
        FIGHTER, "c3b," + weapon + ",,0,1,0\nc3b," + weapon + ",absent\nparticle,ef_bf_burn.bmb,_j010,1,2,3,0,90,0,2\n"));
    const auto last = fighter->getChildren();
    SceneNode* hung = nullptr;
    for (SceneNode* child : last)
        if (dynamic_cast<EffectSprite3D*>(child)) hung = child;
    ASSERT_TRUE(hung);
    EXPECT_EQ(hung->getPosition3D(), Vec3(0, 1, 0));
    EXPECT_EQ(hung->getScaleZ(), 1);
    ASSERT_EQ(fighter->attachNode("_j010")->getChildrenCount(), 1u);
    const RefPtr<SceneNode> flame = fighter->attachNode("_j010")->getChildren()[0];
    EXPECT_EQ(flame->getPosition3D(), Vec3(1, 2, 3));
    EXPECT_EQ(flame->getRotation3D(), Vec3(0, 90, 0));
    EXPECT_EQ(flame->getScaleZ(), 2);

    // A model that hangs on itself ends somewhere.
    const std::string own = FileUtils::writablePath() + "self";
    const ByteBuffer file = FileUtils::readData(WEAPON);
    const std::string row = "c3b," + own + ".c3b";
    FileUtils::write(own + ".c3b", file.bytes(), file.size());
    FileUtils::write(own + ".csv", row.data(), row.size());
    EXPECT_TRUE(EffectSprite3D::create(own + ".c3b"));
}

TEST_F(EffectSprite3DTest, IsPickedWhereItShows) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create(FIGHTER));
    fighter->updateBoundingSphere();
    fighter->setPosition3D({30, 0, 0});
    stage.frame();
    const Vec2 middle = camera->project(Vec3(30, 0, 0) + fighter->box().center());
    // The two calls count y from opposite edges, so it is turned over within the stage's height of
    // 568.
    EXPECT_TRUE(fighter->intersectsScreenPosition({middle.x, 568 - middle.y}));
    EXPECT_FALSE(fighter->intersectsScreenPosition({middle.x - 120, 568 - middle.y}));
    EXPECT_FALSE(fighter->intersectsScreenPosition({middle.x, 568 - middle.y + 150}));
}

TEST_F(EffectSprite3DTest, TexturesAndColoursChange) {
    EffectSprite3D* const fighter = show(EffectSprite3D::create("3d/models/chara/ch001001/ch001001.c3b"));
    const std::string folder = fighter->getModelDirectory() + fighter->getModelName();
    Mesh* const eye = fighter->findMesh("eye");
    Texture* const open = eye->texture(0);
    // Without a file to change to, or without a texture to change from, everything stays as it
    // was.
    fighter->changeTexture(folder + "_eye.000.png", "missing.png");
    fighter->changeTexture("missing.png", folder + "_eye.010.png");
    EXPECT_EQ(eye->texture(0), open);
    EXPECT_EQ(eye->texture(1), nullptr);
    fighter->changeTexture(folder + "_eye.000.png", folder + "_eye.010.png");
    // The cache gives the same object for the same file, so comparing pointers is enough.
    EXPECT_EQ(eye->texture(0), TextureCache::load(folder + "_eye.010.png"));
    // Asked for before the colour is set, so that the bone's node is there to receive it.
    fighter->attachNode("_j010");
    fighter->setColor(Color3B::RED);
    EXPECT_EQ(fighter->attachNode("_j010")->getColor(), Color3B::RED);
}

TEST_F(EffectSprite3DTest, ProgramsAreSharedByFilesAndDefines) {
    const auto create = [](const std::string& defines) {
        return CachedGLProgram::createCacheWithFilenames("shader/bg.vert", "shader/bg.frag", defines);
    };
    // The defines are one string, parted by semicolons, and belong to the key together with both
    // files.
    CachedGLProgram* const program = create("FOG_MODE 0;DUMMY");
    ASSERT_TRUE(program);
    EXPECT_EQ(create("FOG_MODE 0;DUMMY"), program);
    EXPECT_NE(create("FOG_MODE 1;DUMMY"), program);
    EXPECT_EQ(CachedGLProgram::createCacheWithFilenames("shader/bg.vert", "shader/missing.frag"), nullptr);
    // The object stays the same while its program is built anew, so pointers held elsewhere remain
    // good.
    program->reset();
    EXPECT_TRUE(program->reload() && program->link());
    // Linking gives the uniforms new locations, so they are looked up afterwards. GL reports an
    // unknown name as -1.
    program->updateUniforms();
    EXPECT_GE(program->uniform("u_mvp"), 0);
}

}  // namespace
