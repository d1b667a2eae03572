#include "app/Settings.h"

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/cc/json/Json.h"

namespace talvek {

namespace {

void take(const VariantMap& map, const char* name, std::string& value) {
    if (map.has(name)) value = map.at(name).asString();
}

void readServers(const VariantMap& map, Settings::Servers& servers) {
    take(map, "api", servers.api);
    take(map, "chat", servers.chat);
    take(map, "assets", servers.assets);
    take(map, "pages", servers.pages);
    take(map, "comics", servers.comics);
}

}  // namespace

Settings& Settings::current() {
    static Settings settings;
    return settings;
}

bool Settings::read(const std::string& file) {
    const VariantValue content = Json::valueFromStr(FileUtils::readText(file).c_str());
    if (content.asMap().empty()) {
        logLine("%s: no settings, so there are no servers", file.c_str());
        return false;
    }
    const VariantMap& map = content.asMap();
    readServers(map.at("servers").asMap(), servers);
    reviewServers = servers;
    readServers(map.at("reviewServers").asMap(), reviewServers);
    take(map, "dauUrl", dauUrl);
    take(map, "storePageUrl", storePageUrl);
    take(map, "communityUrl", communityUrl);
    take(map, "contactUrl", contactUrl);
    take(map, "guideUrl", guideUrl);
    take(map, "playlistUrl", playlistUrl);

    const VariantMap& keys = map.at("keys").asMap();
    take(keys, "request", requestKey);
    take(keys, "credentials", credentialKey);
    take(keys, "tables", tablePassPhrase);
    take(keys, "saves", savePassword);
    take(keys, "fonts", fontKey);
    take(keys, "assets", assetPassword);
    take(keys, "assetHmac", assetHmacKey);
    take(keys, "store", storePublicKey);
    take(keys, "toastApp", toastAppKey);
    take(keys, "toastCompany", toastCompanyId);
    take(keys, "igaworksApp", igaworksAppKey);
    take(keys, "igaworksHash", igaworksHashKey);
    return true;
}

}  // namespace talvek
