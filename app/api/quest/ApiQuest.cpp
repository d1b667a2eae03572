/*
 * Carries a quest from its start through paid continues to its finish, and fetches supporters and
 * rankings. QuestStart and QuestFinish build their parameters from the stage, the party, the
 * enemies and the battle's result; the answer to a start updates player() and hands over drops and
 * boosters. For parts of later answers there are makeFirstClearReward, makeReward and
 * applyUserState, which the caller has to apply. QuestSupporterListGet sends its own request only
 * after the follow list, on which its answer relies.
 */
#include "app/api/quest/ApiQuest.h"

#include "app/api/ApiUtil.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/quest/BattleReport.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::api {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::FollowUser;
using parameter::user::Reward;

VariantMap stageParams(const parameter::master::QuestStage& stage) {
    return {{"questAreaId", stage.questAreaId}, {"difficultyType", stage.difficultyType}, {"questStageId", stage.stageId}};
}

// By slot: an empty one leaves a gap in the numbers.
VariantVector partyParams(const std::vector<BattleCharacter*>& party) {
    // Slots count from 1: A, nothing, B is sent as 1 and 3.
    VariantVector list;
    for (size_t i = 0; i < party.size(); ++i)
        if (party[i]) list.emplace_back(battle_report::partyEntry(int(i) + 1, *party[i]));
    return list;
}

// Numbered within each wave.
VariantVector enemyParams(const std::vector<std::shared_ptr<QuestStartEnemyRequest>>& enemies) {
    // The enemies must come sorted by wave, from 1 on and with no wave left out, or the assertion
    // below is raised. Waves 1, 1, 2 give the numbers 1, 2, 1.
    VariantVector list;
    int wave = 1;
    int number = 0;
    for (const auto& enemyParam : enemies) {
        if (enemyParam->wave != wave) {
            ++wave;
            number = 0;
            if (enemyParam->wave != wave) assertFailed("wave == enemyParam->wave", __FILE__, __LINE__);
        }
        list.emplace_back(VariantMap{{"wave", enemyParam->wave},
                                     {"internalId", ++number},
                                     {"rank", enemyParam->rank},
                                     {"bossFlag", enemyParam->bossFlag}});
    }
    return list;
}

// The wave stays with each drop, since the enemies' numbers start again in every wave. Order and
// duplicates are left as the server sent them.
std::vector<QuestStart::Drop> readDrops(const VariantVector& list) {
    std::vector<QuestStart::Drop> drops;
    for (const VariantValue& entry : list) {
        const VariantMap& map = entry.asMap();
        drops.push_back({map.at("w").asInt(),
                         map.at("ii").asInt(),
                         {map.at("fe").asInt(), map.at("c").asInt(), map.at("sb").asInt(), map.at("fg").asInt()}});
    }
    return drops;
}

}  // namespace

void QuestStart::request(const parameter::master::QuestStage* stage, const std::vector<BattleCharacter*>& party,
                         const std::vector<std::shared_ptr<QuestStartEnemyRequest>>& enemies) {
    onAnswer({"drl", "us"}, [this](const VariantMap& answer) {
        // _onGotResponse is looked up when the answer arrives, not when the request is made. If it
        // is missing then, the handler stops before the player's state is touched.
        if (!ASSERTED(_onGotResponse)) return;
        player().setUserState(answer.at("us").asMap(), false);
        call(_onGotResponse, readDrops(answer.at("drl").asVector()),
             std::vector<parts::ActiveBoosterType>{parts::ActiveBoosterType(answer.at("coinActiveBoosterType").asInt()),
                                                   parts::ActiveBoosterType(answer.at("strengthBallActiveBoosterType").asInt())});
    });
    // Replaces whatever _onFailure held. The details of the failure are dropped, and _onError is
    // told only that there was one.
    _onFailure = [this](const std::string&, VariantValue&, int) { call(_onError); };

    VariantMap params = stageParams(*stage);
    params["ownBattleCharacters"] = partyParams(party);
    params["enemyBattleCharacters"] = enemyParams(enemies);
    ApiHttp::request(isTutorialFinished() ? "quest/start" : "tutorial/quest/start", std::move(params));
}

void QuestFinish::request(const parameter::master::QuestStage* stage, const scene::BattleResult& result) {
    const bool isWon = result.type == BattleResultType::WIN;
    VariantMap params{{"brt", result.type},
                      {"qai", stage->questAreaId},
                      {"dt", stage->difficultyType},
                      {"qsi", stage->stageId},
                      {"ownBattleCharacters", battle_report::party(result)},
                      {"esl", VariantVector()},
                      {"wbcil", VariantVector()},
                      {"dr", battle_report::drops(result)},
                      {"kel", battle_report::defeatedProducedEnemies(result)}};
    // The keys esl and wbcil are sent in any case, with empty lists unless the battle was won,
    // while ct is there only after a victory.
    if (isWon) {
        params["ct"] = result.gameTime;
        params["esl"] = battle_report::skills(result, battle_report::SkillOrder::APPEARANCE);
        params["wbcil"] = battle_report::characterIds(result);
    }
    ApiHttp::request("quest/finish", std::move(params));
}

std::unique_ptr<Reward> QuestFinish::makeFirstClearReward(const VariantMap& map) {
    auto reward = std::make_unique<Reward>();
    reward->giftId = map.at("gi").asInt();
    reward->giftType = parameter::master::GiftType(map.at("gt").asInt());
    reward->count = map.at("c").asInt();
    return reward;
}

std::unique_ptr<Reward> QuestFinish::makeReward(const VariantMap& map) {
    auto reward = makeFirstClearReward(map);
    reward->characterId = map.at("ci").asInt();
    // r holds a single rune, so it is wrapped in a list for convertToRunes. It counts only for a
    // gift of type RUNE; an empty one adds no runes.
    const VariantMap& rune = parameter::getSafeMap(map, "r");
    if (reward->giftType == parameter::master::GiftType::RUNE && !rune.empty())
        reward->runes = ApiUtil::convertToRunes({rune}, Owner::player());
    return reward;
}

// getExp takes a gain, so the total held is subtracted from te. Its result goes back to the
// caller, whereas bookAmounts in PvpAnswers.cpp drops it.
const parameter::master::UserLevel* QuestFinish::applyUserState(const VariantMap& map) {
    player().setUserState(map, true);
    // Experience is never lost, so an answer without it brings none.
    return player().state.getExp(parameter::getSafeMapI64(map, "te", player().state.totalExp) - player().state.totalExp);
}

void QuestContinue::request(const parameter::master::QuestStage* stage, const std::function<void()>& onPaid) {
    onAnswer({}, [onPaid](const VariantMap& answer) {
        // The money is updated first, so onPaid already sees what is left.
        player().setUserMoney(answer.at("um").asMap());
        call(onPaid);
    });
    ApiHttp::request("quest/continue", stageParams(*stage));
}

void QuestSupporterListGet::request() {
    onAnswer({}, [this](const VariantMap& answer) {
        std::vector<std::shared_ptr<BattleCharacter>> supporters;
        // Followed players come before the others. Those without a leader are skipped.
        for (const FollowUser* user : ApiUtil::findFollowUsers(answer.at("efuil").asVector()))
            if (user->leaderBattleCharacter) supporters.push_back(user->leaderBattleCharacter);
        // No owner is named for these characters. An entry that can't be converted gives null and
        // is left out.
        for (const VariantValue& entry : answer.at("osl").asVector())
            if (auto supporter = ApiUtil::convertToBattleCharacter(entry.asMap(), {})) supporters.push_back(std::move(supporter));
        call(_onGotResponse, std::move(supporters));
    });
    // The handler matches entries of the answer with FollowUser records, so the follow list has to
    // be there first.
    GetFollowList::sendAfter(this, [this] { ask("quest/supporter/list/get", VariantMap()); });
}

// No handler is set here or in QuestSkillRankGet, so the caller has to set one before the call.
void QuestCharacterRankGet::request(int questAreaId, int questStageId) {
    ask("quest/character/rank/get", VariantMap{{"questAreaId", questAreaId}, {"questStageId", questStageId}});
}

void QuestSkillRankGet::request(int questAreaId, int questStageId) {
    ask("quest/skill/rank/get", VariantMap{{"questAreaId", questAreaId}, {"questStageId", questStageId}});
}

}  // namespace talvek::api
