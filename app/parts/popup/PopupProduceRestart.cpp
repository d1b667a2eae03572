/*
 * Lets the player take up a stopped run or give it up. Resuming looks up the save point in a table
 * and calls the matching step of ProduceSteps. Giving up goes through a question and a request;
 * its answer leads to the rewards, the experience and perhaps a level-up, and only then to
 * giveUpCallback and the closing of the popup. In the meantime the popup can show a panel borrowed
 * from another parent.
 */
#include "app/parts/popup/PopupProduceRestart.h"

#include "app/api/home/ApiProduce.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationPlayerRankUp.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/popup/PopupLevelup.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/ProduceSteps.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace talvek::parts {

using scene::ProduceSteps;

namespace {

// By save point, from 1.
constexpr void (*RESUME[])(ProduceSteps&) = {
    [](ProduceSteps& run) { run.changePreFirstHarfPhase(); },
    [](ProduceSteps& run) { run.changeFirstHarfPhase(true); },
    [](ProduceSteps& run) { run.changeProduceHome(); },
    [](ProduceSteps& run) { run.changeAfterTraining(); },
    [](ProduceSteps& run) { run.changeInjuryScene(); },
    [](ProduceSteps& run) { run.changeRestScene(); },
    [](ProduceSteps& run) { run.changeSceneRefresh(true); },
    [](ProduceSteps& run) { run.changeSpecialTrainingScene(); },
    [](ProduceSteps& run) { run.changeSecondHarfPhase(true); },
    [](ProduceSteps& run) { run.changeBeforeChoiceBattleDifficulty(); },
    [](ProduceSteps& run) { run.changeAfterChoiceBattleDifficulty(); },
    [](ProduceSteps& run) { run.changeBeforeBattleHome(); },
    [](ProduceSteps& run) { run.changeAfterLeftBattle(); },
    [](ProduceSteps& run) { run.changeAfterBattleCommonPhase(); },
    [](ProduceSteps& run) { run.changeAfterBattleUniquePhase(); },
    [](ProduceSteps& run) { run.changeSceneSectionClear(true); },
    [](ProduceSteps& run) { run.changeEpilogue(true); },
    [](ProduceSteps& run) { run.completeProduce(); },
};

void gainExperience(int experience, const std::function<void()>& onEnd) {
    auto& state = parameter::user::Data::getInstance()->state;
    // Must be read before getExp changes the state, as the comparison below depends on it.
    const int levelBefore = state.level;
    state.getExp(experience);
    auto* const popup = state.level > levelBefore ? PopupLevelup::create() : nullptr;
    // With no new level, say 9 before and 9 after, onEnd is called at once. Otherwise it goes to
    // the animation, so the caller must not count on it having run when this returns.
    if (!popup) return onEnd();
    popup->setup(levelBefore, state.level);
    Engine::getInstance()->runningScene()->addChild(AnimationPlayerRankUp::create(popup, onEnd), layer::POPUP_TOP);
}

// What the run brought is the player's also when the popup has gone.
void showGivenUp(VariantValue&& answer, const std::function<void()>& onEnd) {
    if (ASSERTED(ProduceSteps::s_instance)) {
        ProduceSteps::s_instance->showGivenUp(std::move(answer), [onEnd](int experience, std::function<void()> closeRewards) {
            // The rewards stay open while the experience is added and a level-up is shown. They
            // are closed after that, and onEnd comes last.
            gainExperience(experience, [closeRewards, onEnd] {
                call(closeRewards);
                onEnd();
            });
        });
    }
    // Sent even without a run, and not held back until the callbacks above have been called.
    Engine::getInstance()->dispatcher()->dispatchAlways(CommonEnergyHeader::KEY_UPDATE);
}

}  // namespace

bool PopupProduceRestart::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupProduceRestart.ccbi", true)) return false;
    setHandler("_closeButton", [this] { close(); });
    setHandler("_decide", [this] { resume(); });
    setHandler("_deleteButton", [this] { askGiveUp(); });
    return true;
}

// Moves the panel itself, not a copy, and remembers it for returnData. If the place is missing,
// the panel stays with its parent.
void PopupProduceRestart::rentalData(SceneNode* panel) {
    SceneNode* const place = layout()->getVariable("dataContainer");
    if (!ASSERTED(panel) || !ASSERTED(place)) return;
    _panel = panel;
    panel->removeFromParent();
    place->addChild(panel);
}

// Does nothing if no panel is borrowed, so a second call does no harm.
void PopupProduceRestart::returnData(SceneNode* parent) {
    if (!_panel) return;
    _panel->removeFromParent();
    parent->addChild(_panel);
    _panel = nullptr;
}

// The scene that follows takes the popup away.
void PopupProduceRestart::resume() {
    ProduceSteps* const run = ProduceSteps::s_instance;
    if (!ASSERTED(run)) return;
    run->trackRestartedProduce();
    const int savePoint = run->getSavePoint();
    // Save points count from 1 and the table from 0: save point 3 takes RESUME[2],
    // changeProduceHome. Numbers outside 1 to 18 start no step. The order of the table is its
    // meaning, so an entry put in the middle would shift all that follow.
    if (savePoint >= 1 && savePoint <= int(std::size(RESUME))) RESUME[savePoint - 1](*run);
}

void PopupProduceRestart::askGiveUp() {
    // The answer may come after this popup has gone; whileAlive then keeps giveUp from being
    // called on it.
    PopupUtil::showYesNoPopup("", "수행 중단 데이터를 삭제해도 될까요?",
                              whileAlive(this, [this](PopupFrame* question) { giveUp(question); }));
}

void PopupProduceRestart::giveUp(PopupFrame* question) {
    auto* const request = api::ProduceGiveUp::create();
    // Hidden and not closed, because end still has to run on this popup after the rewards. Both
    // callbacks are bound to its life, while showGivenUp takes nothing from it and so works
    // without it.
    const auto hide = whileAlive(this, [this] { setVisible(false); });
    const auto onEnd = whileAlive(this, [this] { end(); });
    request->_onSuccess = [hide, closeQuestion = question->closer(), onEnd](const std::string&, VariantValue& answer) {
        hide();
        closeQuestion();
        showGivenUp(std::move(answer), onEnd);
    };
    request->request(parameter::Produce::getInstance()->getProduceConditionData()->getTotalScore());
}

// The owner is told before the popup closes.
void PopupProduceRestart::end() {
    call(giveUpCallback);
    close();
}

}  // namespace talvek::parts
