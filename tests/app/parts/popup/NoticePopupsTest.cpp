// Popups that tell something, and those that lead outside the game.

#include "app/AppData.h"
#include "app/WebSchemes.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/comic/PopupComicReader.h"
#include "app/parts/menu/CellWiki.h"
#include "app/parts/menu/Popupwiki.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/PopupCaptureProduce.h"
#include "app/parts/produce/ProduceStartPopup.h"
#include "app/parts/quest/PopupReviewAppeal.h"
#include "app/parts/quest/ranking/PopupRanking.h"
#include "app/parts/skill/PopupSkillDiscountDescription.h"
#include "lib/Events.h"
#include "lib/cc/WebView.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

// A list of no rows that knows its stage.
struct StageList : RankingList {
    // The popup reaches a list through this pair and so can move the stage from one ranking to the
    // other, while the test reads and writes the field itself.
    void setActiveUnit(const QuestStageID& stage_) override { stage = stage_; }
    QuestStageID getActiveUnit() const override { return stage; }
    QuestStageID stage;
};

RankingList* createEmptyList() { return make<StageList>(); }

const Sample SAMPLES[] = {
    {"PopupSkillDiscountDescription",
     [] {
         // Static, because the popup is handed a pointer and is shown after this lambda has
         // returned.
         static parameter::master::SkillDiscount discount;
         discount.discountName = "불 속성 비기의 요령";
         discount.description = "불 속성 비기를 배울 때 필요한 포인트가 줄어듭니다.";
         auto* const popup = PopupSkillDiscountDescription::create();
         popup->setSkillDiscount(&discount);
         return popup;
     }},
    {"PopupRanking", [] { return PopupRanking::create(PopupRanking::Type::Skill, createEmptyList, createEmptyList); }},
    {"PopupReviewAppeal", [] { return PopupReviewAppeal::create(); }},
    {"PopupWiki", [] { return Popupwiki::create(); }},
    {"ProduceStart", [] { return ProduceStartPopup::create(parameter::master::Character(), nullptr); }},
};

struct NoticePopupsTest : ScriptedScreenTest {
    void TearDown() override { ScriptedScreenTest::TearDown(); }
};

}  // namespace

// The popup makes each list when it is first wanted and keeps it. Changing the type shows one
// list, hides the other and carries the stage across.
TEST_F(NoticePopupsTest, BothRankingsShowTheSameStage) {
    std::vector<StageList*> lists;
    const auto create = [&] { return lists.emplace_back(make<StageList>()); };
    auto* const popup = PopupRanking::create(PopupRanking::Type::Skill, create, create);
    popup->open();
    // Only the type given to create() has its list by now.
    ASSERT_EQ(lists.size(), 1u);
    // The number is the place in lists, which follows the order of creation: Skill was made at the
    // start and is 0, Character comes second and is 1. Choosing Character twice in a row must
    // neither make a third list nor hide the one in use.
    const std::pair<PopupRanking::Type, int> steps[] = {
        {PopupRanking::Type::Character, 1}, {PopupRanking::Type::Character, 1}, {PopupRanking::Type::Skill, 0}};
    // Only the first list is given area 7, so a 7 in the second one can only have come through the
    // popup.
    lists[0]->stage.questAreaId = 7;
    for (const auto& [type, shown] : steps) {
        popup->changeType(type);
        ASSERT_EQ(lists.size(), 2u);
        EXPECT_TRUE(lists[shown]->isVisible());
        EXPECT_FALSE(lists[1 - shown]->isVisible());
        EXPECT_EQ(lists[shown]->stage.questAreaId, 7);
    }
}

// Each round raises the wish for the popup, creates it, presses one button and then raises the
// wish again. What is stored after that tells whether the player would be asked once more.
TEST_F(NoticePopupsTest, WhoReviewedTheGameIsNotAskedAgain) {
    LocalStorage* const storage = AppData::getUserKVS();
    storage->reset();
    // The storage is reset once, before all rounds, so each round starts from what the button
    // before it left. The round of _closeButton follows the one of _reviewButton and still has to
    // end with true.
    const std::pair<const char*, bool> cases[] = {{"_nextButton", true}, {"_reviewButton", false}, {"_closeButton", true}};
    for (const auto& [button, isDueAgain] : cases) {
        PopupReviewAppeal::setNeedToShowReviewAppealPopup();
        auto* const popup = PopupReviewAppeal::create();
        // Chat is hidden and the wish is taken back as soon as the popup has been created, so both
        // are checked before open().
        EXPECT_FALSE(Chat::getInstance()->isVisible());
        EXPECT_FALSE(storage->getBoolForKey(PopupReviewAppeal::KEY_REVIEW_NEED_TO_SHOW, false));
        popup->open(stage.scene());
        dynamic_cast<Control*>(popup->layout()->getVariable(button))->sendEvent(Control::TouchUpInside);
        settle();
        PopupReviewAppeal::setNeedToShowReviewAppealPopup();
        EXPECT_EQ(storage->getBoolForKey(PopupReviewAppeal::KEY_REVIEW_NEED_TO_SHOW, false), isDueAgain) << button;
        EXPECT_TRUE(Chat::getInstance()->isVisible());
    }
}

TEST_F(NoticePopupsTest, ALinkOfTheHintsOpensAComicInFrontOfThem) {
    WebView::BASE_URL = server->url("http", "/");
    declare_custom_scheme();
    auto* const popup = PopupCaptureProduce::create();
    popup->open();
    settle();
    // Asks the web view as a tapped link would. True lets the page load the address, false means
    // that the app has dealt with it and the page stays.
    const auto follow = [&](const char* address) {
        WebView::URL url;
        url.build(address);
        return popup->getWebView()->shouldStartLoading(url);
    };
    EXPECT_TRUE(follow("http://localhost/tips2.html"));
    EXPECT_FALSE(follow("http://localhost/tips.html?then=open_comic"));
    // The comic is looked for one frame after the link was followed, and its absence below one
    // frame after its end.
    stage.frame();
    auto* const comic = find<PopupComicReader>();
    ASSERT_TRUE(comic);
    EXPECT_FALSE(popup->isVisible());
    WebView::URL end;
    end.build("endread://");
    EXPECT_FALSE(comic->getWebView()->shouldStartLoading(end));
    stage.frame();
    EXPECT_FALSE(find<PopupComicReader>());
    EXPECT_TRUE(popup->isVisible());
    popup->close();
    settle();
    EXPECT_TRUE(finish());
    // One request in all: neither the links nor the end of the comic may add another.
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].at("transitionDestinationType").asInt(), 4);
}

// The same command is sent twice from one web view. It counts while the view shows a page under
// BASE_URL and is ignored once the view has moved to another host.
TEST_F(NoticePopupsTest, OnlyAPageOfTheGameChangesTheAccount) {
    WebView::BASE_URL = server->url("http", "/");
    parameter::user::Account::s_credentialKey = "a key for the tests";
    PopupUtil::backupAccountCode();
    settle();
    WebView* const page = find<PopupWebview>()->getWebView();
    // Gives the id the player has after the command, so a refused change shows as the old id.
    const auto change = [page](const std::string& user) {
        WebView::URL url;
        url.build("app://system/changeUser?uuid=U&signature=S&deviceId=D&callback=onChanged&userId=" + user);
        page->shouldStartLoading(url);
        return player().auth.userId;
    };
    EXPECT_EQ(change("2"), 2);
    WebView::URL outside;
    outside.build("https://example.com/");
    // This only moves the view on. The next command is the same but for its user, so the page it
    // comes from makes the difference: the id stays 2 and does not become 3.
    page->shouldStartLoading(outside);
    EXPECT_EQ(change("3"), 2);
}

TEST_F(NoticePopupsTest, TheServerLearnsWhereThePlayerGoes) {
    auto* const popup = Popupwiki::create();
    popup->open();
    settle();
    SceneNode* const videos = popup->content()->getVariable("_officialMovieButton");
    SceneNode* const guide = popup->content()->getVariableAs<CellWiki*>("_guideCell")->getVariable("_buttonJump");
    // The guide is followed twice to show that a repeated visit is reported again. Each request is
    // finished before the next tap.
    for (SceneNode* const link : {videos, guide, guide}) {
        dynamic_cast<Control&>(*link).sendEvent(Control::TouchUpInside);
        EXPECT_TRUE(finish());
    }
    // One digit for each request checks number, order and kind at once: "122" is the videos once,
    // then the guide twice.
    std::string destinations;
    for (const VariantMap& request : sent) destinations += request.at("transitionDestinationType").asString();
    EXPECT_EQ(destinations, "122");
}

TEST_F(NoticePopupsTest, AWebPageMakesWay) {
    // Gives a weak pointer, so that the test can see when the popup is destroyed without keeping
    // it alive itself.
    const auto open = [&](const std::string& url) {
        auto* const popup = PopupWebview::createAbsolute(url, "", PopupFrame::PopupType::Wide, PopupFrame::ButtonNum::One);
        popup->open();
        return WeakPtr<PopupWebview>(popup);
    };
    const std::string page = "assets/ccbi/README.md";

    WeakPtr<PopupWebview> popup = open(page);
    // Sent before settle(), while the popup is still on its way in. It has to go all the same.
    stage.dispatcher->dispatch(event::REQUEST_FAILED);
    settle();
    EXPECT_FALSE(popup) << "a request failed while it opened";

    // The end of another one takes nothing from it.
    for (const char* event : {event::REQUEST_FAILED, event::CHAT_OPENED}) {
        popup = open(page);
        // The second popup lies on top, so the answer closes that one. The first must survive this
        // and must still hear the event that follows, or it would stay open.
        open(page);
        answer(ButtonType::Center);
        ASSERT_TRUE(popup);
        stage.dispatcher->dispatch(event);
        settle();
        EXPECT_FALSE(popup) << event;
    }

    // The address is itself the command to close, so the popup must leave without any page having
    // been shown.
    open("app://close");
    settle();
    EXPECT_FALSE(topPopup());

    // A page that can't be loaded closes its popup too, but leaves the message about the failed
    // connection to be read.
    popup = open("missing.html");
    settle();
    EXPECT_FALSE(popup);
    EXPECT_TRUE(reads("통신 에러가 발생했습니다."));
}

}  // namespace talvek::parts
