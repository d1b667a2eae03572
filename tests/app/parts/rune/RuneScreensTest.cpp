/*
 * Runs the rune screens on scripted answers, with a player who has one fighter wearing one rune.
 * One test looks at the list of rune types, the others at a run of ten enhancements: how it is
 * stopped, and what can be pressed while a failed request is sent again. Answers are queued before
 * the run starts and handed over one by one with finish, so a test can act while a request is
 * still open.
 */
#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/scene/rune/RuneEnhance.h"
#include "app/scene/rune/RuneTop.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::master::RuneType;

constexpr int HP_DRAIN_RUNE = 106;
// The request itself succeeds, only the enhancement fails. The run therefore goes on to its next
// attempt.
constexpr auto FAILED = R"({"successFlag": false, "totalCoin": 90000})";

// A fighter wears a rune.
struct RuneScreensTest : ScriptedScreenTest {
    // The rune needs its id and must be among the player's runes before equipRune(1), which names
    // it by that id.
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        stage.engine->setNotificationNode(SceneNode::create());
        auto fighter = std::make_unique<parameter::user::BattleCharacter>(&sampleRules().getCharacters()[1], 40);
        fighter->userBattleCharacterId = 1;
        player().battleCharacters.push_back(std::move(fighter));
        rune->userRuneId = 1;
        rune->master = rules().findRuneById(HP_DRAIN_RUNE);
        rune->positionNo = parameter::user::Rune::TOP_LEFT;
        rune->mainOption.battleStatusType = parameter::master::BattleStatusType::HP;
        rune->mainOption.calcType = parameter::master::Rune::CalcType::FIXED;
        player().runes.addRune(rune);
        player().battleCharacters.front()->equipRune(1);
        player().coin = 100000;
    }
    // The player is shared by the whole process, so it is dropped here and the next test begins
    // with a new one.
    void TearDown() override {
        ScriptedScreenTest::TearDown();
        parameter::user::Data::destroyInstance();
    }
    // Returns with the first request open. At least one answer must have been queued by then.
    void startLongRun() {
        scene::RuneEnhance::pushScene(rune.get());
        settle();
        trigger(find("enhanceButton10"));
    }
    // To the end of its animation.
    void finishAttempt() {
        ASSERT_TRUE(finish());
        stage.frames(15);
    }

    const std::shared_ptr<parameter::user::Rune> rune = std::make_shared<parameter::user::Rune>();
};

}  // namespace

TEST_F(RuneScreensTest, ATypeWithoutAPlaceIsListedForItsOwner) {
    scene::RuneTop::pushScene(1);
    press("t0");
    const auto icons = findAll<RuneSideTypeIcon>();
    EXPECT_TRUE(std::any_of(icons.begin(), icons.end(), [](auto* icon) { return icon->getRuneType() == RuneType::HP_DRAIN; }));
}

TEST_F(RuneScreensTest, ARunIsStoppedWhileAnAnswerIsUnderWay) {
    willAnswer(FAILED);
    willAnswer(FAILED);
    startLongRun();
    // This tap comes during the first attempt and is ignored. The second attempt has then begun,
    // which leaves 10 - 2 = 8. The tap during that one does stop the run, and the button for ten
    // comes back.
    tap(find("_enhanceCancelButton"));
    finishAttempt();
    ASSERT_TRUE(reads("앞으로 8회")) << "a double tap on the button that starts it stops nothing";
    tap(find("_enhanceCancelButton"));
    finishAttempt();
    EXPECT_TRUE(find("enhanceButton10"));
}

TEST_F(RuneScreensTest, AnAttemptThatIsSentAgainLeavesNothingToPress) {
    willAnswer(R"({"status": 3000, "errorPopupType": 3})");
    willAnswer(FAILED);
    startLongRun();
    ASSERT_TRUE(finish());
    ASSERT_EQ(notices.size(), 1u);
    // The last button of the notice sends the request again, and the second queued answer is meant
    // for it. The tap that follows falls into that wait and must not send an enhancement of its
    // own.
    call(notices[0].buttons.back().onPress);
    tap(find("enhanceButton"));
    // The button's bounce.
    stage.frames(3);
    finishAttempt();
    ASSERT_TRUE(finish());
    EXPECT_EQ(sent.size(), 1u);
}

}  // namespace talvek::parts
