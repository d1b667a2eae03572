#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Leads to a guide of the game and to its videos, both outside. The server is told where the player goes.
class Popupwiki : public PopupFrame {
public:
    static Popupwiki* create() { return make<Popupwiki>(); }
    bool init() override;

private:
    void setupCells();
};

}  // namespace talvek::parts
