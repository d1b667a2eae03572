#include "app/parts/quest/QuestAreaInfo.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

using Enemy = QuestAreaInfo::StageInfo::Enemy;

constexpr size_t MAX_SHOWN_ENEMIES = 3;

// In the order in which they first appear.
std::vector<Enemy> countEnemies(const master::QuestStage* stage) {
    const master::Data* const rules = master::Data::getInstance();
    std::vector<Enemy> kinds;
    for (const auto* const group : rules->findQuestStageEnemyGroups(stage)) {
        if (group->additionalBossFlag) continue;
        for (const master::QuestStageEnemy* const row : rules->findQuestStageEnemies(group)) {
            const auto isSame = [row](const Enemy& kind) { return kind.enemy->characterId == row->characterId; };
            const auto known = std::find_if(kinds.begin(), kinds.end(), isSame);
            if (known == kinds.end())
                kinds.push_back({row, 1});
            else
                ++known->count;
        }
    }
    return kinds;
}

}  // namespace

void QuestAreaInfo::StageInfo::setData(const master::QuestStage* newStage) {
    stage = newStage;
    std::vector<Enemy> kinds = countEnemies(stage);
    const auto boss = std::find_if(kinds.rbegin(), kinds.rend(), [](const Enemy& kind) { return kind.enemy->bossFlag; });
    hasBoss = boss != kinds.rend();
    if (hasBoss) {
        shownEnemies = {*boss};
        return;
    }
    std::stable_sort(kinds.begin(), kinds.end(), [](const Enemy& a, const Enemy& b) { return a.count > b.count; });
    kinds.resize(std::min(kinds.size(), MAX_SHOWN_ENEMIES));
    shownEnemies = std::move(kinds);
}

bool QuestAreaInfo::StageInfo::isReleased() const { return parameter::QuestHelper::isQuestStageReleased(stage); }

bool QuestAreaInfo::StageInfo::hasNoClearsLeftToday() const {
    if (area->areaType == master::QuestArea::Type::BOOST) return AppData::getInstance()->_boostQuestClearableCount == 0;
    return area->dailyClearableCount > 0 &&
           user::Data::getInstance()->getNumberOfQuestAreaClearCount(area->questAreaId) >= area->dailyClearableCount;
}

bool QuestAreaInfo::StageInfo::isUsedUp() const { return user::Data::getInstance()->isQuestClearableCountZero(stage); }

void QuestAreaInfo::setDifficulty(parameter::DifficultyType newDifficulty) {
    difficulty = newDifficulty;
    stages.clear();
    for (const master::QuestStage* const stage : master::Data::getInstance()->getQuestStageList(area->questAreaId, difficulty)) {
        const auto info = std::make_shared<StageInfo>();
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
