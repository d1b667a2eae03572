/*
 * Plays one of six cut-ins for the draft's result and the sound that goes with it. loadCCB must
 * come first, since it sets the variant and the layout that setCharacterId fills.
 */
#include "app/parts/produce/reward/CharaAttension.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/produce/Presenting.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

// The variant without a character.
constexpr int NOT_PICKED = 6;
// From rank 1.
constexpr const char* SOUNDS[] = {"se_3039", "se_3040", "se_3041", "se_3041", "se_3041"};

}  // namespace

std::function<void(SceneNode*)> CharaAttensionBase::resolveCall(SceneNode* target, const std::string& name) {
    if (target != this || name != "actionCallback:") return nullptr;
    // The rank is read when the timeline calls, so it may be set after loading. Rank 3 plays
    // se_3041, while 0 or 6 plays se_3042.
    return [this](SceneNode*) { playSound(_rank >= 1 && _rank < NOT_PICKED ? SOUNDS[_rank - 1] : "se_3042"); };
}

// Number 2 loads CharaAttension02; 0 and 9 both load CharaAttension06.
void CharaAttension::loadCCB(int number) {
    // A run that nobody watched has no number.
    _variant = number >= 1 ? std::min(number, NOT_PICKED) : NOT_PICKED;
    BuilderPart::loadCCB(format("ccbi/parts/produce/animation/CharaAttension/CharaAttension%02d.ccbi", _variant));
    if (auto* const root = dynamic_cast<CharaAttensionBase*>(layout())) root->setRank(_variant);
    layout()->_animationCompletedCallback = [this](const std::string& name) {
        if (name == "out") call(_finishedCallback);
    };
}

void CharaAttension::setCharacterId(int characterId) {
    const auto* const character = rules().findCharacterById(characterId);
    // The variant without a character has nobody to show.
    if (_variant == NOT_PICKED || !ASSERTED(character)) return;
    layout()->setSpriteTexture("_spriteCharacter", character->standingImagePath);
    layout()->setLabelText("_labelName", character->name);
}

}  // namespace talvek::parts
