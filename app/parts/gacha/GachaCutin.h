#pragma once

#include "app/parts/gacha/GachaPresentation.h"

namespace talvek::parts {

// The comic panel that announces one of the rarest characters.
class GachaCutin : public GachaPresentation {
public:
    static constexpr int LOWEST_RARITY = 5;

    static GachaCutin* create() { return make<GachaCutin>(); }
    bool init() override;
    // For a lower rarity it only calls back, in the next frame.
    void runComic(int rarity, int characterId, int characterGroupId, const Callback& callback);

private:
    enum Step { CUT_IN = 1 };
    void enterStep(int step) override;
    void tap() override { skipStep(); }

    int _rarity = 0;
};

}  // namespace talvek::parts
