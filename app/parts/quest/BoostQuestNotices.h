#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// On the quest map: leads into the strength-ball quest and tells how often it can still be cleared.
class BannerBoostQuest : public BuilderPart {
public:
    static BannerBoostQuest* create() { return make<BannerBoostQuest>(); }
    bool init() override;
    // Reads the count anew; the banner doesn't notice a change by itself.
    void setView();

    std::function<void()> tapCallback;
};

// The same count, as a note over the quest's stages.
class BoostQuestCaution : public BuilderPart {
public:
    static BoostQuestCaution* create() { return make<BoostQuestCaution>(); }
    bool init() override;
    void setView();
};

}  // namespace talvek::parts
