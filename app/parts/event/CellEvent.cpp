/*
 * Fills a list cell with an event and keeps its time label current. setPatrameter may be called
 * again for another event, so it first clears what the last one left; a timer starts only if there
 * is an active banner and an end of publication. Each tick then renews the label, until that end
 * has passed and the cell announces it with KEY_END_SHOW.
 */
#include "app/parts/event/CellEvent.h"

#include <cstdlib>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/StringUtil.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr Size BANNER_SIZE{294, 68};
constexpr auto KEY_TICK = "CellEvent::tick";
constexpr float TICK_SECONDS = 10;
constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;

// By where the event leads.
constexpr const char* TAGS[] = {"event", "campaign", "gacha", "mission"};

// Relies on the types running from 1 in the order of TAGS: 3 gives "gacha". A type outside the
// range gets "event".
const char* tagOf(int displayType) {
    return displayType >= master::Event::SHOW_EVENT && displayType <= master::Event::SHOW_MISSIONS ? TAGS[displayType - 1]
                                                                                                   : TAGS[0];
}

}  // namespace

bool CellEvent::init() {
    if (!BuilderPart::init("ccbi/parts/home/CellEvent.ccbi")) return false;
    addTapListener(layout(), [this](Touch*) {
        // The copy keeps the event alive if the callback gives the cell another one. Before the
        // first setPatrameter a tap does nothing.
        if (const auto event = _event) call(_tapCallback, *event);
    });
    return true;
}

void CellEvent::setPatrameter(std::shared_ptr<const master::Event> event) {
    _event = std::move(event);
    setName(format("CellEvent%d", _event->eventId));
    layout()->setSpriteTexture("_typeSprite", "2d/eventBase/eventList/eventList_tag_%s.png", tagOf(_event->eventDisplayType));
    layout()->setLabelText("_titleLabel", _event->eventTitle);
    layout()->setLabelText("_startDatetimeLabel", std::string());
    // Has to come before the return below, or a cell whose new event needs no timer would tick on.
    unschedule(KEY_TICK);
    // An end of 0 means there is none to count down to. The banner is tested first, so it is shown
    // for such an event too.
    if (!showBanner() || _event->publishEndDatetime == 0) return;
    setTimeLabel(UnixTime::getInstance()->getUnixTime());
    schedule([this](float) { tick(); }, KEY_TICK, TICK_SECONDS);
}

bool CellEvent::showBanner() {
    SceneNode* const holder = findMember("_bannerLocator");
    // Emptied first, so the last event's banner does not stay when the new one has none.
    holder->removeAllChildren();
    const master::EventBanner* const shown = rules().findActiveEventBannerByEventId(_event->eventId);
    const master::Banner* const banner = shown ? rules().findBanner(shown->bannerId) : nullptr;
    if (!banner) return false;
    Sprite* const sprite = Sprite::create(banner->bannerImagePath);
    const Size& size = sprite->getContentSize();
    // Width and height are stretched apart: an image of 588 x 68 gets the scales 0.5 and 1. An
    // empty size is left alone, as it would divide by zero.
    if (size.width > 0 && size.height > 0) sprite->setScale(BANNER_SIZE.width / size.width, BANNER_SIZE.height / size.height);
    holder->addChild(sprite);
    return true;
}

void CellEvent::tick() {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    // The last second itself still counts as running.
    if (_event->publishEndDatetime >= now) return setTimeLabel(now);
    // Who receives the event may remove the cell, so it is kept until the dispatch is over.
    const RefPtr<CellEvent> kept(this);
    // Stopped before the dispatch, so that no later tick announces the same end again.
    unschedule(KEY_TICK);
    Engine::getInstance()->dispatcher()->dispatchAlways(KEY_END_SHOW, this);
}

void CellEvent::setTimeLabel(int64_t now) { layout()->setLabelText("_startDatetimeLabel", getTimeText(*_event, now)); }

std::string CellEvent::getTimeText(const master::Event& event, int64_t now) {
    if (event.eventStartDatetime > now) return dateAndTime("%-m/%-d부터", event.eventStartDatetime);
    // Once the event is over, the time left counts to the end of publication, with a prefix that
    // tells of collecting rewards.
    const bool isOver = event.eventEndDatetime < now;
    const std::string prefix = isOver ? "보수 수령기간 " : "";
    const int64_t left = std::abs((isOver ? event.publishEndDatetime : event.eventEndDatetime) - now);
    if (left > DAY) return prefix + "남은" + StringUtil::timeToString(left, true, false);
    // Whole hours, cut off: 9000 seconds give 2. Exactly one day still shows as 24 hours, and
    // exactly one hour as less than an hour left.
    return prefix + (left > HOUR ? format("남은 %d시간", int(left / HOUR)) : "남은 1시간 이내");
}

}  // namespace talvek::parts
