/*
 * Builds a tower from the rule tables and tracks how far the player has come. The constructor puts
 * stage rows and enemy units on their floors and collects the rewards; `updateProgress` must
 * follow to order the rewards and set the energy costs, and again when the player's record
 * changes. `createEnemies` makes new enemies on each call, and the caller owns them. Rule rows are
 * held by pointer, so the tables must stay put while a tower lives.
 */
#include "app/parameter/Tower.h"

#include <algorithm>

#include "app/parameter/Commonest.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::tower {

namespace {

using Group = master::ChallengeQuestStageEnemyGroup;

constexpr auto KEY_PLAYER_DECK = "QUEST_CHALLENGE_KEY_UD_PLAYER_DECK";
// A higher number in the tables is a slip.
constexpr int MAX_WAVES = 100;
constexpr size_t THUMBNAIL_COUNT = 3;

int getEnemyLevel(const master::ChallengeQuest& quest, int layer) {
    for (const auto& row : rules().getChallengeQuestStageEnemyLevels()) {
        const bool isOfQuest = row.difficultyType == quest.difficultyType && row.challengeQuestId == quest.challengeQuestId;
        if (isOfQuest && row.challengeQuestLayerOrder == layer) return row.enemyLevel;
    }
    // A layer without a row gets level 1.
    return 1;
}

std::vector<const master::CharacterStatus*> getLayerStatuses(const master::ChallengeQuest& quest, int layer) {
    std::vector<const master::CharacterStatus*> statuses;
    for (const auto& row : rules().getChallengeQuestLayerStatuses())
        if (row.challengeQuestLayerStatusGroupId == quest.challengeQuestLayerStatusGroupId &&
            row.challengeQuestLayerOrder == layer)
            statuses.push_back(&row);
    return statuses;
}

void applyStyle(user::BattleCharacter& enemy, int styleGroupId) {
    const master::Character& character = *enemy.master;
    if (!character.style) return;
    for (const auto& row : rules().getChallengeQuestStyleStatuses()) {
        if (row.challengeQuestStyleStatusGroupId != styleGroupId || row.rarityType != character.rarityType) continue;
        if (master::StyleType(row.styleType) != character.style->styleType) continue;
        const auto type = master::BattleStatusType(row.battleStatusType);
        // Rows for statuses outside this range are passed over. Each match multiplies what the
        // status holds by then, so two rows for the same one combine: factors of 1.5 and 2 make 3.
        if (type >= master::BattleStatusType::HP && type <= master::BattleStatusType::EFFECT_HIT_RATE)
            enemy.setStatus(type, enemy.getStatus(type) * row.coefficientValue);
    }
}

void equip(user::BattleCharacter& enemy, const Group& group) {
    const auto isOwn = [&](const auto& row) {
        return row.challengeQuestEnemyGroupId == group.challengeQuestEnemyGroupId && row.internalId == group.internalId;
    };
    std::vector<const master::EnemySkill*> skills;
    for (const auto& row : rules().getChallengeQuestStageEnemySkills())
        if (isOwn(row)) skills.push_back(&row);
    enemy.swapEnemySkills(skills);
    for (const auto& row : rules().getChallengeQuestStageEnemyRunes())
        if (isOwn(row)) enemy.setRune(row.rune);
}

// Null for a character that the tables lack.
std::unique_ptr<user::BattleCharacter> createEnemy(const master::ChallengeQuest& quest, int layer, const Group& group) {
    const master::Character* const character = rules().findCharacterById(group.characterId);
    if (!character) return nullptr;
    auto enemy = std::make_unique<user::BattleCharacter>();
    // The setter keeps its own list of statuses, as the enemy outlives this call. It and the hook
    // are in place before `setEnemy` hands over the character and level.
    enemy->parameterSetter = [statuses = getLayerStatuses(quest, layer)](user::BattleCharacter* fighter, int level) {
        fighter->setParameter(statuses, level);
    };
    enemy->parameterHook = [styleGroupId = quest.challengeQuestStyleStatusGroupId](user::BattleCharacter* fighter) {
        applyStyle(*fighter, styleGroupId);
    };
    master::PvpEnemy row;
    row.characterId = character->characterId;
    row.level = getEnemyLevel(quest, layer);
    enemy->setEnemy(&row);
    equip(*enemy, group);
    return enemy;
}

}  // namespace

int getNextFloor(const master::ChallengeQuest* quest) {
    const auto* const progress = player().findQuestChallengeStage(quest);
    // A record of 12 cleared floors gives 13, no record gives 1. After the last floor the result
    // is TOP_FLOOR + 1, which is no floor: don't look up a stage with it.
    return progress ? std::clamp(progress->clearedMaxChallengeQuestStageId, 0, TOP_FLOOR) + 1 : 1;
}

void Reward::validateRewardParam() {
    if (rewards.empty()) rewards = rules().findRewards(rewardGroupId);
}

// --- The tower.

std::vector<std::unique_ptr<Quest>> Quest::createRunning() {
    std::vector<std::unique_ptr<Quest>> quests;
    for (const auto& row : rules().getChallengeQuests())
        if (UnixTime::getInstance()->isValidTerm(row.startDatetime, row.endDatetime))
            quests.push_back(std::make_unique<Quest>(&row));
    return quests;
}

Quest::Quest(const parameter::master::ChallengeQuest* record) : master(record) {
    for (int floor = 1; floor <= TOP_FLOOR; ++floor) stages[floor - 1].floor = floor;
    for (const auto& row : rules().getChallengeQuestStages()) {
        StageDef* const stage = findStage(row.challengeQuestLayerOrder, row.challengeQuestInlayerStageOrder);
        if (stage && row.difficultyType == master->difficultyType) stage->stage = &row;
    }
    for (const auto& row : rules().getChallengeQuestLayerEnemies())
        if (row.challengeQuestId == master->challengeQuestId && row.difficultyType == master->difficultyType) addEnemyUnits(row);
    for (const auto& row : rules().getChallengeQuestStageRewards())
        if (row.challengeQuestStageRewardGroupId == master->challengeQuestStageRewardGroupId)
            rewards.push_back({{}, row.rewardGroupId, int16_t(row.questStageIdFrom), int16_t(row.questStageIdTo)});
}

StageDef* Quest::findStage(int layer, int orderInLayer) {
    if (layer < 1 || layer > LAYER_COUNT || orderInLayer < 1 || orderInLayer > FLOORS_PER_LAYER) return nullptr;
    // Layers and orders count from 1, the array from 0. If a layer had 10 floors, the second of
    // layer 3 would be at 2 * 10 + 2 - 1 = 21, which is floor 22.
    return &stages[(layer - 1) * FLOORS_PER_LAYER + orderInLayer - 1];
}

void Quest::addEnemyUnits(const parameter::master::ChallengeQuestLayerEnemy& layer) {
    for (const auto& unit : rules().getChallengeQuestStageEnemyUnits()) {
        if (unit.challengeQuestEnemyUnitId != layer.challengeQuestEnemyUnitId) continue;
        StageDef* const stage = findStage(layer.challengeQuestLayerOrder, unit.challengeQuestInlayerStageOrder);
        if (!stage || unit.wave < 1 || unit.wave > MAX_WAVES) continue;
        stage->enemyUnits.push_back(&unit);
        // The highest wave number decides, so a number left out in the tables makes an empty wave.
        stage->waveCount = std::max(stage->waveCount, unit.wave);
    }
}

void Quest::updateProgress() {
    nextFloor = getNextFloor(master);
    // Rewards still to be reached drop by TOP_FLOOR and thus behind the passed ones; within both
    // parts the higher floor comes first. With floor 13 next, rewards for 10, 12, 15 and 20 end up
    // as 12, 10, 20, 15. A range counts as passed once its last floor is.
    for (Reward& reward : rewards) reward.sortKey = reward.fromFloor - (nextFloor <= reward.toFloor ? TOP_FLOOR : 0);
    std::stable_sort(rewards.begin(), rewards.end(), [](const Reward& a, const Reward& b) { return a.sortKey > b.sortKey; });
    // Floors already cleared cost nothing, nor do those without a stage row.
    for (StageDef& def : stages) def.consumeEnergy = def.stage && def.floor >= nextFloor ? def.stage->getConsumeEnergy() : 0;
}

Reward* Quest::findRewardOf(int floor) {
    // Rewards for a range of floors don't count here. The pointer leads into `rewards`, which
    // `updateProgress` reorders, so don't keep it across that call.
    for (Reward& reward : rewards)
        if (reward.fromFloor == floor && reward.toFloor == floor) return &reward;
    return nullptr;
}

// --- Its enemies.

Enemies Quest::createEnemies(int floor) const {
    const StageDef& def = getStage(floor);
    Enemies enemies;
    enemies.waves.resize(def.waveCount);
    for (const auto* const unit : def.enemyUnits) {
        for (const Group& group : rules().getChallengeQuestStageEnemyGroups()) {
            if (group.challengeQuestEnemyGroupId != unit->challengeQuestEnemyGroupId) continue;
            auto character = createEnemy(*master, getLayerOf(floor), group);
            if (!character) continue;
            // Taken before the move below; the pointer stays good because only the ownership
            // moves, not the character. With several flagged, the last one counts.
            if (group.bossFlag) enemies.boss = character.get();
            // The index is in range because `addEnemyUnits` lets in no wave below 1 and raises
            // `waveCount` to the highest.
            enemies.waves[unit->wave - 1].push_back({&group, std::move(character)});
        }
    }
    return enemies;
}

bool Enemies::isEmpty() const {
    // Also true without any waves. Waves can be empty though the floor has units, as characters
    // missing from the tables are skipped.
    return std::all_of(waves.begin(), waves.end(), [](const auto& wave) { return wave.empty(); });
}

std::vector<user::BattleCharacter*> Enemies::getEnemyThumbnailTargets() const {
    // With a boss the list stays empty, and the caller has `boss` instead.
    if (boss) return {};
    std::vector<user::BattleCharacter*> all;
    for (const auto& wave : waves)
        for (const Enemy& enemy : wave) all.push_back(enemy.character.get());
    return pickCommonest(all, THUMBNAIL_COUNT, [](const user::BattleCharacter* enemy) { return enemy->master; });
}

void savePlayerDeck(const std::vector<int64_t>& ids) {
    LocalStorage::getInstance()->setStringForKey(KEY_PLAYER_DECK, StringUtil::toString(ids, ','));
}

std::vector<int64_t> loadPlayerDeck() {
    // The separator must be the one used for saving.
    return StringUtil::splitToLong(LocalStorage::getInstance()->getStringForKey(KEY_PLAYER_DECK, ""), ',');
}

}  // namespace talvek::parameter::tower
