#pragma once

#include <functional>

#include "app/parameter/master/Goods.h"

// What the home screen sells for money, outside the shop.
namespace talvek::parts {

class PopupFrame;

// At once for a player whose birthday is known; else after asking for it, if the player gives it.
void withBirthday(const std::function<void()>& action);

// What the player may not pay is advertised no more, until the server names it anew.
void dropUnpayableOffers();

// Closes the confirmation and pays in the store. What was sold is advertised no more.
void buyAppealGoods(PopupFrame* confirmation, const parameter::master::Goods& goods, std::function<void()> onFinished);

}  // namespace talvek::parts
