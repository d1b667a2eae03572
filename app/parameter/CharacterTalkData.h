#pragma once

#include <cstdint>
#include <string>
#include <unordered_set>

#include "lib/LocalSave.h"

namespace talvek::parameter::localsave {

// The comments on characters that were liked on this device.
class CharacterTalkData final : public Serializable {
public:
    // With what was saved.
    static CharacterTalkData* getInstance();
    static std::string getKey(int64_t commentId, int characterId);

    bool exist(int64_t commentId, int characterId) const { return _keys.count(getKey(commentId, characterId)) > 0; }
    // False if it was there already.
    bool add(int64_t commentId, int characterId) { return _keys.insert(getKey(commentId, characterId)).second; }
    void remove(int64_t commentId, int characterId) { _keys.erase(getKey(commentId, characterId)); }
    void save() const;
    // Another player may like them all.
    void forget();

    VariantValue serialize() const override;
    bool deserialize(VariantValue&& value) override;

private:
    std::unordered_set<std::string> _keys;
};

inline CharacterTalkData& likedComments() { return *CharacterTalkData::getInstance(); }

}  // namespace talvek::parameter::localsave
