/*
 * Plays full-screen cut-ins from a layout's own timeline and reports back when the timeline ends.
 * A caller creates one, sets `_finishedCallback`, fills in the character or the rows made, and
 * adds it to the scene. The shared base then runs the callback and takes the node away.
 */
#include "app/parts/growth/GrowthAnimations.h"

#include <algorithm>

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {

// Indexed by AnimType, so the order must stay that of the enum: RARITY_UP is 2 and gives
// "RarityUp".
constexpr const char* CUT_INS[] = {"LevelUp", "MaincharaBonus", "RarityUp"};
constexpr int STONE_KINDS = 3;

}  // namespace

bool GrowthAnimation::initWithLayout(const std::string& name) {
    if (!BuilderPart::init("ccbi/parts/produceCharacter/animation/ProduceCharacterAnim" + name + ".ccbi")) return false;
    blockTouchEvent();
    layout()->_animationCompletedCallback = [this](const std::string&) {
        // Keeps the node alive to the end of this lambda, since the callback or the removal may
        // drop the last other reference.
        const RefPtr<SceneNode> kept(this);
        call(std::exchange(_finishedCallback, nullptr));
        removeFromParent();
    };
    return true;
}

bool ProduceCharacterAnimLevelUp::init(AnimType type) {
    _animType = type;
    return initWithLayout(CUT_INS[type]);
}

void ProduceCharacterAnimLevelUp::setProduceCharacterInfo(const parameter::user::ProduceCharacter* character) {
    auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("_partsThumnail");
    thumbnail->setUserCharacter(character);
    thumbnail->_isTouchEnabled = false;
    if (_animType != MAIN_CHARACTER_BONUS || !character->master->isMaster()) return;
    for (const char* const member : {"_rankUpTypeSprite1", "_rankUpTypeSprite2"})
        layout()->setSpriteTexture(member, "2d/produceCharacter/animation/storychara_text_cutin_master.png");
}

void ProduceCharacterAnimLevelUp::onEnter() {
    GrowthAnimation::onEnter();
    Audio::getInstance()->playSE("se_7001");
}

void ProduceCharacterAnimGeneration::playAnimGenerationList(const std::vector<int>& kinds) {
    for (int kind = 0; kind < STONE_KINDS; ++kind) {
        // Kinds count from 0 and members from 1: {0, 2} shows "_nodePos1" and "_nodePos3" and
        // hides "_nodePos2".
        const bool isMade = std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
        layout()->getVariable(format("_nodePos%d", kind + 1).c_str())->setVisible(isMade);
    }
}

}  // namespace talvek::parts
