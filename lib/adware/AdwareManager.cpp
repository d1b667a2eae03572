/*
 * Creates the shared manager on the first request and keeps it afterwards.
 */
#include "lib/adware/AdwareManager.h"

namespace talvek {

AdwareManager* AdwareManager::s_instance = nullptr;

AdwareManager* AdwareManager::getInstance() {
    if (!s_instance) s_instance = new AdwareManager;
    return s_instance;
}

}  // namespace talvek
