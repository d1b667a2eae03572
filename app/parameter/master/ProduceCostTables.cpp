#include "app/parameter/master/ProduceCostTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceTataraCharacterSpartaCoefficient::read(const VariantMap& row, const Data&) {
    minRarityType = rowInt(row, "minRarityType");
    coefficient = rowFloat(row, "coefficient");
}

void ProduceTataraKillEnemyCountBonus::read(const VariantMap& row, const Data&) {
    killEnemyCount = rowInt(row, "killEnemyCount");
    bonus = rowFloat(row, "bonus");
}

void ProduceTataraContinuousTrainingCount::read(const VariantMap& row, const Data&) {
    continuousCount = rowInt(row, "continuousCount");
    minUpValue = rowInt(row, "minUpValue");
    maxUpValue = rowInt(row, "maxUpValue");
}

void ProduceTataraRaritySpartaCoefficient::read(const VariantMap& row, const Data&) {
    minRarityType = rowInt(row, "minRarityType");
    coefficient = rowFloat(row, "coefficient");
}

void ProduceConsumeEnergy::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    consumeEnergy = rowInt(row, "consumeEnergy");
}

void ProducePointConversion::read(const VariantMap& row, const Data&) {
    conversionGroupId = rowInt(row, "conversionGroupId");
    internalId = rowInt(row, "internalId");
    coefficient = rowFloat(row, "coefficient");
}

void ProducePointConversionGroup::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    conversionGroupId = rowInt(row, "conversionGroupId");
}

}  // namespace talvek::parameter::master
