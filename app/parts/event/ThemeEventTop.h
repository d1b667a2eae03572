#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

// Planned: the page of a theme event. For now it only leads to the event's map, and home.
class ThemeEventTop : public BuilderPart {
public:
    bool init() override { return BuilderPart::init("ccbi/parts/eventBase/theme/ThemeEventTop.ccbi"); }
    void setThemeEvent(const parameter::master::ThemeEvent* event);
};

}  // namespace talvek::parts
