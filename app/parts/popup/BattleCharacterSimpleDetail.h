#pragma once

#include <functional>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// A fighter at a glance: who it is, and how strong. A tap beside it closes it.
class BattleCharacterSimpleDetail : public PopupBase {
public:
    using BattleCharacter = parameter::user::BattleCharacter;

    static BattleCharacterSimpleDetail* create() { return make<BattleCharacterSimpleDetail>(); }
    bool init() override;
    void setBattleCharacter(const BattleCharacter* character);

    // Fills a thumbnail of the class "ThumbnailBattleCharacter". The thumbnails' room sets this at launch.
    static std::function<void(SceneNode* thumbnail, const BattleCharacter& character)> s_showThumbnail;
};

}  // namespace talvek::parts
