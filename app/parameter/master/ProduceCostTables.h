#pragma once

#include "app/parameter/master/Records.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::master {

// How much the limit training gives to characters from a rarity on.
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

// The range of what a limit training gives after so many in a row.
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

// What starting a run of the course costs for a time.
class ProduceConsumeEnergy {
public:
    int32_t produceId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int32_t consumeEnergy = 0;

    void read(const VariantMap& row, const Data& data);
};

// How many points of a kind a conversion gives for one of the source.
class ProducePointConversion {
public:
    int32_t conversionGroupId = 0;
    int32_t internalId = 0;
    EffectStatusType convertedTrainingParameterType{};
    float coefficient = 0;

    void read(const VariantMap& row, const Data& data);
};

// What a course lets the player convert points of a kind into.
class ProducePointConversionGroup {
public:
    int32_t produceId = 0;
    EffectStatusType sourceTrainingParameterType{};
    int32_t conversionGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Coefficients, energy costs and point conversion of produce runs.
class ProduceCostTables {
public:
    // The row of the highest rarity that this one reaches.
    const ProduceTataraCharacterSpartaCoefficient* findProduceTataraCharacterSpartaCoefficient(int32_t rarity) const;
    const ProduceTataraRaritySpartaCoefficient* findProduceTataraRaritySpartaCoefficient(int32_t rarity) const;
    const ProduceTataraContinuousTrainingCount* findProduceTataraContinuousTrainingCount(int32_t count) const;
    const ProduceTataraKillEnemyCountBonus* findProduceTataraKillEnemyCountBonus(int32_t count) const;

    // Null: the general cost applies, `Config::Type::PRODUCE_ENERGY`.
    const ProduceConsumeEnergy* findEnableProduceConsumeEnergy(int32_t produceId) const;

    const std::vector<ProducePointConversion>& getProducePointConversions() const { return _producePointConversions; }
    const std::vector<ProducePointConversionGroup>& getProducePointConversionGroups() const {
        return _producePointConversionGroups;
    }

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
