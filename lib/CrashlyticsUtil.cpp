/*
 * Drops what callers report, so they need no checks of their own.
 */
#include "lib/CrashlyticsUtil.h"

namespace talvek {

void CrashlyticsUtil::setLogUserId(long long) {}
void CrashlyticsUtil::log(const char*) {}
void CrashlyticsUtil::setKeyValue(const std::string&, const std::string&) {}

}  // namespace talvek
