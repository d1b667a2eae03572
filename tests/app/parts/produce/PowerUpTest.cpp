/*
 * Tests how a character grows during a run, both by the player's hand and automatically. The
 * fixture books a run, and the views are given its state, pressed like a player would press them
 * and compared with the run afterwards. Points and skills chosen in a view stay there until the
 * player decides and confirms. The automatic growth is tested without views, by running it many
 * times with a fixed seed and comparing the extremes with computed bounds.
 */
#include <set>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/AutoGrowth.h"
#include "app/parameter/produce/ProduceStart.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/produce/menu/ProduceSkillLevelUpPage.h"
#include "app/parts/produce/menu/ProduceStatusUpCell.h"
#include "app/parts/produce/powerup/ProduceMainCharacterEquipSkill.h"
#include "app/parts/produce/powerup/ProduceMainCharacterPowerUp.h"
#include "app/parts/produce/powerup/ProduceMainCharacterStatusUp.h"
#include "app/parts/produce/weather/PopupPointConversion.h"
#include "app/parts/produce/weather/PopupRainbowMiracle.h"
#include "app/parts/skill/SkillCell.h"
#include "app/scene/SceneBase.h"
#include "engine/base/Random.h"
#include "engine/widget/Control.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::AutoGrowth;
using parameter::PointConversion;
using parameter::TrainingRainbow;
using parameter::user::ProduceCharacter;
using Ids = std::vector<int>;

constexpr int MAIN = 100101, LEADER_SKILL = 1001010, NORMAL_SKILL = 1001011;

// On the first turn of the rainbow course.
class PowerUpTest : public ScreenTest {
protected:
    // The character is added before the booking, which looks it up among the player's own. The
    // attack is set last, to give the tests a known value that an abandoned change must leave at
    // 100.
    void SetUp() override {
        ScreenTest::SetUp();
        stage.show(_scene = make<scene::Base>());
        player().addProduceCharacter(ProduceCharacter::create(MAIN));
        parameter::bookProduceStart({3, player().findProduceCharacter(MAIN), {}, nullptr}, VariantMap());
        thisRun::mainCharacter().attack = 100;
    }

    // Adds to the skills the run possesses without equipping them. Level 0 stands for a skill that
    // is known of but not yet learned.
    static void learn(int skillId, int level) {
        thisRun::characters().possessionSkillList.push_back({rules().findSkill(skillId), level, 0});
    }
    static Ids idsOf(const std::vector<parameter::user::BattleCharacterSkill>& skills) {
        Ids ids;
        for (const auto& each : skills) ids.push_back(each.skill->skillId);
        return ids;
    }
    // In the order in which `setExperimentPoint` takes its numbers, so the two can be compared
    // directly.
    static Ids points() {
        const auto& all = thisRun::condition().experiencePoint;
        return {all.strength, all.agility, all.dexterity, all.spirit};
    }
    // Loads the view from the run. A second call discards what the view had changed and starts
    // from the run's values again.
    static void show(ProduceMainCharacterPowerUp* view) {
        view->initData();
        view->setBattleCharacter(thisRun::mainCharacter());
        view->setPossessionExp(&thisRun::condition().experiencePoint);
        view->setBattleCharacterSkillList(thisRun::characters().possessionSkillList);
        view->showStatusUp();
    }
    template <class View>
    View* add() {
        View* const view = View::create();
        view->_decideCallback = [this] { ++_decided; };
        view->_returnCallback = [this] { ++_returned; };
        _scene->addChild(view);
        return view;
    }
    // Waits 30 frames after the press so that the attack page has turned into place before its
    // plus button is used.
    SceneNode* turnToAttack() {
        auto* const statuses = find<ProduceMainCharacterStatusUp>();
        press("_attackBtn");
        stage.frames(30);
        return statuses->getAttackPlusBtn();
    }

    scene::Base* _scene = nullptr;
    int _decided = 0, _returned = 0;
};

TEST_F(PowerUpTest, BothTabsSpendFromOnePoolAndOnlyADecisionReachesTheRun) {
    // Just the price of the normal skill's second level.
    thisRun::condition().setExperimentPoint({24, 8, 8, 8});
    auto* const view = add<ProduceMainCharacterPowerUp>();
    show(view);
    press(turnToAttack());
    press("_skillTabBtn");
    press("_plusBtn");
    // Still level 1: the attack step has taken points from the shared pool, and the rest no longer
    // covers the exact price of level 2.
    EXPECT_EQ(find<ProduceSkillLevelUpPage>()->getChangedLevel(), 1);

    // Leaving asks for confirmation. Even when it is confirmed, the run keeps its attack of 100
    // and its full points, since the steps existed in the view alone.
    press("_returnButton");
    answer(ButtonType::Right);
    EXPECT_EQ(_returned, 1);
    EXPECT_EQ(thisRun::mainCharacter().attack, 100);
    EXPECT_EQ(points(), (Ids{24, 8, 8, 8}));

    // A step that is taken back frees its points for the other tab.
    show(view);
    SceneNode* const plus = turnToAttack();
    press(plus);
    // Reached through the parent of the plus button, so that it is the minus button of the attack
    // and not of another status.
    press(dynamic_cast<BuilderNode*>(plus->getParent())->getVariable("_minusBtn"));
    EXPECT_FALSE(view->isChangedExp());
    press("_skillTabBtn");
    press("_plusBtn");
    press("_decideButton");
    answer(ButtonType::Right);
    EXPECT_EQ(_decided, 1);
    EXPECT_EQ(points(), (Ids{0, 0, 0, 0}));
    // The level is kept twice, in the character's equipped skills and in the list of possessed
    // ones. Both must be raised, or the two would disagree.
    EXPECT_EQ(thisRun::mainCharacter().getSkill(1)->skillLevel, 2);
    EXPECT_EQ(thisRun::characters().possessionSkillList.front().skillLevel, 2);
}

TEST_F(PowerUpTest, EquippedSkillsAreNumberedWithoutGapsAndUnlearnedOnesDropped) {
    learn(1001012, 1);
    learn(1001013, 0);
    learn(1001014, 2);
    learn(1002012, 1);
    add<ProduceMainCharacterEquipSkill>();
    stage.frames(30);
    // After the four slots.
    const std::vector<SkillCell*> cells = findAll<SkillCell>();
    ASSERT_EQ(cells.size(), 8u);
    // The presses use up the places, and the text says that the skills are full. Pressing
    // `cells[4]` again then frees a place, which `cells[7]` takes.
    for (size_t i = 4; i < 8; ++i) press(cells[i]);
    EXPECT_TRUE(reads("스킬이 가득 차"));
    press(cells[4]);
    press(cells[7]);
    press("_decideButton");
    answer(ButtonType::Right);

    const auto& skills = thisRun::mainCharacter().skills;
    // 1002012 was learned last but stands before 1001014, because it fills the place freed in the
    // middle. 1001013 has level 0 and is missing. Slots count from 0, so the fourth skill is in
    // slot 3.
    ASSERT_EQ(idsOf(skills), (Ids{LEADER_SKILL, NORMAL_SKILL, 1002012, 1001014}));
    EXPECT_EQ(skills.back().skillSlotType, 3);
    EXPECT_EQ(skills.back().skillLevel, 2);
    EXPECT_EQ(_decided, 1);
}

TEST_F(PowerUpTest, TheWeathersCommandsAreRefusedWithTheirReason) {
    struct Case {
        int lastGauge, bridgeTurn, converter;
        const char* button;
        // Null where it is allowed.
        const char* reason;
    };
    // Both commands need the last gauge at 100; 99 is refused. The rainbow is refused at turn 10
    // but allowed at 9, even without the converter. The points need the converter, and turn 10
    // does not stop them.
    for (const Case& each : {Case{99, 0, 1, "btnRainbow", "최대가 되면\n"},
                             {99, 0, 1, "btnPoint", "최대가 되면\n"},
                             {100, 10, 1, "btnRainbow", "이미 클리어"},
                             {100, 0, 0, "btnPoint", "해방됩니다"},
                             {100, 9, 0, "btnRainbow", nullptr},
                             {100, 10, 1, "btnPoint", nullptr}}) {
        auto rainbow = std::make_unique<TrainingRainbow>();
        rainbow->power = {0, 100, 100, 100, each.lastGauge, 0};
        rainbow->turn = each.bridgeTurn;
        rainbow->releasePointConverter = TrainingRainbow::Switch(each.converter);
        thisRun::training().setRainbow(std::move(rainbow));
        // A fresh scene for each case, so that `press` cannot find the button of the previous
        // popup.
        stage.show(make<scene::Base>());
        bool isAllowed = false;
        auto* const popup = make<PopupRainbowMiracle>();
        // One flag serves both callbacks, since each case presses a single button.
        popup->_bridgeCallback = popup->_pointCallback = [&] { isAllowed = true; };
        popup->open();
        press(each.button);
        EXPECT_EQ(isAllowed, !each.reason) << each.button;
        // The reason is streamed only when the check fails, which cannot happen with a null
        // reason.
        EXPECT_TRUE(!each.reason || reads(each.reason)) << each.reason;
    }
}

TEST_F(PowerUpTest, AConversionRoundsUpAndListsOnlyKindsWithPoints) {
    thisRun::condition().setExperimentPoint({0, 7, 0, 0});
    // Agility is the one kind with points, so one entry is found. Its 7 points bring 4, as a half
    // rounded up from 3.5 would. With 1 instead of 3 as the first argument there is nothing to
    // convert.
    const auto conversions = PointConversion::findAll(3, thisRun::condition().experiencePoint);
    ASSERT_EQ(conversions.size(), 1u);
    make<PopupPointConversion>(conversions)->open();
    settle();
    EXPECT_TRUE(reads("+4"));
    EXPECT_TRUE(reads("-7"));
    // Guards against a plus sign being put before an amount that is already negative.
    EXPECT_FALSE(reads("+-7"));
    EXPECT_TRUE(PointConversion::findAll(1, thisRun::condition().experiencePoint).empty());
}

TEST_F(PowerUpTest, AnAutomaticRunGrowsByItsParty) {
    struct Case {
        Ids party;
        // Of the HP and the speed, before luck.
        double hp, speed, flatSpeed;
    };
    // Of one rarity and the levels 10, 11, 12 and 13, whose average counts as 11. Two masters count as one.
    const Case cases[] = {{{}, 2300 * 1.0125 * 0.7, 17 * 1.00625 * 0.7, 0},
                          {{100501, 102801, 201001, 201101},
                           2300 * 1.0125 * (1 + 11 / 120.) * 1.1 * 1.05 * 0.95,
                           17 * 1.00625 * (1 + 11 / 240.) * 1.05 * 0.95,
                           7}};
    const auto main = ProduceCharacter::create(MAIN);
    for (const Case& each : cases) {
        // `members` owns the characters and `party` points at them. The pointers survive the
        // growth of the vector, because it moves the owners and not the characters.
        std::vector<std::unique_ptr<ProduceCharacter>> members;
        AutoGrowth::Party party;
        for (const int id : each.party) {
            ProduceCharacter& member = *members.emplace_back(ProduceCharacter::create(id));
            // The party's size before the insertion is 0 to 3, which gives the levels 10 to 13.
            member.level = 10 + int(party.size());
            member.rarityType = 2;
            party.push_back(&member);
        }
        std::set<float> hps, speeds;
        std::set<size_t> skillCounts;
        // Seeded anew for each case, so the 300 runs and their extremes are the same every time.
        randomGenerator().seed(1);
        for (int run = 0; run < 300; ++run) {
            AutoGrowth growth({}, *main, party);
            growth.calcMainCharacterStatus();
            growth.setMainCharacterSkill();
            hps.insert(growth.fighter.hp);
            speeds.insert(growth.fighter.speed);
            const Ids skills = idsOf(growth.fighter.skills);
            skillCounts.insert(skills.size());
            // No skill may be drawn twice, and the last slot number must be one less than the
            // count.
            ASSERT_EQ(std::set<int>(skills.begin(), skills.end()).size(), skills.size());
            ASSERT_EQ(growth.fighter.skills.back().skillSlotType, int(skills.size()) - 1);
        }
        // Luck leaves 85 to 100% of the HP: alone, 2300 * 1.0125 * 0.7 is about 1630, so the runs
        // span about 1386 to 1630. The speed keeps 80 to 90%, and the party's flat 7 is added
        // after luck: about 17.85 becomes 21.3 to 23.1.
        EXPECT_NEAR(*hps.begin(), each.hp * 0.85, each.hp * 0.003);
        EXPECT_NEAR(*hps.rbegin(), each.hp, each.hp * 0.003);
        EXPECT_NEAR(*speeds.begin(), each.speed * 0.8 + each.flatSpeed, 0.05);
        EXPECT_NEAR(*speeds.rbegin(), each.speed * 0.9 + each.flatSpeed, 0.05);
        EXPECT_EQ(skillCounts, party.empty() ? (std::set<size_t>{3, 4}) : std::set<size_t>{5});
    }
}

TEST_F(PowerUpTest, AnAutomaticRunIsPricedStepByStepAcrossRanks) {
    AutoGrowth growth({}, *thisRun::characters().mainProduceCharacter, {});
    growth.fighter.hp = 1400;
    // Two steps of 60 at 4 points up to 1520, then two at 5.
    growth.setMainCharacterStatus(master::BattleStatusType::HP, 1600);
    EXPECT_EQ(growth.totalExperience, 18);
    growth.setMainCharacterStatus(master::BattleStatusType::HP, 1600);
    EXPECT_EQ(growth.totalExperience, 18);
}

}  // namespace

}  // namespace talvek::parts
