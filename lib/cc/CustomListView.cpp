/*
 * Compares the scrolling state of successive frames to tell when a scroll has ended, and plays the
 * sound once for each.
 */
#include "lib/cc/CustomListView.h"

#include "lib/Audio.h"

namespace talvek {

std::string CustomListView::s_soundEffectPath;

void CustomListView::update(float seconds) {
    ListView::update(seconds);
    // True in the first frame at rest after one in motion; `_scrollEndPending` still holds the
    // previous frame's state here.
    const bool hasEnded = _scrollEndPending && !isScrolling();
    _scrollEndPending = isScrolling();
    if (!hasEnded) return;
    _soundPlayed = false;
    call(onScrollEnded, this);
}

void CustomListView::interceptTouchEvent(TouchPhase phase, SceneNode* sender, Touch* touch) {
    ListView::interceptTouchEvent(phase, sender, touch);
    if (_soundPlayed || phase != TouchPhase::Moved || s_soundEffectPath.empty()) return;
    Audio::getInstance()->playSE(s_soundEffectPath);
    _soundPlayed = true;
}

}  // namespace talvek
