#pragma once

#include <string>

namespace talvek {

// What differs between builds: where the servers are, and the keys that the game shares with them, with the store and
// with its own files. Read once, at launch, from "settings.json" in the package.
struct Settings {
    static Settings& current();
    // False, and a line in the log, when the file is missing or no object. What it lacks stays as it was.
    bool read(const std::string& file);

    struct Servers {
        // The chat's has "%s" for the name of the channel's server.
        std::string api, chat, assets, pages, comics;
    };
    // While a store reviews this version, assets and pages come from elsewhere.
    Servers servers, reviewServers;
    // Of the service that counts players; empty for none.
    std::string dauUrl;
    // Outside the game: its page in the store, the players' community, and the support, which ends where the player's id
    // follows.
    std::string storePageUrl, communityUrl, contactUrl;

    // Outside too: a guide of the game, and its videos.
    std::string guideUrl, playlistUrl;

    // 16 characters; request and answer are enciphered with it.
    std::string requestKey;
    // Of the account's credentials, the tables and the saves on the device.
    std::string credentialKey, tablePassPhrase, savePassword;
    // Of shipped files.
    std::string fontKey, assetPassword, assetHmacKey;
    // What the store signs with: base64 in one line.
    std::string storePublicKey;

    // Of the advertising kits.
    std::string toastAppKey, toastCompanyId, igaworksAppKey, igaworksHashKey;
};

}  // namespace talvek
