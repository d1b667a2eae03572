/*
 * Registers sample popups for the rewards of a produce rank and tests what such popups show. The
 * tests build small rule tables, fill a popup and read its labels back through the names of layout
 * variables. `rows` joins the reward cells in view into one string, so that order, wording and the
 * cleared mark are compared at once. `choose` changes the tab by sending the button its event,
 * without a tap on the stage.
 */
#include "app/parts/produce/reward/PopupProduceFirstRankReward.h"
#include "app/parts/produce/reward/PopupProduceFirstRankRewardList.h"
#include "app/parts/reward/CellCommonRewardItem.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

PopupProduceFirstRankReward* rewardOf(int64_t rewardGroupId) {
    sampleRules();
    auto* const popup = make<PopupProduceFirstRankReward>();
    popup->setProduceId(1);
    popup->setRewardGroupId(rewardGroupId);
    popup->setRank(31);
    return popup;
}

const Sample SAMPLES[] = {
    {"PopupProducePlaceAchieveReward", [] { return rewardOf(10030); }},
    {"PopupProduceFirstRankRewardList",
     [] {
         sampleRules();
         auto* const popup = make<PopupProduceFirstRankRewardList>();
         popup->setProduceId(1, 21);
         popup->setCommonLoginBonus({{4, 2}});
         return popup;
     }},
};

struct RankRewardsTest : PartsTest {
    // The rows in view, from the top.
    std::string rows(SceneNode* popup) {
        stage.frame();
        // The key is the negated height, because the map runs upwards and the stage's y grows
        // towards the top: cells at 300 and 200 get the keys -300 and -200, so the upper one is
        // read first. Two cells at the same height would share a key and leave one text.
        std::map<float, std::string> byHeight;
        const std::function<void(SceneNode*)> look = [&](SceneNode* node) {
            // A hidden node ends the search for its whole branch, so cells below a hidden parent
            // are not counted.
            if (!node->isShown()) return;
            if (auto* const row = dynamic_cast<CellCommonRewardItem*>(node)) {
                const auto text = row->layout()->getVariableAs<Label*>("_conditionLabel")->getString();
                byHeight[-row->worldBox().minY()] = text + (row->layout()->getVariable("_clearNode")->isShown() ? "!" : "");
            }
            for (const auto& child : node->getChildren()) look(child.get());
        };
        look(popup);
        std::string found;
        for (const auto& [y, text] : byHeight) found += text + "\n";
        return found;
    }
    static void choose(PopupFrame* popup, const char* tab) {
        popup->content()->getVariableAs<Control*>(tab)->sendEvent(Control::TouchUpInside);
    }
};

}  // namespace

TEST_F(RankRewardsTest, WhatIsStillToComeStandsFirst) {
    buildRules(R"({"mProduce": [{"produceId": 1, "produceTitle": "산"}],
        "mProduceTotalRank": [{"rank": 1, "rankInitialId": 1}, {"rank": 2, "rankInitialId": 2}, {"rank": 3, "rankInitialId": 3}],
        "mProduceRankFirstTimeReward": [{"produceId": 1, "rank": 3}, {"produceId": 1, "rank": 1}, {"produceId": 1, "rank": 2}],
        "mLoginBonus": [{"loginBonusId": 1, "loginBonusType": 4, "conditionValue": "1"},
                        {"loginBonusId": 2, "loginBonusType": 4, "conditionValue": "3"}],
        "mLoginBonusReward": [{"loginBonusId": 1, "displayId": 1}, {"loginBonusId": 2, "displayId": 1},
                              {"loginBonusId": 2, "displayId": 2}]})");
    auto* const popup = make<PopupProduceFirstRankRewardList>();
    popup->setProduceId(1, 2);
    popup->setCommonLoginBonus({{1, 1}, {2, 1}});
    popup->open(stage.scene());
    settle();
    // The table gives the ranks as 3, 1, 2 and the player has reached rank 2. Rank 3 is still to
    // come and goes first, then 1 and 2 follow in rising order with their mark.
    EXPECT_EQ(rows(popup), "산으로 랭크E를 달성\n산으로 랭크G를 달성!\n산으로 랭크F를 달성!\n");
    choose(popup, "_commonButton");
    // The open rows lead within their own bonus and not over the whole list: bonus 1 is finished
    // and still stands on top, while in bonus 2 day 2 comes before the finished day 1.
    EXPECT_EQ(rows(popup), "1일째 로그인!\n2일째 로그인\n1일째 로그인!\n");
    EXPECT_FALSE(popup->content()->getVariable("_rewardEmptyLabel")->isShown());
    // No reward row has produceId 2, so the tab is left empty and the label for that case appears.
    popup->setProduceId(2, 2);
    choose(popup, "_placeButton");
    EXPECT_TRUE(popup->content()->getVariable("_rewardEmptyLabel")->isShown());
    EXPECT_EQ(rows(popup), "");
}

TEST_F(RankRewardsTest, ARewardHasANameAndACount) {
    buildRules(
        R"({"mItem": [{"itemId": 1, "name": "떡", "comment": "맛있다"}], "mRune": [{"runeId": 5, "name": "바람의 룬"}], "mRuneImagePath": [{"runeType": 0}],
        "mReward": [{"rewardGroupId": 1, "giftType": 1, "giftId": 1, "count": 3}, {"rewardGroupId": 2, "giftType": 12, "giftId": 5, "count": 1}]})");
    auto* const popup = make<PopupProduceFirstRankReward>();
    const auto text = [&](const char* member) { return popup->content()->getVariableAs<Label*>(member)->getString(); };
    popup->setRewardGroupId(1);
    EXPECT_EQ(text("_itemName") + text("_description"), "떡 x3맛있다");
    // The same popup is filled again. The rune has no description, so the expected text also
    // proves that the item's comment was cleared.
    popup->setRewardGroupId(2);
    EXPECT_EQ(text("_itemName") + text("_description"), "바람의 룬 x1");
}

}  // namespace talvek::parts
