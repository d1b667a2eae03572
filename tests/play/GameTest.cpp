#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/host/Jni.h"
#include "tests/SampleServer.h"

using namespace engine;

namespace {

// What the game's process is told.
constexpr auto GAME_FOLDER = "GAME_FOLDER", GAME_STEPS = "GAME_STEPS";
// Its exit code when all steps were done: unlike that of a program in which no test ran.
constexpr int PLAYED = 42;

// The first movie passes faster than it would by waiting.
const std::string START = "frames 170; see _start; press tapToStart;";

// The whole game, from its launch to the last step, each time in a process of its own: its device is a folder that stays.
class Game : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder + "/package");
        for (const char* const part : {"assets", "fonts"})
            std::filesystem::create_symlink(std::filesystem::absolute(std::string(TEST_PACKAGE "/") + part),
                                            folder + "/package/" + part);
    }

    // Whether all steps could be done. The first request of a launch only asks for the time.
    bool play(const SampleServer& server, const std::string& steps) const {
        std::ifstream file("sample/settings.json");
        std::stringstream settings;
        settings << file.rdbuf();
        std::string text = settings.str();
        const std::string address = server.url("").substr(std::string("http://").size());
        for (size_t at; (at = text.find("@SERVER@")) != std::string::npos;) text.replace(at, 8, address);
        std::ofstream(folder + "/package/settings.json") << text;

        setenv(GAME_FOLDER, folder.c_str(), 1);
        setenv(GAME_STEPS, steps.c_str(), 1);
        const std::string program = std::filesystem::read_symlink("/proc/self/exe");
        const int status = std::system(("env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX " + program +
                                        " --gtest_filter=Game.DISABLED_Plays --gtest_also_run_disabled_tests")
                                           .c_str());
        return WEXITSTATUS(status) == PLAYED;
    }

    const std::string folder = std::filesystem::absolute(FileUtils::writablePath() + "game").string();
};

}  // namespace

// Not a test: what the others start.
TEST_F(Game, DISABLED_Plays) {
    const char* const data = std::getenv(GAME_FOLDER);
    if (!data) GTEST_SKIP() << "only for the tests that start it";
    ASSERT_TRUE(Jni::startVm());
    const int code = Application::getInstance()->run({"--offscreen", "--assets", data + std::string("/package"), "--data",
                                                      data + std::string("/data"), "--do", std::getenv(GAME_STEPS)});
    std::fflush(nullptr);
    _exit(code == 0 ? PLAYED : code);
}

TEST_F(Game, TheFirstLaunchLeadsIntoTheTutorialAndTheNextGoesOnThere) {
    const SampleServer server;
    EXPECT_TRUE(play(server, START + "press _leftButton; frames 30; press tapToStart; see _termsButton; press _rightButton;"
                                     "press skipButton; press _rightButton; scene Novel"));
    EXPECT_TRUE(play(server, START + "scene Novel"));
}

TEST_F(Game, WhoSkipsTheTutorialComesHomeAsSoonAsTheDeviceHasRoomForTheAssets) {
    const SampleServer server({"--skip-tutorial"});
    EXPECT_TRUE(play(server, "java answer getFreeDiskSpace 0; java reply openKeyboard nativeDoneCallback|벨모라;" + START +
                                 "press _rightButton; frames 30; press _rightButton; press _namePlaceSprite; press _centerButton;"
                                 "frames 60; see _start; press tapToStart; see _downloadGaugeBig; see _centerButton;"
                                 "java answer getFreeDiskSpace 6000000000; press _centerButton; scene Home"));
    EXPECT_TRUE(play(server, START + "scene Home"));
}

// The player reads what is wrong, and then gets on.
TEST_F(Game, AStartWithAnErrorGoesOnWhenTheErrorIsOver) {
    for (const char* const fault : {"cut", "maintenance"}) {
        SampleServer server;
        server.order(fault + std::string(" 2"));
        EXPECT_TRUE(play(server,
                         "frames 170; press _centerButton; frames 60; see _start; press tapToStart; frames 90;"
                         "see _start; press tapToStart; see _termsButton"))
            << fault;
        std::filesystem::remove_all(folder + "/data");
    }
}

TEST_F(Game, AnOldVersionIsLedToTheStore) {
    SampleServer server;
    server.order("new-version 2");
    EXPECT_TRUE(play(server, "frames 170; press _centerButton; frames 10; see _centerButton; log " + folder + "/journal"));
    std::stringstream journal;
    journal << std::ifstream(folder + "/journal").rdbuf();
    EXPECT_NE(journal.str().find("open http://"), std::string::npos);
}

TEST_F(Game, NothingIsLostWhenThePlayerLooksAwayDuringTheDownload) {
    const SampleServer server;
    EXPECT_TRUE(
        play(server, "frames 3; away; return; frames 5; away; return; frames 20; away; return;" + START + "see _termsButton"));
}
