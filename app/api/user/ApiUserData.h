#pragma once

#include <functional>
#include <string>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

class ChangeUserName : public ApiHttp {
public:
    static ChangeUserName* create() { return make<ChangeUserName>(); }
    void request(const std::string& name, const std::function<void()>& callback);
};

// Chooses a character to show on the player's profile.
class SetLeaderCharacter : public ApiHttp {
public:
    enum Type { PRODUCE_CHARACTER, BATTLE_CHARACTER };

    static SetLeaderCharacter* create() { return make<SetLeaderCharacter>(); }
    // The id is that of the master character, or that of the player's battle character.
    void request(int64_t id, Type type, const std::function<void()>& callback);
};

}  // namespace talvek::api
