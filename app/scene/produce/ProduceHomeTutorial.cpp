/*
 * Leads the player through the hub during the tutorial run, one lesson for each state of the
 * tutorial controller. updateTutorial chooses the lesson, which shows its texts through
 * _tutorialMask and then lets touches through to one button. When that button opens another view,
 * suspendTutorial takes the mask out of the way, and advanceTutorial finishes the step and starts
 * the next lesson on return. Outside the tutorial _tutorialMask is null, and these three return at
 * once.
 */
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/produce/ProduceHome.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/widget/Control.h"
#include "lib/Localized.h"

namespace talvek::scene {

using parts::TutorialMask;

namespace {

using Tutorial = TutorialProduceController;
using Texts = std::vector<TutorialMask::Text>;

// Above "휴식", which a lesson points at.
constexpr float BOX_Y = -38;
constexpr float ARROW_SECONDS = 1;
constexpr float REST_ALERT_Y = 15;
// In the header.
const Vec2 BELOW_FITNESS(140, 6);
// The guide's faces.
constexpr int PLAIN = 1, WORRIED = 5, EAGER = 6;

// The result is used unchecked here, so call this just where _tutorialMask is set.
Tutorial* tutorial() { return TutorialManager::getInstance()->getProduceTutorialController(); }

TutorialMask::Text line(Localized::Tag tag, int face) { return {localized(tag), "", face}; }

}  // namespace

void ProduceHome::updateTutorial() {
    if (!_tutorialMask) return;
    // Hidden before the choice, so a state without a case below leaves no old lesson on the
    // screen.
    _tutorialMask->hide();
    switch (tutorial()->_produceTutorialState) {
        case Tutorial::FIRST_TRAINING: return showFirstTrainingTutorial();
        case Tutorial::SECOND_TRAINING: return showSecondTrainingTutorial();
        case Tutorial::STATUS_UP: return showStatusUpTutorial();
        case Tutorial::REST: return showRestTutorial();
        case Tutorial::SKILL_EQUIP: return showEquipSkillTutorial();
        case Tutorial::COMPLETION: return showCompleteTutorial();
    }
}

// The alert waits for the text box to go. Touches are let through to the button's parent, not just
// the button.
void ProduceHome::pointAt(SceneNode* button) {
    _tutorialMask->hideTextBox([this, button] {
        _tutorialMask->showAlert(button, {});
        _tutorialMask->letOnly(button->getParent());
    });
}

void ProduceHome::suspendTutorial() {
    if (!_tutorialMask) return;
    _tutorialMask->hide();
    // Hiding isn't enough: the mask still exists, and the view just opened has to take touches.
    _tutorialMask->letAll();
}

void ProduceHome::advanceTutorial() {
    if (!_tutorialMask) return;
    // Touches stay blocked until the next lesson lets its own button through. updateTutorial comes
    // last, as it goes by the state that finish() leaves behind.
    _tutorialMask->letNothing();
    tutorial()->finish();
    updateTutorial();
}

void ProduceHome::showFirstTrainingTutorial() {
    const auto letTrain = [this] {
        _tutorialMask->letOnly(_produceHome->_buttonTraining->getParent());
        _tutorialMask->hideTextBox(nullptr);
    };
    // The alert is visible while the text is read, but the button takes touches when letTrain
    // runs.
    _tutorialMask->showAlert(_produceHome->_buttonTraining, {});
    _tutorialMask->showTextBox(localized(Localized::GUIDE_TRAIN), letTrain, BOX_Y);
}

void ProduceHome::showSecondTrainingTutorial() {
    const auto letTrain = [this] {
        _tutorialMask->hideArrow();
        pointAt(_produceHome->_buttonTraining);
    };
    const auto explain = [this, letTrain](float) {
        const Texts texts{line(Localized::GUIDE_STAMINA_FALLS, PLAIN), line(Localized::GUIDE_TRAIN_AGAIN, EAGER)};
        _tutorialMask->showTextBox(texts, letTrain, BOX_Y);
    };
    // The arrow is placed relative to the header: with the header at (0, 500) it points at (140,
    // 506).
    _tutorialMask->showArrow(parts::ProduceHeader::shared()->getPosition() + BELOW_FITNESS, TutorialMask::UP, "스태미나바");
    // The arrow stands alone for a second before the texts come. Then letTrain removes it and
    // points at the training button.
    scheduleOnce(explain, "next", ARROW_SECONDS);
}

void ProduceHome::showStatusUpTutorial() {
    _tutorialMask->showTextBox(
        localized(Localized::GUIDE_STATUS_UP), [this] { pointAt(_produceHome->_buttonStatusUp); }, BOX_Y);
}

void ProduceHome::showRestTutorial() {
    // The button alone: its neighbours would lead out of the lesson.
    const auto letRest = [this] {
        _tutorialMask->letOnly(_produceHome->getSleepBtn());
        _tutorialMask->hideTextBox(nullptr);
    };
    _tutorialMask->showAlert(_produceHome->getSleepBtn(), {0, REST_ALERT_Y});
    _tutorialMask->setCharacterExpression(WORRIED);
    _tutorialMask->showTextBox(localized(Localized::GUIDE_REST), letRest, BOX_Y);
}

void ProduceHome::showEquipSkillTutorial() {
    const Texts texts{line(Localized::GUIDE_GOT_SKILL, PLAIN), line(Localized::GUIDE_SET_SKILL, PLAIN)};
    _tutorialMask->showTextBox(
        texts, [this] { pointAt(_produceHome->_buttonSkillEquip); }, BOX_Y);
}

void ProduceHome::showCompleteTutorial() {
    // Training, battle and header are hidden, so that they don't compete with the button for
    // completing the run.
    _produceHome->setTrainingBtnVisible(false);
    _produceHome->setStartBattleBtnVisible(false);
    parts::ProduceHeader::shared()->setVisible(false);
    // In the COMPLETION mode the panel isn't requested a second time from here.
    if (_mode != Argument::COMPLETION) showCompletePanel();
    const Texts texts{line(Localized::GUIDE_UNDERSTOOD, PLAIN), line(Localized::GUIDE_RESULTS_DIFFER, PLAIN),
                      line(Localized::GUIDE_STRONGEST_TEAM, EAGER), line(Localized::GUIDE_TO_THE_MISSION, PLAIN)};
    _tutorialMask->showTextBox(
        texts, [this] { pointAt(_produceHome->_buttonComplete); }, BOX_Y);
}

}  // namespace talvek::scene
