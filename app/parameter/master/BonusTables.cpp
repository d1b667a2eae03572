#include "app/parameter/master/BonusTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void LoginBonus::read(const VariantMap& row, const Data&) {
    loginBonusId = rowInt(row, "loginBonusId");
    displayId = rowInt(row, "displayId");
    title = rowText(row, "title");
    titleImagePath = rowText(row, "titleImagePath");
    description = rowText(row, "description");
    conditionValue = rowText(row, "conditionValue");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void LoginBonusReward::read(const VariantMap& row, const Data&) {
    loginBonusId = rowInt(row, "loginBonusId");
    displayId = rowInt(row, "displayId");
    characterId = rowInt(row, "characterId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    imagePath = rowText(row, "imagePath");
    loginBonusFrameType = rowInt(row, "loginBonusFrameType");
}

void Banner::read(const VariantMap& row, const Data&) {
    bannerId = rowInt(row, "bannerId");
    bannerType = rowInt(row, "bannerType");
    bannerDisplayType = rowInt(row, "bannerDisplayType");
    bannerImagePath = rowText(row, "bannerImagePath");
    detailPath = rowText(row, "detailPath");
}

void EventBanner::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    bannerId = rowInt(row, "bannerId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void Comic::read(const VariantMap& row, const Data&) {
    comicId = rowInt(row, "comicId");
    comicType = rowInt(row, "comicType");
    title = rowText(row, "title");
    titleImagePath = rowText(row, "titleImagePath");
    bgmPath = rowText(row, "bgmPath");
    storyNo = rowInt(row, "storyNo");
    pageCount = rowInt(row, "pageCount");
    url = rowText(row, "url");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void StepBonus::read(const VariantMap& row, const Data&) {
    stepBonusId = rowInt(row, "stepBonusId");
    stepBonusType = rowInt(row, "stepBonusType");
    title = rowText(row, "title");
}

void StepBonusReward::read(const VariantMap& row, const Data&) {
    stepBonusId = rowInt(row, "stepBonusId");
    displayId = rowInt(row, "displayId");
    conditionValue = rowInt64(row, "conditionValue");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    description = rowText(row, "description");
}

}  // namespace talvek::parameter::master
