#pragma once

#include <memory>
#include <vector>

#include "app/parts/event/CellEventRewardItem.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {

class TableViewEasyLambda;

namespace api {
class EventPointParam;
}

namespace parts {

// A point event's exchange, with a tab for each kind of points. What is spent here changes the parameters that it shares
// with the event's top.
class PopupEventReward : public PopupFrame {
public:
    bool init(std::shared_ptr<api::EventPointParam> param);
    void open(parameter::master::EventPointType type, SceneNode* parent);
    using PopupFrame::open;
    // An answer is lost for good: the popup closes, and its parameters have to be asked for again.
    Callback _lossCallback;

protected:
    void didOpen() override;

private:
    void setType(parameter::master::EventPointType type);
    void setGoodsList();
    SceneNode* fillCell(int index, SceneNode* used);
    void exchange(const CellEventRewardItem::PurchaseCount& count);

    std::shared_ptr<api::EventPointParam> _eventPointParam;
    parameter::master::EventPointType _pointType{};
    // Of that kind. Null and empty if the event has none such.
    std::shared_ptr<parameter::user::PointEvent> _userPoint;
    std::vector<CellEventRewardItem::PurchaseCount> _goodsList;
    TableViewEasyLambda* _tableView = nullptr;
};

}  // namespace parts
}  // namespace talvek
