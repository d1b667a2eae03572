#pragma once

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

// The tabs of a produce character's details. Each keeps pointing to the character.

// Who it is, how it sounds, and its comic.
SceneNode* createCharaInfoNode(const parameter::master::Character* character);
// Its skills, discounts and leader skill. A master teaches none.
SceneNode* createSkillNode(const parameter::master::Character* character, const Size& view);
// When its stories play, and which there are.
SceneNode* createStoryNode(const parameter::user::ProduceCharacter* character, const Size& view);
// What it brings to a run, with marks on what is better than in `previous`. That and the event may be null.
SceneNode* createBonusNode(const parameter::user::ProduceCharacter* character, const parameter::user::ProduceCharacter* previous,
                           const parameter::master::ThemeEvent* event, const Size& view);

}  // namespace talvek::parts
