/*
 * Creates the run's header on first demand and holds a reference, so that it outlives each scene
 * that shows it until release destroys the manager.
 */
#include "app/scene/produce/HeaderManager.h"

#include "lib/Assert.h"
#include "lib/Singleton.h"

namespace talvek::scene {

namespace {
Singleton<HeaderManager> theHeaderManager;
}

HeaderManager* HeaderManager::getInstance() { return theHeaderManager.get(); }

void HeaderManager::release() { theHeaderManager.destroy(); }

parts::ProduceHeader* HeaderManager::request(Mode mode) {
    // NONE creates nothing and may return null.
    if (mode == PRODUCE && !_header) _header = make<parts::ProduceHeader>();
    return _header;
}

void HeaderManager::appear() {
    if (ASSERTED(_header)) _header->setVisible(true);
}

void HeaderManager::hide() {
    if (ASSERTED(_header)) _header->setVisible(false);
}

}  // namespace talvek::scene
