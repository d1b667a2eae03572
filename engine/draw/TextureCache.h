#pragma once

#include <string>

#include "engine/draw/Texture.h"

namespace engine {

// Keeps one texture a picture file.
class TextureCache {
public:
    // The same path gives the same object. Null for an empty, missing or unreadable one, logged once a path.
    static Texture* load(const std::string& path);
    // Drops what only the cache holds.
    static void dropUnused();
    // The file of a sprite frame: frames are single pictures.
    static std::string framePath(const std::string& frame);

    // While on, a missing picture is a tile that shows its file name. Off at first.
    static void setStandIns(bool on);
    static bool hasStandIns();
};

}  // namespace engine
