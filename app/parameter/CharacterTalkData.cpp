/*
 * Holds the liked comments as a set of text keys, filled from a file in the writable folder when
 * the shared instance is made. Adding and removing change only the set in memory, so a save has to
 * follow for the change to last. Forgetting saves by itself.
 */
#include "app/parameter/CharacterTalkData.h"

#include "engine/file/FileUtils.h"
#include "lib/Singleton.h"

namespace talvek::parameter::localsave {

namespace {

constexpr auto KEY_LIKED = "CharacterTalkData";

std::string filePath() { return FileUtils::writablePath() + "L5r9ghbK"; }

struct Loaded {
    Loaded() { load(data, filePath()); }
    CharacterTalkData data;
};
Singleton<struct Loaded> s_loaded;

}  // namespace

CharacterTalkData* CharacterTalkData::getInstance() { return &s_loaded.get()->data; }

// Character 7 and comment 42 give "7+42". The sign keeps 1 and 23 apart from 12 and 3.
std::string CharacterTalkData::getKey(int64_t commentId, int characterId) {
    return std::to_string(characterId) + "+" + std::to_string(commentId);
}

void CharacterTalkData::save() const { localsave::save(this, filePath()); }

void CharacterTalkData::forget() {
    if (_keys.empty()) return;
    _keys.clear();
    save();
}

VariantValue CharacterTalkData::serialize() const { return VariantMap{{KEY_LIKED, VariantVector(_keys.begin(), _keys.end())}}; }

// Keys are added to those already held, and a value without the entry changes nothing.
bool CharacterTalkData::deserialize(VariantValue&& value) {
    if (!value.asMap().has(KEY_LIKED)) return false;
    for (const VariantValue& key : value.asMap().at(KEY_LIKED).asVector()) _keys.insert(key.asString());
    return true;
}

}  // namespace talvek::parameter::localsave
