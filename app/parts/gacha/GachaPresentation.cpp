/*
 * Drives a presentation step by step: update() enters a step once, and advance() marks the next
 * one to be entered by a later update.
 */
#include "app/parts/gacha/GachaPresentation.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

void GachaPresentation::start(int step, Callback onFinished) {
    _onFinished = std::move(onFinished);
    _step = step;
    _isEntered = false;
    _isRunning = true;
    if (!std::exchange(_isListening, true)) {
        TouchListener* const listener = TouchListener::create();
        listener->setSwallowTouches(true);
        listener->onTouchBegan = [this](Touch*, Event*) { return _isRunning && isShown(); };
        listener->onTouchEnded = [this](Touch*, Event*) {
            // A tap between two steps is dropped; otherwise it could advance twice and leave a
            // step out.
            if (_isRunning && _isEntered) tap();
        };
        Engine::getInstance()->dispatcher()->add(listener, this);
    }
    startUpdate();
    // Enters the first step right away instead of a frame later.
    update(0);
}

void GachaPresentation::update(float) {
    // The flag is set before the call, so an advance() inside enterStep() isn't overwritten.
    if (!std::exchange(_isEntered, true)) enterStep(_step);
}

void GachaPresentation::playStep(const std::string& timeline) {
    runAnimation(timeline, [this] { advance(); });
}

void GachaPresentation::skipStep() {
    stopTimeline();
    advance();
}

void GachaPresentation::stopTimeline() {
    // Cleared first, so the stopped timeline can't advance the step as well.
    layout()->_animationCompletedCallback = nullptr;
    if (TimelineManager* const timelines = layout()->getAnimationManager()) timelines->stop();
}

void GachaPresentation::finish() {
    // Moved out because stop() clears the member. Called last, it may start a new run.
    const Callback onFinished = std::move(_onFinished);
    stop();
    call(onFinished);
}

void GachaPresentation::stop() {
    _onFinished = nullptr;
    if (!std::exchange(_isRunning, false)) return;
    stopUpdate();
    stopTimeline();
    clear();
}

}  // namespace talvek::parts
