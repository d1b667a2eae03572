#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class TrainingDetail {
public:
    int32_t trainingId = 0;
    int32_t trainingLevel = 0;
    int32_t effectValue = 0;
    // LINK effectStatus | const `EffectStatus`* | "effectStatusType"

    void read(const VariantMap& row, const Data& data);
};

class TrainingMenu {
public:
    int32_t trainingId = 0;
    int32_t trainingLevel = 0;
    int32_t consumptionStamina = 0;
    int32_t injuryLogicType = 0;
    // LINK details | vector<const TrainingDetail*> | (derived from "trainingId")
    std::string thumbnailImagePath;
    std::string thumbnailImagePath2;
    std::string nameImagePath;
    std::string name;
    std::string specialtyThumbnailImagePath;

    void read(const VariantMap& row, const Data& data);
};

class Produce {
public:
    int32_t produceId = 0;
    std::string produceTitle;
    std::string backgroundPath3d;
    std::vector<int32_t> uniqueMobCharacterIds;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceConfig {
public:
    int32_t configType = 0;
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

class ProduceSection {
public:
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    int32_t sectionType = 0;
    std::string sectionTitle;
    std::string description;
    std::string imagePath;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Produce courses, their sections and training menus.
class ProduceTables {
public:
protected:
    std::vector<TrainingDetail> _trainingDetails;
    std::vector<TrainingMenu> _trainingMenus;
    std::vector<Produce> _produces;
    std::vector<ProduceConfig> _produceConfigs;
    std::vector<ProduceSection> _produceSections;
};

}  // namespace talvek::parameter::master
