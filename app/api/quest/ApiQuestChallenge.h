#pragma once

#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::scene {
class BattleResult;
}
namespace talvek::parameter::user {
class BattleCharacter;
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
};

}  // namespace talvek::api
