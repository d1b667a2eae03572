#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Variant.h"
#include "lib/Names.h"
#include "lib/UnixTime.h"

// What all families of master records share: the readers of a downloaded row, searches, indexes.
//
// A record is a plain value. It lives in its table's list for as long as the tables are in force, so others refer to it
// by const pointer; null stands for an id that no row has. `read` fills it from a row; the tables that it links to are
// loaded before.
namespace talvek::parameter::master {

class Data;
class Banner;
class BasicMission;
class BasicMissionGroup;
class BattleCharacterRestrictionCondition;
class BattleCharacterSalePrice;
class BattleStatus;
class BoosterEvent;
class ChallengeQuest;
class ChallengeQuestLayerEnemy;
class ChallengeQuestLayerStatus;
class ChallengeQuestStage;
class ChallengeQuestStageConsumeEnergy;
class ChallengeQuestStageEnemyGroup;
class ChallengeQuestStageEnemyLevel;
class ChallengeQuestStageEnemyRune;
class ChallengeQuestStageEnemySkill;
class ChallengeQuestStageEnemyUnit;
class ChallengeQuestStageReward;
class ChallengeQuestStyleStatus;
class Character;
class CharacterAwaken;
class CharacterAwakenConsumeCoin;
class CharacterBonus;
class CharacterBonusCondition;
class CharacterExpression;
class CharacterGroup;
class CharacterSkillDiscount;
class CharacterStatus;
class CharacterStatusUp;
class CharacterStatusUpAdjustment;
class Comic;
class Config;
class DefaultSkill;
class EffectStatus;
class Element;
class EnemyExp;
class Event;
class EventBanner;
class ExchangeEvolutionItem;
class GuildConfig;
class GuildPolicy;
class GuildPolicyChoice;
class GuildRole;
class Item;
class LoginBonus;
class LoginBonusReward;
class MainCharacterBonusCondition;
class NgWord;
class NovelBackground;
class OtherGacha;
class PointEvent;
class PointEventPointType;
class Produce;
class ProduceBattleStatusRank;
class ProduceBattleTurn;
class ProduceCharacterEvolution;
class ProduceCharacterLevel;
class ProduceCharacterScript;
class ProduceConfig;
class ProduceConsumeEnergy;
class ProduceEnemyConfig;
class ProduceEnemyDifficultyBadge;
class ProduceEnemyLeaderCharacter;
class ProduceEnemySupportCharacter;
class ProduceExtraBattleAppearance;
class ProduceGenericComment;
class ProduceMainCharacter;
class ProduceMainScript;
class ProduceObservation;
class ProducePointConversion;
class ProducePointConversionGroup;
class ProduceRankAdvice;
class ProduceRankFirstTimeReward;
class ProduceRecommendLevel;
class ProduceScript;
class ProduceScriptConfig;
class ProduceSection;
class ProduceTataraCharacterSpartaCoefficient;
class ProduceTataraContinuousTrainingCount;
class ProduceTataraKillEnemyCountBonus;
class ProduceTataraRaritySpartaCoefficient;
class ProduceTotalRank;
class Product;
class PvpElapsedTurnEffect;
class PvpEnemy;
class PvpEnemyGroup;
class PvpEnemyGroupCondition;
class PvpEventBoxGacha;
class PvpEventBoxGachaReward;
class PvpEventRank;
class PvpEventRankingReward;
class PvpEventWinStreakBonus;
class PvpReward;
class PvpTitle;
class QuestArea;
class QuestAreaReleaseCondition;
class QuestBattleCharacterRestriction;
class QuestStage;
class QuestStageConsumeEnergy;
class QuestStageEnemy;
class QuestStageEnemyGroup;
class QuestStageEnemyRune;
class QuestStageEnemySkill;
class QuestStageFirstClearReward;
class QuestStageReward;
class QuestStageRewardGroup;
class Reward;
class Rune;
class RuneEnhanceCost;
class RuneImagePath;
class RuneMainEnhanceOption;
class RuneReleaseCost;
class RuneSetEffect;
class Skill;
class SkillCondition;
class SkillCorrection;
class SkillDiscount;
class SkillDiscountDetail;
class StatusEffect;
class StepBonus;
class StepBonusReward;
class StoryMission;
class StoryMissionGroup;
class Style;
class ThemeEvent;
class ThemeEventChangeBgm;
class ThemeEventCharacterEventBonus;
class ThemeEventReward;
class Tips;
class TrainerSkill;
class TrainingDetail;
class TrainingMenu;
class UserLevel;

// A column in the wanted type, converted if it comes as another; 0, false or empty where the row lacks it.
int32_t rowInt(const VariantMap& row, const char* column);
int64_t rowInt64(const VariantMap& row, const char* column);
double rowDouble(const VariantMap& row, const char* column);
float rowFloat(const VariantMap& row, const char* column);
bool rowBool(const VariantMap& row, const char* column);
std::string rowText(const VariantMap& row, const char* column);
// Texts with commas between.
std::vector<int32_t> rowIntList(const VariantMap& row, const char* column);
std::vector<std::string> rowTextList(const VariantMap& row, const char* column);
// Appends the pair in the column; nothing for an empty text or fewer than two numbers.
void rowIntPairList(const VariantMap& row, const char* column, std::vector<std::pair<int32_t, int32_t>>& pairs);
template <class Enum>
Enum rowEnum(const VariantMap& row, const char* column) {
    return static_cast<Enum>(rowInt(row, column));
}

// The first record that passes the test, or null.
template <class Record, class Test>
const Record* findFirst(const std::vector<Record>& records, Test test) {
    const auto found = std::find_if(records.begin(), records.end(), test);
    return found != records.end() ? &*found : nullptr;
}

// All records that pass the test, in the order of the table.
template <class Record, class Test>
std::vector<const Record*> findAll(const std::vector<Record>& records, Test test) {
    std::vector<const Record*> found;
    for (const Record& record : records)
        if (test(record)) found.push_back(&record);
    return found;
}

// Of the records in force now that pass the test, the one that started last; of equals the first.
template <class Record, class Test>
const Record* findNewestInForce(const std::vector<Record>& records, Test test) {
    const Record* newest = nullptr;
    for (const Record& record : records) {
        if (!test(record) || (newest && record.startDatetime <= newest->startDatetime)) continue;
        if (UnixTime::getInstance()->isValidTerm(record.startDatetime, record.endDatetime)) newest = &record;
    }
    return newest;
}

// Of the records that pass the test, the one with the highest or lowest value; of equals the first.
template <class Record, class Value, class Test>
const Record* findHighest(const std::vector<Record>& records, Value Record::*value, Test test) {
    const Record* highest = nullptr;
    for (const Record& record : records)
        if (test(record) && (!highest || record.*value > highest->*value)) highest = &record;
    return highest;
}
template <class Record, class Value, class Test>
const Record* findLowest(const std::vector<Record>& records, Value Record::*value, Test test) {
    const Record* lowest = nullptr;
    for (const Record& record : records)
        if (test(record) && (!lowest || record.*value < lowest->*value)) lowest = &record;
    return lowest;
}

// One record for each key: the first row of the table that has it.
template <class Key, class Record>
class UniqueIndex {
public:
    void build(const std::vector<Record>& records, Key Record::*key) {
        _records.clear();
        _records.reserve(records.size());
        for (const Record& record : records) _records.emplace(record.*key, &record);
    }
    const Record* find(Key key) const {
        const auto found = _records.find(key);
        return found != _records.end() ? found->second : nullptr;
    }

private:
    std::unordered_map<Key, const Record*> _records;
};

// All records of a key, the last row of the table first.
template <class Key, class Record>
class GroupIndex {
public:
    void build(const std::vector<Record>& records, Key Record::*key) {
        _groups.clear();
        for (auto record = records.rbegin(); record != records.rend(); ++record) _groups[(*record).*key].push_back(&*record);
    }
    const std::vector<const Record*>& find(Key key) const {
        static const std::vector<const Record*> none;
        const auto found = _groups.find(key);
        return found != _groups.end() ? found->second : none;
    }
    const Record* findLast(Key key) const {
        const auto& group = find(key);
        return group.empty() ? nullptr : group.front();
    }

private:
    std::unordered_map<Key, std::vector<const Record*>> _groups;
};

}  // namespace talvek::parameter::master
