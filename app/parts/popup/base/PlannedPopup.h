#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Planned: stands for a popup that is still to be written, and goes with the last of them.
class PlannedPopup : public PopupFrame {
public:
    bool init() override {
        if (!PopupFrame::init(PopupType::Small, ButtonNum::Two)) return false;
        setDetailText("준비 중입니다.");
        setButton(ButtonType::Left, ButtonSprite::Close);
        setButton(ButtonType::Right, ButtonSprite::Confirm);
        setButtonCallback(ButtonType::Right, [this](PopupFrame*) { onBackKeyEventRecieved(); });
        return true;
    }
};

}  // namespace talvek::parts
