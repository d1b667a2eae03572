#include "lib/Assert.h"

namespace talvek {

void assertFailed(const char*, const char*, int) {}

}  // namespace talvek
