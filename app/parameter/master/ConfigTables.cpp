#include "app/parameter/master/ConfigTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void Config::read(const VariantMap& row, const Data&) { configValue = rowText(row, "configValue"); }

void NgWord::read(const VariantMap& row, const Data&) { word = rowText(row, "word"); }

void Product::read(const VariantMap& row, const Data&) {
    productId = rowInt(row, "productId");
    storeProductId = rowText(row, "storeProductId");
}

void UserLevel::read(const VariantMap& row, const Data&) {
    level = rowInt(row, "level");
    totalExp = rowInt(row, "totalExp");
    maxFirstEnergy = rowInt(row, "maxFirstEnergy");
    maxFollowCount = rowInt(row, "maxFollowCount");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

void Tips::read(const VariantMap& row, const Data&) {
    tipsId = rowInt(row, "tipsId");
    title = rowText(row, "title");
    description = rowText(row, "description");
}

void NovelBackground::read(const VariantMap& row, const Data&) {
    novelBgId = rowInt(row, "novelBgId");
    novelBgName = rowText(row, "novelBgName");
    novelBgCcbiPath = rowText(row, "novelBgCcbiPath");
}

}  // namespace talvek::parameter::master
