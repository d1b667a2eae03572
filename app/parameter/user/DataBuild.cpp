/*
 * Turns a download, a map from table names to rows, into the player's records. `build` first drops
 * records that belong to older rules, then checks the tables against `requirements`, and only then
 * lets the build steps take the rows out, so a download that fails the check is not read in part.
 * Characters come before decks and battle logs, because both look fighters up by id among those
 * just built. Many records point into the tables behind `rules()`, and others point to fighters,
 * so `releaseRecords` runs before either kind of target goes away.
 */
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Forgetting.h"
#include "lib/Assert.h"

namespace talvek::parameter::user {

namespace {

// `OPTIONAL` lets the table be absent, `TABLE` wants it present but accepts it empty, and `ROW`
// wants at least one row in it. Columns are checked the same way for all three.
enum class Need { OPTIONAL, TABLE, ROW };

// What a download must have: the table itself, a row in it, and these columns in each row.
struct Requirement {
    const char* table;
    Need need;
    std::vector<const char*> columns;
};

// Built on the first call and kept from then on, so the reference stays good. A column that is
// listed here must be in each row that comes, even for an optional table; a table that is not
// listed is not checked at all.
const std::vector<Requirement>& requirements() {
    static const std::vector<Requirement> all = {
        {"iUserRune",
         Need::OPTIONAL,
         {"userId", "userRuneId", "runeId", "positionNo", "plusCount", "useFlag", "registerDatetime", "mainBattleStatusType",
          "mainEffectCalcType", "mainEffectValue"}},
        {"iUserProduceCharacter",
         Need::OPTIONAL,
         {"characterId", "userId", "rarityType", "level", "awakenCount", "lastUsedDatetime"}},
        {"iUserBattleCharacter",
         Need::OPTIONAL,
         {"userBattleCharacterId",
          "userId",
          "name",
          "characterId",
          "rank",
          "hp",
          "attack",
          "defense",
          "speed",
          "criticalHitRate",
          "criticalHitDamage",
          "effectResistance",
          "effectHitRate",
          "lockFlag",
          "createDatetime",
          "lastUsedDatetime",
          "experiencePoint",
          "rune1",
          "rune2",
          "rune3",
          "rune4",
          "rune5",
          "rune6"}},
        {"iUserBattleCharacterSkill", Need::TABLE, {"userBattleCharacterId", "skillId", "skillLevel", "skillSlotType"}},
        {"iUserBattleCharacterEventBonus", Need::TABLE, {"userBattleCharacterId", "eventId", "eventBonus"}},
        {"iUser", Need::ROW, {"registerDatetime"}},
        {"iUserStatus",
         Need::ROW,
         {"level", "totalExp", "leaderProduceCharacterId", "leaderUserBattleCharacterId", "totalProduceCompleteCount",
          "maxFollowCount", "firstEnergy", "maxFirstEnergy", "firstEnergyMaxRecoveryDatetime", "secondEnergy",
          "secondEnergyMaxRecoveryDatetime"}},
        {"iUserItem", Need::OPTIONAL, {"count", "itemId"}},
        {"iUserMoney",
         Need::ROW,
         {"paidGem", "staffGem", "bonusGem", "freeGem", "coin", "friendPoint", "gvgPoint", "pvpPoint", "trainerPoint",
          "totalPurchaseAmount", "monthlyTotalPurchaseAmount"}},
        {"iUserComic", Need::TABLE, {"comicId", "rewardReceivedFlag"}},
        {"iUserQuestStage", Need::OPTIONAL, {"questAreaId", "questStageId", "difficultyType", "clearTime"}},
        {"iUserQuestStageClearCount", Need::OPTIONAL, {"questAreaId", "questStageId", "difficultyType", "clearCount"}},
        {"iUserPvpWinCount", Need::OPTIONAL, {"pvpEnemyGroupId", "lastWinDatetime", "winCount"}},
        {"iUserPvpEventDeck", Need::OPTIONAL, {"internal1", "internal2", "internal3", "internal4", "roundType"}},
        {"iUserBattleCharacterLog", Need::OPTIONAL, {"userBattleCharacterId", "produceId"}}};
    return all;
}

// Absent, empty and filled tables are told apart in that order. Without `iUserItem` the answer is
// true, as it is optional; an empty `iUserComic` passes too, as only the table is needed; an empty
// `iUser` fails, as a row is needed.
bool isMet(const Requirement& requirement, const Data::Tables& tables) {
    const auto table = tables.find(requirement.table);
    if (table == tables.end()) return requirement.need == Need::OPTIONAL;
    const VariantVector& rows = table->second.asVector();
    // Must be decided before the test of the columns, which an empty table would pass even where a
    // row is needed.
    if (rows.empty()) return requirement.need != Need::ROW;
    return std::all_of(rows.begin(), rows.end(), [&](const VariantValue& row) {
        return std::all_of(requirement.columns.begin(), requirement.columns.end(),
                           [&](const char* column) { return row.asMap().has(column); });
    });
}

// An absent table leaves its records as they are; an empty one removes them.
bool has(const Data::Tables& tables, const char* key) { return tables.count(key) > 0; }

// Takes the rows out, so that they are gone once they are read.
VariantVector takeRows(Data::Tables& tables, const char* key) {
    // The key stays behind with an empty vector. `has` therefore still answers true after the rows
    // were taken, while a second call for the same key gets no rows. An absent table gives an
    // empty vector as well, so a caller that must tell the two apart asks `has` first.
    const auto table = tables.find(key);
    if (table == tables.end()) return {};
    VariantVector rows = std::move(table->second.mutableVector());
    table->second = VariantVector();
    return rows;
}

// The only row of a table that has one for each player.
VariantMap takeRow(Data::Tables& tables, const char* key) { return std::move(takeRows(tables, key).front().mutableMap()); }

// Calls `read(row, record)` for a new record of each row.
template <class Record, class Read>
void applyVector(Data::Tables& tables, const char* key, RecordList<Record>& records, Read read) {
    // Needed because `takeRows` answers an absent and an empty table alike: without this test, a
    // table that did not come would wipe the records.
    if (!has(tables, key)) return;
    // Frees the old records before the new ones are read, so whoever holds a plain pointer to one
    // must have let go by now. The new ones are allocated one by one, and their addresses hold
    // while the list grows.
    records.clear();
    for (const VariantValue& row : takeRows(tables, key)) {
        records.push_back(std::make_unique<Record>());
        read(row.asMap(), *records.back());
    }
}

// For records that can read a row by themselves, without help from the other tables.
template <class Record>
void applyVector(Data::Tables& tables, const char* key, RecordList<Record>& records) {
    applyVector(tables, key, records, [](const VariantMap& row, Record& record) { record.read(row); });
}

// Columns count from 1: `numbered("rune", 1)` gives `rune1`.
std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// Shared, because the same rune stands in the player's list and in the slot of the fighter that
// wears it.
std::shared_ptr<Rune> readRune(const VariantMap& row) {
    auto rune = std::make_shared<Rune>();
    rune->read(row, rules());
    rune->userId = master::rowInt64(row, "userId");
    rune->userRuneId = master::rowInt64(row, "userRuneId");
    rune->plusCount = master::rowInt(row, "plusCount");
    rune->useFlag = master::rowBool(row, "useFlag");
    rune->registerDatetime = master::rowInt64(row, "registerDatetime");
    return rune;
}

std::unique_ptr<ProduceCharacter> readProduceCharacter(const VariantMap& row) {
    auto character = ProduceCharacter::create(master::rowInt(row, "characterId"));
    // One that the rules no longer know is shown as another.
    const auto& known = rules().getCharacters();
    if (!character->master && !known.empty()) character->master = &known.front();
    character->userId = master::rowInt64(row, "userId");
    character->rarityType = master::rowInt(row, "rarityType");
    character->level = master::rowInt(row, "level");
    character->awakenCount = master::rowInt(row, "awakenCount");
    character->lastUsedDatetime = master::rowInt64(row, "lastUsedDatetime");
    return character;
}

// Fills what stands in the fighter's own row. Runes, skills and event bonuses come from other
// tables, and `buildCharacters` attaches them afterwards.
void readBattleCharacter(const VariantMap& row, BattleCharacter& character) {
    character.userBattleCharacterId = master::rowInt64(row, "userBattleCharacterId");
    character.userId = master::rowInt64(row, "userId");
    character.name = master::rowText(row, "name");
    character.master = rules().findCharacterById(master::rowInt(row, "characterId"));
    character.rank = master::rowInt(row, "rank");
    character.hp = master::rowFloat(row, "hp");
    character.attack = master::rowFloat(row, "attack");
    character.defense = master::rowFloat(row, "defense");
    character.speed = master::rowFloat(row, "speed");
    character.criticalHitRate = master::rowFloat(row, "criticalHitRate");
    character.criticalHitDamage = master::rowFloat(row, "criticalHitDamage");
    character.effectResistance = master::rowFloat(row, "effectResistance");
    character.effectHitRate = master::rowFloat(row, "effectHitRate");
    character.lockFlag = master::rowBool(row, "lockFlag");
    character.createDatetime = master::rowInt64(row, "createDatetime");
    character.lastUsedDatetime = master::rowInt64(row, "lastUsedDatetime");
    character.experiencePoint = master::rowInt(row, "experiencePoint");
    character.addLeaderSkill();
}

}  // namespace

// Returns false when the download does not meet the requirements. None of its rows has been taken
// then, but lists that belonged to older rules may already have been emptied.
bool Data::build(Tables&& tables) {
    dropStaleRecords();
    const auto& needs = requirements();
    // All tables are checked before the first one is read, since the steps below replace records
    // as they go and could not be undone halfway.
    const bool isComplete = std::all_of(needs.begin(), needs.end(), [&](const auto& need) { return isMet(need, tables); });
    if (!ASSERTED(isComplete)) return false;

    followListLoaded = false;
    // Has to come before `buildDecks` and `buildBattleCharacterLogs`, which search the fighters by
    // id and would otherwise find those of the last download.
    buildCharacters(tables);
    buildProfile(tables);
    buildItems(tables);
    buildComics(tables);
    applyVector(tables, "iUserQuestStage", questStages);
    applyVector(tables, "iUserQuestStageClearCount", questStageClearCounts);
    applyVector(tables, "iUserChallengeQuestStage", questChallengeStages);
    applyVector(tables, "iUserPvpWinCount", pvpWinCounts);
    buildDecks(tables);
    buildBattleCharacterLogs(tables);
    applyVector(tables, "iUserTutorial", userTutorials);
    // Unlike the lists around it, this one is emptied even if its table did not come.
    storyMissions.clear();
    applyVector(tables, "iUserStoryMission", storyMissions);
    applyVector(tables, "iUserPvpRate", pvpRates);
    applyVector(tables, "iUserBattleCharacterRankCount", battleCharacterRankCounts);
    applyVector(tables, "iUserThemeEventStory", themeEventStories);
    // Written out because these records are held by value, while `applyVector` fills lists of
    // owning pointers.
    if (has(tables, "iUserProduceRank")) {
        produceRanks.clear();
        for (const VariantValue& row : takeRows(tables, "iUserProduceRank")) produceRanks.emplace_back().read(row.asMap());
    }
    if (has(tables, "iUserTrainerSkill")) {
        trainerSkills.clear();
        for (const VariantValue& row : takeRows(tables, "iUserTrainerSkill"))
            addTrainerSkill(master::rowInt(row.asMap(), "trainerSkillId"));
    }
    clearStepBonus();
    return true;
}

// Works once for each build of the master data: the count is remembered, and a call with the same
// count returns at once. After a new build, lists whose tables are absent from the download would
// otherwise live on with pointers into the old rules.
void Data::dropStaleRecords() {
    if (_masterBuildCount == master::Data::getBuildCount()) return;
    _masterBuildCount = master::Data::getBuildCount();
    // Must precede the clearing, so that holders of pointers let go while the fighters still
    // exist.
    releaseRecords();
    attackBattleLogs.clear();
    followUsers.clear();
    battleCharacters.clear();
    produceCharacters.clear();
    runes.clear();
    items.clear();
    boosters.clear();
    trainerSkills.clear();
    comics.clear();
}

// Goes from runes to fighters to skills and bonuses, as each step links to what the one before has
// built.
void Data::buildCharacters(Tables& tables) {
    std::unordered_map<int64_t, std::shared_ptr<Rune>> runesById;
    if (has(tables, "iUserRune")) {
        runes.clear();
        for (const VariantValue& row : takeRows(tables, "iUserRune")) runes.addRune(readRune(row.asMap()));
    }
    // Indexes the player's list and not the rows, so fighters find their runes even when only the
    // fighters came and the runes are those of an earlier download.
    for (const auto& rune : runes) runesById.emplace(rune->userRuneId, rune);

    if (has(tables, "iUserProduceCharacter")) {
        produceCharacters.clear();
        for (const VariantValue& row : takeRows(tables, "iUserProduceCharacter"))
            produceCharacters.push_back(readProduceCharacter(row.asMap()));
    }

    const bool hasBattleCharacters = has(tables, "iUserBattleCharacter");
    // `applyVector` is about to free the present fighters. Without their table they stay, and
    // nobody needs to let go.
    if (hasBattleCharacters) releaseRecords();
    applyVector(tables, "iUserBattleCharacter", battleCharacters, [&](const VariantMap& row, BattleCharacter& character) {
        readBattleCharacter(row, character);
        for (int slot = 0; slot < Rune::POSITION_COUNT; ++slot) {
            // Slot 0 reads `rune1`, slot 1 reads `rune2`, and so on. An id that is 0, negative or
            // not among the player's runes leaves the slot as it is.
            const auto rune = runesById.find(row.at(numbered("rune", slot + 1)).asLong());
            if (rune != runesById.end() && rune->first > 0) character.runeSlots[slot] = rune->second;
        }
    });

    // Both are taken before the return below, so their rows leave the download even if no fighters
    // came. Attaching them to kept fighters would add the same skills and bonuses a second time.
    const auto skills = takeRows(tables, "iUserBattleCharacterSkill");
    const auto bonuses = takeRows(tables, "iUserBattleCharacterEventBonus");
    // Characters of an earlier download have theirs.
    if (!hasBattleCharacters) return;
    // Plain pointers are enough here: the list of fighters owns them and does not change until the
    // end of the method. Of two fighters with the same id, the first one counts.
    std::unordered_map<int64_t, BattleCharacter*> charactersById;
    for (const auto& character : battleCharacters) charactersById.emplace(character->userBattleCharacterId, character.get());
    for (const VariantValue& value : skills) {
        const VariantMap& row = value.asMap();
        const auto character = charactersById.find(master::rowInt64(row, "userBattleCharacterId"));
        const master::Skill* skill = rules().findSkill(master::rowInt(row, "skillId"));
        // Rows for a fighter that is not listed, or with a skill that the rules don't have, are
        // passed over.
        if (character != charactersById.end() && skill)
            character->second->skills.push_back({skill, master::rowInt(row, "skillLevel"), master::rowInt(row, "skillSlotType")});
    }
    for (const VariantValue& value : bonuses) {
        const VariantMap& row = value.asMap();
        const auto character = charactersById.find(master::rowInt64(row, "userBattleCharacterId"));
        if (character != charactersById.end())
            character->second->eventBonuses.push_back({master::rowInt(row, "eventId"), master::rowFloat(row, "eventBonus")});
    }
}

// Both tables have one row for the player, which `requirements` has made sure of before `takeRow`
// is called.
void Data::buildProfile(Tables& tables) {
    const VariantMap user = takeRow(tables, "iUser");
    // A download without a name leaves the present one.
    if (user.has("name")) name = master::rowText(user, "name");
    birthday = master::rowInt64(user, "birthday");
    registerDatetime = master::rowInt64(user, "registerDatetime");

    const VariantMap status = takeRow(tables, "iUserStatus");
    state.level = master::rowInt(status, "level");
    state.totalExp = master::rowInt64(status, "totalExp");
    state.leaderProduceCharacterId = master::rowInt64(status, "leaderProduceCharacterId");
    state.leaderUserBattleCharacterId = master::rowInt64(status, "leaderUserBattleCharacterId");
    state.totalProduceCompleteCount = master::rowInt(status, "totalProduceCompleteCount");
    state.maxFollowCount = master::rowInt(status, "maxFollowCount");
    state.firstEnergy = master::rowInt(status, "firstEnergy");
    state.maxFirstEnergy = master::rowInt(status, "maxFirstEnergy");
    state.firstEnergyMaxRecoveryDatetime = master::rowInt64(status, "firstEnergyMaxRecoveryDatetime");
    state.secondEnergy = master::rowInt(status, "secondEnergy");
    state.secondEnergyMaxRecoveryDatetime = master::rowInt64(status, "secondEnergyMaxRecoveryDatetime");
    // The arena tells them.
    state.pvpRank = state.pvpRate = 0;
}

void Data::buildItems(Tables& tables) {
    // Has to run before the loop below, which adds an entry with count 0 only for items that are
    // still missing. When the table did not come, the zero entries of an earlier build are found
    // again and not doubled.
    applyVector(tables, "iUserItem", items);
    // Those for evolutions are listed even if the player has none.
    for (const master::Item* master : rules().findItemPtrListByPurposeType(master::Item::PurposeType::EVOLUTION, false))
        if (!findItem(master->itemId)) items.push_back(std::make_unique<Item>(Item{master, 0}));

    const VariantMap money = takeRow(tables, "iUserMoney");
    // The server keeps three balances that are one to the player here: 100 paid, 20 staff and 5
    // bonus gems make 125. Free gems stay apart.
    paidGem = master::rowInt64(money, "paidGem") + master::rowInt64(money, "staffGem") + master::rowInt64(money, "bonusGem");
    freeGem = master::rowInt64(money, "freeGem");
    coin = master::rowInt64(money, "coin");
    friendPoint = master::rowInt64(money, "friendPoint");
    gvgPoint = master::rowInt64(money, "gvgPoint");
    pvpPoint = master::rowInt64(money, "pvpPoint");
    trainerPoint = master::rowInt64(money, "trainerPoint");
    totalPurchaseAmount = master::rowInt(money, "totalPurchaseAmount");
    monthlyTotalPurchaseAmount = master::rowInt(money, "monthlyTotalPurchaseAmount");
}

// Goes by the comics of the rules and not by the rows, so that unread ones are listed as well. A
// row for a comic that the rules don't have leaves no trace.
void Data::buildComics(Tables& tables) {
    // Whether the reward was received, for each comic that was read.
    std::unordered_map<int32_t, bool> read;
    for (const VariantValue& row : takeRows(tables, "iUserComic"))
        read.emplace(master::rowInt(row.asMap(), "comicId"), master::rowBool(row.asMap(), "rewardReceivedFlag"));
    comics.clear();
    for (const master::Comic& comic : rules().getComics()) {
        const auto own = read.find(comic.comicId);
        // The flags are read and received: without a row both are false, and with one the first is
        // true and the second is what the row says.
        comics.push_back({&comic, own != read.end(), own != read.end() && own->second});
    }
}

// The defense deck is kept as pointers to fighters, the championship decks as plain ids.
void Data::buildDecks(Tables& tables) {
    constexpr int DECK_SIZE = 4;
    if (has(tables, "iUserPvpDeck")) {
        std::vector<BattleCharacter*> deck;
        // A row that is null adds nothing; any other adds four entries, from `internal1` to
        // `internal4`, in this order.
        for (const VariantValue& row : takeRows(tables, "iUserPvpDeck"))
            for (int place = 1; place <= DECK_SIZE && !row.isNull(); ++place)
                deck.push_back(findBattleCharacterById(row.asMap().at(numbered("internal", place)).asLong()));
        keepDefenseDeck(deck);
    }
    if (has(tables, "iUserPvpEventDeck")) {
        EventManager::DeckIds decks;
        for (const VariantValue& row : takeRows(tables, "iUserPvpEventDeck")) {
            // Rounds count from 1 in the table and from 0 in `decks`: `roundType` 2 fills
            // `decks[1]`, while 0 or 3 is skipped, as there is no place for it.
            const int round = master::rowInt(row.asMap(), "roundType") - 1;
            if (round != 0 && round != 1) continue;
            // If a round comes twice, the later row replaces the earlier instead of adding to it.
            decks[round].clear();
            for (int place = 1; place <= DECK_SIZE; ++place)
                decks[round].push_back(row.asMap().at(numbered("internal", place)).asLong());
        }
        EventManager* events = EventManager::getInstance();
        // A new object goes in first, so nothing of the previous championship info remains when
        // the decks are set.
        events->championshipInfo = std::make_unique<ChampionshipInfo>();
        events->setChampionshipDefenseDeck(decks);
    }
}

// Adds to each fighter the run it came from and the characters that took part. Logs of fighters
// that the player no longer has are skipped.
void Data::buildBattleCharacterLogs(Tables& tables) {
    for (const VariantValue& value : takeRows(tables, "iUserBattleCharacterLog")) {
        const VariantMap& row = value.asMap();
        BattleCharacter* character = findBattleCharacterById(master::rowInt64(row, "userBattleCharacterId"));
        if (!character) continue;
        character->produce = rules().findProduceByProduceId(master::rowInt(row, "produceId"));
        character->produceDeck.clear();
        for (int slot = 1; slot <= 6; ++slot) {
            const VariantValue& member = row.at(numbered("produceCharacter", slot));
            // Empty places are left out, so the slot number is stored with each member: with only
            // places 1 and 3 taken, the deck has two entries, numbered 1 and 3.
            if (!member.isNull()) character->produceDeck.emplace_back(member.asString(), slot);
        }
    }
}

}  // namespace talvek::parameter::user
