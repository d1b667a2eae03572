/*
 * Keeps the list of waiting gifts and remembers on the device which ones the player has seen.
 * Adding, removing and `readAll` set `giftCount` to the length of the list, which replaces
 * whatever others have added to it meanwhile. The seen ids are read from the store when `isNew`
 * first needs them, and `readAll` writes them back.
 */
#include "app/parameter/user/GiftManager.h"

#include <algorithm>

#include "lib/LocalStorage.h"
#include "lib/Singleton.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::user {

namespace {
constexpr auto KEY_VIEWED_GIFT_IDS = "VIEWED_USER_GIFT_IDS";

Singleton<GiftManager> instance;
}  // namespace

GiftManager* GiftManager::getInstance() { return instance.get(); }
void GiftManager::destroyInstance() { instance.destroy(); }

void GiftManager::addGift(std::shared_ptr<Gift> gift) {
    const auto listed =
        std::find_if(gifts.begin(), gifts.end(), [&](const auto& each) { return each->userGiftId == gift->userGiftId; });
    // Decided before `gift` is moved into the list. One that replaces a listed gift does not count
    // as new.
    gift->newFlag = listed == gifts.end() && isNew(gift->userGiftId);
    if (listed != gifts.end())
        *listed = std::move(gift);
    else
        gifts.push_back(std::move(gift));
    giftCount = int32_t(gifts.size());
}

std::shared_ptr<Gift> GiftManager::getGift(int64_t userGiftId) const {
    const auto found = std::find_if(gifts.begin(), gifts.end(), [=](const auto& gift) { return gift->userGiftId == userGiftId; });
    return found != gifts.end() ? *found : nullptr;
}

void GiftManager::removeIf(const std::function<bool(const Gift&)>& test) {
    gifts.erase(std::remove_if(gifts.begin(), gifts.end(), [&](const auto& gift) { return test(*gift); }), gifts.end());
    giftCount = int32_t(gifts.size());
}

void GiftManager::openGift(int64_t userGiftId) {
    removeIf([=](const Gift& gift) { return gift.userGiftId == userGiftId; });
}

void GiftManager::removeLimitGift() {
    // A gift goes when less than one whole second is left.
    removeIf([](const Gift& gift) { return UnixTime::getInstance()->getRemainingSecondsFrom(gift.limitDatetime) < 1; });
}

const std::vector<std::shared_ptr<Gift>>& GiftManager::getGiftList() {
    removeLimitGift();
    return gifts;
}

// The store is read once; afterwards the ids in memory answer until `reset`.
bool GiftManager::isNew(int64_t userGiftId) {
    if (!_viewedLoaded) {
        _viewedLoaded = true;
        _viewedGiftIds = StringUtil::splitToLong(LocalStorage::getInstance()->getStringForKey(KEY_VIEWED_GIFT_IDS, ""), ',');
    }
    return std::find(_viewedGiftIds.begin(), _viewedGiftIds.end(), userGiftId) == _viewedGiftIds.end();
}

void GiftManager::readAll() {
    // Only the gifts listed now are remembered, so ids of gifts that are gone don't pile up in the
    // store.
    _viewedGiftIds.clear();
    for (const auto& gift : gifts) {
        gift->newFlag = false;
        _viewedGiftIds.push_back(gift->userGiftId);
    }
    LocalStorage::getInstance()->setStringForKey(KEY_VIEWED_GIFT_IDS, StringUtil::toString(_viewedGiftIds, ','));
    _viewedLoaded = true;
    giftCount = int32_t(gifts.size());
}

void GiftManager::setTimer(int64_t seconds) { _refreshDeadline = UnixTime::getInstance()->getSecondsAfter(seconds); }
int64_t GiftManager::getElapsedSeconds() const { return UnixTime::getInstance()->getRemainingSecondsFrom(_refreshDeadline); }

void GiftManager::invalidate() {
    lastReceiptDatetime = 0;
    // The deadline becomes the present moment, so `getElapsedSeconds` gives 0 or less from here
    // on.
    setTimer(0);
}

void GiftManager::reset() {
    invalidate();
    gifts.clear();
    _viewedGiftIds.clear();
    // Makes the next `isNew` read the store again.
    _viewedLoaded = false;
}

}  // namespace talvek::parameter::user
