#include "app/parts/quest/QuestFinish.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/ApiConfig.h"
#include "app/api/quest/ApiQuest.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battleResult/BattleQuestResult.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/quest/PopupReviewAppeal.h"
#include "app/parts/quest/QuestBattle.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"
#include "engine/file/FileUtils.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

using RewardPtr = std::unique_ptr<user::Reward>;

// The end of certain areas is a good moment to ask for a review.
void noteReviewAppeal(const master::QuestStage* stage) {
    const master::Data* const rules = master::Data::getInstance();
    if (stage->difficultyType != parameter::DifficultyType::NORMAL || rules->findNextQuestStage(stage)) return;
    const auto areas = StringUtil::splitToInt(rules->getConfigValue(master::Config::Type::REVIEW_AREAS).asString(), ',');
    if (std::count(areas.begin(), areas.end(), stage->questAreaId)) PopupReviewAppeal::setNeedToShowReviewAppealPopup();
}

// Whether the time is a new record.
bool bookClear(const master::QuestStage* stage, int64_t time, const VariantMap& answer) {
    user::Data* const player = user::Data::getInstance();
    if (stage->stageId == player->getNumberOfClearedStages(stage->questAreaId, stage->difficultyType) + 1)
        noteReviewAppeal(stage);
    LocalStorage::getInstance()->setIntegerForKey(getStageDifficultyKey(stage->questAreaId).c_str(), int(stage->difficultyType));
    const bool isBoost =
        master::Data::getInstance()->findQuestArea(stage->questAreaId)->areaType == master::QuestArea::Type::BOOST;
    if (isBoost && answer.count("qlc")) AppData::getInstance()->_boostQuestClearableCount = answer.at("qlc").asInt();
    return player->clearQuestStage(stage, time);
}

RewardPtr readReward(const VariantMap& answer, const char* key) {
    const VariantMap& reward = parameter::getSafeMap(answer, key);
    return reward.empty() ? nullptr : api::QuestFinish::makeReward(reward);
}

void readEvents(BattleQuestResult& flow, const VariantMap& answer) {
    flow.readPointEvent(answer);
    flow._themeEventReward = readReward(answer, "themeEventReward");
    const VariantMap& points = parameter::getSafeMap(answer, "themeEventPoint");
    if (points.empty()) return;
    flow._themeEvent = master::Data::getInstance()->findThemeEventByEventId(points.at("eventId").asInt());
    flow._themeEventGetPoint = points.at("getPoint").asInt();
    flow._themeEventTotalPoint = points.at("totalPoint").asInt();
}

void bookAndShow(scene::Battle* battle, const master::QuestStage* stage, bool isFirstPlay,
                 const std::vector<ActiveBoosterType>& boosters, const VariantMap& answer) {
    user::Data* const player = user::Data::getInstance();
    const scene::BattleResult& result = battle->getResult();
    const bool isWon = result.type == BattleResultType::WIN;
    const bool isNewRecord = isWon && bookClear(stage, result.gameTime, answer);

    bool isAllStored = player->saveBattleReward(result.reward.coin, result.reward.strengthBall, result.reward.fg);
    const auto credit = [&](const RewardPtr& reward) {
        if (reward && !player->saveReward(reward.get())) isAllStored = false;
    };
    RewardPtr drop = readReward(answer, "r");
    credit(drop);
    QuestRewards firstClearRewards = readFirstClearRewards(answer);
    if (!creditRewards(firstClearRewards)) isAllStored = false;
    const int levelBefore = player->state.level;
    api::QuestFinish::applyUserState(parameter::getSafeMap(answer, "us"));

    auto* const flow = BattleQuestResult::create();
    readEvents(*flow, answer);
    flow->_additionalFirstClearReward = readReward(answer, "addFirstClearReward");
    credit(flow->_additionalFirstClearReward);
    if (result.type == BattleResultType::LOSE) flow->_loseAdvice = parameter::getSafeMap(answer, "qla");

    const std::string story = stage->getPostNovelScriptPath();
    const bool tellsStory = isFirstPlay && isWon && FileUtils::fileExists(story);
    flow->setup(battle, isNewRecord, levelBefore, player->state.level, std::move(drop), std::move(firstClearRewards),
                tellsStory ? story : "", stage, !isAllStored, boosters, true);
    battle->addChild(flow);
}

}  // namespace

QuestRewards readFirstClearRewards(const VariantMap& answer) {
    QuestRewards rewards;
    const VariantValue& given = answer.at("fcr");
    for (const VariantValue& entry : given.asVector().empty() ? VariantVector(1, given) : given.asVector())
        if (!entry.asMap().empty()) rewards.push_back(api::QuestFinish::makeFirstClearReward(entry.asMap()));
    return rewards;
}

bool creditRewards(const QuestRewards& rewards) {
    bool isAllStored = true;
    for (const RewardPtr& reward : rewards)
        if (reward && !user::Data::getInstance()->saveReward(reward.get())) isAllStored = false;
    return isAllStored;
}

void leaveOnFailure(scene::Battle* battle, ApiBase* request, const std::string& sceneName) {
    const auto leave = [sceneName] { scene::Manager::getInstance()->changeScene(sceneName); };
    // A refusal must not keep the player on the empty field. Any successful answer ends the listening.
    listen(battle, api::EVENT_ERROR_POPUP_CLOSE, std::function<void()>(leave));
    offerRetryOrLeave(request, PopupFrame::ButtonSprite::Quit, leave);
}

std::string getStageDifficultyKey(int questAreaId) { return format("stageDifficultyTypeKey%d", questAreaId); }

void finishQuestBattle(scene::Battle* battle, const master::QuestStage* stage, bool isFirstPlay,
                       const std::vector<ActiveBoosterType>& boosters) {
    auto* const request = api::QuestFinish::create();
    request->_onSuccess = [=, battle = RefPtr<scene::Battle>(battle)](const std::string&, VariantValue& response) {
        bookAndShow(battle, stage, isFirstPlay, boosters, response.asMap());
    };
    leaveOnFailure(battle, request, "QuestTop");
    request->request(stage, battle->getResult());
}

}  // namespace talvek::parts
