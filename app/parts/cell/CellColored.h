#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A short word on a coloured plate. It knows whether a finger is on it.
class CellColored : public BuilderPart {
public:
    enum class Color { BLUE, RED };

    static CellColored* create() { return make<CellColored>(); }
    bool init() override;
    void setParameter(Color color, const std::string& text);
    void setColor(Color color);
    void setText(const std::string& text);
    bool isPressed() const { return _isPressed; }

protected:
    void setupHandler() override;

private:
    bool _isPressed = false;
};

}  // namespace talvek::parts
