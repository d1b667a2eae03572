// What a battle shows, and how it is played by hand. With a folder in SHOTS, pictures are left there.
#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/battle/Fight.h"
#include "app/parameter/Graphics.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleCharacterGauge.h"
#include "app/parts/battle/BattleReward.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/PopupBattleMenu.h"
#include "app/scene/Arguments.h"
#include "app/scene/battle/BattleTutorial.h"
#include "app/scene/battle/Bullet.h"
#include "app/scene/battle/Effects.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/kit/Kit.h"
#include "engine/scene/Scheduler.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "tests/app/SampleRules.h"
#include "tests/app/battle/SampleBattle.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/engine/GlStage.h"

namespace talvek::scene {

namespace {

using battle::HitType;
using battle::StatusType;
using parts::BattleCharacter;
using parts::BattleUI;

constexpr float FRAME = 1 / 30.f;
constexpr int SERIN = 100102, RUKAN = 100201, MIR = 100301, FIN = 100501, NOA = 100601, HARAN = 100701, KYLE = 102801;
constexpr int EMBER = 300101, DRIP = 300201, BIRD = 300301, SHELL = 300401, GRAUM = 302801;

// Runs whole battles by advancing the clock and touching the interface. A test fills the argument
// with addWave() and its options, calls start(), and then either lets the gauges run or hands out
// turns with perform() and finishTurn(). Settings in the argument belong before start(), which
// passes it to the battle.
class BattleStageTest : public PartsTest {
protected:
    BattleStageTest() {
        // A GL stage exists just for runs that want pictures. Without it, shot() draws a frame in
        // which no time passes, so the course of the battle is the same.
        if (std::getenv("SHOTS")) gl.emplace();
        sampleRules();
        Bishamon::getInstance()->init();
        // A fixed seed makes chance play out alike from run to run.
        randomGenerator().seed(1);
        argument->downloadAssets = false;
        argument->retireEnabled = true;
        argument->cameraAnimationMode = Battle::Argument::CLOSE_UPS_NEVER;
        argument->onBattleFinished = [this](Battle*) { isFinished = true; };
    }

    static Battle::Entries entries(std::initializer_list<int> ids, int level) {
        const Battle::Entries list = sample_battle::fighters(ids, level);
        // The boss flag is not part of the sample fighters, so it is set here by character id.
        for (const auto& entry : list) entry->isBoss = entry->master->characterId == GRAUM;
        return list;
    }

    Battle::Wave& addWave(std::initializer_list<int> enemies, int level = 30,
                          const char* background = "bg_qst01/bg_qst01_wave01_01") {
        Battle::Wave& wave = argument->waveList.emplace_back();
        wave.enemies = entries(enemies, level);
        wave.background = format("3d/models/bg/%s.c3b", background);
        return wave;
    }

    // Up to the first wait for a turn. Gauges that stand still leave the turns to `giveTurn`.
    void start(std::initializer_list<int> party, bool doGaugesFill = false) {
        argument->party.members = entries(party, 30);
        battle = make<Battle>();
        battle->setArgument(argument);
        stage.show(battle);
        // A failed ASSERT inside a helper leaves the helper, not the test that called it.
        ASSERT_TRUE(until([this] { return battle->isInState(Battle::State::WAIT_TURN); }));
        if (doGaugesFill) return;
        // With speed 0 no gauge fills, so no fighter takes a turn of its own accord between the
        // steps of a test.
        for (BattleCharacter* const each : battle->_characters) each->_power.speed = 0;
    }

    // Only time passes; what is drawn is dear.
    void frame() {
        stage.engine->scheduler()->update(FRAME);
        RefCounted::drain();
    }
    void play(float seconds) {
        // Rounds to the nearest frame: 0.1 seconds gives int(3.5), which is 3 frames, and anything
        // under half a frame gives none.
        for (int count = int(seconds / FRAME + 0.5f); count > 0; --count) frame();
    }
    bool until(const std::function<bool()>& condition, float seconds = 30) {
        // The condition is checked before a frame runs and evaluated once more for the result. A
        // condition with side effects, such as a tap, is thus carried out again after it has come
        // true.
        for (; seconds > 0 && !condition(); seconds -= FRAME) frame();
        return condition();
    }
    void shot() {
        if (gl)
            gl->shot();
        else
            stage.frame(0);
    }

    BattleUI& ui() const { return *battle->getUI(); }
    // Party members are tagged from 0 and enemies from 10, in the order of their entries. Target
    // icon 1 on the enemy side is therefore fighter 11.
    BattleCharacter& fighter(int id) const { return *battle->getCharacterByTag(id); }
    bool isPerforming() const { return battle->isInState(Battle::State::PERFORM_SKILL); }

    void giveTurn(int id) {
        battle->getFight()->turns.obtainTurn(&fighter(id));
        // The turn is given directly to the fight, but the interface needs time to show the
        // skills. The extra 0.3 seconds let it come to rest before a touch.
        ASSERT_TRUE(until([this] { return ui().getSelectionView() == BattleUI::VIEW_SKILLS; }));
        play(0.3f);
    }
    void touch(const SceneNode* node, float seconds = 0.1f) {
        const Rect box = node->worldBox();
        stage.press({box.midX(), box.midY()});
        // Time passes between press and lift, so the length of the hold decides whether this
        // counts as a tap or a long touch.
        play(seconds);
        stage.lift({box.midX(), box.midY()});
        play(2 * FRAME);
    }
    void touchModel(int id) {
        // Aims 50 units above the fighter's position, at the body rather than the ground. The
        // projected y is then turned over for the tap: in a window 568 high, 100 becomes 468.
        const Vec2 point = battle->getCamera()->project(fighter(id).getPosition3D() + Vec3(0, 50, 0));
        stage.tap({point.x, stage.engine->windowSize().height - point.y});
        play(2 * FRAME);
    }
    // Goes the player's way through the interface: turn, skill icon, target icon. It returns as
    // soon as the skill begins, so callers can look at it midway and must call finishTurn()
    // themselves.
    void perform(int id, int skill, int target) {
        giveTurn(id);
        touch(ui().getSkillIcon(skill));
        play(0.3f);
        touch(ui().getTargetIcon(target));
        ASSERT_TRUE(until([this] { return isPerforming(); }, 1));
    }
    void finishTurn() {
        // The extra frame after the state has changed lets the end of the turn take effect before
        // results are read.
        ASSERT_TRUE(until([this] { return !isPerforming(); }));
        play(FRAME);
    }
    void give(int id, StatusType type, int turns) {
        fighter(id).addStatusEffect({sampleRules().findStatusEffectByType(int(type)), turns}, nullptr, true);
    }

    std::optional<GlStage> gl;
    RefPtr<Battle::Argument> argument = createArgument<Battle::Argument>();
    Battle* battle = nullptr;
    bool isFinished = false;
};

}  // namespace

TEST_F(BattleStageTest, ASkillIsExplainedChosenAimedAndCoolsDown) {
    addWave({EMBER, BIRD, DRIP}, 60);
    start({SERIN, RUKAN, MIR, NOA});
    giveTurn(0);
    shot();
    const parameter::master::Skill& burn = *sampleRules().findSkill(1001023);

    const Rect cell = ui().getSkillIcon(2)->worldBox();
    stage.press({cell.midX(), cell.midY()});
    // A second is long enough for a long touch, which shows the description. Lifting the finger
    // must then hide it without choosing the skill.
    play(1);
    EXPECT_TRUE(reads(burn.description));
    shot();
    stage.lift({cell.midX(), cell.midY()});
    play(0.2f);
    EXPECT_FALSE(reads(burn.description));
    EXPECT_EQ(ui().getSelectionView(), BattleUI::VIEW_SKILLS) << "a long touch only looks";

    touch(ui().getSkillIcon(1));
    play(0.3f);
    shot();
    EXPECT_TRUE(find("selectAll"));
    // Going back from the choice of target must leave the skill unused; the list of used skills
    // further down holds one entry.
    touch(find("backToSkill"));
    play(0.5f);
    touch(ui().getSkillIcon(2));
    play(0.3f);
    shot();
    EXPECT_TRUE(find("strong") && find("weak"));
    touch(ui().getTargetIcon(1));
    // Waits for the hit itself, because the distance is meaningful just then: the attacker has run
    // up and not yet returned.
    ASSERT_TRUE(until([this] { return fighter(11)._totalDamaged > 0; }, 5));
    EXPECT_LT(fighter(0).getPosition3D().distance(fighter(11).getPosition3D()), 200) << "she has run up";
    play(0.15f);
    shot();
    finishTurn();
    EXPECT_EQ(battle->getResult().usedSkillIds, std::vector{burn.skillId});

    giveTurn(0);
    // The wait shown has already gone down by one when her next turn comes: a skill with a turn
    // count of 4 would read 3.
    EXPECT_TRUE(reads(format("재사용까지 %d턴", burn.turnCount - 1)));
    shot();
    touch(ui().getSkillIcon(2));
    EXPECT_EQ(ui().getSelectionView(), BattleUI::VIEW_SKILLS);
}

TEST_F(BattleStageTest, ATouchedEnemyIsAttackedAndNoLateWayBackStopsIt) {
    addWave({EMBER, BIRD}, 60);
    start({SERIN, RUKAN});
    giveTurn(0);
    touch(ui().getSkillIcon(0));
    play(0.3f);
    SceneNode* const back = find("backToSkill");
    touchModel(11);
    // The limit of one frame demands that the touch on the model starts the attack almost at once,
    // without a further choice.
    ASSERT_TRUE(until([this] { return isPerforming(); }, FRAME));
    // The button was looked up before the attack, so it can be triggered even though the skill is
    // already under way. The attack must still land.
    trigger(back);
    finishTurn();
    EXPECT_GT(fighter(11)._totalDamaged, 0);
    EXPECT_EQ(ui().getSelectionView(), BattleUI::VIEW_NONE);
}

TEST_F(BattleStageTest, AFighterThatASkillCannotReachIsMasked) {
    addWave({EMBER}, 60);
    start({NOA, RUKAN, MIR, FIN, SERIN});
    // Taking away exactly the remaining hit points brings the fighter to zero before die() is
    // called.
    fighter(2).addHp(-fighter(2)._power.hp);
    fighter(2).die();
    giveTurn(0);
    touch(ui().getSkillIcon(3));
    play(0.3f);
    shot();
    touch(ui().getTargetIcon(1));
    // This skill revives, so the living fighter 1 is no valid target and the touch selects nobody.
    // The fallen fighter 2 is accepted and stands up.
    EXPECT_FALSE(ui().getPerformTarget());
    touch(ui().getTargetIcon(2));
    EXPECT_TRUE(until([this] { return fighter(2).isAlive(); }, 5));
    play(0.2f);
    shot();
}

TEST_F(BattleStageTest, NumbersIconsAndTrailsShowWhatHappens) {
    addWave({EMBER, DRIP, BIRD, SHELL, EMBER}, 60, "bg_qst02/bg_qst02_wave01_01");
    start({SERIN, RUKAN, MIR, NOA});
    battle->_stateHold = true;
    const auto digits = [this] {
        std::string text;
        // Collects the names of the digit nodes that can be found. A damage of 7 uses node 6
        // alone, while the seven digits of 1234567 occupy all six.
        for (const char* const name : {"6", "5", "4", "3", "2", "1"})
            if (find(name)) text += name;
        return text;
    };
    fighter(10).damage(7, HitType::NORMAL, &fighter(0), battle::DamageAnimation::DEFAULT, 1);
    ASSERT_EQ(digits(), "6");
    EXPECT_FLOAT_EQ(find("6")->getPositionX(), 0) << "in the middle";
    const SceneNode* const first = find("6");
    play(1);
    EXPECT_EQ(digits(), "");
    fighter(10).damage(1234567, HitType::NORMAL, &fighter(0), battle::DamageAnimation::DEFAULT, 1);
    EXPECT_EQ(digits(), "654321");
    // The same address as before the first number vanished shows that its nodes were kept instead
    // of being built anew.
    EXPECT_EQ(find("6"), first) << "the layout is used again";
    EXPECT_GE(first->getWorldPosition().x, 0);

    const BuilderNode* const gauge = fighter(1).getGauge()->layout();
    const auto width = [gauge](const char* bar) {
        // A hidden bar counts as width 0, whatever size it still has.
        return gauge->getVariable(bar)->isVisible() ? gauge->getVariable(bar)->getContentSize().width : 0;
    };
    const float whole = width("hp");
    fighter(1).addHp(-fighter(1)._power.hpMax / 4);
    // Two wounds of a quarter each leave half the bar. The trail covers the other half as one
    // piece, is still there after 1.4 seconds and has gone 0.7 seconds later.
    fighter(1).addHp(-fighter(1)._power.hpMax / 4);
    play(1.4f);
    EXPECT_NEAR(width("hp"), whole / 2, 1);
    EXPECT_NEAR(width("hpDiff"), whole / 2, 1) << "one trail for both wounds";
    play(0.7f);
    EXPECT_EQ(width("hpDiff"), 0);

    for (const StatusType type : {StatusType::ATTACK_UP, StatusType::SHIELD, StatusType::SPEED_DOWN, StatusType::BURN})
        give(1, type, 2);
    // Returns a copy of the children, so a new call is needed to see icons that were added or
    // removed since.
    const auto icons = [gauge] { return gauge->getVariable("statusIconsD")->getChildren(); };
    ASSERT_EQ(icons().size(), 4u);
    // The fourth icon starts a second row, directly below the first.
    EXPECT_EQ(icons()[3]->getPosition(), Vec2(0, -icons()[3]->getContentSize().height));

    give(11, StatusType::STUN, 1);
    give(12, StatusType::DAMAGE, 3);
    give(13, StatusType::FREEZE, 1);
    give(14, StatusType::SLEEP, 2);
    fighter(12).damage(812, HitType::CRITICAL, &fighter(0), battle::DamageAnimation::DEFAULT, 1);
    fighter(0).damage(640, HitType::HARD, &fighter(12), battle::DamageAnimation::DEFAULT, 1);
    fighter(3).heal(250, false);
    fighter(2).showPassiveSkill("자동\n잠든 척");
    play(0.45f);
    shot();
    play(1.5f);
    shot();
    fighter(1).deleteStatusEffect(StatusType::BUF, 0);
    // Two of the four effects count as BUF and go. The first one left moves to the origin, so no
    // gap stays in the row.
    ASSERT_EQ(icons().size(), 2u);
    EXPECT_EQ(icons()[0]->getPosition(), Vec2());
}

TEST_F(BattleStageTest, ACloseUpShowsOnlyWhomItIsAboutAndIsUndone) {
    argument->cameraAnimationMode = Battle::Argument::CLOSE_UPS_ALWAYS;
    addWave({SHELL, BIRD, DRIP}, 80);
    start({SERIN, RUKAN, MIR, NOA});
    play(1);
    // Taken before the first close-up, as the values to which camera, fighters and toon shading
    // must return after a case.
    const Vec3 eye = battle->getCamera()->getWorldPosition3D(), place = fighter(2).getPosition3D();
    const float threshold = parameter::Graphics::getInstance()->toon.threshold;
    // The last number is how many fighters may be visible. Skill 1 of fighter 0 strikes all
    // enemies, so she and the three of them make 4; a skill with one target usually shows 2.
    const struct {
        int performer, skill, target, shown;
    } cases[] = {{0, 0, 2, 2}, {1, 0, 0, 2}, {2, 0, 1, 2}, {3, 0, 1, 2}, {0, 1, 1, 4}, {2, 1, 0, 2}, {2, 3, 1, 4}, {1, 3, 1, 1}};
    for (const auto& [performer, skill, target, shown] : cases) {
        SCOPED_TRACE(format("fighter %d, skill %d", performer, skill));
        perform(performer, skill, target);
        play(0.75f);
        shot();
        int visible = 0;
        for (const BattleCharacter* const each : battle->_characters) {
            if (!each->isVisible()) continue;
            ++visible;
            const Vec2 point = battle->getCamera()->project(each->getPosition3D() + Vec3(0, 80, 0));
            // A fighter who counts as visible must also be in view, measured 80 units above its
            // position.
            EXPECT_TRUE(Rect({}, stage.engine->windowSize()).contains(point)) << each->getName() << " is out of the picture";
        }
        EXPECT_EQ(visible, shown);
        finishTurn();
        EXPECT_LT(battle->getCamera()->getWorldPosition3D().distance(eye), 1);
        EXPECT_EQ(fighter(2).getPosition3D(), place);
        EXPECT_EQ(parameter::Graphics::getInstance()->toon.threshold, threshold);
    }
}

TEST_F(BattleStageTest, StagedSkillsHitAndLeaveNothingBehind) {
    addWave({SHELL, GRAUM, DRIP}, 80, "bg_spc01_02a/bg_spc01_wave03_02a");
    start({SERIN, FIN, HARAN, KYLE});
    // Counted before any skill, so that effects, weapons and bullets left in the layer show up as
    // a difference at the end.
    const size_t children = battle->get3dLayer()->getChildrenCount();
    kit::clearLog();
    for (int id = 0; id < 4; ++id) {
        // The damage total grows over the whole battle, so it is read anew before each skill.
        const int damaged = fighter(11)._totalDamaged;
        perform(id, 3, 1);
        for (int i = 0; i < 3; ++i) {
            play(0.55f);
            shot();
        }
        finishTurn();
        EXPECT_GT(fighter(11)._totalDamaged, damaged) << id;
    }
    battle->_stateHold = true;
    play(2);
    EXPECT_EQ(kit::asked("effect missing"), 0);
    EXPECT_EQ(battle->get3dLayer()->getChildrenCount(), children);
    EXPECT_EQ(battle->getBackgroundModel()->getColor(), Color3B::WHITE);

    touch(find("detailBtn"));
    settle();
    EXPECT_TRUE(reads("화산재 숨결"));
    shot();
}

TEST_F(BattleStageTest, TheRarerFunctionsOfScriptsDoWhatTheySay) {
    addWave({EMBER, DRIP}, 60);
    start({SERIN});
    // Mixes working calls with ones whose arguments match nothing, such as skill names 99 and -1,
    // an unknown mesh, an unknown bone and fighter -5. The script has to run on past them, since
    // the checks below depend on its later lines.
    const std::string script = R"(
        local SWORD = "3d/models/chara/wp012001/wp012001.c3b"
        keepAngle() offsetAngleY(90)
        bgm("sound/bgm/bgm_bt_quest_02") showSkillName(1) showSkillName(99) showSkillName(-1)
        fadeOut(0.1, 1, 0, 0)
        animate("6") animateDuration(0.2) visibleMesh("nothing", false)
        weapon(own, SWORD, Bone_LHand) weaponAnimate(own, "", Bone_LHand) weaponAnimateSpeed(own, 2, Bone_LHand) weapon(own, SWORD, 99)
        particleRotate(0, 45, 0) particle(all, "ef_bt_heal.bmb", "no such bone") particle(-5, "ef_bt_heal.bmb")
        bulletSwapPosition() bulletAnim("3d/anim/battle/ch001001_bt_idle_lp.c3b") bullet(target, SWORD, 0.5)
        bullet(FRIEND_CENTER, "ef_bt_shot_none.bmb", 0) moveTo(FRIEND_CENTER)
        wait(5))";
    // Replaces the script of the first attack before the turn begins, so choosing icon 0 runs the
    // text above.
    fighter(0).getFirstAttackSkill()->script = std::make_shared<ByteBuffer>(script.data(), script.size());
    perform(0, 0, 1);
    const auto bullets = [this] {
        std::vector<SceneNode*> found;
        // Filters the 3D layer for effect sprites, leaving out the background model, which is of
        // the same type.
        for (const auto& child : battle->get3dLayer()->getChildren())
            if (dynamic_cast<EffectSprite3D*>(child.get()) && child != battle->getBackgroundModel()) found.push_back(child);
        return found;
    };
    EXPECT_TRUE(fighter(0).getModel()->getAttachModel("_j100"));
    ASSERT_EQ(bullets().size(), 1u);
    // The swap makes the bullet fly from the enemy, who stands at negative z, to the performer.
    // Its flight takes 0.5 seconds, so after 0.6 it is near her.
    EXPECT_LT(bullets()[0]->getPosition3D().z, 0) << "it starts at the enemy";
    play(0.6f);
    EXPECT_LT(bullets()[0]->getPosition3D().distance(fighter(0).getPosition3D() + BattleBullet::DEFAULT_BULLET_OFFSET), 30);
    EXPECT_TRUE(reads(fighter(0)._skills[1]->getName()));
    // In a party of one, the centre of her side is her own place, so the move leaves her where she
    // was.
    EXPECT_EQ(fighter(0).getPosition3D(), fighter(0).getBasePosition());
    // About 4.6 seconds have passed by now and the script is still in its wait(5). The bullet must
    // therefore be removed by its own motion ending, not by the end of the skill.
    play(4);
    EXPECT_TRUE(bullets().empty()) << "gone with the end of its motion";
}

TEST(BattleBulletTest, ACurveCountsFromTheWay) {
    BattleBullet bullet;
    // The numbers are 10 to the side, 30 up and half of the way along. For a way of 100 along z
    // that is the midpoint 0, 0, 50 plus the offsets, giving 10, 30, 50.
    bullet.curve = {10, 30, 0.5f};
    EXPECT_LT(bullet.getControlPoint({}, {0, 0, 100}).distance({10, 30, 50}), 0.01f);
    EXPECT_LT(bullet.getControlPoint({}, {100, 0, 0}).distance({50, 30, -10}), 0.01f);
    // On a way straight up, "up" would coincide with the way itself, so the 30 turns towards
    // negative z instead: the midpoint 0, 50, 0 becomes 10, 50, -30.
    EXPECT_LT(bullet.getControlPoint({}, {0, 100, 0}).distance({10, 50, -30}), 0.01f);
}

TEST_F(BattleStageTest, OnAutoPlayATouchedEnemyComesFirstAndDropsRiseBeforeTheEnd) {
    argument->winAction = Battle::getCharacterHighlightWinAction(0);
    for (const auto& enemy : addWave({EMBER, BIRD, DRIP}, 12, "bg_arn01/bg_arn01_01").enemies) enemy->reward = {1, 120, 30, 1};
    // Gauges fill here, since auto play needs turns to come by themselves.
    start({RUKAN, MIR, NOA, KYLE}, true);
    trigger(find("footerAutoButton"));
    touchModel(10);
    EXPECT_EQ(battle->effects().getTargetFocus(), &fighter(10));
    play(0.3f);
    shot();
    ASSERT_TRUE(until([this] { return !fighter(10).isAlive(); }));
    // While the touched enemy lives, the attacks go to it alone, so the other two are still unhurt
    // at its death.
    EXPECT_EQ(fighter(11)._totalDamaged + fighter(12)._totalDamaged, 0);
    play(0.9f);
    EXPECT_FALSE(battle->effects().getTargetFocus());
    const std::vector<parts::BattleReward*> drops = findAll<parts::BattleReward>();
    ASSERT_EQ(drops.size(), 8u);
    shot();
    ASSERT_TRUE(until([this] { return battle->isInState(Battle::State::WIN); }, 120));
    for (int i = 0; i < 3; ++i) {
        play(1.1f);
        shot();
    }
    ASSERT_TRUE(until([this] { return isFinished; }));
    EXPECT_TRUE(findAll<parts::BattleReward>().empty());
    EXPECT_LT(battle->getCamera()->getPosition3D().z, 820) << "the camera has closed in";
}

TEST_F(BattleStageTest, TheMenuKeepsTheOrderOfAttackAndGivesUp) {
    constexpr int SLOT = 3;
    using Order = std::vector<uint8_t>;
    argument->attackTargetPrioritySlot = SLOT;
    // The 7 matches none of the three enemy places and is dropped. Button 2 then appends place 1,
    // which gives 2, 0, 1. Button 1 takes back place 0 and what was chosen after it, leaving 2,
    // and button 3 takes back the rest.
    appData().setAttackTargetPriority(SLOT, {2, 7, 0});
    addWave({EMBER, BIRD, DRIP}, 60);
    start({SERIN, RUKAN}, true);
    press("footerMenuButton");
    const float time = battle->getFight()->gameTime;
    shot();
    const std::pair<const char*, Order> steps[] = {
        {"_attackPriorityButton2", {2, 0, 1}}, {"_attackPriorityButton1", {2}}, {"_attackPriorityButton3", {}}};
    for (const auto& [button, order] : steps) {
        press(button);
        EXPECT_EQ(appData().getAttackTargetPriority(SLOT), order);
    }
    press("_battleSpeedButton2");
    press("_battleOperationButton2");
    EXPECT_TRUE(find("_firstForwardOn") && find("_autoOn"));
    // The clock is compared with its value at the opening of the menu, so the presses in between
    // must not have let the fight go on.
    EXPECT_EQ(battle->getFight()->gameTime, time) << "all stands still";
    press("_retireButton");
    answer(ButtonType::Right);
    play(0.6f);
    shot();
    ASSERT_TRUE(until([this] { return isFinished; }));
    EXPECT_EQ(battle->getResult().type, BattleResultType::LOSE);
}

TEST_F(BattleStageTest, ABossBringsItsStoryUnlessThePlayerHasTurnedItOff) {
    for (const bool isWanted : {true, false}) {
        player().enabledBossAnim(isWanted);
        // Both passes share one argument, so the wave of the first must go before another is
        // added.
        argument->waveList.clear();
        addWave({EMBER, GRAUM, EMBER}, 30, "bg_spc01_02a/bg_spc01_wave03_02a");
        argument->party.members = entries({SERIN, RUKAN}, 30);
        battle = make<Battle>();
        battle->setArgument(argument);
        // start() is not used because it would run on to the first wait for a turn, past the
        // boss's entrance that is to be looked at.
        stage.show(battle);
        play(1.9f);
        shot();
        // The party is hidden just while the entrance plays. With the player's setting off it is
        // visible at the same moment, and in both passes it is back by the first turn.
        EXPECT_EQ(fighter(0).isVisible(), !isWanted);
        ASSERT_TRUE(until([this] { return battle->isInState(Battle::State::WAIT_TURN); }));
        EXPECT_TRUE(fighter(0).isVisible());
        shot();
    }
}

TEST_F(BattleStageTest, AWavesStoryHoldsTheBattleWhileItTalks) {
    addWave({EMBER, DRIP}, 1, "missing/missing").script = "script/qst/1/qst_101_1_w01.lua";
    start({SERIN}, true);
    play(5);
    shot();
    // The gauges are filling, so within five seconds turns would have come if the story did not
    // hold them back.
    EXPECT_EQ(battle->getTurnCount(), 0);
    EXPECT_TRUE(until([this] {
        // The tap is part of the condition and is thus repeated every frame, which carries the
        // story on page by page until a turn is counted.
        stage.tap({160, 540});
        return battle->getTurnCount() > 0;
    }));
}

TEST_F(BattleStageTest, TheFirstBattleGivesASecondChance) {
    auto* const given = createArgument<BattleTutorialArgument>();
    given->finishCallback = [this] { isFinished = true; };
    battle = make<BattleTutorial>();
    battle->setArgument(given);
    stage.show(battle);
    const auto tapUntil = [this](const std::function<bool()>& condition) {
        return until(
            [&] {
                stage.tap({160, 480});
                return condition();
            },
            120);
    };
    ASSERT_TRUE(tapUntil([this] { return battle->isInState(Battle::State::WAIT_TURN); }));
    // Defeats the whole party, which would normally lose the battle. The next step expects fighter
    // 0 alive again and choosing a skill, with the finish callback not yet called.
    for (BattleCharacter* const member : battle->getMembers(battle::PLAYER_SIDE)) {
        member->addHp(-member->_power.hp);
        member->die();
    }
    ASSERT_TRUE(tapUntil([this] { return fighter(0).isAlive() && ui().getSelectionView() == BattleUI::VIEW_SKILLS; }));
    EXPECT_TRUE(fighter(0).findStatusEffect(StatusType::INVINCIBLE) && fighter(11).findStatusEffect(StatusType::BRAND));
    EXPECT_FALSE(isFinished);
}

}  // namespace talvek::scene
