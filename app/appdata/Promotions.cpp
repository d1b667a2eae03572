/*
 * Keeps the goods to advertise and the popups to announce in lists sorted by display id, and
 * fetches the notices. Server values are merged into the lists, and the getters then search them
 * from the end that counts first: the back for goods, the front for popups. What the player has
 * seen lies in the local storage, as a comma-separated list of goods ids and as one highest popup
 * id, so it outlives this object. The special goods stand apart from the list and have no term.
 */
#include "app/appdata/Promotions.h"

#include <algorithm>

#include "app/parameter/master/Goods.h"
#include "lib/Api/ApiHttp.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"

namespace talvek::appdata {

namespace {

using parameter::master::Goods;
using parameter::master::PriceType;

constexpr auto KEY_SHOWED_APPEAL_GOODS_ID = "AppData::KEY_SHOWED_APPEAL_GOODS_ID";
constexpr auto KEY_MAX_HOME_POPUP_ID = "AppData::KEY_MAX_HOME_POPUP_ID";
constexpr int GOODS_TYPE_SPECIAL = 2;

// Fills in the term where it is missing, since `isExpired` dereferences it without a check. Goods
// for the list have to be made here.
std::unique_ptr<Goods> readAppealGoods(const VariantMap& map) {
    auto goods = std::make_unique<Goods>();
    goods->read(map);
    // Without a term they are over already.
    if (!goods->remainingTermEnd) goods->remainingTermEnd = UnixTime::getInstance()->getUnixTime();
    return goods;
}

// Not for the special goods, whose term is reset. A term that ends this very second counts as
// over.
bool isExpired(const Goods& goods) { return UnixTime::getInstance()->getRemainingSecondsFrom(*goods.remainingTermEnd) <= 0; }

std::string showedGoodsIds() { return LocalStorage::getInstance()->getStringForKey(KEY_SHOWED_APPEAL_GOODS_ID, ""); }

int maxHomePopupId() { return LocalStorage::getInstance()->getIntegerForKey(KEY_MAX_HOME_POPUP_ID, 0); }

}  // namespace

// Defined here and not in the header, like the destructor and the assignment: the list's unique
// pointers need the whole `Goods` class to delete what they own, and the header merely declares
// it.
Promotions::Promotions() = default;

Promotions::~Promotions() = default;

Promotions& Promotions::operator=(Promotions&& other) = default;

void Promotions::setAppealGoodsParams(const std::vector<VariantValue>& values) {
    for (const VariantValue& value : values) {
        const VariantMap& map = value.asMap();
        if (map.at("gt").asInt() == GOODS_TYPE_SPECIAL) {
            setSpecialGoodsParam(map);
            continue;
        }
        // The id is compared before the entry is checked further, so goods already listed are
        // passed over without ending the loop. As the list grows meanwhile, an id that comes twice
        // in one answer is added once.
        const int goodsId = map.at("gi").asInt();
        const bool isKnown = std::any_of(_appealGoodsList.begin(), _appealGoodsList.end(),
                                         [goodsId](const auto& goods) { return goods->goodsId == goodsId; });
        if (isKnown) continue;
        // What follows a faulty entry is not trusted.
        if (!map.has("pt")) break;
        _appealGoodsList.push_back(readAppealGoods(map));
    }
    // Descending, so the lowest display id ends up at the back: 3, 1, 2 becomes 3, 2, 1, and 1 is
    // advertised first. The getters' backward searches and `eraseTopPriorityAppealGoodsParam`
    // depend on this order.
    std::stable_sort(_appealGoodsList.begin(), _appealGoodsList.end(),
                     [](const auto& a, const auto& b) { return a->displayId > b->displayId; });
}

void Promotions::setSpecialGoodsParam(const VariantMap& map) {
    const auto goods = std::make_shared<Goods>();
    goods->read(map);
    // Whatever the server sent, special goods cost money and have no term. They are a new object
    // each time, so a holder of the former pointer keeps the former goods unchanged.
    goods->goodsType = GOODS_TYPE_SPECIAL;
    goods->priceType = PriceType::MONEY;
    goods->remainingTermEnd.reset();
    _specialGoods = goods;
}

Goods* Promotions::getTopPriorityAppealGoodsParam() const {
    if (_appealGoodsList.empty()) return nullptr;
    const auto found =
        std::find_if(_appealGoodsList.rbegin(), _appealGoodsList.rend(), [](const auto& goods) { return !isExpired(*goods); });
    return found != _appealGoodsList.rend() ? found->get() : _appealGoodsList.back().get();
}

// Goes by the stored ids alone and doesn't look at the term, so goods that have run out can be
// returned too.
Goods* Promotions::getUnreadTopPriorityAppealGoodsParam() const {
    const std::vector<int> showed = StringUtil::splitToInt(showedGoodsIds(), ',');
    const auto found = std::find_if(_appealGoodsList.rbegin(), _appealGoodsList.rend(), [&showed](const auto& goods) {
        return std::find(showed.begin(), showed.end(), goods->goodsId) == showed.end();
    });
    return found != _appealGoodsList.rend() ? found->get() : nullptr;
}

void Promotions::eraseTopPriorityAppealGoodsParam() {
    if (_appealGoodsList.empty()) return;
    // The id must be noted first, as removing the entry destroys the goods.
    recordShowedGoodsId(_appealGoodsList.back()->goodsId);
    _appealGoodsList.pop_back();
}

void Promotions::eraseAppealGoodsParam(int goodsId) {
    _appealGoodsList.erase(std::remove_if(_appealGoodsList.begin(), _appealGoodsList.end(),
                                          [goodsId](const auto& goods) { return goods->goodsId == goodsId; }),
                           _appealGoodsList.end());
}

void Promotions::eraseExpiredAppealGoodsParam() {
    _appealGoodsList.erase(
        std::remove_if(_appealGoodsList.begin(), _appealGoodsList.end(), [](const auto& goods) { return isExpired(*goods); }),
        _appealGoodsList.end());
}

void Promotions::recordShowedGoodsId(int goodsId) {
    const std::string before = showedGoodsIds();
    // "12,7" and 5 give "12,7,5"; the first id stands without a comma, so that splitting yields no
    // empty part.
    LocalStorage::getInstance()->setStringForKey(KEY_SHOWED_APPEAL_GOODS_ID,
                                                 (before.empty() ? "" : before + ",") + std::to_string(goodsId));
}

void Promotions::forgetOffers() {
    _appealGoodsList.clear();
    _specialGoods.reset();
}

void Promotions::updateInformations(const std::function<void()>& done, const std::function<void()>& onGivenUp) {
    ApiHttp* const request = ApiHttp::create();
    // Runs when the answer comes, so this object must still exist then. `done` is captured by
    // value because the caller's function may be gone by that time.
    request->_onSuccess = [this, done](const std::string&, VariantValue& response) {
        const VariantMap& map = response.asMap();
        // An answer without notices leaves the former ones and their time in place, and the next
        // request asks from that same time again. `done` is called in both cases.
        if (!map.at("informations").asVector().empty()) {
            _informationsUpdatedAt = map.at("lastUpdateDatetime").asLong();
            _informations = response;
        }
        call(done);
    };
    request->_onGivenUp = onGivenUp;
    request->_canBeMissed = true;
    request->ask("/information/get", VariantMap{{"lastUpdateDatetime", _informationsUpdatedAt}});
}

void Promotions::setHomePopup(const std::vector<VariantValue>& values) {
    // One number stands for all that was seen: with 7 stored, entries 5 and 7 are skipped and 8 is
    // queued.
    const int lastShownId = maxHomePopupId();
    for (const VariantValue& value : values) {
        const VariantMap& map = value.asMap();
        if (!map.has("homePopupId")) break;
        if (map.at("homePopupId").asInt() > lastShownId) _homePopups.emplace_back(map);
    }
    // Ascending, the reverse of the goods: the popup with the lowest display id comes first.
    std::stable_sort(_homePopups.begin(), _homePopups.end(),
                     [](const auto& a, const auto& b) { return a.displayId < b.displayId; });
}

void Promotions::saveMaxHomePopupId(int id) {
    // The mark never goes down, so popups may be reported in whatever order they were shown.
    if (id > maxHomePopupId()) LocalStorage::getInstance()->setIntegerForKey(KEY_MAX_HOME_POPUP_ID, id);
}

}  // namespace talvek::appdata
