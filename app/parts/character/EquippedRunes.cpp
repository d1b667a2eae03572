/*
 * Fills a layout's rune thumbnails from a fighter and wires their taps to a rune popup. From there
 * the player goes on to the enhance scene or to the release popup. The callbacks run after this
 * function has returned, so they keep the fighter's id and look the fighter up again instead of
 * holding the reference.
 */
#include "app/parts/character/EquippedRunes.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "app/scene/rune/RuneEnhance.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

using parameter::user::BattleCharacter;
using parameter::user::Rune;

namespace {

void openRune(const Rune* rune, int64_t fighterId, const std::function<void()>& onChanged) {
    PopupCheckRune* const popup = PopupCheckRune::create();
    popup->setUserRune(rune);
    popup->setTappedButton([popup, fighterId, onChanged](const Rune& shown, bool isEnhance) {
        // This way closes the popup before the scene changes, and doesn't call `onChanged`.
        if (isEnhance) {
            popup->close();
            return scene::RuneEnhance::pushScene(&shown);
        }
        RuneUtil::showReleasePopup(fighterId, shown, [onChanged, close = popup->closer()] {
            onChanged();
            close();
        });
    });
    popup->open();
}

}  // namespace

void showEquippedRunes(BuilderNode* layout, const BattleCharacter& fighter,
                       const std::function<void(const BattleCharacter*)>& onChanged) {
    const int64_t id = fighter.userBattleCharacterId;
    // A fighter that the player's data doesn't have under this id causes no callback.
    const auto refresh = whileAlive(layout, [id, onChanged] {
        if (const BattleCharacter* const own = player().findBattleCharacterById(id)) onChanged(own);
    });
    for (int slot = 0; slot < Rune::POSITION_COUNT; ++slot) {
        auto* const thumbnail = layout->getVariableAs<ThumbnailRune*>(format("_rune%d", slot).c_str());
        if (!ASSERTED(thumbnail)) return;
        const std::shared_ptr<Rune>& rune = fighter.runeSlots[slot];
        // An empty slot takes no touches and is reset with its number counted from 1, so slot 0
        // passes 1.
        thumbnail->_isTouchEnabled = rune != nullptr;
        if (rune)
            thumbnail->setUserRune(rune.get());
        else
            thumbnail->reset(slot + 1);
        // The lambda copies the shared pointer, so the rune lives as long as the callback does,
        // even if the fighter's slot changes.
        thumbnail->_tapEventCallback = [rune, id, refresh](ThumbnailRune*, ThumbnailBase::TapCase tapCase) {
            if (rune && tapCase == ThumbnailBaseDelegate::TAP) openRune(rune.get(), id, refresh);
        };
    }
}

}  // namespace talvek::parts
