/*
 * Shows lines in one label, either whole through setOneLine or typed letter by letter. For typing,
 * setup joins the lines, and showNextLine schedules the typing, the lift and a check that waits
 * for both. Either that check or finish then raises _finishedLines and calls finishedCallback.
 * _finishedLines decides both how far the typing goes and how high the text is lifted.
 */
#include "app/parts/novel/NovelRewardTextBox.h"

#include <algorithm>

#include "lib/Assert.h"
#include "lib/cc/LabelUtil.h"

namespace talvek::parts {

namespace {

constexpr auto KEY_SHOW_CHAR = "KEY_SHOW_CHAR", KEY_FIX_HEIGHT = "KEY_FIX_HEIGHT", KEY_WAIT = "KEY_WAIT";
constexpr size_t LINES_IN_VIEW = 4;
constexpr int LINES_BEFORE_SCROLLING = 3;
constexpr float SCROLL_STEP = 5;

}  // namespace

void NovelRewardTextBox::onNodeLoaded(SceneNode*, NodeLoader*) {
    _text = getVariableAs<Label*>("text");
    _targetPos = getVariable("_targetPos");
    if (!ASSERTED(_text && _targetPos)) return;
    _text->setOpacity(0);
    _targetPos->setVisible(false);
    // One sample character gives the height of a single line, which fixHeight later multiplies.
    _text->setString("아");
    _lineHeight = _text->getContentSize().height;
    _text->setString("");
    _baseY = _text->getPositionY();
}

std::string NovelRewardTextBox::joinLines(size_t count) const {
    std::string text;
    // With "ab" and "cde", a count of 1 gives "ab", 2 gives both with a line break between, and 5
    // gives the same as 2.
    for (size_t i = 0; i < std::min(count, _lines.size()); ++i) text += (i > 0 ? "\n" : "") + _lines[i];
    return text;
}

void NovelRewardTextBox::setOneLine(const std::string& line) {
    _lines.push_back(line);
    if (_lines.size() > LINES_IN_VIEW) _lines.erase(_lines.begin());
    LabelUtil::setColoringStringDirect(_text, joinLines(_lines.size()), Color3B::BLACK);
    _targetPos->setVisible(true);
}

void NovelRewardTextBox::setup() {
    // The lines are joined once, so all of them have to be added before the first call.
    if (_isSetUp) return;
    _isSetUp = true;
    _targetPos->setVisible(true);
    _joinedText = joinLines(_lines.size());
    _text->setString("");
}

void NovelRewardTextBox::showNextLine(float lettersPerSecond) {
    const auto soFar = LabelUtil::getColoringText(joinLines(_finishedLines + 1));
    const float from = _visibleLetters.to, to = soFar ? soFar->textUtf16.size() : 0;
    LabelUtil::setColoringStringDirect(_text, _joinedText, Color3B::BLACK);
    LabelUtil::setVisibleCharLength(_text, int(from));
    // A speed of zero or less gives a duration of 0 instead of a division by it; 30 letters at 15
    // a second take 2 seconds.
    _visibleLetters.start(from, to, lettersPerSecond > 0 ? (to - from) / lettersPerSecond : 0);
    const auto type = [this](float seconds) {
        _visibleLetters.advance(seconds);
        LabelUtil::setVisibleCharLength(_text, int(_visibleLetters.value()));
        if (!_visibleLetters.isMoving()) unschedule(KEY_SHOW_CHAR);
    };
    schedule(type, KEY_SHOW_CHAR);
    fixHeight(true);
    waitFinish();
}

void NovelRewardTextBox::fixHeight(bool animate) {
    if (_finishedLines <= LINES_BEFORE_SCROLLING) return;
    // Counted from _baseY and not from the present position, so repeated calls don't add up: 5
    // finished lines give two line heights above the base.
    const float target = _baseY + (_finishedLines - LINES_BEFORE_SCROLLING) * _lineHeight;
    if (!animate) {
        _text->setPositionY(target);
        return unschedule(KEY_FIX_HEIGHT);
    }
    if (isScheduled(KEY_FIX_HEIGHT)) return;
    const auto lift = [this, target](float) {
        const float y = _text->getPositionY();
        _text->setPositionY(std::min(y + SCROLL_STEP, target));
        if (y >= target) unschedule(KEY_FIX_HEIGHT);
    };
    schedule(lift, KEY_FIX_HEIGHT);
}

bool NovelRewardTextBox::isAnimated() const { return isScheduled(KEY_SHOW_CHAR) || isScheduled(KEY_FIX_HEIGHT); }

bool NovelRewardTextBox::isEndOneLine() const { return !isAnimated() && !isScheduled(KEY_WAIT); }

void NovelRewardTextBox::waitFinish() {
    const auto check = [this](float) {
        if (isAnimated()) return;
        // Counting and unscheduling come before the callback, which may call showNextLine;
        // unscheduling afterwards would remove the new line's check.
        ++_finishedLines;
        unschedule(KEY_WAIT);
        call(finishedCallback);
    };
    schedule(check, KEY_WAIT);
}

void NovelRewardTextBox::finish() {
    // When typing and lift are over, the check that is still scheduled counts the line, so it
    // isn't counted twice.
    if (!isAnimated()) return;
    // The callback may drop the last other reference to this node.
    const RefPtr<NovelRewardTextBox> kept(this);
    for (const char* const key : {KEY_SHOW_CHAR, KEY_FIX_HEIGHT, KEY_WAIT}) unschedule(key);
    _visibleLetters.finish();
    LabelUtil::setVisibleCharLength(_text, int(_visibleLetters.value()));
    fixHeight(false);
    // Before the callback, which may show the next line.
    ++_finishedLines;
    call(finishedCallback);
}

}  // namespace talvek::parts
