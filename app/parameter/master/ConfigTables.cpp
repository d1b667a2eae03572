/*
 * Reads the game's settings, user levels, forbidden words, backgrounds and store products, and
 * finds them by scanning their tables. Settings stay texts until someone asks for a number:
 * `configInt` takes the value from the shared rules through `getConfigValue` and converts it
 * there. A null value means that the setting has no row, which is how a missing setting is told
 * from one that is 0.
 */
#include "app/parameter/master/ConfigTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void Config::read(const VariantMap& row, const Data&) {
    configType = rowEnum<Type>(row, "configType");
    configValue = rowText(row, "configValue");
}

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

const Config* ConfigTables::findConfig(Config::Type type) const {
    return findFirst(_configs, [=](const Config& config) { return config.configType == type; });
}

int configInt(Config::Type type, int whenAbsent) {
    const VariantValue value = rules().getConfigValue(type);
    // The default stands in only for a missing row. A setting of "0" gives 0 even if `whenAbsent`
    // is 5.
    return value.isNull() ? whenAbsent : value.asInt();
}

VariantValue ConfigTables::getConfigValue(Config::Type type) const {
    const Config* config = findConfig(type);
    return config ? VariantValue(config->configValue) : VariantValue();
}

// Needs a row for exactly this level, so asking for the one after the highest gives null.
const UserLevel* ConfigTables::findUserLevelByLevel(int32_t level) const {
    return findFirst(_userLevels, [=](const UserLevel& row) { return row.level == level; });
}

// Matches parts of words too, and exactly as written: the word "cat" forbids "concatenate" but not
// "Cat". The row found is only tested for null.
bool ConfigTables::isNgWord(const std::string& text) const {
    // A row without a word would forbid every text.
    return findFirst(_ngWords, [&](const NgWord& row) { return !row.word.empty() && text.find(row.word) != std::string::npos; });
}

const NovelBackground* ConfigTables::findNovelBackBackground(int32_t novelBgId) const {
    return findFirst(_novelBackgrounds, [=](const NovelBackground& row) { return row.novelBgId == novelBgId; });
}

const Product* ConfigTables::findProductById(int32_t productId) const {
    return findFirst(_products, [=](const Product& product) { return product.productId == productId; });
}

}  // namespace talvek::parameter::master
