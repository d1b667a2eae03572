#include "app/parts/Loading.h"

#include "app/parts/BuilderPart.h"
#include "app/parts/Layers.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/animation/AnimationLoading.ccbi";

// Held from `show` to `remove`, also when its scene has gone meanwhile.
BuilderPart* s_indicator = nullptr;

}  // namespace

void Loading::show() {
    SceneNode* const scene = Engine::getInstance()->runningScene();
    if (!ASSERTED(scene)) return;
    if (!s_indicator) {
        s_indicator = make<BuilderPart>(LAYOUT_FILE_PATH);
        if (!s_indicator) return;
        s_indicator->retain();
        s_indicator->blockTouchEvent();
    }
    if (s_indicator->getParent() == scene) return;
    // Also over the popups of the announcement, but never over a notice.
    const int top = zOrderOnTop(*scene, layer::LOADING);
    scene->addChild(s_indicator, top == layer::NOTICE ? layer::LOADING : top);
}

void Loading::remove() {
    if (!s_indicator) return;
    s_indicator->removeFromParent();
    s_indicator->release();
    s_indicator = nullptr;
}

bool Loading::isShown() { return s_indicator && s_indicator->isOnStage(); }

}  // namespace talvek::parts
