#pragma once

#include <cstdint>

namespace talvek::parts {

// The standard motions of a `CharacterModel`. Scripts name them by these numbers; one that is not here stands idle.
enum CharacterModelAnimation : int32_t {
    AnimNone,
    AnimDefault,
    AnimBattleDefault,
    AnimBattleWalk,
    AnimBattleRun,
    AnimBattleBuf,
    AnimBattleDamage,
    AnimBattleDamageHitRight,
    AnimBattleDamageHitLeft,
    AnimBattleDamageBlowOff,
    AnimBattleDamageImpact,
    AnimBattleDead,
    AnimBattleWin,
    AnimBattleStatus,
    AnimBattleStatusStun,
    // The basic training.
    AnimTr01Idle = 15,
    AnimTr01TrainingStart,
    AnimTr01TrainingLoop,
    AnimTr01TrainingEnd,
    // Muscles.
    AnimTr02Idle = 19,
    AnimTr02TrainingRight,
    AnimTr02TrainingLeft,
    AnimTr02TireStart,
    AnimTr02TireLoop,
    AnimTr02TireEnd,
    // Meditation.
    AnimTr03Idle = 25,
    // Legs.
    AnimTr04Idle = 26,
    AnimTr04TrainingStart,
    AnimTr04TrainingLoop,
    AnimTr04TrainingEnd,
    AnimTr04Tire,
    // Throwing.
    AnimTr05Idle = 31,
    AnimTr05Training,
    AnimTr05Lose,
    // Martial arts.
    AnimTr06Idle = 34,
    AnimTr06TrainingLoop,
    AnimTr06Training,
    AnimTr06TrainingEnd,
    AnimTr06Wait01,
    AnimTr06Wait02,
    AnimTr06Wait03,
    // Those who look on.
    AnimTr91Idle01 = 41,
    AnimTr91Turn01,
    AnimTr91Walk01,
    AnimTr91Walk02,
    AnimTr92Action01Loop,
    AnimTr92Idle,
    AnimTr92Action01,
    AnimTr93Idle,
    AnimTr93Action01,
    AnimTr94Idle,
    AnimTr94Action01,
    AnimTr95Idle,
    AnimTr95Action01,
    AnimTr96Idle,
    AnimTr96Action01,
    AnimBattleRunOut = 56,
};

}  // namespace talvek::parts
