/*
 * Runs the panel of one event's boxes around a state that comes from the server. The event's
 * levels are gathered once from the master data; reloadTop then fetches the state, and its answer
 * redraws the whole panel. Drawing happens in a scene of its own, after which the panel reloads
 * before that scene is left. A change of level is a request too, followed by a reload and an
 * animation of the coming box. Since that animation counts on from the held state, it is started
 * before the new state arrives.
 */
#include "app/parts/championship/ChampionshipGacha.h"

#include <algorithm>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/BoxGachaViews.h"
#include "app/parts/championship/ChampionshipGachaContents.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/championship/ChampionshipGachaDraw.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

// The layout has so many steps.
constexpr int MAX_STEPS = 9;
constexpr float STEP_WIDTH = 72, STEPS_ROOM = 300;

void openUsagePage() {
    auto* const page = PopupWebview::createWithPath("assets/html/event/championship/box_gacha.html", "이용 방법",
                                                    PopupFrame::PopupType::WideIconTitleEvent, PopupFrame::ButtonNum::One);
    if (page) page->open();
}

// Levels and rewards are joined by the reward id, not by the level number. The first flagged row
// wins; null if none is flagged.
const parameter::master::PvpEventBoxGachaReward* findBestReward(const ChampionshipGacha::Level& level) {
    for (const auto& reward : rules().getPvpEventBoxGachaRewards())
        if (reward.pvpEventBoxGachaRewardId == level.pvpEventBoxGachaRewardId && reward.bestRewardFlag) return &reward;
    return nullptr;
}

}  // namespace

ChampionshipGacha::ChampionshipGacha() = default;
ChampionshipGacha::~ChampionshipGacha() = default;

bool ChampionshipGacha::initWithEventId(int eventId) {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsChampionshipBoxGachaTop.ccbi")) return false;
    for (const Level& level : rules().getPvpEventBoxGachas()) {
        if (level.eventId != eventId) continue;
        _levels.push_back(&level);
        _maxLevel = std::max(_maxLevel, level.pvpEventBoxGachaLevel);
    }
    // Hidden until showBox has real values to show; without an answer the panel closes unseen.
    layout()->setVisible(false);
    // Must be read before showDrawButtons moves the button for the first time, as it is the place
    // to which the button later returns.
    _draw1X = layout()->getVariable("draw1")->getPositionX();
    blockTouchEvent();
    setupHandler();
    reloadTop();
    return true;
}

void ChampionshipGacha::setupHandler() {
    setHandler("btnRewardInfo", [this] { openContents(); });
    setHandler("btnPlayInfo", [] { openUsagePage(); });
    setHandler("btnDraw1", [this] { drawGacha(1); });
    // The count is read at the tap, not here, so this one handler follows each reload's new
    // _manyDrawCount.
    setHandler("btnDraw10", [this] { drawGacha(_manyDrawCount); });
    setHandler("btnDraw100", [this] { drawGacha(box_gacha::LARGE_BATCH); });
    layout()->getVariableAs<BuilderNode*>("btnNextLevel")->setHandler("btn", [this] { requestNextLevel(); });
    layout()->getVariableAs<ButtonReturn*>("btnReturn")->returnCallback = [this] { close(); };
}

void ChampionshipGacha::close() {
    // The owner may drop the panel within onClose; this reference keeps it alive until it has
    // removed itself.
    const RefPtr<ChampionshipGacha> self(this);
    call(onClose);
    removeFromParent();
}

const ChampionshipGacha::Level* ChampionshipGacha::getGachaByLevel(int level) const {
    for (const Level* const each : _levels)
        if (each->pvpEventBoxGachaLevel == level) return each;
    return nullptr;
}

// Null also when the held level is none of this event's.
const parameter::user::Item* ChampionshipGacha::priceItem() const {
    const Level* const level = getGachaByLevel(_state.level);
    return level ? player().findItem(level->priceItemId) : nullptr;
}

// --- The player's box.

void ChampionshipGacha::reloadTop(const std::function<void()>& done) {
    auto* const request = api::PvpEventBoxGacha::create();
    request->_onSuccess = whileAlive(this, [this, done](const std::string&, VariantValue& answer) {
        const api::BoxGachaState state = api::readBoxGachaState(answer.asMap());
        // The state is taken over only if its level belongs to this event; otherwise the old one
        // stays and the panel closes. Either way `done` is called, as it is after a request given
        // up: onDrawFinished leaves the draw scene by it, so a path that skipped it would strand
        // the player there.
        if (const Level* const level = getGachaByLevel(state.level)) {
            _state = state;
            showBox(*level);
        } else {
            close();
        }
        call(done);
    });
    request->_onGivenUp = whileAlive(this, [this, done] {
        close();
        call(done);
    });
    request->requestTop();
}

void ChampionshipGacha::showBox(const Level& level) {
    layout()->setVisible(true);
    layout()->setLabelText("stepNum", "%d", _state.remainingCount);
    layout()->setSpriteTexture("stepBanner", level.bestRewardImagePath);
    layout()->setSpriteTexture("headerBanner", level.headerImagePath);
    layout()->setLabelText("hintLabel", std::string(isAtMaxLevel() ? "주요 보상을 획득하면 뽑기 내용물이 리셋됩니다."
                                                                   : "주요 보상을 획득하면 다음 Lv로 진행됩니다."));
    showSteps();
    showNextLevelButton();
    showDrawButtons(level);
}

void ChampionshipGacha::showSteps() {
    // With five levels and the player at 3, steps 1 to 5 get "1_past", "2-5_past", "2-5_active",
    // "2-5_inactive" and "6_inactive". The "6" shape is for the last level, whatever its number,
    // and a single level keeps the shape "1". The limit keeps the names within the steps of the
    // layout.
    for (int step = 1; step <= std::min(_maxLevel, MAX_STEPS); ++step) {
        const char* const shape = step == 1 ? "1" : step == _maxLevel ? "6" : "2-5";
        const char* const state = step < _state.level ? "past" : step == _state.level ? "active" : "inactive";
        layout()->setSpriteTexture(format("stepHeader%d", step).c_str(),
                                   "2d/eventBase/championship/gacha/championship_gacha_step%s_%s.png", shape, state);
    }
    for (const char* const group : {"_steps", "_stepNames"})
        box_gacha::showLevels(layout()->getVariable(group), _maxLevel, STEP_WIDTH, STEPS_ROOM);
}

void ChampionshipGacha::showNextLevelButton() {
    auto* const button = layout()->getVariableAs<BuilderNode*>("btnNextLevel");
    button->runAnimation(_state.canChangeLevel ? "active" : "inactive");
    button->getVariableAs<Control*>("btn")->setEnabled(_state.canChangeLevel);
    button->setSpriteTexture("label", "2d/eventBase/championship/gacha/championship_gacha_btn_text_%s.png",
                             isAtMaxLevel() ? "reset" : "lvUp");
}

void ChampionshipGacha::showDrawButtons(const Level& level) {
    const int affordable = box_gacha::getAffordableDraws(level, _state.remainingCount);
    // The middle button draws as many as the player can afford, up to the small batch.
    _manyDrawCount = std::min(affordable, box_gacha::SMALL_BATCH);
    box_gacha::showBatches(layout(), level, affordable, 2);

    box_gacha::showPriceItem(layout(), "countItem1", level);
    layout()->setLabelText("countDraw1", "%d", level.price);
    showMembers(layout(), affordable >= 1, {"draw1"});
    showMembers(layout(), affordable < 1, {"_noTicketText"});
    const float middle = (_draw1X + layout()->getVariable("draw100")->getPositionX()) / 2;
    // With exactly one affordable draw the first button stands halfway to the large one's place:
    // between 100 and 500 that is 300. In other cases it is put back, since an earlier call may
    // have moved it.
    layout()->getVariable("draw1")->setPositionX(affordable == 1 ? middle : _draw1X);
}

void ChampionshipGacha::openContents() {
    // Created once and kept, so that the remaining counts it has fetched serve later openings too.
    if (!_contents) _contents = ChampionshipGachaContents::create(this);
    if (_contents) _contents->openPopup();
}

// --- The next box.

void ChampionshipGacha::requestNextLevel() {
    auto* const request = api::PvpEventBoxGacha::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue&) {
        // The counts belong to the box that is being left; once forgotten, the next opening asks
        // for them again. The animation has to start while _state still holds the old level, so it
        // doesn't wait for the reload.
        if (_contents) _contents->forgetRemainingRewards();
        reloadTop();
        showLvUpAnimation();
    });
    request->requestChangeLevel();
}

void ChampionshipGacha::showLvUpAnimation() {
    Audio::getInstance()->playSE("se_1019");
    const std::string file =
        format("ccbi/parts/eventBase/championship/animation/boxGacha/%sAnm.ccbi", isAtMaxLevel() ? "reset" : "lvUp");
    BuilderNode* const animation = BuilderNode::createFromFile(file.c_str());
    if (!ASSERTED(animation)) return;
    // The box to come: at level 3 of 5 it is 4, while at 5 the minimum of 6 and 5 gives the same
    // box again.
    if (const Level* const level = getGachaByLevel(std::min(_state.level + 1, _maxLevel)))
        box_gacha::showBox(animation, "_box", *level);
    animation->autoReleaseWithAnimation();
    addChild(animation);
    NodeUtil::createTouchGuard(animation);
}

// --- Drawing.

void ChampionshipGacha::drawGacha(int drawCount) {
    const Level* const level = getGachaByLevel(_state.level);
    if (!level) return;
    auto* const argument = scene::createArgument<scene::ChampionshipGachaDraw::Argument>();
    argument->remainingCount = _state.remainingCount;
    argument->drawCount = drawCount;
    argument->levelRecord = level;
    argument->bestReward = findBestReward(*level);
    // The remaining count is read from the shared argument when the drawing ends, so it is the
    // value that stands there then, not the one set above. If the panel is gone, nobody else would
    // leave the scene, so it is done here.
    argument->onFinished = [panel = WeakPtr<ChampionshipGacha>(this), argument](scene::ChampionshipGachaDraw*) {
        // A refused request may have closed the panel meanwhile.
        if (!panel.get()) return scene::Manager::getInstance()->returnScene();
        panel.get()->onDrawFinished(argument->remainingCount <= 0);
    };
    scene::Manager::getInstance()->pushScene("ChampionshipGachaDraw", argument);
}

void ChampionshipGacha::onDrawFinished(bool isBoxEmpty) {
    // The scene is left only when the reload has ended, so the player comes back to an up-to-date
    // box, or to no panel if the reload failed. An emptied box leads on to the next one, as after
    // a requested change of level.
    reloadTop([] { scene::Manager::getInstance()->returnScene(); });
    if (_contents) _contents->forgetRemainingRewards();
    if (isBoxEmpty) showLvUpAnimation();
}

}  // namespace talvek::parts
