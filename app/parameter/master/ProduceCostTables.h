#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ProduceTataraCharacterSpartaCoefficient {
public:
    int32_t minRarityType = 0;
    float coefficient = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceTataraKillEnemyCountBonus {
public:
    int32_t killEnemyCount = 0;
    float bonus = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceTataraContinuousTrainingCount {
public:
    int32_t continuousCount = 0;
    int32_t minUpValue = 0;
    int32_t maxUpValue = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceTataraRaritySpartaCoefficient {
public:
    int32_t minRarityType = 0;
    float coefficient = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceConsumeEnergy {
public:
    int32_t produceId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int32_t consumeEnergy = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProducePointConversion {
public:
    int32_t conversionGroupId = 0;
    int32_t internalId = 0;
    // LINK convertedTrainingParameterType | EffectStatusType | "convertedTrainingParameterType"
    float coefficient = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProducePointConversionGroup {
public:
    int32_t produceId = 0;
    // LINK sourceTrainingParameterType | EffectStatusType | "sourceTrainingParameterType"
    int32_t conversionGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Coefficients, energy costs and point conversion of produce runs.
class ProduceCostTables {
public:
protected:
    std::vector<ProduceTataraCharacterSpartaCoefficient> _produceTataraCharacterSpartaCoefficients;
    std::vector<ProduceTataraKillEnemyCountBonus> _produceTataraKillEnemyCountBonuses;
    std::vector<ProduceTataraContinuousTrainingCount> _produceTataraContinuousTrainingCounts;
    std::vector<ProduceTataraRaritySpartaCoefficient> _produceTataraRaritySpartaCoefficients;
    std::vector<ProduceConsumeEnergy> _produceConsumeEnergies;
    std::vector<ProducePointConversion> _producePointConversions;
    std::vector<ProducePointConversionGroup> _producePointConversionGroups;
};

}  // namespace talvek::parameter::master
