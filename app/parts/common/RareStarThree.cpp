/*
 * Lights the first count of three stars and their sparkles; litStarImage is given 0 instead of the
 * count, so none becomes a rainbow.
 */
#include "app/parts/common/RareStarThree.h"

#include "app/parts/common/StarImages.h"
#include "engine/base/Text.h"

namespace talvek::parts {

void RareStarThree::setRarity(int count) {
    for (int i = 0; i < 3; ++i) {
        const bool isLit = i < count;
        setSpriteTexture(format("_spriteStar%d", i + 1).c_str(), isLit ? litStarImage(0, 's') : UNLIT_STAR_IMAGE);
        if (SceneNode* const sparkle = getVariable(format("_spriteStarAnim%d", i + 1).c_str())) sparkle->setVisible(isLit);
    }
}

}  // namespace talvek::parts
