/*
 * Turns rows of master data into level costs, evolution costs and main characters, and looks them
 * up by key. The read methods copy columns into fields, and the find methods search the protected
 * vectors and hand out pointers to the rows there, so a caller has to allow for null when no row
 * fits. The crowd characters are not in these vectors but come through rules().
 */
#include "app/parameter/master/ProduceCharacterTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceCharacterLevel::read(const VariantMap& row, const Data&) {
    level = rowInt(row, "level");
    itemId = rowInt(row, "itemId");
    itemCount = rowInt(row, "itemCount");
    coin = rowInt(row, "coin");
}

void ProduceCharacterEvolution::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    itemId = rowInt(row, "itemId");
    itemCount = rowInt(row, "itemCount");
    coin = rowInt(row, "coin");
}

void ProduceMainCharacter::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    growthId = rowInt(row, "growthId");
}

const ProduceCharacterLevel* ProduceCharacterTables::findProduceCharacterLevelByLevel(int32_t level) const {
    return findFirst(_produceCharacterLevels, [=](const ProduceCharacterLevel& row) { return row.level == level; });
}

const ProduceCharacterEvolution* ProduceCharacterTables::findProduceCharacterEvolution(int32_t rarityType) const {
    return findFirst(_produceCharacterEvolutions,
                     [=](const ProduceCharacterEvolution& row) { return row.rarityType == rarityType; });
}

const ProduceMainCharacter* ProduceCharacterTables::findProduceMainCharacterByCharacterId(int32_t characterId) const {
    return findFirst(_produceMainCharacters, [=](const ProduceMainCharacter& row) { return row.characterId == characterId; });
}

// Goes from the course to its character ids and from each id to the character, keeping the order
// of the ids.
std::vector<const Character*> ProduceCharacterTables::generateMobCharactersByProduceId(int32_t produceId) const {
    std::vector<const Character*> mobs;
    const Produce* produce = rules().findProduceByProduceId(produceId);
    // An unknown course gives an empty list, the same as a course without such characters.
    if (!produce) return mobs;
    // Ids without a character are dropped, so the result can be shorter than the id list and its
    // positions need not match.
    for (const int32_t characterId : produce->uniqueMobCharacterIds)
        if (const Character* character = rules().findCharacterById(characterId)) mobs.push_back(character);
    return mobs;
}

}  // namespace talvek::parameter::master
