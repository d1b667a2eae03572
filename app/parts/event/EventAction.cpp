/*
 * Turns a tap on an event into a scene change, a popup or a dispatched id. Event::action chooses
 * by display type, and only SHOW_EVENT goes on to showEvent, which chooses by event type and
 * treats whatever is neither theme nor championship as a point event. The detail page is shared: a
 * theme event that hasn't started and a point event with a page banner end there too. A banner or
 * theme event that the tables don't know ends the action without a message.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/quest/QuestThemeEventTop.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {

using parts::PopupFrame;

// The banner of an event that has no screen of its own, only a page.
constexpr int32_t BANNER_TYPE_PAGE = 1;

// The one that the event shows now, or null.
const Banner* findBanner(const Event& event) {
    // Two lookups: the event's active banner entry gives a banner id, and that id gives the banner
    // itself. Either may find nothing, so callers check for null.
    const EventBanner* const shown = rules().findActiveEventBannerByEventId(event.eventId);
    return shown ? rules().findBanner(shown->bannerId) : nullptr;
}

void showDetail(const Event& event) {
    const Banner* const banner = findBanner(event);
    if (!banner) return;
    auto* const popup = parts::PopupWebview::createWithPath(banner->detailPath, event.eventTitle, PopupFrame::PopupType::Large,
                                                            PopupFrame::ButtonNum::Close);
    if (popup) popup->open();
}

void showThemeEvent(const Event& event) {
    const ThemeEvent* const themeEvent = rules().findThemeEventByEventId(event.eventId);
    if (!themeEvent) return;
    // The start time itself counts as started. With a start of 1000, a time of 999 opens the
    // detail page and 1000 opens the theme event's top.
    const bool started = UnixTime::getInstance()->getUnixTime() >= themeEvent->event->eventStartDatetime;
    started ? scene::QuestThemeEventTop::changeScene(themeEvent) : showDetail(event);
}

void showChampionship() {
    if (!player().isReleasedPvp()) {
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "격투장 미개방입니다.");
        return;
    }
    // The arena is where its tutorial runs.
    const bool isTaught = scene::TutorialManager::getInstance()->isEndedPvpBattleTutorial();
    scene::Manager::getInstance()->changeScene(isTaught ? "ChampionshipTop" : "PvpTop", nullptr, scene::Manager::REPLACE);
}

void showPointEvent(const Event& event) {
    const Banner* const banner = findBanner(event);
    if (!banner) return;
    if (banner->bannerType == BANNER_TYPE_PAGE) return showDetail(event);
    // The listener gets the address of this local copy, so it has to read the id during the
    // dispatch and must not keep the pointer. EventController reads it as an int.
    int32_t id = event.eventId;
    Engine::getInstance()->dispatcher()->dispatchAlways(event::POINT_EVENT_CHOSEN, &id);
}

void showEvent(const Event& event) {
    switch (event.eventType) {
        case Event::Type::THEME: return showThemeEvent(event);
        case Event::Type::CHAMPIONSHIP: return showChampionship();
    }
    showPointEvent(event);
}

}  // namespace

void Event::action() const {
    switch (eventDisplayType) {
        case SHOW_EVENT: return showEvent(*this);
        case SHOW_DETAIL: return showDetail(*this);
        case SHOW_GACHA: return scene::changeToHome(scene::HomeArgument::GACHA);
        case SHOW_MISSIONS: return parts::PopupMissionList::show();
    }
}

}  // namespace talvek::parameter::master
