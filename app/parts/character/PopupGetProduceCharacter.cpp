/*
 * Announces a gained character, with animation and texts chosen by `awakenCount`: 0 is a new one,
 * the maximum and the counts below it are repeats, which also show an item as a gift. The count
 * must already include this gain when the popup is filled.
 */
#include "app/parts/character/PopupGetProduceCharacter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

constexpr auto NOTICE = "※이미 보유한 수행 캐릭터를 획득하면 %s이 증가하여\n동일 레어도의 「%s」을 손에 넣을 수 있다!";

}  // namespace

bool PopupGetProduceCharacter::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/popup/PopupGetProduceCharacter.ccbi")) return false;
    setTitle(format("%s 획득", localized(Localized::PRODUCE_CHARACTER)));
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

void PopupGetProduceCharacter::setProduceCharacter(const parameter::user::ProduceCharacter* character) {
    if (!ASSERTED(character) || !ASSERTED(character->master)) return;
    auto* const thumbnail = content()->getVariableAs<ThumbnailEventCharacter*>("thumbnailEventCharacter");
    if (ASSERTED(thumbnail)) thumbnail->setUserCharacter(character);
    const int count = character->awakenCount;
    content()->setLabelText("afterPlus", "+%d", count);
    // The count before this gain: an `awakenCount` of 3 shows "+2" and "+3".
    content()->setLabelText("beforePlus", "+%d", count - 1);
    content()->runAnimation(count == 0 ? "new" : count == character->MAX_AWAKEN_COUNT ? "max" : "awakened");
    // A new character brings no item, so the gift and the notice are left alone.
    if (count == 0) {
        content()->setLabelText("text", "새로운 %s를 획득했습니다.", localized(Localized::PRODUCE_CHARACTER));
        return;
    }

    const auto& master = *character->master;
    const auto* const item = rules().findItemById(master.itemId);
    // An item that isn't found leaves its name empty in the texts, while the thumbnail still gets
    // the id.
    const std::string itemName = item ? item->name : "";
    auto* const gift = content()->getVariableAs<ThumbnailReward*>("thumbnailReward");
    if (ASSERTED(gift)) gift->setParameter(parameter::master::GiftType::ITEM, master.itemId, 1);
    // The last awakening has a text of its own that names just the item, not the rank.
    if (count == character->MAX_AWAKEN_COUNT) {
        content()->setLabelText("text", "「%s」을(를) 획득했습니다.", itemName.c_str());
        return;
    }
    const char* const rank = localized(master.isMaster() ? Localized::MASTER_RANK : Localized::HERO_RANK);
    content()->setLabelText("text", "%s이(가) 증가했습니다.\n「%s」을(를) 획득했습니다.", rank, itemName.c_str());
    // The rank's name fills the first placeholder and the release stone's the second.
    content()->setLabelText("_labelNotice", sentence(NOTICE, rank, localized(Localized::RELEASE_STONE)));
}

}  // namespace talvek::parts
