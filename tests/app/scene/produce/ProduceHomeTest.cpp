/*
 * Plays the hub scene of a run, and the scenes, popups and transitions around it, on a test stage,
 * and checks them by the next scene's name, the texts on show and the phase in the local save.
 * Except for the first test, which collects its saves from randomly played runs, the tests lay a
 * run into the shared stores with begin(). They then open a scene or the restart popup over it,
 * press buttons and read the stores again. The stores and the save file are global, so begin() has
 * to come before whatever scene reads the run.
 */
#include "app/scene/produce/ProduceHome.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "app/3d/CharacterModel.h"
#include "app/api/ApiConfig.h"
#include "app/api/Screens.h"
#include "app/api/StartupFlow.h"
#include "app/api/produce/ApiProduce.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/produce/PopupProduceRestart.h"
#include "app/parts/produce/training/ProduceLimitTrainingButton.h"
#include "app/parts/produce/training/ProduceSpecialTrainingPopup.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/produce/HeaderManager.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "app/scene/produce/ProduceTransitions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "lib/LocalSave.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parameter/produce/RunPlayer.h"

namespace talvek::scene {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;
using namespace thisRun;
using user::SavePhase;

// The limit on every wait, in frames or taps: a scene or callback that does not come ends in a
// failed check and not in an endless loop.
constexpr int PATIENCE = 600;
constexpr int MAIN_CHARACTER = 100101, TEACHER = 201001;
constexpr int FESTIVAL = 10;

class ProduceHomeTest : public ScreenTest {
protected:
    // The notification node has to be there before a turn's transition is put on it. Owning
    // everybody lets owned() find the characters that begin() sets.
    void SetUp() override {
        ScreenTest::SetUp();
        stage.engine->setNotificationNode(SceneNode::create());
        RunPlayer::ownEverybody();
    }
    void TearDown() override {
        ScreenTest::TearDown();
        // The header outlives a single scene, so it is dropped here as well as in begin(), or the
        // next test would meet the one of this run.
        HeaderManager::release();
    }

    static user::ProduceCharacter* owned(int id) { return player().findProduceCharacter(id); }

    // With a master whose pupil the main character is not yet.
    static void begin(int produceId, int turn) {
        HeaderManager::release();
        // The order counts: the old run is emptied first, then the characters are set, and only
        // then does the setup start a run with them. Clearing later would throw the characters
        // away again.
        whole().clear();
        characters().setMainCharacterBase(owned(MAIN_CHARACTER));
        characters().addCompanion(owned(TEACHER));
        whole().produceStartSetup(produceId, 1);
        while (progress().turn < turn) whole().progressTurn();
        // The run ends up ready for the player's action, and the save carries that phase. The
        // tests rely on both, as the restart popup and loadFromSaveData() need a file to go on
        // from.
        whole().readyAction();
        localSave().save(SavePhase::BeforeAction);
    }

    // Settles before it returns, so the hub takes presses right away. Tests that look at its first
    // moments change the scene themselves and use awaitNextScene().
    void enterHub(int mode = ProduceHomeArgument::TURN) {
        auto* const argument = createArgument<ProduceHomeArgument>();
        argument->mode = mode;
        Manager::getInstance()->changeScene("ProduceHome", argument, Manager::REPLACE);
        settle();
    }

    // Gives the scene that comes after the present one, as soon as it runs.
    Base* awaitNextScene() {
        // Holding a reference keeps the old scene's address in use, so a new scene can't be given
        // the same one and be taken for it. If patience runs out, the old scene itself is
        // returned, and it is the caller's check of name or type that fails. A scene that is no
        // Base gives null.
        const RefPtr<Scene> present(stage.engine->runningScene());
        for (int frame = 0; frame < PATIENCE && stage.engine->runningScene() == present.get(); ++frame) stage.frames(1);
        return dynamic_cast<Base*>(stage.engine->runningScene());
    }

    parts::PopupProduceRestart* openRestartPopup() {
        // An empty scene takes the place of whatever ran before, and the popup is opened only once
        // the dispatcher takes touches again after the change.
        stage.show(make<Base>());
        for (int frame = 0; frame < PATIENCE && !stage.engine->dispatcher()->isEnabled(); ++frame) stage.frames(1);
        auto* const popup = parts::PopupProduceRestart::create();
        popup->open(stage.engine->runningScene());
        settle();
        return popup;
    }
};

// The first save of each point that runs come to, as files beside the run's own.
std::map<SavePhase, std::string> collectSaves() {
    std::map<SavePhase, std::string> saves;
    RunPlayer player;
    // Called at the player's save points. A phase that is already in the map is passed over, which
    // is what makes each file the first of its kind.
    player.onSave = [&saves] {
        const SavePhase phase = localSave()._savePhase;
        if (saves.count(phase) > 0) return false;
        // Without a story to come, it would go straight on to the next point.
        if (phase == SavePhase::AfterTraining && !script()._afterTraining.isDue(user::AfterTraining::JUDGE)) return false;
        localSave().save();
        EXPECT_TRUE(localSave().hasSaveDataFile());
        const std::string path = localSave().getSaveDataFilePath();
        // The assignment notes the new path in the map and also hands it to the copy: a phase with
        // the number 3 is kept under the save's own path with "3" at its end.
        std::filesystem::copy_file(path, saves[phase] = path + std::to_string(int(phase)));
        return false;
    };
    // Stops as soon as the map has one entry more than the number of Complete, which is the full
    // set when the phases count up from zero. Otherwise it gives up after seed 99, and the test's
    // check for each phase then names the one that is absent.
    for (unsigned seed = 1; seed < 100 && saves.size() <= size_t(SavePhase::Complete); ++seed) {
        player.start(1, seed, RunPlayer::RANDOM);
        // Its end interrupts a turn, and few runs come by it themselves.
        condition().fightingSpiritFlag = true;
        player.play();
    }
    return saves;
}

}  // namespace

// Puts each collected save in the place of the run's own file, loads it and goes on through the
// restart popup. The scene, the saved phase, the turn and the score must then fit the point where
// the run was left.
TEST_F(ProduceHomeTest, ASavedRunGoesOnWhereItWas) {
    // A story by the end of its path, where the point fixes that; the hub by its button.
    const struct {
        SavePhase saved;
        const char *scene, *sign;
        // Going on usually leaves the phase as it was, hence the default. Two rows differ: None
        // moves on to FirstHalf, and a broken off Battle to AfterBattleCommon.
        SavePhase savedThen = saved;
    } cases[] = {{SavePhase::None, "ProduceNovel", ".lua", SavePhase::FirstHalf},
                 {SavePhase::PreFirstHalf, "ProduceNovel", "400000010.lua"},
                 {SavePhase::FirstHalf, "ProduceNovel", ".lua"},
                 {SavePhase::BeforeAction, "ProduceHome", "_buttonTraining"},
                 {SavePhase::AfterTraining, "ProduceNovel", ".lua"},
                 {SavePhase::Injury, "ProduceNovel", "400000001.lua"},
                 {SavePhase::Rest, "ProduceNovel", "400000002.lua"},
                 {SavePhase::Refresh, "ProduceNovel", ".lua"},
                 {SavePhase::SpecialTraining, "ProduceNovel", ".lua"},
                 {SavePhase::SecondHalf, "ProduceNovel", ".lua"},
                 {SavePhase::BeforeChoiceBattleDifficulty, "ProduceNovel", "400000011.lua"},
                 {SavePhase::AfterChoiceBattleDifficulty, "ProduceNovel", "/40009"},
                 {SavePhase::BeforeBattleHome, "ProduceHome", "_buttonGoBattle"},
                 {SavePhase::Battle, "ProduceNovel", "400000009.lua", SavePhase::AfterBattleCommon},
                 {SavePhase::AfterBattleCommon, "ProduceNovel", "400000009.lua"},
                 {SavePhase::AfterBattleUnique, "ProduceNovel", ".lua"},
                 {SavePhase::SectionClear, "ProduceSectionClear", "_scoreLabel"},
                 {SavePhase::Epilogue, "ProduceNovel", ".lua"},
                 {SavePhase::Complete, "ProduceHome", "_buttonComplete"}};
    const auto saves = collectSaves();
    for (const auto& [saved, sceneName, sign, savedThen] : cases) {
        SCOPED_TRACE(int(saved));
        ASSERT_EQ(saves.count(saved), 1u);
        const auto* const popup = openRestartPopup();
        HeaderManager::release();
        localSave().deleteSaveDataFile();
        // Moves the file and does not copy it, so each phase can stand in the table only once.
        std::filesystem::rename(saves.at(saved), localSave().getSaveDataFilePath());
        ASSERT_TRUE(whole().loadFromSaveData());
        // Taken before the press, to compare with what the resumed run holds. A run saved on turn
        // 0 is expected on turn 1, while one saved on turn 7 stays there, hence the max() below.
        const int turn = progress().turn, score = condition().getTotalScore();

        trigger(popup->layout()->getVariable("_decide"));
        const Base* const scene = awaitNextScene();
        EXPECT_EQ(scene->getName(), sceneName);
        // Only a story has this argument, and its sign is part of the script's path. For other
        // scenes the pointer is null and the sign names a node to be found.
        if (const auto* const story = scene->getArgument<ProduceNovelArgument>())
            EXPECT_NE(story->scriptPath.find(sign), std::string::npos) << story->scriptPath;
        else
            EXPECT_TRUE(find(sign));
        EXPECT_EQ(localSave()._savePhase, savedThen);
        EXPECT_EQ(progress().turn, std::max(turn, 1));
        EXPECT_EQ(condition().getTotalScore(), score);
        // Leaving in the middle of a battle must not pay: the run goes on with the story after it,
        // and the battle counts as lost.
        if (saved == SavePhase::Battle) {
            EXPECT_EQ(tournament().lastBattleResult.resultType, BattleResultType::LOSE);
        }
    }
}

TEST_F(ProduceHomeTest, ADayThatBeginsWithAnInterruptingStoryIsAnnouncedOnce) {
    stage.show(make<Base>());
    begin(1, 1);
    // The one story in the queue interrupts the start of the day, and the turn's transition is
    // shown ahead of it.
    script()._interruptScriptPaths = {"script/produce/main/common/400000010.lua"};
    ProduceSceneManager::getInstance()->readyTurn();
    EXPECT_TRUE(find<TransitionChangeTurn>());
    // Waits until the first transition is gone, so that what is found afterwards can only come
    // from the second call. That one has to be a plain fade, as the day has been announced
    // already.
    for (int frame = 0; frame < PATIENCE && find<TransitionChangeTurn>(); ++frame) stage.frames(1);
    // Where no other story follows.
    ProduceSceneManager::getInstance()->changeBeforeActionPhase(false);
    EXPECT_TRUE(find<TransitionNodeFade>());
}

TEST_F(ProduceHomeTest, ARunIsGivenUpAfterAQuestion) {
    // Starts the run on the server too, since begin() fills only the local stores and giving up
    // sends a request about it.
    api::ProduceStart::create()->request(1, owned(MAIN_CHARACTER), {}, 0);
    ASSERT_TRUE(finish());
    begin(1, 1);
    bool isOver = false;
    openRestartPopup()->giveUpCallback = [&isOver] { isOver = true; };
    // The left button declines, and the save must survive that. Only the second round, with the
    // right button, gives the run up and removes the file.
    press("_deleteButton");
    answer(ButtonType::Left);
    EXPECT_TRUE(localSave().hasSaveDataFile());

    press("_deleteButton");
    answer(ButtonType::Right);
    ASSERT_TRUE(finish());
    EXPECT_FALSE(localSave().hasSaveDataFile());
    EXPECT_TRUE(find<parts::BattleResultFixedReward>());
    // The callback has to wait until the reward has been tapped away, so it may not have come yet
    // while the reward is still on show.
    EXPECT_FALSE(isOver);
    for (int taps = 0; taps < PATIENCE && !isOver; ++taps) {
        stage.tap({160, 100});
        stage.frames(1);
    }
    EXPECT_TRUE(isOver);
}

TEST_F(ProduceHomeTest, ARunIsTakenUpWithTheFestivalThatItsSummaryDidNotKnow) {
    begin(1, 1);
    const auto* const popup = openRestartPopup();
    // The popup is already open when the run is loaded and the festival becomes active, so the id
    // can't have been known when it was built. It must be entered in the run on the press.
    ASSERT_TRUE(whole().loadFromSaveData());
    auto festival = std::make_unique<parameter::ThemeEventInfo>();
    festival->themeEvent = rules().findThemeEventByEventId(FESTIVAL);
    parameter::EventManager::getInstance()->setActiveThemeEventInfo(std::move(festival));
    trigger(popup->layout()->getVariable("_decide"));
    EXPECT_EQ(script()._themeEventId, FESTIVAL);
    // The event manager is shared, and the festival would otherwise still be active in the tests
    // that follow.
    parameter::EventManager::destroyInstance();
}

TEST_F(ProduceHomeTest, AFingerThatIsStillOnAButtonFindsNoRunThatHasEnded) {
    begin(1, 1);
    enterHub();
    // The hub stays open while its run is taken away. Each of the buttons below must then do
    // nothing: no popup opens and no change of scene begins.
    whole().deleteFromSaveData();
    for (const char* const button : {"_buttonSleep", "_buttonRefresh", "_buttonTeacher", "_buttonStatusUp", "_optionButton"})
        trigger(find(button));
    EXPECT_FALSE(topPopup());
    EXPECT_FALSE(Manager::getInstance()->isLeaving());
}

TEST_F(ProduceHomeTest, WhoTrainsWhileHisPhoneIsFullIsTold) {
    begin(1, 1);
    const std::string path = localSave().getSaveDataFilePath();
    // Saves are written in the background. The one from begin() has to be on disk before its file
    // is removed, or there would be nothing to remove or it would come back later.
    parameter::localsave::waitForWriter();
    // A folder with something in it now holds the save's path, so the next write fails as it would
    // on a full disk.
    ASSERT_TRUE(FileUtils::removeFile(path) && FileUtils::createDirectory(path + "/in the way"));
    localSave().save();
    // The failure has to be known before the hub opens, because the hub is where the player is
    // told.
    parameter::localsave::waitForWriter();
    enterHub();
    EXPECT_TRUE(reads(api::StartupFlow::DISK_IS_FULL));
    FileUtils::removeDirectory(path);
}

// Pins the limits from both sides where it matters: 46.9 still gives the tired pose and 47 no
// longer does, while 62 is enough for the winning one. On completion the fitness has no say, so
// even 0 gives the winning pose.
TEST_F(ProduceHomeTest, ThePoseTellsTheFitness) {
    const struct {
        float fitness;
        int mode;
        parts::CharacterModelAnimation motion;
    } cases[] = {{46.9f, ProduceHomeArgument::TURN, parts::AnimTr02TireStart},
                 {47, ProduceHomeArgument::TURN, parts::AnimBattleBuf},
                 {62, ProduceHomeArgument::TURN, parts::AnimBattleWin},
                 {0, ProduceHomeArgument::COMPLETION, parts::AnimBattleWin}};
    begin(1, 1);
    for (const auto& [fitness, mode, motion] : cases) {
        condition().fitness = fitness;
        auto* const argument = createArgument<ProduceHomeArgument>();
        argument->mode = mode;
        Manager::getInstance()->changeScene("ProduceHome", argument, Manager::REPLACE);
        // The motion is read as soon as the hub runs, without settling first.
        awaitNextScene();
        EXPECT_EQ(find<parts::CharacterModel>()->getBasicMotion(), motion) << fitness;
    }
}

// The rows also fix which reason wins when several hold. In the storm with a limit training due,
// the storm is named; in the storm without being a pupil, the missing pupil's bond is named.
TEST_F(ProduceHomeTest, WhatTheTurnForbidsIsRefusedWithItsReason) {
    constexpr int CALM = 1, STORM = parameter::ProduceProgress::FIRST_STORM_TURN;
    const struct {
        int turn;
        bool isPupil, isLimitDue;
        const char *button, *reason;
    } cases[] = {
        {CALM, true, true, "_buttonSleep", "극한특훈 중에는 휴식"}, {CALM, true, true, "_buttonRefresh", "극한특훈 중에는 산책"},
        {CALM, true, true, "_buttonTeacher", "극한특훈 중에는"},    {STORM, true, true, "_buttonRefresh", "태풍 중에는 산책"},
        {STORM, true, true, "_buttonTeacher", "태풍 중에는 스승"},  {STORM, false, false, "_buttonTeacher", "스승의 제자로"}};
    for (const auto& [turn, isPupil, isLimitDue, button, reason] : cases) {
        // Takes the hub of the row before off the stage, before begin() clears the run under it.
        stage.show(make<Base>());
        begin(1, turn);
        characters().getMasterList().front()->masterFlag = isPupil;
        training().setLimitTrainingCondition(std::make_unique<parameter::LimitTrainingCondition>());
        training().limitTrainingCondition->isActive = isLimitDue;
        enterHub();
        press(button);
        EXPECT_TRUE(reads(reason)) << reason;
        // A refused action must not use up the turn, so the saved phase is still the one that
        // begin() left.
        EXPECT_EQ(localSave()._savePhase, SavePhase::BeforeAction);
    }
}

TEST_F(ProduceHomeTest, ATapTooManyInTheStoryBeforeDoesNotSpendTheDay) {
    begin(1, 1);
    enterHub();
    // The button's place is measured once in a settled hub, because the taps below have to land
    // while a new hub is still coming up.
    const Rect box = find("_buttonSleep")->worldBox();
    const Vec2 place(box.midX(), box.midY());
    // In tenths of a second after the hub's first moment.
    const auto rests = [&](const std::set<int>& taps, int coveredFor = 0) {
        stage.show(make<Base>());
        begin(1, 1);
        // This tap falls on the scene before the hub, as from a player who is still tapping
        // through a story.
        stage.tap(place);
        Manager::getInstance()->changeScene("ProduceHome", createArgument<ProduceHomeArgument>(), Manager::REPLACE);
        awaitNextScene();
        for (int time = 0; time < 16; ++time) {
            // A disabled dispatcher plays the part of something lying over the hub. Without a
            // cover it is left alone, so that the hub's own handling decides.
            if (coveredFor > 0) stage.dispatcher->setEnabled(time >= coveredFor);
            if (taps.count(time) > 0) stage.tap(place);
            stage.frames(1);
        }
        return localSave()._savePhase == SavePhase::Rest;
    };
    // A tap counts only after a quiet while. Four tenths after the start are too few, and so are
    // three after the cover has gone (11 - 8) or after the tap before (8 - 5). Eight tenths
    // without a tap are enough.
    EXPECT_FALSE(rests({4}));
    EXPECT_FALSE(rests({11}, 8)) << "a section's scroll lay over it";
    EXPECT_FALSE(rests({2, 5, 8})) << "he still taps";
    EXPECT_TRUE(rests({8})) << "he has seen the hub";
}

TEST_F(ProduceHomeTest, ARestHalvesTheLimitGauge) {
    begin(1, 1);
    training().setLimitTrainingCondition(std::make_unique<parameter::LimitTrainingCondition>());
    training().limitTrainingCondition->value = 60;
    enterHub();
    // No question comes in between: the press alone takes the rest, and 60 becomes 30.
    press("_buttonSleep");
    EXPECT_EQ(training().limitTrainingCondition->value, 30);
}

TEST_F(ProduceHomeTest, TheLimitTrainingsButtonTellsWhyItCannotBeSwitched) {
    // At 49 the gauge is still too low for switching the training on; at 100 it is full and the
    // training can't be switched off again.
    for (const auto& [value, reason] : {std::pair(49.f, "일정치를 넘으면"), {100.f, "해제할 수 없습니다"}}) {
        stage.show(make<Base>());
        begin(1, 1);
        training().setLimitTrainingCondition(std::make_unique<parameter::LimitTrainingCondition>());
        training().limitTrainingCondition->value = value;
        enterHub();
        press(find<parts::ProduceLimitTrainingButton>()->layout()->getVariable("_button"));
        EXPECT_TRUE(reads(reason)) << value;
    }
}

TEST_F(ProduceHomeTest, TheBridgesMapGoesOnOnlyAfterATrainingUnderTheRainbow) {
    begin(3, 10);
    training().setRainbow(std::make_unique<parameter::TrainingRainbow>());
    rainbow()->applyEvent();
    // With the rainbow on turn 4, the map begins on stage 3 after a training, to move on from
    // there, but stands on stage 4 already when there was none.
    rainbow()->turn = 4;
    enterHub();
    for (const bool hasTrained : {false, true}) {
        rainbow()->lastAdvancedTurn = hasTrained;
        TransitionChangeTurn* const change = TransitionChangeTurn::create(make<Base>());
        stage.engine->notificationNode()->addChild(change);
        const auto* const stageBefore = dynamic_cast<BuilderNode*>(find(hasTrained ? "3" : "4"));
        ASSERT_TRUE(stageBefore);
        EXPECT_EQ(stageBefore->getLastPlayAnimationName(), "current") << hasTrained;
        // The map goes before the next pass, or find() could come upon the stages of this one.
        change->removeFromParent();
    }
}

TEST_F(ProduceHomeTest, APupilTrainsWithTheChosenMaster) {
    begin(1, 1);
    // The flag makes the main character a pupil of the companion from begin(). Without it the
    // button only gives a reason for refusing.
    characters().getMasterList().front()->masterFlag = true;
    enterHub();
    press("_buttonTeacher");
    ASSERT_TRUE(find<parts::ProduceSpecialTrainingPopup>());
    trigger(topPopup()->getButton(ButtonType::Right));
    EXPECT_EQ(awaitNextScene()->getName(), "ProduceNovel");
    EXPECT_EQ(localSave()._savePhase, SavePhase::SpecialTraining);
}

TEST_F(ProduceHomeTest, TheLastPartyComesBackAndABossStandsInTheMiddle) {
    // A match is due only at the end of a section, which the check below makes sure of before
    // enemies are chosen.
    begin(1, parameter::ProduceProgress::SECTION_TURNS);
    ASSERT_TRUE(tournament().checkMatch());
    parameter::ProduceEvents::chooseEnemies(parameter::ProduceEvents::offerEnemies().front());
    // Works on a copy, so that the shared master data keeps its flag. The run holds a pointer to
    // it from here on, so it must live as long as the run is read.
    master::ProduceEnemyLeaderCharacter boss = *characters().nextEnemyLeader;
    boss.bossFlag = true;
    characters().nextEnemyLeader = &boss;
    ASSERT_EQ(characters().enemyCharacterIdList.size(), 3u);
    // Two of the crowd who are the same character, and somebody who has left.
    std::map<int, int> counts;
    int twin = 0;
    for (const auto* const teammate : characters().getBattleTeammates())
        if (++counts[teammate->getCharacterId()] > 1) twin = teammate->getCharacterId();
    // TEACHER is no longer among the teammates and has to drop out, while both twins stay: {twin,
    // TEACHER, twin} is saved as {twin, twin} once the battle is decided on.
    characters().party = {twin, TEACHER, twin};

    enterHub(ProduceHomeArgument::BEFORE_MATCH);
    press("_buttonGoBattle");
    stage.frames(30);
    const auto* const preparation = find<parts::BattlePreparation>();
    const parts::BattleDeck deck = preparation->makePlayerDeck();
    ASSERT_EQ(deck.size(), 3u);
    // The same character id stands for two teammates here, so each must be seated once and not the
    // first one twice.
    EXPECT_NE(deck[1]->userBattleCharacterId, deck[2]->userBattleCharacterId);
    // Three enemies were chosen, but with a boss the preparation shows a single one.
    EXPECT_EQ(preparation->makeEnemyDeck().size(), 1u);

    press("_decideButton");
    answer(ButtonType::Left);
    EXPECT_EQ(localSave()._savePhase, SavePhase::BeforeBattleHome);
    press("_decideButton");
    trigger(topPopup()->getButton(ButtonType::Right));
    // The phase is saved before the battle scene comes, so leaving from here on already counts as
    // leaving a battle.
    EXPECT_EQ(localSave()._savePhase, SavePhase::Battle);
    EXPECT_EQ(characters().party, (std::vector{twin, twin}));
    const auto* const battle = dynamic_cast<Battle*>(awaitNextScene());
    ASSERT_TRUE(battle);
    const Battle::Entries& enemies = battle->getBattleArgument()->waveList.front().enemies;
    EXPECT_EQ(enemies[1]->master->characterId, boss.leaderCharacterId);
    // Places count from 0, so 1 is the middle of three, and nobody else may carry the boss's mark.
    for (size_t place = 0; place < enemies.size(); ++place) EXPECT_EQ(enemies[place]->isBoss, place == 1);
}

TEST_F(ProduceHomeTest, ARunThatTheServerHasForgottenLeadsHome) {
    // Fills the hook for the way home with the real change of scene, so that the notice's button
    // can be followed to its end.
    api::screens.goHome = [] { changeToHome(); };
    // Unlike the test for giving up, no start is sent to the server, so it does not know this run
    // when the completion is asked for.
    begin(1, 1);
    enterHub(ProduceHomeArgument::COMPLETION);
    press("_buttonComplete");
    answer(ButtonType::Right);
    ASSERT_TRUE(finish());
    ASSERT_EQ(notices.size(), 1u);
    // Nothing of the hub may ask for the run any more.
    press("_buttonStatusUp");
    press("_buttonComplete");
    EXPECT_FALSE(topPopup());
    call(notices.front().buttons.front().onPress);
    // The popup goes, and the request with it.
    notices.clear();
    // It brings what a lost answer may have told.
    EXPECT_EQ(awaitNextScene()->getName(), "HomeRefresh");
}

TEST_F(ProduceHomeTest, ATouchLeadsFromTheActionSceneToTheEndOfTheSection) {
    begin(1, 1);
    Manager::getInstance()->changeScene("ProduceAction", nullptr, Manager::REPLACE);
    settle();
    stage.tap({160, 100});
    EXPECT_EQ(awaitNextScene()->getName(), "ProduceSectionClear");
}

}  // namespace talvek::scene
