#include "app/parts/friend/PopupFriendList.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/friend/CellFriend.h"
#include "app/parts/profile/PopupUserData.h"
#include "engine/text/Label.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/json/Json.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::FollowUser;

constexpr int64_t OWN_ID = 100000001, MIRA = 200000001, TORI = 200000002;

// Shows the recommended players, who were asked for a moment ago.
const Sample sample("PopupFriendList", [] {
    sampleRules();
    std::vector<FollowUser> users(3);
    for (FollowUser& user : users) {
        user.userId = MIRA + (&user - users.data());
        user.name = "벨모라";
        user.level = 12;
        user.leaderProduceCharacter = parameter::user::ProduceCharacter::create(100101);
    }
    appData().setRecommendFollowUserList(users);
    appData().updateRecommendApiCallTime();
    auto* const popup = PopupFriendList::create();
    popup->setOpenCallback([popup] {
        popup->content()->getVariableAs<TabFriend*>("_partsTabFriendRecommend")->getButton()->sendEvent(Control::TouchUpInside);
    });
    return popup;
});

struct PopupFriendListTest : ScriptedScreenTest {
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        sampleRules();
        appData().resetRecommendApiCallTime();
        player().auth.userId = OWN_ID;
        player().state.level = 1;
        player().followListLoaded = true;
        follow(MIRA);
    }
    static void follow(int64_t userId) {
        FollowUser user;
        user.userId = userId;
        player().addFollowUser(std::move(user));
    }
    void open() {
        willAnswer(R"({"fil": [{"ui": 200000001, "pRate": 900}, {"ui": 299999999}], "ferc": 2})");
        popup = PopupFriendList::create();
        popup->open();
        settle();
        EXPECT_TRUE(finish());
    }
    void openTab(const char* tab) {
        popup->content()->getVariableAs<TabFriend*>(tab)->getButton()->sendEvent(Control::TouchUpInside);
        EXPECT_TRUE(finish());
    }
    std::string text(const char* member) { return popup->content()->getVariableAs<Label*>(member)->getString(); }
    // On the tab that is open.
    std::vector<CellFriend*> cells() {
        std::vector<CellFriend*> cells;
        const std::function<void(SceneNode*)> collect = [&](SceneNode* node) {
            if (!node->isVisible()) return;
            if (auto* const cell = dynamic_cast<CellFriend*>(node)) cells.push_back(cell);
            for (const auto& child : node->getChildren()) collect(child);
        };
        collect(popup->content()->getVariable("_listView"));
        return cells;
    }
    // With "+" for those who can be followed.
    std::string list() {
        std::string text;
        for (const CellFriend* cell : cells())
            text += std::to_string(cell->getTargetUserId() % 10) + (cell->isFollowEnable() ? "+ " : " ");
        return text;
    }

    PopupFriendList* popup = nullptr;
};

}  // namespace

TEST_F(PopupFriendListTest, WhoeverIsFollowedAnywhereIsFollowedOnAllTabs) {
    open();
    EXPECT_EQ(list(), "1 ");
    EXPECT_EQ(text("_followerNumLabel"), "2/1,000");
    willAnswer(
        R"({"fil": [{"ui": 200000001, "un": "Mira", "lpc": {"ci": 100101}}, {"ui": 200000002, "un": "Tori", "lpc": {"ci": 100101}}]})");
    openTab("_partsTabFriendFollower");
    EXPECT_EQ(list(), "1 2+ ");

    // In the profiles the player changes their mind about both.
    for (CellFriend* cell : cells()) {
        const int64_t userId = cell->getTargetUserId();
        willAnswer(R"({"userInfo": {"un": "Somebody"}})");
        cell->_tapCallback(cell, nullptr);
        EXPECT_TRUE(finish());
        settle();
        userId == TORI ? follow(userId) : player().deleteFollowUser(userId);
        for (SceneNode* const child : popup->getParent()->getChildren())
            if (auto* const profile = dynamic_cast<PopupUserData*>(child)) profile->close();
        settle();
    }
    EXPECT_EQ(list(), "1+ 2 ");
    openTab("_partsTabFriendFollow");
    EXPECT_EQ(list(), "1+ 2 ");
}

TEST_F(PopupFriendListTest, AListThatTheHomeCouldNotLoadIsAskedForFirst) {
    player().followListLoaded = false;
    willAnswer(
        R"({"fdil": [{"ui": 200000001, "un": "Mira"}, {"ui": 200000002, "un": "Tori"}, {"ui": 200000003, "un": "Nell"}]})");
    // Nell has removed the player from her followers.
    willAnswer(R"({"fil": [{"ui": 200000001}, {"ui": 200000002}], "ferc": 0})");
    popup = PopupFriendList::create();
    popup->open();
    settle();
    EXPECT_TRUE(finish());
    EXPECT_EQ(list(), "1 2 ");
    EXPECT_TRUE(player().followListLoaded);
    EXPECT_EQ(player().followUsers.size(), 2u);
}

TEST_F(PopupFriendListTest, AFullPageOfFollowersIsFollowedByTheNext) {
    open();
    VariantVector page;
    for (int64_t id = 1; id <= 50; ++id) page.emplace_back(VariantMap{{"ui", TORI + id}, {"lpc", VariantMap{{"ci", 100101}}}});
    answers.push_back({{"fil", page}});
    openTab("_partsTabFriendFollower");
    find<CustomListView>()->setContentOffset({0, 0});
    settle();
    EXPECT_TRUE(finish());
    EXPECT_EQ(sent.back().at("groupIndex").asInt(), 1);
}

TEST_F(PopupFriendListTest, OnlyAPossibleIdIsSearched) {
    open();
    openTab("_partsTabFriendSearch");
    const auto search = [&](const char* id) {
        popup->content()->setLabelText("_textAreaUserIdLabel", std::string(id));
        popup->content()
            ->getVariableAs<CommonButton*>("_partsButtonFriendSearch")
            ->getButton()
            ->sendEvent(Control::TouchUpInside);
        EXPECT_TRUE(finish());
        return text("_labelInfo");
    };
    const size_t before = sent.size();
    EXPECT_EQ(search(""), "ID를 입력해주세요.");
    for (const char* id : {"12345678", "12345678901", "12345678a", "1234 56789"})
        EXPECT_EQ(search(id), "입력한 ID가 바르지 않습니다.") << id;
    EXPECT_EQ(search("100000001"), "자신의 유저ID는 검색되지 않습니다.");
    EXPECT_EQ(sent.size(), before);
}

TEST_F(PopupFriendListTest, ATabThatFailedIsLeftAndAsksAgain) {
    constexpr auto REFUSAL = R"({"status": 3000, "errorPopupType": 3})";
    constexpr auto FOLLOWERS = R"({"fil": [{"ui": 200000002, "un": "Tori", "lpc": {"ci": 100101}}]})";
    open();
    const std::string followed = list();
    willAnswer(REFUSAL);
    openTab("_partsTabFriendFollower");
    ASSERT_EQ(notices.size(), 1u);
    notices.clear();
    settle();
    EXPECT_EQ(list(), followed);

    willAnswer(REFUSAL);
    openTab("_partsTabFriendFollower");
    ASSERT_EQ(notices.size(), 1u);
    willAnswer(FOLLOWERS);
    notices[0].buttons.back().onPress();
    notices.clear();
    EXPECT_TRUE(finish());
    settle();
    EXPECT_EQ(list(), "2+ ");
    const size_t before = sent.size();
    openTab("_partsTabFriendFollower");
    EXPECT_EQ(sent.size(), before);
}

TEST_F(PopupFriendListTest, ASearchShowsThePlayerOrSaysThatThereIsNone) {
    open();
    openTab("_partsTabFriendSearch");
    popup->content()->setLabelText("_textAreaUserIdLabel", std::to_string(TORI));
    const auto search = [&](const char* json) {
        willAnswer(json);
        press("_partsButtonFriendSearch");
        EXPECT_TRUE(finish());
        return text("_labelInfo");
    };
    EXPECT_EQ(search(R"({"userInfo": {"un": "Tori"}})"), "검색에 성공했습니다.");
    EXPECT_TRUE(reads("Tori"));
    EXPECT_EQ(search(R"({"status": 2007})"), "발견하지 못했습니다");
    EXPECT_FALSE(reads("Tori"));
    EXPECT_TRUE(notices.empty());
}

}  // namespace talvek::parts
