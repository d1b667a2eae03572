#include "app/parameter/master/ProduceTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void TrainingDetail::read(const VariantMap& row, const Data&) {
    trainingId = rowInt(row, "trainingId");
    trainingLevel = rowInt(row, "trainingLevel");
    effectValue = rowInt(row, "effectValue");
}

void TrainingMenu::read(const VariantMap& row, const Data&) {
    trainingId = rowInt(row, "trainingId");
    trainingLevel = rowInt(row, "trainingLevel");
    consumptionStamina = rowInt(row, "consumptionStamina");
    injuryLogicType = rowInt(row, "injuryLogicType");
    thumbnailImagePath = rowText(row, "thumbnailImagePath");
    thumbnailImagePath2 = rowText(row, "thumbnailImagePath2");
    nameImagePath = rowText(row, "nameImagePath");
    name = rowText(row, "name");
    specialtyThumbnailImagePath = rowText(row, "specialtyThumbnailImagePath");
}

void Produce::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    produceTitle = rowText(row, "produceTitle");
    backgroundPath3d = rowText(row, "backgroudPath3d");
    uniqueMobCharacterIds = rowIntList(row, "uniqueMobCharacterIds");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void ProduceConfig::read(const VariantMap& row, const Data&) {
    configType = rowInt(row, "configType");
    configValue = rowText(row, "configValue");
}

void ProduceSection::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    sectionType = rowInt(row, "sectionType");
    sectionTitle = rowText(row, "sectionTitle");
    description = rowText(row, "description");
    imagePath = rowText(row, "imagePath");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

}  // namespace talvek::parameter::master
