/*
 * Holds the master data for produce battles: turns, enemy leaders and their supporters, enemy
 * strength, badges, status ranks and extra battles. Most of it hangs on a shared key of produce,
 * battle type and route, to which leaders and enemy configs add a difficulty. A caller can thus go
 * from a battle to its possible leaders, and from a chosen leader to its supporters and to the
 * config for its difficulty. The tables only select and order rows; no random draw is made here.
 */
#include "app/parameter/master/ProduceBattleTables.h"

#include "app/parameter/master/Data.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {
// Compares the part of the key that leaders, enemy configs and badges have in common. It is a
// template because these records share no base class; a type used with it needs the fields
// `produceId`, `battleType` and `routeId` under exactly these names.
template <class Record>
bool isOfBattle(const Record& record, int32_t produceId, ProduceBattleType battleType, int32_t routeId) {
    return record.produceId == produceId && record.battleType == battleType && record.routeId == routeId;
}
}  // namespace

void ProduceBattleTurn::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    battleType = rowEnum<ProduceBattleType>(row, "battleType");
    turn = rowInt(row, "turn");
    beforeBattleScriptId = rowInt(row, "beforeBattleScriptId");
    winningBattleScriptId = rowInt(row, "winningBattleScriptId");
    losingBattleScriptId = rowInt(row, "losingBattleScriptId");
    importantBattleFlag = rowBool(row, "importantBattleFlag");
    bgm = rowText(row, "bgm");
    homeBattleTitleFilePath = rowText(row, "homeBattleTitleFilePath");
    battleStartFilePath = rowText(row, "battleStartFilePath");
    backgroundFilePath = rowText(row, "backgroundFilePath");
}

void ProduceEnemyLeaderCharacter::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    battleType = rowEnum<ProduceBattleType>(row, "battleType");
    enemyDifficultyType = rowEnum<DifficultyType>(row, "enemyDifficultyType");
    leaderCharacterId = rowInt(row, "leaderCharacterId");
    npcCount = rowInt(row, "npcCount");
    rate = rowFloat(row, "rate");
    bossFlag = rowBool(row, "bossFlag");
}

void ProduceEnemySupportCharacter::read(const VariantMap& row, const Data&) {
    leaderCharacterId = rowInt(row, "leaderCharacterId");
    // The four columns are gathered into one list, and a 0 counts as an empty slot. Columns 101,
    // 0, 103, 0 give 101, 103, so a position in the list doesn't tell the column it came from. Ids
    // are appended without clearing the list, so a record should be read only once or the ids pile
    // up.
    for (const char* column : {"supportCharacterId1", "supportCharacterId2", "supportCharacterId3", "supportCharacterId4"})
        if (const int32_t characterId = rowInt(row, column)) supportCharacterIds.push_back(characterId);
}

void ProduceEnemyConfig::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    battleType = rowEnum<ProduceBattleType>(row, "battleType");
    enemyDifficultyType = rowEnum<DifficultyType>(row, "enemyDifficultyType");
    totalEnemyCount = rowInt(row, "totalEnemyCount");
    enemyLevel = rowInt(row, "enemyLevel");
    enemySkillLevel = rowInt(row, "enemySkillLevel");
    baseExperiencePoint = rowInt(row, "baseExperiencePoint");
    minExperiencePoint = rowInt(row, "minExperiencePoint");
    baseScoutEvaluation = rowInt(row, "baseScoutEvaluation");
    minScoutEvaluation = rowInt(row, "minScoutEvaluation");
    experienceFontPath = rowText(row, "experienceFontPath");
}

void ProduceEnemyDifficultyBadge::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    battleType = rowEnum<ProduceBattleType>(row, "battleType");
    difficulty1BadgeImagePath = rowText(row, "difficulty1BadgeImagePath");
    difficulty2BadgeImagePath = rowText(row, "difficulty2BadgeImagePath");
    difficulty3BadgeImagePath = rowText(row, "difficulty3BadgeImagePath");
    descriptionImagePath = rowText(row, "descriptionImagePath");
}

void ProduceBattleStatusRank::read(const VariantMap& row, const Data&) {
    battleStatusType = rowEnum<BattleStatusType>(row, "battleStatusType");
    battleStatusRank = rowInt(row, "battleStatusRank");
    rankInitialId = rowEnum<Rank>(row, "rankInitialId");
    minValue = rowFloat(row, "minValue");
    assessmentPoint = rowInt(row, "assessmentPoint");
}

void ProduceExtraBattleAppearance::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    internalId = rowInt(row, "internalId");
    priority = rowInt(row, "priority");
    appearanceTargetType = rowInt(row, "appearanceTargetType");
    appearanceTargetCondition = rowInt(row, "appearanceTargetCondition");
    applyCount = rowInt(row, "applyCount");
    applyAppearanceRate = rowInt(row, "applyAppearanceRate");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

// Both ends are inclusive, and an end of 0 means that the appearance never expires. With a start
// of 100 and an end of 0 it holds from 100 on; with an end of 200 it holds through 200.
bool ProduceExtraBattleAppearance::isValidTime() const {
    // Read once, so that both limits are compared with the same moment.
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    return startDatetime <= now && (endDatetime == 0 || now <= endDatetime);
}

// Matches every battle type of the route, which is why the shared key test isn't used. The rows
// aren't sorted by `turn` here, so a caller that relies on that order has to ensure it.
std::vector<const ProduceBattleTurn*> ProduceBattleTables::getProduceBattleTurnList(int32_t produceId, int32_t routeId) const {
    return findAll(_produceBattleTurns,
                   [=](const ProduceBattleTurn& turn) { return turn.produceId == produceId && turn.routeId == routeId; });
}

const ProduceEnemyLeaderCharacter* ProduceBattleTables::findProduceEnemyLeaderCharacterByKey(int32_t produceId,
                                                                                             ProduceBattleType battleType,
                                                                                             int32_t routeId,
                                                                                             DifficultyType difficulty,
                                                                                             int32_t leaderCharacterId) const {
    // The leader alone isn't enough as a key: the same character can have a row for each battle
    // and difficulty, with its own `rate`, `npcCount` and `bossFlag`.
    return findFirst(_produceEnemyLeaderCharacters, [=](const ProduceEnemyLeaderCharacter& leader) {
        return isOfBattle(leader, produceId, battleType, routeId) && leader.enemyDifficultyType == difficulty &&
               leader.leaderCharacterId == leaderCharacterId;
    });
}

// Returns all candidates for one battle and difficulty. `rate` isn't looked at, so rows with a
// rate of 0 are included and the weighting is left to the caller.
std::vector<const ProduceEnemyLeaderCharacter*> ProduceBattleTables::findProduceEnemyLeaderCharacterListForLottery(
    int32_t produceId, ProduceBattleType battleType, int32_t routeId, DifficultyType difficulty) const {
    return findAll(_produceEnemyLeaderCharacters, [=](const ProduceEnemyLeaderCharacter& leader) {
        return isOfBattle(leader, produceId, battleType, routeId) && leader.enemyDifficultyType == difficulty;
    });
}

// Supporters depend only on the leader character, not on the battle or difficulty. Each row found
// is one set of up to four supporters, and a leader may have several such rows.
std::vector<const ProduceEnemySupportCharacter*> ProduceBattleTables::findProduceEnemySupportCharacterPtrListByKey(
    int32_t leaderCharacterId) const {
    return findAll(_produceEnemySupportCharacters,
                   [=](const ProduceEnemySupportCharacter& support) { return support.leaderCharacterId == leaderCharacterId; });
}

const ProduceEnemyConfig* ProduceBattleTables::findProduceEnemyConfigByKey(int32_t produceId, ProduceBattleType battleType,
                                                                           int32_t routeId, DifficultyType difficulty) const {
    // The difficulty is part of the key, so each difficulty of a battle can have its own enemy
    // count, levels and points.
    return findFirst(_produceEnemyConfigs, [=](const ProduceEnemyConfig& config) {
        return isOfBattle(config, produceId, battleType, routeId) && config.enemyDifficultyType == difficulty;
    });
}

const ProduceEnemyConfig* ProduceBattleTables::findProduceEnemyConfigByProduceEnemyLeaderCharacter(
    const ProduceEnemyLeaderCharacter* leader) const {
    // The leader must not be null, as its fields are read unchecked. Leaders that agree in these
    // four fields get the same config, whichever character they are.
    return findProduceEnemyConfigByKey(leader->produceId, leader->battleType, leader->routeId, leader->enemyDifficultyType);
}

// No difficulty is asked for because a single row carries the badge pictures of all three.
const ProduceEnemyDifficultyBadge* ProduceBattleTables::findProduceEnemyDifficultyBadge(int32_t produceId,
                                                                                        ProduceBattleType battleType,
                                                                                        int32_t routeId) const {
    return findFirst(_produceEnemyDifficultyBadges,
                     [=](const ProduceEnemyDifficultyBadge& badge) { return isOfBattle(badge, produceId, battleType, routeId); });
}

// Finds a rank by its number. The overload below takes a measured value instead, and the
// argument's type alone picks between them: 3 means rank 3, 3.0f means a value of 3. A `double`
// would be ambiguous and has to be converted first.
const ProduceBattleStatusRank* ProduceBattleTables::findProduceBattleStatusRank(BattleStatusType type, int32_t rank) const {
    return findFirst(_produceBattleStatusRanks, [=](const ProduceBattleStatusRank& row) {
        return row.battleStatusType == type && row.battleStatusRank == rank;
    });
}

// Of the ranks whose threshold the value reaches, takes the one with the highest threshold, so the
// order of the rows doesn't matter. With thresholds 0, 100 and 250, a value of 180 qualifies for 0
// and 100 and gets the rank at 100, while exactly 250 already gets the last one. A value under the
// lowest threshold matches no row.
const ProduceBattleStatusRank* ProduceBattleTables::findProduceBattleStatusRank(BattleStatusType type, float value) const {
    return findHighest(_produceBattleStatusRanks, &ProduceBattleStatusRank::minValue,
                       [=](const ProduceBattleStatusRank& row) { return row.battleStatusType == type && row.minValue <= value; });
}

std::vector<const ProduceExtraBattleAppearance*> ProduceBattleTables::getEnableProduceExtraBattleAppearanceList(
    int32_t produceId) const {
    auto appearances = findAll(_produceExtraBattleAppearances, [=](const ProduceExtraBattleAppearance& appearance) {
        // The time is checked at each call, so a list that is kept for long can contain
        // appearances that have since expired.
        return appearance.produceId == produceId && appearance.isValidTime();
    });
    // Highest priority first; equal priorities keep the order in which they were collected. Rows
    // A, B and C with priorities 1, 5 and 5 come out as B, C, A.
    std::stable_sort(appearances.begin(), appearances.end(),
                     [](const auto* first, const auto* second) { return first->priority > second->priority; });
    return appearances;
}

}  // namespace talvek::parameter::master
