/*
 * Sends a finished battle's result to the server, writes the answer into the player's data and
 * then opens the result flow on top of the battle scene. The answer passes through one object,
 * which is first read for crediting and afterwards emptied into the flow, so the order of steps in
 * between matters. Rewards that could not be stored do not stop the booking; they are gathered
 * into one flag that the flow receives. When the request fails, nothing is booked here and the
 * player leaves the battle.
 */
#include "app/parts/quest/QuestFinish.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/event/EventAnswers.h"
#include "app/api/quest/ApiQuest.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battleResult/BattleQuestResult.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/quest/PopupReviewAppeal.h"
#include "app/parts/quest/QuestBattle.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"
#include "engine/file/FileUtils.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

using RewardPtr = std::unique_ptr<parameter::user::Reward>;

// The end of certain areas is a good moment to ask for a review.
void noteReviewAppeal(const master::QuestStage* stage) {
    // No next stage means that this one closes its area in that difficulty, so the question can
    // only come up after a last stage on NORMAL.
    if (stage->difficultyType != parameter::DifficultyType::NORMAL || rules().findNextQuestStage(stage)) return;
    const auto areas = StringUtil::splitToInt(rules().getConfigValue(master::Config::Type::REVIEW_AREAS).asString(), ',');
    if (std::count(areas.begin(), areas.end(), stage->questAreaId)) PopupReviewAppeal::setNeedToShowReviewAppealPopup();
}

// Whether the time is a new record.
bool bookClear(const master::QuestStage* stage, int64_t time, const api::QuestEnd& end) {
    // True only for the next stage in line: with 4 stages cleared, stage 5 passes, while a replay
    // of stage 3 does not. It has to be asked before clearQuestStage below books this win.
    if (stage->stageId == player().getNumberOfClearedStages(stage->questAreaId, stage->difficultyType) + 1)
        noteReviewAppeal(stage);
    LocalStorage::getInstance()->setIntegerForKey(getStageDifficultyKey(stage->questAreaId).c_str(), int(stage->difficultyType));
    const bool isBoost = rules().findQuestArea(stage->questAreaId)->areaType == master::QuestArea::Type::BOOST;
    // An answer without a count leaves the stored one as it was.
    if (isBoost && end.boostClearsLeft) appData()._boostQuestClearableCount = *end.boostClearsLeft;
    return player().clearQuestStage(stage, time);
}

// Takes the reward out of the answer, so the answer's own pointer is empty afterwards. Without
// points in the answer the flow's event fields keep their initial values.
void giveThemeEvent(BattleQuestResult& flow, api::QuestEnd& end) {
    flow._themeEventReward = std::move(end.themeEventReward);
    if (!end.themeEventPoints) return;
    flow._themeEvent = rules().findThemeEventByEventId(end.themeEventPoints->eventId);
    flow._themeEventGetPoint = end.themeEventPoints->gained;
    flow._themeEventTotalPoint = end.themeEventPoints->total;
}

void bookAndShow(scene::Battle* battle, const master::QuestStage* stage, bool isFirstPlay,
                 const std::vector<ActiveBoosterType>& boosters, const VariantMap& answer) {
    const scene::BattleResult& result = battle->getResult();
    api::QuestEnd end = api::readQuestEnd(answer);
    const bool isWon = result.type == BattleResultType::WIN;
    // The short circuit keeps a battle that was not won out of bookClear, so it changes neither
    // the clears nor the remembered difficulty.
    const bool isNewRecord = isWon && bookClear(stage, result.gameTime, end);

    // Coins and the other battle gains are saved whatever the outcome; only the clear depends on
    // winning.
    bool isAllStored = player().saveBattleReward(result.reward.coin, result.reward.strengthBall, result.reward.fg);
    // A missing reward counts as stored. One that does not fit lowers the flag, and those after it
    // are still tried.
    const auto credit = [&](const RewardPtr& reward) {
        if (reward && !player().saveReward(reward.get())) isAllStored = false;
    };
    credit(end.drop);
    if (!creditRewards(end.firstClearRewards)) isAllStored = false;
    // Read before the answer's user state is applied, because setup compares this level with the
    // one that holds afterwards.
    const int levelBefore = player().state.level;
    api::QuestFinish::applyUserState(end.userState);

    auto* const flow = BattleQuestResult::create();
    flow->_pointEvent = api::readGainedEventPoints(answer);
    giveThemeEvent(*flow, end);
    // Moved first and credited through the flow's pointer; after the move the answer's pointer is
    // null, and crediting that would silently do nothing.
    flow->_additionalFirstClearReward = std::move(end.additionalFirstClearReward);
    credit(flow->_additionalFirstClearReward);
    if (result.type == BattleResultType::LOSE) flow->_loseAdvice = end.loseAdvice;

    const std::string story = stage->getPostNovelScriptPath();
    const bool tellsStory = isFirstPlay && isWon && FileUtils::fileExists(story);
    // The drop and the first clear rewards change owner here, so both must have been credited
    // above. An empty path stands for no story: after a replay, a battle not won, or when the
    // script file does not exist.
    flow->setup(battle, isNewRecord, levelBefore, player().state.level, std::move(end.drop), std::move(end.firstClearRewards),
                tellsStory ? story : "", stage, !isAllStored, boosters, true);
    battle->addChild(flow);
}

// The tutorial has no map to return to: its battle begins anew.
void leaveUnbooked() {
    scene::TutorialManager* const tutorial = scene::TutorialManager::getInstance();
    tutorial->isTutorialFinished() ? scene::Manager::getInstance()->changeScene("QuestTop")
                                   : tutorial->change(tutorial->_section);
}

}  // namespace

bool creditRewards(const api::QuestRewards& rewards) {
    // Goes on after a failure: if the second of three does not fit, the third is still saved and
    // the result is false. An empty list gives true.
    bool isAllStored = true;
    for (const RewardPtr& reward : rewards)
        if (reward && !player().saveReward(reward.get())) isAllStored = false;
    return isAllStored;
}

// Area 12 gives "stageDifficultyTypeKey12". Readers must build the key here too, or they miss what
// bookClear has written.
std::string getStageDifficultyKey(int questAreaId) { return format("stageDifficultyTypeKey%d", questAreaId); }

void finishQuestBattle(scene::Battle* battle, const master::QuestStage* stage, bool isFirstPlay,
                       const std::vector<ActiveBoosterType>& boosters) {
    auto* const request = api::QuestFinish::create();
    // The boosters are copied into the callback, since the caller's vector may be gone when the
    // answer arrives. The stage is held only as a pointer and must outlive the request.
    request->_onSuccess = whileAlive(battle, [=](const std::string&, VariantValue& response) {
        bookAndShow(battle, stage, isFirstPlay, boosters, response.asMap());
    });
    leaveOnFailure(request, battle, PopupFrame::ButtonSprite::Quit, leaveUnbooked);
    request->request(stage, battle->getResult());
}

}  // namespace talvek::parts
