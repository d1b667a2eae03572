/*
 * Shows the time left of one booster of the player, or of running booster events, and cleans up
 * once it is over. Both forms of set fill _targetItems and pass their seconds to countdown, which
 * stores an end time and schedules tick; tick redraws the label and calls finish below one second.
 * _boosterType tells the two uses apart: it has a value for a booster and is empty for events.
 * When a counter of events finishes, it dispatches KEY_EVENT_FINISH, and counters that still have
 * a booster answer with resume.
 */
#include "app/parts/thumbnail/ThumbnailBoostCounter.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/draw/ParticleNode.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::Item;
using parameter::user::Booster;

namespace {

// Events may last for thousands of hours.
constexpr float TIME_WIDTH = 46;
constexpr auto KEY_SCHEDULE = "ThumbnailBoostCounter::KEY_SCHEDULE";
constexpr auto BOTH_IMAGE = "2d/eventBase/boost/home_icon_boostEvent_both.png";
constexpr auto DOUBLE_ANIMATION = "double_boost";
constexpr auto PAUSED_ANIMATION = "paused";
constexpr float DOUBLE_ICON_SHIFT = 2;
constexpr Color3B PAUSED_COLOR{54, 50, 51};
constexpr int SUB_TEXT_SIZE = 12;

}  // namespace

ThumbnailBoostCounter* ThumbnailBoostCounter::create(Type type) {
    return dynamic_cast<ThumbnailBoostCounter*>(createFromFile(type == BOOSTER_EVENT
                                                                   ? "ccbi/parts/thumbnail/ThumbnailBoostEventCounter.ccbi"
                                                                   : "ccbi/parts/thumbnail/ThumbnailBoostCounter.ccbi"));
}

void ThumbnailBoostCounter::onNodeLoaded(SceneNode*, NodeLoader*) {
    // The icon's x from the layout is kept because set places the icon from it each time, so the
    // shift for two events doesn't add up over repeated calls.
    if (const SceneNode* const icon = getVariable("_iconSprite")) _iconX = icon->getPositionX();
    const auto isTouched = [this](const Touch* touch) {
        const SceneNode* const ground = getVariable("_bgSprite");
        return isVisible() && ground && ground->worldBox().contains(touch->location());
    };
    TouchListener* const listener = TouchListener::create();
    // A touch has to begin and end on the background to open the popup, so sliding off cancels it.
    // A hidden counter, as finish leaves it, takes no touches.
    listener->onTouchBegan = [isTouched](Touch* touch, Event*) { return isTouched(touch); };
    listener->onTouchEnded = [this, isTouched](Touch* touch, Event*) {
        if (isTouched(touch)) showExplanation();
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    listen(this, KEY_EVENT_FINISH, [this] { resume(); });
}

void ThumbnailBoostCounter::showExplanation() const {
    if (_targetItems.empty()) return;
    std::string names = _targetItems.front()->name;
    // Two items A and B become "A과B"; a single name stays as it is.
    for (size_t i = 1; i < _targetItems.size(); ++i) names += "과" + _targetItems[i]->name;
    PopupFrame* const popup = PopupUtil::showTextPopup("확인", format("일정 시간\n%s의 획득량이 증가합니다.", names.c_str()));
    if (popup && !_boosterType)
        popup->setSubText("※이벤트에 관한 자세한 정보는\n「공지」를 확인해 주세요.", PopupFrame::TEXT_COLOR, SUB_TEXT_SIZE, 0);
}

// --- What it counts.

void ThumbnailBoostCounter::set(const Booster* booster) {
    if (!ASSERTED(booster)) return;
    _boosterType = booster->boosterType;
    showMembers(this, false, {"_pauseSprite"});
    _targetItems.clear();
    // Without a target item the list stays empty: a tap then explains nothing and raises is false.
    if (const Item* const item = Booster::getTargetItem(booster->boosterType)) {
        _targetItems.push_back(item);
        setSpriteTexture("_iconSprite", item->getImagePath());
    }
    runAnimation(DEFAULT_ANIMATION_NAME);
    countdown(booster->getFixedBoostTime());
}

void ThumbnailBoostCounter::set(const std::vector<parameter::master::BoosterType>& types, int64_t seconds) {
    // Empty, it makes finish announce the end of the events instead of looking for a booster.
    _boosterType.reset();
    _targetItems.clear();
    for (const auto type : types) {
        if (const Item* const item = Booster::getTargetItem(type)) _targetItems.push_back(item);
    }
    // Exactly two items found share one picture, otherwise the last one found gives it. With none
    // the sprite keeps its texture, as back() needs an element.
    if (!_targetItems.empty())
        setSpriteTexture("_iconSprite", _targetItems.size() == 2 ? BOTH_IMAGE : _targetItems.back()->getImagePath());
    const bool isDouble = types.size() >= 2;
    if (SceneNode* const icon = getVariable("_iconSprite")) icon->setPositionX(_iconX + (isDouble ? DOUBLE_ICON_SHIFT : 0));
    runAnimation(isDouble ? DOUBLE_ANIMATION : DEFAULT_ANIMATION_NAME);
    countdown(seconds);
}

bool ThumbnailBoostCounter::raises(const Item* item) const {
    // Compares purposes, not identity, so a different item of the same purposeType counts as well.
    // A null item gives false.
    return item && std::any_of(_targetItems.begin(), _targetItems.end(),
                               [item](const Item* target) { return target->purposeType == item->purposeType; });
}

// --- Time.

void ThumbnailBoostCounter::countdown(int64_t seconds) {
    // Only a fresh counter starts by itself. A paused one takes the new end time and shows it, but
    // stays unscheduled until resume.
    if (_state == State::Idle) _state = State::Counting;
    // Kept as a moment, not as seconds to count down, so late ticks don't make the countdown
    // longer.
    _endTime = UnixTime::getInstance()->getSecondsAfter(seconds);
    showTime();
    // If tick is already scheduled it simply picks up the new end time; a second schedule isn't
    // needed.
    if (_state == State::Counting && !isScheduled(KEY_SCHEDULE)) schedule([this](float) { tick(); }, KEY_SCHEDULE);
}

int64_t ThumbnailBoostCounter::getRemainingTime() const {
    return _endTime ? UnixTime::getInstance()->getRemainingSecondsFrom(*_endTime) : 0;
}

void ThumbnailBoostCounter::showTime() {
    setLabelText("_timeLabel", StringUtil::timeToString(std::max<int64_t>(getRemainingTime(), 0), false, true));
    SceneNode* const label = getVariable("_timeLabel");
    // Back to full size first, so that the narrowing for an earlier, longer text doesn't carry
    // over to this one.
    label->setScale(1);
    gui::util::adjustNodeWidth(label, TIME_WIDTH);
}

void ThumbnailBoostCounter::tick() {
    showTime();
    if (getRemainingTime() < 1) finish();
}

void ThumbnailBoostCounter::finish() {
    // Listeners to the event below may drop the last other reference to this counter, which still
    // has to live until the method returns.
    const RefPtr<ThumbnailBoostCounter> kept(this);
    setVisible(false);
    unschedule(KEY_SCHEDULE);
    _endTime.reset();
    if (_boosterType) {
        // The player may have renewed it since.
        const Booster* const booster = player().findBooster(*_boosterType);
        // Removed only with less than a second left: at 0 it goes, at 600 after a renewal it stays
        // with the player.
        if (booster && booster->getFixedBoostTime() < 1) player().removeBooster(*_boosterType);
        _boosterType.reset();
    } else {
        Engine::getInstance()->dispatcher()->dispatchAlways(KEY_EVENT_FINISH);
    }
}

// --- Pauses.

void ThumbnailBoostCounter::pause() {
    // _endTime is kept, so isCountingDown remains true during a pause.
    _state = State::Paused;
    unschedule(KEY_SCHEDULE);
    runAnimation(PAUSED_ANIMATION);
    setDimmed(true);
}

void ThumbnailBoostCounter::requestPause() {
    // Brings the label up to date before the ticks stop. If already paused, the text is left
    // alone: _endTime is a fixed moment, and measuring from it again would show less than at the
    // pause.
    if (_state == State::Counting) showTime();
    pause();
}

void ThumbnailBoostCounter::resume() {
    // The events' own counter hears of their end too, and so does one whose booster has run out.
    const Booster* const booster = _boosterType ? player().findBooster(*_boosterType) : nullptr;
    if (!booster) return;
    // Has to come before set, since countdown schedules tick only in this state. The time is read
    // anew from the booster, not from the old _endTime.
    _state = State::Counting;
    set(booster);
    setDimmed(false);
}

// Switches the pause sign, the colors and the particles together. Parts that the loaded layout
// lacks are skipped.
void ThumbnailBoostCounter::setDimmed(bool dimmed) {
    showMembers(this, dimmed, {"_pauseSprite"});
    // What is left can still be read.
    for (const char* const name : {"_bgSprite", "_iconSprite", "_arrowSprite"}) {
        if (SceneNode* const node = getVariable(name)) node->setColor(dimmed ? PAUSED_COLOR : Color3B::WHITE);
    }
    for (const char* const name : {"_particle1", "_particle2"}) {
        auto* const particles = getVariableAs<ParticleNode*>(name);
        if (!particles) continue;
        if (dimmed)
            particles->stopEmitting();
        else
            particles->restart();
    }
}

}  // namespace talvek::parts
