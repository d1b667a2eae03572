/*
 * Builds a row with a tag and a label, and a listener that reports a touch as soon as it begins
 * but does not claim it.
 */
#include "app/parts/debug/TouchRow.h"

#include "app/parts/common/ListRows.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"

namespace talvek::parts {

namespace {

constexpr auto FONT = "fonts/TBPGothic-H.ttf";
constexpr float FONT_SIZE = 14, ROW_HEIGHT = 30, NAME_X = 40;

}  // namespace

Widget* createTouchRow(const std::string& text, int tag, float width, std::function<void(int, Label*)> onTouch) {
    Widget* const row = createHolder({width, ROW_HEIGHT});
    row->setTag(tag);
    Label* const label = Label::create(text, FONT, FONT_SIZE);
    // Anchored at the left, so texts of any length start at the same x.
    label->setAnchor({0, 0.5f});
    label->setPosition(NAME_X, ROW_HEIGHT / 2);
    row->addChild(label);

    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [row, label, onTouch = std::move(onTouch)](Touch* touch, Event*) {
        // The tag is read at the touch, so one set later is the one reported.
        if (row->worldBox().contains(touch->location()) && touchReaches(row, touch->location())) onTouch(row->getTag(), label);
        // False even after a report: the row gives up the touch, and a drag is left to others.
        return false;
    };
    Engine::getInstance()->dispatcher()->add(listener, row);
    return row;
}

}  // namespace talvek::parts
