#include "app/parts/produce/ConditionChange.h"

namespace talvek::parts {

bool ConditionChange::init(const std::string& layoutFile) {
    if (!BuilderPart::init(layoutFile)) return false;
    layout()->setVisible(false);
    return true;
}

void ConditionChange::runAnimation() {
    layout()->setVisible(true);
    layout()->runAnimation("DefaultTimeline");
}

void ConditionChange::setAnimationCompleteCallback(std::function<void(const std::string& timeline)> callback) {
    layout()->_animationCompletedCallback = std::move(callback);
}

}  // namespace talvek::parts
