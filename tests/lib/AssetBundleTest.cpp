#include "lib/AssetBundle/AssetBundle.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include <chrono>
#include <filesystem>

#include "engine/file/FileUtils.h"
#include "lib/AssetBundle/Manifest.h"
#include "tests/BreakingLine.h"
#include "tests/ExpectedAssertion.h"
#include "tests/SampleServer.h"
#include "tests/TestServer.h"

using namespace talvek;
using testing::ElementsAre;

namespace {

class Assets : public testing::Test {
protected:
    void TearDown() override {
        AssetBundle::cleanup();
        AssetBundle::s_certificatePath.clear();
        FileUtils::removeDirectory(offered);
    }

    std::string text(const std::string& name) const { return FileUtils::readText(cache + name); }

    // Not started yet. Errors are counted, and not retried by themselves.
    RefPtr<AssetBundle> make() {
        const auto bundle = RefPtr<AssetBundle>::adopt(new AssetBundle);
        size = finishes = errors = 0;
        bundle->_onUpdateRequired = [this, start = bundle->_onUpdateRequired](uint64_t bytes) {
            size += bytes;
            start(bytes);
        };
        bundle->_onFinished = [this] { ++finishes; };
        bundle->_onNetworkError = [this](const std::string&, const std::string&, long) { ++errors; };
        bundle->_onStorageError = [this](const std::string&, uint64_t) { ++errors; };
        return bundle;
    }
    RefPtr<AssetBundle> update(const std::string& url, const std::string& package = "") {
        const auto bundle = make();
        bundle->initWithPath(url, package.empty() ? "manage/assests.db" : ".db", package);
        EXPECT_TRUE(runUntil([&] { return finishes > 0; }));
        EXPECT_TRUE(bundle->isCurrent());
        EXPECT_EQ(bundle->getProgressRate(), 1);
        return bundle;
    }

    const std::string offered = FileUtils::writablePath() + "offered/";
    const std::string cache = FileUtils::writablePath() + "Caches/assets/";
    uint64_t size = 0;
    int finishes = 0, errors = 0;
};

class OfferedAssets : public Assets {
protected:
    void offer(const std::string& name, const std::string& content) const {
        FileUtils::write(offered + name, content.data(), content.size());
    }
    SampleServer server{{"--assets", offered}};
    const std::string url = server.url("/dl/prd/assets/");
};

}  // namespace

TEST_F(OfferedAssets, OnlyWhatChangedIsFetched) {
    offer("a.txt", "packed on its way");
    offer("kept.txt", "kept");
    offer("2d/b c.png", "as it is");
    offer("3d/room/.package", "-");
    offer("3d/room/wall.png", "of the sub package");
    const auto first = update(url);
    EXPECT_EQ(text("a.txt"), "packed on its way");
    EXPECT_EQ(text("2d/b c.png"), "as it is");
    EXPECT_FALSE(FileUtils::fileExists(cache + "3d/room/wall.png"));
    EXPECT_THAT(first->getSubPackages(), ElementsAre("3d/room/"));
    update(url, "3d/room/");
    EXPECT_EQ(text("3d/room/wall.png"), "of the sub package");

    // An index that can't be read for now isn't damaged.
    sqlite3* other = nullptr;
    sqlite3_open((cache + "manage/assests.db").c_str(), &other);
    sqlite3_exec(other, "pragma locking_mode = exclusive; begin exclusive", nullptr, nullptr, nullptr);
    update(url);
    EXPECT_GT(size, 0u);
    sqlite3_close(other);

    const auto second = update(url);
    EXPECT_EQ(size, 0u);
    EXPECT_EQ(second->getVersion(), first->getVersion());
    EXPECT_THAT(second->getSubPackages(), ElementsAre("3d/room/"));

    offer("a.txt", "new");
    FileUtils::removeFile(offered + "2d/b c.png");
    offer("2d", "a file where a folder was");
    FileUtils::removeDirectory(offered + "2d");
    offer("2d", "a file where a folder was");
    FileUtils::removeFile(cache + "kept.txt");
    const auto third = update(url);
    EXPECT_EQ(size, 3u + 25u + 4u);
    EXPECT_EQ(text("kept.txt"), "kept") << "was lost";
    EXPECT_EQ(text("a.txt"), "new");
    EXPECT_EQ(text("2d"), "a file where a folder was");
    EXPECT_NE(third->getVersion(), first->getVersion());
}

TEST_F(OfferedAssets, ABadLineCostsNothing) {
    for (int i = 0; i < 20; ++i) offer(std::to_string(i) + ".png", std::string(60000, char('a' + i)));
    server.order("damaged-asset 2");
    const BreakingLine line(url, 20000);
    update(line.url(url));
    EXPECT_EQ(errors, 0);
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(text(std::to_string(i) + ".png") == std::string(60000, char('a' + i))) << i;
}

TEST_F(OfferedAssets, ASuspendedUpdateEndsSoonAndGoesOnLater) {
    offer("a.png", "a");
    offer("b.png", std::string(1000, 'b'));
    server.order("slow-asset 4");
    const auto bundle = make();
    bundle->initWithPath(url, "manage/assests.db", "");
    ASSERT_TRUE(runUntil([&] { return size > 0; }));
    const auto start = std::chrono::steady_clock::now();
    bundle->suspend();
    ASSERT_TRUE(runUntil([&] { return finishes > 0; }));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    EXPECT_FALSE(bundle->isCurrent());
    EXPECT_EQ(bundle->getVersion(), "");

    server.order("slow-asset 0");
    update(url);
    EXPECT_EQ(text("b.png"), std::string(1000, 'b'));
}

TEST_F(OfferedAssets, WithoutRoomTheUpdateWaits) {
    offer("folder/a.png", "a");
    FileUtils::write(cache + "folder", "in the way", 10);
    const auto bundle = make();
    bundle->initWithPath(url, "manage/assests.db", "");
    ASSERT_TRUE(runUntil([&] { return errors > 0; }));
    EXPECT_EQ(bundle->getStorageErrorCount(), 1);
    EXPECT_EQ(bundle->_requiredFreeSpace, 1u);
    FileUtils::removeFile(cache + "folder");
    bundle->retry();
    EXPECT_EQ(bundle->getStorageErrorCount(), 0);
    ASSERT_TRUE(runUntil([&] { return finishes > 0; }));
    EXPECT_EQ(text("folder/a.png"), "a");
}

TEST_F(Assets, AManifestCannotWriteOutsideTheCache) {
    const ExpectedAssertion badInput;
    const TestServer server;
    FileUtils::write(FileUtils::writablePath() + "Caches/save", "mine", 4);
    // In the order of the list, so that "good" comes last.
    const std::string files =
        "..%2Fsave|x%2F..%2F..%2Fsave|%2Ftmp%2Ftalvek-outside|manage%2Fassests.db-wal|a%2F%2Fb|c%2F|clash|clash%2Finner|good";
    update(server.url("http", "/assets/" + files + "/"));
    EXPECT_EQ(text("good"), "good");
    EXPECT_EQ(FileUtils::readText(FileUtils::writablePath() + "Caches/save"), "mine");
    EXPECT_FALSE(std::filesystem::exists("/tmp/talvek-outside"));
    EXPECT_FALSE(FileUtils::fileExists(cache + "a/b"));
    update(server.url("http", "/assets/" + files + "/"));
    EXPECT_EQ(size, 0u);
    EXPECT_FALSE(VersionManifest().read(std::vector<uint8_t>(200'000, '[')));
}

TEST_F(Assets, AFileWithoutEndIsBrokenOff) {
    TestServer server;
    server.fail("endless");
    const auto bundle = make();
    bundle->initWithPath(server.url("http", "/assets/good/"), "manage/assests.db", "");
    ASSERT_TRUE(runUntil([&] { return errors > 0; }));
    bundle->retry();
    EXPECT_TRUE(runUntil([&] { return finishes > 0; }));
    EXPECT_EQ(text("good"), "good");
}

TEST_F(Assets, OnlyTheRightCertificateIsTrusted) {
    const TestServer server;
    const std::string url = server.url("https", "/assets/good/");
    const auto isRefused = [&](const std::string& url) {
        const auto bundle = make();
        bundle->initWithPath(url, "manage/assests.db", "");
        EXPECT_TRUE(runUntil([&] { return errors + finishes > 0; }));
        const bool refused = errors > 0;
        EXPECT_EQ(bundle->getNetworkErrorCount(), errors);
        bundle->suspend();
        EXPECT_TRUE(runUntil([&] { return finishes > 0; }));
        return refused;
    };
    EXPECT_TRUE(isRefused(url)) << "signed by nobody known";
    AssetBundle::s_certificatePath = server.certificate();
    EXPECT_TRUE(isRefused(std::string(url).replace(url.find("127.0.0.1"), 9, "localhost"))) << "of another host";
    EXPECT_FALSE(isRefused(url));
    EXPECT_EQ(text("good"), "good");
}
