#pragma once

#include <memory>
#include <vector>

#include "app/parameter/master/EventTables.h"
#include "app/parts/BuilderPart.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek {

class TableViewEasyLambda;

namespace parts {

// The events that are announced, over the whole screen. A tap on one does what the event says. It is added to a scene, and
// removes itself.
class PopupEventList : public BuilderPart, public BackKeyRecievable {
public:
    ~PopupEventList() override;
    bool init() override;

    // In any order.
    void setEventParams(std::vector<std::shared_ptr<parameter::master::Event>> events);

    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

private:
    SceneNode* fillCell(int index, SceneNode* used) const;
    void removeEvent(int eventId);

    std::vector<std::shared_ptr<parameter::master::Event>> _events;
    TableViewEasyLambda* _tableView = nullptr;
};

}  // namespace parts
}  // namespace talvek
