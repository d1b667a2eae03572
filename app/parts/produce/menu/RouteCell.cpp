/*
 * Ties named nodes of a cell's layout to touch listeners, and wraps the cell in a widget for use
 * in lists. A finished touch on the background goes to _routeTouchCallback, which is read at that
 * moment and so can be set after init().
 */
#include "app/parts/produce/menu/RouteCell.h"

#include "app/parameter/master/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

bool RouteCell::init() {
    if (!BuilderPart::init("ccbi/parts/produce/PartsRouteCell.ccbi")) return false;
    listenTo("_routeBg", [this](Touch* touch, Event* event) { call(_routeTouchCallback, touch, event); });
    // With no end handler, touches on this button are claimed and lead to nothing here.
    listenTo("_routeDetailBtn", nullptr);
    return true;
}

void RouteCell::setData(const parameter::master::ProduceSection* section) {
    _section = section;
    layout()->setSpriteTexture("_routeFrame", "2d/produce/section/section_novel_btn_special.png");
    showMembers(layout(), true, {"_normalRouteTitle"});
    showMembers(layout(), false, {"_specialRouteTitle1", "_specialRouteTitle2"});
}

void RouteCell::listenTo(const char* member, std::function<void(Touch*, Event*)> onEnded) {
    SceneNode* const node = layout()->getVariable(member);
    auto* const listener = TouchListener::create();
    // Only the start of a touch is tested against the box, so a finger that slides off before
    // lifting still reaches onEnded.
    listener->onTouchBegan = [node](Touch* touch, Event*) { return node->worldBox().contains(touch->location()); };
    listener->onTouchEnded = std::move(onEnded);
    Engine::getInstance()->dispatcher()->add(listener, node);
}

bool RouteWidget::init() {
    if (!Widget::init() || !(_cell = RouteCell::create())) return false;
    setContentSize(_cell->getContentSize());
    setTouchEnabled(true);
    addChild(_cell);
    return true;
}

}  // namespace talvek::parts
