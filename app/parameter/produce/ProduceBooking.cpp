/*
 * Turns the server's answers about a run into changes of the player's data. Before a run,
 * findObstacle and getConsumeEnergy tell whether it may start and what it costs, while
 * dropEndedRun loads the local save to compare it with the server's run. At the end, bookGiveUp or
 * bookCompletion reads the answer, credits the rewards and deletes the save as its last step. Both
 * return plain results, so that showing them needs nothing from the run any more.
 */
#include "app/parameter/produce/ProduceBooking.h"

#include <algorithm>

#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::ProduceBooking {

namespace {

constexpr int32_t MAX_RANK_RATIO = 5;

// The values stand in the order of FixedReward's fields, so a new field there needs its place here
// too. An empty map leaves the boosters empty.
FixedReward readFixedReward(const VariantMap& map) {
    FixedReward reward{map.at("exp").asInt(),
                       map.at("firstEnergy").asInt(),
                       map.at("coin").asInt(),
                       map.at("strengthBall").asInt(),
                       map.at("freeGem").asInt(),
                       map.at("trainerPoint").asInt(),
                       {}};
    for (const char* key : {"coinActiveBoosterType", "strengthBallActiveBoosterType"})
        if (!map.empty()) reward.boosters.push_back(parts::ActiveBoosterType(map.at(key).asInt()));
    return reward;
}

// Leaves the experience to the caller: bookCompletion adds it between two readings of the level.
void credit(const FixedReward& reward) {
    player().saveBattleReward(reward.coin, reward.strengthBall, reward.freeGem);
    player().updatePrice(master::PriceType::TRAINER_POINT, reward.trainerPoint);
}

std::unique_ptr<user::BattleCharacter> makeFighter(const ProduceCharacter& characters, const VariantMap& answer) {
    // A copy, so that the fighter in the roster does not depend on the run, which ends soon after.
    auto fighter = std::make_unique<user::BattleCharacter>(characters.mainBattleCharacter);
    fighter->userBattleCharacterId = answer.at("userBattleCharacterId").asLong();
    fighter->createDatetime = UnixTime::getInstance()->getUnixTime();
    fighter->rank = answer.at("rank").asInt();
    fighter->produceTotalRank = rules().findProduceTotalRank(fighter->rank);
    fighter->produce = rules().findProduceByProduceId(thisRun::progress().produceId);
    const int32_t awakenCount = characters.mainProduceCharacter->awakenCount;
    for (const auto* row : rules().getThemeEventCharacterEventBonusPtrList(fighter->master->characterId, awakenCount))
        if (row->themeEvent && row->themeEvent->event)
            fighter->eventBonuses.push_back({row->themeEvent->event->eventId, row->eventBonus});

    for (const user::AcquaintanceCharacter* companion : characters.getEventCharacters()) {
        const user::ProduceCharacter& record = *companion->character;
        auto& entry = fighter->produceDeck.emplace_back();
        entry.characterId = companion->getCharacterId();
        entry.rarityType = record.rarityType;
        entry.level = record.level;
        // Key 0 marks a companion of the player's own; otherwise it is the user id from the
        // record.
        entry.ownerKey = record.ownerType == user::ProduceCharacter::OWN ? 0 : record.userId;
        entry.awakenCount = record.awakenCount;
        // The entry is already in the deck, so the size is its slot: the first companion gets 1,
        // the second 2.
        entry.slot = int32_t(fighter->produceDeck.size());
    }
    return fighter;
}

void readExtras(Completion& completion, const VariantMap& answer) {
    for (const VariantValue& entry : answer.at("firstTimeRankLoginBonuses").asVector()) {
        const VariantMap& map = entry.asMap();
        completion.loginBonuses.push_back({map.at("ci").asInt(), map.at("lbi").asInt(), map.at("di").asInt()});
    }
    for (const VariantValue& entry : answer.at("firstTimeRankRewards").asVector()) {
        const VariantMap& map = entry.asMap();
        if (const auto* row = rules().findProduceRankFirstTimeRewardPtrList(map.at("produceId").asInt(), map.at("rank").asInt()))
            completion.firstTimeRewards.push_back(row);
    }
    const VariantMap& points = answer.at("eventPoint").asMap();
    const auto pointType = master::EventPointType(points.at("pointType").asInt());
    if (const auto* type = rules().findPointEventPointType(points.at("eventId").asInt(), pointType))
        completion.eventPoint = user::PointEvent{type, points.at("getPoint").asInt()};
    // Kept within the range that Completion promises: 0 becomes 1, and 7 becomes 5.
    completion.rankRatioType = std::clamp(answer.at("rankRatioType").asInt(), 1, MAX_RANK_RATIO);
    completion.isTopRank = !answer.has("nextRank");
}

std::shared_ptr<user::Reward> creditRankReward(const VariantMap& map) {
    if (map.empty()) return nullptr;
    auto reward = std::make_shared<user::Reward>();
    reward->giftType = master::GiftType(map.at("giftType").asInt());
    reward->giftId = map.at("giftId").asInt();
    reward->count = map.at("count").asInt();
    // For a character, the gift id is the character id as well.
    if (reward->giftType == master::GiftType::CHARACTER) reward->characterId = reward->giftId;
    player().saveReward(reward.get());
    return reward;
}

}  // namespace

int32_t getConsumeEnergy(int32_t produceId) {
    // A row that is enabled for this course goes before the general cost in the config.
    const master::ProduceConsumeEnergy* const row = rules().findEnableProduceConsumeEnergy(produceId);
    return row ? row->consumeEnergy : master::configInt(master::Config::Type::PRODUCE_ENERGY);
}

// The order decides what is reported when several things stand in the way. Energy equal to the
// cost is enough, but the roster needs a free place: with a limit of 100, 99 fighters pass and 100
// do not.
Obstacle findObstacle(int32_t produceId) {
    if (thisRun::localSave().hasSaveDataFile()) return Obstacle::SAVED_RUN;
    if (EnergyHelper::getCurrentFirstEnegry() < getConsumeEnergy(produceId)) return Obstacle::NO_ENERGY;
    const int limit = master::configInt(master::Config::Type::MAX_BATTLE_CHARACTERS);
    return int(player().battleCharacters.size()) < limit ? Obstacle::NONE : Obstacle::ROSTER_FULL;
}

bool dropEndedRun(const VariantMap& openRun) {
    if (!thisRun::localSave().hasSaveDataFile()) return false;
    // A save that fails to load counts as not open, and the && then keeps the empty run from being
    // compared. A match needs both the course and the main character, and leaves the run loaded.
    const bool isOpen = thisRun::whole().loadFromSaveData() && thisRun::progress().produceId == openRun.at("produceId").asInt() &&
                        thisRun::characters().getMainCharacterParam()->characterId == openRun.at("characterId").asInt();
    if (!isOpen) thisRun::whole().deleteFromSaveData();
    return !isOpen;
}

FixedReward bookGiveUp(const VariantMap& answer) {
    const FixedReward reward = readFixedReward(answer.at("experiencePointReward").asMap());
    player().setUserState(answer.at("us").asMap(), true);
    credit(reward);
    thisRun::whole().deleteFromSaveData();
    return reward;
}

std::optional<Completion> bookCompletion(const VariantMap& answer) {
    const ProduceCharacter& characters = thisRun::characters();
    // These checks come before the first change, so a refused answer leaves the player and the
    // save as they were.
    if (!characters.mainProduceCharacter || !answer.has("userBattleCharacterId") || !answer.has("rank")) return std::nullopt;
    Completion completion;
    completion.produceId = thisRun::progress().produceId;
    if (characters.partner) completion.partnerUserId = characters.partner->userId;

    std::unique_ptr<user::BattleCharacter> fighter = makeFighter(characters, answer);
    // Moving the unique_ptr into the roster leaves the object where it is, so this pointer stays
    // valid while the roster keeps the fighter. The steps that read fighter->rank have to come
    // before that move, which empties fighter.
    completion.character = fighter.get();
    if (player().getBattleCharacterMaxRank() < fighter->rank) player().updateBattleCharacterMaxRank(fighter->rank);
    player().updateProduceRank(completion.produceId, fighter->rank);
    player().addBattleCharacter(std::move(fighter));
    ++player().state.totalProduceCompleteCount;

    // Read before getExp, so that the rise from levelBefore to levelAfter can be shown.
    completion.levelBefore = player().state.level;
    completion.fixedReward = readFixedReward(answer.at("experiencePointReward").asMap());
    if (answer.has("experiencePointReward")) {
        player().state.getExp(completion.fixedReward.exp);
        credit(completion.fixedReward);
    }
    completion.levelAfter = player().state.level;
    completion.rankReward = creditRankReward(answer.at("rankReward").asMap());
    readExtras(completion, answer);

    player().setUserState(answer.at("us").asMap(), false);
    // Comes last, since characters refers into the run until here. What completion holds are
    // values, master rows and the roster's fighter.
    thisRun::whole().deleteFromSaveData();
    return completion;
}

}  // namespace talvek::parameter::ProduceBooking
