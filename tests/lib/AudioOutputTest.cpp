#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>
#include <vector>

#include "engine/file/FileUtils.h"
#include "engine/file/UserDefaults.h"
#include "engine/kit/Kit.h"
#include "engine/kit/Speaker.h"
#include "lib/Audio.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

constexpr int RATE = 44100, AMPLITUDE = 10000;
constexpr int MUSIC_HERTZ = 400, EFFECT_HERTZ = 1000, VOICE_HERTZ = 500;
// A tenth of a second, which holds whole periods of every tone here.
constexpr size_t HEARD_FRAMES = RATE / 10, FRAME_BYTES = 4;
// More than the device and its file may hold back.
constexpr size_t UNDER_WAY_BYTES = 32 * 1024;

template <class Number>
void append(std::string& bytes, std::initializer_list<Number> numbers) {
    for (const Number number : numbers) bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

std::string sineAsWav(int hertz, int seconds) {
    const uint32_t size = RATE * seconds * 2;
    std::string bytes = "RIFF";
    append<uint32_t>(bytes, {size + 36});
    bytes += "WAVEfmt ";
    // One channel of 16 bits.
    append<uint32_t>(bytes, {16, 0x10001, RATE, RATE * 2, 0x100002});
    bytes += "data";
    append<uint32_t>(bytes, {size});
    for (int i = 0; i < RATE * seconds; ++i)
        append(bytes, {static_cast<int16_t>(AMPLITUDE * std::sin(2 * M_PI * hertz * i / RATE))});
    return bytes;
}

// Listens to what reaches the device, through SDL's driver that writes it to a file.
class AudioOutputTest : public testing::Test {
protected:
    void SetUp() override {
        write("music.wav", sineAsWav(MUSIC_HERTZ, 1));
        write("effect.wav", sineAsWav(VOICE_HERTZ, 60));
        write("music.acb", "music 0 " + folder + "music.wav");
        write("effects.acb", "effect 30 " + folder + "effect.wav 2");
        write("voices.acb", "line 60 " + folder + "effect.wav");
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", "5", 1);
        ASSERT_TRUE(kit::speaker::open());
        Audio::destroyInstance();
        audio = Audio::getInstance();
        audio->initWithAcf("");
        audio->loadSEPackage("effects.acb");
    }
    void TearDown() override {
        for (const char* key : {"Audio::BGM_VOLUME", "Audio::SE_VOLUME", "Audio::VOICE_VOLUME"})
            UserDefaults::getInstance()->setDataForKey(key, {});
        Audio::destroyInstance();
        kit::speaker::close();
    }
    void write(const std::string& name, const std::string& bytes) { FileUtils::write(folder + name, bytes.data(), bytes.size()); }
    void pass(float seconds) {
        stage.frame(seconds);
        kit::advance(seconds);
    }
    // How strong this tone is in what comes next, as a part of its file's strength.
    double heard(int hertz) const {
        const size_t begin = std::filesystem::file_size(recording) / FRAME_BYTES * FRAME_BYTES + UNDER_WAY_BYTES;
        while (std::filesystem::file_size(recording) < begin + HEARD_FRAMES * FRAME_BYTES)
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        std::vector<int16_t> samples(HEARD_FRAMES * 2);
        std::ifstream(recording, std::ios::binary)
            .seekg(begin)
            .read(reinterpret_cast<char*>(samples.data()), HEARD_FRAMES * FRAME_BYTES);
        double sine = 0, cosine = 0;
        for (size_t i = 0; i < HEARD_FRAMES; ++i) {
            sine += samples[i * 2] * std::sin(2 * M_PI * hertz * i / RATE);
            cosine += samples[i * 2] * std::cos(2 * M_PI * hertz * i / RATE);
        }
        return std::hypot(sine, cosine) * 2 / HEARD_FRAMES / AMPLITUDE;
    }

    Stage stage;
    const std::string folder = FileUtils::writablePath(), recording = folder + "recording.raw";
    Audio* audio = nullptr;
};

TEST_F(AudioOutputTest, TheDeviceGetsFadesVolumesPausesAndLoops) {
    constexpr double CLOSE = 0.02;
    audio->playBGM("music.acb", 2);
    pass(0.5f);
    EXPECT_NEAR(heard(MUSIC_HERTZ), 0.25, CLOSE);
    pass(1.5f);
    EXPECT_NEAR(heard(MUSIC_HERTZ), 1, CLOSE);

    audio->setBgmVolume(0.6f);
    audio->setSeVolume(0.2f);
    audio->setVoiceVolume(0.4f);
    audio->playVoice("voices.acb", "line");
    const auto effect = audio->playSE("effect");
    pass(0.1f);
    EXPECT_NEAR(heard(MUSIC_HERTZ), 0.6, CLOSE);
    EXPECT_NEAR(heard(EFFECT_HERTZ), 0.2, CLOSE) << "an octave above its file";
    EXPECT_NEAR(heard(VOICE_HERTZ), 0.4, CLOSE);

    audio->applicationDidEnterBackground();
    EXPECT_EQ(heard(MUSIC_HERTZ), 0);
    effect->pause();
    audio->applicationWillEnterForeground();
    pass(0.1f);
    EXPECT_NEAR(heard(EFFECT_HERTZ), 0, CLOSE);
    EXPECT_NEAR(heard(MUSIC_HERTZ), 0.6, CLOSE) << "beyond the end of its file by now";

    effect->resume();
    audio->stopBGM(0);
    pass(0.1f);
    EXPECT_NEAR(heard(MUSIC_HERTZ), 0, CLOSE);
    EXPECT_NEAR(heard(EFFECT_HERTZ), 0.2, CLOSE);
}

}  // namespace
