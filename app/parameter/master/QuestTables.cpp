#include "app/parameter/master/QuestTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void QuestArea::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    areaName = rowText(row, "areaName");
    bgPath = rowText(row, "bgPath");
    imagePath = rowText(row, "imagePath");
    areaMapBgPath = rowText(row, "areaMapBgPath");
    areaIconPath = rowText(row, "areaIconPath");
    lockImagePath = rowText(row, "lockImagePath");
    releaseAnimationCcbiPath = rowText(row, "releaseAnimationCcbiPath");
    eventId = rowInt(row, "eventId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    dailyClearableCount = rowInt(row, "dailyClearableCount");
}

void QuestStage::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    waveIndices = rowText(row, "waveIndices");
    bgNo = rowInt(row, "bgNo");
    slotCount = rowInt(row, "slotCount");
    questEnergy = rowInt(row, "questEnergy");
    bossElementType = rowInt(row, "bossElementType");
    beforeNovelTitle = rowText(row, "beforeNovelTitle");
    afterNovelTitle = rowText(row, "afterNovelTitle");
    battleBgmPath = rowText(row, "battleBgmPath");
    bossBattleBgmPath = rowText(row, "bossBattleBgmPath");
    postCcbiPath = rowText(row, "postCcbiPath");
    continueFlag = rowBool(row, "continueFlag");
    stageName = rowText(row, "stageName");
    clearableCount = rowInt(row, "clearableCount");
}

void QuestAreaReleaseCondition::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    releaseConditionType = rowInt(row, "releaseConditionType");
    conditionValues = rowIntList(row, "conditionValues");
}

}  // namespace talvek::parameter::master
