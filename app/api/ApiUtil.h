#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter::user {
class BattleCharacter;
class FollowUser;
class ProduceCharacter;
class Rune;
}  // namespace talvek::parameter::user

namespace talvek::api {

// Whose a character or rune is: the player's own, that of somebody whom he follows, or anybody else's.
struct Owner {
    // By default some stranger.
    int64_t userId = -1;
    bool isFollowed = false;

    static Owner player();
};

// What the answers of many requests have in common.
class ApiUtil {
public:
    // These leave the target as it was when the key is absent.
    static void setInt64(const VariantMap& map, const char* key, int64_t* target);
    static void setInt32(const VariantMap& map, const char* key, int32_t* target);
    static void setString(const VariantMap& map, const char* key, std::string* target);
    static void setFloat(const VariantMap& map, const char* key, float* target);
    static void setBool(const VariantMap& map, const char* key, bool* target);

    // What an answer describes; null for one that the device's tables lack, such as a character that went live since the
    // player has signed in. The lists leave those out. A character's own word on its owner's id comes first; a fighter's runes
    // are its owner's.
    static std::unique_ptr<parameter::user::ProduceCharacter> convertToProduceCharacter(const VariantMap& map, Owner owner);
    static std::unique_ptr<parameter::user::BattleCharacter> convertToBattleCharacter(const VariantMap& map, Owner owner);
    static std::unique_ptr<parameter::user::Rune> convertToRune(const VariantMap& map, Owner owner);
    static std::vector<std::shared_ptr<parameter::user::Rune>> convertToRunes(const VariantVector& list, Owner owner);
    // For the few that are not read by these.
    static void setOwner(parameter::user::BattleCharacter& fighter, Owner owner);
    static void setOwner(parameter::user::Rune& rune, Owner owner);

    // The followed players whose ids are in the list, in the order of the player's own.
    static std::vector<const parameter::user::FollowUser*> findFollowUsers(const VariantVector& userIds);

    // How often in a row a request went out again because its token was old.
    static int32_t retryCount;
};

}  // namespace talvek::api
