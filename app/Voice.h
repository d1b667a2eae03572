#pragma once

#include <string>

#include "lib/AudioHandle.h"

namespace talvek {

namespace parameter::master {
class Character;
class CharacterGroup;
}  // namespace parameter::master

// What the characters say. A new line cuts off the one before.
namespace voice {

// The kind of line; the first of each row.
enum class Character {
    GACHA = 0,
    MYPAGE = 3,
    PRODUCE = 6,
    PRODUCE_SECOND = 11,
    BATTLE = 19,
    OTHER = 45,
    COUNT = 56,
};

// The cue's name, such as "battle_001"; empty for no kind.
std::string getCharacterVoiceName(Character kind);

// The character's sheet. A variant without one speaks with the first one's voice.
std::string getCharacterVoicePath(int type, int number, int variant);
std::string getCharacterVoicePath(const parameter::master::Character* character);
std::string getCharacterVoicePath(const parameter::master::CharacterGroup* group);

AudioHandle::Shared play(Character kind, int type, int number, int variant);
AudioHandle::Shared play(Character kind, int characterId);
// Null is reported, and silent.
AudioHandle::Shared play(Character kind, const parameter::master::Character* character);
AudioHandle::Shared play(Character kind, const parameter::master::CharacterGroup* group);

}  // namespace voice

}  // namespace talvek
