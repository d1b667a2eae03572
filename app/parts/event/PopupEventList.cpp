/*
 * Shows the announced events as a scrolling list over the scene. init sets up the frame, the back
 * key and the listener for ended events, but the table exists only after setEventParams, which may
 * be called again and then builds a new one. The table asks for its row count and cells on demand
 * from _events, so a change to that vector has to be followed by a reload, as removeEvent does.
 */
#include "app/parts/event/PopupEventList.h"

#include <algorithm>

#include "app/parts/Layers.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/event/CellEvent.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "app/scene/SceneManager.h"
#include "lib/cc/Listen.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr float TOP_MARGIN = 6;

// Only row 0 is taller, by 6, so the margin scrolls away with the rows.
Size rowSize(int index) { return {CellEvent::CELL_SIZE.width, CellEvent::CELL_SIZE.height + (index == 0 ? TOP_MARGIN : 0)}; }

}  // namespace

// Takes back the registration made in init, so the scene manager isn't left with a popup that no
// longer exists. The qualified name makes this a plain, non-virtual call.
PopupEventList::~PopupEventList() { PopupEventList::onBackKeyListenerDestroy(); }

bool PopupEventList::init() {
    if (!BuilderPart::init("ccbi/parts/home/PopupEventList.ccbi")) return false;
    setName("PopupEventList");
    setLocalZOrder(layer::POPUP_TOP);
    findMember("_animLocator")->addChild(PopupBgAnimation::create());
    setCloseHandler("_closeButton");
    blockTouchEvent();
    listen(this, CellEvent::KEY_END_SHOW,
           [this](Event* event) { removeEvent(static_cast<const CellEvent*>(event->data)->getEvent()->eventId); });
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    return true;
}

void PopupEventList::setEventParams(std::vector<std::shared_ptr<master::Event>> events) {
    _events = std::move(events);
    // Events with the same displayId keep the order in which they came: 20, 10a, 10b becomes 10a,
    // 10b, 20. The vector is this popup's own copy, so the caller's order doesn't change.
    std::stable_sort(_events.begin(), _events.end(), [](const auto& a, const auto& b) { return a->displayId < b->displayId; });
    SceneNode* const container = findMember("_listContainer");
    container->removeAllChildren();
    _tableView = TableViewEasyLambda::create(
        container->getContentSize(), [this] { return int(_events.size()); }, rowSize,
        [this](int index, SceneNode* used) { return fillCell(index, used); });
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    container->addChild(_tableView);
    setEmptyText(_tableView, "진행 중인 이벤트가 없습니다.");
}

SceneNode* PopupEventList::fillCell(int index, SceneNode* used) const {
    // A used cell last showed some other row, so the callback and the event are set on every fill.
    auto* const cell = used ? static_cast<CellEvent*>(used) : make<CellEvent>();
    cell->_tapCallback = [](const master::Event& event) { event.action(); };
    cell->setPatrameter(_events[index]);
    return cell;
}

// The id is passed by value because erasing may release the event it was read from. An event may
// end before the first setEventParams, when there is no table to reload.
void PopupEventList::removeEvent(int eventId) {
    const auto isOver = [eventId](const auto& event) { return event->eventId == eventId; };
    _events.erase(std::remove_if(_events.begin(), _events.end(), isOver), _events.end());
    if (_tableView) _tableView->reloadData();
}

bool PopupEventList::onBackKeyEventRecieved() {
    if (!isVisible() || !isOnStage()) return false;
    // Sends the close button's own event, so the back key and a tap close the popup in the same
    // way.
    layout()->getVariableAs<Control*>("_closeButton")->sendEvent(Control::TouchUpInside);
    return true;
}

void PopupEventList::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

}  // namespace talvek::parts
