/*
 * Plays stories of a run in the scene that hosts them, tapping as a player would, and checks what
 * they leave in the run, its log and its save. A test first books a run, then opens a story by its
 * path or plays Lua text in a host of its own. Choices and random numbers are kept with the run,
 * so a reloaded story can repeat itself up to the first open choice. Other tests call script
 * commands directly and compare their answers with values set in the run beforehand.
 */
#include "app/parts/produce/story/ProduceNovel.h"

#include "app/parameter/Stores.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ProduceStart.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "app/scene/SceneManager.h"
#include "app/scene/debug/SpeakComment.h"
#include "app/scene/produce/ProduceNovel.h"
#include "engine/text/Label.h"
#include "lib/lua/LuaEngine.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::TrainingRainbow;
using parameter::user::SavePhase;

const Vec2 MIDDLE(160, 300);
// Counts rounds of one tap and two frames, so a wait is given up after about 2000 frames.
constexpr int PATIENCE = 1000;

// On the first turn of a run, with its opening story current. A script's own `assert` fails the test.
class ProduceNovelTest : public ScreenTest {
protected:
    // The characters are added first, because the party holds what `findProduceCharacter` returns.
    // The turn is readied and its event applied before saving, so that a reload comes back to the
    // opening story.
    void begin(int produceId) {
        for (const int id : {100101, 102501, 102801}) player().addProduceCharacter(parameter::user::ProduceCharacter::create(id));
        parameter::ProduceParty party{produceId, player().findProduceCharacter(100101), {}, nullptr};
        party.deck = {player().findProduceCharacter(102501), player().findProduceCharacter(102801)};
        parameter::bookProduceStart(party, VariantMap());
        thisRun::whole().readyTurn();
        thisRun::script().applyMustEvent(true);
        thisRun::localSave().save(SavePhase::FirstHalf);
    }

    // The scene has entered, and its story waits to be started.
    void open(const std::string& path) {
        // Reset here because one test may open several stories in turn.
        _isOver = false;
        auto* const argument = scene::createArgument<scene::ProduceNovelArgument>();
        argument->scriptPath = path;
        argument->finishCallback = [this] { _isOver = true; };
        _scene = make<scene::ProduceNovel>();
        _scene->setArgument(argument);
        stage.show(_scene);
    }
    // Lets the scene enter with a real script, then swaps its host for one that runs `script`. The
    // new host gets the same kind of ending: when the script finishes, outstanding rewards are
    // applied first, then the closing animation runs, and then `_isOver` is set.
    void play(const std::string& script) {
        open("script/produce/main/common/initialize01.lua");
        // In place of the scene's own host.
        find<ProduceNovel>()->removeFromParent();
        auto* const host = make<ProduceNovel>();
        host->lua().loadBuffer(script.data(), script.size(), "test.lua");
        host->_scriptFinishedCallback = [host](Novel*) { host->applyReward([host] { host->finishConfigAnimation(); }); };
        host->_finishCallback = [this] { _isOver = true; };
        _scene->addChild(host);
        host->start();
    }
    // Asks `holds` before each tap, so a condition that is already met costs no tap. After the
    // last round it is asked once more, and the result tells whether waiting succeeded.
    template <class Condition>
    bool tapUntil(Condition holds) {
        for (int frame = 0; frame < PATIENCE && !holds(); ++frame) {
            stage.tap(MIDDLE);
            stage.frames(2);
        }
        return holds();
    }
    bool tapToEnd() {
        return tapUntil([this] { return _isOver; });
    }
    // Taps through the text until a choice is offered. A failed `ASSERT_TRUE` leaves this helper
    // only, and the calling test goes on.
    void choose(int index) {
        ASSERT_TRUE(tapUntil([this] { return find<ProduceNovel>()->_choicePopup != nullptr; }));
        find<ProduceNovel>()->_choicePopup->tapAction(index);
        settle();
    }
    // Counts log lines, so words that occur twice in one line count once.
    static int countLogged(const std::string& words) {
        const auto& log = thisRun::base()._logList;
        return int(std::count_if(log.begin(), log.end(), [&](const auto& line) { return line.find(words) != line.npos; }));
    }

    scene::ProduceNovel* _scene = nullptr;
    bool _isOver = false;
};

}  // namespace

TEST_F(ProduceNovelTest, AfterARestartTheStoryRunsToItsFirstNewChoiceAndPaysOnce) {
    begin(2);
    const std::string path = thisRun::script().getCurrentEventScriptPath();
    open(path);
    // A copy, to be compared with the numbers after the reload: the repeated story must draw the
    // same ones.
    const auto numbers = thisRun::script()._randomValues;
    choose(1);
    ASSERT_TRUE(tapUntil([this] { return reads("단단한 방패"); }));

    // Removes the running story before the run is read back, as a restart would.
    stage.show(Scene::create());
    ASSERT_TRUE(thisRun::whole().loadFromSaveData());
    open(thisRun::script().getCurrentEventScriptPath());
    // No taps are given. The story passes the saved choice 1 by itself and stops at the words
    // behind it, with automatic play off again.
    stage.frames(150);
    EXPECT_TRUE(reads("끈기 있는")) << "it has stopped at the words after the saved choice";
    EXPECT_FALSE(thisRun::base()._isAuto);
    EXPECT_EQ(thisRun::script()._randomValues, numbers);
    choose(0);
    EXPECT_EQ(thisRun::script()._choicesLogIds, (std::vector<int32_t>{1, 0}));
    ASSERT_TRUE(tapToEnd());
    // The passage before the restart was played twice, but its line may stand in the log once. A
    // finished story also clears its saved choices, and the next event has a different script.
    EXPECT_EQ(countLogged("은근한 불에 벼린 칼"), 1);
    EXPECT_TRUE(thisRun::script()._choicesLogIds.empty());
    thisRun::script().applyMustEvent(true);
    EXPECT_NE(thisRun::script().getCurrentEventScriptPath(), path);
}

TEST_F(ProduceNovelTest, ASavedChoiceThatDoesNotFitIsReplaced) {
    begin(2);
    // The choice on offer has no answer 7. The story asks again, and the new answer 0 replaces
    // both saved entries, including the 1 that came after the bad one.
    thisRun::script()._choicesLogIds = {7, 1};
    open(thisRun::script().getCurrentEventScriptPath());
    choose(0);
    EXPECT_EQ(thisRun::script()._choicesLogIds, std::vector<int32_t>{0});
}

TEST_F(ProduceNovelTest, ARewardThatFollowsAnEarlyOneIsToldAndTakesTaps) {
    begin(1);
    thisRun::script()._randomValues = {11, 12, 13, 14, 15};
    // Seven draws from five numbers begin again at 11 after 15. The first reward is told at once,
    // the second animation has nothing to tell, and the 9 is left for the rewards applied when the
    // script ends.
    play(R"(
        for _, number in ipairs{11, 12, 13, 14, 15, 11, 12} do assert(random() == number) end
        addTargetEvaluation(1025, 7) runRewardAnimation()
        narrate("사이")
        runRewardAnimation()
        addTargetEvaluation(1025, 9))");
    ASSERT_TRUE(tapToEnd());
    EXPECT_EQ(countLogged("인연이 7"), 1);
    EXPECT_EQ(countLogged("인연이 9"), 1);
}

TEST_F(ProduceNovelTest, AMissingOrFailingStoryIsPassedOverAndDoesNotComeAgain) {
    begin(1);
    const ExpectedAssertion expected;
    thisRun::progress().turn = parameter::ProduceProgress::LAST_TURN;
    thisRun::script().readyEpilogueScript();
    int played = 0;
    // The limit of 10 ends the loop if the story kept coming back. One round is expected, since a
    // missing script counts as played.
    for (; played < 10 && thisRun::script().applyEpilogueScript(); ++played) {
        open("script/produce/main/common/nowhere.lua");
        ASSERT_TRUE(tapToEnd());
    }
    EXPECT_EQ(played, 1);

    thisRun::script().setLevelupScript(2);
    ASSERT_TRUE(thisRun::script().applyAfterTrainingScript());
    // The unknown command raises a Lua error after the first line. The story must still end, and
    // it must not be offered again.
    play("narrate('…') noSuchCommand()");
    ASSERT_TRUE(tapToEnd());
    EXPECT_FALSE(thisRun::script().applyAfterTrainingScript());
    // Else a save would bring it back.
    EXPECT_EQ(thisRun::script()._levelupScript, 0);
    EXPECT_GE(expected.count(), 2);
}

TEST_F(ProduceNovelTest, CommandsGiveNothingWhereTheRunLacksWhatTheyNeed) {
    begin(1);
    // Ends the opening story, so the commands run without a current one and without the course's
    // gauge, weather or match.
    thisRun::script().finishScript(false);
    const ExpectedAssertion expected;
    // Numbers such as 1e30 do not fit an int, and 2147483647 is the largest 32-bit one. A failed
    // Lua `assert` would stop the script before its last `narrate`, so finding those words in the
    // log shows that it ran to its end.
    play(R"(
        title() reward(1) statusChange(advance) addCharacterBonus(1) hideKegareScore() selectBattleDifficulty()
        showWeatherScore() addWeatherValue(1e30, "") rewardRainbow() activateRainbowPointConverter() finishRainbowWeather()
        addSpartaValue(1e30) levelupRandomTraining(-1e30, 1e30) addTargetEvaluation(1025, 2147483647)
        assert(getTargetEvaluation() + getRainbowTurn() + getBeatKegareCount() + getLevelupTraining() == 0)
        assert(getEnemyLeaderCharacterId() + getProdcueBattleType() + lastBattleDifficulty() == 0)
        assert(setMasterFlag(true) and not isTrick() and not matchExp() and not isMaxSkillDiscountLevel(99, 99))
        narrate("끝까지"))");
    ASSERT_TRUE(tapToEnd());
    EXPECT_EQ(countLogged("끝까지"), 1);
}

TEST_F(ProduceNovelTest, CommandsAnswerForTheRunAndChangeIt) {
    begin(2);
    // The elements point at the run's own characters, so the values set here are the ones the
    // script sees.
    const auto companions = thisRun::characters().getEventCharacters();
    companions[0]->evaluation = 30;
    companions[1]->evaluation = 100;
    thisRun::condition().fitness = 41.9f;
    thisRun::training().trainingMonsterInfo = std::make_unique<parameter::TrainingMonsterInfo>();
    thisRun::training().trainingMonsterInfo->totalCount = 13;
    thisRun::tournament().lastBattleResult = {BattleResultType::WIN, 2, 0, {}};
    thisRun::script()._shinraScriptTurn = 27;
    // The fitness of 41.9 is answered as 41. A bound of 100 includes the character who has exactly
    // 100. The count of 13 is handed out once and then reads 0.
    play(R"(
        assert(getProdcueId() == 2 and getRouteId() == 1 and getFitnessValue() == 41 and mainCharacterId() == 100101)
        assert(isMainCharacterGroupId(1001) and not isMainCharacterGroupId(1025) and mainCharacterElement() == fire)
        assert(isCharacterInParty(1025) and hasEventCharacterGroup(1028) and not isCharacterInParty(1002))
        assert(table.concat({aboveEvaluationCharacterIdList(100)}, " ") == "102801")
        addTargetEvaluation(1028, 50)
        assert(getBeatKegareCount() == 13 and getBeatKegareCount() == 0)
        assert(matchResult() == 2 and getPlayerTeamDeadCount() == 2 and not hasSeed() and training())
        setShinraBattleFlag(true) assert(hasShinraBattle()) setShinraBattleFlag(false)
        assert(not hasSpecialSkill() and not worthSpecialSkillDiscount(true) and not isMaxSkillDiscountLevel(n))
        assert(worthSpecialSkillDiscount(false) and enabledSpecialSkillLevelup())
        assert(getSpecialSkillSuccessRate(40, true) == 40)
        assert(levelupTraining() == 1) levelupAllTraining() addCharacterBonus(102501))");
    ASSERT_TRUE(tapToEnd());
    EXPECT_FALSE(companions[0]->canBattle());
    // 100 + 50 stops at the limit of 120, and the log tells the 20 that were really gained.
    EXPECT_EQ(companions[1]->evaluation, 120);
    EXPECT_EQ(countLogged("인연이 20"), 1);
    EXPECT_EQ(thisRun::script()._shinraScriptTurn, 0);
    // One menu was raised alone and then together with the others, from 1 to 3; the second menu
    // took part in the common raise only.
    EXPECT_EQ(thisRun::training().findMenu(1)->level, 3);
    EXPECT_EQ(thisRun::training().findMenu(2)->level, 2);
}

TEST_F(ProduceNovelTest, CommandsOfTheLaterCoursesReachGaugeWeatherAndMatch) {
    begin(2);
    auto& training = thisRun::training();
    training.setLimitTrainingCondition(std::make_unique<parameter::LimitTrainingCondition>());
    training.setRainbow(std::make_unique<TrainingRainbow>());
    training.rainbow->turn = 7;
    // Static because the run keeps its address, which must stay valid after this test has
    // returned.
    static parameter::master::ProduceEnemyLeaderCharacter leader;
    leader.battleType = parameter::master::ProduceBattleType(3);
    thisRun::characters().nextEnemyLeader = &leader;
    play(R"(
        assert(getRainbowTurn() == 7 and getProdcueBattleType() == 3)
        addSpartaValue(15) levelupRandomTraining(2, 1) finishRainbowWeather())");
    ASSERT_TRUE(tapToEnd());
    EXPECT_EQ(training.limitTrainingCondition->value, 15);
    EXPECT_TRUE(training.rainbow->finished);
    // `levelupRandomTraining(2, 1)` raises two menus by one level each, so exactly two stand at
    // level 2.
    EXPECT_EQ(std::count_if(training.menus.begin(), training.menus.end(), [](const auto& menu) { return menu.level == 2; }), 2);
}

TEST_F(ProduceNovelTest, DropsBecomeThePointsThatThePlayerConfirmsAsFarAsThereIsRoom) {
    begin(3);
    thisRun::training().setRainbow(std::make_unique<TrainingRainbow>());
    thisRun::rainbow()->weather = TrainingRainbow::RAINBOW;
    thisRun::rainbow()->power[TrainingRainbow::RAINBOW] = 290;
    thisRun::condition().setExperimentPoint({850, 0, 0, 0});
    // 290 and the added 10 make the 300 shown in the popup. Left withdraws the first pick and
    // Right confirms the second. Strength has room for 149 points between 850 and its limit of
    // 999, and `comment` appears for that pick. The gauge is emptied even though the limit cuts
    // the gain.
    play("addWeatherValue(10, '') rewardRainbow()");
    press("btn2");
    EXPECT_TRUE(reads("300"));
    EXPECT_FALSE(find("comment"));
    answer(ButtonType::Left);
    press("btn1");
    EXPECT_TRUE(find("comment"));
    answer(ButtonType::Right);
    ASSERT_TRUE(tapToEnd());
    EXPECT_EQ(thisRun::condition().getExperiencePoint().strength, 999);
    EXPECT_EQ(thisRun::condition().getExperiencePoint().agility, 0);
    EXPECT_EQ(thisRun::rainbow()->power[TrainingRainbow::RAINBOW], 0);
    EXPECT_TRUE(thisRun::rainbow()->suspendEvent);
}

TEST_F(ProduceNovelTest, TheFootersSettingsAreTheRunsAndPlayAStoryWithoutATap) {
    begin(1);
    open(thisRun::script().getCurrentEventScriptPath());
    press("_quadSpeedButton");
    press("_autoButton");
    stage.frames(100);
    EXPECT_TRUE(_isOver);
    // A new scene without any button pressed: speed and automatic play come from the run, so this
    // story also ends without a tap.
    open("script/produce/main/common/400000010.lua");
    EXPECT_EQ(find<NovelFooter>()->getSpeedType(), NovelSpeedType::X4);
    stage.frames(100);
    EXPECT_TRUE(_isOver);
}

TEST_F(ProduceNovelTest, ADeveloperHearsACharactersCommentsWithoutARun) {
    // Neither a run nor a save may be left from before, because the scene has to manage without
    // them and must not write a save.
    thisRun::whole().clear();
    thisRun::localSave().deleteSaveDataFile();
    stage.show(make<scene::SpeakComment>());
    settle();
    for (const Label* const label : findAll<Label>())
        if (label->getString() == "루칸") press(label);
    press("start");
    ASSERT_TRUE(find<ProduceNovel>());
    EXPECT_EQ(find<ProduceNovel>()->getMainCharacterId(), 100201);
    // When the comments are over, the player is led back to the scene they were started from.
    EXPECT_TRUE(tapUntil([this] { return find<scene::SpeakComment>() != nullptr; }));
    EXPECT_FALSE(thisRun::localSave().hasSaveDataFile());
}

}  // namespace talvek::parts
