/*
 * Builds a row of flickable banner pages and, when there is more than one, a row of dots that
 * follows the page shown. Init makes the page view and ties page changes to the dots; onNodeLoaded
 * gives it the layout's size; setup then fills it with one button per banner.
 */
#include "app/parts/banner/FlickableBanner.h"

#include <algorithm>

#include "app/parts/button/BannerButton.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "lib/Assert.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {
constexpr auto SELECTED_IMAGE = "2d/common/icon/common_icon_dot_select.png";
constexpr auto UNSELECTED_IMAGE = "2d/common/icon/common_icon_dot_noselect.png";
constexpr float DOT_SPACING = 16.5f;
// Many dots stand closer together.
constexpr float DOTS_WIDTH = 170;
constexpr float DOTS_Y = -2;
}  // namespace

FlickableBanner* FlickableBanner::create() {
    return dynamic_cast<FlickableBanner*>(BuilderNode::createFromFile("ccbi/parts/FlickableBanner.ccbi"));
}

bool FlickableBanner::init() {
    if (!BuilderNode::init()) return false;
    _pageView = ScrollPageView::create();
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int page) {
        // With a single banner setup makes no dots, so a page change may find none here.
        if (_bookmarks) _bookmarks->setCurrentIndex(page);
    };
    addChild(_pageView);
    return true;
}

void FlickableBanner::onNodeLoaded(SceneNode*, NodeLoader*) { _pageView->setContentSize(getContentSize()); }

void FlickableBanner::setup(const std::vector<const parameter::master::Banner*>& banners, const std::string& placeTitle) {
    _pageView->removeAllPages();
    for (const auto* banner : banners) {
        auto* const button = dynamic_cast<BannerButton*>(BuilderNode::createFromFile(BannerButton::LAYOUT_FILE_PATH));
        if (!ASSERTED(button)) return;
        button->setBannerInfo(banner);
        button->setPlaceTitle(placeTitle);
        // Each button sits in the middle of a holder of the banner's full size, so that a page is
        // as wide as the view.
        Widget* const page = createHolder(getContentSize());
        button->setPosition(Vec2(getContentSize()) / 2);
        page->addChild(button);
        _pageView->addPage(page);
    }
    if (banners.size() > 1) setBookmark(int(banners.size()));
    _pageView->setTouchEnabled(true);
}

void FlickableBanner::setBookmark(int size) {
    // Two dots at least, or the step below would divide by zero.
    if (!ASSERTED(1 < size)) return;
    if (_bookmarks) _bookmarks->removeFromParent();
    _bookmarks = make<PagerDot>();
    // Up to 11 dots keep the spacing of 16.5; 12 would need 181.5, so they share the 170 at about
    // 15.5 each.
    const float step = std::min(DOT_SPACING, DOTS_WIDTH / float(size - 1));
    _bookmarks->setSpacing(step);
    _bookmarks->setup(size, SELECTED_IMAGE, UNSELECTED_IMAGE);
    const float evenShift = size % 2 == 0 ? _bookmarks->getDotWidth() / 2 : 0;
    // Five dots start two steps left of the centre, at -33.
    _bookmarks->setFirstDotX(-float((size - 1) / 2) * step - evenShift);
    _bookmarks->setPosition(getContentSize().width / 2, DOTS_Y);
    addChild(_bookmarks);
}

}  // namespace talvek::parts
