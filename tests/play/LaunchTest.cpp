/*
 * Tests how a client gets from its launch to a full set of rules when its process is killed, a
 * table is damaged, the line breaks or the server refuses. The set-up fills the cache once and
 * remembers the number of rows, and launch() repeats the start and compares with it. Popups gather
 * in notices, where answer() presses their buttons. For the killed client the program starts
 * itself again as a child, told by environment variables what to do, and the parent then goes on
 * with the cache the child left.
 */
#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/api/StartupFlow.h"
#include "app/api/chat/ApiChat.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/file/FileUtils.h"
#include "lib/Api/Api.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "tests/BreakingLine.h"
#include "tests/SampleServer.h"
#include "tests/TestServer.h"

using namespace talvek;

namespace {

// The set-up is a first launch: the device holds nothing, the player registers, signs in and downloads all.
class Launch : public SampleServerTest {
protected:
    void SetUp() override {
        SampleServerTest::SetUp();
        // The rows of this first download are the measure for each launch() to come. With none,
        // zero would be compared with zero and prove nothing, so the set-up stops here.
        rows = countRows();
        ASSERT_GT(rows, 0u);
    }

    static size_t countRows() { return rules().getCharacters().size() + rules().getComics().size() + rules().getStyles().size(); }
    static std::vector<std::filesystem::path> tables() {
        std::vector<std::filesystem::path> files;
        for (const auto& file : std::filesystem::directory_iterator(FileUtils::writablePath() + "Caches/db"))
            files.push_back(file.path());
        return files;
    }
    std::shared_ptr<api::StartupFlow> createFlow() {
        const auto flow = api::StartupFlow::create();
        flow->_onGivenUp = [this] { ++errors; };
        return flow;
    }
    // The steps up to the download, as after a new start. Whether it ends well, with all rules and the player's data.
    bool launch() {
        // The rules are thrown away and the coins set to zero, so that the row count and the
        // positive balance checked at the end have to be brought back by this launch.
        parameter::master::Data::destroyInstance();
        player().coin = 0;
        finishes = errors = 0;
        const auto flow = createFlow();
        flow->registerUser([&] { flow->authorize([&] { flow->downloadData([&](auto&) { ++finishes; }); }); });
        if (!runUntil([&] {
                // The player asks again as long as it takes.
                if (!notices.empty()) answer();
                return finishes + errors > 0;
            }))
            return false;
        return finishes == 1 && countRows() == rows && player().coin > 0;
    }
    // Presses the popup's last button.
    void answer() {
        // A copy, since clear() destroys the one in the list. The list is emptied before the
        // press, so that a popup which the press brings up at once is kept for the next answer().
        // There must be a notice, and it must have a button.
        const api::Notice notice = notices.front();
        notices.clear();
        ++answered;
        call(notice.buttons.back().onPress);
        call(notice.onClose);
    }

    size_t rows = 0;
    int finishes = 0, errors = 0, answered = 0;
};

// Whether the cache then has all that is offered in the folder.
bool updateAssets(const std::string& offered) {
    const SampleServer server({"--assets", offered});
    const auto bundle = RefPtr<AssetBundle>::adopt(new AssetBundle);
    bundle->initWithPath(server.url("/dl/prd/assets/"), "manage/assests.db", "");
    if (!runUntil([&] { return bundle->isFinished(); })) return false;
    const std::string cache = FileUtils::writablePath() + "Caches/assets/";
    for (const auto& file : std::filesystem::directory_iterator(offered))
        if (FileUtils::readText(file.path()) != FileUtils::readText(cache + file.path().filename().string())) return false;
    return bundle->isCurrent();
}

// Counts folders as well as files, at any depth. Thanks to the error code a folder that does not
// exist yet counts as 0 instead of throwing: the watcher of the killed client asks before anything
// is cached.
size_t countFiles(const std::string& folder) {
    std::error_code error;
    const std::filesystem::recursive_directory_iterator files(folder, error);
    return size_t(std::distance(begin(files), end(files)));
}

// What the other process is told: its writable folder, the offered assets, and after how many cached files it is killed.
constexpr auto KILLED_FOLDER = "KILLED_FOLDER", KILLED_ASSETS = "KILLED_ASSETS", KILLED_AFTER = "KILLED_AFTER";

class KilledLaunch : public SampleServerTest {
protected:
    void SetUp() override {
        const char* const folder = std::getenv(KILLED_FOLDER);
        if (!folder) GTEST_SKIP() << "only for the test that starts it";
        // Nobody comes back to the usual one.
        std::filesystem::remove_all(FileUtils::writablePath() + "..");
        FileUtils::setRoots(".", folder);
        // The watcher has to run before the base's set-up, as that already downloads the tables
        // and the smaller count is reached there. It takes the path after setRoots(), so it
        // watches the child's own folder. It is detached because the signal ends the whole
        // process, and nobody is left to join it.
        std::thread([caches = FileUtils::writablePath() + "Caches", count = std::stoul(std::getenv(KILLED_AFTER))] {
            while (countFiles(caches) < count) continue;
            std::raise(SIGKILL);
        }).detach();
        SampleServerTest::SetUp();
    }
};

}  // namespace

TEST_F(KilledLaunch, DISABLED_RunsUntilThen) { updateAssets(std::getenv(KILLED_ASSETS)); }

TEST_F(Launch, AKilledClientStartsAgainWithWholeFiles) {
    const std::string folder = FileUtils::writablePath() + "killed", offered = FileUtils::writablePath() + "offered/";
    const std::string caches = FileUtils::writablePath() + "Caches";
    // File i holds 1000 * i bytes of the value i, from an empty 0.png to 99000 bytes in 99.png. No
    // two are alike, so a file cut short or mixed up shows in updateAssets().
    for (int i = 0; i < 100; ++i) {
        const std::string content(size_t(1000 * i), char(i));
        FileUtils::write(offered + std::to_string(i) + ".png", content.data(), content.size());
    }
    const size_t tableCount = tables().size();
    // The smaller count strikes while the tables arrive, the larger one when the assets do. With
    // 30 tables they would be 15 and 80.
    for (const size_t count : {tableCount / 2, tableCount + 50}) {
        setenv(KILLED_FOLDER, folder.c_str(), 1);
        setenv(KILLED_ASSETS, offered.c_str(), 1);
        setenv(KILLED_AFTER, std::to_string(count).c_str(), 1);
        // The path is read before the shell starts, as /proc/self/exe names whoever reads it. The
        // sharding variables are taken away, or gtest could assign the one chosen test to another
        // shard and run nothing.
        const std::string program = std::filesystem::read_symlink("/proc/self/exe");
        const int status = std::system(("env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX " + program +
                                        " --gtest_filter=KilledLaunch.* --gtest_also_run_disabled_tests > /dev/null 2>&1")
                                           .c_str());
        // A shell reports a command that died of a signal as 128 plus the signal's number, here
        // 128 + 9 = 137. A child that came to its regular end fails this check.
        EXPECT_EQ(WEXITSTATUS(status), 128 + SIGKILL);
        std::filesystem::remove_all(caches);
        std::filesystem::rename(folder + "/Caches", caches);
        EXPECT_GE(countFiles(caches), count);
        EXPECT_TRUE(launch()) << count;
        EXPECT_TRUE(updateAssets(offered)) << count;
        std::filesystem::remove_all(folder);
    }
    AssetBundle::cleanup();
    FileUtils::removeDirectory(offered);
}

TEST_F(Launch, OnlyTablesThatChangedAreSentAgain) {
    const int32_t version = appData().getCommonApiResponse().masterDataVersion;
    EXPECT_NE(version, 0);
    const auto old = std::filesystem::last_write_time(tables().front()) - std::chrono::hours(1);
    for (const auto& file : tables()) std::filesystem::last_write_time(file, old);
    EXPECT_TRUE(launch());
    EXPECT_EQ(appData().getCommonApiResponse().masterDataVersion, version);
    for (const auto& file : tables()) EXPECT_EQ(std::filesystem::last_write_time(file), old) << file;

    // A damaged one costs nothing but a second request.
    FileUtils::write(tables().front(), "damaged", 7);
    EXPECT_TRUE(launch());
    // Looks at another table than the damaged one, which has a new time already from the write
    // above. So the second request brings more than the table that was damaged.
    EXPECT_NE(std::filesystem::last_write_time(tables().back()), old);
    EXPECT_EQ(answered, 0);

    // So does a lost one.
    const std::string lost = tables().front();
    FileUtils::removeFile(lost);
    EXPECT_TRUE(launch());
    EXPECT_TRUE(FileUtils::fileExists(lost));
    EXPECT_EQ(answered, 0);
}

TEST_F(Launch, ABrokenLineIsAskedAgain) {
    api::DataDownload::clearCachedDB();
    const BreakingLine line(server.url("/http/"), 40000);
    Api::getInstance()->setHttpURL(line.url(server.url("/http/")));
    EXPECT_TRUE(launch());
    EXPECT_GT(answered, 0);
    EXPECT_EQ(errors, 0);
}

TEST_F(Launch, RefusalsReachThePlayer) {
    std::string told;
    std::vector<api::Notice> shown;
    api::screens.showMaintenance = [&](const std::string& title, const std::string&) { told = title; };
    const auto flow = createFlow();
    // Closes the error's popup, which is the last to know the request.
    const auto download = [&](const std::string& fault) {
        finishes = errors = 0;
        shown.clear();
        told.clear();
        server.order(fault);
        flow->downloadData([&](auto&) { ++finishes; });
        EXPECT_TRUE(runUntil([&] {
            // Replaced only when there is something new, so that a later empty round does not wipe
            // what the checks below need. The popups are kept, but their hold on the request is
            // not.
            if (!notices.empty()) shown = std::exchange(notices, {});
            for (api::Notice& notice : shown) notice.request = nullptr;
            RefCounted::drain();
            return finishes + errors > 0;
        })) << fault;
        return finishes > 0;
    };
    EXPECT_FALSE(download("maintenance"));
    EXPECT_EQ(told, "점검 안내");
    EXPECT_TRUE(shown.empty());
    EXPECT_FALSE(download("new-version"));
    EXPECT_EQ(shown.size(), 1u);
    EXPECT_FALSE(download("refused-retry"));
    EXPECT_EQ(shown.at(0).buttons.size(), 1u) << "only the title starts the download again";
    // Sent again with the right one, before anybody notices.
    EXPECT_TRUE(download("wrong-token"));
}

TEST_F(Launch, TheChatWaitsWhileTheStoresAreFilled) {
    api::ApiChat chat;
    int items = 0;
    chat._onReceiveChat = [&](const auto&) { ++items; };
    // The download stands still in the middle.
    const std::string blocked = tables().front();
    api::DataDownload::clearCachedDB();
    // A folder with something in it stands where the table's file belongs, so the file cannot be
    // written and a popup comes up. The name had to be taken before the cache was cleared.
    std::filesystem::create_directories(blocked + "/inside");
    api::StartupFlow::create()->downloadData([&](auto&) { ++finishes; });
    ASSERT_TRUE(runUntil([&] { return !notices.empty(); }));
    chat.applyResponse({{"cn", int(parameter::ChatData::GET_RARE_5)}});
    EXPECT_EQ(items, 0);
    std::filesystem::remove_all(blocked);
    answer();
    EXPECT_TRUE(runUntil([&] { return finishes > 0; }));
    // Exactly one: the message held back is delivered once the download is through, neither lost
    // nor repeated.
    EXPECT_EQ(items, 1);
}

TEST_F(Launch, WithoutRoomForATableTheDownloadWaits) {
    api::DataDownload::clearCachedDB();
    const std::string folder = FileUtils::writablePath() + "Caches/db";
    FileUtils::write(folder, "in the way", 10);
    createFlow()->downloadData([&](auto&) { ++finishes; });
    ASSERT_TRUE(runUntil([&] { return !notices.empty(); }));
    EXPECT_EQ(notices.front().text, "디스크 공간이 부족합니다.\n빈 용량을 확인해 주세요.");
    EXPECT_EQ(finishes, 0);
    FileUtils::removeFile(folder);
    answer();
    ASSERT_TRUE(runUntil([&] { return finishes > 0; }));
    EXPECT_GT(tables().size(), 10u);
}
