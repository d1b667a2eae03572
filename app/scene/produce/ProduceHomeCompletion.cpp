/*
 * Brings a finished run to its end from the run's home screen. setCompletePopup asks for
 * confirmation, or skips the question in the tutorial, and runCompleteAnimation then locks the
 * screen and sends the request. The answer goes through book, which returns the reward animation,
 * and on to showCompletion, which plays it. A null from book or a request that is given up unlocks
 * the screen through setCompleting. The popup for renaming the main character is opened from here
 * too.
 */
#include "app/3d/CharacterModel.h"
#include "app/api/produce/ApiProduce.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/PopupBattleCharacterNameEntry.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/produce/hub/ProduceHomeTitle.h"
#include "app/parts/produce/reward/ProduceCompleteRewardAnimation.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/produce/ProduceHelper.h"
#include "app/scene/produce/ProduceHome.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::scene {

using parts::PopupFrame;
using parts::ProduceCompleteRewardAnimation;
using namespace thisRun;

namespace {

constexpr float POINTS_TEXT_SIZE = 12, POINTS_TEXT_GAP = 0;

// Walks the fields listed in POINT_FIELDS through member pointers, so a kind added to that list is
// counted here as well. Kinds holding 10, 0 and 25 give 35.
int countUnspentPoints() {
    int total = 0;
    for (const auto kind : parameter::POINT_FIELDS) total += condition().experiencePoint.*kind;
    return total;
}

void finishTutorialRun() {
    if (auto* const tutorial = TutorialManager::getInstance()->getProduceTutorialController()) tutorial->finish();
}

// Gives what presents the answer, or null for one that can't be booked.
ProduceCompleteRewardAnimation* book(const VariantMap& answer, bool fromTutorial) {
    auto* const rewards = ProduceCompleteRewardAnimation::create();
    if (!ProduceHelper::processToCompleteProduce(VariantValue(answer), rewards)) return nullptr;
    if (!fromTutorial) return rewards;
    // In the tutorial the finished character becomes the leader, and the next step is saved before
    // the animation plays, not when it ends.
    player().state.leaderUserBattleCharacterId = answer.at(api::ProduceComplete::KEY_FIGHTER_ID).asLong();
    TutorialManager::getInstance()->save(TutorialManager::GO_TO_QUEST);
    rewards->_finishCallback = finishTutorialRun;
    return rewards;
}

}  // namespace

void ProduceHome::showCompletePanel() {
    _produceHome->showCompleteBtn();
    addTitle()->setCompleteTitle();
}

void ProduceHome::showChangeNamePopup() {
    const auto rename = [this](const std::string& name) {
        // The name is set before save(), so that the saved run holds the new one.
        mainCharacter().name = name;
        _produceHome->setBattleCharacterName(name);
        localSave().save();
    };
    parts::PopupBattleCharacterNameEntry::create(mainCharacter().name, whileAlive(this, rename))->open();
}

void ProduceHome::setCompletePopup() {
    // Off before the popup opens, so a second tap can't start a second completion. It comes back
    // on when the popup closes by anything but the right button.
    _produceHome->setCompleteBtnEnabled(false);
    if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE)) return runCompleteAnimation(true);

    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setDetailText("수행을 완료해도 되겠습니까?");
    popup->setSubText(sentence("미사용P: <red:%d P>", countUnspentPoints()), Color4B::WHITE, POINTS_TEXT_SIZE, POINTS_TEXT_GAP);
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::No);
    popup->setButton(PopupFrame::ButtonType::Right, PopupFrame::ButtonSprite::Yes);
    popup->setCloseCallback(whileAlive(this, [this, popup] {
        if (popup->getLastPressed() == PopupFrame::ButtonType::Right) return runCompleteAnimation(false);
        _produceHome->setCompleteBtnEnabled(true);
    }));
    popup->open(this);
}

void ProduceHome::runCompleteAnimation(bool fromTutorial) {
    // Both values are written before the request goes out, because the request is given this same
    // character.
    mainCharacter().experiencePoint = condition().getTotalScore();
    mainCharacter().produce = rules().findProduceByProduceId(progress().produceId);
    // The answer ends the run, which nothing may be changing or showing then.
    setCompleting(true);

    auto* const request = api::ProduceComplete::create();
    const auto show = whileAlive(
        this, [this](ProduceCompleteRewardAnimation* rewards) { rewards ? showCompletion(rewards) : setCompleting(false); });
    // book runs outside whileAlive, so the answer is booked even if the scene has gone; just the
    // showing depends on the scene.
    request->onCompleted([show, fromTutorial](const VariantMap& answer) { show(book(answer, fromTutorial)); });
    request->_onGivenUp = whileAlive(this, [this] { setCompleting(false); });
    if (fromTutorial) request->_onLost = finishTutorialRun;
    request->request(&mainCharacter());
}

// Switches the flag, chat, touches and button together, so false also brings back the button that
// setCompletePopup turned off.
void ProduceHome::setCompleting(bool isCompleting) {
    _isCompleting = isCompleting;
    parts::Chat::getInstance()->setVisible(!isCompleting);
    _produceHome->setTouchEnabled(!isCompleting);
    _produceHome->setCompleteBtnEnabled(!isCompleting);
}

void ProduceHome::showCompletion(ProduceCompleteRewardAnimation* rewards) {
    // The member is cleared along with the removal, so later checks of _tutorialMask find null.
    if (_tutorialMask) std::exchange(_tutorialMask, nullptr)->removeFromParent();
    addChild(rewards);
    // Has to be in place before runAnimation starts the sequence that calls it.
    rewards->_rankOutCallback = [this] {
        _produceHome->runAnimation(parts::ProduceHome::KEY_ANIMATION_OUT);
        showMembers(_produceHome->layout(), false, {"_headerNode"});
        _characterModel->animateBasic(parts::AnimBattleWin);
    };
    rewards->runAnimation();
}

}  // namespace talvek::scene
