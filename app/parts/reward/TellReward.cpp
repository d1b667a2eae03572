/*
 * Tells the player of rewards and level-ups, one popup for each call, and runs `done` when that is
 * over so that the caller can go on to the next. tellReward picks the popup: a rune that came with
 * its data gets one that offers to keep or sell it, and the rest go through createPopup by gift
 * type. Where there is nothing to tell, `done` runs at once, so a chain of calls doesn't stall.
 */
#include "app/parts/reward/TellReward.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationPlayerRankUp.h"
#include "app/parts/character/PopupGetProduceCharacter.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/PopupSellRune.h"
#include "app/parts/rune/RuneUtil.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;
using Callback = std::function<void()>;
using DropType = BattleResultGetItem::DropType;

void tellSale(int coin, const Callback& done) {
    const std::string& money = rules().findItemById(master::Item::COIN_ID)->name;
    PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                             sentence("%s을 %d%s로\n판매했습니다.", localized(Localized::RUNE), coin, money.c_str()), done);
}

// It stays until the rune is kept or sold, so that a sale that is called off or fails leaves the choice.
void tellRune(const std::shared_ptr<user::Rune>& rune, const Callback& done) {
    auto* const popup = BattleResultGetRune::create();
    popup->setUserRune(rune.get());
    // The popup is given a bare pointer to the rune, so the shared pointer captured here keeps the
    // rune alive for as long as the callback exists.
    popup->setCallback([popup, rune, done](bool keeps) {
        if (keeps) {
            // Attached only when the rune is kept. After a sale this popup closes without it, and
            // `done` goes to the popup about the coins instead; attached in both cases it would
            // run twice.
            popup->setCloseCallback(done);
            return popup->close();
        }
        // Runs once the sale has gone through, and is given the coins it brought.
        const auto onSold = [close = popup->closer(), done](int coin) {
            close();
            tellSale(coin, done);
        };
        PopupSellRune::askFor(*rune, [id = rune->userRuneId, onSold] { RuneUtil::sell({id}, onSold); });
    });
    popup->open();
}

PopupFrame* createCharacterPopup(int characterId) {
    auto* const popup = BattleResultGetCharacter::create();
    popup->setCharacter(rules().findCharacterById(characterId));
    return popup;
}

PopupFrame* createAwakeningPopup(const user::ProduceCharacter* character) {
    auto* const popup = PopupGetProduceCharacter::create();
    popup->setProduceCharacter(character);
    return popup;
}

// Null for what is never given alone.
PopupFrame* createPopup(const user::Reward& reward, DropType drop, int64_t toldLater) {
    using master::GiftType;
    if (reward.giftType == GiftType::CHARACTER) return createCharacterPopup(reward.giftId);
    // An item that comes with the id of a character the player has is told as that character, not
    // as an item. For other gift types the lookup has no effect.
    const auto* const awakened = player().findProduceCharacter(reward.characterId);
    if (reward.giftType == GiftType::ITEM && awakened) return createAwakeningPopup(awakened);

    auto* const popup = BattleResultGetItem::create();
    popup->_toldLater = toldLater;
    const master::Reward gift{0, reward.giftType, reward.giftId, reward.count};
    switch (reward.giftType) {
        case GiftType::ITEM: popup->setItem(rules().findItemById(reward.giftId), reward.count, drop); return popup;
        case GiftType::FIRST_ENERGY:
        case GiftType::SECOND_ENERGY:
        // The flag is true for a Challenge drop alone.
        case GiftType::COIN: popup->setMoney(reward.giftType, reward.count, drop == DropType::Challenge); return popup;
        case GiftType::FREE_GEM: popup->setGem(reward.count, drop); return popup;
        case GiftType::RUNE: popup->setReward(&gift, true); return popup;
        default: return nullptr;
    }
}

}  // namespace

void tellReward(const user::Reward& reward, DropType drop, const Callback& done, int64_t toldLater) {
    // A rune reward without rune data falls through to the item popup, which offers no choice.
    if (reward.giftType == master::GiftType::RUNE && !reward.runes.empty()) return tellRune(reward.runes.front(), done);
    PopupFrame* const popup = createPopup(reward, drop, toldLater);
    // A gift type without a popup still has to call `done`, or the caller would wait for good.
    if (!ASSERTED(popup)) return call(done);
    popup->setCloseCallback(done);
    popup->open();
}

void tellLevelup(int levelBefore, int levelAfter, const Callback& done) {
    // From 12 to 12 there is nothing to tell; from 12 to 13 the popup is made.
    if (levelAfter <= levelBefore) return call(done);
    auto* const popup = PopupLevelup::create();
    popup->setup(levelBefore, levelAfter);
    // The popup isn't opened here but handed to the animation together with `done`.
    Engine::getInstance()->runningScene()->addChild(AnimationPlayerRankUp::create(popup, done), layer::POPUP_TOP);
}

}  // namespace talvek::parts
