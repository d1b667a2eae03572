/*
 * Keeps the battle preferences. Speed and boss animation are read from UserDefaults once, in the
 * constructor; after that the fields hold the current values and the setters write changes through
 * to storage. The auto battle switches live only in this object and start out false.
 */
#include "app/parameter/user/BattleSettings.h"

#include "engine/file/UserDefaults.h"

namespace talvek::parameter::user {

namespace {
constexpr auto KEY_BATTLE_SPEED = "BattleSpeed";
constexpr auto KEY_BATTLE_BOSS_ANIM = "BattleBossAnim";

// Index of the last place in `_autoBattle`. Types without a case of their own share it, so a
// switch set for one of them holds for the others too.
constexpr int DEFAULT_SWITCH = 3;

int switchOf(BattleType type) {
    switch (type) {
        case BattleType::QUEST: return 0;
        case BattleType::EXTRA_QUEST: return 1;
        case BattleType::CHALLENGE_QUEST: return 2;
        default: return DEFAULT_SWITCH;
    }
}
}  // namespace

BattleSettings::BattleSettings()
    : battleSpeed(UserDefaults::getInstance()->getIntegerForKey(KEY_BATTLE_SPEED, 0)),
      bossAnimEnabled(UserDefaults::getInstance()->getBoolForKey(KEY_BATTLE_BOSS_ANIM, true)) {}

void BattleSettings::setBattleSpeed(int speed) {
    if (speed == battleSpeed) return;
    battleSpeed = speed;
    UserDefaults::getInstance()->setIntegerForKey(KEY_BATTLE_SPEED, speed);
}

void BattleSettings::enabledBossAnim(bool on) {
    if (on == bossAnimEnabled) return;
    bossAnimEnabled = on;
    UserDefaults::getInstance()->setBoolForKey(KEY_BATTLE_BOSS_ANIM, on);
}

void BattleSettings::enabledAutoBattle(bool on, BattleType type) { _autoBattle[switchOf(type)] = on; }
bool BattleSettings::enabledAutoBattle(BattleType type) const { return _autoBattle[switchOf(type)]; }
void BattleSettings::resetDefaultAutoBattle() { _autoBattle[DEFAULT_SWITCH] = false; }

}  // namespace talvek::parameter::user
