/*
 * Fills a banner or a popup from a map whose keys are the names of the members. Numbers and texts
 * are converted and copied once, in the constructor, so the records don't depend on the map
 * afterwards.
 */
#include "app/parameter/user/HomeRecords.h"

namespace talvek::parameter::user {

HomeBanner::HomeBanner(const VariantMap& map)
    : bannerId(map.at("bannerId").asInt()),
      displayId(map.at("displayId").asInt()),
      startDatetime(map.at("startDatetime").asInt()) {}

HomePopup::HomePopup(const VariantMap& map)
    : homePopupId(map.at("homePopupId").asInt()),
      displayId(map.at("displayId").asInt()),
      popupType(map.at("popupType").asInt()),
      title(map.at("title").asString()),
      contentsPath(map.at("contentsPath").asString()),
      transitionType(map.at("transitionType").asInt()),
      transitionValue(map.at("transitionValue").asString()),
      buttonString(map.at("buttonString").asString()) {}

}  // namespace talvek::parameter::user
