/*
 * Swaps the caption picture for a node, tagged so that the next call can find and remove it.
 */
#include "app/parts/button/ButtonYellow.h"

namespace talvek::parts {

namespace {
constexpr int TEXT_NODE_TAG = 20948;
}

void ButtonYellow::setTextNode(SceneNode* node) {
    if (SceneNode* const picture = getVariable("_spriteText")) picture->setVisible(false);
    removeChildByTag(TEXT_NODE_TAG);
    addChild(node);
    node->setTag(TEXT_NODE_TAG);
}

}  // namespace talvek::parts
