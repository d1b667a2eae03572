#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/api/quest/ApiQuest.h"

namespace talvek::parameter::master {
class QuestStageEnemy;
}

// From a chosen stage to its battle, and from the battle's end to its result.
namespace talvek::parts {

using QuestParty = std::vector<parameter::user::BattleCharacter*>;

// --- The party that last fought in stages of this kind. Stages with the same key share it.
int getKey(const parameter::master::QuestStage* stage);
void saveParty(const std::vector<int64_t>& userIds, const parameter::master::QuestStage* stage);
std::vector<int64_t> loadBeforeUsedParty(const parameter::master::QuestStage* stage);
// An entry for each slot; the empty ones are null and come last.
QuestParty getQuestParty(const parameter::master::QuestStage* stage);
// The same of those that the player still has.
QuestParty findOwnFighters(const std::vector<int64_t>& userIds, int slotCount);
std::vector<parameter::user::BattleCharacter> getQuestSelectableMembers();
inline bool isSupportCharacterUsable() { return true; }

// The enemies of a wave, as they were drawn.
struct Wave {
    scene::BattleRecords::Entries fighters;
    bool isAdditionalBoss = false;
    std::string locatorPath;
};

// The enemies of one play of a stage.
struct QuestEnemies {
    std::vector<std::shared_ptr<api::QuestStartEnemyRequest>> requests;
    std::vector<Wave> waves;
    // Those that the preparation shows.
    std::vector<parameter::user::BattleCharacter> previews;
};

std::shared_ptr<QuestEnemies> getQuestEnemies(const parameter::master::QuestStage* stage,
                                              const std::vector<const parameter::master::QuestStageEnemy*>& previews);

// Asks the server to start a stage and then goes into its battle. It lives as long as it is under way.
class QuestBattle : public RefCounted {
public:
    static QuestBattle* create() { return make<QuestBattle>(); }
    bool init() { return true; }

    const parameter::master::QuestStage* stage = nullptr;
    // Empty: the saved one.
    QuestParty party;
    // Null: drawn at the start.
    std::shared_ptr<QuestEnemies> enemies;
    // The start has failed and is given up.
    std::function<void(int code)> errorCallback;
    // The battle waits for it.
    bool readyToBattle = true;

    void start();

private:
    void assignDrops(const std::vector<api::QuestStart::Drop>& drops);
    void goWhenReady(const std::vector<ActiveBoosterType>& boosters);
};

// What chooses each wave's background. The last in a stage's list serves for all further waves.
std::vector<int> getWaveIndices(const std::string& list, size_t waveCount);
// The result shows the outcome; the battle only sounds it.
void setSoundOnlyOutcome(scene::BattleRecords::Argument& argument);

// By way of the stage's story, the first time.
void goBattle(const parameter::master::QuestStage* stage, const QuestParty& party, const QuestEnemies& enemies,
              const std::vector<ActiveBoosterType>& boosters);

}  // namespace talvek::parts
