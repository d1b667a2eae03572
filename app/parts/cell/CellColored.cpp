/*
 * Shows a word on a blue or red plate and keeps track of whether a finger is on it. The layout
 * must be loaded first, because the touch test measures its box and the setters write to its
 * members.
 */
#include "app/parts/cell/CellColored.h"

#include "engine/event/Touch.h"
#include "engine/text/Label.h"
#include "engine/widget/Reach.h"

namespace talvek::parts {

bool CellColored::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellColored.ccbi")) return false;
    setupHandler();
    return true;
}

void CellColored::setupHandler() {
    TouchListener* const listener = TouchListener::create();
    // The result is both stored and returned: `onTouchBegan` uses it to claim the touch, while
    // `onTouchMoved` only needs the stored flag. A finger that slides off clears it, and sliding
    // back sets it again.
    const auto follow = [this](Touch* touch) {
        return _isPressed = touchReaches(this, touch->location()) && layout()->worldBox().contains(touch->location());
    };
    listener->onTouchBegan = [follow](Touch* touch, Event*) { return follow(touch); };
    listener->onTouchMoved = [follow](Touch* touch, Event*) { follow(touch); };
    // A cancelled touch must clear the flag too, or the cell would stay pressed.
    listener->onTouchEnded = listener->onTouchCancelled = [this](Touch*, Event*) { _isPressed = false; };
    addEventListenerWithSceneGraphPriority(listener);
}

void CellColored::setParameter(Color color, const std::string& text) {
    setColor(color);
    setText(text);
}

void CellColored::setColor(Color color) {
    layout()->setSpriteTexture("_colorSprite", std::string(color == Color::BLUE ? "2d/common/status/common_status_bg_01.png"
                                                                                : "2d/common/status/common_status_bg_02.png"));
}

void CellColored::setText(const std::string& text) {
    if (auto* const label = layout()->getVariableAs<Label*>("_textLabel")) label->setOutline(Color4B::BLACK, 2);
    layout()->setLabelText("_textLabel", text);
}

}  // namespace talvek::parts
