#include "app/api/user/ApiUserData.h"

#include "lib/Assert.h"

namespace talvek::api {

void ChangeUserName::request(const std::string& name, const std::function<void()>& callback) {
    _onSuccess = [callback](const std::string&, VariantValue&) { call(callback); };
    VariantMap params;
    params["name"] = name;
    ApiHttp::request("user/name/change", std::move(params));
}

void SetLeaderCharacter::request(int64_t id, Type type, const std::function<void()>& callback) {
    _onSuccess = [callback](const std::string&, VariantValue&) { call(callback); };
    VariantMap params;
    switch (type) {
        case PRODUCE_CHARACTER:
            params["characterId"] = id;
            return ApiHttp::request("leader/produce/character/set", std::move(params));
        case BATTLE_CHARACTER:
            params["userBattleCharacterId"] = id;
            return ApiHttp::request("leader/battle/character/set", std::move(params));
    }
    assertFailed("false", "app/api/user/ApiUserData", __LINE__);
}

}  // namespace talvek::api
