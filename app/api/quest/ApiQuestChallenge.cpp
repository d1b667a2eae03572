#include "app/api/quest/ApiQuestChallenge.h"

#include "app/api/quest/BattleReport.h"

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
    request("challengequest/guild/member/progress/get/",
            VariantMap{{"challengeQuestId", challengeQuestId}, {"difficultyType", difficultyType}});
}

void QuestChallenge::getRanking(int challengeQuestId, int difficultyType) {
    request("challengequest/user/rank/get", VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}});
}

void QuestChallenge::getSkillRanking(int challengeQuestId, int difficultyType, int layerOrder) {
    request("/challengequest/skill/rank/get", VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}, {"qlo", layerOrder}});
}

void QuestChallenge::getCharacterRanking(int challengeQuestId, int difficultyType, int layerOrder) {
    request("/challengequest/character/rank/get",
            VariantMap{{"cqi", challengeQuestId}, {"dt", difficultyType}, {"qlo", layerOrder}});
}

}  // namespace talvek::api
