#include "app/parameter/master/CharacterTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void CharacterStatus::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    minValue = rowInt(row, "minValue");
    middleValue = rowInt(row, "middleValue");
    middleLevel = rowInt(row, "middleLevel");
    maxValue = rowInt(row, "maxValue");
}

void CharacterStatusUp::read(const VariantMap& row, const Data&) {
    battleStatusRank = rowInt(row, "battleStatusRank");
    upValue = rowFloat(row, "upValue");
    strength = rowInt(row, "strength");
    agility = rowInt(row, "agility");
    dexterity = rowInt(row, "dexterity");
    spirit = rowInt(row, "spirit");
}

void CharacterStatusUpAdjustment::read(const VariantMap& row, const Data&) {
    growthId = rowInt(row, "growthId");
    hpValue = rowFloat(row, "hpValue");
    attackValue = rowFloat(row, "attackValue");
    defenseValue = rowFloat(row, "defenseValue");
    speedValue = rowFloat(row, "speedValue");
    criticalHitRateValue = rowFloat(row, "criticalHitRateValue");
    criticalDamageValue = rowFloat(row, "criticalDamageValue");
    effectHitRateValue = rowFloat(row, "effectHitRateValue");
    effectResistanceValue = rowFloat(row, "effectResistanceValue");
}

void CharacterGroup::read(const VariantMap& row, const Data&) {
    characterGroupId = rowInt(row, "characterGroupId");
    kana = rowText(row, "kana");
    nickname = rowText(row, "nickname");
    manFlag = rowBool(row, "manFlag");
    mobCharacterFlag = rowBool(row, "mobCharacterFlag");
    comicThumbnailImagePath = rowText(row, "comicThumbnailImagePath");
    comicIds = rowIntList(row, "comicIds");
    voiceActor = rowText(row, "voiceActor");
}

void Character::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    rarityType = rowInt(row, "rarityType");
    name = rowText(row, "name");
    itemId = rowInt(row, "itemId");
    trainingId = rowInt(row, "trainingId");
    flavorText = rowText(row, "flavorText");
    modelPath = rowText(row, "modelPath");
    standingImagePath = rowText(row, "standingImagePath");
    squareThumbnailImagePath = rowText(row, "squareThumbnailImagePath");
    battleThumbnailImagePath = rowText(row, "battleThumbnailImagePath");
    btnImagePath = rowText(row, "btnImagePath");
    cutInImagePath = rowText(row, "cutInImagePath");
    upEvaluation = rowInt(row, "upEvaluation");
    trainingJoinRate = rowFloat(row, "trainingJoinRate");
}

void CharacterExpression::read(const VariantMap& row, const Data&) {
    characterGroupId = rowInt(row, "characterGroupId");
    characterExpressionType = rowInt(row, "characterExpressionType");
    poseImagePath = rowText(row, "poseImagePath");
    faceImagePath = rowText(row, "faceImagePath");
}

void BattleCharacterSalePrice::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    price = rowInt(row, "price");
}

void EnemyExp::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    exp = rowInt(row, "exp");
}

void CharacterAwaken::read(const VariantMap& row, const Data&) {
    itemId = rowInt(row, "itemId");
    awakenLimitCharacterId = rowInt(row, "awakenLimitCharacterId");
}

void CharacterAwakenConsumeCoin::read(const VariantMap& row, const Data&) {
    awakenCount = rowInt(row, "awakenCount");
    coin = rowInt(row, "coin");
}

}  // namespace talvek::parameter::master
