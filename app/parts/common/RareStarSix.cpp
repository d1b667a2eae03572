/*
 * Lights the first count places in the order given by _order, which setRuneState changes, so that
 * call belongs before setRarity.
 */
#include "app/parts/common/RareStarSix.h"

#include "app/parts/common/StarImages.h"
#include "engine/base/Text.h"

namespace talvek::parts {

void RareStarSix::setRarity(int count, bool showEmpty) {
    for (int i = 0; i < int(_order.size()); ++i) {
        const bool isLit = i < count;
        const std::string name = format("_spriteStar%d", _order[size_t(i)]);
        SceneNode* const star = getVariable(name.c_str());
        SceneNode* const sparkle = getVariable(format("_spriteStarAnim%d", _order[size_t(i)]).c_str());
        if (sparkle) sparkle->setVisible(isLit);
        // An unlit place that was hidden stays hidden.
        if (star && (isLit || !showEmpty)) star->setVisible(isLit);
        // All lit stars share the picture for the whole count, rainbows from five on.
        if (isLit || showEmpty) setSpriteTexture(name.c_str(), isLit ? litStarImage(count, 's') : UNLIT_STAR_IMAGE);
    }
}

// With this order a count of 2 lights members 2 and 3; 1 and 6 come back only from a count of
// five.
void RareStarSix::setRuneState() {
    _order = {2, 3, 4, 5, 1, 6};
    for (const char* star : {"_spriteStar1", "_spriteStar6"}) {
        if (SceneNode* const node = getVariable(star)) node->setVisible(false);
    }
}

}  // namespace talvek::parts
