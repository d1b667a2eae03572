#pragma once

#include "app/parameter/master/BonusTables.h"
#include "app/parameter/master/ChallengeQuestTables.h"
#include "app/parameter/master/ChampionshipTables.h"
#include "app/parameter/master/CharacterBonusTables.h"
#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/ConfigTables.h"
#include "app/parameter/master/EventTables.h"
#include "app/parameter/master/GuildTables.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parameter/master/MissionTables.h"
#include "app/parameter/master/ProduceBattleTables.h"
#include "app/parameter/master/ProduceCharacterTables.h"
#include "app/parameter/master/ProduceCostTables.h"
#include "app/parameter/master/ProduceRankTables.h"
#include "app/parameter/master/ProduceScriptTables.h"
#include "app/parameter/master/ProduceTables.h"
#include "app/parameter/master/PvpTables.h"
#include "app/parameter/master/QuestEnemyTables.h"
#include "app/parameter/master/QuestTables.h"
#include "app/parameter/master/RestrictionTables.h"
#include "app/parameter/master/RuneTables.h"
#include "app/parameter/master/SkillTables.h"
#include "app/parameter/master/StatusTables.h"
#include "app/parameter/master/ThemeEventTables.h"

namespace talvek::parameter::master {

// The game's fixed rules, as the server's tables give them: filled once a download, then only read. Each family of
// tables brings its records and its lookups.
//
// A lookup of one row gives a pointer to it or null. A lookup of several gives a new list, in the order of the table
// unless its comment says otherwise. While `build` runs (on the download's worker), nobody else may read.
class Data : public ConfigTables,
             public BonusTables,
             public MissionTables,
             public ItemTables,
             public StatusTables,
             public SkillTables,
             public CharacterTables,
             public CharacterBonusTables,
             public RuneTables,
             public QuestTables,
             public QuestEnemyTables,
             public ChallengeQuestTables,
             public RestrictionTables,
             public ProduceTables,
             public ProduceScriptTables,
             public ProduceCharacterTables,
             public ProduceBattleTables,
             public ProduceRankTables,
             public ProduceCostTables,
             public EventTables,
             public ThemeEventTables,
             public PvpTables,
             public ChampionshipTables,
             public GuildTables {
public:
    // By table key, such as "mItem": a list of rows, or a text with the same as MessagePack.
    using Tables = std::unordered_map<std::string, VariantValue>;

    static Data* getInstance();
    static void destroyInstance();

    // Fills the store anew and empties the tables one by one. What is absent, no list of rows or no row stays out.
    void build(Tables&& tables);
    // Goes up with each build, which replaces all rows: links to earlier ones are lost.
    static int getBuildCount();

    // What takes more than one family to answer.

    // Characters whose first comic can be read now.
    std::vector<const CharacterGroup*> findCharacterGroupsComicReadable() const;
    // The characters who have a skill from the start or can learn it in a produce run. Only neighbouring repetitions are
    // left out.
    std::vector<int32_t> findCharacterIdsBySkill(int32_t skillId) const;

private:
    template <class Record>
    void load(Tables& tables, const char* key, std::vector<Record>& records);
};

}  // namespace talvek::parameter::master
