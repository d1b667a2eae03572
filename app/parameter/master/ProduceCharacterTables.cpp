#include "app/parameter/master/ProduceCharacterTables.h"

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

}  // namespace talvek::parameter::master
