#include "app/parameter/BattleResult.h"

// Planned: the usual cut-ins and win poses.
talvek::scene::BattleRecords::Argument::Argument() = default;
