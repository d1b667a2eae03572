#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/parameter/master/Records.h"

namespace talvek::parameter {

namespace user {
class BattleCharacter;
class ProduceCharacter;
class Rune;
}  // namespace user

// An item of the chat. Whoever keeps items over a download calls `invalidate` before it and `validate` after it, which is
// false for an item that can't be shown any more.
class ChatData {
public:
    enum Type : int32_t {
        USER_POST = 1,
        TOWER,
        RUNE,
        PRODUCE_S_RANK,
        INFORMATION,
        GET_RARE_5,
        EVOLUTION,
        SHARE_BATTLE_CHARACTER,
        DATE
    };
    enum BoardType : int32_t { WORLD, GUILD };

    explicit ChatData(Type type_) : type(type_) {}
    virtual ~ChatData() = default;
    virtual bool validate() { return true; }
    virtual void invalidate() {}

    int32_t type;
    int32_t boardType = WORLD;
    // Only guild boards tell it.
    int64_t time = 0;
};

using ChatType = ChatData::Type;
using ChatTag = ChatData::BoardType;

struct ChatUser {
    int64_t userId = 0;
    // Only guild boards tell them.
    int32_t iconType = 0;
    int32_t iconId = 0;
    std::string userName;
};

// An item that comes from a player.
class ChatDataPoster : public ChatData, public ChatUser {
public:
    using ChatData::ChatData;
};

class ChatDataUserPost : public ChatDataPoster {
public:
    ChatDataUserPost() : ChatDataPoster(USER_POST) {}
    std::string message;
};

class ChatDataTower : public ChatDataPoster {
public:
    ChatDataTower() : ChatDataPoster(TOWER) {}
    int32_t challengeQuestStageId = 0;
    int32_t difficultyType = 0;
};

class ChatDataRune : public ChatDataPoster {
public:
    ChatDataRune() : ChatDataPoster(RUNE) {}
    bool validate() override;
    void invalidate() override;
    int32_t runeId = 0;
    std::shared_ptr<user::Rune> rune;
};

class ChatDataProduceSRank : public ChatDataPoster {
public:
    ChatDataProduceSRank() : ChatDataPoster(PRODUCE_S_RANK) {}
    bool validate() override;
    void invalidate() override;
    int32_t characterId = 0;
    bool firstTimeFlag = false;
    std::shared_ptr<user::BattleCharacter> battleCharacter;
};

class ChatInformation : public ChatData {
public:
    explicit ChatInformation(std::string message_ = {}) : ChatData(INFORMATION), message(std::move(message_)) {}
    std::string message;
    bool fixingFlag = false;
    // Stands only in the list: no news to a player who is busy elsewhere.
    bool isQuiet = false;
};

class ChatDataGetRare5 : public ChatDataPoster {
public:
    ChatDataGetRare5() : ChatDataPoster(GET_RARE_5) {}
    bool validate() override;
    void invalidate() override { master = nullptr; }
    int32_t characterId = 0;
    const master::Character* master = nullptr;
};

class ChatDataEvolution : public ChatDataPoster {
public:
    ChatDataEvolution() : ChatDataPoster(EVOLUTION) {}
    bool validate() override;
    void invalidate() override;
    int32_t characterId = 0;
    bool firstTimeFlag = false;
    std::shared_ptr<user::ProduceCharacter> produceCharacter;
};

class ChatDataShareBattleCharacter : public ChatDataPoster {
public:
    ChatDataShareBattleCharacter() : ChatDataPoster(SHARE_BATTLE_CHARACTER) {}
    bool validate() override;
    void invalidate() override;
    int32_t characterId = 0;
    std::shared_ptr<user::BattleCharacter> battleCharacter;
};

}  // namespace talvek::parameter
