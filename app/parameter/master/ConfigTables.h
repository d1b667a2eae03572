#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// A numbered setting. Its value is a text: a number, numbers with commas between, or a message.
class Config {
public:
    // "Area" settings name the quest area that has to be cleared first.
    enum class Type : int32_t {
        JUDGE_EVALUATION = 101,
        MASTER_EVALUATION = 102,
        TEAMMATE_EVALUATION = 103,
        MAX_SECOND_ENERGY = 105,
        PRODUCE_ENERGY = 106,
        // Seconds for one point.
        FIRST_ENERGY_INTERVAL = 107,
        SECOND_ENERGY_INTERVAL = 108,
        PVP_AREA = 109,
        UNFOLLOWS_PER_DAY = 110,
        MAX_BATTLE_CHARACTERS = 111,
        // The arena's weekly pause, in UTC; Sunday is 0.
        PVP_PAUSE_START_HOUR = 112,
        PVP_PAUSE_WEEKDAY = 113,
        PVP_PAUSE_HOURS = 114,
        RUNE_AREA = 115,
        MAX_RUNES = 116,
        CHAT = 117,
        RUNE_SALE_VALUES = 118,
        RUNE_SALE_COEFFICIENT = 119,
        RUNE_SALE_COEFFICIENTS = 120,
        REVIEW_AREAS = 125,
        // One for each battle status.
        MAX_PRODUCE_BATTLE_STATUSES = 128,
        // 0 or less: not offered yet.
        CHALLENGE_QUEST_AREA = 131,
        TRAINING_BONUS_LIMITS = 132,
        SPECIAL_TRAINING_BONUS_LIMITS = 133,
        PRODUCE_START_WARNING = 134,
        BOOST_QUEST_AREA = 135,
        HELP_PRODUCE_ITEM = 141,
        HELP_BATTLE_ITEM = 142,
        MAX_HELP_PRODUCE_COUNT = 151,
        MAX_HELP_BATTLE_COUNT = 152,
        GIFTS_RECEIVED_AT_ONCE = 157,
        CHAMPIONSHIP_HOW_TO_USE = 159,
        CHAMPIONSHIP_BATTLE = 160
    };

    Type configType{};
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

class UserLevel {
public:
    int32_t level = 0;
    // Experience at which the level is reached.
    int32_t totalExp = 0;
    int32_t maxFirstEnergy = 0;
    int32_t maxFollowCount = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// A word that names and messages must not contain.
class NgWord {
public:
    std::string word;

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

// What the app store sells for money.
class Product {
public:
    int32_t productId = 0;
    std::string storeProductId;

    void read(const VariantMap& row, const Data& data);
};

// A setting of the game's tables as a number.
int configInt(Config::Type type, int whenAbsent = 0);

// Configuration, levels, word lists, tips and store products.
class ConfigTables {
public:
    const Config* findConfig(Config::Type type) const;
    // The value as a text; null when there is no such setting.
    VariantValue getConfigValue(Config::Type type) const;
    const UserLevel* findUserLevelByLevel(int32_t level) const;
    const UserLevel* findUserParameterByLevel(int32_t level) const { return findUserLevelByLevel(level); }
    // Whether a forbidden word stands anywhere in the text.
    bool isNgWord(const std::string& text) const;
    const std::vector<NgWord>& getNgWords() const { return _ngWords; }
    const NovelBackground* findNovelBackBackground(int32_t novelBgId) const;
    const std::vector<NovelBackground>& getNovelBackgrounds() const { return _novelBackgrounds; }
    const Product* findProductById(int32_t productId) const;

protected:
    std::vector<Config> _configs;
    std::vector<NgWord> _ngWords;
    std::vector<Product> _products;
    std::vector<UserLevel> _userLevels;
    std::vector<Tips> _tips;
    std::vector<NovelBackground> _novelBackgrounds;
};

}  // namespace talvek::parameter::master
