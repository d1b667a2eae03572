/*
 * Checks how the tutorial's manager moves between sections and how the lessons for runes, levels
 * and the arena keep their state. The manager is a single shared object, so a section or lesson
 * state set in one test stays until something changes it. Tests that start a section therefore
 * lead it to an end or back to NO_SECTION.
 */
#include "app/scene/tutorial/TutorialManager.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "lib/Audio.h"
#include "lib/MovieSprite.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

// So that no further scene opens.
constexpr int NO_SECTION = 0;

struct TutorialManagerTest : ScreenTest {
    void begin(int section) {
        stage.engine->setNotificationNode(SceneNode::create());
        // The section is saved first, because start() takes up the saved one.
        tutorial().save(section);
        tutorial().start();
        stage.frames(2);
    }
    static TutorialManager& tutorial() { return *TutorialManager::getInstance(); }
};

}  // namespace

TEST_F(TutorialManagerTest, AnEndThatIsReportedTwiceSkipsNoSection) {
    begin(TutorialManager::OPENING);
    tutorial().finish();
    // The second report comes while the next section is already set. It must not count as the end
    // of that one, so FIRST_STORY stays.
    tutorial().finish();
    EXPECT_EQ(tutorial()._section, TutorialManager::FIRST_STORY);
    tutorial().change(NO_SECTION);
    EXPECT_TRUE(finish());
}

TEST_F(TutorialManagerTest, TheLastMovieLiesOnItsSideWithItsQuestionAndIsAsLoudAsTheMusic) {
    Audio::getInstance()->setBgmVolume(0.25f);
    begin(TutorialManager::MOVIE);
    press("_box");
    MovieSprite* const movie = find<MovieSprite>();
    ASSERT_TRUE(movie);
    EXPECT_EQ(movie->getPlayer()->getVolume(), 0.25f);
    press(movie);
    ASSERT_TRUE(topPopup());
    // The movie lies on its side, so its question has to be turned by the same quarter to be read
    // with it.
    EXPECT_EQ(topPopup()->layout()->getRotation(), 90);
    answer(ButtonType::Right);
    settle();
    ASSERT_TRUE(finish());
    EXPECT_TRUE(tutorial().isTutorialFinished());
    tutorial().change(NO_SECTION);
}

TEST_F(TutorialManagerTest, TheFirstRunesAreGivenOnce) {
    // Puts the account on the server at the step where the runes are still to be given.
    server.order("set runeTutorialStatusType 1");
    const int64_t coins = player().coin;
    std::vector<int64_t> ids;
    TutorialRuneController::getTutorialRune([&](const std::vector<int64_t>& given) { ids = given; });
    ASSERT_TRUE(finish());
    EXPECT_EQ(ids.size(), 2u);
    EXPECT_GT(player().coin, coins);
    // The order of these three calls matters: asking isRuneTutorial() is itself what closes the
    // lesson, so isTutorialEnded() answers differently before and after it.
    EXPECT_FALSE(TutorialRuneController::isTutorialEnded());
    EXPECT_FALSE(TutorialRuneController::isRuneTutorial());
    EXPECT_TRUE(TutorialRuneController::isTutorialEnded());
}

TEST_F(TutorialManagerTest, ALessonThatWasBrokenOffLeavesTheBackKey) {
    // All three lessons are left halfway, as after a restart. None of them may go on blocking the
    // back key.
    player().getUserTutorial(player().auth.userId)->runeTutorialStatusType = 2;
    tutorial()._produceLevelUpTutorialState = 3;
    tutorial()._pvpBattleTutorialState = TutorialManager::PVP_RUNNING;
    auto* const button = parts::ButtonReturn::create();
    int presses = 0;
    button->returnCallback = [&presses] { ++presses; };
    stage.scene()->addChild(button);
    parts::PopupUtil::showTextPopup("확인", "안녕");
    // The first press closes the popup and must not reach the button below it; only the second one
    // does.
    back();
    EXPECT_FALSE(topPopup());
    EXPECT_EQ(presses, 0);
    back();
    EXPECT_EQ(presses, 1);
}

TEST_F(TutorialManagerTest, AnAccountThatIsTakenOverLeavesTheWayToTheTitle) {
    begin(NO_SECTION);
    const Scene* const title = stage.engine->runningScene();
    tutorial().inherit();
    stage.frames(20);
    EXPECT_TRUE(tutorial().isTutorialFinished());
    // Taking over an account marks the tutorial as finished but opens no scene, even after some
    // frames.
    EXPECT_EQ(stage.engine->runningScene(), title);
}

TEST_F(TutorialManagerTest, TheArenaGetsAFirstDefence) {
    auto* const record = player().getUserTutorial(player().auth.userId);
    record->pvpDeckTutorialStatusType = 1;
    ASSERT_FALSE(tutorial().isEndedPvpDefenseDeckTutorial());
    tutorial().updateInitPvpDefenseDeck();
    ASSERT_TRUE(finish());
    EXPECT_TRUE(notices.empty());
    // The status goes from 1 to 3 in the same record, and the player sees no notice of it.
    EXPECT_EQ(record->pvpDeckTutorialStatusType, 3);
}

}  // namespace talvek::scene
