/*
 * Builds a layout from bytes that the app's data caches, or gives null without them.
 */
#include "app/parts/battle/CachedLayout.h"

#include "app/AppData.h"

namespace talvek::parts {

BuilderNode* createCachedLayout(const std::string& path) {
    const auto bytes = appData().getFileDataCache(path, true);
    return bytes ? BuilderNode::createFromData(bytes, path.c_str()) : nullptr;
}

}  // namespace talvek::parts
