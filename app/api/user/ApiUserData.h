#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::user {
class BattleCharacter;
class FollowUser;
}  // namespace talvek::parameter::user

namespace talvek::api {

// The player's own profile. The caller sets the callbacks.
class UserMyDataGet : public ApiHttp {
public:
    static UserMyDataGet* create() { return make<UserMyDataGet>(); }
    void request() { ask("/user/mydata/get", VariantMap()); }
};

// Another player's profile. The callback also gets the whole answer, which has more for the profile popup.
class UserSearch : public ApiHttp {
public:
    using Callback = std::function<void(std::shared_ptr<parameter::user::FollowUser>, const VariantMap& response)>;

    static UserSearch* create() { return make<UserSearch>(); }
    void request(int64_t targetUserId, const Callback& callback);
};

class GetUserBattleCharacterList : public ApiHttp {
public:
    using Callback = std::function<void(std::vector<parameter::user::BattleCharacter>)>;

    static GetUserBattleCharacterList* create() { return make<GetUserBattleCharacterList>(); }
    void request(int64_t targetUserId, const Callback& callback);
};

// Chooses a character to show on the player's profile.
class SetLeaderCharacter : public ApiHttp {
public:
    enum Type { PRODUCE_CHARACTER, BATTLE_CHARACTER };

    static SetLeaderCharacter* create() { return make<SetLeaderCharacter>(); }
    // The id is that of the master character, or that of the player's battle character.
    void request(int64_t id, Type type, const std::function<void()>& callback);
};

class ChangeUserName : public ApiHttp {
public:
    static ChangeUserName* create() { return make<ChangeUserName>(); }
    void request(const std::string& name, const std::function<void()>& callback);
};

}  // namespace talvek::api
