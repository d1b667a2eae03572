#include "app/parameter/master/RuneTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void RuneSetEffect::read(const VariantMap& row, const Data&) {
    setCount = rowInt(row, "setCount");
    setEffectValue = rowInt(row, "setEffectValue");
}

void RuneReleaseCost::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    cost = rowInt(row, "cost");
}

void RuneImagePath::read(const VariantMap& row, const Data&) {
    runeTypeImagePathS = rowText(row, "runeTypeImagePathS");
    runeTypeImagePathL = rowText(row, "runeTypeImagePathL");
    barImagePath = rowText(row, "barImagePath");
}

void RuneMainEnhanceOption::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    plusCount = rowInt(row, "plusCount");
    mainEffectValue = rowFloat(row, "mainEffectValue");
}

void RuneEnhanceCost::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    plusCount = rowInt(row, "plusCount");
    cost = rowInt(row, "cost");
}

void Rune::read(const VariantMap& row, const Data&) {
    runeId = rowInt(row, "runeId");
    rarityType = rowInt(row, "rarityType");
    name = rowText(row, "name");
    salePrice = rowInt(row, "salePrice");
}

}  // namespace talvek::parameter::master
