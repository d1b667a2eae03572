/*
 * Both setters light an emblem's stars through members found by name, as the layout is chosen at
 * run time; the small emblem hands the count to a nested three-star part.
 */
#include "app/parts/pvp/PvpEmblem.h"

#include "app/parts/common/RareStarThree.h"

namespace talvek::parts {

namespace {
constexpr int STARS = 3;
}

void PvpEmblem::setRarity(int starCount) {
    if (starCount == 0) return;
    for (int i = 1; i <= STARS; ++i) {
        const std::string number = std::to_string(i);
        // With a starCount of 2, stars 1 and 2 get the "p" picture and star 3 the "n" one.
        const bool isLit = i <= starCount;
        layout()->setSpriteTexture(("_spriteStar" + number).c_str(), "2d/common/13_icon/common_icon_star_gold_m_%s.png",
                                   isLit ? "p" : "n");
        // A layout may lack this member; the star's picture still changes then.
        SceneNode* const shine = layout()->getVariable(("_spriteStarAnim" + number).c_str());
        if (shine) shine->setVisible(isLit);
    }
}

void PvpEmblemSmall::setRarity(int starCount) {
    auto* const stars = layout()->getVariableAs<RareStarThree*>("_partsRareStarThree");
    if (stars) stars->setRarity(starCount);
}

}  // namespace talvek::parts
