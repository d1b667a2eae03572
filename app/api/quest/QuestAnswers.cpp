#include "app/api/quest/QuestAnswers.h"

#include "app/api/quest/ApiQuest.h"
#include "app/parameter/SafeMap.h"

namespace talvek::api {

using parameter::getSafeMap;

namespace {

std::unique_ptr<parameter::user::Reward> readReward(const VariantMap& answer, const char* key) {
    const VariantMap& reward = getSafeMap(answer, key);
    return reward.empty() ? nullptr : QuestFinish::makeReward(reward);
}

// There is one, or a list of them.
QuestRewards readFirstClearRewards(const VariantValue& given) {
    QuestRewards rewards;
    for (const VariantValue& entry : given.asVector().empty() ? VariantVector(1, given) : given.asVector())
        if (!entry.asMap().empty()) rewards.push_back(QuestFinish::makeReward(entry.asMap()));
    return rewards;
}

}  // namespace

QuestEnd readQuestEnd(const VariantMap& answer) {
    QuestEnd end;
    end.firstClearRewards = readFirstClearRewards(answer.at("fcr"));
    end.drop = readReward(answer, "r");
    end.additionalFirstClearReward = readReward(answer, "addFirstClearReward");
    end.themeEventReward = readReward(answer, "themeEventReward");
    if (const VariantMap& points = getSafeMap(answer, "themeEventPoint"); !points.empty())
        end.themeEventPoints = {points.at("eventId").asInt(), points.at("getPoint").asInt(), points.at("totalPoint").asInt()};
    if (answer.count("qlc")) end.boostClearsLeft = answer.at("qlc").asInt();
    end.userState = getSafeMap(answer, "us");
    end.loseAdvice = getSafeMap(answer, "qla");
    return end;
}

}  // namespace talvek::api
