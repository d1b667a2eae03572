#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parameter/produce/RunPlayer.h"

using namespace talvek;
using namespace talvek::parameter;
using namespace talvek::thisRun;
using master::BattleStatusType;
using master::ExperimentPoint;

namespace {

constexpr int DECK_SIZE = 6, SKILL_SLOTS = 3, LEVELS_PER_RAISE = 5;
constexpr int LEADER_SKILL = 1, NORMAL_SKILL = 2;
// Accounts hold 999 of each kind.
constexpr int SPENT_FROM = 500;
constexpr const char* STATUS_KEYS[] = {
    "hp", "attack", "defense", "speed", "criticalHitRate", "criticalHitDamage", "effectResistance", "effectHitRate"};

user::BattleCharacter& fighter() { return characters().mainBattleCharacter; }

// The way to the next grade of a status, or to the next level of a skill.
struct Purchase {
    ExperimentPoint price;
    int worth = 0;
    BattleStatusType status{};
    float value = 0;
    user::BattleCharacterSkill* skill = nullptr;

    double merit() const { return double(worth) / std::max(1, sumOf(price)); }
};

bool isAffordable(const ExperimentPoint& price) {
    const ExperimentPoint& account = condition().experiencePoint;
    return std::all_of(std::begin(POINT_FIELDS), std::end(POINT_FIELDS), [&](auto kind) { return account.*kind >= price.*kind; });
}

master::ProduceBattleStatusRank gradeOf(BattleStatusType type, float value) {
    master::ProduceBattleStatusRank grade;
    CharacterBonusCalculator::getProduceBattleStatusRank(type, value, &grade);
    return grade;
}

Purchase nextGrade(BattleStatusType type) {
    Purchase way;
    way.status = type;
    way.value = fighter().getStatus(type);
    const auto prices = rules().findCharacterStatusUpPtrListByBattleStatusType(type);
    const auto maximum = float(CharacterBonusCalculator::getMaxProduceBattleStatusValue(type));
    const int before = gradeOf(type, way.value).assessmentPoint;
    while (way.worth == 0 && way.value < maximum && isAffordable(way.price)) {
        const int rank = gradeOf(type, way.value).battleStatusRank;
        const auto step =
            std::find_if(prices.begin(), prices.end(), [=](const auto* row) { return row->battleStatusRank == rank; });
        if (step == prices.end()) break;
        way.price = {way.price.strength + (*step)->strength, way.price.agility + (*step)->agility,
                     way.price.dexterity + (*step)->dexterity, way.price.spirit + (*step)->spirit};
        way.value += (*step)->upValue;
        way.worth = gradeOf(type, way.value).assessmentPoint - before;
    }
    return way;
}

Purchase nextLevel(user::BattleCharacterSkill& skill) {
    Purchase way;
    way.skill = &skill;
    for (const auto* row : rules().findSkillConditions(skill.skill->skillId)) {
        if (row->skillLevel != skill.skillLevel + 1) continue;
        way.price = {row->strength, row->agility, row->dexterity, row->spirit};
        way.worth = row->assessmentPoint - rules().findSkillAssessmentPoint(skill.skill->skillId, skill.skillLevel);
    }
    return way;
}

// The best that the main character has learned.
void equipSkills() {
    auto& held = fighter().skills;
    const auto& learned = characters().possessionSkillList;
    for (const auto& skill : learned) {
        const bool isHeld = std::any_of(held.begin(), held.end(), [&](auto& each) { return each.skill == skill.skill; });
        const auto slots =
            std::count_if(held.begin(), held.end(), [](auto& each) { return each.skill->skillType > NORMAL_SKILL; });
        if (!isHeld && slots < SKILL_SLOTS && skill.skill->skillType > NORMAL_SKILL) held.push_back(skill);
    }
}

// Again and again what raises the rank most for its price.
void spendPoints() {
    equipSkills();
    for (;;) {
        std::vector<Purchase> offers;
        for (int type = 1; type <= int(std::size(STATUS_KEYS)); ++type) offers.push_back(nextGrade(BattleStatusType(type)));
        for (auto& skill : fighter().skills)
            if (skill.skill->skillType != LEADER_SKILL) offers.push_back(nextLevel(skill));
        offers.erase(std::remove_if(offers.begin(), offers.end(),
                                    [](const Purchase& each) { return each.worth <= 0 || !isAffordable(each.price); }),
                     offers.end());
        if (offers.empty()) return;
        const Purchase& best =
            *std::max_element(offers.begin(), offers.end(), [](const auto& a, const auto& b) { return a.merit() < b.merit(); });
        for (const auto kind : POINT_FIELDS) condition().experiencePoint.*kind -= best.price.*kind;
        best.skill ? void(++best.skill->skillLevel) : fighter().setStatus(best.status, float(int(best.value)));
    }
}

class Growth : public testing::Test {
protected:
    void SetUp() override {
        user::Data::destroyInstance();
        master::Data::destroyInstance();
        sampleRules();
        RunPlayer::ownEverybody();
        FileUtils::setSearchPaths({"assets"});
    }
    void TearDown() override {
        whole().deleteFromSaveData();
        FileUtils::setSearchPaths(searchPaths);
        user::Data::destroyInstance();
    }

    static void grow(bool isGrown) {
        for (auto& character : player().produceCharacters) {
            character->rarityType = isGrown ? 6 : character->master->rarityType;
            character->level = isGrown ? character->getMaxLevel() : 1;
            character->awakenCount = isGrown ? 10 : 0;
        }
    }

    // The rank's letter, from 1 for G, that a main character and companions of this seed reach.
    int playRun(RunPlayer& runner, int course, unsigned seed) {
        const auto mains = player().getPlayableCharacterList();
        ProduceParty party;
        party.produceId = course;
        party.mainCharacter = player().findProduceCharacter(mains[seed % mains.size()]->master->characterId);
        std::vector<const master::CharacterGroup*> groups{party.mainCharacter->master->characterGroup};
        for (size_t i = 0; i < player().produceCharacters.size() && party.deck.size() < DECK_SIZE; ++i) {
            user::ProduceCharacter* const next =
                player().produceCharacters[(seed * 5 + i) % player().produceCharacters.size()].get();
            if (std::count(groups.begin(), groups.end(), next->master->characterGroup)) continue;
            groups.push_back(next->master->characterGroup);
            party.deck.push_back(next);
        }
        const int raises = party.mainCharacter->level / LEVELS_PER_RAISE;
        const user::BattleCharacter start(party.mainCharacter->master, std::max(1, raises * LEVELS_PER_RAISE));
        VariantMap statuses;
        for (int type = 1; type <= int(std::size(STATUS_KEYS)); ++type)
            statuses[STATUS_KEYS[type - 1]] = start.getStatus(BattleStatusType(type));
        runner.start(party, VariantMap{{"mainCharacter", statuses}}, seed, RunPlayer::SENSIBLE);
        runner.onSave = [] {
            const ExperimentPoint& account = condition().experiencePoint;
            if (std::any_of(std::begin(POINT_FIELDS), std::end(POINT_FIELDS),
                            [&](auto kind) { return account.*kind > SPENT_FROM; }))
                spendPoints();
            return false;
        };
        EXPECT_TRUE(runner.play());
        spendPoints();
        master::ProduceTotalRank rank;
        CharacterBonusCalculator::getProduceTotalRank(CharacterBonusCalculator::getEvaluationPoint(&fighter()), &rank);
        return int(rank.rankInitialId);
    }

    const std::vector<std::string> searchPaths = FileUtils::searchPaths();
};

TEST_F(Growth, AGrownTeamEndsClearlyHigher) {
    // The table of ranks is among the test's properties (--gtest_output=xml).
    constexpr int RUNS = 30;
    RunPlayer player;
    for (int course = 1; course <= 3; ++course) {
        double means[2] = {};
        for (const bool isGrown : {false, true}) {
            grow(isGrown);
            std::map<int, int> letters;
            for (unsigned seed = 0; seed < RUNS; ++seed) ++letters[playRun(player, course, seed)];
            std::string table;
            for (const auto& [letter, count] : letters) {
                table += format("%s %d ", user::BattleCharacter::getRankCharUpper(master::Rank(letter)).c_str(), count);
                means[isGrown] += double(letter * count) / RUNS;
            }
            RecordProperty(format("course%d_%s", course, isGrown ? "grown" : "new"), table);
        }
        EXPECT_GT(means[1], means[0] + 2) << course;
    }
    EXPECT_EQ(player.errors, std::set<std::string>());
}

}  // namespace
