/*
 * Sends the game's own requests to a sample server and checks both the answers and what the
 * player's stores hold afterwards. `ask` waits for one answer and `fresh` downloads the player's
 * data anew, so a test can compare the server's state before and after a step. `server.order`
 * makes the server lose answers, refuse tokens or move on in time, and `notices` collects what the
 * player would be told.
 */
#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/api/StartupFlow.h"
#include "app/api/chat/ApiChat.h"
#include "app/parameter/ChatData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Api/ApiHttp.h"
#include "lib/Api/WsClient.h"
#include "lib/Events.h"
#include "tests/SampleServer.h"
#include "tests/TestServer.h"

using namespace talvek;
using parameter::EnergyHelper;
using parameter::user::Data;

namespace {

class SampleWorld : public SampleServerTest {
protected:
    // What the server answers; an empty map when it refuses.
    static VariantMap ask(const char* api, VariantMap parameters) {
        // The player may send it again later.
        const auto answer = std::make_shared<VariantMap>();
        ApiHttp* request = ApiHttp::create();
        request->_onSuccess = [answer](const std::string&, VariantValue& value) { *answer = value.asMap(); };
        request->request(api, VariantValue(std::move(parameters)));
        EXPECT_TRUE(finish());
        // A copy: if the request is sent again later, its answer fills the shared map but no
        // longer reaches the caller.
        return *answer;
    }
    // The player's data as the server has it now.
    static const Data& fresh() {
        bool isDone = false;
        download([&] { isDone = true; });
        EXPECT_TRUE(runUntil([&] { return isDone; }));
        return player();
    }
    // Downloads twice, once for each term, so it is slow but never stale.
    static int64_t gems() { return fresh().freeGem + fresh().paidGem; }

    // One draw as the gem test makes it: there it costs 500 gems and brings 10 entries.
    const VariantMap draw{{"rareGachaId", 1}, {"internalId", 1}, {"buttonDisplayId", 2}};
};

}  // namespace

TEST_F(SampleWorld, ANewPlayerHasAPartyAndMoney) {
    EXPECT_GT(player().auth.userId, 0);
    EXPECT_GT(player().coin, 0);
    EXPECT_EQ(player().battleCharacters.size(), 6u);
    EXPECT_EQ(player().produceCharacters.size(), 6u);
    EXPECT_EQ(ask("home/info/get", {}).count("giftCount"), 1u);
}

TEST_F(SampleWorld, PlayersOfAnOlderServerGetWhatIsNew) {
    // A first server, gone again at the end of its block, leaves its world in this file. The text
    // is then altered and given to a second server.
    const std::string file = FileUtils::writablePath() + "world.json";
    { const SampleServer older({"--state", file}); }
    std::string world = FileUtils::readText(file);
    // Renaming the keys makes these fields unknown while the JSON stays well formed. The quotes
    // belong to the key, so longer names that contain it are left alone, and the search ends
    // because the new name never matches.
    for (const std::string key : {"\"follows\"", "\"arena\"", "\"iUserItem\"", "\"maxFollowCount\""})
        for (size_t at = world.find(key); at != std::string::npos; at = world.find(key)) world.replace(at, key.size(), "\"old\"");
    FileUtils::write(file, world.data(), world.size());

    const SampleServer newer({"--state", file, "--skip-tutorial"});
    Api::getInstance()->setHttpURL(newer.url("/http/"));
    // Without an account on the device, `registerUser` has to register a new player.
    player().setAuthId(0, "", "");
    const auto flow = api::StartupFlow::create();
    bool isThere = false;
    // Each step starts in the callback of the one before, as signing in needs the account and the
    // download needs the session.
    flow->registerUser([&] { flow->authorize([&] { download([&] { isThere = true; }); }); });
    // A notice ends the wait too; the last line of the test then reports it.
    ASSERT_TRUE(runUntil([&] { return isThere || !notices.empty(); }));
    // The neighbours are of the older world.
    EXPECT_GT(ask("follow/follower/count/get", {}).size(), 0u);
    EXPECT_TRUE(notices.empty());
}

TEST_F(SampleWorld, AQuestCostsEnergyAndPaysOnce) {
    const int energy = EnergyHelper::getCurrentFirstEnegry();
    const int64_t coin = player().coin;
    const VariantVector enemies{VariantMap{{"wave", 1}, {"internalId", 1}, {"rank", 1}, {"bossFlag", true}}};
    const VariantMap begun = ask("quest/start", {{"questAreaId", 101},
                                                 {"difficultyType", 1},
                                                 {"questStageId", 1},
                                                 {"ownBattleCharacters", VariantVector()},
                                                 {"enemyBattleCharacters", enemies}});
    // What the first enemy carries is set by the server at the start, so the test reads it there
    // and asks for more at the end.
    const int drop = begun.at("drl").asVector().at(0).asMap().at("c").asInt();
    const int spent = energy - begun.at("us").asMap().at("fe").asInt();
    EXPECT_GT(spent, 0);
    EXPECT_GT(drop, 0);

    // More than the enemies had is not paid.
    const VariantMap result{{"qai", 101}, {"dt", 1},
                            {"qsi", 1},   {"brt", 1},
                            {"ct", 9000}, {"dr", VariantMap{{"fe", 0}, {"c", drop + 1000000}, {"sb", 0}, {"fg", 0}}}};
    EXPECT_GT(ask("quest/finish", result).at("fcr").asMap().at("c").asInt(), 0);
    // Had the whole claim been paid, the player would have at least 1000000 more than before.
    // Staying below that and reaching `coin + drop` shows that the excess was left out and the
    // drop was paid.
    EXPECT_LT(fresh().coin, coin + 1000000);
    EXPECT_GE(fresh().coin, coin + drop);
    EXPECT_EQ(fresh().questStages.size(), 1u);
    // The quest is over, so a second finish is refused, and that refusal is the one notice.
    EXPECT_TRUE(ask("quest/finish", result).empty());
    EXPECT_EQ(notices.size(), 1u);

    // 100000 seconds are more than the 86400 of a day, so the next visit brings a login bonus.
    server.order("forward 100000");
    EXPECT_EQ(ask("home/info/get", {}).count("loginBonus"), 1u);
    // The stored energy is not touched by the jump in time: it is still the old amount less the
    // cost of the quest.
    EXPECT_EQ(fresh().state.firstEnergy, energy - spent);
}

TEST_F(SampleWorld, AMonthsFirstVisitHasAllStampsBeforeADownload) {
    const auto stamps = [](const VariantMap& home) { return home.at("loginBonus").asMap().at("nlbl").asVector().size(); };
    const size_t usual = stamps(ask("home/info/get", {}));
    // 2678400 seconds are 31 days, which lead into another month from any date.
    server.order("forward 2678400");
    const VariantMap home = ask("home/info/get", {});
    EXPECT_EQ(stamps(home), usual);
    // The first visit's gifts have expired.
    const VariantMap box = ask("gift/list/get", {{"lastReceiptDatetime", 0}});
    // The number shown at home and the list in the box have to leave out the same gifts.
    EXPECT_EQ(home.at("giftCount").asInt(), int(box.at("gl").asVector().size()));
}

TEST_F(SampleWorld, ADrawIsPaidOnceEvenIfItsAnswerIsLost) {
    const int64_t before = gems();
    server.order("cut");
    // The server has drawn and taken the gems, but its answer never arrives, so the map stays
    // empty.
    EXPECT_TRUE(ask("gacha/rare/draw", draw).empty());
    ASSERT_EQ(notices.size(), 1u);
    // The last button sends the same request again.
    notices.front().buttons.back().onPress();
    ASSERT_TRUE(finish());
    // 500 and not 1000: the server knows the repeated request and does not draw a second time.
    EXPECT_EQ(before - gems(), 500);
    EXPECT_EQ(notices.size(), 1u);

    // A token that the server no longer takes is renewed without a word.
    server.order("wrong-token 2");
    EXPECT_EQ(ask("gacha/rare/draw", draw).at("rl").asVector().size(), 10u);
    // Two draws of 500 in all; the tries with a refused token cost nothing.
    EXPECT_EQ(before - gems(), 1000);
}

TEST_F(SampleWorld, ALostAnswerIsNotGivenToAnotherRequestOfItsKind) {
    server.order("cut");
    EXPECT_TRUE(ask("user/name/change", {{"name", "처음"}}).empty());
    // If a lost answer were kept by the path alone, this request would get the one meant for the
    // first name and its own change would never be made.
    ask("user/name/change", {{"name", "다음"}});
    EXPECT_EQ(fresh().name, "다음");
}

TEST_F(SampleWorld, AMissionThatIsClearedWhileADownloadFillsTheStoresStaysCleared) {
    bool isDone = false;
    download([&] { isDone = true; });
    // The answer below has to come in the middle of the build; before or after it there would be
    // no conflict to test.
    ASSERT_TRUE(runUntil(api::DataDownload::isBuilding));
    VariantValue answer = VariantMap{{"asm", VariantVector{VariantMap{{"smgi", 1}, {"smi", 1}}}}};
    // Handed straight to the common handler, as if another request had been answered at this
    // moment.
    Api::getInstance()->_commonResponseHandler("", answer, 200);
    ASSERT_TRUE(runUntil([&] { return isDone; }));
    // The downloaded data does not know of the change yet and must not overwrite it.
    EXPECT_TRUE(player().getStoryMission(1)->updated);
}

TEST_F(SampleWorld, TheChatBringsBackWhatAPlayerPosts) {
    api::ApiChat::s_url = server.url("/ws/%s/", "ws");
    api::ApiChat chat;
    chat._channelGroups = {"1", "2"};
    std::vector<std::string> posts;
    chat._onReceiveChat = [&](const std::shared_ptr<parameter::ChatData>& item) {
        // Other kinds of chat items may arrive as well; the cast lets only players' posts through.
        if (const auto post = std::dynamic_pointer_cast<parameter::ChatDataUserPost>(item)) posts.push_back(post->message);
    };
    bool isJoined = false;
    chat._onChangeChannel = [&] { isJoined = true; };
    chat.changeChannel(1);
    ASSERT_TRUE(runUntil([&] { return isJoined; }));
    chat.post("hello");
    EXPECT_TRUE(runUntil([&] { return !posts.empty(); }));
    // A changed game can't disturb the others.
    const auto odd = std::make_shared<WsRequest>();
    odd->api = "WORLD_CHAT_USER_MESSAGE";
    // Sent past `ApiChat`, and as a raw string, so the escape reaches the server as it is: the
    // first half of a surrogate pair without its second, followed by 1000 letters.
    odd->text = R"({"api": "WORLD_CHAT_USER_MESSAGE", "json": {"m": "\ud83d)" + std::string(1000, 'x') + "\"}}";
    odd->callback = [](auto&&...) {};
    WsClient::getInstance()->send(odd);
    // The lone half comes back as "?" and the text is cut to 200 characters, 1 and 199.
    EXPECT_TRUE(runUntil([&] { return posts.back() == "?" + std::string(199, 'x'); }));

    isJoined = false;
    server.order("chat-dropped");
    // The engine's time moves only by these frames; ten of 0.1 make up the second.
    EXPECT_TRUE(runUntil([&] {
        Engine::getInstance()->frame(0.1f);  // it waits a second before it comes back
        return isJoined;
    }));

    // Nobody speaks for him who only knows his number.
    isJoined = false;
    bool isClosed = false;
    const auto listener = CustomListener::create(talvek::event::SOCKET_CLOSED, [&](Event*) { isClosed = true; });
    Engine::getInstance()->dispatcher()->add(listener, 1);
    // Changed on the client alone: the number is still right, but the server knows no such
    // session.
    player().auth.sessionKey = "another";
    chat.leave();
    chat.changeChannel(1);
    // Either outcome ends the wait, so a wrongful join shows at once.
    EXPECT_TRUE(runUntil([&] { return isClosed || isJoined; }));
    // The listener refers to `isClosed` and must be gone before that is.
    Engine::getInstance()->dispatcher()->remove(listener);
    EXPECT_FALSE(isJoined);
}
