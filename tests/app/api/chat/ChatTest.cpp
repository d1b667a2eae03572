/*
 * Plays the chat client against a test server that echoes its messages, so that joining, posting,
 * announcements and blocking can be followed from the request to what the chat reports. The
 * fixture points the chat at that server and gathers the arriving items, with the texts of the
 * information items in a list of their own. The tests then act on the chat and wait until these
 * lists or the notices have filled. Only the test of blocked players hands messages straight to
 * the chat.
 */
#include <gmock/gmock.h>

#include "app/api/chat/ApiChat.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "tests/app/api/ServerTest.h"

using namespace talvek;
using namespace talvek::parameter;
using testing::ElementsAre;

namespace {

class Chat : public ServerTest {
protected:
    void SetUp() override {
        // The base comes first: it resets the host and sets up the Api whose message form is
        // replaced below.
        ServerTest::SetUp();
        // The server sends every message back, so what is sent is also what arrives.
        Api::getInstance()->_wsMessageForm = [] { return VariantMap{{"json", VariantMap()}, {"status", 200}}; };
        // The group's name takes the place of %s and the user's id that of the query: group
        // "socket" and user 77 give "/socket?77".
        api::ApiChat::s_url = server->url("ws", "/%s?x=1");
        chat = std::make_unique<api::ApiChat>();
        chat->_channelGroups = {"nowhere", "socket"};
        chat->_onReceiveChat = [this](const std::shared_ptr<ChatData>& item) {
            items.push_back(item);
            // The type tells which class is behind the pointer, so the cast depends on this check.
            if (item->type == ChatData::INFORMATION) texts.push_back(static_cast<ChatInformation&>(*item).message);
        };
    }
    // As the server's operators do it.
    static void push(const char* name, VariantMap json) {
        const RefPtr<ApiWs> ws = ApiWs::create();
        ws->enabledTouchGuard(false);
        // The form stays in place after the call, until the next push replaces it.
        Api::getInstance()->_wsMessageForm = [name] {
            return VariantMap{{"api", name}, {"json", VariantMap()}, {"status", 200}};
        };
        ws->request("no answer", std::move(json));
    }
    void TearDown() override {
        // The chat goes first, while the socket client and the Api that the base destroys still
        // exist.
        chat.reset();
        ServerTest::TearDown();
    }

    std::unique_ptr<api::ApiChat> chat;
    std::vector<std::shared_ptr<ChatData>> items;
    std::vector<std::string> texts;
};

}  // namespace

TEST_F(Chat, JoinsAChannelOfTheRightServer) {
    player().auth.userId = 77;
    // Neither 0 nor 10000 is a channel that can be entered, so no connection may be started for
    // them.
    chat->changeChannel(0);
    chat->changeChannel(10000);
    EXPECT_FALSE(chat->isConnecting());
    chat->changeChannel(3);
    ASSERT_TRUE(runUntil([&] { return !texts.empty(); }));
    EXPECT_THAT(texts, ElementsAre("3채널에 입장했습니다."));
    EXPECT_EQ(Api::getInstance()->getWsURL(), server->url("ws", "/socket?77"));
    // Channels 3 and 5 share the group "socket", while 6 belongs to the other one, so only 6 needs
    // a new connection.
    EXPECT_FALSE(chat->isNeedReconnect(5));
    EXPECT_TRUE(chat->isNeedReconnect(6));
    // On the way to the other server the first one is no longer right.
    chat->changeChannel(6);
    EXPECT_TRUE(chat->isNeedReconnect(5));
}

TEST_F(Chat, APostWaitsForAChannel) {
    // A second listener puts the posts into the same list as the information texts, so that their
    // common order can be checked.
    const RefPtr<ApiWs> posts = ApiWs::create();
    posts->listen("WORLD_CHAT_USER_MESSAGE", {});
    posts->_onSuccess = [this](auto&&, VariantValue& json) { texts.push_back(json.asMap().at("m").asString()); };
    const auto hear = [this](size_t count) {
        return runUntil([&] {
            Engine::getInstance()->frame(0.1f);
            return texts.size() == count;
        });
    };
    // Leaving drops the posts that still wait, so this one must not turn up among the three texts
    // below.
    chat->post("another account's");
    chat->leave();
    chat->post("a");
    chat->post("b");
    chat->changeChannel(1);
    ASSERT_TRUE(hear(3));
    EXPECT_THAT(texts, ElementsAre("1채널에 입장했습니다.", "a", "b"));

    texts.clear();
    // Sent past the chat, this makes the server end the connection, which the chat then has to
    // notice by itself.
    const auto close = std::make_shared<WsRequest>();
    close->text = "close";
    WsClient::getInstance()->send(close);
    ASSERT_TRUE(hear(1));
    // Posted without a connection, both wait until channel 1 has been entered again: two
    // information texts and two posts make four.
    chat->post("c");
    chat->post("d");
    ASSERT_TRUE(hear(4));
    EXPECT_THAT(texts, ElementsAre("채팅 접속이 끊겼습니다.", "1채널에 입장했습니다.", "c", "d"));
}

TEST_F(Chat, AnnouncementsRunOneAfterTheOther) {
    std::vector<std::string> shown;
    std::function<void()> finishTicker;
    // Keeps the callback, so that the test decides when a ticker ends.
    api::screens.showTicker = [&](const std::string& text, const std::function<void()>& onFinish) {
        shown.push_back(text);
        finishTicker = onFinish;
    };
    chat->changeChannel(1);
    ASSERT_TRUE(runUntil([&] { return !texts.empty(); }));
    push("OPERATION_ANNOUNCE", {{"ml", VariantVector{"a", "b"}}});
    push("OPERATION_ANNOUNCE", {{"ml", VariantVector{"c"}}});
    ASSERT_TRUE(runUntil([&] { return !shown.empty(); }));
    // Whatever was on its way has arrived after this one.
    push("FORCE_TOP_TRANSITION", {{"message", "out"}});
    ASSERT_TRUE(runUntil([&] { return !notices.empty(); }));
    EXPECT_THAT(shown, ElementsAre("a"));
    // Each end brings up the next text: "b" from the first push, then "c" from the second.
    finishTicker();
    finishTicker();
    // The chat may go before its ticker does.
    chat.reset();
    finishTicker();
    EXPECT_THAT(shown, ElementsAre("a", "b", "c"));
    push("WORLD_CHAT", {{"cn", 1}});
    Engine::getInstance()->frame(0);
}

TEST_F(Chat, ItemsOfBlockedPlayersAreLeftOut) {
    const auto post = [](int64_t userId) {
        return VariantMap{{"cn", 1}, {"um", VariantMap{{"uin", VariantMap{{"ui", userId}, {"un", "N"}}}, {"m", "text"}}}};
    };
    player().addBlock(5);
    chat->applyResponse(post(5));
    EXPECT_TRUE(items.empty());
    chat->applyResponse(post(6));
    // Lifting the block does not bring back what was dropped on arrival, so the message of player
    // 6 stays the only one.
    player().removeBlock(5);
    ASSERT_EQ(items.size(), 1u);
    const auto& item = static_cast<ChatDataUserPost&>(*items[0]);
    EXPECT_EQ(item.userId, 6);
    EXPECT_EQ(item.userName, "N");
    EXPECT_EQ(item.message, "text");

    // Incomplete ones are harmless.
    for (int type = 0; type < 9; ++type) chat->applyResponse({{"cn", type}});
    for (const auto& incomplete : items) incomplete->validate();
}
