#include "app/parameter/produce/Produce.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "app/parameter/Stores.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceBooking.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ProduceRecord.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/cc/json/Json.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parameter/produce/RunPlayer.h"

using namespace talvek;
using namespace talvek::parameter;
using master::ProduceBattleType;
using user::SavePhase;

namespace {

using Points = std::array<int, 4>;
using Power = TrainingRainbow::Power;
Points all(const master::ExperimentPoint& points) { return {points.strength, points.agility, points.dexterity, points.spirit}; }

// A tree as lines, so that a difference can be read.
void describe(const VariantValue& value, const std::string& path, std::string& lines) {
    for (const auto& [key, child] : value.asMap()) describe(child, path + "." + key, lines);
    for (size_t i = 0; i < value.asVector().size(); ++i) describe(value.asVector()[i], path + "." + std::to_string(i), lines);
    if (value.kind() < VariantValue::Vector && path != ".baseDataMap.startDatetime")
        lines += path + "=" + value.asString() + "\n";
}

class ProduceRules : public testing::Test {
protected:
    void SetUp() override {
        user::Data::destroyInstance();
        master::Data::destroyInstance();
        sampleRules();
        RunPlayer::ownEverybody();
        FileUtils::setSearchPaths({"assets"});
        localsave::setPassword("save");
        randomGenerator().seed(1);
    }
    void TearDown() override {
        run.deleteFromSaveData();
        ProduceLocalSave::clearLocalSaveDeckFile();
        FileUtils::setSearchPaths(searchPaths);
        user::Data::destroyInstance();
    }

    // Nobody has a bonus unless a test gives one.
    void start(int produceId, std::vector<int> deck = {}, int mainId = 100101) {
        run.clear();
        characters().setMainCharacterBase(player().findProduceCharacter(mainId));
        characters().mainCharacterBonusList.clear();
        for (const int id : deck) {
            player().findProduceCharacter(id)->level = player().findProduceCharacter(id)->awakenCount = 0;
            characters().addCompanion(player().findProduceCharacter(id));
        }
        run.produceStartSetup(produceId, 1);
        script()._shinraScriptTurn = 0;
    }
    void goTo(int turn) {
        while (progress().turn < turn) run.progressTurn();
    }
    void giveBonus(master::LogicType type, float value) {
        master::CharacterBonus& bonus = bonuses.emplace_back();
        bonus.characterBonusLogicType = int(type);
        bonus.effectValue = value;
        characters().mainCharacterBonusList.push_back(&bonus);
    }
    // The menu at its first level with just these trainees.
    user::Menu& menuWith(int trainingId, const std::vector<int>& traineeIds) {
        training().initMenuList(true, &progress(), condition().fitness);
        user::Menu& menu = *training().findMenu(trainingId);
        for (const int id : traineeIds) menu.trainees.push_back(member(id));
        training().correctTrainingEffect(menu, &condition(), &characters());
        return menu;
    }
    // The shared generator is set so that its next draw from 1 to 100 is this.
    static void nextPercent(int wanted) {
        for (unsigned seed = 0;; ++seed) {
            std::mt19937 trial(seed);
            if (randomInt(1, 100, trial) == wanted) return randomGenerator().seed(seed);
        }
    }

    static VariantValue record() { return localsave::Produce().serialize(); }
    static std::string state() {
        std::string lines;
        describe(record(), "", lines);
        return lines;
    }
    bool restore(VariantValue saved) {
        run.clear();
        return localsave::Produce().deserialize(std::move(saved));
    }

    user::AcquaintanceCharacter* member(int id) { return characters().findCharacterByCharacterIdUnConst(id); }
    ProduceCharacter& characters() { return *run.getProduceCharacterData(); }
    ProduceCondition& condition() { return *run.getProduceConditionData(); }
    ProduceProgress& progress() { return *run.getProduceProgressData(); }
    ProduceTraining& training() { return *run.getProduceTrainingData(); }
    user::ProduceTournament& tournament() { return *run.getProduceTournamentData(); }
    user::ProduceScript& script() { return *run.getProduceScript(); }

    Produce& run = *Produce::getInstance();
    std::list<master::CharacterBonus> bonuses;
    const std::vector<std::string> searchPaths = FileUtils::searchPaths();
};

TEST_F(ProduceRules, ConditionStaysInItsRangesAndTellsTheChange) {
    ProduceCondition body;
    body.fitness = 97.5f;
    EXPECT_EQ(body.addCurrentFitness(5), 3);
    body.fitness = 40;
    EXPECT_EQ(body.addCurrentFitness(-150), -40);
    EXPECT_EQ(body.addCondition(-3), -2);
    body.experiencePoint.strength = 995;
    EXPECT_EQ(all(body.addExperimentPoint({10, 7, -5, 0})), (Points{4, 7, 0, 0}));
    body.endSection(1);
    EXPECT_EQ(body.getSectionScore(1), 11);
    EXPECT_EQ(body.getSectionScore(5), 0);

    body.setFightingSpiritTrigger(true);
    ASSERT_TRUE(body.pullFightingSpiritTrigger());
    EXPECT_EQ(body.condition, 0);
    for (const auto& [draw, lasts] : {std::pair(100, true), {80, true}, {61, false}, {40, true}, {21, false}, {1, false}}) {
        nextPercent(draw);
        EXPECT_EQ(body.executeFightingSpiritContinuationLottery(), lasts) << draw;
    }
}

TEST_F(ProduceRules, TheCalendarBringsStormNewcomersAndTheFinalArea) {
    start(1, {100501});
    const auto count = [this] { return characters()._memberCharacterList.size(); };
    EXPECT_EQ(count(), 24u);
    ASSERT_TRUE(member(100401));
    EXPECT_FALSE(member(100401)->canBattle());
    for (int turn = 1; turn <= 33; ++turn) {
        goTo(turn);
        const bool isStorm = turn >= 18 && turn <= 20;
        EXPECT_EQ(count(), 24u + isStorm + (turn >= 25 ? 4 : 0)) << turn;
        EXPECT_EQ(member(100401) != nullptr, turn < 30);
        EXPECT_EQ(progress().getBgmPath(), std::string("sound/bgm/bgm_produce_0") + (isStorm ? "4" : turn >= 30 ? "3" : "2"));
        run.readyAction();
        int visits = 0, storms = 0;
        for (const user::Menu& menu : training().menus) {
            visits += int(std::count(menu.trainees.begin(), menu.trainees.end(), member(201201)));
            storms += menu.stormFlag && menu.isRecommended;
            EXPECT_EQ(menu.training->trainingLevel, menu.stormFlag ? 4 : isStorm ? 2 : 1);
            EXPECT_LE(menu.trainees.size(), 5u);
        }
        EXPECT_EQ(visits, isStorm) << turn;
        EXPECT_EQ(storms, isStorm) << turn;
    }
    EXPECT_TRUE(member(100501));
    EXPECT_FALSE(progress().isSectionLastTurn());
}

TEST_F(ProduceRules, ATrainingIsWorthWhatConditionBonusesAndCompanyMakeIt) {
    for (const auto& [type, fitness, percentage] :
         {std::tuple(2, 59.5f, 1), {2, 40, 40}, {2, 0, 99}, {3, 61, 3}, {3, 62, 0}, {1, 0, 0}})
        EXPECT_EQ(ProduceTraining::calculateInjuryPercentage(InjuryCalcType(type), fitness), percentage);

    start(1, {100201, 100301, 201001});
    goTo(1);
    // 8, 4, 4 for 12 fitness. Two teammates make 1.06; the master doesn't count.
    condition().condition = 0;
    condition().fightingSpiritFlag = true;
    condition().fitness = 50;
    giveBonus(master::LogicType::STRENGTH, 5);
    giveBonus(master::LogicType::SPIRIT, 50);
    giveBonus(master::LogicType::CONDITION_EFFECT, 100);
    giveBonus(master::LogicType::TRAINING_EFFECT, 50);
    giveBonus(master::LogicType::STAMINA_COST_DOWN, 20);
    giveBonus(master::LogicType::INJURY_RATE_DOWN, 2.5f);
    const user::Menu& menu = menuWith(1, {100201, 100301, 201001});
    // (8 + 2) and 4, each by 1.25 * 1.2 * 1.06 * 1.5 = 2.385; 12 * 0.7 = 8, less a fifth.
    EXPECT_EQ(all(menu.experience), (Points{23, 9, 9, 0}));
    EXPECT_EQ(menu.staminaCost, 6);
    EXPECT_EQ(menu.injuryPercentage, 17);
    EXPECT_EQ(menuWith(6, {}).staminaCost, 5);

    // The worst condition is -0.2; ten times that would be less than nothing.
    start(1);
    condition().condition = 4;
    giveBonus(master::LogicType::CONDITION_EFFECT, 900);
    EXPECT_EQ(menuWith(2, {}).experience.strength, 4);
}

TEST_F(ProduceRules, TrainingRaisesLevelsAndBondsAndItsStoriesComeInOrder) {
    start(1, {100201});
    goTo(1);
    member(100201)->evaluation = 80;
    for (int use = 1; use <= 3; ++use) {
        condition().fitness = 100;
        member(100201)->setTrickFlag(use == 3);
        const user::TrainingResult& result = run.chooseTraining(menuWith(3, {100201}));
        EXPECT_EQ(result.cutInList.size(), use == 3 ? 1u : 0u);
        EXPECT_EQ(condition().fitness, 84);
    }
    EXPECT_EQ(member(100201)->evaluation, 95);
    EXPECT_EQ(training().findMenu(3)->level, 2);
    EXPECT_EQ(training().findMenu(3)->count, 0);
    // None of them is played, as if the files were missing.
    std::vector<int> kinds;
    while (script().applyAfterTrainingScript() && kinds.size() < 9) {
        kinds.push_back(script().getScriptData() ? script().getScriptData()->script->partType : 0);
        script().finishScript(false);
    }
    EXPECT_EQ(kinds, (std::vector<int>{0, master::ProduceScript::SPECIAL_TAG, master::ProduceScript::TRICK}));

    nextPercent(30);
    EXPECT_EQ(all(training().setInjureDetail(training().findMenu(2)->training, &condition()).experience),
              (Points{-30, 0, 0, -30}));
    nextPercent(31);
    EXPECT_EQ(all(training().setInjureDetail(training().findMenu(3)->training, &condition()).experience),
              (Points{0, -10, 0, -10}));
}

TEST_F(ProduceRules, TheLimitGaugeRisesHalvesAndBursts) {
    start(2);
    goTo(2);
    EXPECT_FALSE(training().limitTrainingCondition);
    goTo(3);
    LimitTrainingCondition& gauge = *training().limitTrainingCondition;
    const user::Menu& menu = menuWith(2, {});
    gauge.valueMap[&menu] = 51;
    run.chooseTraining(menu);
    EXPECT_EQ(gauge.value, 51);
    training().setActiveLimitTrainingFlag(true);
    EXPECT_EQ(all(*menu.limitBonusExperience), (Points{4, 4, 4, 4}));
    training().updateLimitTrainingCondition(nullptr);
    EXPECT_EQ(gauge.value, 26);

    training().addLimitConditionValue(500);
    condition().fitness = 0;
    EXPECT_EQ(all(run.chooseTraining(menuWith(2, {})).experience), (Points{24, 8, 8, 8}));
    EXPECT_EQ(gauge.lastChangedValue, -100);
    EXPECT_EQ(gauge.lastUpdate, LimitTrainingCondition::BURST);
}

TEST_F(ProduceRules, WeatherGaugesShareTheirOverflowAndTheRainbowCallsItsMatches) {
    start(3);
    goTo(1);
    training().setRainbow(std::make_unique<TrainingRainbow>());
    TrainingRainbow& rainbow = *training().rainbow;
    rainbow.power = {0, 95, 20, 0, 0, 0};
    Power add{0, 10, 0, 0, 0, 0};
    rainbow.shareOverflow(add);
    EXPECT_EQ(add, (Power{0, 5, 1, 1, 1, 0}));
    rainbow.addPower(add, " 조금 ", rainbow.getWeatherCandidate(add));
    EXPECT_EQ(rainbow.weather, TrainingRainbow::SUNNY);
    EXPECT_EQ(rainbow.powerChangedComment, "<green:전체의 날씨 게이지가 조금 올라갔다.>");
    EXPECT_TRUE(rainbow.getWeatherCandidate({0, 0, 80, 0, 0, 0}).empty());

    rainbow.applyEvent();
    rainbow.power[TrainingRainbow::RAINBOW] = 990;
    rainbow.addPower({0, 9, 9, 9, 9, 20}, "", {});
    EXPECT_EQ(rainbow.power, (Power{0, 0, 0, 0, 0, 999}));
    // Rain adds 5 to the turn's 5, thunder a fifth, rounded up.
    condition().fitness = 50;
    run.progressTurn();
    EXPECT_EQ(condition().fitness, 60);
    rainbow.applyEvent();
    rainbow.suspendEvent = false;
    master::ProduceScriptConfig reward;
    reward.strength = 7;
    ProduceCalculator::applyBonusToReward({100101}, reward, &characters());
    EXPECT_EQ(reward.strength, 9);

    rainbow.advanceTurn = true;
    for (const auto& [place, round] : {std::pair(3, 1), {4, 0}, {6, 2}, {9, 3}}) {
        rainbow.turn = place;
        EXPECT_EQ(tournament().checkMatch() ? int(tournament().getNextMatchBattleType()) : 0, round);
    }
    // No chance is listed for so many elements; at the bridge's end it fades without a story.
    rainbow.lastElementCount = 9;
    rainbow.passTurn();
    EXPECT_EQ(rainbow.weather, TrainingRainbow::CLOUDY);
    EXPECT_FALSE(rainbow.suspendEvent);
}

TEST_F(ProduceRules, AMatchOfTheCalendarLeavesTheOneOnTheBridgeWaiting) {
    start(3);
    goTo(24);
    training().setRainbow(std::make_unique<TrainingRainbow>());
    TrainingRainbow& rainbow = *training().rainbow;
    rainbow.turn = TrainingRainbow::LAST_BRIDGE_TURN;
    for (const auto& [round, place] : {std::pair(ProduceBattleType::FOURTH_ROUND, 9), {ProduceBattleType::THIRD_ROUND, 10}}) {
        rainbow.applyEvent();
        rainbow.advanceTurn = true;
        ASSERT_TRUE(tournament().checkMatch());
        EXPECT_EQ(tournament().getNextMatchBattleType(), round);
        run.progressTurn();
        EXPECT_EQ(rainbow.turn, place);
    }
}

TEST_F(ProduceRules, TheWeathersEndEndsTheRainbowWithoutAStory) {
    start(3);
    goTo(ProduceProgress::FINAL_AREA_TURN);
    training().setRainbow(std::make_unique<TrainingRainbow>());
    training().rainbow->applyEvent();
    // What is left of the drops is paid on the same occasion.
    training().rainbow->suspendEvent = true;
    training().rainbow->finish();
    EXPECT_FALSE(training().isUnderRainbow());
    EXPECT_FALSE(training().rainbow->suspendEvent);
    // Also if they are paid after it.
    training().rainbow->suspendEvent = true;
    run.readyTurn();
    EXPECT_EQ(script().getInterruptScriptPath(), "");
}

TEST_F(ProduceRules, ARewardTellsWhatItReallyGave) {
    start(1, {100301}, 100201);
    const master::Data& tables = sampleRules();
    condition().fitness = 95;
    characters().getJudge()->evaluation = 130;
    master::ProduceScriptConfig plain;
    plain.strength = 12.9f;
    plain.stamina = 10;
    plain.characterEvaluations = {{2015, 30}, {1003, 7}, {1007, 7}};
    plain.attackSkill = {tables.findSkill(1001012), 1};
    plain.defenseSkill = {tables.findSkill(1001013), 2};
    plain.skillDiscount = {tables.findSkillDiscount(12), 1};
    master::ProduceScriptConfig given = plain;
    run.applyReward(given, true);
    EXPECT_EQ(given.strength, 12);
    EXPECT_EQ(given.stamina, 5);
    EXPECT_EQ(given.characterEvaluations, (std::vector<std::pair<int, int>>{{201501, 10}, {100301, 7}}));
    EXPECT_EQ(characters().possessionSkillList.back().skill->skillId, 1001013);

    plain.skillDiscount.level = 50;
    run.applyReward(given = plain, true);
    EXPECT_FALSE(given.defenseSkill.skill);
    EXPECT_TRUE(characters().isSkillDiscountMaxLevel(master::Element::Type::RED, master::SkillRarityType::SPECIAL));
    run.applyReward(given = plain, true);
    EXPECT_FALSE(given.skillDiscount.discount);
    EXPECT_EQ(characters().possessionSkillList.size(), 2u);
}

TEST_F(ProduceRules, MatchesPayByTheFallenAndPartiesFollowTheirRows) {
    start(1);
    master::ProduceEnemyConfig config;
    config.totalEnemyCount = 5;
    config.baseExperiencePoint = config.baseScoutEvaluation = 100;
    config.minExperiencePoint = 6;
    config.minScoutEvaluation = 3;
    using Type = BattleResultType;
    for (const auto& [type, fallen, survivors, exp, scout] :
         {std::tuple(Type::WIN, 2, 0, 70, 70), {Type::LOSE, 4, 3, 18, 3}, {Type::LOSE, 4, 5, 6, 3}, {Type::DRAW, 4, 0, 0, 0}}) {
        const LastBattleResult result{type, fallen, survivors, {100101}};
        EXPECT_EQ(tournament().getMatchExp(&result, &config), exp);
        EXPECT_EQ(tournament().getScoutPoint(&result, &config), scout);
    }
    // Ranks 7 and 11 are of the first and the second grade.
    for (const auto& [average, grade] : {std::pair(0.f, 1), {9.f, 1}, {9.5f, 2}, {500.f, 9}})
        EXPECT_EQ(int(tournament().getRankIdFromAverage(average)), grade);

    // Five, of which one is a mob and one the leader; an excluded supporter takes no place.
    const auto* leader =
        sampleRules().findProduceEnemyLeaderCharacterByKey(1, ProduceBattleType::FINAL, 1, DifficultyType::HARD, 103902);
    const std::vector<int> exclusive{1007};
    auto [ids, mobs] = tournament().createEnemyBattleCharacterIdList(&exclusive, leader);
    ids.pop_back();
    EXPECT_EQ(ids, (std::vector<int>{103902, 102801, 100101, 100301}));
    EXPECT_EQ(mobs, 1);

    // From 10 to 120 make 40 levels.
    user::AcquaintanceCharacter* const mob = member(100401);
    mob->evaluation = 65;
    characters().partyAverageLevel = 30;
    EXPECT_EQ(characters().getLevel(mob, ProduceBattleType::FIRST_ROUND), 6);
    EXPECT_EQ(characters().getLevel(mob, ProduceBattleType::FINAL), 20);
    mob->evaluation = 0;
    EXPECT_EQ(characters().getLevel(mob, ProduceBattleType::FINAL), 1);
}

TEST_F(ProduceRules, StoriesOfTheTurnGoFirstThenMeetingsThenTheDraw) {
    start(1, {100201});
    goTo(1);
    script()._shinraScriptTurn = 1;
    script().applyMustEvent(true);
    EXPECT_EQ(script().getScriptData()->script->scriptId, 400101001);
    EXPECT_EQ(script()._shinraScriptTurn, 2);
    script()._shinraScriptTurn = 0;

    goTo(5);
    const bool isMorning = member(100201)->getCharacterParam()->isAM();
    script().applyMustEvent(isMorning);
    ASSERT_EQ(script().getScriptData()->script->partType, master::ProduceScript::SECTION);
    script().finishScript(true);
    enum { NONE, COURSE, CHARACTER };
    for (const auto& [draw, band] : {std::pair(50, CHARACTER), {51, COURSE}, {80, COURSE}, {81, NONE}}) {
        nextPercent(draw);
        script().applyMustEvent(true);
        const auto* const story = script().getScriptData();
        EXPECT_EQ(!story ? NONE : story->isCharacterScript ? CHARACTER : COURSE, band) << draw;
    }
}

TEST_F(ProduceRules, ATrickRaisesADiscountThatOneHas) {
    start(1, {100201});
    goTo(1);
    for (int id = 0; id < 100; ++id)
        if (const auto* discount = sampleRules().findSkillDiscount(id)) characters().canGetSkillDiscountList.push_back(discount);
    member(100201)->setTrickFlag(true);
    for (int tricks = 0; tricks < 50; ++tricks) training().setTrick(menuWith(3, {100201}), &characters(), run.getProduceScript());
    ASSERT_FALSE(characters().skillDiscountList.empty());
    EXPECT_GT(characters().skillDiscountList.front()->discountLevel, 1);
}

TEST_F(ProduceRules, ARunThatIsGivenUpPaysAndIsGone) {
    start(1, {100201});
    run.getProduceLocalSaveData()->save(SavePhase::BeforeAction);
    const int balls = player().getItemCount(master::Item::STRENGTH_BALL_ID);
    const auto reward = ProduceBooking::bookGiveUp(Json::valueFromStr(R"({"us": {"fe": 7}, "experiencePointReward":
        {"exp": 9, "coin": 20, "strengthBall": 3, "freeGem": 1, "trainerPoint": 4}})")
                                                       .asMap());
    EXPECT_EQ(reward.exp, 9);
    EXPECT_EQ(player().coin, 20);
    EXPECT_EQ(player().freeGem, 1);
    EXPECT_EQ(player().trainerPoint, 4);
    EXPECT_EQ(player().getItemCount(master::Item::STRENGTH_BALL_ID), balls + 3);
    EXPECT_EQ(player().state.firstEnergy, 7);
    EXPECT_FALSE(run.getProduceLocalSaveData()->hasSaveDataFile());
}

// --- Whole runs.

TEST_F(ProduceRules, EveryCourseIsPlayedToItsEndAndSensePays) {
    RunPlayer player;
    for (int course = 1; course <= 3; ++course) {
        int scores[2] = {}, finals = 0;
        for (unsigned seed = 0; seed < 80; ++seed) {
            player.start(course, seed / 2, RunPlayer::Style(seed % 2));
            ASSERT_TRUE(player.play()) << "course " << course << ", seed " << seed;
            EXPECT_TRUE(!training().rainbow || training().rainbow->power[TrainingRainbow::RAINBOW] == 0)
                << "unpaid, seed " << seed;
            scores[seed % 2] += condition().getTotalScore();
            finals += seed % 2 && tournament().finalBattleResult != 0;
        }
        RecordProperty("course" + std::to_string(course),
                       std::to_string(scores[0] / 40) + " at random, " + std::to_string(scores[1] / 40) + " with sense");
        EXPECT_GT(scores[RunPlayer::SENSIBLE], scores[RunPlayer::RANDOM] * 1.2) << course;
        EXPECT_GT(finals, 30) << course;
    }
    EXPECT_EQ(player.errors, std::set<std::string>());

    // All that a run can come to has come.
    for (const auto& file : std::filesystem::recursive_directory_iterator("assets/script/produce/main")) {
        const std::string path = file.path().lexically_relative("assets");
        const bool isOutOfReach = file.path().stem() == "initialize01" || file.path().stem() == "festival";
        EXPECT_TRUE(file.is_directory() || isOutOfReach || player.playedPaths.count(path)) << path;
    }
}

TEST_F(ProduceRules, MostAdvisedRunsMeetASkillAndATrickAndCrossTheRainbowInTime) {
    constexpr int RUNS = 30, SEEDED_TURN = 24;
    RunPlayer advised;
    for (int course = 1; course <= 3; ++course) {
        int skills = 0, tricks = 0, discounts = 0, crossings = 0;
        for (unsigned seed = 0; seed < RUNS; ++seed) {
            advised.start(course, seed, RunPlayer::ADVISED);
            // A plain deck, without the bonuses of levels and awakenings.
            start(course, {100201, 100301, 100401, 100501, 100701});
            const size_t skillsAtStart = characters().possessionSkillList.size();
            bool hasCrossed = false;
            advised.onSave = [&] {
                const TrainingRainbow* const rainbow = training().rainbow.get();
                hasCrossed |= rainbow && rainbow->turn > TrainingRainbow::LAST_BRIDGE_TURN && progress().turn <= SEEDED_TURN;
                return false;
            };
            advised.playedPaths.clear();
            ASSERT_TRUE(advised.play());
            skills += characters().possessionSkillList.size() > skillsAtStart;
            tricks += int(advised.playedPaths.count("script/produce/main/common/trick.lua"));
            discounts += !characters().skillDiscountList.empty();
            crossings += hasCrossed;
        }
        RecordProperty("course" + std::to_string(course),
                       format("%d skills, %d tricks, %d discounts, %d crossings", skills, tricks, discounts, crossings));
        EXPECT_GT(std::min(skills, tricks), RUNS * 2 / 3) << course;
        EXPECT_GT(discounts, RUNS / 3) << course;
        EXPECT_TRUE(course != ProduceProgress::RAINBOW_COURSE || crossings > RUNS * 2 / 3) << crossings;
    }
}

TEST_F(ProduceRules, ARunThatIsKilledAgainAndAgainEndsLikeOneThatWentOn) {
    RunPlayer player;
    std::set<SavePhase> killedAt;
    std::mt19937 fate;
    const auto kill = [&] {
        const SavePhase phase = run.getProduceLocalSaveData()->_savePhase;
        // A kill in a battle loses it, by design.
        if (phase == SavePhase::Battle) return false;
        // Rare save points are not left to chance.
        if (fate() % 4 != 0 && killedAt.count(phase)) return false;
        killedAt.insert(phase);
        const std::mt19937 generator = randomGenerator();
        EXPECT_TRUE(restore(Json::valueFromMsgPack(Json::buildMsgPackData(record())))) << int(phase);
        randomGenerator() = generator;
        return true;
    };
    for (unsigned seed = 0; seed < 24; ++seed) {
        std::string ends[2];
        for (const bool isKilled : {false, true}) {
            player.onSave = isKilled ? std::function<bool()>(kill) : nullptr;
            player.start(1 + seed % 3, seed, RunPlayer::Style(seed % 2));
            ASSERT_TRUE(player.play());
            ends[isKilled] = state();
        }
        ASSERT_EQ(ends[0], ends[1]) << seed;
    }
    EXPECT_EQ(killedAt.size(), 18u);
}

TEST_F(ProduceRules, WhatIsLoadedAtAnyPointIsWhatWasSaved) {
    RunPlayer player;
    std::vector<std::pair<VariantValue, std::string>> saves;
    player.onSave = [&] { return saves.emplace_back(record(), state()), false; };
    for (int course = 1; course <= 3; ++course) {
        player.start(course, 7, RunPlayer::SENSIBLE);
        player.play();
    }
    for (auto& [saved, lines] : saves) {
        ASSERT_TRUE(restore(std::move(saved)));
        ASSERT_EQ(state(), lines);
        if (run.getProduceLocalSaveData()->_savePhase != SavePhase::Battle) continue;
        const DifficultyType beaten = tournament().beatedStrongestEnemy;
        characters().enemyDifficultyType = DifficultyType::SUPER_HARD;
        tournament().recordLeftBattle();
        EXPECT_EQ(tournament().beatedStrongestEnemy, beaten);
        ProduceMatchResultEffect effect;
        run.adjustBattleEffect(&effect);
        EXPECT_EQ(
            effect.matchExp,
            sampleRules().findProduceEnemyConfigByProduceEnemyLeaderCharacter(characters().nextEnemyLeader)->minExperiencePoint);
    }
}

TEST_F(ProduceRules, ADamagedOrOutdatedSaveIsRefusedAndDeleted) {
    const auto save = [this] {
        start(1, {100201});
        goTo(18);
        run.readyAction();
        run.getProduceLocalSaveData()->save(SavePhase::BeforeAction);
        EXPECT_TRUE(run.getProduceLocalSaveData()->hasSaveDataFile());
        return run.getProduceLocalSaveData()->getSaveDataFilePath();
    };
    save();
    const std::string before = state();
    ASSERT_TRUE(run.loadFromSaveData());
    EXPECT_EQ(state(), before);

    const VariantValue good = record();
    for (const auto& [map, key, value] : {std::tuple("", "version", 0x20180110),
                                          {"", "trainings", 0},
                                          {"", "acquaintances", 0},
                                          {"mainCharacterMap", "characterId", 5},
                                          {"progressDataMap", "produceId", 9},
                                          {"baseDataMap", "savePhase", 19},
                                          {"baseDataMap", "savePhase", 12}}) {
        VariantValue bad = good;
        (*map ? bad.mutableMap()[map] : bad).mutableMap()[key] = value;
        EXPECT_FALSE(restore(bad)) << key;
    }
    // One whom the tables have lost is left out, and nobody takes their place.
    VariantValue outdated = good;
    outdated.mutableMap()["acquaintances"].mutableVector()[0].mutableMap()["characterId"] = 5;
    ASSERT_TRUE(restore(outdated));
    EXPECT_FALSE(member(100201));
    EXPECT_TRUE(RunPlayer().play(SavePhase::BeforeAction));

    for (const bool isCut : {true, false}) {
        const std::string path = save();
        ByteBuffer file = FileUtils::readData(path);
        file.bytes()[file.size() / 2] ^= !isCut;
        FileUtils::write(path, file.bytes(), isCut ? file.size() / 2 : file.size());
        EXPECT_FALSE(run.loadFromSaveData());
        EXPECT_FALSE(FileUtils::fileExists(path));
        EXPECT_EQ(progress().turn, 0);
    }
}

TEST_F(ProduceRules, DecksAndTheirNumberShareOneFile) {
    EXPECT_EQ(ProduceLocalSave().loadDeckNo(), 1);
    const ProduceLocalSave::Decks decks{{1, 2}, {}, {3}};
    ProduceLocalSave first, second;
    first.saveDeck(&decks);
    first.saveDeckNo(3);
    ProduceLocalSave::Decks loaded{{9}};
    ASSERT_TRUE(second.loadDeck(&loaded));
    EXPECT_EQ(loaded, (ProduceLocalSave::Decks{{9}, {1, 2}, {}, {3}}));
    EXPECT_EQ(second.loadDeckNo(), 3);
    second.saveDeckNo(9);
    EXPECT_EQ(second.loadDeckNo(), 1);
}

TEST_F(ProduceRules, ACompletedRunBecomesAFighterOnce) {
    start(2, {100201});
    auto borrowed = std::make_shared<user::ProduceCharacter>(*player().findProduceCharacter(100301));
    borrowed->userId = 77;
    borrowed->ownerType = user::ProduceCharacter::SUPPORTER;
    characters().addPartner(borrowed);
    run.getProduceLocalSaveData()->save(SavePhase::Complete);
    EXPECT_EQ(ProduceBooking::findObstacle(2), ProduceBooking::Obstacle::SAVED_RUN);
    EXPECT_FALSE(ProduceBooking::bookCompletion({}));

    const VariantValue answer = Json::valueFromStr(R"({"userBattleCharacterId": 5, "rank": 21, "rankRatioType": 4, "us": {},
        "experiencePointReward": {"exp": 0, "coin": 30, "trainerPoint": 2}, "firstTimeRankRewards": [{"produceId": 2, "rank": 11}],
        "rankReward": {"giftType": 11, "giftId": 300101, "count": 1}})");
    ASSERT_FALSE(player().findProduceCharacter(300101));
    const auto completion = ProduceBooking::bookCompletion(answer.asMap());
    ASSERT_TRUE(completion);
    EXPECT_FALSE(ProduceBooking::bookCompletion(answer.asMap()));
    ASSERT_EQ(completion->character, player().findBattleCharacterById(5));
    EXPECT_EQ(completion->character->produceDeck[0].ownerKey, 0);
    EXPECT_EQ(completion->character->produceDeck[1].ownerKey, 77);
    EXPECT_EQ(completion->firstTimeRewards.size(), 1u);
    EXPECT_TRUE(completion->isTopRank);
    EXPECT_EQ(player().findProduceRankByProduceId(2), 21);
    EXPECT_EQ(player().coin, 30);
    EXPECT_EQ(player().trainerPoint, 2);
    EXPECT_TRUE(player().findProduceCharacter(300101));
    EXPECT_NE(ProduceBooking::findObstacle(2), ProduceBooking::Obstacle::SAVED_RUN);
}

}  // namespace
