/*
 * Binds the header's layout to the player's data and to the popups that its buttons open. News
 * events drive most updates: each listener calls the matching update method, and `onEnter` brings
 * everything up to date again. Visibility is kept as a wish, which the methods for boosters and
 * for advertised goods combine with whether there is something to show. Missions, shop and menu
 * open through `showPopup`, which reports to the owner, while event screens are left to an
 * `EventController` that this class holds.
 */
#include "app/parts/home/HomeHeader.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/event/EventController.h"
#include "app/parts/home/HomeBanner.h"
#include "app/parts/home/HomeMission.h"
#include "app/parts/home/HomePurchase.h"
#include "app/parts/menu/PopupMenu.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/shop/PopupPurchaseConfirm.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/thumbnail/ThumbnailBoostCounter.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

// Just beneath the popups.
constexpr int HEADER_Z = 500;

// Goes through the groups in the order they are given and takes the first that has a current
// mission. Null when no group has one.
const master::StoryMission* findOpenStoryMission() {
    for (const master::StoryMissionGroup* const group : player().getSortedActiveMasterStoryMissionGroups()) {
        if (const auto* const mission = player().getStoryMission(group->storyMissionGroupId)->getCurrentStoryMission())
            return mission;
    }
    return nullptr;
}

}  // namespace

// Constructor and destructor are defined here because the header only forward-declares
// `EventController`, and releasing the `RefPtr` needs the whole type.
HomeHeader::HomeHeader() = default;
HomeHeader::~HomeHeader() = default;

// --- Building.

bool HomeHeader::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsHomeHeader.ccbi")) return false;
    _userInfoHeader = layout()->getVariableAs<UserInfoHeader*>("userInfoHeader");
    _partsHomeBanner = layout()->getVariableAs<HomeBanner*>("_partsHomeBanner");
    _partsHomeMission = layout()->getVariableAs<HomeMission*>("_partsHomeMission");
    _shopBadge.attach(layout()->getVariable("_shopBadgeNode"));
    const auto counter = [this](const char* name) { return layout()->getVariableAs<ThumbnailBoostCounter*>(name); };
    _boost1 = counter("_boost1");
    _boostCounters = {counter("_boost2"), counter("_boost3")};

    // The pointers above must be set by now, since the handlers are attached straight to
    // `_partsHomeMission` and the calls below use the counters.
    setupHandler();
    listenToNews();
    addTouchListeners();
    setLocalZOrder(HEADER_Z);
    setGoodsAppealVisible(true);
    setBoostVisible(true);
    return true;
}

void HomeHeader::setupHandler() {
    _partsHomeMission->_missionButtonCallback = [this] { openMissionList(); };
    _partsHomeMission->_eventButtonCallback = [this] { openEventList(); };
    // The mission is looked up at the moment of the tap, so the button follows later updates
    // without being bound again.
    _partsHomeMission->_moveButtonCallback = [this] {
        if (const auto* const mission = currentStoryMission()) MissionHelper::moveStoryMission(mission);
        _userInfoHeader->hideTips();
    };
    setHandler("_buttonShop", [this] { openShop(); });
    setHandler("_buttonMenu", [this] { openMenu(); });
    // The popup is opened from a callback that may run later, hence the `whileAlive`.
    setHandler("_buttonShopAppeal", [this] { withBirthday(whileAlive(this, [this] { openAppealGoodsPopup(); })); });
}

void HomeHeader::listenToNews() {
    listen(this, event::POSSESSIONS_CHANGED, [this] { updateInfo(); });
    listen(this, event::GIFTS_CHANGED, [this] { updateGiftCount(); });
    listen(this, event::GEMS_CHANGED, [this] { _userInfoHeader->reflesh(); });
    // The event carries a difference, not a total: with a count of 3, a value of -1 gives 2.
    // Without data it is ignored.
    listen(this, event::MISSIONS_CHANGED, [this](Event* event) {
        if (event->data) setMissionBadgeCount(_missionBadgeCount + *static_cast<const int*>(event->data));
    });
    // Expired offers go first. The button's present visibility is then passed back in, so that it
    // disappears if no offer is left, while a hidden one stays hidden.
    listen(this, event::OFFERS_CHANGED, [this] {
        appData().eraseExpiredAppealGoodsParam();
        setGoodsAppealVisible(findMember("_nodeShopAppeal")->isVisible());
    });
    // Missions and banners lead to events too, while no list is there to answer.
    listen(this, EventController::KEY_CALL_API, [this](Event* event) {
        // An open list handles the call itself. Without the check, the same event would be opened
        // a second time from here.
        const bool hasList = _eventController && _eventController->isListOpen();
        if (isOnStage() && !hasList && event->data) openEvent(*static_cast<const int*>(event->data));
    });
}

void HomeHeader::addTouchListeners() {
    // Hides the tips at each touch that gets this far. Returning false leaves the touch unclaimed,
    // so it still works for whatever else is there.
    TouchListener* const tipsCloser = TouchListener::create();
    tipsCloser->onTouchBegan = [this](Touch*, Event*) {
        _userInfoHeader->hideTips();
        return false;
    };
    // Asked after the buttons, since a second tap on the same one closes its balloon.
    Engine::getInstance()->dispatcher()->add(tipsCloser, this);

    // What lies beneath the band can't be touched through it.
    SceneNode* const guard = findMember("_touchGuard");
    TouchListener* const blocker = TouchListener::create();
    blocker->setSwallowTouches(true);
    // Swallowing takes effect only for touches claimed with true, so outside the band, or while
    // the guard isn't shown, touches pass through.
    blocker->onTouchBegan = [this, guard](Touch* touch, Event*) {
        if (!guard->isShown() || !guard->worldBox().contains(touch->location())) return false;
        // The swallowed touch may not get as far as `tipsCloser`, so the tips are hidden here as
        // well.
        _userInfoHeader->hideTips();
        return true;
    };
    Engine::getInstance()->dispatcher()->add(blocker, guard);
}

// `updateInfo` leaves out the gift count, which has an event of its own, so both are called.
void HomeHeader::onEnter() {
    BuilderPart::onEnter();
    updateGiftCount();
    updateInfo();
}

// --- What it shows.

void HomeHeader::updateInfo() {
    _userInfoHeader->reflesh();
    // When no mission is open, the last ids are kept and `currentStoryMission` goes on finding
    // that one, so the panel doesn't go empty.
    if (const master::StoryMission* const mission = findOpenStoryMission()) {
        _storyMissionGroupId = mission->storyMissionGroupId;
        _storyMissionId = mission->storyMissionId;
    }
    _partsHomeMission->setStroyMissionParam(currentStoryMission());
    applyBooster();
}

// Looked up by id each time, so no pointer into the master data is held between calls.
const master::StoryMission* HomeHeader::currentStoryMission() const {
    return rules().findStoryMission(_storyMissionGroupId, _storyMissionId);
}

void HomeHeader::applyBooster() {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    const auto events = rules().findActiveBoosterEvents();
    // Without active events `_boost1` is left alone, and its own countdown decides in
    // `setBoostVisible` whether it is seen.
    if (!events.empty()) {
        std::vector<master::BoosterType> types;
        for (const master::BoosterEvent* const event : events) types.push_back(event->boosterType);
        // One counter stands for all events: it gets every type, and the time left of the last
        // event in the list. With an end of 4600 and a present time of 1000 it is given 3600.
        _boost1->set(types, events.back()->endDatetime - now);
    }

    _usedBoostCounters = 0;
    for (const user::Booster& booster : player().boosters) {
        // Ended boosters take no counter, so those in use are always the first ones without gaps.
        // With three running boosters and two counters, the third isn't shown.
        if (booster.endDatetime <= now || _usedBoostCounters == _boostCounters.size()) continue;
        ThumbnailBoostCounter* const counter = _boostCounters[_usedBoostCounters++];
        counter->set(&booster);
        // While an event that raises the same item counts down, the player's own booster is shown
        // as paused. The other branch matters too, because the counter may still be paused from an
        // earlier pass.
        if (_boost1->isCountingDown() && _boost1->raises(user::Booster::getTargetItem(booster.boosterType)))
            counter->requestPause();
        else
            counter->resume();
    }
    // The number of counters in use may have changed, so the last wish is applied again.
    setBoostVisible(_boostVisible);
}

void HomeHeader::updateGiftCount() {
    layout()->getVariableAs<Badge*>("_partsBadgeMenu")->setString(user::GiftManager::getInstance()->giftCount);
}

// The count is kept in a field because MISSIONS_CHANGED brings only differences to add to it.
void HomeHeader::setMissionBadgeCount(int count) {
    _missionBadgeCount = count;
    _partsHomeMission->setBadgeCount(count);
}

void HomeHeader::setBannerData(const std::vector<user::HomeBanner>& banners) { _partsHomeBanner->setBannerData(banners); }

void HomeHeader::setBannerAutoScroll(bool isOn) { _partsHomeBanner->_autoScroll = isOn; }

void HomeHeader::setShopBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _shopBadge.show(path, std::move(onPressed));
}

void HomeHeader::setEventBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _partsHomeMission->setEventBadgeNode(path, std::move(onPressed));
}

void HomeHeader::setMissionBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _partsHomeMission->setMissionBadgeNode(path, std::move(onPressed));
}

void HomeHeader::setGroupVisible(Group group) {
    const bool visible = group == Group::SHOWN;
    setMenuVisible(visible);
    setShopVisible(visible);
    setGoodsAppealVisible(visible);
    setBannerVisible(visible);
    setMissionVisible(visible);
}

void HomeHeader::setMenuVisible(bool visible) { showMembers(layout(), visible, {"_nodeMenu"}); }

void HomeHeader::setShopVisible(bool visible) { showMembers(layout(), visible, {"_nodeShop"}); }

// Offers are dropped before the top one is asked for, so the answer already takes that into
// account. A wish to show has no effect when none remains.
void HomeHeader::setGoodsAppealVisible(bool visible) {
    dropUnpayableOffers();
    showMembers(layout(), visible && appData().getTopPriorityAppealGoodsParam(), {"_nodeShopAppeal"});
}

void HomeHeader::setBannerVisible(bool visible) { _partsHomeBanner->setVisible(visible); }

void HomeHeader::setMissionVisible(bool visible) { _partsHomeMission->setVisible(visible); }

// Remembers the wish apart from the outcome, so `applyBooster` can repeat it. With one counter in
// use, the second stays hidden even if it still counts down from an earlier booster.
void HomeHeader::setBoostVisible(bool visible) {
    _boostVisible = visible;
    _boost1->setVisible(visible && _boost1->isCountingDown());
    for (size_t i = 0; i < _boostCounters.size(); ++i)
        _boostCounters[i]->setVisible(visible && i < _usedBoostCounters && _boostCounters[i]->isCountingDown());
}

// --- What it opens.

void HomeHeader::showPopup(PopupFrame* popup, SceneNode* parent) {
    // Uses the will-close callback, which leaves the close callback free for the callers: the
    // mission list and the menu each set their own.
    popup->setWillCloseCallback(whileAlive(this, [this] { call(_popupShownCallback, false); }));
    popup->open(parent);
    call(_popupShownCallback, true);
    _userInfoHeader->hideTips();
}

void HomeHeader::openMissionList() {
    auto* const popup = make<PopupMissionList>();
    if (!popup) return;
    popup->setCloseCallback(whileAlive(this, [this] { call(_missionListClosedCallback); }));
    showPopup(popup, nullptr);
}

void HomeHeader::openShop() {
    PopupFrame* const popup = PopupShop::create(master::ShopType::GEM, nullptr);
    if (!popup) return;
    showPopup(popup, getParent());
    // Told only once the popup is there, so a failed creation leaves the badge as it was.
    _shopBadge.tellPressed();
}

void HomeHeader::openMenu() {
    PopupMenu* const popup = PopupMenu::create();
    if (!popup) return;
    // Captures nothing of the header, so it needs no `whileAlive`.
    popup->setCloseCallback([] { appData().resetRecommendApiCallTime(); });
    showPopup(popup, nullptr);
}

void HomeHeader::openEventList() {
    // The field keeps the controller alive after this method returns. Assigning a new one lets go
    // of the one before.
    _eventController = EventController::create();
    _eventController->changeState(EventController::State::LIST);
}

void HomeHeader::openEvent(int eventId) {
    _eventController = EventController::create();
    _eventController->callApi(eventId);
}

void HomeHeader::openAppealGoodsPopup() {
    const master::Goods* const goods = appData().getTopPriorityAppealGoodsParam();
    if (!goods) return;
    // The goods are copied into the callback, since the entry that the pointer leads to may be
    // erased while the popup is still open.
    PopupFrame* const popup = PopupPurchaseConfirm::StepUpPackageAtHome::create(
        *goods, [offered = *goods](PopupFrame* confirmation) { buyAppealGoods(confirmation, offered, nullptr); });
    // Opened without `showPopup`, so `_popupShownCallback` isn't called for this one.
    if (popup) popup->open(getParent());
    _userInfoHeader->hideTips();
}

}  // namespace talvek::parts
