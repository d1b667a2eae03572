/*
 * Puts the popup inside its own layout, starts both on entering the stage, and leaves when the
 * popup closes.
 */
#include "app/parts/animation/AnimationPlayerRankUp.h"

#include "engine/action/Actions.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

AnimationPlayerRankUp* AnimationPlayerRankUp::create(PopupLevelup* popup, std::function<void()> endCallback) {
    return make<AnimationPlayerRankUp>(popup, std::move(endCallback));
}

bool AnimationPlayerRankUp::init(PopupLevelup* popup, std::function<void()> endCallback) {
    if (!BuilderPart::init("ccbi/parts/common/PlayerRankUp.ccbi")) return false;
    ASSERTED(!popup->getParent());
    ASSERTED(endCallback);
    _popup = popup;
    layout()->addChild(popup);
    blockTouchEvent();
    // `kept` holds this node through `endCallback`. Removal is left to an action, because the
    // popup is a child here and would otherwise be taken down within its own closing.
    popup->closeCallback = [this, endCallback = std::move(endCallback)](PopupBase*) {
        const RefPtr<AnimationPlayerRankUp> kept(this);
        call(endCallback);
        runAction(RemoveSelf::create());
    };
    return true;
}

void AnimationPlayerRankUp::onEnter() {
    BuilderPart::onEnter();
    _popup->run();
    runAnimation("PlayerRankUp");
    Audio::getInstance()->playSE("se_1010");
}

}  // namespace talvek::parts
