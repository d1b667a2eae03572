#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "app/parameter/user/FollowUser.h"

namespace talvek {

namespace parameter::master {
class QuestStage;
}
namespace parameter::user {
class ProduceCharacter;
}

namespace appdata {

// What the player did or chose last, so that screens open with it.
class PlayerChoices {
public:
    // Null without one, or when the quest is no more.
    const parameter::master::QuestStage* getLastPlayedQuestStage();
    void setLastPlayedQuestStage(const parameter::master::QuestStage* stage);

    // Which enemies a slot attacks first.
    const std::vector<uint8_t>& getAttackTargetPriority(int slot);
    void setAttackTargetPriority(int slot, const std::vector<uint8_t>& list);

    // Runs started today, by produce id.
    int getProduceStartCountToday(int produceId) const;
    void setProduceStartCountToday(int produceId, int count) { _produceStartCountToday[produceId] = count; }
    // Other players' characters for the next run, as the server last listed them.
    std::vector<std::shared_ptr<parameter::user::ProduceCharacter>> produceSupporters;
    void setProduceAutoPlay(bool isAuto) { _isProduceAuto = isAuto; }
    bool isProduceAuto() const { return _isProduceAuto; }

    // Players whom to follow: asked for once an hour.
    bool canCallRecommendApi() const;
    void updateRecommendApiCallTime();
    void resetRecommendApiCallTime() { _recommendApiCalledAt = 0; }
    void setRecommendFollowUserList(const std::vector<parameter::user::FollowUser>& list) { _recommendFollowUsers = list; }
    std::vector<parameter::user::FollowUser>& getRecommendFollowUserList() { return _recommendFollowUsers; }

protected:
    // The rules were built anew.
    void forgetQuestStage() { _lastPlayedQuestStage = nullptr; }

private:
    const parameter::master::QuestStage* _lastPlayedQuestStage = nullptr;
    std::map<int, std::vector<uint8_t>> _attackTargetPriorities;
    std::map<int, int> _produceStartCountToday;
    std::vector<parameter::user::FollowUser> _recommendFollowUsers;
    int64_t _recommendApiCalledAt = 0;
    bool _isProduceAuto = false;
};

}  // namespace appdata

}  // namespace talvek
