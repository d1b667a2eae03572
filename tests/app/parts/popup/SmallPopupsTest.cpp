/*
 * Checks small popups that need little to be set up, two of them in detail. The one with pages of
 * pictures is driven by its arrows and its check box. The one for a new level is run by
 * AnimationPlayerRankUp, which shows it, waits until the player closes it and then reports and
 * leaves the scene. The levels compared there come from rules that each test or sample builds
 * first.
 */
#include "app/parts/ControlButton.h"
#include "app/parts/animation/AnimationPlayerRankUp.h"
#include "app/parts/friend/PopupAddFollow.h"
#include "app/parts/guild/PopupJoinedGuild.h"
#include "app/parts/popup/PopupLevelup.h"
#include "app/parts/produce/PopupHowtoProduce.h"
#include "app/parts/produce/preparation/PopupConfirmProduceStart.h"
#include "engine/widget/CheckBox.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

// Makes buildRules() public, so that the samples, which are no part of the fixture, can call it.
struct SmallPopupsTest : PartsTest {
    using PartsTest::buildRules;
};

const Sample SAMPLES[] = {
    {"PopupAddFollow",
     [] {
         sampleRules();
         // Static, because the popup is given a pointer to the user and outlives the lambda.
         static parameter::user::FollowUser user;
         user.level = 57;
         user.name = "벨모라";
         user.leaderProduceCharacter = parameter::user::ProduceCharacter::create(100101);
         auto* const popup = make<PopupAddFollow>();
         popup->setUser(&user);
         return popup;
     }},
    {"PopupConfirmProduceStart",
     [] {
         auto* const popup = make<PopupConfirmProduceStart>();
         popup->setCurrentProducePoint(5);
         return popup;
     }},
    {"PopupJoinedGuild", [] { return make<PopupJoinedGuild>(); }},
    {"PopupHowtoProduce",
     [] {
         auto* const popup = make<PopupHowtoProduce>();
         popup->setProdcueId(1);
         return popup;
     }},
    {"PopupLevelup",
     [] {
         // Both levels must be in the rules before setup() compares them.
         SmallPopupsTest::buildRules(R"({"mUserLevel": [
             {"level": 10, "maxFirstEnergy": 40, "maxFollowCount": 20}, {"level": 11, "maxFirstEnergy": 42, "maxFollowCount": 21}]})");
         auto* const popup = PopupLevelup::create();
         popup->setup(10, 11);
         popup->run();
         return popup;
     }},
};

}  // namespace

TEST_F(SmallPopupsTest, PagesOfPicturesTurnInACircle) {
    auto* const popup = make<PopupHowtoProduce>();
    popup->setProdcueId(1);
    popup->open();
    settle();
    EXPECT_FALSE(popup->_checkBox->isSelected());
    tap(popup->content()->getVariable("_checkButtonExtension"));
    settle();
    EXPECT_TRUE(popup->_checkBox->isSelected());

    SceneNode* const left = popup->content()->getVariable("_ccbNodeArrowLeft");
    SceneNode* const right = popup->content()->getVariable("_ccbNodeArrowRight");
    // Sends the event straight to the control inside the arrow, so it works on a hidden arrow as
    // well. The test needs that to go left from the first page.
    const auto press = [&](SceneNode* arrow) {
        dynamic_cast<BuilderNode*>(arrow)->getVariableAs<Control*>("arrow")->sendEvent(Control::TouchUpInside);
        settle();
    };
    EXPECT_FALSE(left->isVisible());
    // From the first page this leads round to the last, where only the left arrow shows. The press
    // to the right then leads from the last page back to the first.
    press(left);
    EXPECT_TRUE(left->isVisible());
    EXPECT_FALSE(right->isVisible());
    press(right);
    EXPECT_FALSE(left->isVisible());
    EXPECT_TRUE(right->isVisible());
}

TEST_F(SmallPopupsTest, ANewLevelIsCelebratedUntilThePlayerClosesIt) {
    // Levels 1 and 2 allow the same 5 follows and level 3 allows 6. So the rise to 2 plays
    // "stamina" and the rise to 3 plays "stamina_follow".
    buildRules(
        R"({"mUserLevel": [{"level": 1, "maxFollowCount": 5}, {"level": 2, "maxFollowCount": 5}, {"level": 3, "maxFollowCount": 6}]})");
    for (const auto& [after, animation] : {std::pair(2, "stamina"), std::pair(3, "stamina_follow")}) {
        std::string story;
        // Held here, as the popup is used beside the player that runs it.
        const RefPtr<PopupLevelup> popup = PopupLevelup::create();
        popup->setup(1, after);
        popup->finishedCallback = [&] { story += "finished "; };
        stage.scene()->addChild(AnimationPlayerRankUp::create(popup, [&] { story += "gone"; }));
        settle();
        EXPECT_EQ(popup->layout()->getLastPlayAnimationName(), animation);
        pressBack();
        settle();
        // The popup reports its end before the player does, and each of them just once.
        EXPECT_EQ(story, "finished gone");
        // Nothing may stay in the scene, which the next round uses again.
        EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
    }
}

}  // namespace talvek::parts
