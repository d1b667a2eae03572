#pragma once

#include "app/parameter/master/Gacha.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEventCharacterEventBonus;
}

namespace talvek::parts {

// One result in the list of a draw, after it was credited.
class GachaResultThumbnail : public BuilderPart {
public:
    static GachaResultThumbnail* create() { return make<GachaResultThumbnail>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/gacha/GachaResultThumbnail.ccbi"); }

    void setResultInfo(const parameter::master::GachaResultInfo* result);
    void showNewBadge();
    void hideUpBadge();
    void setThemeEventBonusIcon(const parameter::master::ThemeEventCharacterEventBonus* bonus);
    void onEnter() override;

private:
    void showGetItem(int rarity);

    bool _hasOpenedDetail = false;
};

// In the member "_partsThumbnailItem", without a count.
void showDrawnItem(BuilderNode* layout, const parameter::master::Item* item);
// Nothing for a character that the player lacks.
void openOwnedCharacter(int characterId);

}  // namespace talvek::parts
