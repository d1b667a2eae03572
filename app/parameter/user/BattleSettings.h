#pragma once

#include "app/parameter/BattleType.h"
#include "lib/Names.h"

namespace talvek::parameter::user {

// How the player likes battles to run. Speed and boss animation are the device's, whoever plays on it.
class BattleSettings {
public:
    int battleSpeed = 0;
    bool bossAnimEnabled = true;

    BattleSettings();
    void setBattleSpeed(int speed);
    void enabledBossAnim(bool on);

    // One switch each for quests, extra quests and challenge quests, and one for all else.
    void enabledAutoBattle(bool on, BattleType type);
    bool enabledAutoBattle(BattleType type) const;
    // The one for all else.
    void resetDefaultAutoBattle();

private:
    bool _autoBattle[4] = {};
};

}  // namespace talvek::parameter::user
