/*
 * Swaps the mark at the attached place: the old one goes first, so an empty or missing path leaves
 * it bare, yet the new callback is kept.
 */
#include "app/parts/home/BadgeHolder.h"

#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

void BadgeHolder::show(const std::string& path, Callback onPressed) {
    if (!ASSERTED(_place)) return;
    _onPressed = std::move(onPressed);
    _place->removeAllChildren();
    if (path.empty() || !FileUtils::fileExists(path)) return;
    if (SceneNode* const badge = NodeUtil::createResourceNode(path)) _place->addChild(badge);
}

}  // namespace talvek::parts
