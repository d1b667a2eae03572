#pragma once

#include "app/parameter/UserRecords.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A player's record in the arena or the championship, in their profile.
class CellUserDataPvp : public BuilderPart {
public:
    static CellUserDataPvp* create() { return make<CellUserDataPvp>(); }
    bool init() override;
    void setData(const PvpResult& result) const;
};

}  // namespace talvek::parts
