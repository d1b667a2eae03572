#pragma once

#include <functional>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A row with a name, to be tapped.
class CellNamed : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellNamed";
    static CellNamed* create() { return dynamic_cast<CellNamed*>(createFromFile("ccbi/parts/cell/CellNamed.ccbi")); }
    bool init() override;
    // Pressed together if it is long.
    void setNameLabel(const std::string& text);

    // Told the row's value.
    std::function<void(int value)> _tapCallback;
    int _tapValue = 0;
};

}  // namespace talvek::parts
