#include "lib/platform/AdvertisingIdentifier.h"

#include "lib/Singleton.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {
Singleton<AdvertisingIdentifier> instance;
}

AdvertisingIdentifier* AdvertisingIdentifier::getInstance() { return instance.get(); }
void AdvertisingIdentifier::destroyInstance() { instance.destroy(); }

bool AdvertisingIdentifier::isEnabled() const { return Platform::call("isAdvertisingIdEnable", "()Z").number; }
std::string AdvertisingIdentifier::getUUID() const { return Platform::call("getAdvertisingId", "()Ljava/lang/String;").text; }

}  // namespace talvek
