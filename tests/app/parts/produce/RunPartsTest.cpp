/*
 * Tests the parts that a run shows: reward messages, raising statuses and skills, choosing a
 * master, cut-ins and the rainbow gauge. The fixture books a run with a main character and a deck
 * and readies its first turn, since the tests take characters, skills and logs from `thisRun`. A
 * part is added to the scene, given its data and started; its callback then sets a local flag.
 * `comesTrue` runs frames until that flag is set, so animations play through without real time.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceStart.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"
#include "app/parts/produce/menu/ProduceSkillLevelUpPage.h"
#include "app/parts/produce/menu/ProduceStatusUpCell.h"
#include "app/parts/produce/reward/CharaAttension.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "app/parts/produce/training/ProduceSpecialTrainingPopup.h"
#include "app/parts/produce/training/SpecialTugAnimation.h"
#include "app/scene/SceneBase.h"
#include "engine/text/Label.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::ExperimentPoint;

// On the first turn of a run.
class RunPartsTest : public ScreenTest {
protected:
    void SetUp() override {
        ScreenTest::SetUp();
        stage.show(_scene = make<scene::Base>());
        parameter::ProduceParty party{1, nullptr, {}, nullptr};
        // The characters must belong to the player first, because the party below is put together
        // from what `findProduceCharacter` returns.
        for (const int id : {100101, 102501, 102801}) player().addProduceCharacter(parameter::user::ProduceCharacter::create(id));
        party.mainCharacter = player().findProduceCharacter(100101);
        // The second place of the deck stays empty, so every test here also runs with a gap in the
        // party.
        party.deck = {player().findProduceCharacter(102501), nullptr, player().findProduceCharacter(102801)};
        parameter::bookProduceStart(party, VariantMap());
        // The turn can be readied only once the run has been booked, as it works on that run.
        thisRun::whole().readyTurn();
    }

    template <class Part>
    Part* add() {
        Part* const part = make<Part>();
        _scene->addChild(part);
        return part;
    }
    // Takes the flag by reference, so that a callback's change is seen between two frames. After
    // 3000 frames it gives up and returns false, which turns an animation that hangs into a failed
    // test.
    bool comesTrue(const bool& flag) {
        for (int frame = 0; frame < 3000 && !flag; ++frame) stage.frames(1);
        return flag;
    }

    scene::Base* _scene = nullptr;
};

TEST_F(RunPartsTest, EveryKindOfRewardIsToldInOrderAndLoggedWithoutATap) {
    auto* const rewards = add<ProduceRewardAnimation>();
    bool isFinished = false;
    rewards->_finishedCallback = [&] { isFinished = true; };
    // Automatic mode carries the messages on without a tap, and `_pushLog` writes them to the
    // run's log, where the test reads them.
    rewards->_autoMode = rewards->_pushLog = true;
    const auto* const main = thisRun::characters().getMainCharacterParam();
    const auto* const skill = main->findLeaderSkill();
    // Two zeros, a loss and a gain: the zeros leave no line in the log, -3 is told as 3 lost and 4
    // as 4 gained.
    const ExperimentPoint points{0, 0, -3, 4};
    rewards->setMainCharacter(main);
    rewards->setLevelupTrainingText(2);
    rewards->setBecomedMastarCharacter(main);
    rewards->setGetDiscountSkillData(rules().findSkillDiscount(master::SkillRarityType::NORMAL, main->element));
    rewards->setGetSkillData(skill);
    // More than there are pictures for.
    rewards->addEvaluationCharacterData(
        ProduceRewardAnimation::Evaluations(9, {thisRun::characters().getEventCharacters().front(), 5}));
    rewards->setCancelFightingSpiritAnimatinFlag();
    rewards->setExperiencePointData(&points);
    rewards->setFitnessData(-7);
    std::list<std::string>& log = thisRun::base()._logList;
    log.clear();
    rewards->startAnimation();
    ASSERT_TRUE(comesTrue(isFinished));

    // This is the order of telling, not of the setters above: the fitness is set last and told
    // first. The loss is worded with its amount, 7, without the sign.
    std::vector<std::string> expected = {"스태미나가 7 내려갔다", "3 잃었다", "4 획득했다", "끊어졌다", "원래대로", "상태가"};
    expected.insert(expected.end(), 9, "인연이 5");
    expected.insert(expected.end(),
                    {"익혔다", "스킬 장착", "손에 넣었다", "할인됩니다", "스승이 됐다", "스승 커맨드", "특훈 Lv."});
    // A hard check, because the loop below walks the log with an iterator that has no end check of
    // its own.
    ASSERT_EQ(log.size(), expected.size());
    auto line = log.begin();
    for (const std::string& words : expected) EXPECT_NE((line++)->find(words), std::string::npos) << words;

    // Once more, and what was explained is not explained again.
    isFinished = false;
    // The skill alone is set this time. One line in the log shows that its explanation is left out
    // and that nothing from the first round is told again.
    log.clear();
    rewards->setGetSkillData(skill);
    rewards->startAnimation();
    ASSERT_TRUE(comesTrue(isFinished));
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(RunPartsTest, AllStepsOfAStatusAreRefundedExactly) {
    auto* const cell = add<ProduceStatusUpCell>();
    // Four kinds of points at 200 each make the 800 that the sums below are compared with. The
    // pointer is shared with the cell, so what the cell spends is seen here.
    const auto points = std::make_shared<ExperimentPoint>(ExperimentPoint{200, 200, 200, 200});
    int rankChanges = 0;
    cell->_rankChangedCallback = [&](ProduceStatusUpCell*) { ++rankChanges; };
    cell->setBattleStatus(
        rules().findCharacterStatusUpPtrListByBattleStatusType(master::BattleStatusType::ATTACK).front()->battleStatus,
        thisRun::characters().mainProduceCharacter->produceMainCharacter->growthId);
    cell->setPossessionExp(points);
    // A start value with a fraction: going all the way up and down again must give back exactly
    // this float, so rounding must not pile up over the steps.
    cell->setCurrentStatus(100.1f);
    while (cell->upStatus()) continue;
    EXPECT_GT(rankChanges, 0);
    // Without this check the refund would prove nothing, since a cell that took no points would
    // also end at 800.
    EXPECT_LT(parameter::sumOf(*points), 800);
    while (cell->downStatus()) continue;
    EXPECT_EQ(cell->getChangedStatus(), 100.1f);
    EXPECT_EQ(parameter::sumOf(*points), 800);
}

TEST_F(RunPartsTest, ADiscountedSkillAtItsTopHasNoNextLevel) {
    auto& skill = thisRun::mainCharacter().skills.back();
    const int discountId = rules().findSkillDiscountBySkill(skill.skill)->discountId;
    // Raises the skill as far as it goes on a new page with fresh points, checks that no further
    // step is offered, and returns the points left over. The level of `skill` itself is changed by
    // this, so a caller who wants a second run from the start must set it back.
    const auto raise = [&](const std::vector<const master::SkillDiscountDetail*>& discounts) {
        auto* const page = add<ProduceSkillLevelUpPage>();
        const auto points = std::make_shared<ExperimentPoint>(ExperimentPoint{999, 999, 999, 999});
        page->setBattleCharacterSkill(&skill, true);
        page->setPossessionExp(points);
        page->setSkillDiscountList(discounts);
        while (page->upLevel()) continue;
        EXPECT_FALSE(page->layout()->getVariableAs<Control*>("_plusBtn")->isEnabled());
        EXPECT_EQ(page->layout()->getVariableAs<Label*>("_strLabel")->getString(), "-");
        return parameter::sumOf(*points);
    };
    const int level = skill.skillLevel;
    const int leftAtFullPrice = raise({});
    skill.skillLevel = level;
    EXPECT_GT(raise({rules().findSkillDiscountDetail(discountId, 3)}), leftAtFullPrice);
    // The level is not set back before this call. The skill is already at its top, so nothing is
    // spent and all 4 * 999 = 3996 points remain.
    EXPECT_EQ(raise({rules().findSkillDiscountDetail(discountId, 3)}), 4 * 999);
}

TEST_F(RunPartsTest, AMasterOnTheSecondPageCanBeChosen) {
    // All four hold the same character and differ only by address, so the checks compare pointers.
    // The vector keeps its size while the popup holds pointers into it.
    std::vector<parameter::user::Master> masters(4, {thisRun::characters().mainProduceCharacter, 0});
    auto* const popup = ProduceSpecialTrainingPopup::create();
    popup->setCharacterList({&masters[0], &masters[1], &masters[2], &masters[3]});
    popup->open();
    EXPECT_EQ(popup->getFocusCharacter(), &masters[0]);
    press("right");
    // The last evaluation found after the page has turned belongs to the fourth master.
    press(findAll<ProduceCharacterEvaluation>().back());
    EXPECT_EQ(popup->getFocusCharacter(), &masters[3]);
}

TEST_F(RunPartsTest, CutInsEndByThemselves) {
    const auto* const main = thisRun::characters().mainProduceCharacter;
    for (int number = 1; number <= 6; ++number) {
        bool isDraftOver = false, isTagOver = false;
        auto* const draft = add<CharaAttension>();
        draft->loadCCB(number);
        draft->setCharacterId(main->master->characterId);
        draft->_finishedCallback = [&] { isDraftOver = true; };
        auto* const tag = add<SpecialTugAnimation>();
        tag->setMainCharacter(main);
        // The list grows with the number but stops at five, so number 6 runs with five characters.
        tag->setEventCharacterList(std::vector(size_t(std::min(number, 5)), main));
        tag->runAnimation([&] { isTagOver = true; });
        // Both animations run on the same frames. The second wait starts after the first has
        // ended, with up to 3000 frames of its own.
        ASSERT_TRUE(comesTrue(isDraftOver) && comesTrue(isTagOver)) << number;
    }
}

TEST_F(RunPartsTest, DropsRiseWhenTheirEffectArrives) {
    // The rainbow has to exist before its weather and power can be set, and the gauge is created
    // from it afterwards.
    thisRun::training().setRainbow(std::make_unique<parameter::TrainingRainbow>());
    thisRun::rainbow()->weather = parameter::TrainingRainbow::RAINBOW;
    thisRun::rainbow()->power.back() = 290;
    auto* const gauge = ProduceRainbow::createGaugeWithInfo();
    _scene->addChild(gauge);
    bool hasRisen = false;
    gauge->_upFinishedCallback = [&] { hasRisen = true; };
    gauge->runUpAnimation({0, 0, 0, 0, 0, 11}, false);
    settle();
    // The rise of 11 has been announced but is not yet counted. It is added when the effect sent
    // off below has arrived, which gives 290 + 11 = 301.
    EXPECT_TRUE(reads("290방울"));
    gauge->addUpgradeEffect({100, 100}, thisRun::characters().getMainCharacterParam()->element);
    ASSERT_TRUE(comesTrue(hasRisen));
    EXPECT_TRUE(reads("301방울"));
    EXPECT_TRUE(find("icon2"));
}

}  // namespace

}  // namespace talvek::parts
