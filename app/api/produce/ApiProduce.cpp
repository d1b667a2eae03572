#include "app/api/produce/ApiProduce.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/ApiUtil.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/ProduceTables.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace talvek::api {

namespace {

using parameter::ProduceCondition;
using parameter::user::BattleCharacter;
using parameter::user::ProduceCharacter;

// The server has no such run, or has ended it.
constexpr int CODES_RUN_LOST[] = {2305, 2308};

int idOf(const ProduceCharacter& character) { return character.master ? character.master->characterId : 0; }

// By section; the one under way has `running` on top.
VariantVector experienceParams(int section, int running) {
    VariantVector list;
    for (int i = 0; i < ProduceCondition::SECTION_COUNT; ++i) {
        const int points = thisRun::condition().getSectionExpArray()[size_t(i)] + (i + 1 == section ? running : 0);
        list.emplace_back(VariantMap{{"section", i + 1}, {"experiencePoint", points}});
    }
    return list;
}

VariantVector playedScriptIds() {
    const auto& ids = thisRun::script()._playedCharacterScriptIds;
    return VariantVector(ids.begin(), ids.end());
}

// Who came along. The player's own characters have no owner here.
VariantVector companionParams() {
    const int64_t playerId = player().auth.userId;
    VariantVector list;
    for (const auto& member : thisRun::characters()._memberCharacterList) {
        if (!member->eventCharacterFlg || !member->character) continue;
        const int64_t ownerId = member->character->userId;
        list.emplace_back(VariantMap{{"characterId", idOf(*member->character)}, {"userId", ownerId == playerId ? 0 : ownerId}});
    }
    return list;
}

// Numbered anew, since the leader skill is left out.
VariantVector skillParams(const BattleCharacter& character) {
    VariantVector list;
    for (const auto& learned : character.skills) {
        if (!learned.skill || learned.skill->skillType == parameter::master::Skill::TYPE_LEADER) continue;
        list.emplace_back(VariantMap{{"si", learned.skill->skillId}, {"sl", learned.skillLevel}, {"sst", list.size() + 1}});
    }
    return list;
}

VariantVector discountParams() {
    VariantVector list;
    for (const auto* detail : thisRun::characters().skillDiscountList)
        list.emplace_back(VariantMap{{"discountId", detail->discount->discountId}, {"discountLevel", detail->discountLevel}});
    return list;
}

}  // namespace

void ProduceStart::request(int produceId, const ProduceCharacter* mainCharacter, const std::vector<ProduceCharacter*>& deck,
                           int itemId) {
    VariantVector members;
    for (const ProduceCharacter* member : deck)
        if (member) members.emplace_back(VariantMap{{"userId", member->userId}, {"characterId", idOf(*member)}});
    const char* const api = isTutorialFinished() ? "produce/start" : "tutorial/produce/start";
    _mustBeHeard = true;
    ApiHttp::request(api, VariantMap{{"produceId", produceId},
                                     {"name", mainCharacter->master->name},
                                     {"characterId", mainCharacter->master->characterId},
                                     {"deck", std::move(members)},
                                     {"tutorialFlag", isProduceTutorial()},
                                     {"itemId", itemId}});
}

void ProduceEnd::send(const char* api, VariantMap&& params) {
    _onFailure = [this, callersOwn = _onFailure](const std::string& url, VariantValue& response, int code) {
        const bool isLost = std::find(std::begin(CODES_RUN_LOST), std::end(CODES_RUN_LOST), code) != std::end(CODES_RUN_LOST);
        if (isLost) {
            thisRun::whole().deleteFromSaveData();
            // An answer that never came may have told what it brought.
            DataDownload::s_isDue = true;
        }
        // Nothing of the run is left to go on with, or only the home can tell. Whoever has gone to the title stays there.
        if (isLost || (_isFateUnknown && !_mustBeHeard))
            _onGivenUp =
                whileAlive(Engine::getInstance()->runningScene(), [leave = _onLost ? _onLost : screens.goHome] { call(leave); });
        call(callersOwn, url, response, code);
    };
    ApiHttp::request(api, std::move(params));
}

void ProduceComplete::request(const BattleCharacter* character) {
    VariantMap params{{"produceId", character->produce ? character->produce->produceId : 0},
                      {"routeId", thisRun::progress().routeId},
                      {"characterId", character->master->characterId},
                      {"hp", character->hp},
                      {"attack", character->attack},
                      {"defense", character->defense},
                      {"speed", character->speed},
                      {"criticalHitRate", character->criticalHitRate},
                      {"criticalHitDamage", character->criticalHitDamage},
                      {"effectResistance", character->effectResistance},
                      {"effectHitRate", character->effectHitRate},
                      {"totalExperiencePoint", character->experiencePoint},
                      {"experiencePoints", experienceParams(0, 0)},
                      {"deck", companionParams()},
                      {"skills", skillParams(*character)},
                      {"winExtraBattleFlag", thisRun::whole().wonExtraBattle()},
                      {"scriptIds", playedScriptIds()},
                      {"apprenticeFlag", thisRun::script()._isApprentice},
                      {"specialTagBonusCount", thisRun::training().specialTagRunCount},
                      {"skillDiscounts", discountParams()},
                      {"bestStrengthInTheWin", thisRun::tournament().beatedStrongestEnemy},
                      {"finalBattleEnemyDifficultyType", thisRun::tournament().finalBattleResult},
                      {"maxYellFlag", thisRun::condition().fightingSpiritCount > 0}};
    if (character->name != character->master->name) params["name"] = character->name;
    _mustBeHeard = true;
    send("produce/finish", std::move(params));
}

void ProduceGiveUp::request(int totalExperiencePoint) {
    const parameter::ProduceProgress& progress = thisRun::progress();
    send("produce/giveup",
         VariantMap{{"totalExperiencePoint", totalExperiencePoint},
                    {"produceId", progress.produceId},
                    {"experiencePoints", experienceParams(progress.getSectionId(), thisRun::condition().getCurrentSectionExp())},
                    {"scriptIds", playedScriptIds()}});
}

void ProduceSupportGet::request(const std::function<void(Characters)>& callback) {
    onAnswer({}, [callback](const VariantMap& answer) {
        if (!callback) return;
        Characters supporters;
        add(supporters, answer.at("osl").asVector());
        for (const auto* user : ApiUtil::findFollowUsers(answer.at("efuil").asVector()))
            if (user->leaderProduceCharacter) supporters.push_back(user->leaderProduceCharacter);
        appData().produceSupporters = supporters;
        call(callback, std::move(supporters));
    });
    GetFollowList::sendAfter(this, [this] { ask("produce/supporter/list/get", VariantMap()); });
}

void ProduceSupportGet::add(Characters& out, const VariantVector& list) {
    for (const VariantValue& entry : list)
        if (auto supporter = ApiUtil::convertToProduceCharacter(entry.asMap(), {})) out.push_back(std::move(supporter));
}

void ProduceAchieveRewardInfoGet::request(int produceId, const Callback& callback) {
    onAnswer({}, [callback](const VariantMap& answer) {
        std::map<int, int> days;
        for (const VariantValue& entry : answer.at("calbl").asVector())
            days.emplace(entry.asMap().at("lbi").asInt(), entry.asMap().at("rp").asInt());
        call(callback, answer.at("plrp").asInt(), days);
    });
    ask("produce/achieve/rewardinfo/get", VariantMap{{"produceId", produceId}});
}

}  // namespace talvek::api
