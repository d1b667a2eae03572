/*
 * Turns the server's two JSON lists into structures: the version, and the assets with the sub
 * packages. Wrong JSON or a missing or mistyped required field makes the whole read fail, while an
 * asset whose path can't be stored is only dropped. The fields are filled as the reading goes on,
 * so after a false they may hold a part of the list. Folder clashes are looked for once all paths
 * are known.
 */
#include "lib/AssetBundle/Manifest.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <set>
#include <string>

#include "lib/Assert.h"
#include "lib/StringUtil.h"

namespace talvek {

namespace {

bool parse(const std::vector<uint8_t>& json, rapidjson::Document& document) {
    // A parser that calls itself would run out of stack in nested arrays.
    document.Parse<rapidjson::kParseIterativeFlag>(reinterpret_cast<const char*>(json.data()), json.size());
    return !document.HasParseError() && document.IsObject();
}

const rapidjson::Value* find(const rapidjson::Value& object, const char* key) {
    const auto member = object.FindMember(key);
    return member != object.MemberEnd() ? &member->value : nullptr;
}

bool read(const rapidjson::Value& object, const char* key, std::string& out) {
    const auto* const value = find(object, key);
    if (!value || !value->IsString()) return false;
    // With its length, so that a zero byte inside does not cut the text short and isInside gets to
    // see it.
    out.assign(value->GetString(), value->GetStringLength());
    return true;
}

bool read(const rapidjson::Value& object, const char* key, uint32_t& out) {
    const auto* const value = find(object, key);
    // Refuses negative numbers, fractions and what does not fit into 32 bits.
    if (!value || !value->IsUint()) return false;
    out = value->GetUint();
    return true;
}

}  // namespace

bool VersionManifest::read(const std::vector<uint8_t>& json) {
    rapidjson::Document document;
    return ASSERTED(parse(json, document) && talvek::read(document, "version", version) &&
                    talvek::read(document, "projectFileSize", projectFileSize));
}

bool AssetBundle::ProjectManifest::read(const std::vector<uint8_t>& json) {
    assets.clear();
    subPackages.clear();
    rapidjson::Document document;
    if (!ASSERTED(parse(json, document))) return false;
    const auto* const files = find(document, "assets");
    const auto* const packages = find(document, "sub");
    if (!ASSERTED(files && files->IsObject()) || !ASSERTED(!packages || packages->IsArray())) return false;

    for (const auto& file : files->GetObject()) {
        auto asset = std::make_unique<Asset>();
        asset->path.assign(file.name.GetString(), file.name.GetStringLength());
        if (!ASSERTED(file.value.IsObject() && talvek::read(file.value, "md5", asset->md5) &&
                      talvek::read(file.value, "size", asset->size)))
            return false;
        // May be missing: then it stays 0, and sizeOnDisk falls back to the transferred size.
        talvek::read(file.value, "basesize", asset->baseSize);
        // isInside comes first, as it refuses the empty path, on which back() would be undefined.
        if (ASSERTED(isInside(asset->path) && asset->path.back() != '/')) assets.push_back(std::move(asset));
    }
    leaveOutFolders();
    if (!packages) return true;
    for (const auto& package : packages->GetArray())
        if (ASSERTED(package.IsString() && isInside(package.GetString()))) subPackages.emplace_back(package.GetString());
    return true;
}

void AssetBundle::ProjectManifest::leaveOutFolders() {
    // With a/b and a/b/c listed, the folders are a and a/b, so the file a/b goes. The set is
    // complete before anything is erased, hence the order of the list does not matter.
    std::set<std::string> folders;
    for (const auto& asset : assets)
        for (size_t slash = asset->path.find('/'); slash != std::string::npos; slash = asset->path.find('/', slash + 1))
            folders.insert(asset->path.substr(0, slash));
    const auto isFolder = [&folders](const auto& asset) { return !ASSERTED(folders.count(asset->path) == 0); };
    assets.erase(std::remove_if(assets.begin(), assets.end(), isFolder), assets.end());
}

bool AssetBundle::ProjectManifest::isInside(const std::string& path) {
    if (path.empty() || path.find('\0') != std::string::npos) return false;
    // Whole parts are compared: a/../b is refused, but ..a and a..b are ordinary names.
    for (const std::string& part : StringUtil::split(path, '/'))
        if (part.empty() || part == "." || part == "..") return false;
    return true;
}

}  // namespace talvek
