#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class CharacterStatus {
public:
    int32_t characterId = 0;
    // LINK battleStatus | pointer to const `BattleStatus` | "battleStatusType"
    int32_t minValue = 0;
    int32_t middleValue = 0;
    int32_t middleLevel = 0;
    int32_t maxValue = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterStatusUp {
public:
    // LINK battleStatus | pointer to const `BattleStatus` | "battleStatusType"
    int32_t battleStatusRank = 0;
    float upValue = 0;
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterStatusUpAdjustment {
public:
    int32_t growthId = 0;
    float hpValue = 0;
    float attackValue = 0;
    float defenseValue = 0;
    float speedValue = 0;
    float criticalHitRateValue = 0;
    float criticalDamageValue = 0;
    float effectHitRateValue = 0;
    float effectResistanceValue = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterGroup {
public:
    int32_t characterGroupId = 0;
    std::string kana;
    std::string nickname;
    // LINK roleType | enum `CharacterGroup::RoleType` | "roleType"
    bool manFlag = false;
    bool mobCharacterFlag = false;
    std::string comicThumbnailImagePath;
    std::vector<int32_t> comicIds;
    std::string voiceActor;

    void read(const VariantMap& row, const Data& data);
};

class Character {
public:
    int32_t characterId = 0;
    int32_t rarityType = 0;
    std::string name;
    int32_t itemId = 0;
    // LINK characterGroup | pointer to const `CharacterGroup` | "characterGroupId"
    // LINK element | pointer to const `Element` | "elementType"
    // LINK style | pointer to const `Style` | "styleType"
    int32_t trainingId = 0;
    // LINK statuses | vector of pointers to const `CharacterStatus` | none
    // LINK defaultSkills | vector of pointers to const `DefaultSkill` | none
    std::string flavorText;
    std::string modelPath;
    std::string standingImagePath;
    std::string squareThumbnailImagePath;
    std::string battleThumbnailImagePath;
    std::string btnImagePath;
    std::string cutInImagePath;
    int32_t upEvaluation = 0;
    float trainingJoinRate = 0;
    // LINK amState | int32 | none
    // LINK bonusConditions | vector of pointers to const `CharacterBonusCondition` | none
    // LINK mainBonusConditions | vector of pointers to const `MainCharacterBonusCondition` | none

    void read(const VariantMap& row, const Data& data);
};

class CharacterExpression {
public:
    int32_t characterGroupId = 0;
    int32_t characterExpressionType = 0;
    std::string poseImagePath;
    std::string faceImagePath;

    void read(const VariantMap& row, const Data& data);
};

class BattleCharacterSalePrice {
public:
    int32_t rank = 0;
    int32_t price = 0;

    void read(const VariantMap& row, const Data& data);
};

class EnemyExp {
public:
    int32_t rank = 0;
    int32_t exp = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterAwaken {
public:
    int32_t itemId = 0;
    // LINK awakenItemEffectType | enum `AwakenItemEffectType` | "awakenItemEffectType"
    int32_t awakenLimitCharacterId = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterAwakenConsumeCoin {
public:
    int32_t awakenCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

// Characters with their statuses, expressions and awakenings.
class CharacterTables {
public:
protected:
    void attachDefaultSkills();

    std::vector<CharacterStatus> _characterStatuses;
    std::vector<CharacterStatusUp> _characterStatusUps;
    std::vector<CharacterStatusUpAdjustment> _characterStatusUpAdjustments;
    std::vector<CharacterGroup> _characterGroups;
    std::vector<Character> _characters;
    std::vector<CharacterExpression> _characterExpressions;
    std::vector<BattleCharacterSalePrice> _battleCharacterSalePrices;
    std::vector<EnemyExp> _enemyExps;
    std::vector<CharacterAwaken> _characterAwakens;
    std::vector<CharacterAwakenConsumeCoin> _characterAwakenConsumeCoins;
    GroupIndex<int32_t, CharacterStatus> _characterStatusIndex;
    UniqueIndex<int32_t, Character> _characterIndex;
    GroupIndex<int32_t, CharacterExpression> _characterExpressionIndex;
};

}  // namespace talvek::parameter::master
