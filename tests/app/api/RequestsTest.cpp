#include <gmock/gmock.h>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/character/ApiCharacter.h"
#include "app/api/comic/ApiComic.h"
#include "app/api/event/ApiEvent.h"
#include "app/api/event/ApiThemeEvent.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/gacha/ApiGacha.h"
#include "app/api/gift/ApiGift.h"
#include "app/api/guild/ApiGuild.h"
#include "app/api/mission/ApiMission.h"
#include "app/api/produce/ApiProduce.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/api/quest/ApiQuest.h"
#include "app/api/rune/ApiRune.h"
#include "app/api/shop/ApiShop.h"
#include "app/api/tower/ApiQuestChallenge.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/api/user/ApiUserData.h"
#include "app/parameter/GuildConfig.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/UnixTime.h"
#include "lib/cc/json/Json.h"
#include "tests/app/api/ServerTest.h"

using namespace talvek;
using namespace talvek::api;
using parameter::user::BattleCharacter;
using parameter::user::ProduceCharacter;
using scene::TutorialManager;

namespace {

constexpr int64_t PLAYER = 1LL << 33;
constexpr auto TABLES = R"({
    "mProduceTotalRank": [{"rank": 1}, {"rank": 12}],
    "mQuestArea": [{"questAreaId": 401, "eventId": 4}],
    "mQuestStage": [{"questAreaId": 401, "questStageId": 2, "difficultyType": 3}],
    "mEvent": [{"eventId": 4}],
    "mThemeEvent": [{"eventId": 4}],
    "mThemeEventReward": [{"eventId": 4, "displayId": 6}],
    "mBasicMissionGroup": [{"basicMissionGroupId": 1, "displayId": 2}, {"basicMissionGroupId": 2, "displayId": 1}],
    "mBasicMission": [{"basicMissionId": 11}],
    "mGuildConfig": [{"configType": 26, "configValue": "5"}],
    "mReward": [{"rewardGroupId": 7, "giftType": 7, "giftId": 0, "count": 10}],
    "mRune": [{"runeId": 201}], "mRuneImagePath": [{"runeType": 0}],
    "mStepBonus": [{"stepBonusId": 1}],
    "mCharacter": [{"characterId": 100101}]
})";

// A player with a party, and a battle that has just ended.
class Requests : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        parameter::master::Data::Tables tables;
        VariantValue content = Json::valueFromStr(TABLES);
        for (auto& [key, rows] : content.mutableMap()) tables[key] = std::move(rows);
        rulesToBuild().build(std::move(tables));
        player().auth.userId = PLAYER;
        tutorial().userId = PLAYER;

        leaderSkill.skillId = 1;
        leaderSkill.skillType = parameter::master::Skill::TYPE_LEADER;
        skills[0].skillId = 20;
        skills[1].skillId = 10;
        master.characterId = 100101;
        master.name = "Ruz";
        first = fighter(71, 3);
        first.skills = {{&leaderSkill, 1, 0}, {&skills[1], 2, 5}, {&skills[0], 3, 7}};
        second = fighter(72, 4);
        second.userId = 9;
        second.skills = {{&skills[0], 1, 1}};
        trainee.userId = PLAYER;
        trainee.master = &master;

        using Entry = scene::BattleRecords::EntryCharacter;
        battle->party.members = {std::make_shared<Entry>(first), std::make_shared<Entry>(second)};
        battle->enemyUserId = PLAYER + 1;
        result.type = BattleResultType::WIN;
        result.argument = battle.get();
        result.reward = {1, 2, 3, 4};
        result.gameTime = 60;
        for (const int rank : {5, 2, 5, 13}) result.defeatedEntries.emplace_back(fighter(0, rank));
        // One of the party fell too.
        result.defeatedEntries.emplace_back(second);
        // And one of a later party.
        battle->partyList = {{{std::make_shared<Entry>(fighter(73, 5))}}};
        result.defeatedEntries.emplace_back(fighter(73, 5));
        result.rounds = {{BattleResultType::LOSE}, {BattleResultType::WIN}};

        TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
    }

    BattleCharacter fighter(int64_t id, int rank) const {
        BattleCharacter character;
        character.master = &master;
        character.userId = PLAYER;
        character.userBattleCharacterId = id;
        character.rank = rank;
        return character;
    }
    parameter::user::UserTutorial& tutorial() {
        auto& list = player().userTutorials;
        if (list.empty()) list.push_back(std::make_unique<parameter::user::UserTutorial>());
        return *list.front();
    }

    // What the last request sent of its own: the path, and the fields as JSON.
    std::string lastSent() {
        if (!finish() || sent.empty()) return "nothing";
        VariantMap fields = std::move(sent.back());
        sent.clear();
        const std::string path = fields.at("path").asString();
        for (const char* common : {"av", "l", "os", "ov", "dn", "rd", "sk", "ui", "mdv", "rv", "t", "path"}) fields.erase(common);
        return path.substr(std::string("/game/").size()) + " " + text(std::move(fields));
    }
    static std::string text(VariantValue value) { return Json::strFromValue(value, false).get(); }

    parameter::master::Skill leaderSkill, skills[2];
    parameter::master::Character master;
    BattleCharacter first, second;
    ProduceCharacter trainee;
    RefPtr<scene::BattleRecords::Argument> battle =
        RefPtr<scene::BattleRecords::Argument>::adopt(new scene::BattleRecords::Argument);
    scene::BattleResult result;
};

}  // namespace

TEST_F(Requests, EachSendsWhatTheServerReads) {
    parameter::master::QuestStage stage;
    stage.questAreaId = 101;
    stage.stageId = 3;
    stage.difficultyType = parameter::DifficultyType::HARD;
    const auto enemy = [](int wave, int rank, bool isBoss) {
        return std::make_shared<QuestStartEnemyRequest>(QuestStartEnemyRequest{wave, rank, isBoss});
    };
    parameter::GuildConfig guild;
    guild.guildName = "Talvek";
    guild.iconType = 1;
    guild.policies = {{7, 2}};
    const auto* const themeReward = rules().getThemeEventRewardPtrList(4).at(0);
    const auto nothing = [](auto&&...) {};

    const struct {
        std::function<void()> send;
        const char* path;
        const char* fields;
    } CASES[] = {
        // Quests.
        {[&] {
             QuestStart::create()->request(&stage, {&first, nullptr, &second},
                                           {enemy(1, 1, false), enemy(1, 2, false), enemy(2, 3, true)});
         },
         "quest/start", R"({"questAreaId": 101, "difficultyType": 2, "questStageId": 3,
            "ownBattleCharacters": [{"ii": 1, "ui": 8589934592, "ubci": 71}, {"ii": 3, "ui": 9, "ubci": 72}],
            "enemyBattleCharacters": [{"wave": 1, "internalId": 1, "rank": 1, "bossFlag": false},
                                      {"wave": 1, "internalId": 2, "rank": 2, "bossFlag": false},
                                      {"wave": 2, "internalId": 1, "rank": 3, "bossFlag": true}]})"},
        {[&] { QuestFinish::create()->request(&stage, result); }, "quest/finish",
         R"({"brt": 1, "qai": 101, "dt": 2, "qsi": 3, "ct": 60, "wbcil": [100101, 100101],
            "ownBattleCharacters": [{"ii": 1, "ui": 8589934592, "ubci": 71}, {"ii": 2, "ui": 9, "ubci": 72}],
            "esl": [{"si": 1, "c": 1}, {"si": 10, "c": 1}, {"si": 20, "c": 2}],
            "dr": {"fe": 1, "c": 2, "sb": 3, "fg": 4}, "kel": [{"r": 2, "c": 1}, {"r": 5, "c": 2}]})"},
        {[&] { QuestContinue::create()->request(&stage); }, "quest/continue",
         R"({"questAreaId": 101, "difficultyType": 2, "questStageId": 3})"},
        {[&] { QuestSkillRankGet::create()->request(1, 2); }, "quest/skill/rank/get", R"({"questAreaId": 1, "questStageId": 2})"},
        {[&] {
             QuestChallenge::create()->start(1, 2, 3, {&first, nullptr, &second});
         },
         "challengequest/start/",
         R"({"challengeQuestId": 1, "questStageId": 2, "difficultyType": 3,
            "ownBattleCharacters": [{"ii": 1, "ui": 8589934592, "ubci": 71}, {"ii": 2, "ui": 9, "ubci": 72}]})"},
        {[&] { QuestChallenge::create()->finish(1, 2, 3, result); }, "challengequest/finish",
         R"({"cqi": 1, "qsi": 2, "dt": 3, "brt": 1, "ct": 60, "wbcil": [100101, 100101],
            "ownBattleCharacters": [{"ii": 1, "ui": 8589934592, "ubci": 71}, {"ii": 2, "ui": 9, "ubci": 72}],
            "esl": [{"si": 1, "c": 1}, {"si": 20, "c": 2}, {"si": 10, "c": 1}],
            "kel": [{"r": 2, "c": 1}, {"r": 5, "c": 2}, {"r": 13, "c": 1}]})"},
        {[&] { QuestChallenge::create()->getSkillRanking(1, 2, 3); }, "/challengequest/skill/rank/get",
         R"({"cqi": 1, "dt": 2, "qlo": 3})"},
        // The arena.
        {[&] {
             PvpFight::create()->fight({first, second}, PLAYER + 1);
         },
         "pvp/fight",
         R"({"deck": [{"internalId": 1, "userBattleCharacterId": 71}, {"internalId": 2, "userBattleCharacterId": 72}],
            "enemyUserId": 8589934593})"},
        {[&] { PvpFight::create()->fightRival({&first}, 6); }, "pvp/rival/fight",
         R"({"enemyBattleCharacters": [{"internalId": 1, "rank": 3}], "pvpEnemyGroupId": 6})"},
        {[&] { PvpResult::create()->request(result); }, "pvp/result",
         R"({"enemyUserId": 8589934593, "battleResultType": 1, "dropReward": {"fe": 1, "c": 2, "sb": 3, "fg": 4},
            "killEnemies": [{"r": 2, "c": 1}, {"r": 5, "c": 2}]})"},
        {[&] {
             PvpDeckUpdate::create()->request({&first, nullptr, &second, nullptr});
         },
         "pvp/deck/update",
         R"({"deck": [{"internalId": 1, "userBattleCharacterId": 71}, {"internalId": 3, "userBattleCharacterId": 72}]})"},
        {[&] { GetUserDeck::create()->request(PLAYER, false, nothing); }, "/pvp/deck/rankin/lastweek/get",
         R"({"targetUserId": 8589934592})"},
        // The championship.
        {[&] {
             PvpEventDeckUpdate::create()->request(5, {{{&first, nullptr, &second, nullptr}, {}}});
         },
         "/pvp/event/deck/update", R"({"ei": 5, "d": {"SECOND": [], "FIRST": [
            {"internalId": 1, "userBattleCharacterId": 71}, {"internalId": 2, "userBattleCharacterId": 72}]}})"},
        {[&] {
             PvpEventBattleStart::create()->request(5, PLAYER, true, {{{&first}, {}}});
         },
         "/pvp/event/battle/start",
         R"({"ei": 5, "eui": 8589934592, "wsbrf": true,
            "md": [{"rt": 1, "d": [{"internalId": 1, "userBattleCharacterId": 71}]}, {"rt": 2, "d": []}]})"},
        {[&] { PvpEventBattleFinish::create()->request(5, result, BattleResultType::DRAW); }, "/pvp/event/battle/finish",
         R"({"ei": 5, "eui": 8589934593, "brt": 3, "abrt": {"1": 2, "2": 1}, "dr": {"fe": 1, "c": 2, "sb": 3, "fg": 4},
            "ke": [{"r": 2, "c": 1}, {"r": 5, "c": 2}]})"},
        {[&] { PvpEventBattleLogDetail::create()->request(5, 6, false); }, "/pvp/event/log/defense/detail/get",
         R"({"eventId": 5, "internalId": 6})"},
        // Runs, gachas and the tutorial.
        {[&] {
             ProduceStart::create()->request(2, &trainee, {nullptr, &trainee}, 0);
         },
         "produce/start",
         R"({"produceId": 2, "name": "Ruz", "characterId": 100101, "tutorialFlag": false, "itemId": 0,
            "deck": [{"userId": 8589934592, "characterId": 100101}]})"},
        {[&] { Gacha::create()->drawRareGacha(1, 2, 3); }, "gacha/rare/draw",
         R"({"rareGachaId": 1, "internalId": 2, "buttonDisplayId": 3})"},
        {[&] { Gacha::create()->drawOtherGacha(1070001, 10); }, "gacha/other/draw",
         R"({"priceItemId": 1070001, "drawCount": 10})"},
        {[&] { TutorialUpdate::create()->request(4); }, "tutorial/status/update", R"({"tutorialStatusType": 4})"},
        // Events.
        {[&] { EventThemeStoryRelease::create()->requestPrologue(4, 5, nothing); }, "event/theme/story/release",
         R"({"questAreaId": 401, "difficultyType": 1, "questStageId": 2, "novelPartType": 1, "eventId": 4, "itemId": 5})"},
        {[&] { EventThemeRewardGet::create()->request(themeReward); }, "/event/theme/reward/get",
         R"({"eventId": 4, "displayId": 6})"},
        // Characters and runes.
        {[&] {
             CharacterAwaken::create()->request(1, {{2, 3}, {4, 5}}, nothing);
         },
         "produce/character/awaken", R"({"characterId": 1, "items": [{"itemId": 2, "count": 3}, {"itemId": 4, "count": 5}]})"},
        {[&] { CharacterLevelUp::create()->request(1, 2, 3, 4); }, "produce/character/levelup",
         R"({"characterId": 1, "plusLevel": 2, "coin": 3, "useItem": {"itemId": 1050001, "count": 4}})"},
        {[&] { CharacterEvolution::create()->request(1, 2, 3, 4); }, "produce/character/evolution",
         R"({"characterId": 1, "coin": 2, "useItem": {"itemId": 3, "count": 4}})"},
        {[&] {
             SellBattleCharacter::create()->request({PLAYER, 2});
         },
         "battle/character/sell", R"({"userBattleCharacterIds": [8589934592, 2]})"},
        {[&] { Comic::create()->request(1, nothing); }, "comic/read/complete", R"({"comicId": 1})"},
        {[&] { Comic::create()->request(1, 2, nothing); }, "comic/read/complete", R"({"comicId": 1, "characterGroupId": 2})"},
        {[&] {
             Rune::create()->equipAndRelease(71, {{1, 2, true}, {3, 4, false}}, nothing);
         },
         "rune/equip/release",
         R"({"userBattleCharacterId": 71, "operations": [{"positionNo": 1, "userRuneId": 2, "equipFlag": true},
                                                         {"positionNo": 3, "userRuneId": 4, "equipFlag": false}]})"},
        // Guilds. An emblem needs both its type and its id.
        {[&] { Guild::create()->setConfig(3, guild); }, "guild/setting/change/",
         R"({"guildId": 3, "guildName": "Talvek", "policyChangeInfo": {"7": 2}})"},
        {[&] {
             Guild::create()->listByPolicy({{7, 2}});
         },
         "guild/search/policy/", R"({"searchPolicyConditionInfo": {"7": 2}})"},
        {[&] { Guild::create()->noticeInfo("invitedLastReadTime", 5, true); }, "guild/notice/info/",
         R"({"invitedLastReadTime": 5})"},
    };
    for (const auto& [send, path, fields] : CASES) {
        send();
        EXPECT_EQ(lastSent(), std::string(path) + " " + text(Json::valueFromStr(fields)));
    }
}

TEST_F(Requests, ALostBattleHasNoStatistics) {
    result.type = BattleResultType::LOSE;
    QuestFinish::create()->request(rules().getQuestStages().data(), result);
    ASSERT_TRUE(finish());
    EXPECT_EQ(sent[0].count("ct"), 0u);
    EXPECT_TRUE(sent[0].at("esl").asVector().empty());
    EXPECT_TRUE(sent[0].at("wbcil").asVector().empty());
    EXPECT_EQ(sent[0].at("ownBattleCharacters").asVector().size(), 2u);
    QuestChallenge::create()->finish(1, 2, 3, result);
    ASSERT_TRUE(finish());
    for (const char* key : {"ct", "wbcil", "esl", "kel"}) EXPECT_EQ(sent[1].count(key), 0u) << key;
}

TEST_F(Requests, ARunReportsItsExperienceBySection) {
    auto& run = *parameter::Produce::getInstance();
    run.getProduceProgressData()->turn = 12;
    run.getProduceConditionData()->sectionExpArray = {100, 20, 0, 0};
    run.getProduceConditionData()->currentSectionTotalExp = 3;
    const auto experience = [this] {
        std::vector<int> points;
        for (const VariantValue& entry : sent.back().at("experiencePoints").asVector())
            points.push_back(entry.asMap().at("experiencePoint").asInt());
        return points;
    };
    ProduceGiveUp::create()->request(123);
    ASSERT_TRUE(finish());
    EXPECT_EQ(experience(), (std::vector<int>{100, 23, 0, 0}));

    // The player's own companion has no owner; the leader skill is left out; an unchanged name is not sent.
    for (const bool isCompanion : {true, false}) {
        auto member = std::make_unique<parameter::user::AcquaintanceCharacter>();
        member->eventCharacterFlg = isCompanion;
        member->character = &trainee;
        run.getProduceCharacterData()->_memberCharacterList.push_back(std::move(member));
    }
    first.name = master.name;
    ProduceComplete::create()->request(&first);
    ASSERT_TRUE(finish());
    EXPECT_EQ(sent[1].count("name"), 0u);
    EXPECT_EQ(text(sent[1].at("deck")), text(Json::valueFromStr(R"([{"characterId": 100101, "userId": 0}])")));
    EXPECT_EQ(text(sent[1].at("skills")),
              text(Json::valueFromStr(R"([{"si": 10, "sl": 2, "sst": 1}, {"si": 20, "sl": 3, "sst": 2}])")));
}

TEST_F(Requests, ARunThatTheServerLostIsForgotten) {
    const auto turn = []() -> int32_t& { return parameter::Produce::getInstance()->getProduceProgressData()->turn; };
    for (const auto& [code, left] : {std::pair(3000, 12), {2305, 0}, {2308, 0}}) {
        turn() = 12;
        answers = {{{"status", code}}};
        int told = 0;
        ProduceGiveUp* const request = ProduceGiveUp::create();
        request->_onFailure = [&](const std::string&, VariantValue&, int status) { told = status; };
        request->request(0);
        ASSERT_TRUE(finish());
        EXPECT_EQ(turn(), left) << code;
        EXPECT_EQ(told, code);
    }
}

// Its popup may still be open when everybody is sent to the title.
TEST_F(Requests, ALostRunLeadsHomeOnlyFromTheSceneThatWasTold) {
    int homeward = 0;
    screens.goHome = [&] { ++homeward; };
    const auto turn = [] {
        RefCounted::drain();
        Engine::getInstance()->frame(0);
    };
    const auto enterScene = [turn] {
        Engine::getInstance()->replace(Scene::create());
        turn();
    };
    const auto loseRun = [&] {
        enterScene();
        answers = {{{"status", 2305}}};
        ProduceGiveUp::create()->request(0);
        ASSERT_TRUE(finish());
        turn();
    };
    loseRun();
    EXPECT_EQ(homeward, 0) << "the popup is open";
    notices.clear();
    turn();
    EXPECT_EQ(homeward, 1);

    loseRun();
    enterScene();
    notices.clear();
    turn();
    EXPECT_EQ(homeward, 1);
}

TEST_F(Requests, TheEndOfATutorialIsReportedUntilTheServerHasHeardIt) {
    tutorial().produceCharacterTutorialStatusType = tutorial().runeTutorialStatusType = 2;
    const auto rune = std::make_shared<parameter::user::Rune>();
    rune->userRuneId = 5;
    rune->plusCount = 2;
    player().runes.push_back(rune);
    const std::function<void()> CASES[] = {[] { CharacterEvolution::create()->request(1, 2, 3, 4); },
                                           [this] { PvpRivalResult::create()->request(result); },
                                           [] { Rune::create()->enhance(5); }};
    for (const auto& send : CASES) {
        TutorialManager& lessons = *TutorialManager::getInstance();
        lessons._produceLevelUpTutorialState = 3;
        lessons._pvpBattleTutorialState = TutorialManager::PVP_RUNNING;
        answers = {{{"status", 3000}}};
        send();
        ASSERT_TRUE(finish());
        // The player has seen its end.
        lessons._produceLevelUpTutorialState = TutorialManager::LEVEL_UP_ENDED;
        lessons._pvpBattleTutorialState = TutorialManager::PVP_ENDED;
        for (const bool isReported : {true, false}) {
            send();
            ASSERT_TRUE(finish());
            EXPECT_EQ(sent.back().at("functionTutorialFinishFlag").asBool(), isReported) << sent.back().at("path").asString();
        }
    }
    EXPECT_EQ(tutorial().runeTutorialStatusType, 3);
}

TEST_F(Requests, AnAnswerWithoutWhatItMustBringIsAFailure) {
    int told = 0;
    CharacterAwaken* const request = CharacterAwaken::create();
    request->_onFailure = [&](const std::string&, VariantValue&, int code) { told = code; };
    request->request(1, {}, [](int) { FAIL(); });
    testing::internal::CaptureStderr();
    ASSERT_TRUE(finish());
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("character/awaken: the answer lacks \""));
    EXPECT_EQ(told, ApiHttp::CODE_BROKEN_ANSWER);
    ASSERT_EQ(notices.size(), 1u);
    // The server has taken the items, so no button asks again.
    for (const Notice::Button& button : notices[0].buttons) call(button.onPress);
    EXPECT_FALSE(HttpClient::getInstance()->isBusy());
}

TEST_F(Requests, ARichPlayerStaysRichAfterAnEnhancement) {
    answers = {{{"successFlag", false}, {"totalCoin", 3000000000}}};
    Rune::create()->enhanceAndBook(5, nullptr);
    ASSERT_TRUE(finish());
    EXPECT_EQ(player().coin, 3000000000);
}

TEST_F(Requests, GiftsAreCreditedAndLeaveTheBox) {
    auto& box = *parameter::user::GiftManager::getInstance();
    answers = {Json::valueFromStr(R"({"nd": 5000000000, "gl": [
                   {"ugi": 1, "gi": 0, "gt": 7, "cou": 30, "com": "", "rt": 60},
                   {"ugi": 2, "gi": 0, "gt": 12, "cou": 1, "com": "", "rt": 60},
                   {"ugi": 3, "gi": 0, "gt": 3, "cou": 1, "com": "", "rt": 60}]})")
                   .asMap()};
    int current = 0;
    GiftGet::create()->request([&] { ++current; }, false);
    ASSERT_TRUE(finish());
    // Good for a while.
    GiftGet::create()->request([&] { ++current; }, false);
    EXPECT_EQ(current, 2);
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(box.lastReceiptDatetime, 5000000000);
    EXPECT_EQ(box.giftCount, 3);

    const int64_t coin = player().coin;
    answers = {Json::valueFromStr(R"({"us": {"se": 4}, "rl": [
                   {"uri": 8, "ri": 201, "pn": 1, "pc": 0, "mect": 1, "mbst": 1, "mev": 5}]})")
                   .asMap()};
    GiftOpen::create()->request({2, 99, 1, 3}, [&] { ++current; });
    ASSERT_TRUE(finish());
    EXPECT_EQ(current, 3);
    EXPECT_EQ(player().coin, coin + 30);
    ASSERT_TRUE(player().findRuneById(8));
    EXPECT_GT(player().findRuneById(8)->registerDatetime, 0);
    EXPECT_EQ(player().state.secondEnergy, 4);
    EXPECT_EQ(box.giftCount, 0);
}

TEST_F(Requests, PurchasesBelongToTheFirstOfTheirGoods) {
    answers = {Json::valueFromStr(R"({"mtpa": 500, "bil": [3, 1], "usb": [{"sbi": 1, "c": 2}],
        "pll": [{"gi": 6, "c": 2, "rtua": 60}], "gl": [{"gi": 5, "rtuu": 3600}, {"gi": 6}, {"gi": 6}]})")
                   .asMap()};
    std::list<std::unique_ptr<ShopInfoResponse>> shop;
    ShopInfo::create()->request([&](std::vector<int>&& banners, std::list<std::unique_ptr<ShopInfoResponse>>&& goods) {
        EXPECT_EQ(banners, (std::vector<int>{3, 1}));
        shop = std::move(goods);
    });
    ASSERT_TRUE(finish());
    std::vector<int> counts;
    for (const auto& item : shop) counts.push_back(item->purchase ? item->purchase->count : 0);
    EXPECT_EQ(counts, (std::vector<int>{0, 2, 0}));
    EXPECT_NEAR(double(shop.front()->goods->remainingTermEnd.value()), double(UnixTime::getInstance()->getSecondsAfter(3600)), 5);
    EXPECT_FALSE(shop.back()->goods->remainingTermEnd);
    EXPECT_EQ(player().monthlyTotalPurchaseAmount, 500);
    EXPECT_EQ(player().findStepBonus(1)->step, 2);
}

TEST_F(Requests, PointsOfAnEventBelongToItsKinds) {
    answers = {Json::valueFromStr(R"({"mpointEventConditionList": [],
        "mpointEventPointTypeList": [{"pointType": 2, "possessionLimit": 10}, {"pointType": 2, "possessionLimit": 20}],
        "mpointEventGoodsList": [{"pointType": 2, "displayId": 2, "purchaseLimitType": 7, "rewardGroupId": 7},
                                 {"pointType": 1, "displayId": 1, "purchaseLimitType": 2, "purchaseLimitValue": 5}],
        "iuserPointEventList": [{"pointType": 2, "point": 30}, {"pointType": 9, "point": 1}],
        "iuserPointEventPurchaseCountList": [{"pointType": 1, "displayId": 1, "purchaseCount": 2}]})")
                   .asMap()};
    std::shared_ptr<EventPointParam> event;
    EventPointTop::create()->request(20, [&](std::shared_ptr<EventPointParam> param) { event = param; });
    ASSERT_TRUE(finish() && event);
    using parameter::master::EventPointType;
    EXPECT_EQ(event->pointTypes.at(EventPointType::BATTLE).possessionLimit, 10);
    EXPECT_EQ(event->pointTypes.at(EventPointType::BATTLE).acquisitionLimit, -1);
    ASSERT_EQ(event->userPoints.size(), 1u);
    EXPECT_EQ(event->userPoints.at(EventPointType::BATTLE)->point, 30);
    EXPECT_EQ(event->goods.find(EventPointType::BATTLE)->second.rewards.size(), 1u);
    std::vector<int> remaining;
    for (const auto& [type, count] : event->purchaseCounts) remaining.push_back(count->remainingCount);
    EXPECT_EQ(remaining, (std::vector<int>{3, 1}));
}

TEST_F(Requests, MissionGroupsComeInTheirOrder) {
    answers = {
        Json::valueFromStr(R"({"bmgl": [{"bmgi": 1, "ubml": []}, {"bmgi": 9, "ubml": []}, {"bmgi": 2, "rred": 8, "ubml": []},
        {"bmgi": 2, "rred": 7, "ubml": [{"bmi": 11, "c": 3, "cf": true}, {"bmi": 99}]}]})")
            .asMap()};
    MissionListGet::Groups groups;
    MissionListGet::create()->request([&](MissionListGet::Groups found) { groups = std::move(found); });
    ASSERT_TRUE(finish());
    std::vector<int> ids;
    for (const auto& group : groups) ids.push_back(group->master->basicMissionGroupId);
    EXPECT_EQ(ids, (std::vector<int>{2, 2, 1}));
    EXPECT_EQ(groups[0]->missions[0].count, 3);
    EXPECT_FALSE(groups[0]->missions[1].mission);
}

TEST_F(Requests, AProfileComesAfterTheListOfFollowedPlayers) {
    player().followListLoaded = false;
    answers = {Json::valueFromStr(R"({"fdil": [{"ui": 5, "un": "A"}]})").asMap(), Json::valueFromStr(R"({"un": "A"})").asMap()};
    bool isFollowed = false;
    UserSearch::create()->request(5, [&](auto&&...) { isFollowed = player().findFollowUser(5); });
    ASSERT_TRUE(finish());
    EXPECT_TRUE(isFollowed);
}

TEST_F(Requests, SupportersOfFollowedPlayersAreSharedWithTheList) {
    answers = {Json::valueFromStr(R"({"fdil": [{"ui": 5, "un": "A", "ul": 3, "lpc": {"ci": 100101}, "lbc": {"ci": 100101}},
        {"ui": 6, "lpc": {"ci": 100101}}, {"ui": 7, "lbc": {"ci": 999}}]})")
                   .asMap()};
    GetFollowList::create()->request(nullptr);
    ASSERT_TRUE(finish());
    ASSERT_EQ(player().followUsers.size(), 2u);
    EXPECT_TRUE(player().followListLoaded);
    EXPECT_EQ(player().followUsers[0].leaderBattleCharacter->userName, "A");

    const VariantMap supporters =
        Json::valueFromStr(R"({"efuil": [6, 5], "osl": [{"ci": 100101, "ui": 8}, {"ci": 404, "ui": 9}]})").asMap();
    answers = {supporters, supporters};
    std::vector<std::shared_ptr<BattleCharacter>> fighters;
    QuestSupporterListGet* const request = QuestSupporterListGet::create();
    request->_onGotResponse = [&](auto&& found) { fighters = found; };
    request->request();
    ProduceSupportGet::Characters trainees;
    ProduceSupportGet::create()->request([&](ProduceSupportGet::Characters found) { trainees = std::move(found); });
    ASSERT_TRUE(finish());
    ASSERT_EQ(fighters.size(), 2u);
    EXPECT_EQ(fighters[0], player().followUsers[0].leaderBattleCharacter);
    EXPECT_EQ(fighters[1]->ownerType, BattleCharacter::SUPPORTER_OR_ENEMY);
    ASSERT_EQ(trainees.size(), 3u);
    EXPECT_EQ(trainees[0]->ownerType, ProduceCharacter::SUPPORTER);
    EXPECT_EQ(trainees[1], player().followUsers[0].leaderProduceCharacter);
}

TEST_F(Requests, AJoinRequestTellsWhatCameOfIt) {
    player().setGuildId(0);
    Guild::create()->noticeInfo("bbsLastReadTime", 1, false);
    EXPECT_EQ(lastSent(), "nothing");

    answers = {{{"joinRequestGuildCount", 2}}};
    Guild::create()->requestSend(3);
    ASSERT_TRUE(finish());
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0].subText, "※앞으로 남은 3길드에 신청 가능합니다.");

    int atGuild = 0;
    std::function<void()> close;
    screens.showJoinedGuild = [&](std::function<void()> onClose) { close = std::move(onClose); };
    screens.goToGuild = [&] { ++atGuild; };
    answers = {{{"joinedGuildId", 3}}};
    Guild::create()->requestSend(3);
    ASSERT_TRUE(finish() && close);
    EXPECT_EQ(player().getGuildId(), 3);
    EXPECT_EQ(atGuild, 0);
    close();
    EXPECT_EQ(atGuild, 1);
    player().setGuildId(0);
}
