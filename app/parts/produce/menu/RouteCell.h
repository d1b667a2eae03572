#pragma once

#include "app/parts/BuilderPart.h"
#include "engine/widget/Widget.h"

namespace talvek::parameter::master {
class ProduceSection;
}

namespace talvek::parts {

// A route of the run's story, as a button.
class RouteCell : public BuilderPart {
public:
    static RouteCell* create() { return make<RouteCell>(); }
    bool init() override;

    std::function<void(Touch* touch, Event* event)> _routeTouchCallback;
    void setData(const parameter::master::ProduceSection* section);
    const parameter::master::ProduceSection* getData() const { return _section; }

private:
    void listenTo(const char* member, std::function<void(Touch*, Event*)> onEnded);

    const parameter::master::ProduceSection* _section = nullptr;
};

// The same as a row of a list.
class RouteWidget : public Widget {
public:
    static RouteWidget* create() { return make<RouteWidget>(); }
    bool init() override;
    RouteCell* getRouteCell() const { return _cell; }

private:
    RouteCell* _cell = nullptr;
};

}  // namespace talvek::parts
