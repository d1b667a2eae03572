/*
 * Shows the list of gacha banners and swaps it for the detail of the one that is chosen. setup()
 * prepares the layout, then either requests the list or, in the tutorial's lesson, takes the
 * tutorial's own list and opens its first entry at once. The table reads _rareGachas live: row 0
 * is the ticket banner, and the gacha at index i sits in row i + 1. selectRareGacha() fills
 * nodeDetail and the return button empties it again. The ids of opened gachas are kept in the
 * user's key-value store and decide which banners carry the "new" badge.
 */
#include "app/parts/gacha/GachaBase.h"

#include <algorithm>
#include "app/AppData.h"
#include "app/api/gacha/ApiGacha.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/Loading.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/gacha/RareGacha.h"
#include "app/parts/gacha/TicketGacha.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/OpenShop.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/home/Home.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/Events.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using scene::TutorialManager;

constexpr auto KNOWN_RARE_GACHA_IDS = "BANNER_KNOWN_RARE_GACHA_IDS";
constexpr auto BANNER_LAYOUT = "ccbi/parts/gacha/GachaTopBannerCell.ccbi";
constexpr auto TICKET_BANNER = "2d/home/gacha/home_banner_GachaTicket_01.png";
// By category; the first stands for all others too.
constexpr const char* CATEGORIES[] = {"rare", "ticket", "beginner", "recommend", "pickup"};
// Row 0 has no gacha to give a category, so fillBanner() uses this index for it.
constexpr size_t TICKET_CATEGORY = 1;
constexpr int MINUTE = 60, HOUR = 3600, DAY = 24 * HOUR;

// The divisions round down and only the largest unit is named: 7199 seconds give 1 hour, 90000
// give 1 day, and anything under 60 gives 0 minutes.
std::string describeTimeLeft(int64_t seconds) {
    if (seconds < HOUR) return format("앞으로 %d 분", int(seconds / MINUTE));
    if (seconds < DAY) return format("앞으로 %d 시간", int(seconds / HOUR));
    return format("앞으로 %d 일", int(seconds / DAY));
}

}  // namespace

// Only stored here. onGotResponse() uses it up, so it has to be set before the response arrives.
// For tickets the id is not read.
void GachaBase::setFirstViewTarget(master::PriceType priceType, int rareGachaId) {
    _firstViewPriceType = priceType;
    _firstViewValue = rareGachaId;
}

void GachaBase::setup() {
    const TutorialManager& tutorial = *TutorialManager::getInstance();
    const bool isLesson = tutorial.isEqual(TutorialManager::GACHA);
    initLayout();
    updateGem();
    _rareGachas = isLesson ? tutorial._tutorialGachaList : master::RareGacha::List();
    // An existing table is reloaded at once because its row count has just changed with the list;
    // outside the lesson only the ticket row remains until the response. The lesson needs the
    // table now, since selectRareGacha() updates one of its cells.
    if (isLesson || _table) createViewFromParam();
    if (!isLesson)
        gachaTopApiCall();
    else if (ASSERTED(!_rareGachas.empty()))
        selectRareGacha(_rareGachas.front());
}

void GachaBase::initLayout() {
    if (layout()) return;
    _knownRareGachaIds = StringUtil::splitToInt(AppData::getUserKVS()->getStringForKey(KNOWN_RARE_GACHA_IDS, ""), ',');
    loadCCB("ccbi/parts/gacha/GachaBase.ccbi");
    showMembers(layout(), false, {"nodeMoney", "btnReturn"});
    layout()->getVariableAs<ButtonReturn*>("btnReturn")->returnCallback = [this] {
        if (!isShown()) return;
        // selectRareGacha() only adds to nodeDetail, so the old view has to be taken out here.
        layout()->getVariable("nodeDetail")->removeAllChildren();
        showMembers(layout(), false, {"nodeMoney"});
        showDetail(false);
    };
    listen(this, event::GEMS_CHANGED, [this] { updateGem(); });
    setHandler("_coinPurchaseButton", [] { openShop(master::ShopType::GEM); });
}

void GachaBase::updateGem() {
    layout()->setLabelText("_labelPaidGem", StringUtil::toStringWithComma(player().paidGem));
    layout()->setLabelText("_labelFreeGem", StringUtil::toStringWithComma(player().freeGem));
}

// --- The list.

void GachaBase::gachaTopApiCall() {
    Loading::show();
    auto* const request = api::Gacha::create();
    // The wrapper guards against a page that is gone by the time the response comes.
    // Loading::remove() stays outside it, so the loading display goes away in either case.
    const auto show = whileAlive(this, [this](const VariantValue& response) { onGotResponse(response); });
    request->_onSuccess = [show](const std::string&, VariantValue& response) {
        Loading::remove();
        show(response);
    };
    const bool isTutorial = !TutorialManager::getInstance()->isTutorialFinished();
    request->_onFailure = [request, isTutorial](auto&&...) {
        Loading::remove();
        request->_skipErrorHandler = isTutorial;
    };
    // Giving up leads to the battle home only once the tutorial is finished.
    if (!isTutorial) request->_onGivenUp = whileAlive(this, [] { scene::changeToHome(scene::HomeType::BATTLE); });
    request->topInfo();
}

void GachaBase::onGotResponse(const VariantValue& response) {
    _rareGachas = master::RareGacha::readList(response.asMap());
    const auto isGone = [this](int id) { return !findGacha(id); };
    // Ids that are no longer listed are forgotten: known 3, 5, 9 with a list of 5, 9, 12 leaves 5,
    // 9. The stored string follows only when the next unknown gacha is opened.
    _knownRareGachaIds.erase(std::remove_if(_knownRareGachaIds.begin(), _knownRareGachaIds.end(), isGone),
                             _knownRareGachaIds.end());
    createViewFromParam();

    // Taken and reset in one step, so a later list doesn't open the same view again. A
    // value-initialized PriceType means that nothing was asked for.
    const master::PriceType firstView = std::exchange(_firstViewPriceType, master::PriceType{});
    if (firstView == master::PriceType::GACHA_TICKET) {
        if (TicketGacha::existAvailableItems()) selectRareGacha(nullptr);
    } else if (firstView != master::PriceType{}) {
        // An id that isn't in the new list leaves the banners showing.
        if (const Gacha gacha = findGacha(_firstViewValue)) selectRareGacha(gacha);
    }
    // Reset before the callback runs, so an id that the callback reserves is kept for the next
    // list. The callback is told even when the id isn't listed; the popup needs the gacha itself.
    const int reservedId = std::exchange(_reservedRareGachaId, 0);
    if (reservedId != 0) call(_introducedCallback, reservedId);
    if (const Gacha gacha = reservedId != 0 ? findGacha(reservedId) : nullptr) PopupUtil::showGachaInfo(gacha->detailPath);
}

GachaBase::Gacha GachaBase::findGacha(int id) const {
    for (const Gacha& gacha : _rareGachas)
        if (gacha->rareGachaId == id) return gacha;
    return nullptr;
}

bool GachaBase::isKnown(int id) const {
    return std::find(_knownRareGachaIds.begin(), _knownRareGachaIds.end(), id) != _knownRareGachaIds.end();
}

void GachaBase::createViewFromParam() {
    // The table is built once. Its lambdas read the members on each call, so a reload is enough
    // for a new list.
    if (_table) return _table->reloadData();
    SceneNode* const holder = layout()->getVariable("nodeBanners");
    // This banner is loaded only to measure it; all rows share its size.
    const Size cellSize = BuilderNode::createFromFile(BANNER_LAYOUT)->getContentSize();
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return int(_rareGachas.size()) + 1; }, [cellSize](int) { return cellSize; },
        [this](int index, SceneNode* used) { return fillBanner(index, static_cast<BuilderNode*>(used)); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(_table);
    ScrollBar::create(_table);
}

// A used cell still shows its former row, so each picture, badge and label is set or hidden anew
// on every call.
SceneNode* GachaBase::fillBanner(int index, BuilderNode* cell) {
    // With three gachas, rows 1 to 3 give the indexes 0 to 2; row 0 and anything beyond give null,
    // which means tickets.
    const auto gachaAt = [this](size_t row) { return row >= 1 && row <= _rareGachas.size() ? _rareGachas[row - 1] : nullptr; };
    if (!cell) {
        cell = BuilderNode::createFromFile(BANNER_LAYOUT);
        cell->setPositionX(layout()->getVariable("nodeBanners")->getContentSize().width / 2);
        // Added once per cell. The row is read from the tag at the moment of the tap, because the
        // cell may have been reused for another row since.
        addTapListener(cell->getVariable("touch"), [this, cell, gachaAt](Touch*) {
            selectRareGacha(gachaAt(cell->getTag()));
            showMembers(cell, false, {"newBadge"});
            Audio::getInstance()->playSE("se_1001");
        });
    }
    cell->setTag(index);
    const Gacha gacha = gachaAt(index);
    const size_t category = gacha ? size_t(gacha->categoryType) : TICKET_CATEGORY;
    cell->setSpriteTexture("texBanner", gacha ? gacha->bannerImagePath : TICKET_BANNER);
    cell->setSpriteTexture("texType", "2d/home/gacha/gacha_text_tab_%s.png",
                           CATEGORIES[category < std::size(CATEGORIES) ? category : 0]);
    showMembers(cell, gacha && !isKnown(gacha->rareGachaId), {"newBadge"});
    // An endTime of zero or less means no countdown, and one that has passed hides the counter as
    // well.
    const int64_t left = gacha && gacha->endTime > 0 ? UnixTime::getInstance()->getRemainingSecondsFrom(gacha->endTime) : 0;
    showMembers(cell, left > 0, {"dateCounter"});
    if (left > 0) cell->setLabelText("dateCounter", describeTimeLeft(left));
    return cell;
}

// --- One of them.

void GachaBase::selectRareGacha(const Gacha& gacha) {
    SceneNode* const holder = layout()->getVariable("nodeDetail");
    if (gacha) {
        RareGacha* const view = RareGacha::create();
        holder->addChild(view);
        view->setRareGacha(gacha);
    } else {
        holder->addChild(TicketGacha::create());
    }
    // The first opening stores the id before the banner is redrawn, since fillBanner() asks
    // isKnown() for the badge.
    if (gacha && !isKnown(gacha->rareGachaId)) {
        _knownRareGachaIds.push_back(gacha->rareGachaId);
        AppData::getUserKVS()->setStringForKey(KNOWN_RARE_GACHA_IDS, StringUtil::toString(_knownRareGachaIds, ','));
        // The search compares pointers, so the gacha has to come from _rareGachas. The third one,
        // at index 2, updates row 3.
        _table->updateCellAtIndex(int(std::find(_rareGachas.begin(), _rareGachas.end(), gacha) - _rareGachas.begin()) + 1);
    }
    showMembers(layout(), gacha != nullptr, {"nodeMoney"});
    showDetail(true);
}

void GachaBase::showDetail(bool isShown) {
    showMembers(layout(), !isShown, {"nodeBanners"});
    showMembers(layout(), isShown, {"btnReturn"});
    // Null when the page's scene is not the home scene; then there is no header or footer to
    // switch.
    auto* const home = dynamic_cast<scene::Home*>(getOwnerScene());
    if (!home) return;
    home->setHeaderVisible(!isShown);
    home->setFooterVisible(!isShown);
}

}  // namespace talvek::parts
