/*
 * Plays battles through the real scene and checks its states, fighters and results. A test
 * prepares an argument, and open() shows a scene for it and returns once its Fight exists. From
 * there the playUntil() functions run frames until a state or condition is reached, while touches
 * and button presses stand in for the player. The result stays empty until the scene reports that
 * the battle is finished, which is how the tests recognise the end.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <optional>

#include "app/3d/CharacterModel.h"
#include "app/battle/Fight.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/PopupBattleMenu.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Effects.h"
#include "engine/scene/Layer.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/Finger.h"
#include "tests/app/SampleRules.h"
#include "tests/app/battle/SampleBattle.h"
#include "tests/engine/GlStage.h"

namespace talvek::scene {

namespace {

using battle::StatusType;
using sample_battle::fighters;

constexpr float FRAME = 1 / 30.f;
// These ids pick characters from the rules. Inside a battle fighters go by place instead: the
// party counts from 0, the enemies from 10.
constexpr int KNIGHT = 100101, GUARD = 100201, ARCHER = 100301, HEALER = 100601;
constexpr int SLIME = 300101, DROP = 300201, BIRD = 300301, BOSS = 302801;

// The real scene, undrawn. With a folder in the environment variable SHOTS it leaves pictures there.
class BattleSceneTest : public testing::Test, public Finger {
protected:
    BattleSceneTest() {
        // A fixed seed makes the runs alike, since open() lets the fight draw its seeds from the
        // same generator.
        randomGenerator().seed(1);
        Bishamon::getInstance()->init();
        if (shots) {
            // Pictures are made as they are loaded, and the fonts lie in the package.
            GlStage::view();
            FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        }
        // The player's data outlasts a test, and some tests change the speed, so each starts from
        // the same settings.
        player().battleSpeed = 0;
        player().enabledAutoBattle(false, BattleType::QUEST);
    }
    ~BattleSceneTest() override {
        // Takes the battle off the stage while the members that it refers to, such as the passive
        // skill and the result, still exist.
        stage.show(Scene::create());
        FileUtils::setRoots(".", FileUtils::writablePath());
    }

    void open(const sample_battle::Argument& argument, bool isAuto) {
        result.reset();
        // Stores a copy, which can still be checked when the scene has moved on.
        argument->onBattleFinished = [this](Battle* finished) { result = finished->getResult(); };
        scene = make<Battle>();
        scene->setName("Battle");
        scene->setArgument(argument);
        stage.show(scene);
        // The Fight comes into being only as frames run, and the seed source below needs it.
        playUntil([this] { return scene->getFight(); });
        scene->getFight()->performances.seedSource = [] { return randomGenerator()(); };
        scene->setAutoPlay(isAuto);
    }

    // The limit counts played time, not real time: 600 seconds are about 18000 frames. The
    // condition is checked before each frame, so one that already holds costs none. A timeout
    // throws, which fails the test.
    void playUntil(const std::function<bool()>& isDone, float seconds = 600) {
        for (; !isDone() && seconds > 0; seconds -= FRAME) stage.frame(FRAME);
        if (!isDone()) throw std::runtime_error("the battle is stuck");
    }
    // Returns at once if the scene is already in this state. To reach the next skill rather than
    // the present one, wait for WAIT_TURN first and then for PERFORM_SKILL.
    void playUntil(Battle::State state) {
        playUntil([&] { return scene->isInState(state); });
    }
    void playToEnd() {
        playUntil([this] { return result.has_value(); });
    }
    // The state alone is not enough, as the panel may show something other than the skills, such
    // as the targets.
    bool isPlayersChoice() const {
        return scene->isInState(Battle::State::SELECT_SKILL) &&
               scene->getUI()->getSelectionView() == parts::BattleUI::VIEW_SKILLS;
    }
    void awaitChoice() {
        // A finished battle offers no further choice, so without the result as a second way out
        // this would run into the time limit.
        playUntil([this] { return isPlayersChoice() || result; });
        stage.frames(4);
    }

    Battle::Fighter& at(int id) const { return *scene->getCharacterByTag(id); }
    void touch(int id) {
        const Vec3 chest = at(id).getWorldPosition3D() + Vec3(0, at(id).getModel()->getHeight() / 2, 0);
        const Vec2 point = scene->getCamera()->project(chest);
        // The projection counts y from the opposite edge to the tap: in a window 640 high, a chest
        // at 600 is tapped at 40.
        stage.tap({point.x, stage.engine->windowSize().height - point.y});
        stage.frame(FRAME);
    }

    // Its path.
    static std::string writeScript(const std::string& name, const std::string& text) {
        const std::string path = FileUtils::writablePath() + name + ".lua";
        // The stream is a temporary and closes at the end of this statement, so the script is
        // complete before its path is handed out.
        std::ofstream(path) << text;
        return path;
    }
    // Starts from a copy of the entry's first skill, so that the remaining fields keep usable
    // values. The entry holds the address of the fixture's one passive, so a test can teach only
    // one script this way.
    void teachPassive(Battle::EntryCharacter& entry, const std::string& script) {
        passive = *entry.skills.front().skill;
        passive.skillType = 6;
        passive.scriptPath = writeScript("passive", script);
        entry.skills.push_back({&passive, 1, 9});
    }

    void look(const std::string& name) {
        if (!shots) return;
        // The view is set for the picture alone, and a frame of length 0 draws without letting
        // time pass, so the battle takes the same course with pictures as without.
        stage.engine->setView(GlStage::view());
        stage.frame(0);
        stage.engine->renderer()->capture()->savePng(shots + ("/" + name) + ".png");
        stage.engine->setView(nullptr);
    }

    const parameter::master::Data& rules = sampleRules();
    const char* const shots = std::getenv("SHOTS");
    parameter::master::Skill passive;
    // A plain pointer that does not keep the scene alive; don't use it once another scene has been
    // shown in its place.
    Battle* scene = nullptr;
    std::optional<BattleResult> result;
};

}  // namespace

TEST_F(BattleSceneTest, ThreeWavesAreWonByHand) {
    const auto argument =
        sample_battle::create(fighters({KNIGHT, GUARD, ARCHER, HEALER}, 30),
                              {fighters({DROP, SLIME}, 12), fighters({BIRD}, 12), fighters({SLIME, BOSS, SLIME}, 6)});
    argument->waveList[1].entryMode = Battle::ENTRY_RUN_IN;
    argument->waveList[2].enemies[1]->isBoss = argument->waveList[2].enemies[1]->isGroupLeader = true;
    argument->waveList[0].enemies[0]->reward = {1, 100, 10, 2};
    argument->waveList[2].enemies[2]->reward.coin = 50;
    // A changed copy of a sample item. It must live as long as the battle, since the argument
    // holds only its address.
    parameter::master::Item tonic = *rules.findItemById(1010001);
    tonic.effectCategory = static_cast<int>(StatusType::ATTACK_UP);
    tonic.effectValue = 2;
    argument->itemList = {&tonic};
    open(argument, false);
    playUntil(Battle::State::READY);
    stage.frames(5);
    look("hand-01-ready");

    awaitChoice();
    look("hand-02-choice");
    // The item's effect reaches the party's last member too, without anybody having used it by
    // hand.
    EXPECT_TRUE(at(3).findStatusEffect(StatusType::ATTACK_UP));
    const battle::FighterState& owner = *scene->getFight()->turns.current.owner;
    touch(owner._id);
    EXPECT_TRUE(isPlayersChoice()) << "a friend is no target";
    press("skillIcon1");
    look("hand-03-targets");
    // Icon 1 is the second enemy, fighter 11, so the first one, fighter 10, has to stay unhurt.
    tap(scene->getUI()->getTargetIcon(1));
    playUntil([this] { return at(11)._totalDamaged > 0; }, 3);
    stage.frames(2);
    look("hand-04-hit");
    EXPECT_EQ(at(10)._totalDamaged, 0);

    for (awaitChoice(); !result; awaitChoice()) {
        look("hand-05-wave" + std::to_string(scene->getWaveIndex()));
        // Touching an enemy is enough: with no icon pressed, the scene goes straight on to perform
        // a skill.
        touch(scene->getFight()->groups[battle::ENEMY_SIDE].getAliveMembers().front()->_id);
        ASSERT_TRUE(scene->isInState(Battle::State::PERFORM_SKILL));
    }
    look("hand-06-won");
    // The test gave this wave no script; the scene has put in the one that belongs to its boss.
    EXPECT_EQ(argument->waveList[2].script, "script/battleevent/boss/mt028_Start.lua");
    EXPECT_EQ(result->type, BattleResultType::WIN);
    EXPECT_EQ(result->survivorCount, 4);
    EXPECT_EQ(result->rounds.size(), 3u);
    // Two, one and three enemies in the three waves.
    EXPECT_EQ(result->defeatedEntries.size(), 6u);
    // The 100 of the first wave's enemy and the 50 of the last wave's.
    EXPECT_EQ(result->reward.coin, 150);
    EXPECT_GT(result->gameTime, 0);
}

TEST_F(BattleSceneTest, AutoPlayGoesForTheTouchedEnemyAndTheMenuStopsEverything) {
    const auto argument = sample_battle::create(fighters({SLIME, SLIME}, 60), {fighters({BIRD, DROP, BIRD}, 60)});
    argument->retireEnabled = true;
    player().battleSpeed = 1;
    open(argument, true);
    playUntil(Battle::State::WAIT_TURN);
    // In auto play a touch does not act by itself but tells the AI whom to prefer. The enemy in
    // the middle is taken, and the first damage must be its own.
    touch(11);
    playUntil([this] { return at(11)._totalDamaged > 0; });
    look("auto-01-focus");
    EXPECT_EQ(at(10)._totalDamaged + at(12)._totalDamaged, 0);

    // The skill that hit fighter 11 may still be running, so the next one is reached by way of
    // WAIT_TURN.
    playUntil(Battle::State::WAIT_TURN);
    playUntil(Battle::State::PERFORM_SKILL);
    // Time, health, gauges and places in one list: if any of them moves, two lists differ.
    const auto moment = [this] {
        std::vector<float> numbers{scene->getFight()->gameTime};
        for (const Battle::Fighter* const each : scene->_characters)
            numbers.insert(numbers.end(), {each->_power.hp, each->_power.gauge, each->getPosition3D().z});
        return numbers;
    };
    // Coming back to the foreground opens the menu, here in the middle of a skill, and nothing may
    // move until it is answered.
    scene->willEnterForeground();
    const auto before = moment();
    stage.frames(50);
    look("auto-02-menu");
    EXPECT_EQ(moment(), before);
    answer(ButtonType::Center);
    EXPECT_NE(moment(), before);

    playUntil(Battle::State::WAIT_TURN);
    // The setting 1 from above means twice the speed; the button in the menu brings the rate back
    // to 1.
    EXPECT_EQ(scene->getFight()->performances.deltaRate, 2);
    scene->onBackKeyEventRecieved();
    press("_battleSpeedButton1");
    EXPECT_EQ(scene->getFight()->performances.deltaRate, 1);
    press("_retireButton");
    answer(ButtonType::Right);
    playToEnd();
    EXPECT_EQ(result->type, BattleResultType::LOSE);
    // The party has only two fighters, so these three are the enemies: survivors are counted on
    // the side that won.
    EXPECT_EQ(result->survivorCount, 3);
}

TEST_F(BattleSceneTest, APartyThatIsDownMayContinue) {
    // So uneven that the knight goes down again after it has been revived, which brings the second
    // question.
    const auto argument = sample_battle::create(fighters({KNIGHT}, 1), {fighters({BOSS}, 60)});
    argument->downloadAssets = true;
    int questions = 0;
    argument->onContinue = [&questions](Battle*) { ++questions; };
    open(argument, true);
    playUntil([&] { return questions == 1; });
    stage.frames(30);
    look("continue-01-down");
    // Continuing revives the party with full health; the refusal further down lets the defeat
    // stand.
    scene->setContinue(true);
    playUntil(Battle::State::WAIT_TURN);
    EXPECT_EQ(at(0).getHpRate(), 1);

    playUntil([&] { return questions == 2; });
    scene->setContinue(false);
    playToEnd();
    EXPECT_EQ(result->type, BattleResultType::LOSE);
    EXPECT_EQ(questions, 2);
}

TEST_F(BattleSceneTest, AFighterWithoutASkillPassesItsTurn) {
    const auto argument = sample_battle::create(fighters({SLIME}, 1), {fighters({DROP}, 1)});
    // Nobody plays for the party here, so a panel opened for this fighter would wait until the
    // time limit and fail the test.
    argument->party.members[0]->skills.clear();
    open(argument, false);
    playToEnd();
    EXPECT_GT(result->friendTurnCount, 0);
}

TEST_F(BattleSceneTest, TwoRoundsOfAChampionshipWithSuddenDeathAndADraw) {
    // The common party stays empty, because each wave brings its own from the party list.
    const auto argument = sample_battle::create({}, {fighters({GUARD, HEALER}, 30), fighters({GUARD}, 30)});
    argument->partyMode = Battle::Argument::PARTY_PER_WAVE;
    argument->partyList = {{fighters({GUARD, ARCHER}, 30)}, {fighters({KNIGHT, KNIGHT, HEALER}, 40)}};
    // The rule keeps the addresses of both steps, so they have to outlast the battle.
    const parameter::master::PvpElapsedTurnEffect first{0, 0, 2, 80, 105}, second{0, 0, 4, 50, 200};
    argument->extraRuleFunc = Battle::getDefaultExtraRuleFunc({&first, &second});
    argument->winAction = Battle::getCharacterHighlightWinAction(0);
    argument->drawTurnCount = 5;
    // Retiring with true ends the round as a draw, and returning no node means that there is no
    // dialog to show.
    argument->onDrawButton = [](Battle* asked) -> SceneNode* {
        asked->retire(true);
        return nullptr;
    };
    open(argument, true);
    // Taken before the first step, as both steps are measured against it.
    const float whole = at(10)._power.hpMax;
    for (const auto* const step : {&first, &second}) {
        playUntil([this] { return scene->_stateHold; });
        // A step that is due after 2 turns shows itself in turn 3, the one due after 4 in turn 5.
        EXPECT_EQ(scene->getTurnCountInRound(), step->elapsedTurn + 1);
        // The rates don't build on each other: 80 and then 50 percent of the first maximum, not 50
        // percent of the 80.
        EXPECT_NEAR(at(10)._power.hpMax, whole * step->hpLimitDecreaseRate / 100, 1);
        EXPECT_FALSE(find("footerDrawButton"));
        stage.frames(10);
        look("championship-0" + std::to_string(step->elapsedTurn));
        // Without this wait the second pass would find the hold of the first step still on.
        playUntil([this] { return !scene->_stateHold; });
    }
    playUntil([this] { return find("footerDrawButton"); });
    look("championship-05-draw");
    press("footerDrawButton");

    playUntil(Battle::State::READY);
    // Three of the second party and one enemy: nobody is left from the first round.
    EXPECT_EQ(scene->_characters.size(), 4u);
    playUntil(Battle::State::WAIT_TURN);
    // Turns are counted anew in each round, so neither the button nor the sudden death may carry
    // over.
    EXPECT_FALSE(find("footerDrawButton"));
    EXPECT_FALSE(find("suddenDeathNode"));
    playToEnd();
    look("championship-06-won");
    ASSERT_EQ(result->rounds.size(), 2u);
    EXPECT_EQ(result->rounds[0].type, BattleResultType::DRAW);
    // A draw and a win make a win.
    EXPECT_EQ(result->type, BattleResultType::WIN);
}

TEST_F(BattleSceneTest, ThePanelComesBackAfterASkillThatWasReservedBeforeTheChoice) {
    const auto argument = sample_battle::create(fighters({KNIGHT, SLIME}, 30), {fighters({DROP}, 60)});
    // The script function takes the bare name of the skill's script, without folder and ending.
    const std::string attack = std::filesystem::path(argument->party.members[1]->skills.front().skill->scriptPath).stem();
    // The knight obtains the first turn, and at its start reserves an attack by fighter 1. That
    // attack comes before the knight's own choice, after which the panel has to return and still
    // take a touch.
    teachPassive(*argument->party.members[0],
                 "function STARTUP() obtainTurn(own) end function TURN() reservedPerformSKill(1, '" + attack + "') end");
    open(argument, false);
    playUntil([this] { return at(10)._totalDamaged > 0; }, 20);
    playUntil([this] { return isPlayersChoice(); }, 5);
    touch(10);
    EXPECT_TRUE(scene->isInState(Battle::State::PERFORM_SKILL));
}

TEST_F(BattleSceneTest, ALaterPartyKeepsTheTurnThatItObtainsAtItsStart) {
    // The first enemy is weak, so the second party, which the test is about, soon has its turn.
    const auto argument = sample_battle::create({}, {fighters({SLIME}, 1), fighters({BIRD}, 60)});
    argument->partyMode = Battle::Argument::PARTY_PER_WAVE;
    argument->partyList = {{fighters({KNIGHT}, 60)}, {fighters({SLIME}, 1)}};
    teachPassive(*argument->partyList[1].members[0], "function STARTUP() obtainTurn(own) end");
    open(argument, true);
    playUntil([this] { return scene->getWaveIndex() == 1; });
    playUntil(Battle::State::SELECT_SKILL);
    // A queued turn is one that was obtained by the script, not one that came from a full gauge.
    EXPECT_TRUE(scene->getFight()->turns.current.isQueued);
}

TEST_F(BattleSceneTest, AStoryThatBreaksOffLetsTheBattleGoOn) {
    const auto argument = sample_battle::create(fighters({KNIGHT}, 60), {fighters({SLIME}, 1)});
    // The script stops the states, hides everybody but fighter 10 and darkens the screen before it
    // fails. The checks below want each of these undone.
    argument->waveList[0].script =
        writeScript("broken", "btPauseStateMachine(true) btVisibleOnly(10) btFade(0, 1, 0) forceWait(0.2) error('broken')");
    // A script error would otherwise fail the test. It has to be in place before open(), which
    // already runs frames.
    ExpectedAssertion scriptError;
    open(argument, true);
    playUntil([this] { return scene->isInState(Battle::State::WAIT_TURN); }, 20);
    EXPECT_TRUE(at(0).isVisible());
    EXPECT_EQ(scene->getFadeLayer()->getOpacity(), 0);
}

TEST_F(BattleSceneTest, AStoryEndsWhenTheNextBattleIsMadeWhileThisOneStillFadesAway) {
    const auto argument = sample_battle::create(fighters({KNIGHT}, 60), {fighters({SLIME}, 60)});
    // Both conditions hold for as long as this battle is the one being asked, so the loop does not
    // end by itself.
    argument->waveList[0].script =
        writeScript("counting", "while getEnemyCharacterId(0) == 10 and btGetTurn() < 999 do forceWait(0.1) end");
    open(argument, true);
    playUntil(Battle::State::WAIT_TURN);
    // Made but not shown: the first scene still gets its frames while s_Instance is already the
    // next one. One second of them gives the loop, which wakes every 0.1 seconds, several chances
    // to ask.
    const RefPtr<Battle> next = make<Battle>();
    stage.frames(30, FRAME);
    EXPECT_EQ(Battle::s_Instance, next);
}

TEST_F(BattleSceneTest, AStorySetsTheStageAndAnExtraWaveHasItsOwnLayoutAndEnd) {
    const auto argument = sample_battle::create(fighters({KNIGHT}, 30), {fighters({DROP}, 10), fighters({SLIME}, 1)});
    Battle::Wave& extra = argument->waveList[0];
    extra.isExtra = true;
    extra.layout = "ccbi/parts/eventBase/championship/PartsChampionshipBonusActivatingIcon.ccbi";
    extra.script = writeScript("staging", R"(
        local hero, foe = getPlayerCharacterId(0), getEnemyCharacterId(0)
        assert(btCharacterElement(foe) == ELEM_WATER and btCharacterElement(99) == 1)
        btSetTransitionType(TRANSITION_MOVE)
        btDenailDeadAction(foe)
        btInvincible(hero, 3)
        btCharacterVoice(hero, 'battle_001')
        btCharacterVoiceEnabled(hero, false)
        btApplyOffsetPosition(false)
        btResetPosition()
        btParticleOffset(0, 50, 0) btParticleRotate(0, 90, 0) btParticleLife(0.5, 0.1) btParticleFadeIn(0.1)
        btParticle(foe, 'ef_bt_smoke.bmb', 2, 1, 2))");
    int ends = 0;
    argument->onExtraWaveEnd = [&ends](Battle*) { ++ends; };
    // Held here as well, so that the node survives being removed from its parent.
    RefPtr<SceneNode> curtain = SceneNode::create();
    argument->onSceneOutNode = [&curtain](Battle*) { return curtain.get(); };
    // The overlay bears the layout's path as its name and must hold the layout exactly once.
    const auto isLayoutShown = [&] {
        const SceneNode* const overlay = scene->getUILayer()->getChildByName(extra.layout);
        return overlay && overlay->getChildrenCount() == 1;
    };
    open(argument, true);
    // The script chose the moving transition, so the hero starts away from its place and runs
    // there.
    playUntil([this] { return at(0).getPosition3D() != at(0).getBasePosition(); }, 1);
    EXPECT_EQ(at(0).getModel()->getBasicMotion(), parts::AnimBattleRun);
    // The 3 in the script is not the number of turns, which is 99.
    EXPECT_EQ(at(0).findStatusEffect(StatusType::INVINCIBLE)->turns, 99);
    EXPECT_FALSE(at(0)._voiceEnabled);
    EXPECT_TRUE(isLayoutShown());

    playUntil(Battle::State::SCENE_OUT);
    stage.frames(90, FRAME);
    // The script switched off the foe's way of dying, so it is still fully visible after three
    // seconds.
    EXPECT_EQ(at(10).getModel()->getOpacity(), 255) << "it does not dissolve";
    EXPECT_EQ(ends, 0) << "the round waits for the curtain";
    // The curtain leaving its parent is the sign that the scene waits for; only then does the
    // extra wave end.
    curtain->removeFromParent();
    playToEnd();
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(isLayoutShown());
}

TEST_F(BattleSceneTest, ASkillOutlastsAnotherSceneAndTheBattleCanBeLeftInTheMiddleOfOne) {
    const auto argument = sample_battle::create(fighters({ARCHER, KNIGHT}, 30), {fighters({DROP, BOSS}, 30)});
    argument->cameraAnimationMode = Battle::Argument::CLOSE_UPS_ALWAYS;
    // Nobody loses here, so the wait has to be dropped together with the scene. If it ever
    // returned, the error would fail the test.
    argument->waveList[0].script = writeScript("late", "btWaitState(STATE_LOSE) error('nobody has lost')");
    open(argument, true);
    // Lays another scene over the battle for a few frames and takes it away again, without ending
    // the battle.
    const auto cover = [this] {
        stage.engine->push(Scene::create());
        stage.frames(5, FRAME);
        stage.engine->pop();
        stage.frames(5, FRAME);
    };
    playUntil(Battle::State::PERFORM_SKILL);
    stage.frames(5, FRAME);
    cover();

    playUntil(Battle::State::WAIT_TURN);
    playUntil(Battle::State::PERFORM_SKILL);
    scene->onBackKeyEventRecieved();
    stage.frames(20, FRAME);
    cover();
    // Nearly seven seconds, enough for further turns if covering the scene had released the fight
    // from its menu.
    stage.frames(200, FRAME);
    EXPECT_EQ(scene->getTurnCount(), 2) << "the menu is still open";
    answer(ButtonType::Center);

    // The turn count must have risen too, or the skill that the menu interrupted would do.
    playUntil([this] { return scene->getTurnCount() > 2 && scene->isInState(Battle::State::PERFORM_SKILL); }, 20);
    stage.frames(10, FRAME);
    stage.show(Scene::create());
    stage.frames(60, FRAME);
    // The scene is gone although a skill was running, and a battle that is left this way reports
    // no result.
    EXPECT_FALSE(Battle::s_Instance);
    EXPECT_FALSE(result);
}

// A mistake in a script, or a file that it misses, fails the test by itself.
TEST_F(BattleSceneTest, EverySampleScriptIsPerformed) {
    // Keyed by script, so that one shared by several skills is performed once, with the first
    // skill found.
    std::map<std::string, const parameter::master::Skill*> byScript;
    for (const auto& row : rules.getDefaultSkills())
        if (const auto* const skill = rules.findSkill(row.skillId); row.slot > 0) byScript.emplace(skill->scriptPath, skill);
    const auto argument =
        sample_battle::create(fighters({KNIGHT, GUARD, ARCHER, HEALER}, 30), {fighters({SLIME, BOSS, BIRD}, 30)});
    argument->cameraAnimationMode = Battle::Argument::CLOSE_UPS_ALWAYS;
    for (const auto& [path, skill] : byScript) argument->party.members[0]->skills.push_back({skill, 2, 9});
    player().battleSpeed = 1;
    open(argument, true);
    playUntil(Battle::State::WAIT_TURN);
    // A skill that revives needs somebody dead. The last check of the test expects this fighter
    // back.
    at(3).addHp(-at(3)._power.hp);
    at(3).die();

    const std::vector<int>& used = scene->getResult().usedSkillIds;
    for (const auto& skill : at(0)._skills) {
        if (!skill->isActive()) continue;
        // With this much health nobody falls, so the battle lasts until the final skill. The dead
        // are left out, or the revival would have nothing to do.
        for (Battle::Fighter* const each : scene->_characters)
            if (each->isAlive()) each->_power.hp = each->_power.hpMax = each->_pureHpMax = 1e6;
        // An effect left by the skill before could keep the fighter from acting.
        at(0).clearStatusEffects();
        // The AI takes this skill first and the field is emptied once it is used, which is what
        // the wait below looks for. The obtained turn saves waiting for the gauge.
        at(0)._preferentialSkill = skill.get();
        scene->getFight()->turns.obtainTurn(&at(0));
        playUntil([&] { return !at(0)._preferentialSkill; });
        EXPECT_EQ(used.back(), skill->master->skillId);
        stage.frames(24, FRAME);
        look("skill-" + std::to_string(skill->master->skillId));
        playUntil(Battle::State::WAIT_TURN);
    }
    EXPECT_TRUE(at(3).isAlive());
}

TEST_F(BattleSceneTest, EveryFunctionOfTheScriptsRuns) {
    const auto argument = sample_battle::create(fighters({KNIGHT, GUARD}, 60), {fighters({DROP, BOSS}, 60)});
    parameter::master::Skill everything = *rules.findSkill(1001011);
    // An absolute path, so that it does not depend on the roots, which differ when pictures are
    // taken.
    everything.scriptPath = std::filesystem::absolute("tests/app/battle/every_function.lua");
    argument->party.members[0]->skills.push_back({&everything, 1, 9});
    open(argument, true);
    // The last skill is the one added above.
    at(0)._preferentialSkill = at(0)._skills.back().get();
    playUntil([this] { return at(0).getUserValue("functionsCalled") > 0; });
    // Read as soon as it is above 0, so the script has to store its count in one go, after its
    // last call.
    EXPECT_EQ(at(0).getUserValue("functionsCalled"), 135);
    // None of the calls may leave the battle unable to finish.
    playToEnd();
}

}  // namespace talvek::scene
