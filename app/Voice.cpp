#include "app/Voice.h"

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::voice {

namespace {

struct Row {
    Character first;
    const char* name;
    int firstNumber;
};
// 006 and 007 of the produce lines were never recorded.
constexpr Row ROWS[] = {
    {Character::GACHA, "gacha", 1},     {Character::MYPAGE, "mypage", 1},
    {Character::PRODUCE, "produce", 1}, {Character::PRODUCE_SECOND, "produce", 8},
    {Character::BATTLE, "battle", 1},   {Character::OTHER, "vo", 1},
};

struct Speaker {
    int type, number, variant;
};

Speaker speakerOf(int characterId) { return {characterId / 100000, characterId / 100 % 1000, characterId % 100}; }

Speaker speakerOf(const parameter::master::Character& character) { return speakerOf(character.characterId); }

Speaker speakerOf(const parameter::master::CharacterGroup& group) {
    return {group.characterGroupId / 1000, group.characterGroupId % 1000, 1};
}

template <class Record>
std::string pathOf(const Record* record) {
    if (!ASSERTED(record)) return "";
    const Speaker speaker = speakerOf(*record);
    return getCharacterVoicePath(speaker.type, speaker.number, speaker.variant);
}

}  // namespace

std::string getCharacterVoiceName(Character kind) {
    if (kind < Character::GACHA || kind >= Character::COUNT) return "";
    const Row* row = std::end(ROWS) - 1;
    while (kind < row->first) --row;
    return format("%s_%03d", row->name, row->firstNumber + int(kind) - int(row->first));
}

std::string getCharacterVoicePath(int type, int number, int variant) {
    const std::string typeText = parameter::master::CharacterGroup::getTypeStr(type);
    const std::string path = format("sound/voice/character/%s%03d%03d.acb", typeText.c_str(), number, variant);
    return variant > 1 && !FileUtils::fileExists(path) ? getCharacterVoicePath(type, number, 1) : path;
}

std::string getCharacterVoicePath(const parameter::master::Character* character) { return pathOf(character); }

std::string getCharacterVoicePath(const parameter::master::CharacterGroup* group) { return pathOf(group); }

AudioHandle::Shared play(Character kind, int type, int number, int variant) {
    return Audio::getInstance()->playSingleVoice(getCharacterVoicePath(type, number, variant), getCharacterVoiceName(kind));
}

AudioHandle::Shared play(Character kind, int characterId) {
    const Speaker speaker = speakerOf(characterId);
    return play(kind, speaker.type, speaker.number, speaker.variant);
}

AudioHandle::Shared play(Character kind, const parameter::master::Character* character) {
    return Audio::getInstance()->playSingleVoice(getCharacterVoicePath(character), getCharacterVoiceName(kind));
}

AudioHandle::Shared play(Character kind, const parameter::master::CharacterGroup* group) {
    return Audio::getInstance()->playSingleVoice(getCharacterVoicePath(group), getCharacterVoiceName(kind));
}

}  // namespace talvek::voice
