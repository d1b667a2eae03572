#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ProduceBattleTurn;
}

namespace talvek::parts {

// Takes the header's place on the hub before a match and at the end of the run.
class ProduceHomeTitle : public BuilderPart {
public:
    static ProduceHomeTitle* create() { return make<ProduceHomeTitle>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/produce/top/ProduceHomeTitle.ccbi"); }

    void setBattleTitle(const parameter::master::ProduceBattleTurn* battleTurn);
    void setCompleteTitle();

private:
    void show(const std::string& layoutFile);
};

}  // namespace talvek::parts
