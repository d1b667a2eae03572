#pragma once

#include <functional>
#include "app/parameter/master/Goods.h"
#include "lib/AudioHandle.h"

namespace engine {
class SceneNode;
}

namespace talvek::parts {

class CharacterModel;
class PopupFrame;

// True when the player has the gems. If not, the way to the shop is offered until he comes back from it.
bool checkGems(parameter::master::PriceType priceType, int price, bool namesPaidGems);
// Shows the gems before and after. The popup closes with the decision.
void confirmDraw(parameter::master::PriceType priceType, int price, int drawCount, bool isFree, std::function<void()> onDecided);

// A character's model among flat pictures, in the holder. Null when it can't be loaded.
CharacterModel* addFlatModel(SceneNode* holder, const parameter::master::Character* character);
// One of the two lines with which a character presents itself.
AudioHandle::Shared playGreeting(int characterId);

}  // namespace talvek::parts
