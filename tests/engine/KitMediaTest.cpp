/*
 * Exercises the sound, movie and effect kits with short texts that describe a cue sheet, a movie
 * or an effect. Sounds and movies move on with kit::advance, so a test can stop just before and
 * just after an end, while effects age by their own Update calls. The effect fixture answers the
 * kit's resource requests itself and keeps a count per name, which has to return to zero. The
 * picture tests draw on a GlStage and read single pixels.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "engine/file/FileUtils.h"
#include "engine/kit/Audio.h"
#include "engine/kit/Effect.h"
#include "engine/kit/Kit.h"
#include "engine/kit/Movie.h"
#include "engine/model/Camera.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"

using namespace engine;
using namespace engine::kit;

namespace {
// Writes a file into the writable folder and returns its full path. It uses EXPECT because ASSERT
// cannot be used in a function that returns a value, so a failed write is reported but the test
// goes on.
std::string file(const std::string& name, const std::string& text) {
    const std::string path = FileUtils::writablePath() + name;
    EXPECT_TRUE(FileUtils::write(path, text.data(), text.size()));
    return path;
}
}  // namespace

// --- Sounds

class KitAudioTest : public testing::Test {
protected:
    void SetUp() override {
        using namespace audio;
        // Made first, since a start without a living context only gives -1.
        context = std::make_unique<Context>(SETTINGS);
        // Each line of the sheet is a cue name and its length in seconds; 0 means that the cue
        // never ends by itself.
        sheet = criAtomExAcb_LoadAcbFile(file("test.acb", "se_1 0.3\nbgm 0\n"), "");
        player = criAtomExPlayer_Create();
        ASSERT_TRUE(sheet && player);
    }
    // The player goes before the sheet whose cues it was given. The context is a member and dies
    // later with the fixture, unless the test has already dropped it.
    void TearDown() override {
        audio::criAtomExPlayer_Destroy(player);
        audio::criAtomExAcb_Release(sheet);
    }
    // An unknown cue name becomes id -1, and starting that gives playback -1, so callers can test
    // the result alone.
    int start(const std::string& cue) {
        audio::criAtomExPlayer_SetCueId(player, sheet, audio::criAtomExAcb_GetCueIdByName(sheet, cue));
        return audio::criAtomExPlayer_Start(player);
    }
    // Status 3 also comes back for playback -1, so a sound that never started counts as over.
    bool isOver(int playback) const { return audio::criAtomExPlayback_GetStatus(playback) == 3; }

    static constexpr audio::Settings SETTINGS{44100, 48000, 30};
    std::unique_ptr<audio::Context> context;
    audio::Acb* sheet = nullptr;
    audio::Player* player = nullptr;
};

TEST_F(KitAudioTest, SoundsEndInTimeAndPausedOnesStandStill) {
    const int sound = start("se_1"), paused = start("se_1"), music = start("bgm");
    audio::criAtomExPlayback_Pause(paused, true);
    // 17 frames are about 0.283 seconds, short of the cue's 0.3. The 18th reaches 18/60 = 0.3 and
    // has to count as the end in spite of float rounding.
    for (int i = 0; i < 17; ++i) kit::advance(1 / 60.f);
    EXPECT_FALSE(isOver(sound));
    kit::advance(1 / 60.f);
    EXPECT_TRUE(isOver(sound));
    kit::advance(100);
    EXPECT_FALSE(isOver(paused));
    EXPECT_FALSE(isOver(music));
    // In the background sounds stand still even when they are resumed, so the 100 seconds below
    // must not use up the cue.
    context->didEnterBackground();
    audio::criAtomExPlayback_Resume(paused, audio::ResumeMode::All);
    kit::advance(100);
    EXPECT_FALSE(isOver(paused));
    context->willEnterForeground();
    // Neither the pause nor the background took anything from the 0.3 seconds, so exactly the full
    // length is still to be played.
    kit::advance(0.3f);
    EXPECT_TRUE(isOver(paused));
    EXPECT_TRUE(isOver(-1));
}

TEST_F(KitAudioTest, TheNewestContextCounts) {
    // Assigned over the old one, which dies after the new one was made.
    context = std::make_unique<audio::Context>(SETTINGS);
    // Works only if the old context, on its way out, did not switch off the one that replaced it.
    const int sound = start("bgm");
    EXPECT_FALSE(isOver(sound));
    // Without a context the running playbacks are over at once and new ones are refused.
    context = nullptr;
    EXPECT_TRUE(isOver(sound));
    EXPECT_EQ(start("bgm"), -1);
}

TEST_F(KitAudioTest, PlaybacksOfOnePlayerHaveTheirOwnVolume) {
    const int first = start("bgm"), second = start("bgm");
    // The volume is only noted in the player until Update applies it to one playback, so the first
    // one keeps its 1.
    audio::criAtomExPlayer_SetVolume(player, 0.25f);
    audio::criAtomExPlayer_Update(player, second);
    const auto running = audio::playbacks();
    ASSERT_EQ(running.size(), 2u);
    EXPECT_EQ(running[0].volume, 1);
    EXPECT_EQ(running[1].volume, 0.25f);
    // Stops every playback of the player, not just the latest.
    audio::criAtomExPlayer_Stop(player);
    EXPECT_TRUE(isOver(first) && isOver(second));
}

TEST_F(KitAudioTest, AbsentCuesAndSheetsPlayNothing) {
    EXPECT_EQ(audio::criAtomExAcb_GetCueIdByName(sheet, "se_2"), -1);
    EXPECT_EQ(start("se_2"), -1);
    // Ids and indices are different numbers: the cue at index 0 must not have id 0, or code that
    // mixes them up would seem to work.
    EXPECT_NE(audio::criAtomExAcb_GetCueIdByIndex(sheet, 0), 0);
    EXPECT_EQ(audio::criAtomExAcb_GetCueNameById(sheet, audio::criAtomExAcb_GetCueIdByIndex(sheet, 1)), "bgm");
    EXPECT_EQ(audio::criAtomExAcb_LoadAcbFile("missing.acb", ""), nullptr);
    // This file exists but holds no cue list; it has to fail with null just like a missing one.
    EXPECT_EQ(audio::criAtomExAcb_LoadAcbFile(file("damaged.acb", "\x01\x02 binary"), ""), nullptr);
}

// --- Movies

TEST(KitMovieTest, PlaysToItsEndAndBeginsAnewAtOnce) {
    movie::Player player;
    movie::FrameInfo frame;
    // The text gives width, height and length in seconds.
    player.setFile(file("a.usm", "640 1136 2"));
    player.start();
    // As the steps here show, status 5 is playing, 0 stopped, 6 played to the end and 7 failed.
    // Playing begins at once, but there is no frame until time has moved.
    EXPECT_EQ(player.getStatus(), 5);
    EXPECT_FALSE(player.getFrameInfo(frame));
    kit::advance(0.5f);
    EXPECT_TRUE(player.getFrameInfo(frame));
    EXPECT_EQ(frame.height, 1136);
    EXPECT_NEAR(player.getTime().seconds(), 0.5, 1e-5);

    player.setPaused(true);
    // Longer than the whole movie, so a status of 5 proves that the pause holds the time.
    kit::advance(5);
    EXPECT_EQ(player.getStatus(), 5);
    player.stop();
    EXPECT_EQ(player.getStatus(), 0);
    // The data is ten characters long. No setPaused(false) follows, so stop or start has to end
    // the old pause for this movie to reach its end.
    player.setData("852 1136 1", 10);
    player.start();
    EXPECT_EQ(player.getStatus(), 5);
    kit::advance(1);
    EXPECT_EQ(player.getStatus(), 6);

    player.setFile("missing.usm");
    player.start();
    EXPECT_EQ(player.getStatus(), 7);
}

TEST(KitMovieTest, ALoopSwitchedOffEndsWithItsRound) {
    movie::Player player;
    player.setData("640 1136 2", 10);
    player.setLoop(true);
    player.start();
    kit::advance(5);
    EXPECT_EQ(player.getStatus(), 5);
    // Five seconds in a loop of two: two rounds are done and the third stands at 1, so one more
    // second ends it once the loop is off.
    EXPECT_NEAR(player.getTime().seconds(), 1, 1e-5);
    player.setLoop(false);
    kit::advance(1);
    EXPECT_EQ(player.getStatus(), 6);
}

// --- Effects

class KitEffectTest : public testing::Test {
protected:
    // Serves every request and counts what is still out, by name.
    void SetUp() override {
        using namespace effect;
        for (const Kind kind : {Kind::Memory, Kind::Shader, Kind::Effect, Kind::Model, Kind::Texture})
            SetResourceCallback(
                kind,
                [this, kind](Resource& resource) {
                    // A refused resource is not counted and must not be handed back, since that
                    // would take its count to -1.
                    if (refused == resource.name) return;
                    ++out[resource.name];
                    if (kind == Kind::Texture) resource.texture = 7;
                    resource.entry = this;
                    // Points into the fixture's own text without a copy, so text may change only
                    // while no resource is out.
                    resource.bytes = text.data();
                    resource.length = text.size();
                },
                [this](Resource& resource) { --out[resource.name]; });
    }
    // The callbacks capture the fixture and must be gone before it is.
    void TearDown() override {
        using namespace effect;
        for (const Kind kind : {Kind::Memory, Kind::Shader, Kind::Effect, Kind::Model, Kind::Texture})
            SetResourceCallback(kind, nullptr, nullptr);
    }
    // A count above zero is a resource never returned, and one below zero was returned twice or
    // never given.
    bool isAllBack() const {
        return std::all_of(out.begin(), out.end(), [](const auto& entry) { return entry.second == 0; });
    }
    // Counts the updates until the effect expires. An endless one stops at 1000, so that result
    // means it did not end.
    static int framesLeft(effect::Animation* animation) {
        int frames = 0;
        for (; !animation->isExpired() && frames < 1000; ++frames) animation->Update();
        return frames;
    }

    std::map<std::string, int> out;
    // The effect served for every request: its life in frames, then the textures and models it
    // asks for by name.
    std::string text = "45\ntexture glow\ntexture smoke\nmodel ring\n";
    std::string refused;
};

TEST_F(KitEffectTest, EveryAnswerIsDiscardedOnce) {
    effect::Init(256, 0);
    // Whatever Init requests has to be returned by the time it ends.
    EXPECT_TRUE(isAllBack());
    refused = "smoke";
    effect::Animation* animation = effect::CreateAnimation("a.bmb");
    ASSERT_TRUE(animation);
    EXPECT_EQ(out["glow"] + out["ring"], 2);
    // Forgets the texture without handing it back, so the count of glow stays at 1, and restoring
    // asks for a second. The test then takes off the forgotten one by hand, so that destroying the
    // animation can end at zero.
    effect::DestroyGFXResources(animation);
    EXPECT_EQ(out["glow"], 1);
    effect::RestoreGFXResources(animation);
    EXPECT_EQ(out["glow"], 2);
    --out["glow"];  // forgotten with the lost context
    effect::DestroyAnimation(animation);
    EXPECT_TRUE(isAllBack());

    refused = "a.bmb";
    EXPECT_EQ(effect::CreateAnimation("a.bmb"), nullptr);
    EXPECT_TRUE(isAllBack());
}

TEST_F(KitEffectTest, ExpiresAfterItsLifeOrSoonAfterItWasStopped) {
    struct Case {
        const char* life;
        int stopAfter, framesLeft;
    };
    // A stopAfter of -1 means never stopped. A stop starts a run-out of 31 frames, whatever is
    // left of the life: stopped after 40 of 45 frames the effect still takes 31, not 5.
    for (const auto& [life, stopAfter, left] :
         {Case{"45", -1, 45}, Case{"45", 40, 31}, Case{"0", 100, 31}, Case{"0", -1, 1000}}) {
        text = life;
        effect::Animation* animation = effect::CreateAnimation("a.bmb");
        ASSERT_TRUE(animation);
        // Before frameStep is set an update does not age the effect: after 100 of them a life of
        // 45 is still whole.
        for (int i = 0; i < 100; ++i) animation->Update();
        EXPECT_FALSE(animation->isExpired());
        animation->frameStep = 1;
        for (int i = 0; i < stopAfter; ++i) animation->Update();
        animation->stopEmitting = stopAfter >= 0;
        EXPECT_EQ(framesLeft(animation), left) << life << " " << stopAfter;
        animation->stopEmitting = false;
        // Has to bring an expired effect back to life; the stop flag is taken off first.
        animation->Reset();
        EXPECT_FALSE(animation->isExpired());
        effect::DestroyAnimation(animation);
    }
}

// --- Pictures

namespace {
// Draws an effect as the game does, between the camera and the renderer's own GL calls.
class EffectNode : public SceneNode {
public:
    // Not owned: the test creates it and destroys it after the node has left the scene.
    effect::Animation* animation = nullptr;
    void draw(Renderer* renderer, const Mat4& transform, unsigned) override {
        DrawCommand command;
        command.queue = DrawCommand::Transparent;
        command.transform = transform;
        // Runs later, when the renderer works through its commands, so the matrix is captured by
        // value. The animation gets a pointer to that copy, which lasts only as long as the
        // command.
        command.draw = [this, transform] {
            effect::Scene.view = Camera::current()->viewMatrix();
            effect::Scene.projection = Camera::current()->projectionMatrix();
            animation->transform = &transform;
            effect::DrawBegin();
            animation->Draw();
            effect::DrawEnd();
        };
        renderer->add(command);
        // The effect makes GL calls that the renderer does not see, so the state it remembers can
        // no longer be relied on.
        renderer->forgetState();
    }
};
}  // namespace

TEST_F(KitEffectTest, GlowsWhereItRuns) {
    GlStage stage;
    text = "0";
    EffectNode* node = make<EffectNode>();
    node->animation = effect::CreateAnimation("a.bmb");
    node->animation->color = {0, 1, 0, 1};
    node->setPosition(100, 300);
    node->setScale(2);
    stage.scene()->addChild(node);
    const auto picture = stage.shot();
    // At scale 2 the glow is strongest in its centre, still visible 25 pixels to the left and gone
    // 45 pixels to the right.
    EXPECT_GT(GlStage::at(*picture, 100, 300).g, 230);
    EXPECT_GT(GlStage::at(*picture, 75, 300).g, 50);
    EXPECT_EQ(GlStage::at(*picture, 145, 300), Color4B::BLACK);
    EXPECT_EQ(GlStage::at(*picture, 100, 300).r, 0);
    // The node leaves the scene first, so that no later frame can draw a destroyed animation.
    node->removeFromParent();
    effect::DestroyAnimation(node->animation);
}

TEST(KitMovieTest, ShowsAFrameOverItsWholeSizeOnceThereIsOne) {
    GlStage stage;
    movie::FrameSprite* sprite = movie::FrameSprite::create();
    sprite->setContentSize({200, 100});
    sprite->setPosition(160, 284);
    stage.scene()->addChild(sprite);
    sprite->setPlayer(std::make_unique<movie::Player>());
    const ShippedAssets assets;
    // Two pictures share the two seconds: 0.1 shows the first, 1.6 the second.
    sprite->getPlayer()->setFile(file("shown.usm", "640 1136 2\nshot 2d/novel/bg/meadow.png\nshot 2d/novel/bg/village_dark.png"));
    sprite->getPlayer()->start();
    // The movie is playing, but no time has passed and so there is no frame to show.
    EXPECT_EQ(GlStage::at(*stage.shot(), 160, 284), Color4B::BLACK);
    kit::advance(0.1f);
    // Centred on its position the sprite covers x 60 to 260 and y 234 to 334. This point lies near
    // its lower left corner and is lit only if the frame is stretched over the whole sprite.
    EXPECT_GT(GlStage::at(*stage.shot(), 70, 240).g, 150) << "the meadow";
    kit::advance(1.5f);
    EXPECT_NEAR(GlStage::at(*stage.shot(), 70, 240).g, 80, 40) << "the night";
    // The frame of 640 by 1136 must not replace the size that was set.
    EXPECT_EQ(sprite->getContentSize(), Size(200, 100));
}
