/*
 * Compares the running version with the stored one, clears an outdated cache where needed, and
 * stores the new version last, so that further launches of it return early.
 */
#include "app/AppVersionConv.h"

#include "app/AppData.h"
#include "engine/file/FileUtils.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek {

void AppVersionConv() {
    const std::string current = Platform::getInstance()->device()->getAppVersion();
    const std::string last = appData().getLastAppVersion();
    if (current == last) return;
    // Comics are kept in another form since then.
    if (!last.empty() && current == "1.9.0") FileUtils::removeDirectory(FileUtils::writablePath() + "Caches/comic/");
    appData().applyLastAppVersion();
}

}  // namespace talvek
