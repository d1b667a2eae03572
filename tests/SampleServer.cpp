/*
 * Starts the sample world's server and signs a new player in before each test. `SetUp` points the
 * game's `Api` at the port from the greeting, then registers, authorizes, downloads and goes home.
 * Each step starts in the callback of the one before, while `runUntil` turns the engine.
 */
#include "tests/SampleServer.h"

#include "app/api/ApiConfig.h"
#include "app/api/StartupFlow.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/host/Jni.h"
#include "engine/net/HttpClient.h"
#include "lib/Api/Api.h"
#include "tests/TestServer.h"

using namespace talvek;

namespace {
constexpr auto CIPHER_KEY = "0123456789012345";

std::vector<std::string> command(std::vector<std::string> options) {
    options.insert(options.begin(), {"/usr/bin/python3", "sample/server", "--piped"});
    return options;
}
}  // namespace

// `_process` is declared before `_port`, so the greeting is there when the port is read from it.
SampleServer::SampleServer(std::vector<std::string> options)
    : _process(command(std::move(options))), _port(std::stoi(_process.greeting())) {}

std::string SampleServer::url(const std::string& path, const std::string& protocol) const {
    return protocol + "://127.0.0.1:" + std::to_string(_port) + path;
}

void SampleServerTest::SetUp() {
    ASSERT_TRUE(Jni::startVm());
    ASSERT_TRUE(Jni::script("reset"));
    Api& api = *Api::getInstance();
    api.setHttpURL(server.url("/http/"));
    api.setWsURL(server.url("/ws/%s/", "ws"), false);
    api._cipherKey = api._cipherIV = CIPHER_KEY;
    api::setup();
    api::screens = {};
    api::screens.show = [this](const api::Notice& notice) { notices.push_back(notice); };

    parameter::user::Data::s_credentialKey = "01234567890123456789012345678901";
    player().setAuthId(0, "", "");
    const auto flow = api::StartupFlow::create();
    bool isHome = false;
    flow->registerUser([&] { flow->authorize([&] { download([&] { flow->homeBefore([&] { isHome = true; }); }); }); });
    // A notice ends the wait early; `isHome` tells that case and the time limit from success.
    ASSERT_TRUE(runUntil([&] { return isHome || !notices.empty(); }) && isHome);
}

void SampleServerTest::TearDown() {
    // The hook holds a pointer to this fixture and must not outlive it.
    api::screens = {};
    player().setAuthId(0, "", "");
}

void SampleServerTest::download(const std::function<void()>& onFinish) {
    const auto flow = api::StartupFlow::create();
    flow->_onGivenUp = [] { FAIL() << "no download"; };
    flow->downloadData([onFinish](auto&) { call(onFinish); });
}

bool SampleServerTest::finish() {
    return runUntil([] { return !engine::HttpClient::getInstance()->isBusy(); });
}
