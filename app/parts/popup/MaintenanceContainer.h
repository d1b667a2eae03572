#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// What a popup says while the servers are being worked on. A long text scrolls.
class MaintenanceContainer : public BuilderPart {
public:
    static MaintenanceContainer* create() { return make<MaintenanceContainer>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/container/PartsMaintenanceContainer.ccbi"); }
    void setText(const char* text);
};

}  // namespace talvek::parts
