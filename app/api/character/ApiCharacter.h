#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "app/parameter/user/Missions.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Changes of the player's characters. The caller sets the callbacks, and pays: items and coins are its to subtract.

class BattleCharacterNameChange : public ApiHttp {
public:
    static BattleCharacterNameChange* create() { return make<BattleCharacterNameChange>(); }
    void request(const std::string& name, int64_t userBattleCharacterId) {
        ApiHttp::request("battle/character/change/name",
                         VariantMap{{"userBattleCharacterId", userBattleCharacterId}, {"name", name}});
    }
};

class SellBattleCharacter : public ApiHttp {
public:
    static SellBattleCharacter* create() { return make<SellBattleCharacter>(); }
    void request(const std::vector<int64_t>& userBattleCharacterIds, const std::function<void(int price)>& callback = nullptr);
};

class CharacterLevelUp : public ApiHttp {
public:
    static CharacterLevelUp* create() { return make<CharacterLevelUp>(); }
    // For so many strength balls.
    void request(int characterId, int plusLevel, int coin, int count);
    // The same, and the level that the character has then.
    void request(int characterId, int plusLevel, int coin, int count, const std::function<void(int level)>& onFinished);
};

class CharacterEvolution : public ApiHttp {
public:
    static CharacterEvolution* create() { return make<CharacterEvolution>(); }
    // Ends the tutorial of raising characters.
    void request(int characterId, int coin, int itemId, int count);
    // The same, and the login bonus that begins with it, if one does.
    using LoginBonuses = std::vector<parameter::user::LoginBonus::Character>;
    void request(int characterId, int coin, int itemId, int count, const std::function<void(const LoginBonuses&)>& onFinished);
};

class CharacterAwaken : public ApiHttp {
public:
    static CharacterAwaken* create() { return make<CharacterAwaken>(); }
    // Items: ids and counts.
    void request(int characterId, const std::vector<std::pair<int, int>>& items,
                 const std::function<void(int awakenCount)>& onFinished);
};

class ExchangeEvolutionItem : public ApiHttp {
public:
    struct Item {
        int itemId = 0;
        int count = 0;
    };

    static ExchangeEvolutionItem* create() { return make<ExchangeEvolutionItem>(); }
    void request(const std::vector<Item>& items);
};

}  // namespace talvek::api
