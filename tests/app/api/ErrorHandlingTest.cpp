/*
 * Lets requests fail in many ways and checks what the player is told, where the buttons lead and
 * what is sent again. A test lays replies in `answers` or has the server cut the connection, waits
 * with `finish` and then presses the buttons in `notices` itself. The functions in `api::screens`
 * are replaced to record where the player would go. The tutorial's section and the flag for a due
 * download are shared, so the tests that depend on them set them first.
 */
#include <gmock/gmock.h>

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/api/gacha/ApiGacha.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Api/ApiHttp.h"
#include "lib/Events.h"
#include "tests/app/api/ServerTest.h"

using namespace talvek;
using scene::TutorialManager;
using testing::MatchesRegex;

using ErrorHandling = ServerTest;

TEST_F(ErrorHandling, EveryRequestTellsWhoAsks) {
    player().auth.userId = 1LL << 33;
    player().setSession("session", "");
    appData().setMasterDataVersion(7);
    answers = {{{"t", "token 1"}}};
    ApiHttp::create()->request("first", VariantMap());
    // Has to wait for the first answer, since it carries the token that came with it.
    ApiHttp::create()->request("second", VariantMap());
    ASSERT_TRUE(finish());
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[0].at("t").asString(), "");
    EXPECT_EQ(sent[1].at("t").asString(), "token 1");
    EXPECT_EQ(sent[1].at("ui").asLong(), 1LL << 33);
    EXPECT_EQ(sent[1].at("sk").asString(), "session");
    EXPECT_EQ(sent[1].at("mdv").asInt(), 7);
    // Checks the shape alone: a date, "T" and a time down to the milliseconds.
    EXPECT_THAT(sent[1].at("rd").asString(), MatchesRegex("....-..-..T..:..:..[.]..."));
}

TEST_F(ErrorHandling, AnOldTokenIsRenewedWithoutAWord) {
    // The refusal itself brings the new token, with which the same request goes out again.
    answers = {{{"status", 1023}, {"t", "new"}}, {}, {}};
    ApiHttp::create()->request("late", VariantMap());
    ApiHttp::create()->request("next", VariantMap());
    ASSERT_TRUE(finish());
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[1].at("path").asString(), "/game/late");
    EXPECT_EQ(sent[1].at("t").asString(), "new");
    EXPECT_TRUE(notices.empty());

    // Six times in a row is a fault.
    answers.assign(7, {{"status", 1023}, {"errorMessage", "message"}});
    ApiHttp::create()->request("late", VariantMap());
    ASSERT_TRUE(finish());
    // Six of the seven were used, the first try and five repeats; then the player is told instead.
    EXPECT_EQ(answers.size(), 1u);
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0].text, "message\n");
}

TEST_F(ErrorHandling, ThePlayerIsToldAndCanGoOn) {
    std::vector<std::string> log;
    // Makes a function that writes its name into the log, so the order of the calls can be
    // compared as well.
    const auto note = [&log](const char* what) { return [&log, what] { log.push_back(what); }; };
    // With the tutorial finished there is a home to go to; the end of this test shows the other
    // case.
    TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
    api::screens.goHome = note("home");
    api::screens.goToTitle = note("title");
    api::screens.restart = note("restart");
    api::screens.showContact = [&log](auto&&) { log.push_back("contact"); };
    api::screens.openStore = note("store");

    struct Case {
        VariantMap answer;
        const char* title;
        const char* text;
        size_t buttonCount;
        // After a press on the last button and the end of the popup.
        std::vector<std::string> log;
    };
    const VariantMap texts{{"title", "T"}, {"message", "M"}, {"errorTitle", "ET"}, {"errorMessage", "EM"}};
    // Both pairs of texts are in each answer, so the notice shows which pair a status uses. A
    // popup type of 0 is left out of the answer.
    const auto with = [&texts](int status, int popupType = 0) {
        VariantMap answer = texts;
        answer["status"] = status;
        if (popupType) answer["errorPopupType"] = popupType;
        return answer;
    };
    // The status picks the texts and the way out: 1000 shows "T" and "M" and leads to the title,
    // 3000 shows "ET" and "EM" and just closes. A popup type sends 3000 elsewhere, 4 home and 5 to
    // the title.
    const Case cases[] = {
        {{{"httpStatus", 404}}, "통신 에러", "접속할 곳을 찾지 못했습니다.", 2, {"home"}},
        {{{"httpStatus", 500}}, "통신 에러", "서버에 문제가 생겼습니다.\n잠시 후 다시 시도해 주세요.", 1, {"closed"}},
        {with(1000), "T", "M", 1, {"title"}},
        {with(1001), "T", "M", 1, {"closed"}},
        {with(1002), "업데이트 확인", "M", 1, {"store"}},
        {with(1003), "T", "M", 1, {"closed"}},
        {with(1020), "", "EM", 1, {"restart"}},
        {with(2005), "ET", "EM", 1, {"closed", "contact"}},
        {with(3000), "ET", "EM\n", 1, {"closed"}},
        {with(3000, 4), "ET", "EM\n", 1, {"home"}},
        {with(3000, 5), "ET", "EM\n", 1, {"title"}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.answer.at("status").asInt());
        log.clear();
        notices.clear();
        answers = {test.answer};
        ApiHttp::create()->request("call", VariantMap());
        ASSERT_TRUE(finish());
        ASSERT_EQ(notices.size(), 1u);
        EXPECT_EQ(notices[0].title, test.title);
        EXPECT_EQ(notices[0].text, test.text);
        ASSERT_EQ(notices[0].buttons.size(), test.buttonCount);

        EventDispatcher& dispatcher = *Engine::getInstance()->dispatcher();
        dispatcher.add(CustomListener::create(event::ERROR_CLOSED, [&](Event*) { log.push_back("closed"); }));
        // The press comes before the end of the popup, as for a player; the log holds what both
        // have caused.
        call(notices[0].buttons.back().onPress);
        call(notices[0].onClose);
        EXPECT_EQ(log, test.log);
        // A listener left from this round would write "closed" a second time in the next one.
        dispatcher.removeAll(event::ERROR_CLOSED);
    }

    TutorialManager::getInstance()->_section = TutorialManager::OPENING;
    // Both answers led home above; during the opening their one button must lead nowhere.
    for (const VariantMap& answer : {VariantMap{{"httpStatus", 404}}, with(3000, 4)}) {
        notices.clear();
        log.clear();
        answers = {answer};
        ApiHttp::create()->request("call", VariantMap());
        ASSERT_TRUE(finish());
        ASSERT_EQ(notices.size(), 1u);
        ASSERT_EQ(notices[0].buttons.size(), 1u);
        call(notices[0].buttons[0].onPress);
        EXPECT_TRUE(log.empty()) << "there is no home yet";
    }
}

TEST_F(ErrorHandling, ALostRequestCanBeSentAgain) {
    TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
    // Loses the answer of one request and returns how many buttons the notice has, or 0 if there
    // is not exactly one notice.
    const auto lose = [this](const std::function<void()>& send) {
        notices.clear();
        server->fail("cut");
        send();
        EXPECT_TRUE(finish());
        return notices.size() == 1 ? notices[0].buttons.size() : 0;
    };
    // The server may have drawn already: there is no way around the answer.
    EXPECT_EQ(lose([] { api::Gacha::create()->drawRareGacha(1, 1, 1); }), 1u);
    // A second button offers another way than sending again, which the draw above does not have.
    EXPECT_EQ(lose([] { ApiHttp::create()->request("quest/start", VariantMap()); }), 2u);
    // Still the notice of the quest, as `lose` clears the list only before it sends.
    notices[0].buttons.back().onPress();
    ASSERT_TRUE(finish());
    // Requests that were cut are not in `sent`, so the repeated one stands alone.
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].at("path").asString(), "/game/quest/start");
}

TEST_F(ErrorHandling, TheWayHomeFromALostAnswerBeginsWithADownload) {
    TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
    api::DataDownload::s_isDue = false;
    bool wasDue = false;
    // Looks at the flag at the moment of going home: set any later, it would miss the screen that
    // is to begin with the download.
    api::screens.goHome = [&wasDue] { wasDue = api::DataDownload::s_isDue; };
    answers = {{{"httpStatus", 404}}};
    ApiHttp::create()->request("shop/purchase", VariantMap());
    ASSERT_TRUE(finish());
    ASSERT_EQ(notices.size(), 1u);
    notices[0].buttons.back().onPress();
    EXPECT_TRUE(wasDue);
}

TEST_F(ErrorHandling, OnlyAChangeWhoseAnswerIsLostForGoodAsksForADownload) {
    using Tries = std::vector<const char*>;
    // After "cut" nobody knows whether the server has made the change. A refusal of the next try
    // does not settle that, but an answer does. A request that was only refused has changed
    // nothing, and `ask` leaves no download due even when it is cut.
    const struct {
        void (ApiHttp::*send)(const char* api, VariantValue&& params);
        Tries tries;
        bool isDue;
    } cases[] = {
        {&ApiHttp::request, {"cut"}, true},
        {&ApiHttp::request, {"cut", "refused"}, true},
        {&ApiHttp::request, {"cut", "answered"}, false},
        {&ApiHttp::request, {"refused"}, false},
        {&ApiHttp::ask, {"cut"}, false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        api::DataDownload::s_isDue = false;
        // Keeps the request alive between the tries, so that the test decides when it is given up.
        RefPtr<ApiHttp> request(ApiHttp::create());
        for (const std::string attempt : test.tries) {
            if (attempt == "cut") server->fail("cut");
            if (attempt == "refused") answers = {{{"status", 3000}}};
            // The first try sends it; after that it has an `_httpRequest` and is repeated, as by
            // the button of the notice.
            request->_httpRequest ? request->retry() : (request->*test.send)("call", VariantMap());
            ASSERT_TRUE(finish());
        }
        EXPECT_FALSE(api::DataDownload::s_isDue) << "he may still try again";
        // The buttons of a notice may hold the request too, so they go before the last reference
        // does. The drain and the frame then let its end take effect.
        notices.clear();
        request = nullptr;
        RefCounted::drain();
        Engine::getInstance()->frame(0);
        // Reads the flag and clears it in one step, so the next case starts without it.
        EXPECT_EQ(std::exchange(api::DataDownload::s_isDue, false), test.isDue);
    }
}
