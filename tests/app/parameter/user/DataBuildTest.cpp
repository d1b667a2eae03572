#include "app/AppData.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

namespace {

class DataBuildTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        buildRules();
    }
    void buildRules() {
        build(R"({
            "mItem": [{"itemId": 1, "purposeType": 3}, {"itemId": 2, "purposeType": 3}, {"itemId": 3, "purposeType": 8}],
            "mSkill": [{"skillId": 1, "skillType": 2}, {"skillId": 2, "skillType": 1}, {"skillId": 3, "skillType": 2}],
            "mDefaultSkill": [{"characterId": 10, "skillId": 1, "slot": 1, "skillLevel": 1},
                              {"characterId": 10, "skillId": 2, "slot": 0, "skillLevel": 4}],
            "mCharacter": [{"characterId": 10, "rarityType": 3}],
            "mRune": [{"runeId": 5, "rarityType": 2}], "mRuneImagePath": [{"runeType": 0}],
            "mProduce": [{"produceId": 7}],
            "mTrainerSkill": [{"trainerSkillId": 4, "level": 1}],
            "mComic": [{"comicId": 1}, {"comicId": 2}]
        })");
    }

    // What every player has, and the given tables.
    static Data::Tables download(const char* json) {
        VariantMap content = map(R"({
            "iUser": [{"name": "하나", "registerDatetime": 1500000000}],
            "iUserStatus": [{"level": 3, "totalExp": 40, "leaderProduceCharacterId": 10, "leaderUserBattleCharacterId": 100,
                "totalProduceCompleteCount": 1, "maxFollowCount": 30, "firstEnergy": 5, "maxFirstEnergy": 20,
                "firstEnergyMaxRecoveryDatetime": 5000000000, "secondEnergy": 1, "secondEnergyMaxRecoveryDatetime": 0}],
            "iUserMoney": [{"paidGem": 100, "staffGem": 20, "bonusGem": 3, "freeGem": 7, "coin": 8, "friendPoint": 9,
                "gvgPoint": 10, "pvpPoint": 11, "trainerPoint": 12, "totalPurchaseAmount": 13,
                "monthlyTotalPurchaseAmount": 14}],
            "iUserComic": [], "iUserBattleCharacterSkill": [], "iUserBattleCharacterEventBonus": []
        })");
        for (auto& [key, rows] : map(json)) content[key] = rows;
        Data::Tables tables;
        for (auto& [key, rows] : content) tables[key] = std::move(rows);
        return tables;
    }

    static constexpr auto CHARACTERS = R"({
        "iUserRune": [{"userId": 1, "userRuneId": 50, "runeId": 5, "positionNo": 2, "plusCount": 3, "useFlag": 1,
            "registerDatetime": 9, "mainBattleStatusType": 1, "mainEffectCalcType": 2, "mainEffectValue": 0.05}],
        "iUserProduceCharacter": [{"characterId": 10, "userId": 1, "rarityType": 4, "level": 12, "awakenCount": 2,
            "lastUsedDatetime": 5}],
        "iUserBattleCharacter": [{"userBattleCharacterId": 100, "userId": 1, "name": "둘", "characterId": 10, "rank": 6,
            "hp": 1000, "attack": 1, "defense": 2, "speed": 3, "criticalHitRate": 4, "criticalHitDamage": 5,
            "effectResistance": 6, "effectHitRate": 7, "lockFlag": 1, "createDatetime": 8, "lastUsedDatetime": 9,
            "experiencePoint": 10, "rune1": 0, "rune2": 50, "rune3": 51, "rune4": 0, "rune5": 0, "rune6": 0}],
        "iUserBattleCharacterSkill": [{"userBattleCharacterId": 100, "skillId": 3, "skillLevel": 2, "skillSlotType": 1},
                                      {"userBattleCharacterId": 999, "skillId": 3, "skillLevel": 2, "skillSlotType": 1}],
        "iUserBattleCharacterLog": [{"userBattleCharacterId": 100, "produceId": 7, "produceCharacter5": "10,4,12,1,2",
            "produceCharacter2": "11,1,1,1,0"}],
        "iUserPvpDeck": [{"internal1": 100, "internal3": 999}],
        "iUserPvpEventDeck": [{"roundType": 2, "internal1": 5, "internal2": 0, "internal3": 0, "internal4": 0},
                              {"roundType": 3, "internal1": 100, "internal2": 0, "internal3": 0, "internal4": 0},
                              {"roundType": 2, "internal1": 0, "internal2": 100, "internal3": 0, "internal4": 0}]
    })";
};

}  // namespace

TEST_F(DataBuildTest, LinksCharactersToWhatTheyWearAndKnow) {
    ASSERT_TRUE(player().build(download(CHARACTERS)));

    EXPECT_EQ(player().getProduceLeader()->level, 12);
    const BattleCharacter* character = player().getBattleLeader();
    ASSERT_TRUE(character);
    EXPECT_EQ(character->hp, 1000);
    EXPECT_EQ(character->runeSlots[1], player().findRuneById(50));
    EXPECT_EQ(character->runeSlots[1]->mainOption.effectValue, 5);
    EXPECT_FALSE(character->runeSlots[2]);
    ASSERT_EQ(character->skills.size(), 2u);
    EXPECT_EQ(character->skills[0].skill->skillId, 2);
    EXPECT_EQ(character->skills[0].skillSlotType, 0);
    EXPECT_EQ(character->skills[1].skill->skillId, 3);
    EXPECT_EQ(character->produce->produceId, 7);
    ASSERT_EQ(character->produceDeck.size(), 2u);
    EXPECT_EQ(character->produceDeck[0].slot, 2);
    EXPECT_EQ(character->produceDeck[1].level, 12);

    EXPECT_EQ(appData().getPvpDefenseDeck(),
              (std::vector<BattleCharacter*>{player().getBattleLeader(), nullptr, nullptr, nullptr}));
    const ChampionshipInfo& championship = *EventManager::getInstance()->championshipInfo;
    EXPECT_TRUE(championship.defenseDecks[0].empty());
    EXPECT_EQ(championship.defenseDecks[1], std::vector<BattleCharacter*>{player().getBattleLeader()});
}

TEST_F(DataBuildTest, FillsProfileMoneyAndWhatEveryPlayerHas) {
    ASSERT_TRUE(player().build(download(R"({
        "iUserItem": [{"itemId": 2, "count": 6}],
        "iUserComic": [{"comicId": 2, "rewardReceivedFlag": 1}],
        "iUserTutorial": [{"userId": 1, "tutorialStatusType": 5}],
        "iUserStoryMission": [{"storyMissionGroupId": 1, "storyMissionId": 3}, {"storyMissionGroupId": 2}],
        "iUserTrainerSkill": [{"trainerSkillId": 4}]
    })")));
    EXPECT_EQ(player().name, "하나");
    EXPECT_EQ(player().state.firstEnergyMaxRecoveryDatetime, 5000000000);
    EXPECT_EQ(player().state.secondEnergyMaxRecoveryDatetime, 0);
    EXPECT_EQ(player().paidGem, 123);
    EXPECT_EQ(player().getItemCount(2), 6);
    EXPECT_TRUE(player().findItem(1));
    EXPECT_FALSE(player().findItem(3));
    EXPECT_FALSE(player().findComic(1)->readFlag);
    EXPECT_TRUE(player().findComic(2)->rewardReceivedFlag);
    EXPECT_EQ(player().getUserTutorial(1)->runeTutorialStatusType, 0);
    EXPECT_EQ(player().getStoryMission(1)->getLatestClearedStoryMissionId(), 2);
    EXPECT_EQ(player().getStoryMission(2)->getLatestClearedStoryMissionId(), -1);

    // Again: nothing doubles, and missions that are gone are gone.
    ASSERT_TRUE(player().build(download(R"({"iUserTrainerSkill": [{"trainerSkillId": 4}]})")));
    EXPECT_EQ(player().trainerSkills.size(), 1u);
    EXPECT_TRUE(player().storyMissions.empty());
    EXPECT_EQ(player().getItemCount(2), 6);
}

TEST_F(DataBuildTest, AnAbsentTableKeepsItsRecordsAsLongAsTheirLinksHold) {
    ASSERT_TRUE(player().build(download(CHARACTERS)));
    ASSERT_TRUE(player().build(download("{}")));
    EXPECT_EQ(player().runes.size(), 1u);
    EXPECT_EQ(player().getBattleLeader()->skills.size(), 2u);
    ASSERT_TRUE(player().build(download(R"({"iUserRune": []})")));
    EXPECT_TRUE(player().runes.empty());

    buildRules();
    ASSERT_TRUE(player().build(download("{}")));
    EXPECT_FALSE(player().getBattleLeader());
    EXPECT_FALSE(EventManager::getInstance()->championshipInfo);
}

TEST_F(DataBuildTest, DecksLetGoOfCharactersThatGo) {
    ASSERT_TRUE(player().build(download(CHARACTERS)));
    player().removeBattleCharacterById(100);
    EXPECT_TRUE(EventManager::getInstance()->championshipInfo->defenseDecks[1].empty());
    EXPECT_FALSE(player().findBattleCharacterById(100));
}

TEST_F(DataBuildTest, ADamagedDownloadChangesNothing) {
    ASSERT_TRUE(player().build(download(CHARACTERS)));
    const ExpectedAssertion badInput;
    EXPECT_FALSE(player().build({}));
    EXPECT_FALSE(player().build(download(R"({"iUserMoney": [], "iUserRune": []})")));
    EXPECT_FALSE(player().build(download(R"({"iUserRune": [], "iUserItem": [{"itemId": 2}]})")));
    EXPECT_EQ(player().runes.size(), 1u);
    EXPECT_EQ(player().paidGem, 123);
}

}  // namespace talvek::parameter::user
