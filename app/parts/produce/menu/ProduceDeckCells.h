#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

class ThumbnailEventCharacter;

// Somebody whom the main character has met in the run: a card, the bond, and a button to see how strong they are.
class ProduceDeckMobCharacterCell : public BuilderPart {
public:
    bool init() override;
    void setOhterCharacterData(const parameter::user::AcquaintanceCharacter* character);
    std::function<void(const SceneNode* button)> _strengthCallback;
};

// The same for a companion.
class ProduceDeckStoCharacterCell : public BuilderPart {
public:
    bool init() override;
    void setAcquaintanceCharacterData(const parameter::user::AcquaintanceCharacter* character);
    // After the character; null for none.
    void setThemeEvent(const parameter::master::ThemeEvent* event);

private:
    ThumbnailEventCharacter* _thumbnail = nullptr;
};

// Fills a layout's "_partsThumbnailEventcharacter" and "_partsGaugeAcquaintanceEvaluation".
void showBond(const BuilderNode* layout, const parameter::user::AcquaintanceCharacter* character);
// Opens a teammate as it would fight in the next match. False for anybody else.
bool showStrength(const parameter::user::AcquaintanceCharacter& character);

}  // namespace talvek::parts
