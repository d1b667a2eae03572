#pragma once

#include "app/parameter/master/CharacterTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// A character at a glance: card, name, element and style.
class PopupCheckProduceCharacter : public PopupFrame {
public:
    static PopupCheckProduceCharacter* create() { return make<PopupCheckProduceCharacter>(); }
    bool init() override;
    // A rarity of 0 is the character's own.
    void setCharacter(const parameter::master::Character* character, int rarity);
};

}  // namespace talvek::parts
