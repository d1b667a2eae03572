/*
 * Checks that an asset package is downloaded again once its content on the server has changed. The
 * fixture serves a folder of offered files, and enterRoom() stands for a start of the game: a new
 * AssetUpdates fetches the main bundle, then that of the package, and the wall is read from the
 * cache. The test does this for two contents without clearing the cache in between.
 */
#include "app/appdata/AssetUpdates.h"

#include <gtest/gtest.h>

#include "app/Settings.h"
#include "app/URLSelector.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Jni.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "tests/SampleServer.h"
#include "tests/TestServer.h"

using namespace talvek;
using appdata::AssetUpdates;

namespace {

constexpr auto PACKAGE = "3d/room/", WALL = "3d/room/wall.png";

class AssetUpdatesTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(Jni::startVm());
        ASSERT_TRUE(Jni::script("reset"));
        Settings::current().servers.assets = server.url("/dl/prd/assets/");
        // Made anew at its next use, the selector takes up the address set above.
        URLSelector::destroyInstance();
        offer("3d/room/.package", "-");
    }
    void TearDown() override {
        Settings::current().servers.assets.clear();
        URLSelector::destroyInstance();
        AssetBundle::cleanup();
        FileUtils::removeDirectory(offered);
    }

    void offer(const std::string& name, const std::string& content) const {
        FileUtils::write(offered + name, content.data(), content.size());
    }
    // What the room looks like when it is entered twice after a start of the game.
    static std::string enterRoom() {
        AssetUpdates updates;
        // The updater holds its bundle only while it is at work, so none left means that this step
        // is done.
        const auto finish = [&] { return runUntil([&] { return !updates.getAssetBundle(); }); };
        updates.createAssetBundle("", AssetUpdates::ASSET_BUNDLE_MANAGE_FILE_PATH, "", nullptr, false);
        EXPECT_TRUE(finish());
        const auto enter = [&] {
            return updates.createSubAssetBundle("", AssetUpdates::SUB_ASSET_BUNDLE_MANAGE_FILE_PATH, PACKAGE, nullptr);
        };
        enter();
        EXPECT_TRUE(finish());
        EXPECT_FALSE(enter()) << "only the first time";
        return FileUtils::readText(FileUtils::writablePath() + "Caches/assets/" + WALL);
    }

    // Must stand before the server, which receives this path when it is constructed.
    const std::string offered = FileUtils::writablePath() + "offered/";
    const SampleServer server{{"--assets", offered}};
};

}  // namespace

TEST_F(AssetUpdatesTest, APackageIsRenewedAtTheNextStart) {
    for (const std::string wall : {"white", "red"}) {
        offer(WALL, wall);
        EXPECT_EQ(enterRoom(), wall);
    }
}
