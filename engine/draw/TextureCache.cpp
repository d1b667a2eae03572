#include "engine/draw/TextureCache.h"

#include <filesystem>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Text.h"
#include "engine/draw/StandIn.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Missing.h"

namespace engine {

namespace {

struct Entry {
    RefPtr<Texture> texture;
    bool isStandIn = false;
};

// Never destroyed: at the program's end the GL context may be gone before them.
auto& entries = *new std::unordered_map<std::string, Entry>;
auto& reported = *new std::unordered_set<std::string>;
bool standIns = false;

// Works on the text alone, without the disk: "a/./b.png" and "a/c/../b.png" both become "a/b.png".
std::string plainPath(const std::string& path) { return std::filesystem::path(path).lexically_normal().string(); }

Texture* read(const std::string& path) {
    // The search paths are walked once.
    const std::string file = FileUtils::fullPath(path);
    Image image;
    return FileUtils::fileExists(file) && image.initWithFile(file) ? Texture::create(image) : nullptr;
}

template <class Test>
void dropWhere(Test test) {
    for (auto i = entries.begin(); i != entries.end();) i = test(i->second) ? entries.erase(i) : std::next(i);
}

}  // namespace

Texture* TextureCache::load(const std::string& path) {
    if (path.empty() || path.back() == '/') return nullptr;
    const std::string key = plainPath(path);
    const auto known = entries.find(key);
    // Behind a tile the picture may have arrived meanwhile.
    if (known != entries.end() && (!known->second.isStandIn || !FileUtils::fileExists(key))) return known->second.texture;
    if (Texture* texture = read(key)) {
        // This may replace a tile. Whoever holds a reference to the tile keeps showing it until he
        // loads the path again.
        entries[key] = {texture};
        return texture;
    }
    // The file has come but can't be read: the tile stays.
    if (known != entries.end()) return known->second.texture;
    missing::note("picture", key);
    if (standIns) {
        Entry& entry = entries[key] = {Texture::create(*makeStandIn(key)), true};
        return entry.texture;
    }
    if (reported.insert(key).second) logLine("TextureCache: no picture \"%s\"", key.c_str());
    return nullptr;
}

void TextureCache::dropUnused() {
    // A count of 1 is the cache's own reference.
    dropWhere([](const Entry& entry) { return entry.texture->referenceCount() == 1; });
}

std::string TextureCache::framePath(const std::string& frame) { return frame.empty() ? frame : "2d/frames/" + frame; }

void TextureCache::setStandIns(bool on) {
    standIns = on;
    // Forgotten tiles make the next load look for the file again and give null if it is still
    // missing.
    if (!on) dropWhere([](const Entry& entry) { return entry.isStandIn; });
}

bool TextureCache::hasStandIns() { return standIns; }

}  // namespace engine
