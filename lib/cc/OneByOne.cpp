#include "lib/cc/OneByOne.h"

#include <utility>

namespace talvek {

OneByOne* OneByOne::create(SceneNode* owner) {
    auto* const steps = make<OneByOne>();
    owner->addChild(steps);
    steps->startUpdate();
    return steps;
}

void OneByOne::update(float) {
    // A step may end its owner.
    const RefPtr<OneByOne> kept(this);
    while (isOnStage() && !_isWaiting) {
        if (_steps.empty()) return removeFromParent();
        const Step step = std::move(_steps.front());
        _steps.pop_front();
        _isWaiting = true;
        step(whileAlive(this, [this, number = ++_stepsBegun] {
            if (number == _stepsBegun) _isWaiting = false;
        }));
    }
}

}  // namespace talvek
