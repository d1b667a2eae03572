#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "app/parameter/master/QuestTables.h"

namespace talvek::parameter::master {
class CharacterAwaken;
class Reward;
class Rune;
}  // namespace talvek::parameter::master

// What an area drops, as each of the drop popups lists it.
namespace talvek::parts::quest_drops {

using Rewards = std::vector<const parameter::master::Reward*>;
using Fragments = std::vector<const parameter::master::CharacterAwaken*>;
using Runes = std::vector<const parameter::master::Rune*>;

// While runes are not told of.
struct Normal {
    // In the order of the table.
    Rewards items;
    Fragments fragments;
    bool hasRunes = false;
};
Normal findNormal(int questAreaId, parameter::DifficultyType difficulty);

// A story area, whose stages drop a rune each.
struct RuneSlots {
    // As the stages name them, without coins.
    Rewards items;
    Fragments fragments;
    std::map<int, const parameter::master::Rune*> runeOfStage;
};
RuneSlots findRuneSlots(int questAreaId, parameter::DifficultyType difficulty);

struct Event {
    // One of each reward group.
    Rewards items;
    // One of each type, by type.
    Runes runes;
};
Event findEvent(int questAreaId);

// Stages of an extra area that are told of together.
struct Band {
    struct Rarities {
        int lowest = 0, highest = 0;
    };
    int firstStage = 0, lastStage = 0;
    // None if they drop no rune.
    std::optional<Rarities> rarities;
};
struct Extra {
    std::array<Band, 3> bands{{{1, 2, {}}, {3, 4, {}}, {5, 8, {}}}};
    Runes runes;
    // Once for each stage that drops it.
    Fragments fragments;
};
Extra findExtra(int questAreaId);

}  // namespace talvek::parts::quest_drops
