#pragma once

#include <functional>
#include <vector>

#include "app/parameter/Tower.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::scene {
class BattleResult;
}

namespace talvek::api {

// The tower of the challenge quest: battles for its floors, and how others fare. One object sends one request, and the
// caller sets the callbacks. The answer to `finish` reads like that of `QuestFinish`.
class QuestChallenge : public ApiHttp {
public:
    static QuestChallenge* create() { return make<QuestChallenge>(); }

    // Empty places of the party are left out.
    void start(int challengeQuestId, int questStageId, int difficultyType,
               const std::vector<parameter::user::BattleCharacter*>& party);
    void finish(int challengeQuestId, int questStageId, int difficultyType, const scene::BattleResult& result);

    void getGuildMember(int challengeQuestId, int difficultyType);
    void getRanking(int challengeQuestId, int difficultyType);
    // For a range of floors.
    void getSkillRanking(int challengeQuestId, int difficultyType, int layerOrder);
    void getCharacterRanking(int challengeQuestId, int difficultyType, int layerOrder);

    // --- In place of `_onSuccess`, before the request is sent.
    // The energy is booked first.
    void onStarted(std::function<void()> callback);
    void onFinished(std::function<void(const VariantMap& answer)> callback) { onAnswer({"us"}, std::move(callback)); }
    void onProgresses(std::function<void(const parameter::tower::FriendsByFloor&)> callback);
    void onRanking(std::function<void(std::vector<parameter::tower::RankingEntry>)> callback);
};

}  // namespace talvek::api
