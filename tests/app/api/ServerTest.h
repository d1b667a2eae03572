#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <memory>

#include "app/api/ApiConfig.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "engine/host/Jni.h"
#include "engine/net/HttpClient.h"
#include "lib/Api/Api.h"
#include "lib/Api/WsClient.h"
#include "lib/cc/json/Json.h"
#include "tests/TestServer.h"

// For tests of requests: a server that answers what the test lays ready, and the game's usual handling of it.
class ServerTest : public testing::Test {
protected:
    static void SetUpTestSuite() { server = std::make_unique<TestServer>(); }
    static void TearDownTestSuite() { server.reset(); }

    void SetUp() override {
        using namespace talvek;
        ASSERT_TRUE(Jni::startVm());
        ASSERT_TRUE(Jni::script("reset"));
        Api& server = *Api::getInstance();
        server.setHttpURL(ServerTest::server->url("http", "/game/"));
        server._cipherKey = "0123456789012345";
        server._cipherIV = "5432109876543210";
        api::setup();
        server._commonRequestForm = [this, form = server._commonRequestForm] {
            VariantMap fields = form();
            if (!answers.empty()) {
                fields["answer"] = std::move(answers.front());
                answers.pop_front();
            }
            return fields;
        };
        server._commonResponseHandler = [this, handle = server._commonResponseHandler](const std::string& url,
                                                                                       VariantValue& response, int status) {
            sent.push_back(response.asMap().at("sent").asMap());
            return handle(url, response, status);
        };
        api::screens = {};
        api::screens.show = [this](const api::Notice& notice) { notices.push_back(notice); };
    }
    void TearDown() override {
        talvek::api::screens = {};
        // A lost answer makes the next home fetch all anew.
        talvek::api::DataDownload::s_isDue = false;
        talvek::WsClient::destroyInstance();
        talvek::Api::destroyInstance();
    }

    // Lays the next answer ready.
    void willAnswer(const char* json) { answers.push_back(std::move(talvek::Json::valueFromStr(json).mutableMap())); }
    // Until the last request was answered.
    static bool finish() {
        return runUntil([] { return !engine::HttpClient::getInstance()->isBusy(); });
    }

    static inline std::unique_ptr<TestServer> server;
    // For the next requests, in this order; then empty ones. "httpStatus" sets the answer's status line.
    std::deque<engine::VariantMap> answers;
    // What the server was sent, with its "path", of each request that succeeded.
    std::vector<engine::VariantMap> sent;
    // What the player was told.
    std::vector<talvek::api::Notice> notices;
};
