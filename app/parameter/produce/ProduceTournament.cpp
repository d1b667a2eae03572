/*
 * Takes the matches of a run from schedule to reward. The constructor reads the schedule once, and
 * checkMatch picks the match that is due, from the calendar first and else from the rainbow. The
 * lottery lines up every leader allowed, keeps the parties with the fewest mobs and draws one by
 * rate. After the fight recordBattle needs that current match to book the outcome, from which
 * getMatchExp and getScoutPoint work out the reward. Mobs and leaders come from one generator, so
 * the number and order of draws decide who comes next.
 */
#include "app/parameter/produce/ProduceTournament.h"

#include <algorithm>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterId.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter::user {

using master::ProduceBattleType;

namespace {

// Every third place on the rainbow's bridge is one of the first three rounds.
constexpr int32_t BRIDGE_TURNS_PER_MATCH = 3;
// Makes whole numbers of the rates, so that a draw by remainder can hit them: 0.25 becomes 250.
constexpr float RATE_SCALE = 1000;
// Tenths of the reward that each fallen fighter costs.
constexpr float LOSS_PER_FALLEN = 1.5f;
constexpr float DEFEAT_EXP_SHARE = 0.45f, DEFEAT_SCOUT_PENALTY = 0.4f;

const master::ProduceEnemyConfig* configOf(const master::ProduceEnemyLeaderCharacter* leader) {
    return leader ? rules().findProduceEnemyConfigByProduceEnemyLeaderCharacter(leader) : nullptr;
}

// So is a character that the tables don't know.
bool isExcluded(int32_t characterId, const std::vector<int32_t>& groupIds) {
    const master::Character* const character = rules().findCharacterById(characterId);
    if (!character || !character->characterGroup) return true;
    return std::count(groupIds.begin(), groupIds.end(), character->characterGroup->characterGroupId) > 0;
}

// One mob may come twice, as nothing is taken out of the pool. Each place costs one draw from the
// enemies' generator.
void appendMobs(std::vector<int32_t>& party, int32_t count) {
    if (count <= 0) return;
    std::vector<int32_t> pool;
    for (const int32_t groupId : parameter::ProduceCharacter::MOB_GROUP_IDS)
        for (const master::Character* mob : rules().getCharacterListAtCharacterGroupId(groupId)) pool.push_back(mob->characterId);
    if (!ASSERTED(!pool.empty())) return;
    for (int32_t i = 0; i < count; ++i) party.push_back(pool[ProduceTournament::enemyGenerator()() % pool.size()]);
}

// The leader, those of the supporters who may come, and mobs for the rest; with the number of mobs.
std::pair<std::vector<int32_t>, int32_t> lineUp(const master::ProduceEnemyLeaderCharacter& leader, int32_t size,
                                                const std::vector<int32_t>& supporterIds, const std::vector<int32_t>& exclusive) {
    std::vector<int32_t> party{leader.leaderCharacterId};
    // A leader that counts as a fighter uses up one of the named places: with a size of 5, 2 mobs
    // planned and such a leader, 2 supporters may come. Any other leader still stands in the
    // party, so the loop also has to watch the size.
    int32_t namedPlaces = size - leader.npcCount - (master::isFighterId(leader.leaderCharacterId) ? 1 : 0);
    for (const int32_t id : supporterIds) {
        if (namedPlaces <= 0 || int32_t(party.size()) >= size) break;
        if (isExcluded(id, exclusive)) continue;
        party.push_back(id);
        --namedPlaces;
    }
    // Places that excluded or lacking supporters leave open go to mobs too, so this can be more
    // than npcCount.
    const int32_t mobCount = std::max(0, size - int32_t(party.size()));
    appendMobs(party, mobCount);
    return {std::move(party), mobCount};
}

// Keeps those of the parties offered that need the fewest mobs.
template <class Party>
struct FewestMobs {
    std::vector<Party> kept;
    int32_t mobCount = 0;

    void offer(Party party, int32_t mobs) {
        // The first party is taken whatever its count. After that a lower count throws out all
        // kept so far and an equal one joins them: counts of 2, 1, 1 and 3 leave the two with 1.
        if (!kept.empty() && mobs > mobCount) return;
        if (mobs < mobCount) kept.clear();
        mobCount = mobs;
        kept.push_back(std::move(party));
    }
};

ProduceTournament::EnemyParty drawByRate(const std::vector<ProduceTournament::EnemyParty>& parties) {
    if (parties.empty()) return {};
    int32_t total = 0;
    for (const auto& party : parties) total = int32_t(float(total) + party.first->rate * RATE_SCALE);
    // One party needs no draw, and a total of 0 would make the remainder below a division by zero,
    // so the first party is taken.
    if (parties.size() == 1 || total <= 0) return parties.front();
    // Rates of 0.5, 0.3 and 0.2 make a total of 1000. A draw of 600 is past the first party's 500
    // and under the second's 800, so the second is taken.
    const float draw = float(ProduceTournament::enemyGenerator()() % uint32_t(total));
    float sum = 0;
    for (const auto& party : parties) {
        sum += party.first->rate;
        if (draw < sum * RATE_SCALE) return party;
    }
    return {};
}

// With two fallen, (10 - 3) / 10 = 0.7 of the reward is left.
float survivalShare(const LastBattleResult& result) { return (10 - float(result.playerTeamDeadCount) * LOSS_PER_FALLEN) / 10; }

float beatenCount(const LastBattleResult& result, const master::ProduceEnemyConfig& config) {
    return float(config.totalEnemyCount - result.enemySurvivorCount);
}

}  // namespace

// Progress must name course and route before this is made. The list is not changed afterwards, so
// pointers to its matches stay good as long as the tournament lives.
ProduceTournament::ProduceTournament() {
    const ProduceProgress& progress = thisRun::progress();
    for (const auto* row : rules().getProduceBattleTurnList(progress.produceId, progress.routeId)) _matches.push_back({row});
}

// --- The schedule.

const ProduceTournament::Match* ProduceTournament::getMatchFromTurn(int32_t turn) const {
    return master::findFirst(_matches, [=](const Match& match) { return match.battleTurn->turn == turn; });
}

const ProduceTournament::Match* ProduceTournament::getMatchFromType(ProduceBattleType type) const {
    return master::findFirst(_matches, [=](const Match& match) { return match.battleTurn->battleType == type; });
}

// Asks for the last row of the schedule, whatever its type, while isFinalRoundTurn asks for the
// type FINAL.
bool ProduceTournament::isFinalMatch(const Match* match) const {
    return match && !_matches.empty() && match->battleTurn == _matches.back().battleTurn;
}

bool ProduceTournament::isFinalRoundTurn(int32_t turn) const {
    const Match* const match = getMatchFromTurn(turn);
    return match && match->battleTurn->battleType == ProduceBattleType::FINAL;
}

const ProduceTournament::Match* ProduceTournament::getMatchOnBridge() const {
    const ProduceTraining& training = thisRun::training();
    if (!training.isUnderRainbow()) return nullptr;
    const TrainingRainbow& rainbow = *training.rainbow;
    // Nothing is called while advanceTurn is not set, nor on turns that 3 doesn't divide. Turn 6
    // of the bridge asks for the match of type 2.
    if (!rainbow.advanceTurn || rainbow.turn % BRIDGE_TURNS_PER_MATCH != 0) return nullptr;
    const bool isOnBridge = rainbow.turn <= TrainingRainbow::LAST_BRIDGE_TURN;
    return getMatchFromType(ProduceBattleType(isOnBridge ? rainbow.turn / BRIDGE_TURNS_PER_MATCH : 0));
}

bool ProduceTournament::checkMatch() {
    currentMatch = getMatchFromTurn(thisRun::progress().turn);
    // Only a turn that the calendar leaves free goes to the bridge. When both have a match,
    // isBridgeMatchPutOff notices by comparing the rainbow's with the current one.
    if (!currentMatch) currentMatch = getMatchOnBridge();
    return currentMatch != nullptr;
}

bool ProduceTournament::isBridgeMatchPutOff() const {
    const Match* const called = getMatchOnBridge();
    return called && currentMatch && called != currentMatch;
}

ProduceBattleType ProduceTournament::getNextMatchBattleType() const {
    if (currentMatch) return currentMatch->battleTurn->battleType;
    // Between matches it is the type after the last one fought, so the types have to be numbered
    // in the order of the rounds. The extra battle has no successor and stays.
    return lastMatchBattleType == ProduceBattleType::EXTRA ? lastMatchBattleType
                                                           : ProduceBattleType(int(lastMatchBattleType) + 1);
}

// --- Enemies.

std::mt19937& ProduceTournament::enemyGenerator() {
    // From a copy of the game's own: a seeded game meets the same enemies, and no draw is taken from it.
    static std::mt19937 generator = [copy = randomGenerator()]() mutable { return std::mt19937(copy()); }();
    // Seeded once, on the first call, from the state that the game's generator has at that moment.
    // Later calls go on where the last draw stopped.
    return generator;
}

std::vector<int32_t> ProduceTournament::createExclusivePlayerIdList() {
    const parameter::ProduceCharacter& characters = thisRun::characters();
    std::vector<int32_t> groupIds{characters.getMainCharacterParam()->characterGroup->characterGroupId};
    for (const AcquaintanceCharacter* companion : characters.getEventCharacters())
        groupIds.push_back(companion->getCharacterGroupId());
    std::sort(groupIds.begin(), groupIds.end());
    groupIds.erase(std::unique(groupIds.begin(), groupIds.end()), groupIds.end());
    return groupIds;
}

std::pair<std::vector<int32_t>, int32_t> ProduceTournament::createEnemyBattleCharacterIdList(
    const std::vector<int32_t>* exclusive, const master::ProduceEnemyLeaderCharacter* leader) {
    const master::ProduceEnemyConfig* const config = configOf(leader);
    if (!ASSERTED(config)) return {};
    const auto rows = rules().findProduceEnemySupportCharacterPtrListByKey(leader->leaderCharacterId);
    if (rows.empty()) return lineUp(*leader, config->totalEnemyCount, {}, *exclusive);

    FewestMobs<std::vector<int32_t>> parties;
    // Every row is lined up with its mobs before the counts are compared, so rows that drop out
    // have used up draws as well.
    for (const master::ProduceEnemySupportCharacter* row : rows) {
        auto [party, mobCount] = lineUp(*leader, config->totalEnemyCount, row->supportCharacterIds, *exclusive);
        parties.offer(std::move(party), mobCount);
    }
    return {parties.kept[drawIndex(parties.kept.size())], parties.mobCount};
}

// The number of mobs comes before the rate: a leader with a rate of 0.9 who needs 2 mobs has no
// chance against one with 0.1 who needs 1. When all leaders are excluded, the result is the null
// leader with no ids.
ProduceTournament::EnemyParty ProduceTournament::lotteryEnemyBattleCharacter(int32_t produceId, ProduceBattleType type,
                                                                             int32_t routeId, DifficultyType difficulty,
                                                                             const std::vector<int32_t>* exclusive) const {
    if (!ASSERTED(getMatchFromType(type))) return {};
    FewestMobs<EnemyParty> parties;
    for (const auto* leader : rules().findProduceEnemyLeaderCharacterListForLottery(produceId, type, routeId, difficulty)) {
        if (isExcluded(leader->leaderCharacterId, *exclusive)) continue;
        auto [ids, mobCount] = createEnemyBattleCharacterIdList(exclusive, leader);
        if (!ids.empty()) parties.offer({leader, std::move(ids)}, mobCount);
    }
    return drawByRate(parties.kept);
}

bool ProduceTournament::generateEnemyBattleCharacter(const master::ProduceEnemyConfig* config, BattleCharacter* character) {
    if (!config || !character || !character->master) return false;
    // Cleared first, so that a second call doesn't double the skills.
    character->skills.clear();
    for (const master::DefaultSkill* row : character->master->defaultSkills)
        character->skills.push_back({rules().findSkill(row->skillId), config->enemySkillLevel, row->slot});
    return true;
}

// --- How strong the two sides are.

master::Rank ProduceTournament::getRankIdFromAverage(float average) {
    const auto& rows = rules().getProduceTotalRanks();
    if (!ASSERTED(!rows.empty())) return master::Rank::NONE;
    // The rows must be sorted by rising rank. With ranks 10 and 20 an average of 16 gives the
    // upper and 15, halfway, the lower. Averages outside the table get its first or last row.
    const auto above = std::find_if(rows.begin(), rows.end(), [=](const auto& row) { return float(row.rank) > average; });
    if (above == rows.begin()) return above->rankInitialId;
    const auto below = above - 1;
    const bool isNearerAbove = above != rows.end() && float(above->rank) - average < average - float(below->rank);
    return (isNearerAbove ? above : below)->rankInitialId;
}

master::Rank ProduceTournament::getUserAveragerank(parameter::ProduceCharacter* characters, const ProduceProgress*) const {
    // Changes the characters passed in: the fighter's rank is brought up to date before it is
    // read.
    characters->mainBattleCharacter.updateRank();
    int32_t sum = characters->mainBattleCharacter.rank, count = 1;
    for (const Teammate* teammate : characters->getBattleTeammates()) {
        if (!teammate->eventCharacterFlg) continue;
        sum += teammate->toBattleCharacter(characters->getLevel(teammate, getNextMatchBattleType())).rank;
        ++count;
    }
    return getRankIdFromAverage(float(sum) / float(count));
}

master::Rank ProduceTournament::getAverageRank(const EnemyParty& party) {
    const master::ProduceEnemyConfig* const config = configOf(party.first);
    if (!config || party.second.empty()) return master::Rank::NONE;
    // The enemies' skill level doesn't count here.
    int32_t sum = 0;
    for (const int32_t id : party.second) sum += BattleCharacter(rules().findCharacterById(id), config->enemyLevel).rank;
    return getRankIdFromAverage(float(sum) / float(party.second.size()));
}

// --- The result.

void ProduceTournament::recordBattle(BattleResultType type, const std::vector<int32_t>& playerCharacterIds,
                                     int32_t standingCount) {
    const bool isWon = type == BattleResultType::WIN;
    const int32_t partySize = int32_t(playerCharacterIds.size());
    // A draw is booked like a defeat. With a party of 5, a win with 3 standing gives 2 fallen and
    // no enemy left; otherwise 3 standing means 5 fallen and 3 enemies left.
    lastBattleResult = {type, isWon ? partySize - standingCount : partySize, isWon ? 0 : standingCount, playerCharacterIds};
    if (!ASSERTED(currentMatch)) return;
    // Set after a defeat too, so getNextMatchBattleType moves on to the next round once no match
    // is current.
    lastMatchBattleType = currentMatch->battleTurn->battleType;
    if (!isWon) return;

    const DifficultyType difficulty = thisRun::characters().enemyDifficultyType;
    setBeatedStrongestEnemy(difficulty);
    if (isFinalRoundTurn(thisRun::progress().turn)) finalBattleResult = int32_t(difficulty);
    TrainingRainbow* const rainbow = thisRun::training().rainbow.get();
    // The party is kept on the rainbow because makeLastBattleResult later gives it back as the
    // winner of a seeded match.
    if (rainbow && lastMatchBattleType == ProduceBattleType::THIRD_ROUND) {
        rainbow->type = int32_t(difficulty);
        rainbow->party = playerCharacterIds;
    }
}

void ProduceTournament::recordLeftBattle() {
    const parameter::ProduceCharacter& characters = thisRun::characters();
    std::vector<int32_t> ids{characters.getMainCharacterParam()->characterId};
    ids.insert(ids.end(), characters.party.begin(), characters.party.end());
    recordBattle(BattleResultType::LOSE, ids, int32_t(characters.enemyCharacterIdList.size()));
}

LastBattleResult* ProduceTournament::makeLastBattleResult() {
    // Overwrites the stored result. Without a rainbow the pointer leads to the last battle as it
    // was booked.
    if (const auto& rainbow = thisRun::training().rainbow) lastBattleResult = {BattleResultType::WIN, 0, 0, rainbow->party};
    return &lastBattleResult;
}

void ProduceTournament::setBeatedStrongestEnemy(DifficultyType difficulty) {
    beatedStrongestEnemy = std::max(beatedStrongestEnemy, difficulty);
}

int32_t ProduceTournament::getMatchExp(const LastBattleResult* result, const master::ProduceEnemyConfig* config) {
    const float base = float(config->baseExperiencePoint);
    if (result->resultType == BattleResultType::LOSE) {
        // With 2 of 4 enemies beaten the share is 2 * 0.45 / 4, so 225 of a base of 1000. The max
        // keeps a config with no enemies from dividing by zero.
        const float earned =
            base * (beatenCount(*result, *config) * DEFEAT_EXP_SHARE / float(std::max(1, config->totalEnemyCount)));
        return int32_t(std::max(earned, float(config->minExperiencePoint)));
    }
    if (result->resultType != BattleResultType::WIN) return 0;
    float bonus = 1;
    for (const int32_t id : result->playerCharacterList) {
        const float percent = thisRun::characters().findBonusEffectValue(id, master::LogicType::MATCH_EXPERIENCE, false);
        bonus = CharacterBonusCalculator::calculate(bonus, percent);
    }
    return int32_t(base * survivalShare(*result) * bonus);
}

int32_t ProduceTournament::getScoutPoint(const LastBattleResult* result, const master::ProduceEnemyConfig* config) {
    const float base = float(config->baseScoutEvaluation);
    if (result->resultType == BattleResultType::WIN) return int32_t(base * survivalShare(*result));
    if (result->resultType != BattleResultType::LOSE) return 0;
    const float share = beatenCount(*result, *config) / float(std::max(1, config->totalEnemyCount));
    // Up to 40 percent beaten nothing is left and the minimum goes: with a base of 1000, 4 of 5
    // beaten give 800 - 400 = 400, while 2 of 5 earn nothing of their own.
    return int32_t(std::max(base * share - base * DEFEAT_SCOUT_PENALTY, float(config->minScoutEvaluation)));
}

bool ProduceTournament::getMatchResultEffect(const LastBattleResult* result, const master::ProduceEnemyLeaderCharacter* leader,
                                             ProduceMatchResultEffect* effect) {
    const master::ProduceEnemyConfig* const config = configOf(leader);
    if (!effect || !result || !config) return false;
    *effect = {getMatchExp(result, config), getScoutPoint(result, config)};
    thisRun::base().pushLog("");
    return true;
}

}  // namespace talvek::parameter::user
