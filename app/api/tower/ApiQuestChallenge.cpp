#include "app/api/tower/ApiQuestChallenge.h"

#include "app/api/ApiUtil.h"
#include "app/api/quest/BattleReport.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"

namespace talvek::api {

void QuestChallenge::start(int challengeQuestId, int questStageId, int difficultyType,
                           const std::vector<parameter::user::BattleCharacter*>& party) {
    VariantVector entries;
    for (const auto* character : party)
        if (character) entries.emplace_back(battle_report::partyEntry(int(entries.size()) + 1, *character));
    request("challengequest/start/", VariantMap{{"challengeQuestId", challengeQuestId},
                                                {"questStageId", questStageId},
                                                {"difficultyType", difficultyType},
                                                {"ownBattleCharacters", std::move(entries)}});
}

void QuestChallenge::finish(int challengeQuestId, int questStageId, int difficultyType, const scene::BattleResult& result) {
    VariantMap params{{"cqi", challengeQuestId},
                      {"qsi", questStageId},
                      {"dt", difficultyType},
                      {"ownBattleCharacters", battle_report::party(result)},
                      {"brt", result.type}};
    if (result.type == BattleResultType::WIN) {
        params["ct"] = result.gameTime;
        params["wbcil"] = battle_report::characterIds(result);
        params["esl"] = battle_report::skills(result, battle_report::SkillOrder::TABLE);
        params["kel"] = battle_report::defeatedEnemies(result);
    }
    request("challengequest/finish", std::move(params));
}

void QuestChallenge::getGuildMember(int challengeQuestId, int difficultyType) {
    ask("challengequest/guild/member/progress/get/",
        VariantMap{{"challengeQuestId", challengeQuestId}, {"difficultyType", difficultyType}});
}

void QuestChallenge::getRanking(int challengeQuestId, int difficultyType) {
    ask("challengequest/user/rank/get", VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}});
}

void QuestChallenge::getSkillRanking(int challengeQuestId, int difficultyType, int layerOrder) {
    ask("/challengequest/skill/rank/get", VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}, {"qlo", layerOrder}});
}

void QuestChallenge::getCharacterRanking(int challengeQuestId, int difficultyType, int layerOrder) {
    ask("/challengequest/character/rank/get", VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}, {"qlo", layerOrder}});
}

void QuestChallenge::onStarted(std::function<void()> callback) {
    onAnswer({"us"}, [callback = std::move(callback)](const VariantMap& answer) {
        player().setUserState(answer.at("us").asMap(), false);
        call(callback);
    });
}

void QuestChallenge::onProgresses(std::function<void(const parameter::tower::FriendsByFloor&)> callback) {
    onAnswer({}, [callback = std::move(callback)](const VariantMap& answer) {
        parameter::tower::FriendsByFloor friends;
        for (const VariantValue& entry : answer.at("progresses").asVector()) {
            const VariantMap& member = entry.asMap();
            friends[member.at("p").asInt()].push_back(
                {member.at("ii").asInt(), member.at("l").asInt(), member.at("ri").asInt(), member.at("un").asString()});
        }
        call(callback, friends);
    });
}

void QuestChallenge::onRanking(std::function<void(std::vector<parameter::tower::RankingEntry>)> callback) {
    onAnswer({}, [callback = std::move(callback)](const VariantMap& answer) {
        std::vector<parameter::tower::RankingEntry> entries;
        for (const VariantValue& entry : answer.at("url").asVector()) {
            const VariantMap& row = entry.asMap();
            auto leader = row.has("lpc") ? ApiUtil::convertToProduceCharacter(row.at("lpc").asMap(), {}) : nullptr;
            entries.push_back({row.at("ul").asInt(), row.at("rd").asLong(), row.at("un").asString(), std::move(leader)});
        }
        call(callback, std::move(entries));
    });
}

}  // namespace talvek::api
