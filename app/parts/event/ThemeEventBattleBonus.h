#pragma once

#include "app/parts/event/ThemeEventBonusIcon.h"

namespace talvek::parts {

// A fighter's bonus in a theme event, beside its statuses.
class ThemeEventBattleCharacterDetailBonus : public ThemeEventBonusIcon {
public:
    static ThemeEventBattleCharacterDetailBonus* create() { return make<ThemeEventBattleCharacterDetailBonus>(); }
    bool init() override {
        return BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventBattleCharacterDetailBonus.ccbi");
    }
};

// The bonus of a whole party, before its battle.
class ThemeEventBattlePreparationTotalBonus : public ThemeEventBonusIcon {
public:
    static ThemeEventBattlePreparationTotalBonus* create() { return make<ThemeEventBattlePreparationTotalBonus>(); }
    bool init() override {
        return BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventBattlePreparationTotalBonus.ccbi");
    }
};

}  // namespace talvek::parts
