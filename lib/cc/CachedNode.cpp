/*
 * Keeps lists of built nodes under their names and hands out one that has no parent before asking
 * the factory for another. The cache holds a reference to each, so a node survives its removal
 * from the scene until it is dropped here.
 */
#include "lib/cc/CachedNode.h"

#include <algorithm>

namespace talvek {

CachedNode* CachedNode::create() { return make<CachedNode>(); }

SceneNode* CachedNode::add(const std::string& name, const std::function<SceneNode*(const std::string&)>& factory) {
    const auto known = _nodes.find(name);
    if (known != _nodes.end()) {
        // Being free depends on the parent alone: two calls in a row return the same node unless
        // the first result was added to a parent in between.
        for (const auto& node : known->second)
            if (!node->getParent()) return node;
    }
    SceneNode* const node = factory(name);
    // Looked up again rather than through `known`, so the factory may change the map. A null
    // result is not stored, and the next call tries again.
    if (node) _nodes[name].emplace_back(node);
    return node;
}

void CachedNode::removeUnused() {
    for (auto& [name, nodes] : _nodes) {
        // A count of 1 is the cache's own reference. A node without a parent that somebody still
        // holds is therefore kept.
        const auto isUnused = [](const RefPtr<SceneNode>& node) { return node->referenceCount() == 1; };
        nodes.erase(std::remove_if(nodes.begin(), nodes.end(), isUnused), nodes.end());
    }
}

}  // namespace talvek
