#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// What players say about a character. One object sends one request.
class Evaluation : public ApiHttp {
public:
    enum Side { PRODUCE = 1, BATTLE };
    enum Sort { NEWEST = 1, BEST_LIKED };

    struct Post {
        int64_t id = 0, userId = 0;
        std::string userName;
        int userLevel = 0, likeCount = 0;
        std::string comment;
        // The fighter that is shown with it; 0 for none.
        int64_t userBattleCharacterId = 0;
        std::string battleCharacterName;
        int battleCharacterRank = 0;
        // How far the writer has raised the character; a level of 0 tells nothing.
        int produceLevel = 0, produceAwakenCount = 0, produceRarity = 0;
    };

    static Evaluation* create(int characterId, Side side) { return make<Evaluation>(characterId, side); }
    using ApiHttp::init;
    bool init(int characterId, Side side);

    void list(Sort sort, const std::function<void(std::vector<Post>)>& onList);
    // Only the battle side shows a fighter; 0 for none.
    void write(const std::string& comment, int64_t userBattleCharacterId, const std::function<void(int64_t id)>& onWritten);
    void like(int64_t id) { send("like", VariantMap{{"internalId", id}}); }
    void remove(int64_t id, const std::function<void()>& onRemoved);

private:
    void send(const std::string& action, VariantMap params);

    int _characterId = 0;
    Side _side = PRODUCE;
};

}  // namespace talvek::api
