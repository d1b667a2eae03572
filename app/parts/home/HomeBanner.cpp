/*
 * Runs a strip of banner pages that turns by itself and wraps round, with dots beneath.
 * setBannerData() filters and sorts the records, then builds the dots and empty pages, and
 * fillPage() puts a button into a page when the page view asks for it. update() turns the page
 * after a spell of rest, while onPageEvent() does the wrapping and refreshes the marks. Those
 * marks compare each start time with _lastHomeVisitTime, which is read on loading and again by
 * forgetNews() on a tap or a later entry.
 */
#include "app/parts/home/HomeBanner.h"

#include <algorithm>
#include <utility>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/event/EventController.h"
#include "engine/draw/Sprite.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace master = parameter::master;
using Record = parameter::user::HomeBanner;

namespace {

constexpr float TURN_SECONDS = 5, SCROLL_SPEED = 0.7f;
constexpr float BUTTON_SCALE = 0.7f;
constexpr int BUTTON_TAG = 255;

constexpr auto DOT_BACKGROUND = "2d/home/home_banner_page_background.png";
constexpr float DOT_GAP = 3;
// A dot's tag says which picture it has.
enum DotLook { DOT_NEW, DOT_ACTIVE };
constexpr const char* DOT_IMAGES[] = {"2d/home/home_banner_page_new.png", "2d/home/home_banner_page_active.png"};

}  // namespace

HomeBanner* HomeBanner::create() {
    return dynamic_cast<HomeBanner*>(createFromFile("ccbi/parts/home/header/PartsHomeBanner.ccbi"));
}

HomeBanner::HomeBanner() = default;
HomeBanner::~HomeBanner() = default;

// Before the answer of this visit can have stored its own time.
void HomeBanner::onNodeLoaded(SceneNode*, NodeLoader*) {
    readLastHomeVisitTime();
    updateNewFrameNode();
}

void HomeBanner::onEnter() {
    BuilderNode::onEnter();
    startUpdate();
    // exchange() yields the old value, so the first entry keeps the marks and later ones reread
    // the visit time.
    if (std::exchange(_hasEntered, true)) forgetNews();
}

void HomeBanner::onExit() {
    BuilderNode::onExit();
    stopUpdate();
}

// --- Building.

void HomeBanner::setBannerData(std::vector<Record> banners) {
    const auto isUnknown = [](const Record& banner) { return !rules().findBanner(banner.bannerId); };
    // Unknown banners go before anything is counted, so that dots and pages agree.
    banners.erase(std::remove_if(banners.begin(), banners.end(), isUnknown), banners.end());
    // Stable, so banners with an equal displayId keep the order they came in.
    std::stable_sort(banners.begin(), banners.end(), [](const Record& a, const Record& b) { return a.displayId < b.displayId; });
    const bool turns = banners.size() >= 2;
    // Counted before the copy is appended: three banners give three dots but four pages, and a
    // single banner gets no dots.
    addDots(turns ? banners.size() : 0);
    if (turns) banners.push_back(banners.front());
    _banners = std::move(banners);

    // Needs _banners in place, since it adds a page for each. The two updates after it ask the new
    // page view for its current page.
    addPageView();
    updatePagerNode();
    updateNewFrameNode();
}

void HomeBanner::addPageView() {
    SceneNode* const holder = getVariable("_nodeBanner");
    holder->removeAllChildren();
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(holder->getContentSize());
    _pageView->_soundEnabled = false;
    _pageView->setScrollSpeed(_pageView->getScrollSpeed() * SCROLL_SPEED);
    _pageView->onPageCell = [this](int page, SceneNode* cell) { fillPage(page, cell); };
    _pageView->onPageEvent = [this](PageView*) { onPageEvent(); };
    _pageView->onScrollBegan = [this](ScrollPageView*, bool) { _isDragged = true; };
    _pageView->onTouchEndedCallback = [this](ScrollPageView*, int) { _isDragged = false; };
    holder->addChild(_pageView);
    for (size_t i = 0; i < _banners.size(); ++i) _pageView->addPage(Widget::create());
}

void HomeBanner::addDots(size_t count) {
    SceneNode* const row = getVariable("_pageContent");
    row->removeAllChildren();
    _pagerDots.clear();
    for (size_t i = 0; i < count; ++i) {
        Sprite* const background = Sprite::create(DOT_BACKGROUND);
        const float step = background->getContentSize().width + DOT_GAP;
        _pagerDots.push_back(Sprite::create());
        for (Sprite* const sprite : {background, _pagerDots.back()}) {
            // Centres the row: three dots get the factors -1, 0 and 1, two get -0.5 and 0.5.
            // Dividing by a float also keeps the unsigned index from wrapping below zero.
            sprite->setPosition((i - (count - 1) / 2.f) * step, 0);
            row->addChild(sprite);
        }
    }
}

void HomeBanner::fillPage(int page, SceneNode* cell) {
    // A cell that was filled before keeps its button, found by the tag, and only gets new data and
    // a new listener.
    auto* button = dynamic_cast<BannerButton*>(cell->getChildByTag(BUTTON_TAG));
    if (!button) {
        button = dynamic_cast<BannerButton*>(createFromFile(BannerButton::LAYOUT_FILE_PATH));
        button->setScale(BUTTON_SCALE);
        button->setPlaceTitle("공지");
        button->setPosition(Vec2(_pageView->getContentSize()) / 2);
        button->setEnableZoomInTouch(false);
        cell->addChild(button, 0, BUTTON_TAG);
    }
    // Copied into the listener, so a later tap doesn't depend on the page's index in _banners.
    const int bannerId = _banners[page].bannerId;
    button->setBannerInfo(rules().findBanner(bannerId));
    button->setCustomEventListener([this, button, bannerId] { onTap(button, bannerId); });
}

// --- Turning.

void HomeBanner::update(float seconds) {
    if (!_autoScroll || _banners.size() < 2) return;
    // A drag or a running scroll sets the clock back to zero, so a turn needs TURN_SECONDS of
    // unbroken rest.
    _autoScrollTime = _isDragged || _pageView->isScrolling() ? 0 : _autoScrollTime + seconds;
    if (_autoScrollTime < TURN_SECONDS) return;
    _autoScrollTime = 0;
    // With three banners, page 3 is the copy of page 0. From there the strip steps back to page 0,
    // which shows the same banner, and scrolls on to page 1.
    if (_pageView->isLastPage()) _pageView->setPage(0);
    _pageView->scrollToPage(_pageView->getCurPageIndex() + 1);
}

void HomeBanner::onPageEvent() {
    if (_banners.size() >= 2 && _pageView->isLastPage()) _pageView->setPage(0);
    _isDragged = false;
    updatePagerNode();
    updateNewFrameNode();
}

void HomeBanner::onTap(BannerButton* button, int bannerId) {
    forgetNews();
    const master::Banner* const banner = rules().findBanner(bannerId);
    if (!banner) return;
    // A custom banner opens an event instead, and does nothing unless both its event banner and
    // that event are in the tables.
    if (banner->bannerType != BannerButton::CUSTOM) return button->doBannerAction();
    const master::EventBanner* const eventBanner = rules().findEventBannerByBannerId(bannerId);
    if (!eventBanner || !rules().findEventByEventId(eventBanner->eventId)) return;
    // The member holds a reference, so the controller lives on after this function returns.
    _eventController = EventController::create();
    _eventController->callApi(eventBanner->eventId);
}

// --- Marks.

// By now the last visit is this one.
void HomeBanner::forgetNews() {
    readLastHomeVisitTime();
    updatePagerNode();
    updateNewFrameNode();
}

void HomeBanner::readLastHomeVisitTime() {
    _lastHomeVisitTime = AppData::getUserKVS()->getLongForKey(Record::KEY_LAST_HOME_VISIT_TIME, 0);
}

// A start equal to the last visit isn't new. With no stored visit the time is 0, so a banner with
// a positive start time counts as new.
bool HomeBanner::isNew(size_t page) const { return page < _banners.size() && _banners[page].startDatetime > _lastHomeVisitTime; }

void HomeBanner::updatePagerNode() {
    for (size_t page = 0; page < _pagerDots.size(); ++page) {
        Sprite* const dot = _pagerDots[page];
        // Before setBannerData() there are no dots, so the loop doesn't reach the page view while
        // it is still null.
        const DotLook look = int(page) == _pageView->getCurPageIndex() ? DOT_ACTIVE : DOT_NEW;
        dot->setVisible(look == DOT_ACTIVE || isNew(page));
        // The texture is set only when the look changes; a hidden dot keeps its old tag and
        // picture until it is shown again.
        if (!dot->isVisible() || dot->getTag() == look) continue;
        dot->setTag(look);
        dot->setTexture(DOT_IMAGES[look]);
    }
}

// The page view is still null when onNodeLoaded() calls this, which hides the frame.
void HomeBanner::updateNewFrameNode() { showMembers(this, _pageView && isNew(_pageView->getCurPageIndex()), {"_newFrame"}); }

}  // namespace talvek::parts
