/*
 * Finds what waits in a quest stage: its enemies and its rewards. A stage leads to its waves, a
 * wave by its enemy group id to the enemies, and an enemy by that id and its internal id to skills
 * and runes. Rewards go from the stage to the one reward group in force, then to its entries and
 * on to the reward rows, which come from `rules()`. The methods for a whole area repeat this for
 * each of its stages. Results point to the rows of the tables, so they last only as long as those
 * do.
 */
#include "app/parameter/master/QuestEnemyTables.h"

#include <unordered_set>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

namespace {
// Works on its own copy of the list, so it can drop entries in place. The rewards that stay keep
// their order.
std::vector<const Reward*> onlyAwakening(std::vector<const Reward*> rewards) {
    const auto other = [](const Reward* reward) { return !reward->getCharacterAwaken(); };
    rewards.erase(std::remove_if(rewards.begin(), rewards.end(), other), rewards.end());
    return rewards;
}
}  // namespace

void QuestStageEnemyGroup::read(const VariantMap& row, const Data&) {
    // Fills in the stage that the row belongs to, which the lookups below compare with `group ==
    // *stage`.
    readId(row);
    wave = rowInt(row, "wave");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
    rate = rowFloat(row, "rate");
    additionalBossFlag = rowBool(row, "additionalBossFlag");
    locatorPath = rowText(row, "locatorPath");
}

void QuestStageEnemy::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    level = rowInt(row, "level");
    internalId = rowInt(row, "internalId");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
    bossFlag = rowBool(row, "bossFlag");
    knockDownFlag = rowBool(row, "knockDownFlag");
}

void EnemySkill::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    skillId = rowInt(row, "skillId");
    level = rowInt(row, "level");
    slot = rowInt(row, "slot");
}

void QuestStageEnemySkill::read(const VariantMap& row, const Data& data) {
    // Reads the fields of the base class, among them the internal id that the lookup needs. The
    // class name in front is necessary: without it the method would call itself without end.
    EnemySkill::read(row, data);
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
}

void QuestStageEnemyRune::read(const VariantMap& row, const Data& data) {
    // The internal id of the rune comes from here, too. Without it `findQuestStageEnemyRunes`
    // could not match the rune to its enemy.
    EnemyRune::read(row, data);
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
}

// Links a reward group of a stage to a group of rewards. `findQuestStageRewards` does not look at
// the rate and lists entries whatever their chance.
void QuestStageReward::read(const VariantMap& row, const Data&) {
    questStageRewardGroupId = rowInt64(row, "questStageRewardGroupId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    rate = rowFloat(row, "rate");
}

void QuestStageRewardGroup::read(const VariantMap& row, const Data&) {
    readId(row);
    questStageRewardGroupId = rowInt64(row, "questStageRewardGroupId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void QuestStageFirstClearReward::read(const VariantMap& row, const Data&) {
    readId(row);
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

std::vector<const QuestStageEnemyGroup*> QuestEnemyTables::findQuestStageEnemyGroups(const QuestStage* stage) const {
    return findAll(_questStageEnemyGroups, [=](const QuestStageEnemyGroup& group) { return group == *stage; });
}

// Like `findQuestStageEnemyGroups`, but waves marked for an additional boss are left out.
std::vector<const QuestStageEnemyGroup*> QuestEnemyTables::findQuestStageEnemyGroupsWithoutAdditionalWave(
    const QuestStage* stage) const {
    return findAll(_questStageEnemyGroups,
                   [=](const QuestStageEnemyGroup& group) { return group == *stage && !group.additionalBossFlag; });
}

std::vector<const QuestStageEnemy*> QuestEnemyTables::findQuestStageEnemies(const QuestStageEnemyGroup* group) const {
    return findAll(_questStageEnemies,
                   [=](const QuestStageEnemy& enemy) { return enemy.questEnemyGroupId == group->questEnemyGroupId; });
}

// The group id alone would bring the skills of the whole group. The internal id tells its members
// apart, so two enemies with the same character can have different skills.
std::vector<const EnemySkill*> QuestEnemyTables::findQuestStageEnemySkills(const QuestStageEnemy* enemy) const {
    // Filled by hand because the list holds pointers to the base class, and a vector of pointers
    // to the derived class does not convert to it.
    std::vector<const EnemySkill*> skills;
    for (const QuestStageEnemySkill& skill : _questStageEnemySkills)
        if (skill.questEnemyGroupId == enemy->questEnemyGroupId && skill.internalId == enemy->internalId)
            skills.push_back(&skill);
    return skills;
}

std::vector<const EnemyRune*> QuestEnemyTables::findQuestStageEnemyRunes(const QuestStageEnemy* enemy) const {
    std::vector<const EnemyRune*> runes;
    for (const QuestStageEnemyRune& rune : _questStageEnemyRunes)
        if (rune.questEnemyGroupId == enemy->questEnemyGroupId && rune.internalId == enemy->internalId) runes.push_back(&rune);
    return runes;
}

// Lists what the stage can give at present. Only one reward group counts, the newest in force,
// even if the terms of several overlap. The same reward can appear twice when two entries lead to
// it.
std::vector<const Reward*> QuestEnemyTables::findQuestStageRewards(const QuestStage* stage) const {
    std::vector<const Reward*> rewards;
    // A group without a start is not in use.
    const QuestStageRewardGroup* group = findNewestInForce(
        _questStageRewardGroups, [=](const QuestStageRewardGroup& row) { return row == *stage && row.startDatetime > 0; });
    // Without a group in force the stage has no rewards, and the list stays empty.
    if (!group) return rewards;
    for (const QuestStageReward* entry : _questStageRewardIndex.find(group->questStageRewardGroupId)) {
        // Held in a variable so that both ends of the range below belong to the same list.
        const auto found = rules().findRewards(entry->rewardGroupId);
        rewards.insert(rewards.end(), found.begin(), found.end());
    }
    return rewards;
}

std::vector<const Reward*> QuestEnemyTables::findQuestStageAwakenRewards(const QuestStage* stage) const {
    return onlyAwakening(findQuestStageRewards(stage));
}

// Joins the rewards of the stages and names each one once, in the order in which they first turn
// up. If one stage gives A and B and the next B and C, the result is A, B, C.
std::vector<const Reward*> QuestEnemyTables::findQuestAreaRewards(const QuestArea* area, DifficultyType difficulty) const {
    std::vector<const Reward*> rewards;
    // Only remembers what is already in the list, since a set keeps no order. It compares
    // addresses, so two separate rows with the same content both stay.
    std::unordered_set<const Reward*> listed;
    for (const QuestStage* stage : rules().findQuestStagePtrList(area->questAreaId, difficulty))
        for (const Reward* reward : findQuestStageRewards(stage))
            if (listed.insert(reward).second) rewards.push_back(reward);
    return rewards;
}

std::vector<const Reward*> QuestEnemyTables::findQuestAreaAwakenRewards(const QuestArea* area, DifficultyType difficulty) const {
    return onlyAwakening(findQuestAreaRewards(area, difficulty));
}

// Stops at the first rune instead of collecting the rewards of the area. As it asks for groups in
// force, the answer can change with time.
bool QuestEnemyTables::hasQuestAreaRuneReward(int32_t questAreaId, DifficultyType difficulty) const {
    for (const QuestStage* stage : rules().findQuestStagePtrList(questAreaId, difficulty))
        for (const Reward* reward : findQuestStageRewards(stage))
            if (reward->giftType == GiftType::RUNE) return true;
    return false;
}

bool QuestEnemyTables::hasGemInTheQuestStageFirstClearReward(const QuestStageID* stage) const {
    for (const QuestStageFirstClearReward& row : _questStageFirstClearRewards) {
        // Compares area and difficulty only, so one fitting row within them is enough for the
        // answer.
        if (row.questAreaId != stage->questAreaId || row.difficultyType != stage->difficultyType) continue;
        const Reward* reward = rules().findReward(row.rewardGroupId);
        // A row whose reward is not found is passed over, and the search goes on with the next.
        if (reward && Reward::isGem(reward->giftType)) return true;
    }
    return false;
}

}  // namespace talvek::parameter::master
