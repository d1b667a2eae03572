#pragma once

namespace talvek {

// Keeps what the effect runtime does to GL from the game's own drawing. Before each of its draws the renderer sets nearly
// everything anew; this puts back the rest, without asking GL for it, which would hold up every frame.
class ScopedStateCache {
public:
    ScopedStateCache() = default;
    ~ScopedStateCache();
    ScopedStateCache(const ScopedStateCache&) = delete;
    ScopedStateCache& operator=(const ScopedStateCache&) = delete;
};

}  // namespace talvek
