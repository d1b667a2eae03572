#pragma once

#include <random>
#include <utility>
#include <vector>

#include "app/parameter/BattleType.h"
#include "app/parameter/master/ProduceBattleTables.h"

namespace talvek::parameter {

class ProduceCharacter;
class ProduceProgress;

// How the last match went.
struct LastBattleResult {
    BattleResultType resultType = BattleResultType::DRAW;
    // All of them unless it was won.
    int32_t playerTeamDeadCount = 0;
    // After a battle that was not won.
    int32_t enemySurvivorCount = 0;
    // Character ids, the main character first.
    std::vector<int32_t> playerCharacterList;
};

// What a match is worth: points of every kind, and the judge's evaluation.
struct ProduceMatchResultEffect {
    int32_t matchExp = 0;
    int32_t scoutPoint = 0;
};

namespace user {

class BattleCharacter;

// The matches of a run, their enemies and their rewards.
class ProduceTournament {
public:
    struct Match {
        const master::ProduceBattleTurn* battleTurn = nullptr;
    };
    // The leader's row and all character ids, the leader's first. Null and empty when nobody is left to lead.
    using EnemyParty = std::pair<const master::ProduceEnemyLeaderCharacter*, std::vector<int32_t>>;

    // This turn's, from `checkMatch` until the next turn; else null.
    const Match* currentMatch = nullptr;
    LastBattleResult lastBattleResult;
    DifficultyType beatedStrongestEnemy = DifficultyType::NORMAL;
    master::ProduceBattleType lastMatchBattleType = master::ProduceBattleType::NONE;
    // The difficulty of the enemies beaten in the final.
    int32_t finalBattleResult = 0;
    // The extra battle follows a won final.
    bool shinraBattle = false;
    // The coming match counts as won without a fight.
    bool seedFlag = false;

    // With the schedule of the course that the run's progress names.
    ProduceTournament();
    ProduceTournament(const ProduceTournament&) = delete;
    ProduceTournament& operator=(const ProduceTournament&) = delete;

    // --- The schedule.
    const Match* getMatchFromTurn(int32_t turn) const;
    const Match* getMatchFromType(master::ProduceBattleType type) const;
    bool isFinalMatch(const Match* match) const;
    bool isFinalRoundTurn(int32_t turn) const;
    // At the end of a turn: makes the match current that the calendar or the rainbow calls, if any.
    bool checkMatch();
    // Whether the calendar's match has taken the turn of the one that the rainbow called, which therefore still waits.
    bool isBridgeMatchPutOff() const;
    master::ProduceBattleType getNextMatchBattleType() const;

    // --- Enemies. `exclusive` lists the groups that they may not be of.
    // Leaders and mobs are drawn apart from all other draws of a run; seed this too for the same run again.
    static std::mt19937& enemyGenerator();
    static std::vector<int32_t> createExclusivePlayerIdList();
    // The character ids, and how many of them are mobs.
    static std::pair<std::vector<int32_t>, int32_t> createEnemyBattleCharacterIdList(
        const std::vector<int32_t>* exclusive, const master::ProduceEnemyLeaderCharacter* leader);
    EnemyParty lotteryEnemyBattleCharacter(int32_t produceId, master::ProduceBattleType type, int32_t routeId,
                                           DifficultyType difficulty, const std::vector<int32_t>* exclusive) const;
    // Gives a fighter of the config's level all its skills at the config's skill level.
    static bool generateEnemyBattleCharacter(const master::ProduceEnemyConfig* config, BattleCharacter* character);

    // --- How strong the two sides are.
    static master::Rank getRankIdFromAverage(float average);
    master::Rank getUserAveragerank(parameter::ProduceCharacter* characters, const ProduceProgress* progress = nullptr) const;
    static master::Rank getAverageRank(const EnemyParty& party);

    // --- The result.
    // Books the current match's battle. Those standing are the player's fighters after a win, else enemies.
    void recordBattle(BattleResultType type, const std::vector<int32_t>& playerCharacterIds, int32_t standingCount);
    // A battle that the app did not outlive: the whole party has fallen, and has beaten nobody.
    void recordLeftBattle();
    // For a seeded match: a clean win of the party that earned the seed.
    LastBattleResult* makeLastBattleResult();
    void setBeatedStrongestEnemy(DifficultyType difficulty);
    static int32_t getMatchExp(const LastBattleResult* result, const master::ProduceEnemyConfig* config);
    static int32_t getScoutPoint(const LastBattleResult* result, const master::ProduceEnemyConfig* config);
    static bool getMatchResultEffect(const LastBattleResult* result, const master::ProduceEnemyLeaderCharacter* leader,
                                     ProduceMatchResultEffect* effect);

private:
    // What this turn's training under the rainbow calls; null for none.
    const Match* getMatchOnBridge() const;

    std::vector<Match> _matches;
};

}  // namespace user
}  // namespace talvek::parameter
