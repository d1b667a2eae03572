#pragma once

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
};

}  // namespace talvek::parts
