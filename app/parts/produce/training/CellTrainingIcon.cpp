/*
 * Shows one training menu as an icon in a row and turns touches on it into named events. The
 * selection drives both the look and the touch state, and the icon never selects itself on a
 * touch: it posts an event, and whoever listens calls setSelectedState. Choosing therefore takes
 * an icon that was already selected when the finger came down.
 */
#include "app/parts/produce/training/CellTrainingIcon.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

bool CellTrainingIcon::init() { return BuilderPart::init("ccbi/parts/cell/CellTrainingIcon.ccbi"); }

void CellTrainingIcon::setup(const parameter::master::TrainingMenu* menu, Position position) {
    if (ASSERTED(menu)) layout()->setSpriteTexture("_iconSprite", menu->thumbnailImagePath);
    // Over the neighbours.
    for (const char* member : {"_backgroundFeatureSprite", "_rightArrowSprite", "_leftArrowSprite"}) {
        if (SceneNode* const node = layout()->getVariable(member)) node->setGlobalZOrder(getGlobalZOrder() + 1);
    }
    // Stored before the selection is set, because the arrows depend on it. The first icon of a row
    // starts out selected.
    _position = position;
    setSelectedState(position == Position::FIRST);
}

void CellTrainingIcon::setSelectedState(bool isSelected) {
    showMembers(layout(), isSelected, {"_backgroundFeatureSprite"});
    // When selected, FIRST shows the right arrow, LAST the left, MIDDLE both and NONE neither.
    showMembers(layout(), isSelected && (_position == Position::FIRST || _position == Position::MIDDLE), {"_rightArrowSprite"});
    showMembers(layout(), isSelected && (_position == Position::LAST || _position == Position::MIDDLE), {"_leftArrowSprite"});
    if (SceneNode* const icon = layout()->getVariable("_iconSprite")) icon->setGlobalZOrder(getGlobalZOrder() + isSelected);
    if (!isSelected) {
        _touchState = TouchState::IDLE;
    } else if (_touchState == TouchState::IDLE) {
        // Only an idle icon moves to SELECTED, so selecting it again during a press doesn't lose
        // the press.
        _touchState = TouchState::SELECTED;
    }
}

void CellTrainingIcon::setupHandler() {
    // A second call must not add a second listener, which would post every event twice.
    if (_touchListener) return;
    const auto isInside = [this](Touch* touch) {
        return touchReaches(this, touch->location()) && layout()->worldBox().contains(touch->location());
    };
    const auto post = [this](const char* event) { Engine::getInstance()->dispatcher()->dispatch(event, this); };
    const auto follow = [this, isInside, post](Touch* touch) {
        if (isInside(touch)) {
            post(KEY_ON_TOUCH_EVENT);
        } else if (_touchState != TouchState::IDLE) {
            post(KEY_RELEASED_EVENT);
        }
    };
    _touchListener = TouchListener::create();
    _touchListener->onTouchBegan = [this, follow](Touch* touch, Event*) {
        // Decided before follow() posts, so a touch that gets an idle icon selected leaves it
        // SELECTED, not PRESSED, and its release chooses nothing.
        if (_touchState != TouchState::IDLE) _touchState = TouchState::PRESSED;
        follow(touch);
        // Claims touches that begin elsewhere too, so a finger sliding in from a neighbour is
        // followed.
        return true;
    };
    _touchListener->onTouchMoved = [follow](Touch* touch, Event*) { follow(touch); };
    _touchListener->onTouchEnded = [this, isInside, post](Touch* touch, Event*) {
        if (_touchState == TouchState::PRESSED && isInside(touch)) post(KEY_PRESSED_EVENT);
    };
    addEventListenerWithSceneGraphPriority(_touchListener);
}

}  // namespace talvek::parts
