#include "engine/draw/TextureCache.h"

#include <filesystem>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Never destroyed: at the program's end the GL context may be gone before them.
auto& textures = *new std::unordered_map<std::string, RefPtr<Texture>>;
auto& reported = *new std::unordered_set<std::string>;
bool standIns = false;

std::string plainPath(const std::string& path) { return std::filesystem::path(path).lexically_normal().string(); }

Texture* read(const std::string& path) {
    Image image;
    return image.initWithFile(path) ? Texture::create(image) : nullptr;
}

}  // namespace

Texture* TextureCache::load(const std::string& path) {
    if (path.empty()) return nullptr;
    const std::string key = plainPath(path);
    const auto known = textures.find(key);
    if (known != textures.end()) return known->second;
    Texture* texture = read(key);
    if (!texture) {
        if (reported.insert(key).second) logLine("TextureCache: no picture \"%s\"", key.c_str());
        return nullptr;
    }
    textures[key] = texture;
    return texture;
}

void TextureCache::dropUnused() {
    for (auto i = textures.begin(); i != textures.end();) i = i->second->referenceCount() == 1 ? textures.erase(i) : ++i;
}

std::string TextureCache::framePath(const std::string& frame) { return frame.empty() ? frame : "2d/frames/" + frame; }

void TextureCache::setStandIns(bool on) { standIns = on; }

bool TextureCache::hasStandIns() { return standIns; }

}  // namespace engine
