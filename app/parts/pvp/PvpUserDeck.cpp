/*
 * Fills a popup with one player's data and four fighters, working from its own copy of the record.
 * show creates it, sets the caption and the data and then opens it; the setters rely on init
 * having found the thumbnails. Tapping a fighter opens his details through showFighter, which is
 * static and can therefore serve thumbnails elsewhere too.
 */
#include "app/parts/pvp/PvpUserDeck.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/base/Text.h"
#include "engine/widget/Control.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void PvpUserDeck::showFighter(ThumbnailBattleCharacter* thumbnail, ThumbnailBase::TapCase tapCase) {
    const auto* const fighter = thumbnail->getThumnailCharacterInfo();
    // An empty place has no fighter to show, and tap events other than a tap or a long tap are
    // ignored.
    if (!fighter || (tapCase != ThumbnailBaseDelegate::TAP && tapCase != ThumbnailBaseDelegate::LONG_TAP)) return;
    auto* const popup = PopupBattleCharacterInfo::createFromCCB();
    popup->setParameter(fighter, PopupBattleCharacterInfo::OWN);
    popup->open();
}

void PvpUserDeck::show(const PvpUserInfo& info, bool isAttackDeck) {
    PvpUserDeck* const popup = create();
    if (!popup) return;
    popup->setAttack(isAttackDeck);
    popup->setUserInfo(&info);
    popup->open();
}

bool PvpUserDeck::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Close, "ccbi/parts/pvp/PvpUserDeck.ccbi")) return false;
    for (size_t slot = 0; slot < _thumbnails.size(); ++slot) {
        _thumbnails[slot] = content()->getVariableAs<ThumbnailBattleCharacter*>(format("t%zu", slot).c_str());
        // The members are t0 to t3. A missing one makes init fail, so setUserInfo can use all four
        // without checking.
        if (!ASSERTED(_thumbnails[slot])) return false;
        _thumbnails[slot]->setThumbnailTapEventCallback(showFighter);
        showMembers(_thumbnails[slot], false, {"_blankSign"});
    }
    // The id is read when the button is tapped, so the handler can be set before setUserInfo has
    // run.
    setHandler("userBtn", [this] { PopupUtil::showProfile(_userInfo.userId); });
    return true;
}

void PvpUserDeck::setAttack(bool attack) {
    const std::string name = format("%s%s덱", attack ? "공격" : "방어", localized(Localized::BATTLE_CHARACTER));
    content()->setLabelText("dn", name);
    setTitle(name);
}

void PvpUserDeck::setUserInfo(const PvpUserInfo* info) {
    _userInfo = *info;
    // The title follows from rating and rank together; if none is found, its label is emptied.
    const auto* const title = rules().findPvpTitleCurrent(info->rate, info->rank);
    content()->setLabelText("level", "Lv.%d", info->level);
    content()->setLabelText("name", info->name);
    content()->setLabelText("rate", "%d", info->rate);
    content()->setLabelText("rank", title ? title->pvpTitleName : std::string());
    for (size_t slot = 0; slot < _thumbnails.size(); ++slot) {
        // The thumbnail gets the fighter from the popup's copy, since info may be gone while the
        // popup is open. An empty place is reset, which clears what an earlier call put there.
        if (info->deck[slot])
            _thumbnails[slot]->setBattleCharacter(_userInfo.deck[slot].get());
        else
            _thumbnails[slot]->reset();
    }
    // The player can meet himself in the ranking; the way to the profile is closed then.
    content()->getVariableAs<Control*>("userBtn")->setEnabled(info->userId != player().auth.userId);
}

}  // namespace talvek::parts
