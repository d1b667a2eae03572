#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class CheckBox;
}

namespace talvek {
class ScrollPageView;
}

namespace talvek::parts {

class PagerDot;

// Explains a produce course by pictures that the player pages through. Under them lies a check box: whether to show them
// again is up to the owner, who reads it or hides it.
class PopupHowtoProduce : public PopupFrame {
public:
    bool init() override;
    // The course whose pictures are shown, as many as there are.
    void setProdcueId(int produceId);

    // Null until the popup is there.
    engine::CheckBox* _checkBox = nullptr;
    SceneNode* _checkBoxNode = nullptr;

private:
    void didOpen() override;
    void addCheckBox();
    // Beyond an end the other one follows.
    void turn(int pages);
    void showPage(int page);

    ScrollPageView* _pageView = nullptr;
    PagerDot* _dots = nullptr;
};

}  // namespace talvek::parts
