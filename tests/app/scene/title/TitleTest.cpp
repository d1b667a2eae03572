/*
 * Checks that the title and the home's refresh hold their own downloads back while an earlier one
 * is still building the stores. The earlier one is stopped at its first write, both scenes are
 * shown in turn, and then it is let through.
 */
#include "app/scene/title/Title.h"

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/parts/Loading.h"
#include "app/scene/home/HomeRefresh.h"
#include "engine/file/FileUtils.h"
#include "engine/net/HttpClient.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

using TitleTest = ScreenTest;

}  // namespace

TEST_F(TitleTest, ItsDownloadAndThatOfTheHomeWaitForAnEarlierOneThatStillFillsTheStores) {
    // A file in the place of their folder keeps the tables from being written.
    const std::string folder = FileUtils::writablePath() + "Caches/db";
    api::DataDownload::clearCachedDB();
    ASSERT_TRUE(FileUtils::write(folder, "", 0));
    bool isHeldUp = false;
    RefPtr<api::DataDownload> earlier = api::DataDownload::create();
    // The download does not end on this error but stays pending until retryWriteFile() is called,
    // which gives the scenes something to wait for.
    earlier->_onStorageError = [&isHeldUp](const std::string&, uint64_t) { isHeldUp = true; };
    earlier->request();
    ASSERT_TRUE(runUntil([&isHeldUp] { return isHeldUp; }));

    stage.show(make<Title>());
    for (int round = 0; round < 10; ++round) {
        ASSERT_TRUE(finish());
        settle();
    }
    EXPECT_FALSE(appData().getAssetBundle()) << "that begins with the title's own download";

    stage.show(make<HomeRefresh>());
    stage.frames(2);
    EXPECT_TRUE(parts::Loading::isShown());
    EXPECT_FALSE(HttpClient::getInstance()->isBusy());

    // An empty scene replaces the waiting one before the way is cleared.
    stage.show(Scene::create());
    FileUtils::removeFile(folder);
    earlier->retryWriteFile();
    // Waits for the end, so that no later test meets a build still under way.
    EXPECT_TRUE(runUntil([] { return !api::DataDownload::isBuilding(); }));
}

}  // namespace talvek::scene
