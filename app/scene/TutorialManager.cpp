/*
 * Reads the player's tutorial section from the user's KVS once, on first use.
 */
#include "app/scene/TutorialManager.h"

#include "app/AppData.h"

namespace talvek::scene {

namespace {
constexpr auto KEY = "TutorialManager::KEY";
}

TutorialManager* TutorialManager::getInstance() {
    static auto* const manager = new TutorialManager;
    return manager;
}

TutorialManager::TutorialManager() : _section(load()) {}

// A player without a stored value starts at section 1.
int TutorialManager::load() { return AppData::getUserKVS()->getIntegerForKey(KEY, 1); }

}  // namespace talvek::scene
