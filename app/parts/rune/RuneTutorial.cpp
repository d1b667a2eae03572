/*
 * Leads the player through the rune lesson with one state for each of three screens. On each
 * update a state asks `RuneTutorialSteps` whether the current step may start, and if so shows its
 * text, arrow or touch limits on a mask. Taps, text callbacks and finished enhancements advance
 * the step, and the next update picks it up. The slots' state opens the installer with its own
 * lesson state, which in turn starts the one for the enhancement. Control returns through the
 * installer's closing or its `abortCallback`.
 */
#include "app/parts/rune/RuneTutorial.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/rune/RuneEnhance.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

constexpr int STATUS_BEGUN = 2;
// How long an arrow stands alone before the lesson goes on, for the set as well as for the sub
// option.
constexpr float PAUSE_SECONDS = 1;
constexpr float BELOW_STATUS = 20, BELOW_SET = 30, LOW_TEXT = -100;
const Vec2 BESIDE_SUB_OPTION{30, -20};

const char* runeWord() { return localized(Localized::RUNE); }

}  // namespace

bool RuneTutorialSteps::start(const TutorialMask& mask) {
    // While the mask waits, the step stays unstarted, so a later update tries again. Nothing is
    // lost by the refusal.
    if (_isStarted || mask.isWaiting()) return false;
    return _isStarted = true;
}

// --- At the slots.

TutorialMask* RuneTopTutorialState::beginOn(SceneNode* scene) {
    // Without a tutorial record the status goes unnoted, but the mask is still made.
    if (auto* const tutorial = player().getUserTutorial(player().auth.userId)) tutorial->runeTutorialStatusType = STATUS_BEGUN;
    TutorialMask* const mask = TutorialMask::create();
    scene->addChild(mask, layer::POPUP_TOP);
    return mask;
}

void RuneTopTutorialState::setup(RuneTop* runeTop) {
    RuneTopState::setup(runeTop);
    if (!ASSERTED(!_mask)) return;
    _mask = TutorialMask::create();
    runeTop->addChild(_mask);
}

// The cases mix two ways of going on: `EQUIPPED` and `SET` advance by themselves, while the steps
// that ask for a slot wait until the installer closes.
void RuneTopTutorialState::updateRuneState(float) {
    if (!_steps.start(*_mask)) return;
    switch (_steps.current()) {
        case FIRST_SLOT:
            return askForSlot({format("이 화면에서 %s의 편집을 할 수 있어.", runeWord()), "편집할 위치를 선택해줘."}, 0);
        case EQUIPPED:
            _mask->letNothing();
            return _mask->showTextBox(
                "좋아, 장착됐다!",
                [this] {
                    // This arrow is meant to stay while the next step's text is shown; that step's
                    // callback hides it. `SET` and `ENHANCEMENT` share an arrow in the same way.
                    pointAt(_runeTop->getHpStatusRuneNode(), BELOW_STATUS);
                    _steps.advance();
                },
                0);
        case SECOND_SLOT:
            return _mask->showTextBox(
                "이거 봐, 이만큼 강해졌다고!",
                [this] {
                    _mask->hideArrow();
                    askForSlot({sentence("좋아, 참고로 좋은 걸 가르쳐주지! 다시 한번 %s을 장착해봐!", runeWord())}, 1);
                },
                0);
        case SET:
            _mask->letNothing();
            pointAt(_runeTop->getSetNode(), BELOW_SET);
            return _runeTop->scheduleOnce([this](float) { _steps.advance(); }, "once", PAUSE_SECONDS);
        case ENHANCEMENT:
            return _mask->showTextBox(
                sentence("같은 효과의 %s을 장착하면 세트 효과가 발동해서, 더욱 강력해져!", runeWord()),
                [this] {
                    _mask->hideArrow();
                    askForSlot({sentence("%s은 강화도 된다고.", runeWord())}, 0);
                },
                0);
        default: return finish();
    }
}

void RuneTopTutorialState::askForSlot(const std::vector<std::string>& texts, int index) {
    const auto mark = [this, index] {
        _mask->letOnly(_runeTop->getThumbnailRune(index));
        _mask->showAlert(_runeTop->getThumbnailRune(index), {});
    };
    // The slot is marked only once the text box has been hidden. `mark` holds its own copy of the
    // index, since it runs long after this method has returned.
    _mask->showTextBox(
        texts, [this, mark] { _mask->hideTextBox(mark); }, 0);
}

void RuneTopTutorialState::pointAt(const SceneNode* node, float below) {
    // A missing node costs only the arrow; the step goes on.
    if (node) _mask->showArrow(node->getWorldPosition() - Vec2(0, below), TutorialMask::UP, "");
}

void RuneTopTutorialState::onTappedRune(int index, const Rune*) {
    if (!_mask) return RuneTopState::onTappedRune(index, nullptr);
    // The installer brings a mask of its own, so this one has to let touches through and
    // disappear.
    _mask->letAll();
    _mask->hide();
    _runeTop->setVisible(false);
    auto state = std::make_unique<RuneInstallerTutorialState>();
    // Incremented before use, so that the first visit is 1, as `setCount` expects.
    state->setCount(++_visitCount);
    // When the installer gives up, the lesson at the slots ends too. Closing the installer still
    // advances the steps, but with the updates stopped nothing acts on them.
    state->abortCallback = whileAlive(_runeTop, [this] { finish(); });
    openInstaller(index, std::move(state), FIRST_TYPE, _runeIds, [this] {
        _runeTop->setVisible(true);
        _steps.advance();
    });
}

void RuneTopTutorialState::finish() {
    // Updates stop along with the mask, because `updateRuneState` uses it without a check.
    _runeTop->stopUpdate();
    std::exchange(_mask, nullptr)->removeFromParent();
}

// --- In the installer.

void RuneInstallerTutorialState::setCount(int visit) {
    // Visit 1 starts at `FIRST_RUNE`, visit 2 at `SECOND_RUNE`, and later ones at `ENHANCEMENT`.
    // Each visit has a new state, so the steps can't simply run on from the last one.
    _steps = RuneTutorialSteps(visit == 1 ? FIRST_RUNE : visit == 2 ? SECOND_RUNE : ENHANCEMENT);
}

void RuneInstallerTutorialState::setup(RuneInstaller* installer) {
    RuneInstallerState::setup(installer);
    if (!ASSERTED(!_mask)) return;
    installer->setTutorialLock(true);
    _mask = TutorialMask::create();
    // The mask goes on the scene, not into the installer, as it also has to mark a button of the
    // question popup.
    Engine::getInstance()->runningScene()->addChild(_mask, layer::POPUP_TOP);
    _phase = Phase::Running;
}

void RuneInstallerTutorialState::update(float) {
    // Waiting covers both the time before `setup`, when there is no mask, and the time while the
    // question is open.
    if (_phase == Phase::Waiting) return;
    if (!_steps.start(*_mask)) return;
    switch (_steps.current()) {
        case FIRST_RUNE:
            return _mask->showTextBox(
                sentence("장착할 %s을 선택해줘.", runeWord()),
                [this] {
                    // `askForRune` may abort and so remove the mask while the mask's own callback
                    // is running. The extra reference keeps it alive until the callback ends.
                    const RefPtr<TutorialMask> kept(_mask);
                    _mask->hide();
                    askForRune();
                },
                0);
        case SECOND_RUNE: return askForRune();
        case FIRST_DECISION:
        case SECOND_DECISION: return _mask->askForTap(_installer->getDecideButtonNode());
        case ENHANCEMENT: return askForEnhancement();
        default: return finish();
    }
}

// With no rune to point at, the player could never fulfil the step, so the lesson is given up
// instead of leaving the screen locked.
void RuneInstallerTutorialState::askForRune() {
    if (ThumbnailEditRune* const first = _installer->getThumbnailEditRune(0, 1))
        _mask->askForTap(first->getRuneThumbnail());
    else
        abort();
}

void RuneInstallerTutorialState::askForEnhancement() {
    SceneNode* const button = _installer->getEquipEnhanceButtonNode();
    if (!button) return abort();
    _mask->letOnly(button);
    _mask->showAlert(button, {});
}

void RuneInstallerTutorialState::onTappedRune() {
    // Choices made after the lesson, or while the question is open, must not move the steps.
    if (_phase != Phase::Running) return;
    _mask->letNothing();
    _mask->hide();
    _steps.advance();
}

void RuneInstallerTutorialState::onTappedDecideButton() {
    if (_phase == Phase::Finished) return RuneInstallerState::onTappedDecideButton();
    const auto operations = _installer->getOperationList();
    // A second tap while the question is open is ignored, and so is one with nothing chosen.
    if (_phase == Phase::Waiting || operations.empty()) return;
    PopupFrame* const question = RuneUtil::showEquipAndReleasePopup(_installer->getUserBattleCharacterId(), operations, nullptr);
    if (!question) return abort();
    _phase = Phase::Waiting;
    _mask->hide();
    _mask->letOnly(question->getButton(PopupFrame::ButtonType::Right));
    _mask->showAlert(question->getButton(PopupFrame::ButtonType::Right), {});
    // No step is advanced here: this visit ends with the question. `finish` releases the lock
    // before the installer closes, and the closing advances the lesson at the slots.
    question->setCloseCallback(whileAlive(_installer, [this] {
        finish();
        _installer->close();
    }));
}

void RuneInstallerTutorialState::onTappedEnhanceButton(const parameter::user::Rune* rune) {
    if (_phase == Phase::Finished) return RuneInstallerState::onTappedEnhanceButton(rune);
    if (_phase == Phase::Waiting) return;
    // Advanced before the scene changes, so from `ENHANCEMENT` the step is already `END` when
    // updates resume here, and the next one finishes this state.
    _steps.advance();
    scene::RuneEnhance::pushScene(rune, std::make_shared<RuneEnhanceTutorialState>());
}

void RuneInstallerTutorialState::abort() {
    // Finished first, so the callback finds the installer unlocked and working normally.
    finish();
    call(abortCallback);
}

void RuneInstallerTutorialState::finish() {
    std::exchange(_mask, nullptr)->removeFromParent();
    _installer->stopUpdate();
    _installer->setTutorialLock(false);
    // From this phase on, the button handlers pass to the plain installer state.
    _phase = Phase::Finished;
}

// --- At the enhancement.

void RuneEnhanceTutorialState::setup(RuneEnhance* part) {
    RuneEnhanceState::setup(part);
    if (!ASSERTED(!_mask)) return;
    _mask = TutorialMask::create();
    part->addChild(_mask);
}

void RuneEnhanceTutorialState::update(float) {
    if (!_steps.start(*_mask)) return;
    switch (_steps.current()) {
        case FIRST:
        case SECOND:
        // Three enhancements are asked for: one before the praise and two after it, as its text
        // announces. `onFinishedEnhance` advances these steps.
        case THIRD: return _mask->askForTap(_part->getEnhanceButton());
        case PRAISE:
            _mask->letNothing();
            return _mask->showTextBox(
                "좋았어! 앞으로 2회 강화해보자! 좋은 일이 일어날 거야!",
                [this] {
                    _steps.advance();
                    _mask->hide();
                },
                0);
        case SUB_OPTION:
            _mask->showArrow(_part->getSubOptionNode(0)->getWorldPosition() + BESIDE_SUB_OPTION, TutorialMask::UP, "");
            _mask->letNothing();
            return _part->scheduleOnce([this](float) { explainSubOption(); }, "once", PAUSE_SECONDS);
        default:
            _part->stopUpdate();
            std::exchange(_mask, nullptr)->removeFromParent();
            // What was cleared meanwhile.
            MissionHelper::openClearedStoryMissionPopup(nullptr);
    }
}

// Blocks further taps while the enhancement runs, but leaves the step alone. Finishing advances
// it, while an interruption repeats it and asks for the button again.
void RuneEnhanceTutorialState::onTappedEnhance() {
    if (!_mask) return;
    _mask->letNothing();
    _mask->hide();
}

void RuneEnhanceTutorialState::explainSubOption() {
    _mask->showTextBox(
        "새로운 보조효과가 생겼어! +3, +6, +9, +12마다 새로운 효과가 생길 거야!", [this] { sayFarewell(); }, LOW_TEXT);
}

void RuneEnhanceTutorialState::sayFarewell() {
    const std::vector<std::string> texts{
        "드물게 처음부터 보조효과가 있는 경우가 있어. 그 경우는 랜덤으로 증가해.",
        format("이걸로 %s의 설명은 끝이야.", runeWord()),
        sentence("%s은 퀘스트와 %s에서 획득할 수 있어.", runeWord(), localized(Localized::UNDERWORLD)),
        " 획득하면 계속 장착해 나가자!",
    };
    _mask->hideArrow();
    // The last text's callback moves on to `END`, where the next update takes the mask away.
    _mask->showTextBox(
        texts, [this] { _steps.advance(); }, LOW_TEXT);
}

}  // namespace talvek::parts
