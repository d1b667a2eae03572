#pragma once

#include <memory>

#include "app/parameter/user/Rune.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

class RuneDetail;

// A rune with its options. One of the player's own can have two buttons, whose meaning the owner knows.
class PopupCheckRune : public PopupFrame {
public:
    using Rune = parameter::user::Rune;

    // Only to look at, opened on the running scene.
    static PopupCheckRune* show(const Rune* rune);
    // The same for a rune of any player. Others' runes come from the server; an own one that is gone opens nothing.
    static void showWithId(int64_t userId, int64_t userRuneId);

    static PopupCheckRune* create() { return make<PopupCheckRune>(); }
    bool init() override;
    void setUserRune(const Rune* rune);
    void setVisibleButton(bool visible, bool isLeft);
    void setTappedButton(std::function<void(const Rune& rune, bool isLeft)> callback);
    void setHideEquipBadge();

    void onEnter() override;

private:
    RuneDetail* _detail = nullptr;
    // Kept where nobody else does, and where a page above may sell it.
    std::shared_ptr<const Rune> _rune;
    bool _wasWorn = false;
};

}  // namespace talvek::parts
