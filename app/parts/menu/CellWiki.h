#pragma once

#include <functional>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A guide on the web: its logo and a button that leads there.
class CellWiki : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CellWiki";
    static CellWiki* create() { return dynamic_cast<CellWiki*>(createFromFile("ccbi/parts/cell/CellWiki.ccbi")); }
    void setLogo(const std::string& image) { setSpriteTexture("_logoSprite", image); }
    std::function<void()> _buttonCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
