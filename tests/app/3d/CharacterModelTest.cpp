/*
 * Checks the 3D characters against the sample rules and the shipped assets: which files a model
 * picks, how its motions, faces, effects and fades run in time, and how trainings and strollers
 * move whole groups. `CharacterModelTest` puts a scene on stage and lets time pass in fixed
 * frames. `TrainingTest` builds on it: `showGround` loads a ground with its locators, `start` sets
 * up the training there, `train` steps it and `end` takes it off. They need that order, because
 * each works on what the one before has set.
 */
#include "app/3d/CharacterModel.h"

#include <gtest/gtest.h>

#include <set>

#include "app/3d/BackGroundEnvironment.h"
#include "app/3d/LayeredScene.h"
#include "app/3d/ProduceBaseTrainingOperator.h"
#include "app/3d/ProduceHitTrainingOperator.h"
#include "app/3d/ProduceLegStrengthTrainingOperator.h"
#include "app/3d/ProduceMartialArtsTrainingOperator.h"
#include "app/3d/ProduceMeditationTrainingOperator.h"
#include "app/3d/ProduceMuscleTrainingOperator.h"
#include "app/3d/RandomWalkOperator.h"
#include "app/parameter/Graphics.h"
#include "app/parameter/master/Data.h"
#include "app/parts/NodeLoaders.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "tests/app/SampleRules.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"
#include "third/BISHAMON/Bishamon.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

namespace {

constexpr int SERIN = 100101, SERIN_AT_DAWN = 100102, LUKAN = 100201, VERA = 102501, WOLF = 300501;
constexpr int COMPANIONS[] = {100301, LUKAN, 102801, 104002, VERA};
constexpr float FRAME = 1 / 30.f;

class CharacterModelTest : public testing::Test {
protected:
    CharacterModelTest() {
        sampleRules();
        register_node_loader();
        Bishamon::getInstance()->init();
        randomGenerator().seed(7);
        _scene = make<scene::LayeredScene>();
        _scene->activate3dLayer(45, 1);
        _scene->getCamera()->setPosition3D({0, 100, 600});
        _stage.show(_scene);
    }

    static CharacterModel* create(int id) { return CharacterModel::create(sampleRules().findCharacterById(id)); }
    CharacterModel* add(int id, const Vec3& place = {}) {
        CharacterModel* const model = create(id);
        model->setPosition3D(place);
        _scene->get3dLayer()->addChild(model);
        return model;
    }

    // Without drawing, which is slow.
    void pass(float seconds, const std::function<void()>& eachFrame = nullptr) {
        _stage.engine->setView(nullptr);
        // Half a frame of slack rounds to whole frames, so that the error of repeated subtraction
        // neither adds nor drops one: 0.3 seconds are 9 frames, 1.3 are 39, and `FRAME` is one.
        for (; seconds > FRAME / 2; seconds -= FRAME) {
            _stage.frame(FRAME);
            call(eachFrame);
        }
        _stage.engine->setView(GlStage::view());
    }

    static bool plays(const CharacterModel* model, const std::string& name) {
        return model->getModel()->getAnimateName().find(name) != std::string::npos;
    }
    // The cache hands out one texture for a path, so comparing pointers is enough. An empty path
    // counts as not shown, or a mesh without a texture might equal a failed load.
    static bool showsEyes(CharacterModel* model, int frame) {
        Texture* const shown = model->getModel()->findMesh("eye")->texture(0);
        return !model->getEyeFilePath(frame).empty() && shown == TextureCache::load(model->getEyeFilePath(frame));
    }
    static int effectsOn(const SceneNode* model) {
        int count = 0;
        for (SceneNode* child : model->getChildren()) count += dynamic_cast<BishamonDrawNode*>(child) != nullptr;
        return count;
    }

    ShippedAssets _assets;
    GlStage _stage;
    scene::LayeredScene* _scene;
};

// Stages a training as the run's scene does.
class TrainingTest : public CharacterModelTest {
protected:
    // Starts at 1 because the number also stands in the locators' names, as in `chara4_1` for
    // `Legs`; the table in `start` is read with one less.
    enum Kind { Basics = 1, Muscles, MartialArts, Legs, Aim, Meditation };

    void showGround(BackGroundEnvironment::EnviromentType type, int weather = 0) {
        BackGroundEnvironment::setBackGroundByEnviroment(type, weather);
        const std::string path = _scene->getBackgroundModel()->getModelPath();
        // Locators and cameras lie beside the model under its name: `a/bg.c3b` has the stem
        // `a/bg`, which leads to `a/bg_locator.c3b` and `a/bg_cam_1.c3b`.
        _stem = path.substr(0, path.rfind('.'));
        _locators = EffectSprite3D::create(_stem + "_locator.c3b");
        ASSERT_TRUE(_locators);
        film(1, true);
    }
    void film(int camera, bool loop) {
        _scene->getCamera()->getAnimation()->load(format("%s_cam_%d.c3b", _stem.c_str(), camera), true);
        _scene->getCamera()->getAnimation()->play("camera", loop);
    }
    CharacterModel* place(int id, const std::string& locator) {
        CharacterModel* const model = _models.emplace_back(create(id));
        model->setPosition3D(_locators->findNode(locator)->getPosition3D());
        model->setRotationQuat(_locators->findNode(locator)->getRotationQuat());
        return model;
    }
    // Clears the models first, so that locator numbers and the indices in the tests count from
    // this training. An earlier training is not taken off the layer here: `end` has to come before
    // the next `start`.
    void start(int kind, bool withCompanions = true) {
        using Create = ProduceTrainingOperator* (*)();
        const Create creates[] = {of<ProduceBaseTrainingOperator>,        of<ProduceMuscleTrainingOperator>,
                                  of<ProduceMartialArtsTrainingOperator>, of<ProduceLegStrengthTrainingOperator>,
                                  of<ProduceHitTrainingOperator>,         of<ProduceMeditationTrainingOperator>};
        _models.clear();
        _training = creates[kind - 1]();
        _scene->get3dLayer()->addChild(_training);
        if (!withCompanions) return;
        for (int number : {1, 2}) _training->addObject(_locators->findNode(format("obj%d_%d", kind, number)));
        // The name is made before `place` adds the model, so the size is still the old one: in
        // `Basics` the first companion gets `chara1_1`, and the fifth, `VERA`, gets `chara1_5`.
        for (int id : COMPANIONS) _training->addTrainingCharacter(place(id, format("chara%d_%d", kind, int(_models.size()) + 1)));
    }
    void train(float seconds, const std::function<void()>& eachFrame = nullptr) {
        pass(seconds, [&] {
            _training->update(FRAME);
            call(eachFrame);
        });
    }
    // The layer lets go of the training, so `_training` must not be used until `start` sets it
    // again. The models live on in `_models`.
    void end() {
        _training->removeFromParent(false);
        pass(FRAME);
    }
    bool aSpritePlays(const std::string& name) const {
        for (SceneNode* child : _training->getChildren())
            if (auto* sprite = dynamic_cast<EffectSprite3D*>(child); sprite && sprite->getAnimateName().find(name) != name.npos)
                return true;
        return false;
    }
    // Gives each `create` the same return type, since functions that return pointers to different
    // classes cannot lie in one table.
    template <class T>
    static ProduceTrainingOperator* of() {
        return T::create();
    }

    std::string _stem;
    RefPtr<EffectSprite3D> _locators;
    ProduceTrainingOperator* _training = nullptr;
    // As the run's cache holds them.
    std::vector<RefPtr<CharacterModel>> _models;
};

}  // namespace

TEST_F(CharacterModelTest, EveryCharacterHasItsBodyFacesMotionsAndPictures) {
    int found = 0;
    for (int id = 100000; id < 400000; ++id) {
        const auto* const character = sampleRules().findCharacterById(id);
        if (!character) continue;
        SCOPED_TRACE(id);
        ++found;
        CharacterModel* const model = CharacterModel::create(character);
        ASSERT_TRUE(model);
        for (int frame : {0, 1, 2, 10, 20, 21, 22, 30, 40}) EXPECT_NE(model->getEyeFilePath(frame), "");
        for (int frame : {0, 10, 20, 30, 40}) EXPECT_NE(model->getMouthFilePath(frame), "");
        std::vector<std::string> files = {model->getDeadAnimationPath(),       character->standingImagePath,
                                          character->cutInImagePath,           character->btnImagePath,
                                          character->battleThumbnailImagePath, character->squareThumbnailImagePath};
        // `format` fills in the motion and turns `%%s` into `%s`, which is left for the model to
        // replace: `walk` becomes `3d/anim/battle/%s_walk.c3b`. Monsters have another file for the
        // last motion.
        for (const char* name : {"bt_idle_lp", "walk", "run", "bt_buff", "bt_win", "bt_attack", "bt_skill", "bt_cast", "hit",
                                 "hitblow_st", "hitblow_lp", "hitblow_ed", model->isMonster() ? "status_lp" : "status003"})
            files.push_back(model->getCharacterFilePath(format("3d/anim/battle/%%s_%s.c3b", name).c_str()));
        for (int type = 1; type <= 12; ++type) {
            const auto* const expression = sampleRules().findCharacterExpression(id, type);
            ASSERT_TRUE(expression);
            files.insert(files.end(), {expression->poseImagePath, expression->faceImagePath});
        }
        for (const std::string& file : files) EXPECT_TRUE(FileUtils::fileExists(file)) << file;
    }
    EXPECT_GT(found, 30);

    CharacterModel* const model = add(SERIN);
    for (int motion = AnimTr01Idle; motion <= AnimTr96Action01; ++motion) {
        // Ends the training motion of the last round. Otherwise a motion that fails to start could
        // pass under the name of the one before.
        model->animateBasic(AnimDefault);
        model->animateBasic(CharacterModelAnimation(motion));
        EXPECT_TRUE(plays(model, "training/")) << motion;
    }
}

// The pose of 200602 comes from the first variant, np006001. For a path that nobody has, `VERA`
// gets the standard ch001001, but an empty answer with `true`; `WOLF` gets an empty one even
// without it.
TEST_F(CharacterModelTest, FilesFallBackToTheFirstVariantAndForPeopleToTheStandardOne) {
    EXPECT_EQ(create(200602)->getCharacterFilePath("2d/character/%s/%s_pose.png", true),
              "2d/character/np006001/np006001_pose.png");
    EXPECT_EQ(create(VERA)->getCharacterFilePath("nowhere/%s"), "nowhere/ch001001");
    EXPECT_EQ(create(VERA)->getCharacterFilePath("nowhere/%s/%s", true), "");
    EXPECT_EQ(create(WOLF)->getCharacterFilePath("nowhere/%s"), "");
}

TEST_F(CharacterModelTest, MotionsAlwaysCallBack) {
    CharacterModel *const model = add(SERIN), *const empty = CharacterModel::create();
    _scene->get3dLayer()->addChild(empty);
    int calls = 0;
    const auto count = [&] { ++calls; };
    model->animateBasic(AnimBattleWalk);
    pass(0.3f);
    model->animateBasic(AnimBattleWalk);
    EXPECT_GT(model->getAnimateFrame(), 0.2f) << "what repeats goes on";
    model->animateBasic(AnimBattleWalk, count);
    pass(1);
    model->animate("3d/nowhere.c3b", count);
    pass(0.1f);
    model->_denyDeadMotion = true;
    model->animateBasic(AnimBattleDead, count);
    EXPECT_FALSE(empty->initWithID(4711));
    empty->animateBasic(AnimBattleWin, count);
    pass(0.1f);
    // One call each: from the repeated walk, from the file that does not exist, from the death
    // that is denied, and from the model whose character was not found.
    EXPECT_EQ(calls, 4);

    model->animateBasic(AnimTr01TrainingStart);
    pass(model->getAnimateDuration() + 0.3f);
    // A loop has come round to about 0.3 seconds, while a motion that stopped would stand at its
    // full length.
    EXPECT_LT(model->getAnimateFrame(), 0.6f) << "it starts over";
}

TEST_F(CharacterModelTest, AFightShowsInMotionsFacesAndEffects) {
    BackGroundEnvironment::setBackGroundByEnviroment(BackGroundEnvironment::EnvProduce2);
    _scene->getCamera()->setPosition3D({0, 130, 760});
    CharacterModel *const vera = add(VERA, {-90, 0, 120}), *const lukan = add(LUKAN, {95, 0, 60});
    CharacterModel *const wolf = add(WOLF, {10, 0, -120}), *const serin = add(SERIN_AT_DAWN, {-200, 0, -400});
    for (CharacterModel* model : {vera, lukan, wolf, serin}) model->animateBasic(AnimBattleDefault);
    EXPECT_EQ(effectsOn(serin->getReferenceNode()), 1) << "her aura";
    bool blinked = false;
    pass(3, [&] { blinked |= showsEyes(vera, 22); });
    EXPECT_TRUE(blinked);
    _stage.shot();

    vera->animateBasic(AnimBattleWin);
    serin->animateBasic(AnimBattleWin);
    EXPECT_TRUE(serin->getAttachModel("reference"));
    wolf->animateBasic(AnimBattleDamageHitLeft);
    lukan->_statusFlags.set(CharacterModel::StatusPoison);
    // The flag is set before the motion is asked for, as the motion shows it: poison keeps the
    // usual idle and adds an effect, while freezing below has a motion and a colour of its own.
    lukan->animateBasic(AnimBattleDefault);
    pass(1.3f);
    EXPECT_TRUE(showsEyes(vera, 30));
    EXPECT_EQ(wolf->getBasicMotion(), AnimBattleDefault);
    EXPECT_TRUE(plays(lukan, "bt_idle_lp"));
    EXPECT_EQ(effectsOn(lukan), 1);
    _stage.shot();

    wolf->animateBasic(AnimBattleDead);
    serin->animateBasic(AnimBattleDead);
    lukan->_statusFlags.reset().set(CharacterModel::StatusFreeze);
    lukan->animateBasic(AnimBattleDefault);
    pass(2);
    EXPECT_TRUE(showsEyes(vera, 0) || showsEyes(vera, 1) || showsEyes(vera, 2));
    EXPECT_TRUE(plays(lukan, "status003"));
    EXPECT_FALSE(lukan->getAttachModel("_j101"));
    EXPECT_EQ(lukan->getModel()->getColor(), Color3B(150, 150, 150));
    _stage.shot();
    const float lying = wolf->getAttachNode(CharacterModel::Bone_Head)->getWorldPosition3D().y;
    EXPECT_LT(lying, 60);
    // A second death must not let the body stand up and fall again, which would show in the height
    // of the head.
    wolf->animateBasic(AnimBattleDead);
    pass(0.3f);
    EXPECT_NEAR(wolf->getAttachNode(CharacterModel::Bone_Head)->getWorldPosition3D().y, lying, 1);
}

TEST_F(CharacterModelTest, FadesEndAndTakeTheOutlineAway) {
    CharacterModel* const model = add(SERIN);
    model->animateBasic(AnimBattleDefault);
    // Dark means little red. Parts of the body may be dark as well, so the test compares two
    // counts and does not expect zero.
    const auto darkPixels = [this] {
        const auto picture = _stage.shot();
        int count = 0;
        for (int y = 0; y < picture->height(); ++y)
            for (int x = 0; x < picture->width(); ++x) count += picture->pixel(x, y).r < 60;
        return count;
    };
    _scene->setBackgroundColor(Color3B::WHITE);
    const int outlined = darkPixels();
    // One step below opaque is enough to lose the outline. The body looks almost the same, so so
    // large a drop comes from the line.
    model->setOpacity(254);
    EXPECT_LT(darkPixels(), outlined - 1000);

    model->fadeOut(0.5f);
    model->tintTo(0.5f, {255, 55, 55});
    pass(0.2f);
    // The fade goes from 254 to 0 in 0.5 seconds. After 0.2 it has done two fifths, and 254 * 0.6
    // is about 152.
    EXPECT_NEAR(model->getModel()->shownOpacity(), 152, 3);
    // Setting the opacity has to end the fade, which would otherwise reach 0 within the next
    // second. The tint goes on and still reaches its colour.
    model->setOpacity(128);
    pass(1);
    EXPECT_EQ(model->getOpacity(), 128);
    EXPECT_EQ(model->getModel()->getColor(), Color3B(255, 55, 55));
    model->fadeOut(0);
    EXPECT_EQ(model->getOpacity(), 0);
}

TEST_F(CharacterModelTest, TheHeadFollowsItsTargetWhileThatLives) {
    CharacterModel *const model = add(SERIN), *const other = add(LUKAN, {500, 105, 500});
    const auto heading = [model] {
        const Vec3 ahead = model->getAttachNode(CharacterModel::Bone_Head)->nodeToWorld().back();
        return toDegrees(std::atan2(ahead.x, ahead.z));
    };
    model->watch(other);
    pass(3);
    // The target stands at 45 degrees, with x and z both 500, but the head turns no further than
    // 26.
    EXPECT_NEAR(heading(), 18 + 8, 0.5f);
    other->removeFromParent();
    pass(3);
    EXPECT_NEAR(heading(), 0, 0.5f);

    // Another body has other bones.
    model->initWithID(WOLF);
    pass(FRAME);
}

TEST_F(CharacterModelTest, GraphicsSettingsComeBackFromTheirFiles) {
    using parameter::Graphics;
    Graphics written, read;
    written.fog.end = 1234;
    written.light.ambientColor.b = 0.25f;
    written.toon.threshold = 0.5f;
    written.toon.lightColor[1].z = 3;
    written.outline.color.y = 0.75f;
    written.bloom.threshold.x = 0.125f;
    const std::string path = FileUtils::writablePath() + "looks/scene.bin";
    written.serialize("looks/scene.bin", Graphics::GroupScene);
    read.deserialize(path, Graphics::GroupScene);
    // Writes over the same file, so the scene had to be read before. The checks follow both reads,
    // because the second must leave the values of the first alone.
    written.serialize(path, Graphics::GroupBloom);
    read.deserialize(path, Graphics::GroupBloom);
    EXPECT_EQ(read.fog.end, 1234);
    EXPECT_EQ(read.light.ambientColor.b, 0.25f);
    EXPECT_EQ(read.toon.threshold, 0.5f);
    EXPECT_EQ(read.toon.lightColor[1].z, 3);
    EXPECT_EQ(read.outline.color.y, 0.75f);
    EXPECT_EQ(read.bloom.threshold.x, 0.125f);
}

TEST_F(CharacterModelTest, StrollersStayInRangeAndGreetEachOther) {
    const std::vector<CharacterModel*> models = {add(SERIN, {-200, 0, 0}), add(LUKAN, {200, 0, 0})};
    const auto walk = RandomWalkOperator::create(models, 200);
    bool greeted = false;
    pass(40, [&] {
        walk->update(FRAME);
        greeted |= models[0]->getBasicMotion() == AnimBattleWin;
        // The two start 400 apart and must stay more than 149 from each other. The other bound is
        // 500 from the middle, so the 200 given to `create` is no hard edge.
        ASSERT_GT(models[0]->getPosition3D().distance(models[1]->getPosition3D()), 149);
        ASSERT_LT(models[0]->getPosition3D().length(), 200 + 150 * 2);
    });
    EXPECT_TRUE(greeted);
}

TEST_F(TrainingTest, CompanionsTrainAndComeBackEmptyHanded) {
    const struct {
        Kind kind;
        bool hasProp, hitsDummy;
        std::vector<CharacterModelAnimation> motions;
    } CASES[] = {
        {Basics, false, false, {AnimTr01TrainingStart, AnimTr01TrainingEnd}},
        {Muscles, true, false, {AnimTr02TrainingLeft, AnimTr02TrainingRight, AnimTr02TireLoop, AnimTr02TireEnd}},
        {MartialArts, true, true, {AnimTr06Training, AnimTr06TrainingEnd}},
        {Legs, true, false, {AnimTr04TrainingStart, AnimTr04TrainingEnd, AnimTr04Tire}},
        {Aim, true, true, {AnimTr05Training, AnimTr05Lose}},
        {Meditation, false, false, {AnimTr03Idle}},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.kind);
        showGround(BackGroundEnvironment::EnvProduce1);
        start(c.kind);
        const Vec3 corner = _locators->findNode(format("chara%d_5", c.kind))->getPosition3D();
        // The locator is the corner with the greatest x and z, and z takes the place of the
        // rectangle's y: a corner at (100, 200) gives x from -300 to 100 and z from -300 to 200.
        const Rect area(corner.x - 400, corner.z - 500, 400, 500);
        std::set<CharacterModelAnimation> seen;
        train(19, [&] {
            for (CharacterModel* model : _models) seen.insert(model->getBasicMotion());
            ASSERT_TRUE(area.contains({_models[4]->getPosition3D().x, _models[4]->getPosition3D().z}));
        });
        for (const auto motion : c.motions) EXPECT_TRUE(seen.count(motion)) << motion;
        EXPECT_TRUE(seen.count(AnimTr92Action01) && seen.count(AnimTr91Walk01));
        EXPECT_EQ(bool(_models[0]->getAttachModel("_j101")), c.hasProp);
        EXPECT_EQ(aSpritePlays("gm002001_damage"), c.hitsDummy);
        _stage.shot();

        // Frames and updates go on while the training is disabled, so equal values mean that it
        // holds back both walk and motion. Nothing may move at all, hence no tolerance.
        _training->setEnabled(false);
        const Vec3 wanderer = _models[4]->getPosition3D();
        const float frame = _models[0]->getAnimateFrame();
        train(1);
        EXPECT_EQ(_models[4]->getPosition3D(), wanderer);
        EXPECT_EQ(_models[0]->getAnimateFrame(), frame);
        _training->setEnabled(true);

        _training->addMainCharacter(place(SERIN, format("mainchara%d_1", c.kind)));
        film(2, false);
        train(0.9f);
        _stage.shot();

        // In the middle of everything; and then each stands in another scene.
        end();
        for (CharacterModel* model : _models) {
            EXPECT_FALSE(model->getParent() || model->getAttachModel("_j101") || model->getAttachModel("_j100"));
            EXPECT_EQ(model->actionCount(), 0u);
            // Three seconds outside the training would bring out an effect that was still to come.
            // Afterwards they leave the layer, so that the next kind finds it clear.
            _scene->get3dLayer()->addChild(model);
        }
        pass(3);
        for (CharacterModel* model : _models) {
            EXPECT_EQ(effectsOn(model), 0);
            model->removeFromParent();
        }
    }
}

TEST_F(TrainingTest, KegareAreBeatenAndTheRainbowHasItsMotions) {
    for (int kind = Basics; kind <= Meditation; ++kind) {
        SCOPED_TRACE(kind);
        // Odd kinds get the first stage and even ones the second, so the pictures of the first two
        // kinds show both.
        showGround(kind % 2 ? BackGroundEnvironment::EnvProduce3Stage1 : BackGroundEnvironment::EnvProduce3Stage2);
        start(kind, false);
        for (int number = 1; number <= 6; ++number) _training->addKegare(_locators->findNode(format("kegare1_%d", number)));
        CharacterModel* const model = place(SERIN, format("mainchara%d_1", kind));
        _training->addMainCharacterWithMonster(model, _locators->findNode(format("kegare_beat%d", kind)));
        train(0.5f);
        EXPECT_TRUE(plays(model, "battle_training_anim") && aSpritePlays("mt000000_idle"));
        if (kind <= Muscles) _stage.shot();
        train(2.5f);
        EXPECT_TRUE(plays(model, "tr05_idle") && aSpritePlays("mt000000_die"));
        end();

        // The ground and its locators are still there. Without companions `_models` holds just the
        // main character, at index 0.
        start(kind, false);
        _training->addMainCharacterInRainbow(place(SERIN, "mainchara1_1"));
        EXPECT_TRUE(plays(_models[0], "training_anim_rainbow"));
        end();
    }
}

TEST_F(TrainingTest, TheWeatherChangesPicturesAndOverlay) {
    using Place = BackGroundEnvironment;
    const struct {
        Place::EnviromentType type;
        int weather;
        const char* sky;
        bool hasOverlay;
    } CASES[] = {
        {Place::EnvProduce1Storm, 0, "bg_produce1_01/bg_qst01_sky_01_storm", true},
        {Place::EnvProduce1, 2, "bg_produce1_01/bg_qst01_sky_01", false},
        {Place::EnvProduce3Weather, 1, "bg_produce03/bg_produce03_sky_01_red", true},
        {Place::EnvProduce3Weather, 2, "bg_produce03/bg_produce03_sky_01_blue", true},
        {Place::EnvProduce3Weather, 3, "bg_produce03/bg_produce03_sky_01_green", true},
        {Place::EnvProduce3Weather, 4, "bg_produce03/bg_produce03_sky_01_yellow", true},
        {Place::EnvProduce3Weather, 0, "bg_produce03/bg_produce03_sky_01", false},
        {Place::EnvProduce3Rainbow, 5, "bg_produce03/sky_rainbow", false},
    };
    add(SERIN, {0, 0, 100})->animateBasic(AnimBattleDefault);
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.sky);
        showGround(c.type, c.weather);
        film(0, true);
        Texture* const sky = _scene->getBackgroundModel()->findMesh("sky_NOFOG")->texture(0);
        EXPECT_TRUE(sky && sky == TextureCache::load(format("3d/models/bg/%s.png", c.sky)));
        // One scene serves all rows, so a row without an overlay after one that has it also shows
        // that the old overlay was taken away.
        EXPECT_EQ(bool(_scene->getChildByTag(Place::OVERLAY_TAG)), c.hasOverlay);
        pass(1.6f);
        _stage.shot();
    }
}

}  // namespace talvek::parts
