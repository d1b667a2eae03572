#include "lib/Audio.h"

#include <gtest/gtest.h>

#include "engine/file/UserDefaults.h"
#include "engine/kit/Kit.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

using namespace talvek;

namespace {

constexpr auto TITLE = "sound/bgm/bgm_title_01.acb", HOME = "sound/bgm/bgm_mypage_01.acb";
constexpr auto VOICES = "sound/voice/character/ch001001.acb";

class AudioTest : public testing::Test {
protected:
    void SetUp() override {
        Audio::destroyInstance();
        audio = Audio::getInstance();
        audio->initWithAcf("sound/Talvek.acf");
        audio->loadSEPackage("sound/bundle-se.acb");
        audio->bgmVolumeScale = 0.8f;
    }
    void TearDown() override {
        for (const char* key : {"Audio::BGM_VOLUME", "Audio::SE_VOLUME", "Audio::VOICE_VOLUME"})
            UserDefaults::getInstance()->setDataForKey(key, {});
        Audio::destroyInstance();
    }
    void pass(float seconds) {
        for (float left = seconds; left > 0.001f; left -= 0.05f) {
            kit::advance(0.05f);
            stage.frame(0.05f);
        }
    }
    // Of what plays this cue, or -1.
    static float volumeOf(const std::string& cue) {
        for (const auto& playback : kit::audio::playbacks())
            if (playback.cue == cue) return playback.volume;
        return -1;
    }

    const ShippedAssets assets;
    Stage stage;
    Audio* audio = nullptr;
};

TEST_F(AudioTest, MusicFadesOverIntoOtherMusic) {
    audio->playBGM(TITLE, 0);
    audio->playBGM(TITLE, 0);
    ASSERT_EQ(kit::audio::playbacks().size(), 1u);
    audio->playBGM(HOME, 1);
    pass(0.5f);
    EXPECT_NEAR(volumeOf("bgm_title_01"), 0.4f, 0.05f);
    EXPECT_NEAR(volumeOf("bgm_mypage_01"), 0.4f, 0.05f);
    pass(0.6f);
    EXPECT_EQ(volumeOf("bgm_title_01"), -1);
    EXPECT_FLOAT_EQ(volumeOf("bgm_mypage_01"), 0.8f);
    EXPECT_EQ(audio->getBgmName(), HOME);

    audio->stopBGM(0);
    EXPECT_EQ(audio->getBgmName(), "");
    audio->playBGM(HOME, 0);
    EXPECT_FLOAT_EQ(volumeOf("bgm_mypage_01"), 0.8f);
}

TEST_F(AudioTest, MusicAskedForWhileItFadesOutComesBack) {
    audio->playBGM(TITLE, 0);
    audio->stopBGM(0.5f);
    pass(0.25f);
    audio->playBGM(TITLE, 0.5f);
    pass(2);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);
    // Silenced at once, it only waits for its volume.
    audio->setCurrentBgmVolume(0, 0);
    pass(1);
    audio->setCurrentBgmVolume(1, 0);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);
    // Or for the next scene to ask for it.
    audio->setCurrentBgmVolume(0, 0);
    audio->playBGM(TITLE, 0.5f);
    pass(1);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);
}

TEST_F(AudioTest, EffectsPlayByNameOrSheetAndEndByThemselves) {
    audio->setSeVolume(0.5f);
    int ended = 0;
    audio->playSE("se_1005")->finishedCallback = [&](AudioHandle*) { ++ended; };
    const auto sheet = audio->playSE("sound/se/battle-se.acb");
    EXPECT_TRUE(sheet->isValid());
    EXPECT_FALSE(audio->playSE("se_missing")->isValid());
    EXPECT_FALSE(audio->playSE("sound/missing.acb")->isValid());
    EXPECT_FLOAT_EQ(volumeOf("se_1005"), 0.5f);
    pass(0.4f);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(sheet->isValid());
    audio->setMute(true);
    EXPECT_FALSE(audio->playSE("se_1005")->isValid());
}

TEST_F(AudioTest, MusicGivesWayOnlyToWhatPlays) {
    audio->playBGM(TITLE, 0);
    audio->playAccentedSE("se_missing", 0.5f);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);
    audio->playAccentedSE("se_1005", 0.5f);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.4f);
    pass(0.4f);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);

    const auto isMusicPaused = [] { return kit::audio::playbacks().front().paused; };
    audio->playJingle("sound/se/battle-se.acb");
    EXPECT_TRUE(isMusicPaused());
    audio->playJingle("sound/missing.acb");
    EXPECT_FALSE(isMusicPaused());
    audio->playJingle("sound/se/battle-se.acb");
    pass(0.4f);
    EXPECT_FALSE(isMusicPaused());

    // Effects that were silenced before this launch.
    audio->setSeVolume(0);
    SetUp();
    audio->playBGM(TITLE, 0);
    audio->playAccentedSE("se_1005", 0.5f);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.8f);
}

TEST_F(AudioTest, ASingleVoiceTakesTurns) {
    audio->playSingleVoice(VOICES, "mypage_001");
    audio->playSingleVoice(VOICES, "mypage_002");
    EXPECT_EQ(kit::audio::playbacks().size(), 2u);
    pass(0.2f);
    EXPECT_EQ(volumeOf("mypage_001"), -1);
    EXPECT_EQ(volumeOf("mypage_002"), 1);
}

TEST_F(AudioTest, RemembersThePlayersVolumes) {
    audio->playBGM(TITLE, 0);
    audio->setBgmVolume(0.5f);
    audio->setVoiceVolume(0.25f);
    EXPECT_FLOAT_EQ(volumeOf("bgm_title_01"), 0.4f);
    Audio::destroyInstance();
    EXPECT_FLOAT_EQ(Audio::getInstance()->getBgmVolume(), 0.5f);
    EXPECT_FLOAT_EQ(Audio::getInstance()->getVoiceVolume(), 0.25f);
    // Without a kit, as at the end of a run without sound.
    Audio::getInstance()->applicationDidEnterBackground();
}

TEST_F(AudioTest, ClonesShareAPlayerButNotTheirSound) {
    const auto handle = AudioHandle::create();
    handle->load(VOICES);
    EXPECT_TRUE(handle->existCue("mypage_001"));
    EXPECT_FALSE(handle->existCue("se_1005"));
    EXPECT_EQ(handle->cues().front().name, "gacha_001");
    handle->play("", 0);
    const auto clone = handle->clone();
    clone->play("mypage_001", 0);
    clone->setVolume(0, 0.5f);
    pass(0.25f);
    EXPECT_NEAR(clone->getVolume(), 0.5f, 0.01f);
    EXPECT_EQ(volumeOf("gacha_001"), 1);
    pass(0.35f);
    EXPECT_FALSE(clone->isValid());
    EXPECT_TRUE(handle->isValid());
    clone->stopAll();
    pass(0.05f);
    EXPECT_FALSE(handle->isValid());
}

}  // namespace
