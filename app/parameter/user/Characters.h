#pragma once

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parameter/user/RecordList.h"
#include "app/parameter/user/RunePtrList.h"

namespace talvek::parameter::user {

// The best rank reached in a produce.
class ProduceRank {
public:
    int32_t produceId = 0;
    int32_t rank = 0;

    void read(const VariantMap& row);
};

// How many battle characters of a rank the player has made.
class BattleCharacterRankCount {
public:
    int32_t rank = 0;
    int32_t count = 0;

    void read(const VariantMap& row);
};

// The characters that the player trains, the fighters that came of it, and their runes.
class Characters {
public:
    RecordList<ProduceCharacter> produceCharacters;
    RecordList<BattleCharacter> battleCharacters;
    RunePtrList runes;
    std::vector<ProduceRank> produceRanks;
    RecordList<BattleCharacterRankCount> battleCharacterRankCounts;

    ProduceCharacter* findProduceCharacter(int characterId) const;
    void addProduceCharacter(std::unique_ptr<ProduceCharacter> character);
    std::vector<ProduceCharacter*> getPlayableCharacterList() const;
    bool hasProduceCharacterGroup(const master::CharacterGroup* group) const;
    int getCountProduceCharacterGroup(const master::CharacterGroup* group) const;

    // Null for 0, which stands for no character.
    BattleCharacter* findBattleCharacterById(int64_t userBattleCharacterId) const;
    std::vector<BattleCharacter*> findBattleCharacterByCharacterId(int characterId) const;
    void addBattleCharacter(std::unique_ptr<BattleCharacter> character);

    int getBattleCharacterMaxRank() const;
    int getBattleCharacterMaxRankByProduceId(int produceId) const;
    // Keeps the better rank.
    void updateProduceRank(int produceId, int rank);
    int findProduceRankByProduceId(int produceId) const;
    int findProduceMaxRank() const;
    void updateBattleCharacterMaxRank(int rank);

    // Empty when the player has no such rune.
    std::shared_ptr<Rune> findRuneById(int64_t userRuneId) const;
    void removeRune(int64_t userRuneId) { runes.removeRune(userRuneId); }
};

}  // namespace talvek::parameter::user
