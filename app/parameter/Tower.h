#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/ChallengeQuestTables.h"
#include "app/parameter/user/BattleCharacter.h"

namespace talvek::parameter::master {
class Reward;
}
namespace talvek::parameter::user {
class ProduceCharacter;
}

// The challenge quest: a tower that is climbed floor by floor, once for each difficulty. Floors and layers count from 1.
namespace talvek::parameter::tower {

constexpr int LAYER_COUNT = 10;
constexpr int FLOORS_PER_LAYER = master::ChallengeQuestStage::STAGES_PER_LAYER;
constexpr int TOP_FLOOR = LAYER_COUNT * FLOORS_PER_LAYER;

inline int getLayerOf(int floor) { return (floor - 1) / FLOORS_PER_LAYER + 1; }
// The lowest that the player has not cleared; one above the top when there is none.
int getNextFloor(const master::ChallengeQuest* quest);

// A floor as the tables have it.
struct StageDef {
    // Null for one that they lack.
    const master::ChallengeQuestStage* stage = nullptr;
    std::vector<const master::ChallengeQuestStageEnemyUnit*> enemyUnits;
    int floor = 0;
    int waveCount = 0;
    // Cleared floors are free.
    int consumeEnergy = 0;
};

// What each of a range of floors pays when it is first cleared.
struct Reward {
    // Empty until `validateRewardParam`.
    std::vector<const master::Reward*> rewards;
    int64_t rewardGroupId = 0;
    int16_t fromFloor = 0, toFloor = 0;
    int sortKey = 0;

    void validateRewardParam();
};

struct Enemy {
    const master::ChallengeQuestStageEnemyGroup* group = nullptr;
    std::unique_ptr<user::BattleCharacter> character;
};

// Who waits on a floor.
struct Enemies {
    std::vector<std::vector<Enemy>> waves;
    // The last one, or null.
    user::BattleCharacter* boss = nullptr;

    bool isEmpty() const;
    // One each of the three commonest kinds; none beside a boss.
    std::vector<user::BattleCharacter*> getEnemyThumbnailTargets() const;
};

// The tower of one difficulty.
class Quest {
public:
    // Those that are open now.
    static std::vector<std::unique_ptr<Quest>> createRunning();
    explicit Quest(const master::ChallengeQuest* record);

    // Takes over the player's progress: the next floor, the prices, and the order of the rewards.
    void updateProgress();
    const StageDef& getStage(int floor) const { return stages.at(floor - 1); }
    // That of this floor alone, or null.
    Reward* findRewardOf(int floor);
    Enemies createEnemies(int floor) const;

    const master::ChallengeQuest* const master;
    std::array<StageDef, TOP_FLOOR> stages;
    // Cleared ones first, and of each kind the highest first.
    std::vector<Reward> rewards;
    int nextFloor = 1;

private:
    // Null for a place outside the tower.
    StageDef* findStage(int layer, int orderInLayer);
    void addEnemyUnits(const parameter::master::ChallengeQuestLayerEnemy& layer);
};

// A member of the player's guild in the tower.
struct FriendInfo {
    int avatarId = 0;
    int level = 0;
    int roleId = 0;
    std::string name;
};
using FriendsByFloor = std::map<int, std::vector<FriendInfo>>;

// Somebody who has cleared the top floor.
struct RankingEntry {
    int level = 0;
    int64_t clearDate = 0;
    std::string name;
    // May be null.
    std::shared_ptr<user::ProduceCharacter> leader;
};

// The fighters that last went into the tower, by their ids.
void savePlayerDeck(const std::vector<int64_t>& ids);
std::vector<int64_t> loadPlayerDeck();

}  // namespace talvek::parameter::tower
