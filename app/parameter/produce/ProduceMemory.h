#pragma once

#include <cstdint>

// What the rules of a run need of the app's memory, which lies above them. Defined beside `AppData`.
namespace talvek::parameter {

int getRunsToday(int32_t produceId);
void setRunsToday(int32_t produceId, int count);
// Those that were offered for the run that has begun.
void forgetSupporters();

}  // namespace talvek::parameter
