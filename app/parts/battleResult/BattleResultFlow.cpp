/*
 * Holds the steps that end-of-battle presentations share, and the handling of a battle report that
 * got no answer. `start` has to run first, because it stores the reward, levels and boosters that
 * the later steps read; the caller then adds its steps to the sequence it returns. The step
 * methods hand their `Done` on to a panel or helper, so the sequence waits for the player there.
 * `leaveOnFailure` stands apart and works only through the callbacks of the request.
 */
#include "app/parts/battleResult/BattleResultFlow.h"

#include "app/parameter/user/PointEvent.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/reward/TellReward.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Variant.h"
#include "engine/scene/Engine.h"
#include "lib/Api/ApiBase.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

// With the popup that offers to retry goes the request.
void askToGiveUp(PopupFrame::ButtonSprite caption, const PopupFrame::Callback& closeOffer) {
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setColoringEnabled(false);
    popup->setDetailText("보상이나 경험치를\n받을 수 없게 됩니다.\n괜찮습니까?");
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Left, PopupFrame::ButtonColor::Negative);
    popup->setButton(PopupFrame::ButtonType::Right, caption);
    popup->setButtonCallback(PopupFrame::ButtonType::Right, PopupFrame::closing(closeOffer));
    popup->setLocalZOrder(layer::NOTICE);
    popup->open();
}

}  // namespace

void leaveOnFailure(ApiBase* request, SceneNode* battle, PopupFrame::ButtonSprite leaveCaption, std::function<void()> leave) {
    request->_onGivenUp = whileAlive(battle, std::move(leave));
    // The request is captured as a plain pointer because the callback is stored in the request
    // itself; a counted reference here would form a cycle. Codes other than `CODE_NO_RESPONSE`
    // return before `_skipErrorHandler` is set.
    request->_onFailure = [request, leaveCaption](const std::string&, VariantValue&, int code) {
        if (code != ApiBase::CODE_NO_RESPONSE) return;
        request->_skipErrorHandler = true;
        // Here a counted reference is needed: the popup may stay open long after the failure, and
        // `retry` must still find the request alive.
        PopupUtil::showRetryPopup(PopupFrame::closing([kept = RefPtr<ApiBase>(request)] { kept->retry(); }),
                                  [leaveCaption](PopupFrame* offer) { askToGiveUp(leaveCaption, offer->closer()); });
    };
}

// Unregisters the handler before the object is gone, so that the manager keeps no pointer to it.
BattleResultFlow::~BattleResultFlow() { BattleResultFlow::onBackKeyListenerDestroy(); }

void BattleResultFlow::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

OneByOne* BattleResultFlow::start(const scene::Battle* battle, int levelBefore, int levelAfter,
                                  const std::vector<ActiveBoosterType>& boosters) {
    // The battle is kept by pointer and must outlive its use here, while the reward is copied.
    _battle = battle;
    _reward = battle->getResult().reward;
    _levelBefore = levelBefore;
    _levelAfter = levelAfter;
    _activeBoosters = boosters;
    setContentSize(Engine::getInstance()->visibleSize());
    blockTouchEvent();
    return OneByOne::create(this);
}

void BattleResultFlow::createFixedRewardPanel(const Done& done) {
    _fixedRewardPanel = BattleResultFixedReward::create();
    _fixedRewardPanel->setup(_reward.fe, _reward.coin, _reward.strengthBall, _reward.fg, 0, _activeBoosters);
    _fixedRewardPanel->_tapCallback = done;
    // `_pointEvent` has to be set before the panel is created, since it is looked at only here.
    if (_pointEvent) _fixedRewardPanel->setPointEventParam(_pointEvent);
}

void BattleResultFlow::showLevelup(const Done& done) { tellLevelup(_levelBefore, _levelAfter, done); }

void BattleResultFlow::showStoryMission(const Done& done) { MissionHelper::openClearedStoryMissionPopup(done); }

}  // namespace talvek::parts
