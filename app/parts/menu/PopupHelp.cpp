/*
 * Shows one level of the help as a list and descends by opening further popups. The topic is
 * stored in init, the list is built from it in didOpen, and a tap leads to openTopic, which either
 * creates another popup of this kind or shows a web page.
 */
#include "app/parts/menu/PopupHelp.h"

#include "app/parts/common/ListRows.h"
#include "app/parts/menu/CellHelp.h"
#include "app/parts/popup/PopupWebview.h"

namespace talvek::parts {

bool PopupHelp::init(const Help* topic) {
    // Checked first, since the title is read from the topic below.
    if (!ASSERTED(topic)) return false;
    if (!PopupFrame::init(PopupType::Large, ButtonNum::Close, "ccbi/parts/popup/PopupHelp.ccbi")) return false;
    setButtonColor(ButtonType::Close, ButtonColor::Negative);
    setTitle(topic->title);
    _topic = topic;
    return true;
}

void PopupHelp::didOpen() { showTopics(); }

void PopupHelp::showTopics() {
    constexpr float SPACE_ABOVE = 12;
    SceneNode* const container = content()->getVariable("_container");
    if (!ASSERTED(container)) return;
    const Size size = container->getContentSize();
    auto* const list = CustomListView::create();
    list->setContentSize(size);
    container->addChild(list);

    // This spacer takes index 0, so the first topic is item 1. It is no CellHelp, and the cast in
    // the tap handler passes over it.
    addHolder(list, {size.width, SPACE_ABOVE});
    for (const Help* topic : _topic->findNextHelps()) {
        auto* const cell = CellHelp::create();
        cell->setParam(topic);
        cell->setTouchEnabled(true);
        list->pushBackCustomItem(cell);
    }
    list->onItemSelected = [](ListView* view, int index) {
        if (auto* const cell = dynamic_cast<CellHelp*>(view->item(index))) openTopic(cell->getHelp());
    };
}

void PopupHelp::openTopic(const Help* topic) {
    // Topics below win over a page: the path counts only for a topic that has none.
    if (!topic->nextHelpIds.empty()) {
        if (auto* const next = create(topic)) next->open();
        return;
    }
    if (!ASSERTED(!topic->path.empty())) return;
    auto* const page = PopupWebview::createWithPath(topic->path, topic->title, PopupType::Large, ButtonNum::Close);
    if (page) page->open();
}

}  // namespace talvek::parts
