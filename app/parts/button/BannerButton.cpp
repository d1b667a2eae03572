/*
 * Shows a banner's picture on a button and carries out what its type asks for when pressed.
 * `onNodeLoaded` fetches the control, so the picture and zoom can be set only after the layout has
 * loaded. A press goes to the custom listener if there is one, otherwise to `doBannerAction`,
 * which opens the event or leaves the rest to `openDetail`. The banner is kept by pointer and must
 * outlive its use here.
 */
#include "app/parts/button/BannerButton.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/PopupWebview.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "lib/Assert.h"

namespace talvek::parts {

using parameter::master::Banner;

namespace {

void openEvent(const Banner& banner) {
    // The banner leads to its event through two lookups; if either finds nothing, the press has no
    // effect.
    const auto* const eventBanner = rules().findEventBannerByBannerId(banner.bannerId);
    const auto* const event = eventBanner ? rules().findEventByEventId(eventBanner->eventId) : nullptr;
    if (event) event->action();
}

}  // namespace

void BannerButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    _button = getVariableAs<ControlButton*>("_buttonBanner");
    if (!ASSERTED(_button)) return;
    // The finger may also flick the view that holds the banner.
    _button->disableSwallowTouches();
    _button->setCallback([this](ControlButton*, Control::EventType) {
        if (_customEventListener)
            call(_customEventListener);
        else
            doBannerAction();
    });
}

void BannerButton::setBannerInfo(const Banner* banner) {
    // Stored before the checks, so the action follows the new banner even if its picture can't be
    // loaded.
    _banner = banner;
    if (!banner || !_button || !TextureCache::load(banner->bannerImagePath)) return;
    _button->setBackground(banner->bannerImagePath);
    // Has to follow `setBackground`, so that the size is taken from the new picture.
    _button->setPreferredSize(_button->naturalSize(Control::State::Normal));
    _button->setEnabled(banner->bannerType != NO_ACTION);
}

void BannerButton::setEnableZoomInTouch(bool enabled) {
    if (_button) _button->setZoomOnTouchDown(enabled);
}

void BannerButton::doBannerAction() {
    if (!_banner) return;
    if (_banner->bannerType == EVENT) return openEvent(*_banner);
    openDetail(*_banner, _placeTitle);
}

// `CUSTOM` and the other remaining types match neither branch and open nothing.
void BannerButton::openDetail(const Banner& banner, const std::string& title) {
    if (banner.bannerType == WEB_PAGE) {
        auto* const popup = PopupWebview::createWithSize(PopupFrame::PopupType::Wide);
        popup->setTitle(title);
        popup->setPath(banner.detailPath);
        popup->open();
    } else if (banner.bannerType == PICTURE) {
        auto* const popup = PopupFrame::create(PopupFrame::PopupType::Wide, PopupFrame::ButtonNum::Close);
        popup->setTitle(title);
        // The path is copied because the callback may run after the reference to the banner has
        // ended.
        popup->setOpenCallback([popup, path = banner.detailPath] { popup->setContent(Sprite::create(path)); });
        popup->open();
    }
}

}  // namespace talvek::parts
