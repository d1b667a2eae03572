#pragma once

#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: the search for a guild to join.
class GuildSearch : public PlannedPopup {
public:
    static GuildSearch* create(PopupType) { return make<GuildSearch>(); }
};

}  // namespace talvek::parts
