/*
 * Plays the layout timelines that belong to a rune: one chosen by its slot, and one of two chosen
 * by the result of an enhancement. For the latter the rune is set first, then run plays sound and
 * timeline and reports the end to its caller.
 */
#include "app/parts/rune/RuneAnimations.h"

#include "app/parts/thumbnail/ThumbnailRune.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

using parameter::user::Rune;

AnimationBlinkRune* AnimationBlinkRune::create() {
    return dynamic_cast<AnimationBlinkRune*>(createFromFile("ccbi/parts/rune/animation/AnimationBlinkRune.ccbi"));
}

void AnimationBlinkRune::run(const Rune* rune) {
    // The timelines are named by slot with two digits, so position 3 plays "Rune03". A position
    // outside 1 to POSITION_COUNT plays nothing.
    if (!ASSERTED(rune && rune->positionNo >= 1 && rune->positionNo <= Rune::POSITION_COUNT)) return;
    runAnimation(format("Rune%02d", int(rune->positionNo)).c_str());
}

AnimationEnhanceRune* AnimationEnhanceRune::create() {
    return dynamic_cast<AnimationEnhanceRune*>(createFromFile("ccbi/parts/rune/animation/AnimationEnhanceRune.ccbi"));
}

void AnimationEnhanceRune::setUserRune(const Rune* rune) {
    auto* const thumbnail = getVariableAs<ThumbnailRune*>("_partsThumbnailRune");
    thumbnail->_isTouchEnabled = false;
    thumbnail->setUserRune(rune);
}

void AnimationEnhanceRune::run(bool success, std::function<void()> finished) {
    const char* const timeline = success ? "success" : "failed";
    Audio::getInstance()->playSE(success ? "se_5002" : "se_5001");
    // Set before the start, so that the end cannot be missed. The name is compared because the
    // callback is told of whichever timeline has ended, and only this one counts.
    _animationCompletedCallback = [timeline, finished = std::move(finished)](const std::string& name) {
        if (name == timeline) call(finished);
    };
    runAnimation(timeline);
}

}  // namespace talvek::parts
