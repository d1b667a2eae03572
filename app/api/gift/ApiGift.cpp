/*
 * Keeps the local gift box in step with the server and opens gifts from it. The state is shared
 * through GiftManager: GiftGet adds new gifts and starts a timer, noteGiftsSent ends that timer
 * early, and GiftOpen books the rewards and takes the gifts out. The badges hear of new gifts
 * through the GIFTS_CHANGED event.
 */
#include "app/api/gift/ApiGift.h"

#include "app/api/ApiUtil.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"

namespace talvek::api {

namespace {

using parameter::master::GiftType;
using parameter::user::Gift;
using parameter::user::GiftManager;
using parameter::user::Reward;

// How long GiftGet answers from the box without asking the server again, unless forced.
constexpr int GOOD_FOR_SECONDS = 30;

std::shared_ptr<Gift> readGift(const VariantMap& map) {
    const auto gift = std::make_shared<Gift>();
    gift->userGiftId = map.at("ugi").asLong();
    gift->reward.giftId = map.at("gi").asInt();
    gift->reward.giftType = GiftType(map.at("gt").asInt());
    gift->reward.count = map.at("cou").asInt();
    gift->comment = map.at("com").asString();
    gift->limitDatetime = UnixTime::getInstance()->getSecondsAfter(map.at("rt").asLong());
    return gift;
}

// What only the answer knows of a gift.
void complete(Reward& reward, const VariantMap& answer) {
    switch (reward.giftType) {
        case GiftType::FIRST_ENERGY:
        case GiftType::SECOND_ENERGY: player().setUserState(parameter::getSafeMap(answer, "us"), false); break;
        case GiftType::CHARACTER: {
            const VariantMap& character = parameter::getSafeMap(answer, "pc");
            // The answer's type and id replace those of the gift, so that saveReward afterwards
            // books what was really handed out.
            reward.giftType = GiftType(character.at("gt").asInt());
            reward.giftId = character.at("gi").asInt();
            reward.characterId = character.at("ci").asInt();
            break;
        }
        case GiftType::RUNE: reward.runes = ApiUtil::convertToRunes(answer.at("rl").asVector(), Owner::player()); break;
        default: break;
    }
}

}  // namespace

void GiftGet::request(const std::function<void()>& onCurrent, bool force) {
    callback = onCurrent;
    GiftManager& box = *GiftManager::getInstance();
    // The box counts as current while this is above 0, whatever the method's name suggests;
    // setTimer(0) ends that at once.
    if (!force && box.getElapsedSeconds() > 0) return call(callback);

    // A time of 0 asks for the whole box, so the answer replaces the list; otherwise it is added
    // to it. This is fixed at sending because the handler overwrites the time, and the box may
    // change while the request is under way.
    const bool isWhole = box.lastReceiptDatetime == 0;
    onAnswer({"gl", "nd"}, [this, isWhole](const VariantMap& answer) {
        GiftManager& box = *GiftManager::getInstance();
        if (isWhole) box.gifts.clear();
        box.setTimer(GOOD_FOR_SECONDS);
        box.lastReceiptDatetime = answer.at("nd").asLong();
        for (const VariantValue& entry : answer.at("gl").asVector()) box.addGift(readGift(entry.asMap()));
        // Replaces the running count, including what noteGiftsSent added. With 3 gifts listed and
        // 2 noted, the badge shows 5 until this sets it to the real size.
        box.giftCount = int32_t(box.gifts.size());
        Engine::getInstance()->dispatcher()->dispatchAlways(event::GIFTS_CHANGED);
        call(callback);
    });
    ask("gift/list/get", VariantMap{{"lastReceiptDatetime", box.lastReceiptDatetime}});
}

void noteGiftsSent(int count) {
    auto& box = *parameter::user::GiftManager::getInstance();
    box.giftCount += count;
    box.setTimer(0);
    Engine::getInstance()->dispatcher()->dispatchAlways(event::GIFTS_CHANGED);
}

void GiftOpen::request(const std::vector<int64_t>& userGiftIds, const std::function<void()>& callback) {
    if (!ASSERTED(callback)) return;
    onAnswer({}, [userGiftIds, callback](const VariantMap& answer) {
        GiftManager& box = *GiftManager::getInstance();
        for (const int64_t id : userGiftIds) {
            const std::shared_ptr<Gift> gift = box.getGift(id);
            if (!gift) continue;
            // Every gift is completed from the same answer, so two characters in one request would
            // both become the one under "pc". This has to come before saveReward, which needs the
            // final type, id and runes.
            complete(gift->reward, answer);
            player().saveReward(&gift->reward);
            box.openGift(id);
        }
        call(callback);
    });
    // The server may have handed them out all the same.
    _onGivenUp = [callersOwn = _onGivenUp] {
        // The caller's own handler was copied when the request was made, so it has to be set
        // before that. One set later would replace this function, and the box would not be
        // invalidated.
        GiftManager::getInstance()->invalidate();
        call(callersOwn);
    };
    ApiHttp::request("gift/receive", VariantMap{{"userGiftIds", VariantVector(userGiftIds.begin(), userGiftIds.end())}});
}

}  // namespace talvek::api
