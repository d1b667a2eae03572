#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

// Keeps nodes that are shown, removed and shown again, so that each is built only once. A node without a parent is free.
class CachedNode : public Ref {
public:
    static CachedNode* create();
    virtual bool init() { return true; }

    // A free node of that name, or a new one from the factory; null if that gives none.
    SceneNode* add(const std::string& name, const std::function<SceneNode*(const std::string&)>& factory);
    void remove(const std::string& name) { _nodes.erase(name); }
    // Drops what nobody else holds.
    void removeUnused();
    void removeAll() { _nodes.clear(); }

private:
    std::unordered_map<std::string, std::vector<RefPtr<SceneNode>>> _nodes;
};

}  // namespace talvek
