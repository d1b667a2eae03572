#include "app/parameter/master/ThemeEventTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ThemeEvent::read(const VariantMap& row, const Data&) {
    themeEventType = rowInt(row, "themeEventType");
    headerImagePaths = rowTextList(row, "headerImagePath");
    itemImagePath = rowText(row, "itemImagePath");
    questAreaCcbiPath = rowText(row, "questAreaCcbiPath");
    novelPath = rowText(row, "novelPath");
    themeEventImagePath = rowText(row, "themeEventImagePath");
    questResultImagePath = rowText(row, "questResultImagePath");
    bgmPath = rowText(row, "bgmPath");
}

void ThemeEventCharacterEventBonus::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    awakenCount = rowInt(row, "awakenCount");
    eventBonus = rowFloat(row, "eventBonus");
}

void ThemeEventReward::read(const VariantMap& row, const Data&) {
    displayId = rowInt(row, "displayId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    conditionPoint = rowInt(row, "conditionPoint");
}

void ThemeEventChangeBgm::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    bgmPath = rowText(row, "bgmPath");
}

void BoosterEvent::read(const VariantMap& row, const Data&) {
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

}  // namespace talvek::parameter::master
