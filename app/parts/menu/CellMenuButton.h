#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// An entry of a menu: picture, text, and marks for the selected one and for news, "_select" and "_badge".
class CellMenuButton : public BuilderPart {
public:
    static CellMenuButton* create() { return make<CellMenuButton>(); }
    bool init() override;
    std::function<void(CellMenuButton* cell)> _buttonCallback;
};

}  // namespace talvek::parts
