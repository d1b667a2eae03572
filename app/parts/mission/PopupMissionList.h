#pragma once

#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: the list of missions.
class PopupMissionList : public PlannedPopup {};

}  // namespace talvek::parts
