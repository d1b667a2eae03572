#pragma once

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// The gachas on offer, and draws from them. The caller sets the callbacks.
class Gacha : public ApiHttp {
public:
    static Gacha* create() { return make<Gacha>(); }

    void topInfo() { ask("gacha/top", VariantMap()); }
    // With the ids of the offer, and of the button that was pressed.
    void drawRareGacha(int rareGachaId, int internalId, int buttonDisplayId) {
        _mustBeHeard = true;
        request("gacha/rare/draw",
                VariantMap{{"rareGachaId", rareGachaId}, {"internalId", internalId}, {"buttonDisplayId", buttonDisplayId}});
    }
    // Paid with an item.
    void drawOtherGacha(int priceItemId, int drawCount) {
        _mustBeHeard = true;
        request("gacha/other/draw", VariantMap{{"priceItemId", priceItemId}, {"drawCount", drawCount}});
    }
};

}  // namespace talvek::api
