/*
 * Builds the arena's requests and turns the answers into the game's own records. Where a handler
 * is set here, onAnswer takes it before the request goes out, with the keys that the answer must
 * hold. What is to be kept goes into player() or the Pvp singleton before the caller's callback
 * runs, so the callback sees the new state. PvpMatching and PvpFight split this in two: onMatch or
 * onStart has to come before the call that sends. Decks and drops are decoded by pvp_answers.
 */
#include "app/api/pvp/ApiPvp.h"

#include "app/api/ApiUtil.h"
#include "app/api/pvp/PvpAnswers.h"
#include "app/api/quest/BattleReport.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"

namespace talvek::api {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::BattleLog;
using parameter::user::Pvp;
using parameter::user::PvpReward;
using parameter::user::PvpUserInfo;
using pvp_answers::readDeck;
using pvp_answers::readDrops;

// The ranks that rivals can have.
constexpr int MIN_RANK = 1;
constexpr int MAX_RANK = 11;
// The device's own status: the battle is over, and the server hasn't heard of it.
constexpr int TUTORIAL_FOUGHT = 2;

VariantMap deckEntry(size_t number, const BattleCharacter& character) {
    return {{"internalId", number}, {"userBattleCharacterId", character.userBattleCharacterId}};
}

// One field, enemyUserId, serves both kinds of battle: PvpResult sends it as a player's id,
// PvpRivalResult under the key for the group of enemies. result.argument is dereferenced, so it
// must be set.
VariantMap resultParams(const char* enemyKey, const scene::BattleResult& result) {
    return {{enemyKey, result.argument->enemyUserId},
            {"battleResultType", result.type},
            {"dropReward", battle_report::drops(result)},
            {"killEnemies", battle_report::defeatedEnemies(result, MIN_RANK, MAX_RANK)}};
}

// Reads a row of the ranking or of the battle log. The deck stays empty here; for a log, getDetail
// adds it later.
PvpUserInfo readUser(const VariantMap& map) {
    PvpUserInfo user;
    user.name = map.at("un").asString();
    user.level = map.at("ul").asInt();
    user.rate = map.at("pRate").asInt();
    user.rank = map.at("pRank").asInt();
    user.userId = map.at("ui").asLong();
    // The leader may be missing and then stays unset. The character is given its owner's id, so
    // userId has to be read before this.
    if (map.has("lpc")) user.leaderProduceCharacter = ApiUtil::convertToProduceCharacter(map.at("lpc").asMap(), {user.userId});
    return user;
}

std::shared_ptr<PvpReward> readWeeklyReward(const VariantMap& map) {
    const auto weekly = std::make_shared<PvpReward>();
    weekly->pvpTitleId = map.at("pvpTitleId").asInt();
    for (const VariantValue& entry : map.at("rewards").asVector()) {
        parameter::master::Reward reward;
        reward.count = entry.asMap().at("count").asInt();
        reward.giftId = entry.asMap().at("giftId").asInt();
        reward.giftType = parameter::master::GiftType(entry.asMap().at("giftType").asInt());
        weekly->rewards.push_back(reward);
    }
    return weekly;
}

// It is over with this battle, or the request that told so was refused.
bool isTutorialOpen() {
    // Status 2 counts as open even when isEndedPvpBattleTutorial already says otherwise, so an end
    // that the server refused is reported again after the next battle. Without a tutorial record
    // the first test alone decides.
    const auto* const tutorial = ownTutorial();
    return !isEndedPvpBattleTutorial() || (tutorial && tutorial->pvpBattleTutorialStatusType == TUTORIAL_FOUGHT);
}

}  // namespace

void PvpTop::request(const std::function<void()>& callback) {
    onAnswer({"pvpRank", "pvpRate"}, [callback](const VariantMap& answer) {
        parameter::user::UserState& state = player().state;
        state.pvpRank = answer.at("pvpRank").asInt();
        state.pvpRate = answer.at("pvpRate").asInt();
        const VariantVector& weeklyRewards = answer.at("weeklyRewards").asVector();
        // Clears only when new rewards come: an empty list leaves the stored ones in place.
        if (!weeklyRewards.empty()) Pvp::getInstance()->weeklyRewards.clear();
        for (const VariantValue& entry : weeklyRewards) Pvp::getInstance()->pushPvpWeeklyReward(readWeeklyReward(entry.asMap()));
        call(callback);
    });
    // The flag is true as long as no weekly rewards are stored. It is worked out before sending,
    // so the rewards of this answer don't count yet.
    ask("pvp/top", VariantMap{{"firstRequestFlag", Pvp::getInstance()->weeklyRewards.empty()}});
}

void PvpMatching::onMatch(const std::function<void(const Opponent&)>& callback) {
    onAnswer({"eui", "en", "ed"}, [callback](const VariantMap& answer) {
        Opponent opponent;
        PvpUserInfo& info = opponent.info;
        info.userId = answer.at("eui").asLong();
        info.name = answer.at("en").asString();
        info.level = answer.at("eul").asInt();
        info.deck = readDeck(answer.at("ed").asMap(), {info.userId});

        const VariantMap& leader = answer.at("elpc").asMap();
        opponent.leaderCharacterId = leader.at("ci").asInt();
        opponent.leaderRarity = leader.at("rt").asInt();
        opponent.leaderLevel = leader.at("l").asInt();
        auto character = parameter::user::ProduceCharacter::create(opponent.leaderCharacterId);
        character->rarityType = opponent.leaderRarity;
        character->level = opponent.leaderLevel;
        // Without master data the leader is left out of info, but the three numbers in opponent
        // still describe him.
        if (character->master) info.leaderProduceCharacter = std::move(character);
        call(callback, opponent);
    });
}

void PvpMatching::request() {
    enabledTouchGuard(false);
    ask("pvp/matching", VariantMap());
}

void PvpFight::onStart(const std::function<void(const Start&)>& callback) {
    onAnswer({"drl", "us"}, [callback](const VariantMap& answer) {
        player().setUserState(answer.at("us").asMap(), false);
        Start start;
        start.drops = readDrops(answer.at("drl").asVector());
        // The boosters are told apart by position alone, so the order of these keys must stay.
        for (const char* const key : {"coinActiveBoosterType", "strengthBallActiveBoosterType"})
            start.boosters.push_back(parts::ActiveBoosterType(answer.at(key).asInt()));
        start.logId = answer.at("ii").asLong();
        call(callback, start);
    });
}

void PvpFight::fight(const std::vector<BattleCharacter>& deck, int64_t enemyUserId) {
    VariantVector entries;
    // The entry is built before it is added, so three characters get the numbers 1, 2 and 3.
    for (const BattleCharacter& character : deck) entries.emplace_back(deckEntry(entries.size() + 1, character));
    request("pvp/fight", VariantMap{{"deck", std::move(entries)}, {"enemyUserId", enemyUserId}});
}

void PvpFight::fightRival(const std::vector<BattleCharacter*>& enemies, int64_t pvpEnemyGroupId) {
    // Only number and rank are sent for a rival. Each pointer is dereferenced, so unlike in a
    // defence no place may be empty.
    VariantVector entries;
    for (const BattleCharacter* enemy : enemies)
        entries.emplace_back(VariantMap{{"internalId", entries.size() + 1}, {"rank", enemy->rank}});
    request("pvp/rival/fight", VariantMap{{"enemyBattleCharacters", std::move(entries)}, {"pvpEnemyGroupId", pvpEnemyGroupId}});
}

void PvpResult::request(const scene::BattleResult& result) {
    ApiHttp::request("pvp/result", resultParams("enemyUserId", result));
}

void PvpRivalResult::request(const scene::BattleResult& result) {
    VariantMap params = resultParams("pvpEnemyGroupId", result);
    if (isTutorialOpen()) {
        // Marked before the report goes out: if that is refused, the status stays at 2 and
        // isTutorialOpen holds again after the next battle.
        if (auto* const tutorial = ownTutorial()) tutorial->pvpBattleTutorialStatusType = TUTORIAL_FOUGHT;
        reportLessonEnd(this, params, &parameter::user::UserTutorial::pvpBattleTutorialStatusType);
    }
    ApiHttp::request("pvp/rival/result", std::move(params));
}

void PvpDeckUpdate::request(const std::vector<BattleCharacter*>& deck) {
    VariantVector entries;
    // Empty places are skipped but still counted: A, nothing, B is sent with the numbers 1 and 3.
    for (size_t i = 0; i < deck.size(); ++i)
        if (deck[i]) entries.emplace_back(deckEntry(i + 1, *deck[i]));
    ApiHttp::request("pvp/deck/update", VariantMap{{"deck", std::move(entries)}});
}

void PvpRankGet::request(bool thisWeek, const std::function<void()>& callback) {
    // Without a callback nothing is sent, and the stored ranking stays as it was.
    if (!ASSERTED(callback)) return;
    onAnswer({}, [thisWeek, callback](const VariantMap& answer) {
        Pvp& pvp = *Pvp::getInstance();
        // rtua is a number of seconds still to pass, so it is turned into a point in time. If it
        // is missing, the earlier time stays.
        if (answer.has("rtua")) pvp.rankingUpdateDatetime = UnixTime::getInstance()->getSecondsAfter(answer.at("rtua").asLong());
        // A reference, so the lines below replace the stored list of the chosen week and leave the
        // other week's alone.
        auto& ranked = thisWeek ? pvp.currentRankedUsers : pvp.previousRankedUsers;
        ranked.clear();
        for (const VariantValue& entry : answer.at("prl").asVector()) ranked.push_back(readUser(entry.asMap()));
        call(callback);
    });
    ask(thisWeek ? "pvp/rank/thisweek/get" : "pvp/rank/lastweek/get", VariantMap());
}

void GetUserDeck::request(int64_t targetUserId, bool thisWeek, const std::function<void(Deck&&)>& callback) {
    onAnswer({}, [callback, targetUserId](const VariantMap& answer) {
        call(callback, readDeck(answer.at("ed").asMap(), {targetUserId}));
    });
    ask(thisWeek ? "pvp/deck/rankin/thisweek/get" : "/pvp/deck/rankin/lastweek/get", VariantMap{{"targetUserId", targetUserId}});
}

void PvpBattleLog::getList(bool attackLogGetFlag, const std::function<void(std::vector<BattleLog>&&)>& callback) {
    if (!ASSERTED(callback)) return;
    // The same key serves the check of the answer and the reading of it. It points to a literal,
    // so the handler can keep the bare pointer after this call has returned.
    const char* const key = attackLogGetFlag ? "all" : "dll";
    onAnswer({key}, [key, callback](const VariantMap& answer) {
        std::vector<BattleLog> logs;
        for (const VariantValue& entry : answer.at(key).asVector()) {
            const VariantMap& map = entry.asMap();
            BattleLog log;
            log.battleResultType = map.at("brt").asInt();
            log.userInfo = readUser(map);
            log.internalId = map.at("ii").asLong();
            log.battleDatetime = map.at("bd").asLong();
            logs.push_back(std::move(log));
        }
        call(callback, std::move(logs));
    });
    ask("pvp/log/list/get", VariantMap{{"attackLogGetFlag", attackLogGetFlag}});
}

// Needs a log filled by getList: internalId picks the battle, and userInfo.userId becomes the
// owner of the deck. The attack flag must match the list that the log came from, since it chooses
// the endpoint.
void PvpBattleLog::getDetail(BattleLog* log, bool attack, const std::function<void()>& callback) {
    if (!ASSERTED(callback)) return;
    onAnswer({"deck"}, [log, callback](const VariantMap& answer) {
        log->userInfo.rank = answer.at("pRank").asInt();
        log->userInfo.deck = readDeck(answer.at("deck").asMap(), {log->userInfo.userId});
        log->detailLoaded = true;
        call(callback);
    });
    ask(attack ? "pvp/log/attack/detail/get" : "pvp/log/defense/detail/get", VariantMap{{"internalId", log->internalId}});
}

}  // namespace talvek::api
