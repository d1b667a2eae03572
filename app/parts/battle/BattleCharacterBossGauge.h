#pragma once

#include "app/parts/battle/BattleCharacterGauge.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parts {

// The wide gauge of a boss, at the top of the screen. Its button lists the boss's skills.
class BattleCharacterBossGauge : public BattleCharacterGauge {
public:
    // The record outlives the gauge.
    static BattleCharacterBossGauge* create(const parameter::user::BattleCharacter* character);
    using BattleCharacterGauge::init;
    bool init(const parameter::user::BattleCharacter* character);
    void asEnemy() override {}

private:
    void showSkills() const;

    const parameter::user::BattleCharacter* _character = nullptr;
    ControlEventListener _listener;
};

}  // namespace talvek::parts
