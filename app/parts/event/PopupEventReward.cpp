/*
 * Lists an event's goods by kind of points and exchanges them through the server. setType is the
 * centre: it sets the tabs, the points record, the labels and _goodsList together, and open calls
 * it before the popup opens, so that didOpen builds the table on a filled list. The table reads
 * _goodsList on demand, so each later setType is followed by a reload or an update of the cells. A
 * successful exchange first changes the shared records and then runs setType to show them.
 */
#include "app/parts/event/PopupEventReward.h"

#include "app/api/event/ApiEvent.h"
#include "app/api/gift/ApiGift.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parts/Layers.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

using parameter::master::EventPointType;

namespace {

constexpr float TOP_MARGIN = 6;

Size rowSize(int index) {
    // With a cell height of 77, row 0 is 83 high and the others 77.
    constexpr Size CELL = CellEventRewardItem::CELL_SIZE;
    return {CELL.width, CELL.height + (index == 0 ? TOP_MARGIN : 0)};
}

// A player without points of the kind gets a record of 0. Null for a kind that the event lacks.
std::shared_ptr<parameter::user::PointEvent> userPointOf(api::EventPointParam& param, EventPointType type) {
    const auto kind = param.pointTypes.find(type);
    if (kind == param.pointTypes.end()) return nullptr;
    // operator[] adds an entry for a kind without a record, and the record of 0 made below stays
    // in the map. Later calls thus return the same object, and the event's top sees what is taken
    // off it.
    auto& points = param.userPoints[type];
    if (!points) points = std::make_shared<parameter::user::PointEvent>(parameter::user::PointEvent{&kind->second, 0});
    return points;
}

}  // namespace

bool PopupEventReward::init(std::shared_ptr<api::EventPointParam> param) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One, "ccbi/parts/home/PopupEventReward.ccbi")) return false;
    _eventPointParam = std::move(param);
    setName("PopupEventReward");
    setLocalZOrder(layer::POPUP_TOP);
    setTitle(CellEventRewardItem::TITLE);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setButton(ButtonType::Center, ButtonSprite::Close);
    for (const auto& [button, type] :
         {std::pair("_producePointButton", EventPointType::PRODUCE), std::pair("_battlePointButton", EventPointType::BATTLE)}) {
        // The init-capture makes a copy because C++17 lambdas can't capture a structured binding
        // by name. A tab may be tapped before didOpen, when there is no table yet.
        setHandler(button, [this, type = type] {
            setType(type);
            if (_tableView) _tableView->reloadData();
        });
    }
    return true;
}

void PopupEventReward::open(EventPointType type, SceneNode* parent) {
    setType(type);
    PopupFrame::open(parent);
}

void PopupEventReward::didOpen() {
    SceneNode* const place = findMember("_listLocator");
    _tableView = TableViewEasyLambda::create(
        place->getContentSize(), [this] { return int(_goodsList.size()); }, rowSize,
        [this](int index, SceneNode* used) { return fillCell(index, used); });
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    place->addChild(_tableView);
}

void PopupEventReward::setType(EventPointType type) {
    _pointType = type;
    // The tab of the kind on show is disabled and the other one enabled, so a tap always means a
    // change.
    content()->getVariableAs<Control*>("_producePointButton")->setEnabled(type != EventPointType::PRODUCE);
    content()->getVariableAs<Control*>("_battlePointButton")->setEnabled(type != EventPointType::BATTLE);
    _userPoint = userPointOf(*_eventPointParam, type);
    content()->setLabelText("_pointCountLabel", _userPoint ? StringUtil::toStringWithComma(_userPoint->point) : "");
    content()->setLabelText("_pointNameLabel", _userPoint ? format("%s보유수:", _userPoint->type->pointName.c_str()) : "");
    setGoodsList();
}

void PopupEventReward::setGoodsList() {
    _goodsList.clear();
    if (!_userPoint) return;
    // One kind can have many entries. If it has none, both iterators are equal and the list stays
    // empty.
    const auto [first, last] = _eventPointParam->purchaseCounts.equal_range(_pointType);
    for (auto entry = first; entry != last; ++entry) {
        // Without a reward that the tables know there is nothing to show.
        if (!entry->second->goods->rewards.empty()) _goodsList.push_back(entry->second);
    }
}

SceneNode* PopupEventReward::fillCell(int index, SceneNode* used) {
    auto* const cell = used ? static_cast<CellEventRewardItem*>(used) : make<CellEventRewardItem>();
    cell->_onExchange = [this](const CellEventRewardItem::PurchaseCount& count) { exchange(count); };
    // _userPoint isn't null for a valid index, because setGoodsList leaves the list empty when
    // there is no record.
    cell->setParameter(_goodsList[index], *_userPoint);
    return cell;
}

void PopupEventReward::exchange(const CellEventRewardItem::PurchaseCount& count) {
    // The popup may be closed before the answer comes, so only the display part depends on its
    // being alive.
    const auto show = whileAlive(this, [this](const std::string& rewardName) {
        PopupUtil::showTextPopup(CellEventRewardItem::TITLE, sentence("%s이\n선물 박스로 보내졌습니다.", rewardName.c_str()));
        // Rebuilds the list from the same entries in the same order, so the rows keep their
        // indexes. All rows are updated because spending affects the others: with 300 points and
        // goods at 200 and 150, buying the first leaves 100, and neither can be paid for any more.
        setType(_pointType);
        // The list stays where it is.
        for (int index = 0; index < int(_goodsList.size()); ++index) _tableView->updateCellAtIndex(index);
    });
    auto* const request = api::EventPointExchange::create();
    // The closer and a copy of _lossCallback are captured instead of this, so the callback doesn't
    // reach into the popup's members. A failure that carries a response sets no handler for giving
    // up here.
    request->_onFailure = [request, close = closer(), tell = _lossCallback](const std::string&, VariantValue& response, int) {
        // Without a word from the server nobody knows what is left.
        if (!response.isNull()) return;
        request->_onGivenUp = [close, tell] {
            close();
            call(tell);
        };
    };
    // The records point into the parameters, which are held for that reason.
    request->request(count->goods, [param = _eventPointParam, points = _userPoint, count, show] {
        // These changes come before show, which reads them, and they are made even if the popup is
        // gone, since the top shares the records. Points and count were captured at the tap, so
        // switching tabs meanwhile doesn't charge the other kind. 500 points at a price of 120
        // become 380.
        points->point -= count->goods->usePoint;
        count->subCount();
        api::noteGiftsSent(int(count->goods->rewards.size()));
        // front() needs at least one reward, which setGoodsList ensured when it chose the goods to
        // list.
        show(count->goods->rewards.front()->getName(false));
    });
}

}  // namespace talvek::parts
