/*
 * Shows a touch list of the novel backgrounds over the background itself, and each touch on a row
 * swaps the picture behind the list. Everything is built on the first entry.
 */
#include "app/scene/debug/testNovelBg.h"

#include "app/api/DataDownload.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/debug/TouchRow.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ListView.h"

namespace talvek::scene {

void testNovelBg::onEnter() {
    Base::onEnter();
    if (std::exchange(_isBuilt, true)) return;
    // The scene can be opened before the master data is loaded; without this the list would be
    // empty.
    if (rules().getNovelBackgrounds().empty()) api::DataDownload::loadCachedDB();

    const Size window = Engine::getInstance()->windowSize();
    // Added before the list, so it is drawn behind it.
    auto* const background = make<parts::NovelBackgraound>();
    background->setContentSize(window);
    addChild(background);
    ListView* const list = ListView::create();
    list->setContentSize(window);
    const auto show = [background](int id, Label*) { background->setBg(rules().findNovelBackBackground(id)); };
    for (const auto& place : rules().getNovelBackgrounds())
        list->pushBackCustomItem(parts::createTouchRow(place.novelBgName, place.novelBgId, window.width, show));
    addChild(list);
}

}  // namespace talvek::scene
