#pragma once

#include <vector>

#include "app/parameter/user/Missions.h"
#include "app/parts/mission/CellLoginBonus.h"
#include "app/parts/mission/LoginBonusPages.h"

namespace talvek::parts {

// The calendars of the login bonuses that last a few days. A tap anywhere goes on.
class PopupLoginBonus : public LoginBonusPages {
public:
    using Entries = std::vector<parameter::user::LoginBonus::Daily>;

    // Null without entries.
    static PopupLoginBonus* create(const Entries& entries) { return make<PopupLoginBonus>(entries); }
    using LoginBonusPages::init;
    bool init(const Entries& entries);

    // Without a parent it plays its opening again.
    void open(SceneNode* parent);
    void stamp() override;
    // Shows the next entry.
    using LoginBonusPages::update;
    void update();
    void close();
    std::function<void()> _nextCallback, _closedCallback;

private:
    void setupRewardParameters();
    void resetCcbNode();
    void showSpecialReward(size_t slotCount);
    void play(const char* timeline, std::function<void()> onEnd);
    void goOn() override { call(_nextCallback); }

    Entries _entries;
    CellLoginBonus::Rewards _rewards;
    BuilderNode* _calendar = nullptr;
};

}  // namespace talvek::parts
