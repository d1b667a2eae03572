#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>

#include "engine/event/EventDispatcher.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Api/ApiHttp.h"
#include "lib/Api/ApiWs.h"
#include "lib/Api/WsClient.h"
#include "lib/Events.h"
#include "tests/TestServer.h"

using namespace talvek;
using testing::ElementsAre;

namespace {

// Whether a finger reaches the scenes.
bool isScreenOpen() {
    EventDispatcher& dispatcher = *Engine::getInstance()->dispatcher();
    bool isOpen = false;
    RefPtr<TouchListener> listener = TouchListener::create();
    listener->onTouchBegan = [&isOpen](Touch*, Event*) { return isOpen = true; };
    dispatcher.add(listener);
    dispatcher.touch(TouchPhase::Began, 0, {1, 1});
    dispatcher.touch(TouchPhase::Ended, 0, {1, 1});
    dispatcher.remove(listener);
    return isOpen;
}

class ApiTest : public testing::Test {
protected:
    static void SetUpTestSuite() { server = std::make_unique<TestServer>(); }
    static void TearDownTestSuite() { server.reset(); }

    void SetUp() override {
        api.setHttpURL(server->url("http", "/game/"));
        api._cipherKey = "0123456789012345";
        api._cipherIV = "5432109876543210";
        api._useMsgPackHttp = true;
        api._commonRequestForm = [this] { return VariantMap{{"number", ++sentCount}, {"answer", answer}}; };
        api._commonResponseHandler = [this](const std::string&, VariantValue&, int) { return isSuppressed; };
        api._errorHandler = [this](ApiBase*, VariantValue& response, int code) { note("hook", response, code); };
        api._fallbackErrorHandler = [this](ApiBase*, VariantValue& response, int code) { note("fallback", response, code); };
        // What the server sends back.
        api._wsMessageForm = [] { return VariantMap{{"json", VariantMap()}, {"status", 200}}; };
    }
    void TearDown() override {
        WsClient::destroyInstance();
        Api::destroyInstance();
    }

    void note(const char* who, VariantValue& response, int code) {
        log.push_back(who + (" " + std::to_string(code)) + (response.isNull() ? " null" : ""));
    }
    ApiHttp* createRequest() {
        ApiHttp* const request = ApiHttp::create();
        request->_onSuccess = [this](const std::string&, VariantValue& response) {
            log.push_back("success");
            sent = response.asMap().at("sent").asMap();
        };
        request->_onFailure = [this](const std::string&, VariantValue& response, int code) { note("failure", response, code); };
        return request;
    }
    bool runUntilIdle() {
        return runUntil([] { return !HttpClient::getInstance()->isBusy(); });
    }

    static std::unique_ptr<TestServer> server;
    Api& api = *Api::getInstance();
    VariantMap answer;
    bool isSuppressed = false;
    int sentCount = 0;
    std::vector<std::string> log;
    VariantMap sent;
};
std::unique_ptr<TestServer> ApiTest::server;

}  // namespace

TEST_F(ApiTest, RequestsLeaveOneByOneWithTheFieldsOfTheirMoment) {
    std::vector<int> numbers;
    for (int i = 0; i < 3; ++i) {
        ApiHttp* const request = createRequest();
        request->_onSuccess = [&, i](const std::string& url, VariantValue& response) {
            EXPECT_EQ(url, api._httpURL + "/some/call");
            EXPECT_EQ(sentCount, i + 1) << "the next one left before this one was handled";
            const VariantMap& fields = response.asMap().at("sent").asMap();
            EXPECT_EQ(fields.at("path").asString(), "/game//some/call");
            EXPECT_EQ(fields.at("id").asLong(), 1LL << 40);
            numbers.push_back(fields.at("number").asInt());
        };
        request->request("/some/call", VariantMap{{"id", 1LL << 40}, {"number", "a common field wins"}});
    }
    EXPECT_FALSE(isScreenOpen());
    ASSERT_TRUE(runUntil([&] { return numbers.size() == 3; }));
    EXPECT_THAT(numbers, ElementsAre(1, 2, 3));
    EXPECT_TRUE(isScreenOpen());
}

// It may rest on the way back, and what the request has paid for would never come.
TEST_F(ApiTest, ASecondFingerLetsGoOfThePageThatAsks) {
    EventDispatcher& dispatcher = *Engine::getInstance()->dispatcher();
    std::vector<std::string> heard;
    RefPtr<TouchListener> button = TouchListener::create();
    button->onTouchBegan = [](Touch*, Event*) { return true; };
    button->onTouchEnded = [&](Touch*, Event*) { heard.push_back("pressed"); };
    button->onTouchCancelled = [&](Touch*, Event*) { heard.push_back("let go"); };
    dispatcher.add(button);
    dispatcher.touch(TouchPhase::Began, 1, {1, 1});
    createRequest()->request("call", VariantMap());
    dispatcher.touch(TouchPhase::Ended, 1, {1, 1});
    dispatcher.remove(button);
    EXPECT_THAT(heard, ElementsAre("let go"));
    ASSERT_TRUE(runUntilIdle());
}

TEST_F(ApiTest, EveryAnswerReachesItsCallbacks) {
    struct Case {
        const char* fault;
        VariantMap answer;
        std::vector<std::string> log;
    };
    const Case cases[] = {
        {nullptr, {}, {"success"}},
        {nullptr, {{"status", 200}, {"asJson", true}}, {"success"}},
        {nullptr, {{"status", 1023}}, {"failure 1023", "hook 1023"}},
        {nullptr, {{"httpStatus", 500}}, {"failure 500 null", "hook 500 null"}},
        {"cut", {}, {"failure -1 null", "hook -1 null"}},
        {"garbage", {}, {"failure -1 null", "hook -1 null"}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.log.back());
        log.clear();
        answer = test.answer;
        if (test.fault) server->fail(test.fault);
        createRequest()->request("call", VariantMap());
        ASSERT_TRUE(runUntil([&] { return !log.empty(); }));
        EXPECT_EQ(log, test.log);
        EXPECT_TRUE(isScreenOpen());
    }
}

TEST_F(ApiTest, CallersCanKeepTheHooksOut) {
    answer = {{"status", 7}};
    ApiHttp* const request = createRequest();
    request->_onFailure = [request](const std::string&, VariantValue&, int) { request->_skipErrorHandler = true; };
    request->request("call", VariantMap());
    ASSERT_TRUE(runUntilIdle());
    EXPECT_THAT(log, ElementsAre("fallback 7"));

    log.clear();
    answer.clear();
    isSuppressed = true;
    createRequest()->request("call", VariantMap());
    ASSERT_TRUE(runUntilIdle());
    EXPECT_THAT(log, ElementsAre());
    EXPECT_TRUE(isScreenOpen());
}

// The screen stays closed in between, and the request waits its turn again. Nobody hears of the failure.
TEST_F(ApiTest, AHookCanSendTheRequestAgain) {
    answer = {{"status", 1023}};
    bool wasOpen = true;
    api._renewalHandler = [&](ApiBase* request, VariantValue&, int) {
        answer.clear();
        request->retry();
        return true;
    };
    const RefPtr<ApiHttp> first = createRequest();
    first->request("first", VariantMap{{"id", 1}});
    ApiHttp* const second = createRequest();
    second->enabledTouchGuard(false);
    second->_onSuccess = [&](const std::string&, VariantValue&) {
        wasOpen = isScreenOpen();
        EXPECT_TRUE(first->_isRequesting);
    };
    second->request("second", VariantMap());
    ASSERT_TRUE(runUntil([&] { return !log.empty(); }));
    EXPECT_EQ(log.back(), "success");
    EXPECT_FALSE(wasOpen);
    EXPECT_EQ(sent.at("id").asInt(), 1);
    EXPECT_EQ(sent.at("number").asInt(), 3);
    EXPECT_TRUE(isScreenOpen());
    EXPECT_FALSE(first->_isRequesting);
    RefCounted::drain();
    EXPECT_EQ(first->referenceCount(), 1);
}

TEST_F(ApiTest, AFailedRequestIsGivenUpOnceAndOnlyWhenNobodyCanSendItAgain) {
    RefPtr<ApiBase> popup;
    api._errorHandler = [&](ApiBase* request, VariantValue&, int) { popup = request; };
    int givenUp = 0;
    const auto send = [&] {
        ApiHttp* const request = createRequest();
        request->_onGivenUp = [&] { ++givenUp; };
        request->request("call", VariantMap());
        return request;
    };
    const auto finish = [&] {
        ASSERT_TRUE(runUntilIdle());
        RefCounted::drain();
        Engine::getInstance()->frame(0);
    };
    answer = {{"status", 7}};
    send();
    finish();
    EXPECT_EQ(givenUp, 0) << "its popup is open";
    popup->retry();
    popup = nullptr;
    finish();
    EXPECT_EQ(givenUp, 0) << "its second popup is open";
    popup = nullptr;
    finish();
    EXPECT_EQ(givenUp, 1);

    send();
    finish();
    answer.clear();
    popup->retry();
    popup = nullptr;
    finish();
    EXPECT_EQ(log.back(), "success");
    EXPECT_EQ(givenUp, 1) << "the second try went well";

    answer = {{"status", 7}};
    ApiHttp* const silent = send();
    silent->_onFailure = [silent](auto&&...) { silent->_skipErrorHandler = true; };
    finish();
    EXPECT_EQ(givenUp, 2) << "nobody was told";
}

TEST_F(ApiTest, ChatMessagesFindThoseWhoWaitForThem) {
    RefPtr<ApiWs> sender = ApiWs::create(), listener = ApiWs::create(), all = ApiWs::create();
    const auto tell = [this](const char* who) {
        return [this, who](const std::string& name, VariantValue& json) {
            log.push_back(who + (" " + name + " ") + json.asMap().at("text").asString());
        };
    };
    sender->_onSuccess = tell("sender");
    listener->_onSuccess = tell("listener");
    all->_onSuccess = tell("all");
    listener->listen("PUSH", {});
    all->defaultListener();

    sender->request("ASK", VariantMap{{"text", "a"}});
    // Nobody hears the second answer of the same name but the listener for the rest.
    sender->request("ASK", VariantMap{{"text", "b"}});
    sender->request("PUSH", VariantMap{{"text", "c"}});
    EXPECT_FALSE(isScreenOpen());
    api.setWsURL(server->url("ws", "/socket"), true);
    ASSERT_TRUE(runUntil([&] { return log.size() == 3; }));
    EXPECT_THAT(log, ElementsAre("sender ASK a", "sender ASK b", "listener PUSH c"));
    EXPECT_TRUE(isScreenOpen());

    // Nobody is kept for longer than it waits.
    WsClient::getInstance()->remove(listener);
    WsClient::getInstance()->remove(all);
    RefCounted::drain();
    EXPECT_EQ(sender->referenceCount(), 1);
    EXPECT_EQ(listener->referenceCount(), 1);
    EXPECT_EQ(all->referenceCount(), 1);
}

TEST_F(ApiTest, ALostChatConnectionComesBack) {
    int openCount = 0;
    const RefPtr<CustomListener> opened = CustomListener::create(event::SOCKET_OPENED, [&](Event*) { ++openCount; });
    Engine::getInstance()->dispatcher()->add(opened);
    const RefPtr<ApiWs> listener = ApiWs::create();
    listener->listen("PUSH", {});
    server->fail("cut");
    api.setWsURL(server->url("ws", "/socket"), true);
    EXPECT_TRUE(runUntil([&] {
        Engine::getInstance()->frame(0.1f);
        return openCount == 1;
    }));
    Engine::getInstance()->dispatcher()->remove(opened);
}
