/*
 * Shows queued chat lines one at a time in a label with a bubble. push shortens and queues them;
 * update, given the seconds passed, takes the next line when idle and leads it through fading in,
 * holding and fading out. setLabel has to come before update and the clearing methods, which use
 * the label unchecked.
 */
#include "app/parts/chat/ChatTicker.h"

#include <algorithm>

#include "app/parts/chat/ChatCells.h"
#include "app/parts/common/PlayerText.h"
#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace {

constexpr size_t MAX_LINES = 3;
constexpr int LINE_LENGTH = 24;
constexpr float FADE_SECONDS = 1, HOLD_SECONDS = 3;
constexpr int OPAQUE = 255;
constexpr float LINE_WIDTH = 130;
constexpr Size PADDING{20, 14}, SMALLEST_BUBBLE{32, 32};

}  // namespace

void ChatTicker::setLabel(Label* label, SceneNode* bubble) {
    _label = label;
    _label->setMaxLineWidth(LINE_WIDTH);
    _bubble = bubble;
    _label->setCascadeOpacity(true);
    _label->setOpacity(0);
}

void ChatTicker::push(const parameter::ChatData& item) {
    // One character beyond the limit is kept, so that the check below can tell a cut text from one
    // that just fits.
    std::string text = toPlainText(ChatCells::getTickerText(item), LINE_LENGTH + 1);
    if (text.empty()) return;
    std::replace(text.begin(), text.end(), '\n', ' ');
    if (StringUtil::length(text) > LINE_LENGTH) text = StringUtil::resize(text, LINE_LENGTH) + "...";
    _lines.push_back({item.boardType, text});
    // Only waiting lines count, not the one on display. A fourth pushes out the oldest.
    if (_lines.size() > MAX_LINES) _lines.pop_front();
}

void ChatTicker::clearTag(parameter::ChatTag tag) {
    _lines.erase(std::remove_if(_lines.begin(), _lines.end(), [tag](const Line& line) { return line.tag == tag; }), _lines.end());
    if (_state != State::Idle && _shownTag == tag) clearLabel();
}

void ChatTicker::clearContentHeader() {
    _lines.clear();
    clearLabel();
}

void ChatTicker::clearLabel() {
    _state = State::Idle;
    _label->setString("");
    _label->setOpacity(0);
}

void ChatTicker::update(float seconds) {
    if (_state == State::Idle && !_lines.empty()) advanceContentHeader();
    // Not an else: a line taken in this frame starts to fade in at once.
    if (_state != State::Idle) updateHeaderText(seconds);
}

void ChatTicker::advanceContentHeader() {
    _label->setString(_lines.front().text);
    _shownTag = _lines.front().tag;
    _lines.pop_front();
    const Size text = _label->getContentSize();
    // A text of 100 by 20 gets a bubble of 120 by 34; one of 5 by 10 gets the smallest, 32 by 32.
    _bubble->setContentSize({std::max(text.width + PADDING.width, SMALLEST_BUBBLE.width),
                             std::max(text.height + PADDING.height, SMALLEST_BUBBLE.height)});
    _bubble->setPosition(Vec2(text) / 2);
    _opacity.start(0, OPAQUE, FADE_SECONDS);
    _state = State::FadingIn;
}

void ChatTicker::updateHeaderText(float seconds) {
    if (_state == State::Holding) {
        _holdSeconds -= seconds;
        if (_holdSeconds > 0) return;
        _opacity.start(OPAQUE, 0, FADE_SECONDS);
        _state = State::FadingOut;
        return;
    }
    _opacity.advance(seconds);
    _label->setOpacity(_opacity.value());
    if (_opacity.isMoving()) return;
    _holdSeconds = HOLD_SECONDS;
    // Both fades end here, and the state tells which one it was.
    _state = _state == State::FadingIn ? State::Holding : State::Idle;
}

}  // namespace talvek::parts
