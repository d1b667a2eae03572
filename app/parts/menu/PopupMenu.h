#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The game's menu. What it opens lies on top of it.
class PopupMenu : public PopupFrame {
public:
    static PopupMenu* create() { return make<PopupMenu>(); }
    bool init() override;
    void onEnter() override;

private:
    void updateGiftCount();
};

}  // namespace talvek::parts
