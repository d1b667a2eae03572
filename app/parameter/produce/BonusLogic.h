#pragma once

#include <cstdint>

namespace talvek::parameter::master {

// What a character bonus does in a run: its `characterBonusLogicType`. Most values are percentages.
enum class LogicType : int32_t {
    FIRST_EVALUATION = 1,
    SPECIAL_TAG = 2,
    // Levels of discount that come with a skill from a story.
    SKILL_DISCOUNT_LEVEL = 5,
    EXTRA_BATTLE_RATE = 6,
    EVENT_RATE = 7,
    FAVOURITE_TRAINING_RATE = 9,
    EVENT_EXPERIENCE = 10,
    EVENT_RECOVERY = 11,
    TRICK_EXPERIENCE = 12,
    TRICK_LEVEL = 13,
    TRICK_RATE = 14,
    CONDITION_EFFECT = 15,
    MATCH_EXPERIENCE = 17,
    TRAINING_EFFECT = 18,
    INJURY_RATE_DOWN = 19,
    STAMINA_COST_DOWN = 20,
    STRENGTH = 21,
    AGILITY = 22,
    DEXTERITY = 23,
    SPIRIT = 24,
    // More recovery from the focus training with a special tag.
    FOCUS_RECOVERY = 25
};

}  // namespace talvek::parameter::master
