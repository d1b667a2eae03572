/*
 * Lists the novel backgrounds by name over a preview as large as the window, where a tap on a name
 * shows the background that belongs to it.
 */
#include "app/scene/testNovelBg.h"

#include "app/api/DataDownload.h"
#include "app/parameter/master/Data.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "engine/widget/ListView.h"
#include "engine/widget/Reach.h"
#include "engine/widget/Widget.h"

namespace talvek::scene {

namespace {

constexpr auto FONT = "fonts/TBPGothic-H.ttf";
constexpr float FONT_SIZE = 14, ROW_HEIGHT = 30, NAME_X = 40;

Widget* createRow(const parameter::master::NovelBackground& place, float width, parts::NovelBackgraound* background) {
    Widget* const row = Widget::create();
    row->setContentSize({width, ROW_HEIGHT});
    // The tag carries the id to the touch callback, which looks the background up again instead of
    // keeping a reference to place.
    row->setTag(place.novelBgId);
    Label* const name = Label::create(place.novelBgName, FONT, FONT_SIZE);
    name->setAnchor({0, 0.5f});
    name->setPosition(NAME_X, ROW_HEIGHT / 2);
    row->addChild(name);

    TouchListener* const listener = TouchListener::create();
    // It acts on the first contact and claims nothing, so a touch that begins a scroll on a name
    // changes the background too.
    listener->onTouchBegan = [row, background](Touch* touch, Event*) {
        if (row->worldBox().contains(touch->location()) && touchReaches(row, touch->location()))
            background->setBg(parameter::master::Data::getInstance()->findNovelBackBackground(row->getTag()));
        // The list still scrolls.
        return false;
    };
    Engine::getInstance()->dispatcher()->add(listener, row);
    return row;
}

}  // namespace

void testNovelBg::onEnter() {
    Base::onEnter();
    // The scene may be entered again, and a second build would lay another list over the first.
    if (std::exchange(_isBuilt, true)) return;
    // Without loaded tables the list would be empty, so the cached ones are loaded before it is
    // filled.
    if (parameter::master::Data::getInstance()->getNovelBackgrounds().empty()) api::DataDownload::loadCachedDB();

    const Size window = Engine::getInstance()->windowSize();
    auto* const background = make<parts::NovelBackgraound>();
    background->setContentSize(window);
    // Added before the list, which therefore lies over it.
    addChild(background);
    ListView* const list = ListView::create();
    list->setContentSize(window);
    for (const auto& place : parameter::master::Data::getInstance()->getNovelBackgrounds())
        list->pushBackCustomItem(createRow(place, window.width, background));
    addChild(list);
}

}  // namespace talvek::scene
