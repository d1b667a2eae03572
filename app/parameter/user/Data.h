#pragma once

#include <unordered_map>

#include "app/parameter/user/Account.h"
#include "app/parameter/user/BattleSettings.h"
#include "app/parameter/user/Characters.h"
#include "app/parameter/user/Comics.h"
#include "app/parameter/user/Follows.h"
#include "app/parameter/user/Missions.h"
#include "app/parameter/user/Possessions.h"
#include "app/parameter/user/PvpRecords.h"
#include "app/parameter/user/QuestProgress.h"
#include "app/parameter/user/Reward.h"
#include "app/parameter/user/UserState.h"

namespace talvek::parameter::user {

// All that the server keeps of the signed-in player. Each download fills it, and answers of the server change it in
// between. Each base class is a family of records with its operations; those that need several families are here.
//
// Lookups give the first match in the order of the list, or null. Engine thread; only `build` runs on the download's
// worker, while nobody else reads.
class Data : public Account,
             public BattleSettings,
             public Possessions,
             public Characters,
             public QuestProgress,
             public Missions,
             public Comics,
             public Follows {
public:
    UserState state;
    // Newest first.
    RecordList<BattleLog> attackBattleLogs;
    RecordList<PvpWinCount> pvpWinCounts;
    RecordList<PvpRate> pvpRates;

    Data();
    static Data* getInstance();
    static void destroyInstance();

    // By table key, such as "iUserItem": a list of rows.
    using Tables = std::unordered_map<std::string, VariantValue>;
    // Fills the lists anew and empties the tables one by one. The master data is there already. A download that lacks
    // what every player has gives false, and only drops the records that pointed into replaced tables.
    bool build(Tables&& tables);
    // Forgets the account on this device. The lists of records stay until the next download.
    void clear();
    // The player is in no guild any more.
    void clearGuildData();

    // What an answer says of level, experience and energies.
    void setUserState(const VariantMap& map, bool energyOnly);

    // False when some of it was lost, since the player can't hold more. The headers follow.
    bool saveReward(const Reward* reward);
    bool saveRewards(const std::vector<const Reward*>& rewards);
    bool saveBattleReward(int coinCount, int strengthBallCount, int freeGemCount);

    ProduceCharacter* getProduceLeader() const;
    BattleCharacter* getBattleLeader() const;
    void removeBattleCharacterById(int64_t userBattleCharacterId);
    bool isMaxFollowUser() const;
    // Those that are offered to players who registered when this one did, in the order in which they are shown.
    std::vector<const master::StoryMissionGroup*> getSortedActiveMasterStoryMissionGroups() const;

    void addAttackBattleLog(std::unique_ptr<BattleLog> log);
    PvpWinCount* findPvpWinCount(int pvpEnemyGroupId) const;
    // A rival group grows stronger with the player's wins.
    int getPvpEnemyStrength(const master::PvpEnemyGroup* group) const;
    bool isReleasedPvpEnemyGroup(const master::PvpEnemyGroup* group) const;
    PvpRate* getUserPvpRate() const;

private:
    bool saveItem(const Reward& reward);
    void saveCharacter(int characterId);
    // After a new build of the master data, removes all records that link to the old one.
    void dropStaleRecords();
    void buildCharacters(Tables& tables);
    void buildProfile(Tables& tables);
    void buildItems(Tables& tables);
    void buildComics(Tables& tables);
    void buildDecks(Tables& tables);
    void buildBattleCharacterLogs(Tables& tables);

    // That of the master data which the records link to.
    int _masterBuildCount;
};

// The arena's defence deck as the server has it; a place may be null. Defined beside `AppData`.
void keepDefenseDeck(const std::vector<BattleCharacter*>& deck);

}  // namespace talvek::parameter::user
