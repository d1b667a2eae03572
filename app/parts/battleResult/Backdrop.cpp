/*
 * Builds a black sprite in cover mode at the given point and starts its fade-in of 0.05 seconds;
 * the caller has to add it to a parent.
 */
#include "app/parts/battleResult/Backdrop.h"

#include "engine/action/Actions.h"
#include "lib/cc/LayoutNodes.h"

namespace talvek::parts {

namespace {
constexpr float FADE_SECONDS = 0.05f;
}

SceneNode* createBackdrop(float x, float y) {
    auto* const backdrop = make<SpriteScaleFit>();
    backdrop->setMode(SpriteScaleFit::Cover);
    backdrop->setTexture("2d/common/fullColorBG/common_fullBlack.png");
    backdrop->setPosition(x, y);
    backdrop->runAction(FadeIn::create(FADE_SECONDS));
    return backdrop;
}

}  // namespace talvek::parts
