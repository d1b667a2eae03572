#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Asks before the player stops following somebody, or tells that this was done too often today. The owner sets what the
// right button does.
class PopupReleaseFollow : public PopupFrame {
public:
    static PopupReleaseFollow* create() { return make<PopupReleaseFollow>(); }
    bool init() override;
};

}  // namespace talvek::parts
