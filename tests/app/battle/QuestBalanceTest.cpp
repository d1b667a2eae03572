/*
 * Plays sample battles through with automatic turns and holds the share a fixed party wins within
 * bounds, so that a change of rules or tables that shifts the difficulty shows. For each normal
 * stage of an area the random generator is seeded, a battle is built from the party and the
 * stage's waves, and turns follow until one ends it.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/parameter/master/Data.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "tests/app/SampleRules.h"
#include "tests/app/battle/AutoFight.h"

using namespace talvek;
using parameter::DifficultyType;
using parameter::master::QuestStage;
using sample_battle::Records;

namespace {

constexpr int FIRST_AREA = 101, SECOND_AREA = 102, FIGHTS = 10;
// Those of a beginner, and their level before and after some training.
const std::vector<int> PARTY{100101, 100102, 100201, 100301};
constexpr int UNTRAINED = 10, TRAINED = 30;

std::vector<Records::Entries> wavesOf(const QuestStage* stage) {
    std::vector<Records::Entries> waves;
    std::set<int> seen;
    const auto* const rules = &sampleRules();
    for (const auto* const group : rules->findQuestStageEnemyGroups(stage)) {
        // Groups may share a wave number and just the first of them is taken: groups of waves 1,
        // 1, 2 make two waves.
        if (!seen.insert(group->wave).second) continue;
        // The range expression runs once, before the loop, so the wave is added there even when
        // its group has no enemies.
        for (const auto* const row : (waves.emplace_back(), rules->findQuestStageEnemies(group)))
            waves.back().emplace_back(std::make_shared<Records::EntryCharacter>())->setEnemy(row);
    }
    return waves;
}

// Of all fights for the area's stages, in percent.
int shareOfWins(int areaId, int level) {
    int wins = 0, fights = 0;
    for (const QuestStage* const stage : sampleRules().findQuestStagePtrList(areaId, DifficultyType::NORMAL)) {
        for (int seed = 0; seed < FIGHTS; ++seed) {
            // Seeds 0 to 9 are set anew for each stage, which makes the result repeatable.
            randomGenerator().seed(unsigned(seed));
            AutoFight game(sample_battle::create(sample_battle::fighters(PARTY, level), wavesOf(stage)));
            AutoFight::Outcome outcome;
            while (AutoFight::goesOn(outcome = game.playTurn())) continue;
            wins += outcome == AutoFight::Outcome::WIN;
            ++fights;
        }
    }
    // Rounded down: 17 wins in 30 fights give 56. The area needs at least one normal stage, as
    // fights is the divisor.
    return 100 * wins / fights;
}

TEST(QuestBalance, AnUntrainedPartyLosesNowAndThenFromTheSecondAreaOn) {
    const auto searchPaths = FileUtils::searchPaths();
    FileUtils::setSearchPaths({"assets"});
    EXPECT_GE(shareOfWins(FIRST_AREA, UNTRAINED), 90);
    const int untrained = shareOfWins(SECOND_AREA, UNTRAINED);
    EXPECT_GT(untrained, 50);
    EXPECT_LT(untrained, 95);
    EXPECT_GE(shareOfWins(SECOND_AREA, TRAINED), 95);
    // The search paths are shared by the whole process, so later tests get the former ones back.
    FileUtils::setSearchPaths(searchPaths);
}

}  // namespace
