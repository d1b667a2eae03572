/*
 * Reads the coefficients, bonuses, energy costs and point conversions of produce runs and picks
 * the row that applies. Three kinds of choice occur: the highest threshold that is reached, an
 * exact count, and the cost in force at present. The results point into the tables' own vectors,
 * so they are good only as long as those rows stay in place.
 */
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

// Conversions belong together by conversionGroupId. A ProducePointConversionGroup row names the
// course and the source kind, and the rows here with the same id name the targets with their
// coefficients.
void ProducePointConversion::read(const VariantMap& row, const Data&) {
    conversionGroupId = rowInt(row, "conversionGroupId");
    internalId = rowInt(row, "internalId");
    convertedTrainingParameterType = rowEnum<EffectStatusType>(row, "convertedTrainingParameterType");
    coefficient = rowFloat(row, "coefficient");
}

void ProducePointConversionGroup::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    sourceTrainingParameterType = rowEnum<EffectStatusType>(row, "sourceTrainingParameterType");
    conversionGroupId = rowInt(row, "conversionGroupId");
}

// The rows are thresholds, not exact rarities. With rows from 1, 3 and 5 on, rarity 4 passes the
// test for 1 and 3, and the row for 3 is taken. A rarity below the smallest threshold has no row.
const ProduceTataraCharacterSpartaCoefficient* ProduceCostTables::findProduceTataraCharacterSpartaCoefficient(
    int32_t rarity) const {
    return findHighest(_produceTataraCharacterSpartaCoefficients, &ProduceTataraCharacterSpartaCoefficient::minRarityType,
                       [=](const auto& row) { return row.minRarityType <= rarity; });
}

// Same threshold rule as for the character coefficient, but on a table of its own, so the two can
// have different steps.
const ProduceTataraRaritySpartaCoefficient* ProduceCostTables::findProduceTataraRaritySpartaCoefficient(int32_t rarity) const {
    return findHighest(_produceTataraRaritySpartaCoefficients, &ProduceTataraRaritySpartaCoefficient::minRarityType,
                       [=](const auto& row) { return row.minRarityType <= rarity; });
}

// The count has to match exactly. A count past the last row finds nothing and does not fall back
// to the highest row.
const ProduceTataraContinuousTrainingCount* ProduceCostTables::findProduceTataraContinuousTrainingCount(int32_t count) const {
    return findFirst(_produceTataraContinuousTrainingCounts, [=](const auto& row) { return row.continuousCount == count; });
}

// Exact as well: with rows for 10 and 20, a count of 15 gives null and not the bonus for 10.
const ProduceTataraKillEnemyCountBonus* ProduceCostTables::findProduceTataraKillEnemyCountBonus(int32_t count) const {
    return findFirst(_produceTataraKillEnemyCountBonuses, [=](const auto& row) { return row.killEnemyCount == count; });
}

// The predicate only narrows the rows to the course; findNewestInForce chooses among them by time,
// so the result can change between two calls.
const ProduceConsumeEnergy* ProduceCostTables::findEnableProduceConsumeEnergy(int32_t produceId) const {
    return findNewestInForce(_produceConsumeEnergies,
                             [=](const ProduceConsumeEnergy& cost) { return cost.produceId == produceId; });
}

}  // namespace talvek::parameter::master
