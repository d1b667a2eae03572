/*
 * Opens the page of a theme event after its publishing period and checks what is still offered
 * there. `enter` fixes the clock, queues the server's answer and puts the page on stage, so each
 * test begins with the page already answered.
 */
#include "app/parts/event/ThemeEventTop.h"

#include "app/parameter/master/Data.h"
#include "app/parts/event/ThemeEventRewardList.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {
namespace {

// The festival when not even its rewards are announced any more, so that no story plays.
class ThemeEventTopTest : public ScriptedScreenTest {
protected:
    void enter(const char* answer) {
        const auto* const festival = sampleRules().findThemeEventByEventId(10);
        // One second past the end, the first moment at which the event is over.
        UnixTime::getInstance()->stopAt(festival->event->publishEndDatetime + 1);
        willAnswer(answer);
        auto* const page = ThemeEventTop::create();
        page->setThemeEvent(festival);
        Engine::getInstance()->runningScene()->addChild(page);
        ASSERT_TRUE(finish());
    }
};

TEST_F(ThemeEventTopTest, AnEventStaysOverAfterItsClaimPeriod) {
    enter(R"({"themeEventType": 2, "totalPoint": 0, "receivedRewards": []})");
    EXPECT_TRUE(find("_comicButton"));
    press("_questButton");
    EXPECT_TRUE(reads("이벤트는 종료되었습니다."));
}

TEST_F(ThemeEventTopTest, ARewardCountsAsReceivedThoughItsListHasGone) {
    // 999 is in the answer but is no reward the test knows, and must do no harm.
    enter(R"({"totalPoint": 300, "receivedRewards": [1, 999]})");
    EXPECT_FALSE(find("_comicButton"));
    // 300 points reach the reward at 300, which is not yet received, hence the badge.
    ASSERT_TRUE(find("_badge"));
    press("_rewardButton");
    ASSERT_TRUE(find<ThemeEventRewardList>());
    for (ThemeEventRewardCell* const cell : findAll<ThemeEventRewardCell>())
        if (cell->getReward()->conditionPoint == 300) trigger(cell->layout()->getVariable("_receiveButton"));
    // The list is removed while its request is under way. The answer must still reach the page and
    // clear the badge.
    topPopup()->removeFromParent();
    ASSERT_TRUE(finish());
    EXPECT_EQ(sent.back().at("displayId").asInt(), 2);
    EXPECT_FALSE(find("_badge"));
}

}  // namespace
}  // namespace talvek::parts
