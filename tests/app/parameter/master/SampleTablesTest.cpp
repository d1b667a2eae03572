#include <algorithm>

#include "app/parameter/user/BattleCharacter.h"
#include "lib/StringUtil.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

namespace {

// The tables that the sample server hands out, built as the game builds them.
class SampleTablesTest : public TablesTest {
protected:
    void SetUp() override {
        UnixTime::getInstance()->initWithUnixTime(1800000000);
        sampleRules();
    }
};

}  // namespace

TEST_F(SampleTablesTest, EveryCharacterCanFight) {
    ASSERT_FALSE(rules().getCharacters().empty());
    for (const Character& character : rules().getCharacters()) {
        SCOPED_TRACE(character.name);
        EXPECT_TRUE(character.characterGroup && character.element && character.style);
        if (character.defaultSkills.empty()) continue;
        user::BattleCharacter fighter;
        fighter.setCharacter(&character, 1);
        for (const BattleStatusType type : {BattleStatusType::HP, BattleStatusType::ATTACK, BattleStatusType::SPEED})
            EXPECT_GT(fighter.getStatus(type), 0);
        EXPECT_TRUE(fighter.produceTotalRank);
    }
}

TEST_F(SampleTablesTest, EachStepOfARuneIsFound) {
    for (const auto type : {Rune::CalcType::FIXED, Rune::CalcType::PERCENT})
        EXPECT_EQ(rules().findRuneMainEnhanceOption(1, 1, type, BattleStatusType::ATTACK)->mainEffectCalcType, type);
}

TEST_F(SampleTablesTest, EveryStageHasItsWaves) {
    for (const auto type : {QuestArea::Type::NORMAL, QuestArea::Type::EXTRA, QuestArea::Type::EVENT, QuestArea::Type::BOOST}) {
        const auto areas = rules().findQuestAreas(type);
        ASSERT_FALSE(areas.empty());
        for (const QuestArea* area : areas) {
            const Event* const event = rules().findEventByEventId(area->eventId);
            EXPECT_TRUE(area->isActive() || (event && event->isFinished()));
            for (const QuestStage* stage : rules().findQuestStagePtrList(area->questAreaId)) {
                SCOPED_TRACE(stage->getName(*area));
                const auto groups = rules().findQuestStageEnemyGroups(stage);
                for (size_t wave = 1; wave <= StringUtil::splitToInt(stage->waveIndices, ',').size(); ++wave) {
                    EXPECT_TRUE(std::any_of(groups.begin(), groups.end(), [&](const QuestStageEnemyGroup* group) {
                        return group->wave == int32_t(wave) && !rules().findQuestStageEnemies(group).empty();
                    }));
                }
            }
        }
    }
}

}  // namespace talvek::parameter::master
