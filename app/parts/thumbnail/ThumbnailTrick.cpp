#include "app/parts/thumbnail/ThumbnailTrick.h"

namespace talvek::parts {

void ThumbnailTrick::setup() {
    _other = getVariable("_other");
    _select = getVariable("_select");
}

void ThumbnailTrick::removeFromParent(bool cleanup) {
    _hasMoved = true;
    // May be the end of the card.
    ThumbnailBase::removeFromParent(cleanup);
}

void ThumbnailTrick::onEnter() {
    ThumbnailBase::onEnter();
    if (_hasMoved) runAnimation(KEY_BLINK_ANIMATION);
}

}  // namespace talvek::parts
