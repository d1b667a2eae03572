#pragma once

#include <vector>

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

class CellProduceCharacterBonus;

// What a character brings to a produce run as it grows: as a partner by its level, as the main character by its
// awakenings. Fill it once.
class PopupProduceCharacterBonus : public PopupFrame {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;

    bool init() override;
    void setCharacterBonusList(const ProduceCharacter* character);
    void setMainCharacterBonusList(const ProduceCharacter* character);
    // When the popup has opened.
    std::function<void()> openedCallback;

private:
    void didOpen() override;
    // Stacks the steps, the first one on top.
    void showCells(const std::vector<CellProduceCharacterBonus*>& cells, float spacing);
};

}  // namespace talvek::parts
