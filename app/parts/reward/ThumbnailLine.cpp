/*
 * Fills a titled row of thumbnails from characters, items or rewards. The overload for rewards
 * sorts its input into characters and items and hands one of the two lists to the matching
 * overload, which clears the row and passes the thumbnails one by one to add. That hangs each on
 * the next free locator of the layout and has align centre the row anew. The size of _thumbnails
 * picks the next locator, and its order is the order on the screen. The smaller layout scales only
 * thumbnails already present, so it belongs after the filling.
 */
#include "app/parts/reward/ThumbnailLine.h"

#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr float SMALL_SCALE = 0.75f;
constexpr float SMALL_TITLE_SHIFT = -12, SMALL_THUMBNAIL_SHIFT = -5;

SceneNode* createThumbnail(const parameter::master::Character* character) {
    auto* const thumbnail = ThumbnailEventCharacter::create();
    thumbnail->setCharacter(character);
    showMembers(thumbnail, true, {"_name", "_element"});
    // Characters take no taps, so isItemTapEnabled matters for items only.
    thumbnail->_isTouchEnabled = false;
    return thumbnail;
}
}  // namespace

ThumbnailLine* ThumbnailLine::create() {
    return dynamic_cast<ThumbnailLine*>(BuilderNode::createFromFile("ccbi/parts/ThumbnailLine.ccbi"));
}

void ThumbnailLine::setParameter(const std::vector<const Character*>& characters) {
    clear();
    setLabelText("_titleLabel", "획득 가능 %s", localized(Localized::PRODUCE_CHARACTER));
    for (const Character* character : characters) add(createThumbnail(character));
}

void ThumbnailLine::setParameter(const std::vector<const Item*>& items) {
    // An empty list returns before clear, so an earlier title and row stay as they are.
    if (items.empty()) return;
    clear();
    setLabelText("_titleLabel", std::string("아이템"));
    for (const Item* item : items) addParameter(item);
}

void ThumbnailLine::addParameter(const Item* item) {
    // Callers may append to a filled row. A null item or one beyond MAX_COUNT is dropped before a
    // thumbnail is made for it.
    if (!item || _thumbnails.size() == MAX_COUNT) return;
    auto* const thumbnail = ThumbnailItem::createThumbnailItem();
    thumbnail->setThumbnailItem(item, 0);
    thumbnail->setItemRarity(item->rarityType);
    thumbnail->setTapCallback([this, item](ThumbnailItem*) {
        // The flag is read at the tap, not when the item is added, so the owner can switch it at
        // any time afterwards.
        if (isItemTapEnabled) PopupUtil::showItemInfo(*item);
    });
    add(thumbnail);
}

void ThumbnailLine::setParameter(const std::vector<const Reward*>& rewards, GiftType giftType) {
    std::vector<const Character*> characters;
    std::vector<const Item*> items;
    for (const Reward* reward : rewards) {
        if (reward->giftType == GiftType::CHARACTER) {
            // Ids that the master data does not know are skipped, here and for the items below.
            if (const Character* const character = rules().findCharacterById(reward->giftId)) characters.push_back(character);
        } else if (giftType != GiftType::CHARACTER &&
                   (reward->giftType == GiftType::ITEM || reward->giftType == GiftType::PVP_POINT ||
                    reward->giftType == GiftType::COIN)) {
            if (const Item* const item = rules().findItemById(reward->giftId)) items.push_back(item);
        }
    }
    // A row holds one kind only. If both lists were filled, the characters would be shown and the
    // items dropped.
    ASSERTED(characters.empty() || items.empty());
    if (!characters.empty()) return setParameter(characters);
    // Doubles go before the row is filled, otherwise they would use up some of the MAX_COUNT
    // places.
    Item::doUnique(items);
    setParameter(items);
}

// --- In a row.

void ThumbnailLine::clear() {
    for (const auto& thumbnail : _thumbnails) thumbnail->removeFromParent();
    _thumbnails.clear();
}

void ThumbnailLine::add(SceneNode* thumbnail) {
    if (!thumbnail || _thumbnails.size() == MAX_COUNT) return;
    // Locator names count from 1: with two thumbnails present, the next one goes to "_locator3".
    SceneNode* const locator = getVariable(format("_locator%zu", _thumbnails.size() + 1).c_str());
    if (!ASSERTED(locator)) return;
    locator->addChild(thumbnail);
    _thumbnails.emplace_back(thumbnail);
    align();
}

void ThumbnailLine::align() {
    // The places are read once, before the first move. Later the locators stand where the last
    // call put them, and centring from there would drift.
    while (_places.size() < MAX_COUNT)
        _places.push_back(getVariable(format("_locator%zu", _places.size() + 1).c_str())->getPositionX());
    // An even number of them stands between the locators' places.
    const float first = float(MAX_COUNT - _thumbnails.size()) / 2;
    for (size_t i = 0; i < _thumbnails.size(); ++i) {
        // With two thumbnails, first is (5 - 2) / 2 = 1.5, so they get the places 1.5 and 2.5:
        // halfway between _places 1 and 2, and halfway between 2 and 3. With three, first is 1,
        // floor and ceil agree, and they stand exactly on 1, 2 and 3.
        const float place = first + float(i);
        const float x = (_places[size_t(std::floor(place))] + _places[size_t(std::ceil(place))]) / 2;
        // The locator moves, not the thumbnail, which keeps its own position inside it.
        _thumbnails[i]->getParent()->setPositionX(x);
    }
}

// The title and the row are shifted from where they are now, so a second call would move them
// further, while the scales stay the same.
void ThumbnailLine::setCustomisedLayout() {
    if (SceneNode* const ground = getVariable("_backgroundSprite")) ground->setScaleY(SMALL_SCALE);
    if (SceneNode* const title = getVariable("_titleNode")) title->setPositionY(title->getPositionY() + SMALL_TITLE_SHIFT);
    if (SceneNode* const row = getVariable("_thumbnailNode")) row->setPositionY(row->getPositionY() + SMALL_THUMBNAIL_SHIFT);
    for (const auto& thumbnail : _thumbnails) thumbnail->setScale(SMALL_SCALE);
}

}  // namespace talvek::parts
