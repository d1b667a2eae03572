#include "app/scene/home/Home.h"

#include <gtest/gtest.h>

#include <set>
#include <utility>

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/api/ApiConfig.h"
#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parts/Loading.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/event/CellEvent.h"
#include "app/parts/event/EventController.h"
#include "app/parts/event/PopupEventTop.h"
#include "app/parts/friend/PopupHelpReward.h"
#include "app/parts/guild/PopupJoinedGuild.h"
#include "app/parts/home/HomeBanner.h"
#include "app/parts/home/HomeProduceParts.h"
#include "app/parts/home/HomeTips.h"
#include "app/parts/home/MovingPopup.h"
#include "app/parts/mission/PopupMissionClearNext.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/popup/PopupSort.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/ProduceInterruptionData.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "app/parts/shop/OpenShop.h"
#include "app/parts/shop/ShopHelper.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/home/HomeBadges.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/ScrollPageView.h"
#include "lib/platform/StoreManager.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

namespace user = parameter::user;
using Ids = std::vector<int>;

constexpr int POINT_EVENT = 20;
constexpr int64_t IN_THE_SAMPLES_TERM = 1800000000;

// A player who has read the notices and knows the game's flow.
template <class Fixture>
class HomeOver : public Fixture {
protected:
    void SetUp() override {
        Fixture::SetUp();
        this->stage.engine->setNotificationNode(SceneNode::create());
        Home::_informationShowed = true;
        AppData::getUserKVS()->setBoolForKey(TutorialManager::KEY_TUTORIAL_STORY_MISSION, true);
        appData().getHomePopups().clear();
        player().followListLoaded = true;
    }

    void arrive(int page = HomeType::PRODUCE) {
        auto* const argument = createArgument<HomeArgument>();
        argument->page = page;
        Manager::getInstance()->changeScene("Home", argument, Manager::REPLACE);
        wait();
    }
    void wait() {
        for (int round = 0; round < 3; ++round) {
            ASSERT_TRUE(this->finish());
            this->settle();
        }
    }
    // Login bonuses and the like.
    void closeGreetings() {
        for (int tries = 0; tries < 30 && !isUsable(); ++tries) {
            // The start-up may end by itself, and the key would then turn the page.
            this->stage.frames(10);
            if (!isUsable()) this->pressBack();
        }
        this->settle();
        ASSERT_TRUE(isUsable());
    }
    Home* home() const { return dynamic_cast<Home*>(this->stage.scene()); }
    bool isUsable() const { return home() && !this->find("HomeStartup"); }
};

using HomeTest = HomeOver<ScreenTest>;

class HomeAnswersTest : public HomeOver<ScriptedScreenTest> {
protected:
    void SetUp() override {
        sampleRules();
        UnixTime::getInstance()->initWithUnixTime(IN_THE_SAMPLES_TERM);
        // Another test may have played on another day.
        appData().checkLastHomeDate();
        api::DataDownload::s_isDue = false;
        HomeOver::SetUp();
    }
};

}  // namespace

TEST(HomeBadges, TheFirstUnreadOneOfAButtonIsChosen) {
    const std::vector<user::HomeButtonBadge> badges = {{20, 1, 5, false, "b"}, {10, 1, 3, true, "a"}, {30, 2, 1, false, "c"}};
    EXPECT_EQ(home::chooseButtonBadge(badges, 1, 9)->resourcePath, "a");
    EXPECT_EQ(home::chooseButtonBadge(badges, 1, 10)->resourcePath, "b");
    EXPECT_EQ(home::chooseButtonBadge(badges, 1, 99)->resourcePath, "b");
    EXPECT_FALSE(home::chooseButtonBadge(badges, 3, 0));
}

TEST(HomeBadges, TheFirstUnseenGachaIsAdvertised) {
    const struct {
        Ids viewed;
        int focus;
        home::GachaAppeal expected;
    } cases[] = {
        {{}, 0, {"five", 5, {}}},         {{}, 9, {"five", 9, {}}},
        {{5, 7}, 0, {"nine", 9, {5, 7}}}, {{3, 7}, 0, {"five", 5, {7}}},
        {{5}, 9, {"", 9, {5}}},           {{5}, 5, {"seven", 7, {5}}},
        {{5}, 4, {"seven", 7, {5}}},      {{9, 7, 5}, 0, {"", 0, {5, 7, 9}}},
    };
    for (const auto& c : cases) {
        const home::GachaAppeal appeal = home::chooseGachaAppeal({{5, "five"}, {7, "seven"}, {9, "nine"}}, c.viewed, c.focus);
        EXPECT_EQ(std::tie(appeal.imagePath, appeal.focusId, appeal.viewedIds),
                  std::tie(c.expected.imagePath, c.expected.focusId, c.expected.viewedIds));
    }
}

TEST(EventTime, IsToldInDaysOrHours) {
    parameter::master::Event event;
    event.eventEndDatetime = 1000000;
    event.publishEndDatetime = event.eventEndDatetime + 7201;
    const std::pair<int, const char*> cases[] = {{86401, "남은1일"},
                                                 {86400, "남은 24시간"},
                                                 {3601, "남은 1시간"},
                                                 {3600, "남은 1시간 이내"},
                                                 {-1, "보수 수령기간 남은 2시간"}};
    for (const auto& [left, text] : cases) EXPECT_EQ(parts::CellEvent::getTimeText(event, event.eventEndDatetime - left), text);
}

TEST_F(HomeAnswersTest, WhateverTheAnswerHoldsTheHomeBecomesUsable) {
    for (
        const char* const answer : {
            "{}",
            R"({"homeBanners": [], "gachaFooterInfos": [], "homeButtonBadges": [], "activeEvent": {}, "helperReward": {}})",
            R"({"homeBanners": 7, "iuserBoosters": "x", "produceHomeBadges": [1, []], "activeEvent": [], "giftCount": -4})",
            R"({"homeBanners": [{"bannerId": 9999}, {}], "gachaFooterInfos": [{"rareGachaId": 1, "gachaFooterImagePath": "no.png"}],
                 "homeButtonBadges": [{"homeButtonType": 99}, {"homeButtonType": 1, "resourcePath": "no.ccbi"}],
                 "iuserBoosters": [{"itemId": 9, "boosterType": 77, "endDatetime": 1900000000}],
                 "produceHomeBadges": [{"produceId": 77, "focusFlag": true, "startDatetime": 5}],
                 "activeEvent": {"themeEvent": {"eventId": 9}, "pvpEvent": {"eventId": 9},
                                 "produceBeginnerEvent": {"bannerId": 9, "lapsCount": 3}}})",
        }) {
        willAnswer(answer);
        arrive();
        EXPECT_TRUE(isUsable()) << answer;
        press("_footer3");
        EXPECT_EQ(home()->getCurrentPage(), HomeType::BATTLE) << answer;
    }
}

TEST_F(HomeAnswersTest, APageOrCourseThatIsNotThereGivesWayToTheFirst) {
    AppData::getUserKVS()->setIntegerForKey(user::KEY_PRODUCE_ID, 77);
    for (const int page : {-1, 5, int(HomeType::GUILD)}) {
        arrive(page);
        EXPECT_EQ(home()->getCurrentPage(), HomeType::PRODUCE);
        EXPECT_TRUE(find("_sky"));
        EXPECT_FALSE(find("_ccbNodeArrowLeft"));
    }
}

TEST_F(HomeAnswersTest, BannersTurnInTheirOrderAndStayOffTheGachasPage) {
    constexpr auto BANNERS = R"({"homeBanners": [{"bannerId": 30, "displayId": 3}, {"bannerId": 10, "displayId": 1,
                                 "startDatetime": 1700000000}, {"bannerId": 20, "displayId": 2}]})";
    willAnswer(BANNERS);
    arrive();
    EXPECT_TRUE(find("_newFrame"));
    const auto* const pages = dynamic_cast<PageView*>(find("_nodeBanner")->getChildren()[0]);
    Ids seen{pages->getCurPageIndex()};
    for (int frame = 0; frame < 200; ++frame) {
        stage.frame(0.1f);
        if (!pages->isScrolling() && pages->getCurPageIndex() != seen.back()) seen.push_back(pages->getCurPageIndex());
    }
    seen.resize(4);
    EXPECT_EQ(seen, (Ids{0, 1, 2, 0}));

    willAnswer(BANNERS);
    arrive(HomeType::GACHA);
    EXPECT_FALSE(find<parts::HomeBanner>());
    press("_footer2");
    EXPECT_TRUE(find<parts::HomeBanner>());
    EXPECT_FALSE(find("_newFrame")) << "seen at the visit before";
}

TEST_F(HomeAnswersTest, AtMidnightAHomeAtRestFetchesTheNewDaysData) {
    arrive();
    stage.frame(60);
    EXPECT_FALSE(api::DataDownload::s_isDue);
    UnixTime::getInstance()->initWithUnixTime(IN_THE_SAMPLES_TERM + 86400);
    stage.frame(60);
    EXPECT_TRUE(std::exchange(api::DataDownload::s_isDue, false));
}

TEST_F(HomeAnswersTest, ALostGuildIsForgottenAndTold) {
    player().setGuildId(12);
    arrive();
    EXPECT_EQ(player().getGuildId(), 0);
    EXPECT_TRUE(reads("길드 정보가 갱신되었습니다."));
    EXPECT_FALSE(isUsable());
    answer(ButtonType::Center);
    wait();
    EXPECT_TRUE(isUsable());
}

TEST_F(HomeAnswersTest, NewsGreetsThePlayerUntilHeHasClosedIt) {
    willAnswer(R"({"helperReward": {"prc": 3, "phc": 3, "brc": 2, "bhc": 2}})");
    for (int visit = 0; visit < 2; ++visit) {
        arrive();
        ASSERT_TRUE(find<parts::PopupHelpReward>()) << "he left at the first visit";
    }
    answer(ButtonType::Center);
    wait();
    EXPECT_TRUE(isUsable());
    arrive();
    EXPECT_TRUE(isUsable());
}

TEST_F(HomeAnswersTest, TellsOfAMissionThatALessonHeldBackAndLeadsOn) {
    constexpr int RUNE_MISSIONS = 2, LAST = 3;
    player().updateStoryMission(RUNE_MISSIONS, LAST);
    arrive();
    ASSERT_TRUE(find<parts::PopupMissionClearNext>());
    press("_partsButtonNext");
    settle();
    EXPECT_TRUE(reads("새싹 들판 1-1 클리어")) << "the story's missions are not done";
}

TEST_F(HomeAnswersTest, ANewGuildIsToldUnlessTheAccountIsNewToTheDevice) {
    AppData::getUserKVS()->reset();
    AppData::getUserKVS()->setBoolForKey(TutorialManager::KEY_TUTORIAL_STORY_MISSION, true);
    player().setGuildId(0);
    willAnswer(R"({"userGuildHomeInfo": {"gi": 12, "ri": 1}})");
    arrive();
    EXPECT_EQ(player().getGuildId(), 12);
    EXPECT_TRUE(isUsable());
    willAnswer(R"({"userGuildHomeInfo": {"gi": 13, "ri": 1}})");
    arrive();
    EXPECT_TRUE(find<parts::PopupJoinedGuild>());
}

TEST_F(HomeAnswersTest, TheArenasEmblemIsTheDownloadsUntilTheArenaTellsAnother) {
    player().pvpRates.clear();
    player().pvpRates.push_back(std::make_unique<user::PvpRate>());
    player().pvpRates.front()->pvpRate = 1100;
    const struct { int rate, rank, emblem; } cases[] = {{0, 0, 2}, {-1, -1, 2}, {1400, 5, 3}, {0, 5, 1}};
    for (const auto& [rate, rank, emblem] : cases) {
        player().state.pvpRate = rate;
        player().state.pvpRank = rank;
        const auto* const button = BuilderNode::createFromFile("ccbi/parts/home/battle/PartsHomePvpBtn.ccbi");
        const auto* const shown = dynamic_cast<parts::PvpEmblem*>(button->getVariable("_nodeIcon")->getChildren()[0]);
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown->layout()->getVariableAs<Sprite*>("_emblem")->getTexture(),
                  TextureCache::load(format("2d/pvp/emblem/emblem_%d.png", emblem)));
    }
    player().pvpRates.clear();
    player().state.pvpRate = player().state.pvpRank = 0;
}

TEST_F(HomeAnswersTest, AnAnnouncementComesOnce) {
    const auto announce = [] { appData().setHomePopup({VariantMap{{"homePopupId", 3}, {"contentsPath", "2d/no.png"}}}); };
    announce();
    arrive();
    EXPECT_FALSE(isUsable());
    appData().getHomePopups().clear();
    announce();
    EXPECT_TRUE(appData().getHomePopups().empty());

    // One that still waits comes again with each download.
    for (int times = 0; times < 2; ++times) {
        willAnswer(R"({"todaysFollowReleaseCount": 0, "homePopups": [{"homePopupId": 4}]})");
        make<api::HomeBefore>()->request(nullptr);
        wait();
    }
    EXPECT_EQ(appData().getHomePopups().size(), 1u);
}

TEST_F(HomeAnswersTest, AnEmptyListOfEventsIsAskedForOnce) {
    arrive();
    willAnswer(R"({"events": []})");
    const RefPtr<parts::EventController> controller(parts::EventController::create());
    controller->callApi(POINT_EVENT);
    wait();
    EXPECT_EQ(sent.size(), 2u);
    EXPECT_FALSE(topPopup());
}

TEST_F(HomeAnswersTest, TheComicsPageTellsThePeriodOfItsOwnEventOnly) {
    willAnswer(R"({"activeEvent": {"themeEvent": {"eventId": 10}}})");
    arrive();
    press("_footer1");
    wait();
    EXPECT_FALSE(reads("개최기간"));

    auto& info = *parameter::EventManager::getInstance()->themeEventInfo;
    parameter::master::ThemeEvent comicEvent = *info.themeEvent;
    comicEvent.themeEventType = parameter::master::ThemeEvent::TYPE_COMIC;
    info.themeEvent = &comicEvent;
    press("_footer2");
    press("_footer1");
    wait();
    EXPECT_TRUE(reads("개최기간：202"));
}

TEST_F(HomeAnswersTest, AMovingPopupGrowsIntoTheMiddleAndGoesAgain) {
    const RefPtr<parts::MovingPopup> popup(make<parts::MovingPopup>());
    SceneNode* const content = SceneNode::create();
    popup->show({10, 10}, content);
    settle();
    EXPECT_EQ(content->getPosition(), Vec2(stage.engine->windowSize()) / 2);
    EXPECT_EQ(content->getScale(), 1);
    popup->close();
    settle();
    EXPECT_FALSE(popup->getParent());
}

TEST_F(HomeAnswersTest, APurchaseEndsOnceAndLeavesOtherListenersAlone) {
    parameter::master::Goods goods;
    goods.priceItemId = 1;
    int ends = 0, heard = 0;
    listen(stage.scene(), event::PURCHASE_ENDED, [&heard] { ++heard; });
    // The store takes its time.
    Jni::script("reply purchaseProduct");
    parts::buyInStore(goods, [&ends](bool) { ++ends; });
    settle();
    ASSERT_EQ(ends, 0);

    int code = StoreManager::Error;
    for (int i = 0; i < 2; ++i) stage.engine->dispatcher()->dispatchAlways(event::PURCHASE_ENDED, &code);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(heard, 2);

    // What is sold counts for a young player's month at once, before a shop asks the server.
    player().monthlyTotalPurchaseAmount = 0;
    goods.price = 1200;
    code = StoreManager::Purchased;
    parts::buyInStore(goods, [](bool) {});
    stage.engine->dispatcher()->dispatchAlways(event::PURCHASE_ENDED, &code);
    EXPECT_EQ(player().monthlyTotalPurchaseAmount, 1200);
    // For the gifts that it brought.
    wait();
}

// The tables may lack all fighters of a wave.
TEST_F(HomeTest, ABattleWithoutEnemiesLeadsHome) {
    const ExpectedAssertion expected;
    auto* const argument = createArgument<Battle::Argument>();
    argument->waveList.emplace_back();
    Manager::getInstance()->changeScene("Battle", argument, Manager::REPLACE);
    stage.frames(60);
    wait();
    EXPECT_TRUE(home());
}

TEST_F(HomeTest, AFailedVisitIsAskedAgainWhicheverButtonIsPressed) {
    for (const char* const fault : {"refused", "refused-retry", "cut"}) {
        notices.clear();
        server.order(fault);
        // The comics' own request succeeds in between.
        arrive(HomeType::COMICS);
        ASSERT_EQ(notices.size(), 1u) << fault;
        EXPECT_FALSE(isUsable());
        const auto onPress = notices.front().buttons.front().onPress;
        notices.clear();
        call(onPress);
        wait();
        EXPECT_TRUE(notices.empty()) << fault;
        closeGreetings();
    }
}

TEST_F(HomeTest, GreetsThePlayerOnceHeHasReadWhyTheFollowListFailed) {
    player().followListLoaded = false;
    server.order("refused at follow/list/get");
    arrive();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_TRUE(parts::Loading::isShown());
    notices.clear();
    wait();
    EXPECT_FALSE(parts::Loading::isShown());
    closeGreetings();
}

TEST_F(HomeTest, AfterALostAnswerTheDataComesAnewOnceNothingLiesOverTheHome) {
    arrive(HomeType::BATTLE);
    closeGreetings();
    press("_buttonMenu");
    server.order("set coin 77");
    server.order("cut");
    ApiHttp::create()->request("rune/sale", VariantMap{{"userRuneIds", VariantVector()}});
    wait();
    ASSERT_EQ(notices.size(), 1u);
    notices.clear();
    wait();
    EXPECT_TRUE(topPopup()) << "he is still using it";
    EXPECT_NE(player().coin, 77);

    const RefPtr<Home> old(home());
    answer(ButtonType::Center);
    for (int tries = 0; tries < 10 && (!home() || home() == old); ++tries) {
        wait();
        ASSERT_TRUE(runUntil([] { return !Work::isUnderWay(); }));
    }
    EXPECT_EQ(player().coin, 77);
    closeGreetings();
    EXPECT_EQ(home()->getCurrentPage(), HomeType::BATTLE);
    EXPECT_FALSE(api::DataDownload::s_isDue);
}

TEST_F(HomeTest, FightersThatAreChosenAnewStayOffTheOtherPages) {
    arrive(HomeType::BATTLE);
    closeGreetings();
    EXPECT_EQ(findAll<parts::CharacterModel>().size(), 4u);
    press("_footer2");
    appData().setDirtyBattleCharacterList(true);
    stage.engine->push(Scene::create());
    settle();
    stage.engine->pop();
    settle();
    EXPECT_TRUE(findAll<parts::CharacterModel>().empty());
    EXPECT_TRUE(find<parts::HomeProducePlaceBase>());
    press("_footer3");
    EXPECT_EQ(findAll<parts::CharacterModel>().size(), 4u);
}

TEST_F(HomeTest, AListOfEventsStillAnswersAfterAFailureAndOnlyOnce) {
    arrive();
    closeGreetings();
    press("_buttonEvent");
    wait();
    server.order("refused");
    press("CellEvent20");
    wait();
    EXPECT_FALSE(topPopup());
    notices.clear();
    settle();
    press("CellEvent20");
    wait();
    EXPECT_EQ(findAll<parts::PopupEventTop>().size(), 1u);
}

TEST_F(HomeTest, ASavedRunTakesThePlacesPlaceUntilItProvesOutdated) {
    parameter::Produce& run = *parameter::Produce::getInstance();
    run.getProduceCharacterData()->mainProduceCharacter = player().getProduceLeader();
    run.getProduceCharacterData()->mainBattleCharacter.master = player().getProduceLeader()->master;
    run.produceStartSetup(1, 1);
    run.getProduceBaseData()->_startDatetime = 1;
    run.getProduceLocalSaveData()->save();
    ASSERT_TRUE(runUntil([&run] { return run.getProduceLocalSaveData()->hasSaveDataFile(); }));
    arrive();
    closeGreetings();
    ASSERT_TRUE(find<parts::ProduceInterruptionData>());
    EXPECT_FALSE(find<parts::HomeProducePlaceBase>());

    press("_buttonProduce");
    EXPECT_TRUE(reads("이 수행 데이터는 무효가 됩니다."));
    EXPECT_FALSE(find<parts::ProduceInterruptionData>());
    EXPECT_TRUE(find<parts::HomeProducePlaceBase>());
}

TEST_F(HomeTest, ASecondTapOnAnEnergyClosesItsBalloon) {
    arrive();
    closeGreetings();
    press("_buttonFirstEnergy");
    EXPECT_TRUE(find<parts::EnergyTips>());
    press("_buttonFirstEnergy");
    EXPECT_FALSE(find<parts::EnergyTips>());
}

// From every place that keeps something open above the home.
TEST_F(HomeTest, WhateverOpensCanBeSeenTouchedAndClosedFirst) {
    using parameter::master::ShopType;
    using parts::PopupFrame;
    using parts::PopupUtil;
    const auto showPicture = [] {
        parameter::master::Banner banner;
        banner.bannerType = 2;
        parts::BannerButton::openDetail(banner, "");
    };
    struct Way {
        const char* name;
        std::function<void()> open;
    };
    const Way places[] = {
        {"home", [] {}},
        {"chat", [&] { press("_chatButton"); }},
        {"menu", [&] { press("_buttonMenu"); }},
        {"shop", [] { parts::openShop(ShopType::COIN); }},
        {"missions", [&] { press("_buttonMission"); }},
        {"events", [&] { press("_buttonEvent"); }},
        {"event page", [&] { press("_buttonEvent"), wait(), press("CellEvent20"); }},
    };
    const Way kinds[] = {
        {"frame", [] { PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One)->open(); }},
        {"text", [] { PopupUtil::showTextPopup("", ""); }},
        {"question", [] { PopupUtil::showYesNoPopup("", "", nullptr, PopupFrame::closing(nullptr)); }},
        {"not enough", [] { PopupUtil::showNotEnoughPopup(ShopType::ENERGY); }},
        {"web page", [] { PopupUtil::showWebPage("", "assets/html/help.html"); }},
        {"picture", showPicture},
        {"item", [&] { PopupUtil::showItemInfo(*rules().findItemById(parameter::master::Item::STRENGTH_BALL_ID)); }},
        {"profile", [] { PopupUtil::showProfile(PopupUtil::OWN_PROFILE); }},
        {"shop", [] { parts::openShop(ShopType::COIN); }},
        {"missions", [] { parts::PopupMissionList::show(); }},
        {"order", [] { parts::PopupSort::show({}, 0, user::SortDir::Ascending, nullptr); }},
        {"fighter",
         [] {
             const auto* const fighter = player().getBattleLeader();
             parts::PopupBattleCharacterInfo::show(fighter, parts::PopupBattleCharacterInfo::OWN, layer::POPUP);
         }},
    };
    const auto isInside = [](const SceneNode* node, const SceneNode* popup) {
        while (node && node != popup) node = node->getParent();
        return node != nullptr;
    };
    const auto children = [this] {
        std::set<SceneNode*> nodes;
        for (const auto& child : home()->getUILayer()->getChildren()) nodes.insert(child);
        return nodes;
    };
    const auto touchMiddle = [this] {
        const Vec2 middle = Vec2(stage.engine->visibleSize()) / 2;
        stage.press(middle);
        const auto claimants = stage.dispatcher->claimantsOf(0);
        stage.dispatcher->touch(TouchPhase::Cancelled, 0, middle);
        return claimants.empty() ? nullptr : claimants.front();
    };

    for (const bool isAnnounced : {true, false}) {
        for (const auto& place : places) {
            Home::_informationShowed = !isAnnounced;
            arrive();
            const std::string where = isAnnounced ? "announcement" : place.name;
            if (!isAnnounced) {
                closeGreetings();
                const SceneNode* const ofHome = touchMiddle();
                place.open();
                wait();
                ASSERT_EQ(touchMiddle() == ofHome, where == "home") << where;
            }
            for (const auto& kind : kinds) {
                const auto before = children();
                kind.open();
                wait();
                std::vector<SceneNode*> opened;
                for (SceneNode* const node : children())
                    if (!before.count(node)) opened.push_back(node);
                ASSERT_EQ(opened.size(), 1u) << kind.name << " over " << where;
                EXPECT_TRUE(isInside(touchMiddle(), opened[0])) << kind.name << " over " << where;
                back();
                EXPECT_EQ(children(), before) << kind.name << " over " << where;
            }
            if (isAnnounced) break;
        }
    }
}

}  // namespace talvek::scene
