#pragma once

#include <array>

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/thumbnail/ThumbnailBase.h"

namespace talvek::parts {

class ThumbnailBattleCharacter;

// Another player's arena deck, with the way to his profile.
class PvpUserDeck : public PopupFrame {
public:
    using PvpUserInfo = parameter::user::PvpUserInfo;

    // On the running scene.
    static void show(const PvpUserInfo& info, bool isAttackDeck);
    // The callback for thumbnails of other players' fighters.
    static void showFighter(ThumbnailBattleCharacter* thumbnail, ThumbnailBase::TapCase tapCase);

    static PvpUserDeck* create() { return make<PvpUserDeck>(); }
    bool init() override;

    void setAttack(bool attack);
    // It is copied: the list that it stands in may be emptied meanwhile.
    void setUserInfo(const PvpUserInfo* info);

private:
    std::array<ThumbnailBattleCharacter*, 4> _thumbnails{};
    PvpUserInfo _userInfo;
};

}  // namespace talvek::parts
