#pragma once

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/commands/Commands.h"

// What several commands of a run's stories need.
namespace talvek::parts {

// Truncated, and small enough to be added to anything. 0 when absent.
inline int amountAt(const lua::Arguments& in, int position) { return int(novel::numberAt(in, position, 0)); }

// Null, which is reported, in a run without weather.
inline parameter::TrainingRainbow* neededRainbow(const lua::Arguments& in) {
    in.check(thisRun::rainbow(), "the run has no weather");
    return thisRun::rainbow();
}

}  // namespace talvek::parts
