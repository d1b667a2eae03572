/*
 * Holds the one store of the game's rules and fills it from a download. A build wipes the store,
 * then passes one table after another through `load`, where `takeRows` empties the table and each
 * row that is a map fills a new record, with the store at hand for looking up what earlier tables
 * brought. Indexes are made in between, as soon as their list is complete. The two queries at the
 * end combine lists of several families and so depend on a finished build. Pointers to records
 * hold until the next build or until the store is destroyed.
 */
#include "app/parameter/master/Data.h"

#include <functional>

#include "lib/Singleton.h"
#include "lib/UnixTime.h"
#include "lib/cc/json/Json.h"
#include "lib/msgpack/Entries.h"

namespace talvek::parameter::master {

namespace {
Singleton<Data> instance;
// Lies outside the store, since `build` assigns a fresh `Data` over the old one and a member would
// fall back to its first value. It also outlives `destroyInstance`, so the count goes on from
// where it was.
int buildCount = 0;

// Takes the table out, so that its rows are gone before the next one is read. A packed one is unpacked row by row: its
// values would need many times its memory.
void takeRows(Data::Tables& tables, const char* key, const std::function<void(size_t count)>& reserve,
              const std::function<void(const VariantMap&)>& read) {
    const auto table = tables.find(key);
    // A table that the download lacks is no error: its list just stays empty. The same happens,
    // without a message, when a key is misspelt in `build`.
    if (table == tables.end()) return;
    // The exchange leaves an empty list under the key and moves the rows into a local, which frees
    // them when the function returns. Reading them in place would keep all raw tables in memory
    // until the build is over.
    const VariantValue rows = std::exchange(table->second, VariantVector());
    std::vector<MsgPack::Entry> packedRows;
    // Splits the text into one entry a row, still packed. A table comes either as a list or as a
    // text, so only one of the two sources below brings rows.
    MsgPack::readEntries(rows.textRef(), packedRows);
    // An upper bound, as rows that are no map are counted too: 5 rows with 1 number among them
    // reserve 5 places and fill 4. Reserving ahead keeps the records from being moved while the
    // list grows.
    reserve(packedRows.size() + rows.asVector().size());
    const auto readRow = [&](const VariantValue& row) {
        // Other kinds are passed over, so the position of a record in its list need not be that of
        // its row in the table.
        if (row.kind() == VariantValue::Map) read(row.asMap());
    };
    for (const VariantValue& row : rows.asVector()) readRow(row);
    // The unpacked value lives for this one call, so no more than one row is held in that form. A
    // record must therefore copy what it keeps and not point into the row.
    for (const MsgPack::Entry& row : packedRows) readRow(Json::valueFromMsgPack(row.packed.data(), row.packed.size()));
}

}  // namespace

// A build assigns into the same object, so this pointer outlasts it, while pointers to the records
// inside do not.
Data* Data::getInstance() { return instance.get(); }
void Data::destroyInstance() { instance.destroy(); }
int Data::getBuildCount() { return buildCount; }

// Defined here, the template can be used in this source alone, which is enough for `build`. The
// type of the record follows from the list passed in.
template <class Record>
void Data::load(Tables& tables, const char* key, std::vector<Record>& records) {
    const auto reserve = [&](size_t count) { records.reserve(count); };
    // The record is added first and then read in place. Its `read` gets a store that is still
    // being filled: earlier tables are complete, but its own list already ends with the unfinished
    // record, and the index over that list is not built yet.
    takeRows(tables, key, reserve, [&](const VariantMap& row) { records.emplace_back().read(row, *this); });
}

// The order is binding: a record links to records of tables above its own.
void Data::build(Tables&& tables) {
    // Nothing may be left that links to a row of the last download.
    *this = Data();
    // Raised before the first table is read: a changed number tells that the old rows are gone,
    // not that the new ones are all in.
    ++buildCount;
    // Takes no table, but has to follow the reset above, which would wipe what it fills.
    fillStatuses();
    // The key is the server's name and need not match the member: `mTraining` fills
    // `_trainingMenus`, `mSkillDetail` fills `_skillCorrections`. A new table needs its line here,
    // below those that its `read` looks into.
    load(tables, "mConfig", _configs);
    load(tables, "mLoginBonus", _loginBonuses);
    load(tables, "mLoginBonusReward", _loginBonusRewards);
    load(tables, "mItem", _items);
    // An index is built from the complete list, yet before the next table, so that later rows can
    // be linked through it. Placed above its `load`, it would be built from an empty list.
    _itemIndex.build(_items, &Item::itemId);
    load(tables, "mBanner", _banners);
    load(tables, "mEventBanner", _eventBanners);
    load(tables, "mReward", _rewards);
    // The key is the group, so several rows share it: a group of 3 rewards is found as a list of
    // 3.
    _rewardIndex.build(_rewards, &Reward::rewardGroupId);
    load(tables, "mComic", _comics);
    load(tables, "mStepBonus", _stepBonuses);
    load(tables, "mStepBonusReward", _stepBonusRewards);
    load(tables, "mElement", _elements);
    // Has no table of its own and works on what the store holds by now, hence its place right
    // below the elements.
    setAffinities();
    load(tables, "mStyle", _styles);
    load(tables, "mTrainingDetail", _trainingDetails);
    load(tables, "mTraining", _trainingMenus);
    load(tables, "mSkillDiscount", _skillDiscounts);
    load(tables, "mSkillDiscountDetail", _skillDiscountDetails);
    load(tables, "mSkill", _skills);
    _skillIndex.build(_skills, &Skill::skillId);
    load(tables, "mProduceScriptConfig", _produceScriptConfigs);
    _produceScriptConfigIndex.build(_produceScriptConfigs, &ProduceScriptConfig::scriptId);
    load(tables, "mProduceScript", _produceScripts);
    _produceScriptIndex.build(_produceScripts, &ProduceScript::scriptId);
    load(tables, "mProduceCharacterScript", _produceCharacterScripts);
    // Keyed by character. The way back, from a script to its characters, has no index, so
    // `findCharacterIdsBySkill` goes through the whole list.
    _produceCharacterScriptIndex.build(_produceCharacterScripts, &ProduceCharacterScript::characterId);
    load(tables, "mProduceMainScript", _produceMainScripts);
    load(tables, "mSkillCondition", _skillConditions);
    _skillConditionIndex.build(_skillConditions, &SkillCondition::skillId);
    load(tables, "mSkillDetail", _skillCorrections);
    load(tables, "mProduce", _produces);
    load(tables, "mProduceConfig", _produceConfigs);
    load(tables, "mDefaultSkill", _defaultSkills);
    load(tables, "mCharacterStatus", _characterStatuses);
    _characterStatusIndex.build(_characterStatuses, &CharacterStatus::characterId);
    load(tables, "mCharacterStatusUp", _characterStatusUps);
    load(tables, "mCharacterStatusUpAdjustment", _characterStatusUpAdjustments);
    load(tables, "mCharacterBonus", _characterBonuses);
    _characterBonusIndex.build(_characterBonuses, &CharacterBonus::characterBonusId);
    load(tables, "mCharacterBonusCondition", _characterBonusConditions);
    _characterBonusConditionIndex.build(_characterBonusConditions, &CharacterBonusCondition::characterId);
    load(tables, "mMainCharacterBonusCondition", _mainCharacterBonusConditions);
    load(tables, "mCharacterGroup", _characterGroups);
    load(tables, "mPvpReward", _pvpRewards);
    load(tables, "mPvpElapsedTurnEffect", _pvpElapsedTurnEffects);
    load(tables, "mPvpEnemyGroupCondition", _pvpEnemyGroupConditions);
    load(tables, "mCharacter", _characters);
    _characterIndex.build(_characters, &Character::characterId);
    // The default skills were read before there were characters to link them to, so they are
    // handed over in this second step. It must stay below both tables.
    attachDefaultSkills(_defaultSkills);
    load(tables, "mCharacterExpression", _characterExpressions);
    _characterExpressionIndex.build(_characterExpressions, &CharacterExpression::characterGroupId);
    load(tables, "mNgWord", _ngWords);
    load(tables, "mRuneSetEffect", _runeSetEffects);
    load(tables, "mRuneReleaseCost", _runeReleaseCosts);
    load(tables, "mRuneImagePath", _runeImagePaths);
    load(tables, "mRuneMainEnhanceOption", _runeMainEnhanceOptions);
    load(tables, "mRuneEnhanceCost", _runeEnhanceCosts);
    load(tables, "mRune", _runes);
    load(tables, "mQuestArea", _questAreas);
    load(tables, "mQuestStage", _questStages);
    load(tables, "mQuestStageEnemyGroup", _questStageEnemyGroups);
    load(tables, "mQuestStageEnemy", _questStageEnemies);
    load(tables, "mQuestStageEnemySkill", _questStageEnemySkills);
    load(tables, "mQuestStageEnemyRune", _questStageEnemyRunes);
    load(tables, "mQuestStageReward", _questStageRewards);
    _questStageRewardIndex.build(_questStageRewards, &QuestStageReward::questStageRewardGroupId);
    load(tables, "mQuestStageRewardGroup", _questStageRewardGroups);
    load(tables, "mQuestStageFirstClearReward", _questStageFirstClearRewards);
    load(tables, "mQuestAreaReleaseCondition", _questAreaReleaseConditions);
    load(tables, "mChallengeQuest", _challengeQuests);
    load(tables, "mChallengeQuestStage", _challengeQuestStages);
    load(tables, "mChallengeQuestLayerStatus", _challengeQuestLayerStatuses);
    load(tables, "mChallengeQuestStyleStatus", _challengeQuestStyleStatuses);
    load(tables, "mChallengeQuestLayerEnemy", _challengeQuestLayerEnemies);
    load(tables, "mChallengeQuestStageReward", _challengeQuestStageRewards);
    load(tables, "mChallengeQuestStageEnemyGroup", _challengeQuestStageEnemyGroups);
    load(tables, "mChallengeQuestStageEnemyLevel", _challengeQuestStageEnemyLevels);
    load(tables, "mChallengeQuestStageEnemyUnit", _challengeQuestStageEnemyUnits);
    load(tables, "mChallengeQuestStageEnemySkill", _challengeQuestStageEnemySkills);
    load(tables, "mChallengeQuestStageEnemyRune", _challengeQuestStageEnemyRunes);
    load(tables, "mPvpEnemyGroup", _pvpEnemyGroups);
    load(tables, "mPvpEnemy", _pvpEnemies);
    load(tables, "mPvpTitle", _pvpTitles);
    load(tables, "mOtherGacha", _otherGachas);
    load(tables, "mProduceCharacterLevel", _produceCharacterLevels);
    load(tables, "mBattleCharacterSalePrice", _battleCharacterSalePrices);
    load(tables, "mProduceCharacterEvolution", _produceCharacterEvolutions);
    load(tables, "mExchangeEvolutionItem", _exchangeEvolutionItems);
    load(tables, "mAndroidProduct", _products);
    load(tables, "mUserLevel", _userLevels);
    load(tables, "mEnemyExp", _enemyExps);
    load(tables, "mProduceSection", _produceSections);
    load(tables, "mStoryMission", _storyMissions);
    load(tables, "mStoryMissionGroup", _storyMissionGroups);
    load(tables, "mBasicMission", _basicMissions);
    load(tables, "mBasicMissionGroup", _basicMissionGroups);
    load(tables, "mCharacterSkillDiscount", _characterSkillDiscounts);
    load(tables, "mCharacterAwaken", _characterAwakens);
    load(tables, "mCharacterAwakenConsumeCoin", _characterAwakenConsumeCoins);
    load(tables, "mTips", _tips);
    load(tables, "mProduceMainCharacter", _produceMainCharacters);
    load(tables, "mProduceBattleTurn", _produceBattleTurns);
    load(tables, "mProduceEnemyLeaderCharacter", _produceEnemyLeaderCharacters);
    load(tables, "mProduceEnemySupportCharacter", _produceEnemySupportCharacters);
    load(tables, "mProduceEnemyConfig", _produceEnemyConfigs);
    load(tables, "mProduceEnemyDifficultyBadge", _produceEnemyDifficultyBadges);
    load(tables, "mProduceGenericComment", _produceGenericComments);
    load(tables, "mProduceBattleStatusRank", _produceBattleStatusRanks);
    load(tables, "mProduceTotalRank", _produceTotalRanks);
    load(tables, "mProduceRankAdvice", _produceRankAdvices);
    load(tables, "mProduceObservation", _produceObservations);
    load(tables, "mProduceExtraBattleAppearance", _produceExtraBattleAppearances);
    load(tables, "mEvent", _events);
    load(tables, "mPointEvent", _pointEvents);
    load(tables, "mPointEventPointType", _pointEventPointTypes);
    load(tables, "mThemeEvent", _themeEvents);
    load(tables, "mThemeEventCharacterEventBonus", _themeEventCharacterEventBonuses);
    load(tables, "mThemeEventReward", _themeEventRewards);
    load(tables, "mThemeEventChangeBgm", _themeEventChangeBgms);
    load(tables, "mBoosterEvent", _boosterEvents);
    load(tables, "mProduceTataraCharacterSpartaCoefficient", _produceTataraCharacterSpartaCoefficients);
    load(tables, "mProduceTataraKillEnemyCountBonus", _produceTataraKillEnemyCountBonuses);
    load(tables, "mProduceTataraContinuousTrainingCount", _produceTataraContinuousTrainingCounts);
    load(tables, "mProduceTataraRaritySpartaCoefficient", _produceTataraRaritySpartaCoefficients);
    load(tables, "mNovelBg", _novelBackgrounds);
    load(tables, "mProduceRankFirstTimeReward", _produceRankFirstTimeRewards);
    load(tables, "mProduceRecommendLevel", _produceRecommendLevels);
    load(tables, "mTrainerSkill", _trainerSkills);
    load(tables, "mPvpEventRank", _pvpEventRanks);
    load(tables, "mPvpEventRankingReward", _pvpEventRankingRewards);
    load(tables, "mPvpEventBoxGacha", _pvpEventBoxGachas);
    load(tables, "mPvpEventBoxGachaReward", _pvpEventBoxGachaRewards);
    load(tables, "mPvpEventWinStreakBonus", _pvpEventWinStreakBonuses);
    load(tables, "mProduceConsumeEnergy", _produceConsumeEnergies);
    load(tables, "mChallengeQuestStageConsumeEnergy", _challengeQuestStageConsumeEnergies);
    load(tables, "mQuestStageConsumeEnergy", _questStageConsumeEnergies);
    load(tables, "mProducePointConversion", _producePointConversions);
    load(tables, "mProducePointConversionGroup", _producePointConversionGroups);
    load(tables, "mQuestBattleCharacterRestriction", _questBattleCharacterRestrictions);
    load(tables, "mBattleCharacterRestrictionCondition", _battleCharacterRestrictionConditions);
    load(tables, "mGuildPolicy", _guildPolicies);
    load(tables, "mGuildPolicyChoice", _guildPolicyChoices);
    load(tables, "mGuildConfig", _guildConfigs);
    load(tables, "mGuildRole", _guildRoles);
}

std::vector<const CharacterGroup*> Data::findCharacterGroupsComicReadable() const {
    return findAll(_characterGroups, [this](const CharacterGroup& group) {
        // Only the first id counts: with comics 12 and 15, a group is left out once the term of 12
        // is over, even if 15 is still open. Groups without comics, or whose first id is unknown,
        // end up with null and are left out too.
        const Comic* comic = group.comicIds.empty() ? nullptr : findComic(group.comicIds.front());
        return comic && UnixTime::getInstance()->isValidTerm(comic->startDatetime, comic->endDatetime);
    });
}

// Works in two passes, so characters who have the skill from the start come before those who can
// learn it. A skill that nobody has gives an empty list.
std::vector<int32_t> Data::findCharacterIdsBySkill(int32_t skillId) const {
    std::vector<int32_t> characterIds;
    for (const DefaultSkill& skill : _defaultSkills)
        if (skill.skillId == skillId) characterIds.push_back(skill.characterId);
    for (const ProduceScriptConfig& config : _produceScriptConfigs) {
        // The characters are added once for each matching choice. If one script offers the skill
        // twice to characters 7 and 9, the list gets 7, 9, 7, 9, and all four stay.
        for (const auto& choice : {config.attackSkill, config.defenseSkill, config.supportSkill}) {
            if (!choice.skill || choice.skill->skillId != skillId) continue;
            for (const ProduceCharacterScript& script : _produceCharacterScripts)
                if (script.script && script.script->scriptId == config.scriptId) characterIds.push_back(script.characterId);
        }
    }
    // Drops a value equal to the one just before it: 7, 7, 9, 7 becomes 7, 9, 7. Callers must
    // expect the rest. Sorting first would remove them too, but lose the order of the two passes.
    characterIds.erase(std::unique(characterIds.begin(), characterIds.end()), characterIds.end());
    return characterIds;
}

}  // namespace talvek::parameter::master
