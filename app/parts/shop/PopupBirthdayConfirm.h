/*
 * Small popup that shows a birthday, as ready text, between a No and a Yes button. No callback is
 * set here, so whoever creates it has to say what Yes does.
 */
#pragma once

#include "app/parts/popup/base/PopupFrame.h"
#include "lib/Localized.h"

namespace talvek::parts {

// Asks whether the birthday is right, since it can't be changed.
class PopupBirthdayConfirm : public PopupFrame {
public:
    static PopupBirthdayConfirm* create(const std::string& birthday) { return make<PopupBirthdayConfirm>(birthday); }

    bool init(const std::string& birthday) {
        // Has to succeed before the label is set, since content() comes from the layout named
        // here.
        if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/shop/cesa/PopupBirthdayConfirm.ccbi")) return false;
        content()->setLabelText("_dateLabel", birthday);
        setTitle(localized(Localized::CONFIRM));
        setButton(ButtonType::Left, ButtonSprite::No);
        setButton(ButtonType::Right, ButtonSprite::Yes);
        return true;
    }
};

}  // namespace talvek::parts
