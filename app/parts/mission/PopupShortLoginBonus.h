#pragma once

#include <vector>

#include "app/parameter/user/Missions.h"
#include "app/parts/mission/LoginBonusPages.h"

namespace talvek::parts {

// The login bonuses that a character brings: for a limit break, or for a first high rank.
class PopupShortLoginBonus : public LoginBonusPages {
public:
    using Entries = std::vector<parameter::user::LoginBonus::Character>;

    // Null without entries.
    static PopupShortLoginBonus* create(const Entries& entries) { return make<PopupShortLoginBonus>(entries); }
    // Opens one, turns its pages and removes it after the last. Without entries `onFinished` is called at once.
    static void showAll(const Entries& entries, SceneNode* parent, std::function<void()> onFinished);
    using LoginBonusPages::init;
    bool init(const Entries& entries);

    // Without a parent it plays its opening again.
    void open(SceneNode* parent, bool = true);
    // Shows the next entry.
    using LoginBonusPages::update;
    void update();
    // It goes on to the next entry if `hasNext`, and else removes the popup.
    std::function<void()> _decideCallback;

private:
    void show();
    void goOn() override { call(_decideCallback); }

    Entries _entries;
};

}  // namespace talvek::parts
