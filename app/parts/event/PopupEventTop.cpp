/*
 * Shows a point event's period, the points held and how to earn them. setParameter can run again
 * on an open popup, so it sets both columns anew each time and leaves nothing from the earlier
 * parameters in them. It keeps the parameters for the help button, which is tapped later, and
 * holds them as const because the exchange works on the same object. Title and dates come from the
 * tables instead and are set last, only if the event is found there.
 */
#include "app/parts/event/PopupEventTop.h"

#include <algorithm>

#include "app/api/event/ApiEvent.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/base/Text.h"
#include "lib/TimeText.h"

namespace talvek::parts {

namespace master = parameter::master;
using master::EventPointType;

namespace {

constexpr int CONDITION_LABELS = 4;
constexpr float CONDITION_STEP = 13;

std::string periodText(int64_t start, int64_t end) {
    return dateAndTime("%Y/%m/%d %H:%M", start) + dateAndTime("〜%Y/%m/%d %H:%M", end);
}

}  // namespace

bool PopupEventTop::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One, "ccbi/parts/popup/PopupEventTop.ccbi")) return false;
    setName("PopupEventTop");
    setLocalZOrder(layer::POPUP_TOP);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setButton(ButtonType::Center, ButtonSprite::Close);
    // The callback is looked up at the tap, so it can be assigned after init, as EventController
    // does.
    setHandler("_exchangeButton", [this] { call(_exchangeCallback); });
    setHandler("_helpButton", [this] { openHelp(); });
    return true;
}

void PopupEventTop::setParameter(std::shared_ptr<const api::EventPointParam> param) {
    _eventPointParam = std::move(param);
    // Both the parameters and their point event must be there. EventController::showTop checks the
    // two before it calls.
    const master::PointEvent& pointEvent = *_eventPointParam->pointEvent;
    content()->setSpriteTexture("_bgSprite", pointEvent.bgPath);
    content()->setSpriteTexture("_imageSprite", pointEvent.titleImagePath);
    showPoints(EventPointType::PRODUCE, "left");
    showPoints(EventPointType::BATTLE, "right");

    const master::Event* const event = rules().findEventByEventId(pointEvent.eventId);
    if (!event) return;
    setTitle(event->eventTitle);
    content()->setLabelText("_holdingLabel", periodText(event->eventStartDatetime, event->eventEndDatetime));
    // Both periods begin with the event, but this one runs to publishEndDatetime, the other to
    // eventEndDatetime.
    content()->setLabelText("_receivableLabel", periodText(event->eventStartDatetime, event->publishEndDatetime));
}

void PopupEventTop::showPoints(EventPointType type, const char* side) {
    const auto kind = _eventPointParam->pointTypes.find(type);
    // An event may lack one of the two kinds. Its column is then hidden as a whole, and showing it
    // again is part of the same call for later parameters that have the kind.
    const bool isKnown = kind != _eventPointParam->pointTypes.end();
    findMember(format("_%sColumn", side).c_str())->setVisible(isKnown);
    if (!isKnown) return;
    // A missing record means that the player holds 0. find is needed here, as operator[] would
    // insert an entry and doesn't work on a const map.
    const auto held = _eventPointParam->userPoints.find(type);
    content()->setSpriteTexture(format("_%sIcon", side).c_str(), kind->second.imagePath);
    content()->setLabelText(format("_%sPointLabel", side).c_str(), "%d",
                            held != _eventPointParam->userPoints.end() ? held->second->point : 0);
    setConditionLabels(type, side);
}

// The lines are centred on the column's origin.
void PopupEventTop::setConditionLabels(EventPointType type, const char* side) {
    // There are four labels on each side, so conditions beyond the fourth aren't shown.
    const int count = std::min(int(_eventPointParam->conditions.count(type)), CONDITION_LABELS);
    // Half of the block's height is added to the origin. With three lines and an origin at 100,
    // top is 100 + 2 * 13 / 2 = 113, and the lines stand at 113, 100 and 87; a single line stands
    // at 100.
    const float top =
        findMember(format("_%sConditionLabelOrigin", side).c_str())->getPositionY() + (count - 1) * CONDITION_STEP / 2;
    // Entries of one kind lie next to each other, and count is no more than their number, so the
    // iterator doesn't run into the next kind.
    auto condition = _eventPointParam->conditions.lower_bound(type);
    // Goes through all four labels, not just count, so that texts from an earlier call with more
    // conditions are emptied. The label names count from 1.
    for (int line = 0; line < CONDITION_LABELS; ++line) {
        const std::string label = format("_%sConditionLabel%d", side, line + 1);
        content()->setLabelText(label.c_str(), line < count ? (condition++)->second.conditionDescription : std::string());
        if (line < count) findMember(label.c_str())->setPositionY(top - line * CONDITION_STEP);
    }
}

void PopupEventTop::openHelp() const {
    // The button works from init on, but there is no page to open until setParameter has run.
    if (!_eventPointParam) return;
    auto* const page =
        PopupWebview::createWithPath(_eventPointParam->pointEvent->url, getTitle(), PopupType::Large, ButtonNum::Close);
    openOnTop(page);
}

}  // namespace talvek::parts
