#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parameter/master/QuestTables.h"
#include "app/parameter/user/Reward.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::master {
class UserLevel;
}

namespace talvek::api {

// An enemy of a stage. The boss is known before the battle.
struct QuestStartEnemyRequest {
    // From 1, and none is left out.
    int32_t wave = 1;
    int32_t rank = 0;
    bool bossFlag = false;
};

// Opens a battle on a stage. The server has decided by then what each enemy drops.
class QuestStart : public ApiHttp {
public:
    // Of the enemy at that place within its wave, from 1.
    struct Drop {
        int32_t wave = 0;
        int32_t internalId = 0;
        scene::BattleRecords::Reward reward;
    };
    // Boosters: that of coins, then that of strength balls.
    std::function<void(std::vector<Drop>&&, std::vector<parts::ActiveBoosterType>&&)> _onGotResponse;
    std::function<void()> _onError;

    static QuestStart* create() { return make<QuestStart>(); }
    // The party by slot; a slot may be empty. The enemies in their waves' order.
    void request(const parameter::master::QuestStage* stage, const std::vector<parameter::user::BattleCharacter*>& party,
                 const std::vector<std::shared_ptr<QuestStartEnemyRequest>>& enemies);
};

// Reports how the battle went. The caller sets the callbacks, and reads the answer with the help of this class.
class QuestFinish : public ApiHttp {
public:
    static QuestFinish* create() { return make<QuestFinish>(); }
    void request(const parameter::master::QuestStage* stage, const scene::BattleResult& result);

    // Enough for neither a character nor a rune.
    static std::unique_ptr<parameter::user::Reward> makeFirstClearReward(const VariantMap& map);
    // One that may also be a character or a rune.
    static std::unique_ptr<parameter::user::Reward> makeReward(const VariantMap& map);
    // Energies, and the experience gained: the next level to reach, null at the highest.
    static const parameter::master::UserLevel* applyUserState(const VariantMap& map);
};

// Buys another try after a defeat, and books the gems that are left.
class QuestContinue : public ApiHttp {
public:
    static QuestContinue* create() { return make<QuestContinue>(); }
    void request(const parameter::master::QuestStage* stage, const std::function<void()>& onPaid = nullptr);
};

// Other players' fighters that may join a party: first those of the players that this one follows.
class QuestSupporterListGet : public ApiHttp {
public:
    std::function<void(std::vector<std::shared_ptr<parameter::user::BattleCharacter>>&&)> _onGotResponse;

    static QuestSupporterListGet* create() { return make<QuestSupporterListGet>(); }
    void request();
};

// Which characters and which skills clear a stage most. The caller sets the callbacks.
class QuestCharacterRankGet : public ApiHttp {
public:
    static QuestCharacterRankGet* create() { return make<QuestCharacterRankGet>(); }
    void request(int questAreaId, int questStageId);
};
class QuestSkillRankGet : public ApiHttp {
public:
    static QuestSkillRankGet* create() { return make<QuestSkillRankGet>(); }
    void request(int questAreaId, int questStageId);
};

}  // namespace talvek::api
