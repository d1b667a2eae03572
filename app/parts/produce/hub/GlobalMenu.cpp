/*
 * Ties a story footer's buttons to the run's settings: taps write the auto mode and speed into
 * base(), and bind gives the footer the stored ones at the start.
 */
#include "app/parts/produce/hub/GlobalMenu.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/produce/PopupProduceLog.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Assert.h"

namespace talvek::parts {

using thisRun::base;

namespace {

void openLog(SceneNode* paused) {
    PopupProduceLog* const popup = PopupProduceLog::create();
    // Without a popup there is no close callback to resume the node, so it isn't paused either.
    if (!popup) return;
    popup->setupListView({base()._logList.begin(), base()._logList.end()});
    popup->open(Engine::getInstance()->runningScene());
    popup->closeCallback = whileAlive(paused, [paused](PopupBase*) { paused->resume(); });
    paused->pause();
}

}  // namespace

bool GlobalMenu::init() {
    if (!BuilderPart::init("ccbi/parts/produce/GlobalMenu.ccbi")) return false;
    auto* const footer = layout()->getVariableAs<NovelFooter*>("_footer");
    if (!ASSERTED(footer)) return false;
    bind(footer, this);
    return true;
}

void GlobalMenu::bind(NovelFooter* footer, SceneNode* owner) {
    footer->autoCallback = [](bool isAuto) { base()._isAuto = isAuto; };
    footer->speedCallback = [](NovelSpeedType type) { base()._speedType = int(type); };
    // The parent is looked up at the tap, because an owner that binds in its init has no parent
    // yet. The owner has to outlive the footer's taps.
    footer->logCallback = [owner] { openLog(owner->getParent()); };
    footer->setAuto(base()._isAuto);
    footer->setSpeedType(NovelSpeedType(base()._speedType));
}

}  // namespace talvek::parts
