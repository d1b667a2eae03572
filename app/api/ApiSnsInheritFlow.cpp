#include "app/api/ApiSnsInheritFlow.h"

#include "app/AppData.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "lib/Api/Api.h"
#include "lib/Assert.h"

namespace talvek::api {

namespace {

struct Network {
    SnsType type;
    const char* api;
    // The tokens' names.
    std::vector<const char*> fields;
};

const Network* findNetwork(SnsType type) {
    static const Network NETWORKS[] = {
        {SnsType::Google, "inherit/google", {"idToken"}},
        {SnsType::Facebook, "inherit/facebook", {"accessToken"}},
        {SnsType::Twitter, "inherit/twitter", {"authToken", "authTokenSecret", "twitterUserId"}},
    };
    for (const Network& network : NETWORKS)
        if (network.type == type) return &network;
    return nullptr;
}

// Whether the answer brings an account that can be signed in to.
bool isComplete(const VariantMap& account) {
    return account.at("userId").asLong() > 0 && !account.at("uuid").asString().empty() &&
           !account.at("signature").asString().empty();
}

void takeOver(const VariantMap& account) {
    appData().clearUserData();
    player().setAuthId(account.at("userId").asLong(), account.at("uuid").asString(), account.at("signature").asString());
    appData().setDeviceID(account.at("deviceId").asString());
    // Without a name it is still to be played, and an open payment waits: another account may follow.
    if (!account.at("isNameless").asBool()) skipTutorial();
}

}  // namespace

void SnsInherits::request(SnsType sns, std::vector<std::string> tokens, const std::function<void(Type)>& callback) {
    const Network* const network = findNetwork(sns);
    if (!network || !ASSERTED(tokens.size() == network->fields.size())) return;
    VariantMap params;
    for (size_t i = 0; i < tokens.size(); ++i) params[network->fields[i]] = std::move(tokens[i]);

    _onSuccess = [this, callback](const std::string&, VariantValue& response) {
        const VariantMap& account = response.asMap();
        if (!account.has("userId")) return call(callback, BACKED_UP);
        // The old account stays until the new one is known to be whole.
        if (!isComplete(account)) {
            VariantValue nothing;
            return fail(nothing, CODE_NO_RESPONSE);
        }
        takeOver(account);
        call(callback, TAKEN_OVER);
    };
    ApiHttp::request(network->api, std::move(params));
}

}  // namespace talvek::api
