/*
 * Puts the program back to its state before launch. The order matters: hooks go first, so that
 * late answers do not reach the test that has ended; then the requests run out while the engine
 * still turns; and after that the records, the singletons and the stored files are dropped.
 */
#include "tests/Game.h"

#include <filesystem>

#include "app/api/Screens.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Loading.h"
#include "app/scene/SceneManager.h"
#include "engine/file/FileUtils.h"
#include "engine/file/UserDefaults.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Scheduler.h"
#include "lib/Api/Api.h"
#include "lib/Api/WsClient.h"
#include "lib/LocalSave.h"
#include "lib/Singleton.h"
#include "lib/UnixTime.h"
#include "lib/cc/WebView.h"
#include "tests/TestServer.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

// They may point into the test that has ended.
void unhook() {
    api::screens = {};
    WebView::onShouldStartLoading = nullptr;
    WebView::OnWillLoadUrl = nullptr;
    WebView::BASE_URL.clear();
    WsClient::destroyInstance();
    Api::destroyInstance();
}

void emptyStage() {
    parts::Loading::remove();
    Engine::getInstance()->setNotificationNode(nullptr);
    Engine::getInstance()->scheduler()->setTimeScale(1);
    Engine::getInstance()->setClearColor(Color4F::BLACK);
    const Stage empty;
}

void emptyWritableFolder() {
    // A save still being written could otherwise land in the folder after it was emptied.
    parameter::localsave::waitForWriter();
    // This one stays open.
    UserDefaults::getInstance()->reset();
    std::error_code error;
    // Given an error code, the iterator does not throw when the folder cannot be opened: the loop
    // is then passed over.
    for (const auto& entry : std::filesystem::directory_iterator(FileUtils::writablePath(), error)) {
        if (entry.path().filename().string().rfind("UserDefaults", 0) != 0) std::filesystem::remove_all(entry, error);
    }
}

}  // namespace

void resetGame() {
    unhook();
    emptyStage();
    // What is still under way must not arrive in the next test.
    runUntil([] { return !HttpClient::getInstance()->isBusy(); });
    // Once more, since the answers awaited above may have put something on stage.
    emptyStage();

    parameter::Produce::getInstance()->deleteFromSaveData();
    // The player's records point into the rules.
    parameter::user::Data::destroyInstance();
    SingletonBase::destroyAll();
    UnixTime::destroyInstance();
    RefCounted::drain();
    scene::Manager::purgeCachedData();
    emptyWritableFolder();
}
