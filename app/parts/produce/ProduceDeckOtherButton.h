#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek::parts {

// A switch of two halves, of which the one that is shown can't be pressed. A tap only tells; the owner switches.
class ProduceDeckOtherButton : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceDeckOtherButton";
    ControlEventListener::Handler _callback;

    // The left half is "deck".
    void changeDeck(bool deckMode);
    // Leaves the left half alone, in the middle.
    void setSingleButton();
    void setButtonTextSprite(const std::string& imagePath, bool left);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
