/*
 * Checks the cell of one friend: how the last visit is worded, and what its buttons do to the
 * player's list of followed users. `cellOf` builds a cell for a tab, and `confirm` presses a
 * button and agrees in the popup that follows. The request then waits until `finish` lets the
 * answer in, so a test can change things in between.
 */
#include "app/parts/friend/CellFriend.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::FollowUser;
using Tab = CellFriend::FriendTabType;

constexpr int64_t LUCAN = 7001;

FollowUser user(int channel, int64_t seconds) {
    FollowUser user;
    user.userId = LUCAN;
    user.name = "루칸";
    user.level = 57;
    user.ch = channel;
    user.etfll = seconds;
    user.pep = 320;
    return user;
}

CellFriend* cellOf(Tab tab, int channel, int64_t seconds, bool hasLeader) {
    FollowUser shown = user(channel, seconds);
    // Called for its effect alone, before a leader is made from an id of the rules.
    sampleRules();
    if (hasLeader) shown.leaderProduceCharacter = parameter::user::ProduceCharacter::create(100201);
    auto* const cell = CellFriend::create();
    cell->setUserData(&shown);
    cell->setCellType(tab);
    // In the tab of followed users the friend is followed already, so there is nothing left to
    // enable.
    cell->setFollowEnable(tab != Tab::FOLLOW);
    return cell;
}

const Sample SAMPLES[] = {
    {"CellFriend", [] { return cellOf(Tab::FOLLOW, 0, 90000, true); }},
    {"CellFriend, follower", [] { return cellOf(Tab::FOLLOWER, 3, 0, true); }},
    {"CellFriend, recommended", [] { return cellOf(Tab::RECOMMENDED, 0, 59, false); }},
};

struct CellFriendTest : ScriptedScreenTest {
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        // Leaves room to follow someone. A limit of 0 would turn the attempt away before a request
        // is sent.
        player().state.maxFollowCount = 10;
    }
    // The cell's button, then "yes".
    void confirm(CellFriend* cell, const char* button) {
        trigger(cell->getVariableAs<ButtonFriend*>(button)->getButton());
        settle();
        ASSERT_TRUE(topPopup());
        trigger(topPopup()->getButton(ButtonType::Right));
    }
    static bool isEnabled(const CellFriend* cell, const char* button) {
        return cell->getVariableAs<ButtonFriend*>(button)->getButton()->isEnabled();
    }
};

}  // namespace

TEST_F(CellFriendTest, WhenTheyWereHereLast) {
    const std::tuple<int, int64_t, const char*> cases[] = {
        {0, 90000, "1일 전"}, {0, 3600, "1시간 전"}, {0, 3599, "59분 전"}, {0, 59, "0분 전"}, {3, 90000, "채널3"}};
    for (const auto& [channel, seconds, words] : cases) {
        auto* const cell = cellOf(Tab::FOLLOW, channel, seconds, false);
        const char* const member = channel ? "_loginChannelLabel" : "_loginInfoLabel";
        EXPECT_EQ(cell->getVariableAs<Label*>(member)->getString(), words);
        EXPECT_TRUE(cell->getVariable(member)->isShown());
        // The caption for the last visit goes with the time only and is hidden while a channel is
        // shown.
        EXPECT_EQ(cell->getVariable("_lastLoginText")->isShown(), channel == 0);
    }
}

TEST_F(CellFriendTest, FollowingAndNoLongerFollowing) {
    auto* const cell = cellOf(Tab::SEARCH_BY_ID, 0, 0, false);
    stage.scene()->addChild(cell);
    int changes = 0;
    cell->_followChangedCallback = [&](CellFriend*) { ++changes; };
    // The answer carries the friend now followed. Its id is what the player's list is searched for
    // below.
    answers = {{{"fdi", VariantMap{{"ui", LUCAN}, {"un", "루칸"}}}}};
    confirm(cell, "_partsButtonFriendFollow");
    ASSERT_TRUE(finish());
    settle();
    EXPECT_TRUE(player().findFollowUser(LUCAN));
    EXPECT_FALSE(isEnabled(cell, "_partsButtonFriendFollow"));
    EXPECT_EQ(findAll<PopupFrame>().size(), 0u);
    // The same cell moves to the other tab, where it offers to stop following. Both ways report a
    // change, which makes two.
    cell->setCellType(Tab::FOLLOW);
    confirm(cell, "_partsButtonFriendUnFollow");
    ASSERT_TRUE(finish());
    EXPECT_FALSE(player().findFollowUser(LUCAN));
    EXPECT_TRUE(cell->isFollowEnable());
    EXPECT_EQ(changes, 2);
}

TEST_F(CellFriendTest, ARemovedFollowerOrAFullList) {
    auto* const cell = cellOf(Tab::FOLLOWER, 0, 0, false);
    stage.scene()->addChild(cell);
    cell->setFollower(true);
    std::string told;
    cell->_followChangedCallback = [&](CellFriend*) { told += "changed "; };
    cell->_followerRemovedCallback = [&] { told += "removed "; };
    confirm(cell, "_partsButtonFriendUnFollow");
    ASSERT_TRUE(finish());
    settle();
    // The change is told before the removal, and the button is then disabled.
    EXPECT_EQ(told, "changed removed ");
    EXPECT_FALSE(isEnabled(cell, "_partsButtonFriendUnFollow"));
    ASSERT_EQ(sent.size(), 1u);

    // With no room left, agreeing sends nothing: the count of requests stays at one and a single
    // popup remains open.
    player().state.maxFollowCount = 0;
    confirm(cell, "_partsButtonFriendFollow");
    settle();
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(findAll<PopupFrame>().size(), 1u);
}

TEST_F(CellFriendTest, TheListMayCloseBeforeTheAnswer) {
    auto* const cell = cellOf(Tab::FOLLOW, 0, 0, false);
    stage.scene()->addChild(cell);
    player().addFollowUser(user(0, 0));
    confirm(cell, "_partsButtonFriendUnFollow");
    // The cell goes while the request is under way, so the answer has to update the player without
    // it.
    cell->removeFromParent();
    ASSERT_TRUE(finish());
    EXPECT_FALSE(player().findFollowUser(LUCAN));
}

TEST_F(CellFriendTest, ATapOnTheLeaderIsNoTapOnTheRow) {
    auto* const cell = CellFriend::create();
    stage.scene()->addChild(cell);
    int taps = 0;
    cell->_tapCallback = [&](CellFriend*, Touch*) { ++taps; };
    // The thumbnail lies within the row but keeps the tap to itself. The name has no action of its
    // own, so a tap there counts for the row.
    press("_produceCharacterThumbnail");
    EXPECT_EQ(taps, 0);
    press("_userNameLabel");
    EXPECT_EQ(taps, 1);
}

}  // namespace talvek::parts
