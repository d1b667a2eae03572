#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class CharacterBonus;
}

namespace talvek::parts {

// One line of a list of bonuses: a title ("titleLabel"), the bonus's name and its value.
class ProduceCharacterBonusLabel : public BuilderPart {
public:
    static ProduceCharacterBonusLabel* create() { return make<ProduceCharacterBonusLabel>(); }
    bool init() override;

    void setTitle(const std::string& text) { layout()->setLabelText("titleLabel", text); }
    void setCharacterBonus(const parameter::master::CharacterBonus* bonus);
    // For a bonus that is new or has grown.
    void setColorLeftLabel();
    void setColorRightLabel();
    void addUpArrow();
};

}  // namespace talvek::parts
