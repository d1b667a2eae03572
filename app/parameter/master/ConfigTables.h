#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class Config {
public:
    // LINK configType | `Config::Type` (int32) | "configType"
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

class NgWord {
public:
    std::string word;

    void read(const VariantMap& row, const Data& data);
};

class Product {
public:
    int32_t productId = 0;
    std::string storeProductId;

    void read(const VariantMap& row, const Data& data);
};

class UserLevel {
public:
    int32_t level = 0;
    int32_t totalExp = 0;
    int32_t maxFirstEnergy = 0;
    int32_t maxFollowCount = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class Tips {
public:
    int32_t tipsId = 0;
    std::string title;
    std::string description;

    void read(const VariantMap& row, const Data& data);
};

class NovelBackground {
public:
    int32_t novelBgId = 0;
    std::string novelBgName;
    std::string novelBgCcbiPath;

    void read(const VariantMap& row, const Data& data);
};

// Configuration, levels, word lists, tips and store products.
class ConfigTables {
public:
protected:
    std::vector<Config> _configs;
    std::vector<NgWord> _ngWords;
    std::vector<Product> _products;
    std::vector<UserLevel> _userLevels;
    std::vector<Tips> _tips;
    std::vector<NovelBackground> _novelBackgrounds;
};

}  // namespace talvek::parameter::master
