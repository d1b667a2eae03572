/*
 * Gathers what the stage list shows for one area and difficulty, and decides whether a stage can
 * be played. setDifficulty() rebuilds the list from the rules, and each entry derives its boss and
 * its shown enemies from the stage's enemy groups. Release and clear counts are not stored but
 * asked for on each call, so they follow the player's progress without a rebuild.
 */
#include "app/parts/quest/QuestAreaInfo.h"

#include <set>

#include "app/AppData.h"
#include "app/parameter/Commonest.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

using Enemies = std::vector<const master::QuestStageEnemy*>;

constexpr size_t MAX_SHOWN_ENEMIES = 3;

Enemies findUsualEnemies(const master::QuestStage* stage) {
    Enemies enemies;
    for (const auto* const group : rules().findQuestStageEnemyGroups(stage)) {
        if (group->additionalBossFlag) continue;
        for (const auto* const enemy : rules().findQuestStageEnemies(group)) enemies.push_back(enemy);
    }
    return enemies;
}

// The last boss that is the first of its kind; one that has been met as a common enemy is none.
const master::QuestStageEnemy* findBoss(const Enemies& enemies) {
    const master::QuestStageEnemy* boss = nullptr;
    std::set<int> met;
    // Rows for character 7 (common), 7 (boss) and 9 (boss) yield the row of 9; without that row
    // there is no boss.
    for (const auto* const enemy : enemies)
        if (met.insert(enemy->characterId).second && enemy->bossFlag) boss = enemy;
    return boss;
}

}  // namespace

bool hasClearsLeftToday(const master::QuestArea& area) {
    // The map may have been open since yesterday.
    appData().checkLastHomeDate();
    // Only 0 closes the area; a negative count leaves it open.
    if (area.areaType == master::QuestArea::Type::BOOST) return appData()._boostQuestClearableCount != 0;
    // A limit of 0 or less means no limit. With a limit of 3, two clears leave one more and three
    // leave none.
    return area.dailyClearableCount <= 0 || player().getNumberOfQuestAreaClearCount(area.questAreaId) < area.dailyClearableCount;
}

void QuestAreaInfo::StageInfo::setData(const master::QuestStage* newStage) {
    stage = newStage;
    const Enemies enemies = findUsualEnemies(stage);
    boss = findBoss(enemies);
    // Rows of the same character count as one kind, whatever else differs between them.
    const auto kindOf = [](const master::QuestStageEnemy* enemy) { return enemy->characterId; };
    shownEnemies = boss ? Enemies{boss} : parameter::pickCommonest(enemies, MAX_SHOWN_ENEMIES, kindOf);
}

bool QuestAreaInfo::StageInfo::isReleased() const { return parameter::QuestHelper::isQuestStageReleased(stage); }

bool QuestAreaInfo::StageInfo::isUsedUp() const { return player().isQuestClearableCountZero(stage); }

// Needs area to be set. The old entries are dropped, so a pointer from find() stays valid only
// while someone else shares that entry.
void QuestAreaInfo::setDifficulty(parameter::DifficultyType newDifficulty) {
    difficulty = newDifficulty;
    stages.clear();
    for (const master::QuestStage* const stage : rules().getQuestStageList(area->questAreaId, difficulty)) {
        const auto info = std::make_shared<StageInfo>();
        // getName() and isLocked() dereference the area, so each entry needs its own pointer to
        // it.
        info->area = area;
        info->setData(stage);
        stages.push_back(info);
    }
}

const QuestAreaInfo::StageInfo* QuestAreaInfo::find(const master::QuestStage* stage) const {
    for (const auto& info : stages)
        if (info->stage == stage) return info.get();
    return nullptr;
}

}  // namespace talvek::parts
