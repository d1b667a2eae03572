#include "app/appdata/AssetUpdates.h"

#include <cstdlib>

#include "app/AppData.h"
#include "app/URLSelector.h"
#include "lib/Assert.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::appdata {

namespace {
// Left free on the device.
constexpr uint64_t SPARE_SPACE = 64 << 20;
}  // namespace

AssetUpdates::AssetUpdates() = default;

AssetUpdates::~AssetUpdates() {
    if (!_assetBundle) return;
    _assetBundle->_onFinished = nullptr;
    _assetBundle->suspend();
}

AssetBundle* AssetUpdates::createAssetBundle(const std::string& path, const std::string& manageFile, const std::string& subPath,
                                             const Finished& onFinished, bool releaseWhenDone) {
    (void)ASSERTED(!_assetBundle);
    AssetBundle* const bundle = new AssetBundle;
    _assetBundle = RefPtr<AssetBundle>::adopt(bundle);
    bundle->_onUpdateRequired = [bundle](uint64_t size) {
        const uint64_t required = size + SPARE_SPACE;
        const bool hasRoom = uint64_t(Platform::getInstance()->device()->getFreeDiskSpace()) >= required;
        // The loading screen tells the player, and checks anew.
        bundle->_requiredFreeSpace = hasRoom ? 0 : required;
        if (hasRoom) bundle->startUpdate();
    };
    bundle->_onFinished = [this, bundle, onFinished, releaseWhenDone] {
        const RefPtr<AssetBundle> kept(bundle);
        // A package has a version of its own.
        if (!releaseWhenDone) appData().setResourceVersion(std::strtoll(bundle->getVersion().c_str(), nullptr, 10));
        call(onFinished, 0ull);
        if (!releaseWhenDone) _subAssetPackages.insert(bundle->getSubPackages().begin(), bundle->getSubPackages().end());
        if (_assetBundle == bundle) _assetBundle = nullptr;
    };
    // The loading screens look at the errors themselves, and tell the player.
    bundle->_onNetworkError = [](const std::string&, const std::string&, long) {};
    bundle->_onStorageError = [](const std::string&, uint64_t) {};
    bundle->initWithPath(URLSelector::getInstance()->getURL(URLSelector::ASSETS) + path, manageFile, subPath);
    return bundle;
}

AssetBundle* AssetUpdates::createSubAssetBundle(const std::string& path, const std::string& manageFile,
                                                const std::string& packageName, const Finished& onFinished) {
    if (!_subAssetPackages.count(packageName)) return nullptr;
    const auto finish = [this, packageName, onFinished](unsigned long long value) {
        // The next main update brings it back, for the server may have a newer one by then.
        if (_assetBundle && _assetBundle->isCurrent()) _subAssetPackages.erase(packageName);
        call(onFinished, value);
    };
    return createAssetBundle(path, manageFile, packageName, finish, true);
}

void AssetUpdates::suspendAssetBundle() {
    if (_assetBundle) _assetBundle->suspend();
}

}  // namespace talvek::appdata
