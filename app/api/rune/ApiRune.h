#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Sells, enhances and equips runes. One object sends one request.
class Rune : public ApiHttp {
public:
    // Puts the rune into a slot, or takes it out.
    struct Operation {
        int32_t positionNo = 0;
        int64_t userRuneId = 0;
        bool equipFlag = false;
    };

    static Rune* create() { return make<Rune>(); }
    void sale(const std::list<int64_t>& userRuneIds, const std::function<void(int coin)>& callback);
    // The caller sets the callbacks. Ends the rune tutorial.
    void enhance(int64_t userRuneId);
    // The same; the rune and the coins are changed as the answer says.
    void enhanceAndBook(int64_t userRuneId, const std::function<void(bool success)>& callback);
    void equipAndRelease(int64_t userBattleCharacterId, const std::vector<Operation>& operations,
                         const std::function<void()>& callback);
};

}  // namespace talvek::api
