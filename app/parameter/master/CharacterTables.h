#pragma once

#include "app/parameter/master/Records.h"
#include "app/parameter/master/SkillTables.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::master {

// How a battle status grows: from the lowest value through the middle one, which stands at its level, to the highest.
class CharacterStatus {
public:
    int32_t characterId = 0;
    const BattleStatus* battleStatus = nullptr;
    int32_t minValue = 0;
    int32_t middleValue = 0;
    int32_t middleLevel = 0;
    int32_t maxValue = 0;

    void read(const VariantMap& row, const Data& data);
};

// What a rank of a battle status is worth: its rise, and the training that it stands for.
class CharacterStatusUp {
public:
    const BattleStatus* battleStatus = nullptr;
    int32_t battleStatusRank = 0;
    float upValue = 0;
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;

    void read(const VariantMap& row, const Data& data);
};

// How much of each rise a growth type takes.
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

// A persona; its characters are the forms that it comes in. The id is the group's type * 1000 + its number.
class CharacterGroup {
public:
    // Others come from the tables too.
    enum class RoleType : int32_t { PLAYABLE = 1, MASTER, JUDGE };

    int32_t characterGroupId = 0;
    std::string kana;
    std::string nickname;
    RoleType roleType{};
    bool manFlag = false;
    // One of the crowd.
    bool mobCharacterFlag = false;
    std::string comicThumbnailImagePath;
    // Empty for a group without a thumbnail.
    std::vector<int32_t> comicIds;
    std::string voiceActor;

    void read(const VariantMap& row, const Data& data);
    // How the names of a type's assets begin.
    static const char* getTypeStr(int32_t type);
};

// The id is the type * 100000 + the group's number * 100 + the variant.
class Character {
public:
    int32_t characterId = 0;
    // 1 to 6.
    int32_t rarityType = 0;
    std::string name;
    int32_t itemId = 0;
    const CharacterGroup* characterGroup = nullptr;
    const Element* element = nullptr;
    const Style* style = nullptr;
    int32_t trainingId = 0;
    std::vector<const CharacterStatus*> statuses;
    std::vector<const DefaultSkill*> defaultSkills;
    std::string flavorText;
    std::string modelPath;
    std::string standingImagePath;
    std::string squareThumbnailImagePath;
    std::string battleThumbnailImagePath;
    std::string btnImagePath;
    std::string cutInImagePath;
    int32_t upEvaluation = 0;
    float trainingJoinRate = 0;
    std::vector<const CharacterBonusCondition*> bonusConditions;
    std::vector<const MainCharacterBonusCondition*> mainBonusConditions;

    void read(const VariantMap& row, const Data& data);

    // Null for a character without one.
    const Skill* findLeaderSkill() const;
    // One who teaches others in a run.
    bool isMaster() const { return characterGroup && characterGroup->roleType == CharacterGroup::RoleType::MASTER; }
    // Whether more of its scripts as a partner play in the first part of a run than in the second.
    bool isAM() const;
    // The bonuses gained from one level to another, both included: of each kind the one of the highest level.
    std::vector<const CharacterBonus*> getActiveCharacterBonusListByLevelRange(int from, int to) const;

    // 0 for a rarity outside 1 to 6.
    static int32_t getMaxLevel(int32_t rarity);
    // The rarity that a level takes.
    static int32_t needRarity(int32_t level);

private:
    // What `isAM` found: 0 not asked yet, 1 no, -1 yes.
    mutable int32_t _amState = 0;
};

// How a group looks in a story.
class CharacterExpression {
public:
    int32_t characterGroupId = 0;
    int32_t characterExpressionType = 0;
    std::string poseImagePath;
    std::string faceImagePath;

    void read(const VariantMap& row, const Data& data);
};

// What selling a battle character of a rank pays.
class BattleCharacterSalePrice {
public:
    int32_t rank = 0;
    int32_t price = 0;

    void read(const VariantMap& row, const Data& data);
};

// What beating an enemy of a rank gives.
class EnemyExp {
public:
    int32_t rank = 0;
    int32_t exp = 0;

    void read(const VariantMap& row, const Data& data);
};

enum class AwakenItemEffectType : int32_t { AWAKENING = 1, FRAGMENT };

// An item that awakens characters.
class CharacterAwaken {
public:
    int32_t itemId = 0;
    AwakenItemEffectType awakenItemEffectType{};
    // 0 for no particular character.
    int32_t awakenLimitCharacterId = 0;

    void read(const VariantMap& row, const Data& data);
    // Fragments for one awakening: the same for all.
    static int32_t getRequiredFragmentNum(int32_t rarity, int32_t awakenCount);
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
    const std::vector<Character>& getCharacters() const { return _characters; }
    const Character* findCharacterById(int32_t characterId) const { return _characterIndex.find(characterId); }
    // For ids that are known to exist.
    const Character* getCharacterParamAtId(int32_t characterId) const { return findCharacterById(characterId); }
    const Character* findCharacterByItemId(int32_t itemId) const;
    std::vector<const Character*> getCharacterListAtCharacterGroupId(int32_t characterGroupId) const;

    const CharacterGroup* findCharacterGroupById(int32_t characterGroupId) const;
    std::vector<const CharacterGroup*> findCharacterGroupByMobFlag(bool mobCharacterFlag) const;
    const CharacterGroup* findCharacterGroupByComicId(int32_t comicId) const;

    // The last row of the table first.
    std::vector<const CharacterStatus*> findCharacterStatusPtrListById(int32_t characterId) const {
        return _characterStatusIndex.find(characterId);
    }
    std::vector<const CharacterStatusUp*> findCharacterStatusUpPtrListByBattleStatusType(BattleStatusType type) const;
    const CharacterStatusUpAdjustment* findCharacterStatusUpAdjustmentByGrowthId(int32_t growthId) const;

    // The last row of the table first.
    std::vector<const CharacterExpression*> findCharacterExpression(int32_t characterGroupId) const {
        return _characterExpressionIndex.find(characterGroupId);
    }
    // The last row of the table that fits.
    const CharacterExpression* findCharacterExpression(int32_t characterGroupId, int32_t expressionType) const;

    const CharacterAwaken* findCharacterAwaken(int32_t itemId) const;
    const CharacterAwaken* findCharacterAwaken(AwakenItemEffectType type, int32_t characterId) const;
    const CharacterAwakenConsumeCoin* findCharacterAwakenConsumeCoin(int32_t awakenCount) const;
    const BattleCharacterSalePrice* findBattleCharacterSalePrice(int32_t rank) const;
    const EnemyExp* findEnemyExp(int32_t rank) const;

protected:
    // Gives each character its default skills, in the order of their table.
    void attachDefaultSkills(const std::vector<DefaultSkill>& skills);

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
