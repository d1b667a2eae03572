/*
 * Shows the main character of a self-playing run on a plain stage, waits, and then sends its
 * completion to the server. The path leads from onEnter through a delay to runCompleteAnimation,
 * which presents the reward or goes home. The run's shared data must last until then, as the
 * request is made from it; goHome clears it.
 */
#include "app/scene/produce/AutoProduce.h"

#include "app/3d/CharacterModel.h"
#include "app/api/produce/ApiProduce.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/menu/ProduceMenuContainer.h"
#include "app/parts/produce/reward/ProduceCompleteRewardAnimation.h"
#include "app/scene/produce/PlainStage.h"
#include "app/scene/produce/ProduceHelper.h"
#include "engine/action/Actions.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

using parts::CharacterModel;

constexpr float WAIT_SECONDS = 5;
constexpr int REWARD_TAG = 101294;

// Null if the rules have no course for the run's id.
const parameter::master::Produce* course() { return rules().findProduceByProduceId(thisRun::progress().produceId); }

void goHome() {
    thisRun::whole().clear();
    parts::ProduceMenuContainer::moveHome();
}

}  // namespace

bool AutoProduce::init() {
    if (!Base::init()) return false;
    // The scene still opens, only without a stage. If no run is under way, runCompleteAnimation
    // leads home after the wait.
    if (!ASSERTED(thisRun::isUnderWay() && course())) return true;
    setupStage();
    return true;
}

void AutoProduce::setupStage() {
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    setBackgroundModel(course()->backgroundPath3d);

    const auto* const character = thisRun::characters().getMainCharacterParam();
    // A model from the run's cache is preferred to a new one; if neither is to be had, the stage
    // stays empty.
    auto* model = thisRun::base().getCharacterCache<CharacterModel>(character);
    if (!model) model = CharacterModel::create(character);
    if (!model) return;
    model->equipBattleDefault();
    // The first animation plays once and then passes into the default one.
    model->animateBasic(parts::AnimBattleBuf, [model] { model->animateBasic(parts::AnimBattleDefault); });
    model->setVisible(true);
    placeOnPlainStage(model, getCamera());
    get3dLayer()->addChild(model);
}

void AutoProduce::onEnter() {
    Base::onEnter();
    // Entering again must not start a second wait and a second completion.
    if (std::exchange(_isLoaded, true)) return;
    BuilderNode* const waiting = parts::addLayout(this, "ccbi/parts/produce/animation/LoadingAutoProduce.ccbi");
    waiting->setPosition(parts::screenCentre());
    const auto complete = [this, waiting] {
        waiting->removeFromParent();
        runCompleteAnimation();
    };
    runAction(Sequence::create({Delay::create(WAIT_SECONDS), Call::create(complete)}));
}

void AutoProduce::runCompleteAnimation() {
    // Checked on each call, because the method also runs for the second attempt.
    if (!thisRun::isUnderWay()) return goHome();
    parameter::user::BattleCharacter& fighter = thisRun::mainCharacter();
    // The total score becomes the experience, and has to be written before the request takes the
    // fighter.
    fighter.experiencePoint = thisRun::condition().getTotalScore();
    fighter.produce = course();
    parts::Chat::getInstance()->setVisible(false);

    const auto present = whileAlive(this, [this](parts::ProduceCompleteRewardAnimation* animation) {
        if (!animation) return goHome();
        addChild(animation, 0, REWARD_TAG);
        animation->runAnimation();
    });
    auto* const request = api::ProduceComplete::create();
    request->_onSuccess = [present](const std::string&, VariantValue& answer) {
        auto* const animation = parts::ProduceCompleteRewardAnimation::create();
        // If the answer can't be processed, null is passed on and `present` goes home.
        present(ProduceHelper::processToCompleteProduce(std::move(answer), animation) ? animation : nullptr);
    };
    // Once by itself; the server may go on refusing.
    request->_onGivenUp =
        whileAlive(this, [this] { std::exchange(_hasSentAgain, true) ? offerWayOut() : runCompleteAnimation(); });
    request->request(&fighter);
}

void AutoProduce::offerWayOut() {
    auto* const button = parts::ButtonReturn::create();
    button->returnCallback = goHome;
    addChild(button);
}

}  // namespace talvek::scene
