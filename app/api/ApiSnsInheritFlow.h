#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/Api/ApiHttp.h"
#include "lib/platform/ExternalApplyBridge.h"

namespace talvek::api {

// Ties the player's account to a social network's, or takes over the one that is tied to it already.
class SnsInherits : public ApiHttp {
public:
    enum Type { BACKED_UP = 1, TAKEN_OVER };

    static SnsInherits* create() { return make<SnsInherits>(); }
    // With the network's tokens: one, or three of Twitter.
    void request(SnsType sns, std::vector<std::string> tokens, const std::function<void(Type)>& callback);
};

}  // namespace talvek::api
