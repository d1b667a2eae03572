/*
 * Fills one small card from a draw result and from the player's record as it stands after
 * crediting. That record decides between the badge for a new character and the item given for a
 * repeated one. The two free functions, which show an item and open a character's details, also
 * serve the large single result.
 */
#include "app/parts/gacha/GachaResultThumbnail.h"

#include <algorithm>
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

void showDrawnItem(BuilderNode* layout, const master::Item* item) {
    // Null hides the node, so callers can pass on a failed lookup directly.
    showMembers(layout, item != nullptr, {"_nodeItem"});
    if (!item) return;
    auto* const thumbnail = layout->getVariableAs<ThumbnailItem*>("_partsThumbnailItem");
    thumbnail->setThumbnailItem(item, 1);
    thumbnail->setItemRarity(item->rarityType);
    // Hidden last, once the thumbnail has been filled with its count of 1.
    showMembers(thumbnail, false, {"_num"});
}

void openOwnedCharacter(int characterId) {
    if (const auto* const owned = player().findProduceCharacter(characterId)) ThumbnailEventCharacter::openDetail(owned);
}

void GachaResultThumbnail::setResultInfo(const master::GachaResultInfo* result) {
    const int id = result->characterId;
    // The id must be known to the master data, because the character is used below without a null
    // check.
    const master::Character* const character = rules().findCharacterById(id);
    const user::ProduceCharacter* const owned = player().findProduceCharacter(id);
    const int awakenCount = owned ? owned->awakenCount : 0;

    auto* const card = layout()->getVariableAs<ThumbnailEventCharacter*>("_partsThumbnailEventCharacter");
    card->setCharacter(character);
    showMembers(card, false, {"_awakenCountNode"});
    // The id is captured by value, so the callback does not depend on how long the result lives.
    card->_tapCallback = [this, id](auto*, const Vec2&) {
        // The first tap sets the flag and later ones do nothing until onEnter() clears it, so a
        // double tap opens one detail view.
        if (!std::exchange(_hasOpenedDetail, true)) openOwnedCharacter(id);
    };
    layout()->setLabelText("_labelPlus", "+%d", std::min(awakenCount, user::ProduceCharacter::MAX_AWAKEN_COUNT));
    layout()->setLabelText("_labeName", character->name);
    // The first copy leaves the count at 0, and a repeated one has already raised it to 1 or more.
    if (awakenCount == 0)
        showNewBadge();
    else
        showGetItem(character->rarityType);
}

void GachaResultThumbnail::showNewBadge() {
    showMembers(layout(), true, {"_nodeNewBadge"});
    showMembers(layout(), false, {"_nodeItem", "_nodeUp"});
}

void GachaResultThumbnail::hideUpBadge() { showMembers(layout(), false, {"_nodeUp"}); }

void GachaResultThumbnail::showGetItem(int rarity) {
    showMembers(layout(), false, {"_nodeNewBadge"});
    showDrawnItem(layout(), rules().findItemByPurposeTypeAndRarityType(master::Item::PurposeType::EVOLUTION, rarity));
}

void GachaResultThumbnail::setThemeEventBonusIcon(const master::ThemeEventCharacterEventBonus* bonus) {
    layout()->getVariableAs<ThumbnailEventCharacter*>("_partsThumbnailEventCharacter")->setThemeEventBonus(bonus);
}

void GachaResultThumbnail::onEnter() {
    BuilderPart::onEnter();
    _hasOpenedDetail = false;
}

}  // namespace talvek::parts
