#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

class AssetBundle;

namespace appdata {

// Keeps the assets that were downloaded up to date: one update at a time, while the game goes on.
class AssetUpdates {
public:
    // Below the asset server's address.
    static constexpr auto ASSET_BUNDLE_DL_PATH_MAIN = "";
    static constexpr auto ASSET_BUNDLE_DL_PATH_TUTORIAL = "";
    static constexpr auto ASSET_BUNDLE_MANAGE_FILE_PATH = "manage/assests.db";
    // In the package's own folder.
    static constexpr auto SUB_ASSET_BUNDLE_MANAGE_FILE_PATH = ".db";
    // Its number means nothing.
    using Finished = std::function<void(unsigned long long)>;

    AssetUpdates();
    ~AssetUpdates();

    // What is under way, or null.
    AssetBundle* getAssetBundle() const { return _assetBundle; }
    // `onFinished` is called after a suspension too. Only the main update, which doesn't `releaseWhenDone`, tells which
    // packages there are besides.
    AssetBundle* createAssetBundle(const std::string& path, const std::string& manageFile, const std::string& subPath,
                                   const Finished& onFinished, bool releaseWhenDone);
    // Null when the package has been brought up to date since the last main update, or is unknown.
    AssetBundle* createSubAssetBundle(const std::string& path, const std::string& manageFile, const std::string& packageName,
                                      const Finished& onFinished);
    void suspendAssetBundle();

private:
    RefPtr<AssetBundle> _assetBundle;
    std::set<std::string> _subAssetPackages;
};

}  // namespace appdata

}  // namespace talvek
