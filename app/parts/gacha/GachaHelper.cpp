/*
 * Helpers shared by the gacha views: the check and confirmation before a draw, and the model and
 * voice of a character.
 */
#include "app/parts/gacha/GachaHelper.h"

#include "app/3d/CharacterModel.h"
#include "app/Voice.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/gacha/PopupGachaConfirm.h"
#include "app/parts/shop/PopupShortfallToShop.h"
#include "engine/base/Random.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

namespace {

using parameter::master::PriceType;

const Vec3 MODEL_POSITION(-20, -10, -250);

// With 200 paid and 100 free gems, GEM counts 300 and PAID_GEM only 200. Other price types count
// 0, so checkGems() lets them pass only at a price of zero or less.
int64_t heldGems(PriceType priceType) {
    if (priceType == PriceType::PAID_GEM) return player().paidGem;
    return priceType == PriceType::GEM ? player().paidGem + player().freeGem : 0;
}

}  // namespace

bool checkGems(PriceType priceType, int price, bool namesPaidGems) {
    if (heldGems(priceType) >= price) return true;
    auto* const popup = PopupShortfallToShop::create();
    if (namesPaidGems) popup->setTextByPriceType(priceType);
    // Coming back from the shop closes the popup but doesn't repeat the check; checkGems() has
    // already returned false, so the caller has to ask again.
    listen(popup, event::SHOP_CLOSED, [popup] { popup->close(); });
    popup->open();
    return false;
}

void confirmDraw(PriceType priceType, int price, int drawCount, bool isFree, std::function<void()> onDecided) {
    auto* const popup =
        PopupGachaConfirm::create(priceType, price, int(player().paidGem), int(player().freeGem), drawCount, isFree);
    popup->_decideCallback = PopupFrame::closing(std::move(onDecided));
    popup->open();
}

CharacterModel* addFlatModel(SceneNode* holder, const parameter::master::Character* character) {
    CharacterModel* const model = CharacterModel::create(character);
    if (!model) return nullptr;
    model->setForce2DQueueCascade();
    model->setPosition3D(MODEL_POSITION);
    holder->addChild(model);
    return model;
}

AudioHandle::Shared playGreeting(int characterId) {
    // The greetings are the two voice values right after GACHA, hence the offset of 1 or 2.
    return voice::play(voice::Character(int(voice::Character::GACHA) + randomInt(1, 2)), characterId);
}

}  // namespace talvek::parts
