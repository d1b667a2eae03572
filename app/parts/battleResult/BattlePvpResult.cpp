/*
 * Reports the end of an arena battle to the server, books the answer into the player's data and
 * then shows the result. processPvpResult picks the request by isRival; on success the answer goes
 * through bookAmounts and then bookRivalBattle or bookMatch, and a BattlePvpResult is added to the
 * battle. Its setup queues the panels one after another, each handed a done that lets the next
 * begin, and the last step calls _finishCallback, which leaves the battle. A failed request leads
 * to the same exit without the panels.
 */
#include "app/parts/battleResult/BattlePvpResult.h"

#include "app/api/event/EventAnswers.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/api/pvp/PvpAnswers.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/pvp/PvpBattleResult.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Variant.h"
#include "engine/scene/Engine.h"
#include "lib/Api/ApiBase.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr int DEFAULT_LEADER_ID = 101401;

// An empty function becomes a change to the arena's scene, so callers need not check before
// calling.
std::function<void()> orToArena(const std::function<void()>& then) {
    if (then) return then;
    return [] { scene::Manager::getInstance()->changeScene("PvpTop"); };
}

BattlePvpResult::PvpInfo bookMatch(const scene::BattleResult& result, const VariantMap& answer, int leaderId,
                                   const user::BattleLog* log) {
    const auto [own, enemy, gained] = api::pvp_answers::readMatchEnd(answer);

    BattlePvpResult::PvpInfo info;
    info.ownRateBefore = own.before;
    info.ownRateAfter = own.after;
    // Read before updatePrice adds the gain: with 100 points and 20 gained, the panel goes from
    // 100 to 120.
    info.ownPointBefore = int(player().pvpPoint);
    info.ownPointAfter = info.ownPointBefore + gained;
    info.enemyName = result.argument->enemyName;
    info.enemyLevel = result.argument->enemyUserLevel;
    info.enemyLeaderCharacterId = leaderId ? leaderId : DEFAULT_LEADER_ID;
    info.enemyRateBefore = enemy.before;
    info.enemyRateAfter = enemy.after;
    info.enemyLeaderRarity = result.argument->enemyLeaderRank;

    player().updatePrice(master::PriceType::PVP_POINT, gained);
    // Without a log nothing is recorded; otherwise a copy is completed with what is known only
    // now, the outcome and the enemy's new rate.
    if (log) {
        user::BattleLog entry = *log;
        entry.battleResultType = int(result.type);
        entry.userInfo.rate = info.enemyRateAfter;
        user::Pvp::getInstance()->addAttackLog(std::move(entry));
    }
    return info;
}

// Gives what the panel of the battle's amounts has a line for.
scene::Battle::Reward creditRivalRewards(const master::PvpEnemyGroup& group) {
    scene::Battle::Reward told;
    const master::PvpReward* const row = rules().findPvpReward(master::PvpType::RIVAL, group.displayId);
    if (!row) return told;
    for (const master::Reward* const gift : rules().findRewards(row->rewardGroupId)) {
        const user::Reward reward{gift->giftId, gift->giftType, gift->count, 0, {}};
        // Each gift is credited, whatever its type; told sums just coins and free gems. Gifts of
        // 100 coins, an item and 50 coins give told.coin 150.
        player().saveReward(&reward);
        if (gift->giftType == master::GiftType::COIN) told.coin += gift->count;
        if (gift->giftType == master::GiftType::FREE_GEM) told.fg += gift->count;
    }
    return told;
}

scene::Battle::Reward bookRivalBattle(const scene::BattleResult& result, const VariantMap& answer) {
    // For a rival, enemyUserId holds the id of an enemy group.
    const master::PvpEnemyGroup* const group = rules().findPvpEnemyGroup(int(result.argument->enemyUserId));
    if (!group) return {};
    const auto told = result.type == BattleResultType::WIN ? creditRivalRewards(*group) : scene::Battle::Reward();
    const auto lastWinTime = api::pvp_answers::readLastWinTime(answer);
    // Without a win time in the answer the win count stays as it was, though a won battle's gifts
    // are already credited.
    if (!lastWinTime) return told;

    user::PvpWinCount* wins = player().findPvpWinCount(group->pvpEnemyGroupId);
    if (!wins) wins = player().pvpWinCounts.emplace_back(std::make_unique<user::PvpWinCount>()).get();
    wins->pvpEnemyGroupId = group->pvpEnemyGroupId;
    ++wins->winCount;
    wins->lastWinDatetime = *lastWinTime;
    return told;
}

}  // namespace

void BattlePvpResult::setup(const scene::Battle* battle, int levelBefore, int levelAfter, const PvpInfo& info, bool showArenaInfo,
                            const std::vector<ActiveBoosterType>& boosters, bool skipStoryMission) {
    _pvpInfo = info;
    _resultType = battle->getResult().type;
    OneByOne* const steps = start(battle, levelBefore, levelAfter, boosters);
    steps->add(this, &BattlePvpResult::showFixedReward, &BattlePvpResult::showLevelup);
    if (showArenaInfo) steps->add(this, &BattlePvpResult::showPvpInfo);
    if (!skipStoryMission) steps->add(this, &BattlePvpResult::showStoryMission);
    // Ends the queue: it takes done but never calls it.
    steps->add([this](const Done&) { call(_finishCallback); });
}

void BattlePvpResult::showFixedReward(const Done& done) {
    createFixedRewardPanel(done);
    _fixedRewardPanel->open(this, 0);
}

void BattlePvpResult::showPvpInfo(const Done& done) {
    // The panel must exist, so showFixedReward has to run first, as setup arranges. The exchange
    // leaves no pointer to the removed panel behind.
    std::exchange(_fixedRewardPanel, nullptr)->removeFromParent();
    auto* const view = PvpBattleResult::create();
    view->setEnemyInfo(_pvpInfo.enemyName, _pvpInfo.enemyLevel, _pvpInfo.enemyLeaderCharacterId, _pvpInfo.enemyLeaderRarity);
    view->setUserRank(_pvpInfo.ownPointBefore, _pvpInfo.ownPointAfter);
    view->setEnemyRate(_pvpInfo.enemyRateBefore, _pvpInfo.enemyRateAfter);
    view->setUserRate(_pvpInfo.ownRateBefore, _pvpInfo.ownRateAfter);
    view->setResult(_resultType);
    view->_closedCallback = done;
    Engine::getInstance()->runningScene()->addChild(view);
}

void BattlePvpResultParent::processPvpResult(bool isRival, int opponentLeaderCharacterId, user::BattleLog* log,
                                             scene::Battle* battle, const std::vector<ActiveBoosterType>& boosters,
                                             std::function<void()> then) {
    // A given then counts for rivals alone; other matches return to the arena.
    const auto leave = orToArena(isRival ? then : nullptr);
    // Runs when the answer comes, by which time this method may have returned, so it captures by
    // value. The shared_ptr takes over log, which the caller must not delete, and lets the closure
    // be copied as std::function requires.
    const auto book = [=, log = std::shared_ptr<user::BattleLog>(log)](const std::string&, VariantValue& response) {
        const VariantMap& answer = response.asMap();
        const scene::BattleResult& result = battle->getResult();
        const user::UserState& state = player().state;
        // Copied before bookAmounts: state is a reference, so state.level below already gives the
        // level after the battle.
        const int levelBefore = state.level;
        api::pvp_answers::bookAmounts(result.reward, answer);
        BattlePvpResult::PvpInfo info;
        scene::Battle::Reward rivalReward;
        if (isRival)
            rivalReward = bookRivalBattle(result, answer);
        else
            info = bookMatch(result, answer, opponentLeaderCharacterId, log.get());

        auto* const flow = BattlePvpResult::create();
        // Cleared missions would lead away from the arena's lesson, which tells of them at its end.
        const bool isLesson = isRival && !scene::TutorialManager::getInstance()->isEndedPvpBattleTutorial();
        flow->setup(battle, levelBefore, state.level, info, !isRival, boosters, isLesson);
        flow->_reward.add(rivalReward);
        flow->_pointEvent = api::readGainedEventPoints(answer);
        flow->_finishCallback = leave;
        battle->addChild(flow);
    };
    const auto send = [&](auto* request) {
        // The closure holds a bare battle pointer, so whileAlive ties it to the battle's life.
        request->_onSuccess = whileAlive(battle, book);
        onGotBattleResultApiError(request, leave);
        request->request(battle->getResult());
    };
    isRival ? send(api::PvpRivalResult::create()) : send(api::PvpResult::create());
}

// What processPvpResult passes has been through orToArena already and stays unchanged; an empty
// then leads to the arena.
void BattlePvpResultParent::onGotBattleResultApiError(ApiBase* request, const std::function<void()>& then) {
    leaveOnFailure(request, this, PopupFrame::ButtonSprite::Yes, orToArena(then));
}

}  // namespace talvek::parts
