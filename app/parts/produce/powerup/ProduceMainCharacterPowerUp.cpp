/*
 * Joins a status tab and a skill tab that spend from one shared set of points. Each tab tells the
 * other through its changed callback when something was altered. update() copies the points to the
 * labels and enables the decide button while they differ from _startingPoints. Deciding writes the
 * raised skill levels, the character and the remaining points into the run. In the tutorial,
 * callbacks of the mask and the status view lead step by step from spending points to the decide
 * button.
 */
#include "app/parts/produce/powerup/ProduceMainCharacterPowerUp.h"

#include <algorithm>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/ButtonDecide.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/menu/ProduceStatusUpGraphButton.h"
#include "app/parts/produce/powerup/ProduceMainCharacterSkillLevelUp.h"
#include "app/parts/produce/powerup/ProduceMainCharacterStatusUp.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/widget/Control.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

using parameter::MAX_POINTS;
using parameter::POINT_FIELDS;
using parameter::user::BattleCharacterSkill;
using scene::TutorialManager;

// In the order of `POINT_FIELDS`.
constexpr const char* POINT_LABELS[] = {"_originalStrLabel", "_originalAgiLabel", "_originalDexLabel", "_originalSprLabel"};
constexpr int NO_SKILL = 0;

constexpr float ABOVE_TUTORIAL_MASK = 100;
constexpr float LOW_TEXT_BOX_Y = -100;
constexpr int USUAL_FACE = 1, PLEASED_FACE = 6;
constexpr Vec2 ATTACK_MARKER = {30, 30}, PLUS_MARKER = {-10, 10}, DECIDE_MARKER = {150, 40};
constexpr float TARGET_LINE_Y = 380;

// Carries over the level alone and leaves the other fields of the entry as they are. With a skill
// at level 2 here and 4 in the raised entry, it becomes 4; a skill missing from the list is not
// added.
void copyLevel(const BattleCharacterSkill& raised, std::vector<BattleCharacterSkill>& skills) {
    const auto same = std::find_if(skills.begin(), skills.end(), [&](const auto& each) { return each.skill == raised.skill; });
    if (same != skills.end()) same->skillLevel = raised.skillLevel;
}

}  // namespace

bool ProduceMainCharacterPowerUp::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceMainCharacterPowerUp.ccbi")) return false;
    _statusView = ProduceMainCharacterStatusUp::create();
    _skillView = ProduceMainCharacterSkillLevelUp::create();
    addChild(_statusView);
    addChild(_skillView);
    // Points spent on one tab are gone for the other, so each change refreshes the view that
    // didn't make it.
    _statusView->_changedCallback = [this] { _skillView->updatePages(); };
    _skillView->_changedCallback = [this] { _statusView->updateButton(); };
    // This points at the member itself, which setBattleCharacter() assigns in place, so the
    // address stays good for later characters.
    _skillView->_mainCharacter = &_battleCharacter;

    _decideBtn = layout()->getVariableAs<ButtonDecide*>("_decideBtn");
    _decideBtn->decideCallback = [this] { decide(); };
    layout()->getVariableAs<ButtonReturn*>("_returnBtn")->returnCallback = [this] { leave(); };
    setHandler("_statusTabBtn", [this] { showStatusUp(); });
    setHandler("_skillTabBtn", [this] { showSkillLevelUp(NO_SKILL); });
    return true;
}

// --- What it works on.

void ProduceMainCharacterPowerUp::initData() {
    _statusView->initData();
    _skillView->initData();
}

void ProduceMainCharacterPowerUp::setBattleCharacter(const parameter::user::BattleCharacter& character) {
    _battleCharacter = character;
    // The view gets the copy, not the argument, which keeps the run's character untouched until
    // the decision.
    _statusView->setBattleCharacter(&_battleCharacter);
    layout()->setSpriteTexture("_characterSprite", character.master->standingImagePath);
}

void ProduceMainCharacterPowerUp::setPossessionExp(const ExperimentPoint* points) {
    _startingPoints = *points;
    // A new object is made on each call, so both tabs must be handed it again; one that kept the
    // old pointer would spend from points that are no longer shown.
    _points = std::make_shared<ExperimentPoint>(*points);
    _statusView->setPossessionExp(_points);
    _skillView->setPossessionExp(_points);
    showPoints();
    startUpdate();
}

void ProduceMainCharacterPowerUp::setBattleCharacterSkillList(const std::vector<BattleCharacterSkill>& skills) {
    _skillView->setBattleCharacterSkillList(skills);
}

bool ProduceMainCharacterPowerUp::isChangedExp() const {
    // Before setPossessionExp() there are no points, which counts as unchanged. After that one
    // differing kind is enough: 100 spent down to 90 in a single field makes this true.
    return _points && std::any_of(std::begin(POINT_FIELDS), std::end(POINT_FIELDS),
                                  [this](auto kind) { return *_points.*kind != _startingPoints.*kind; });
}

// The tabs spend straight from the shared points, so the labels and the decide button are brought
// up to date here rather than by a notice.
void ProduceMainCharacterPowerUp::update(float) { showPoints(); }

void ProduceMainCharacterPowerUp::showPoints() {
    // The index picks both the label and the member pointer, so the two tables must keep the same
    // order and length.
    for (size_t kind = 0; kind < std::size(POINT_LABELS); ++kind)
        layout()->setLabelText(POINT_LABELS[kind], std::to_string(*_points.*POINT_FIELDS[kind]));
    _decideBtn->setEnabled(isChangedExp());
}

// --- The tabs.

void ProduceMainCharacterPowerUp::showStatusUp() {
    showTab(true);
    // The lesson needs the status tab in view, as it points at buttons there. An existing mask
    // means that it is already running.
    if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE) && !_tutorialMask) startLesson();
}

void ProduceMainCharacterPowerUp::showSkillLevelUp(int skillId) {
    showTab(false);
    _skillView->jumpTo(skillId);
}

void ProduceMainCharacterPowerUp::showTab(bool isStatus) {
    showMembers(layout(), isStatus, {"_statusTabAnimation"});
    showMembers(layout(), !isStatus, {"_skillTabAnimation"});
    // The button of the open tab is switched off, so a second tap can't start its animation again.
    layout()->getVariableAs<Control*>("_statusTabBtn")->setEnabled(!isStatus);
    layout()->getVariableAs<Control*>("_skillTabBtn")->setEnabled(isStatus);
    _statusView->setVisible(isStatus);
    _skillView->setVisible(!isStatus);
    isStatus ? _statusView->runAnimation("in") : _skillView->runAnimation("in");
}

// --- The two ways out.

void ProduceMainCharacterPowerUp::decide() {
    if (!isChangedExp()) return;
    // Until the tutorial is finished the change is written at once, without a popup.
    TutorialManager::getInstance()->isTutorialFinished() ? openConfirmationPopup(true) : onTappedDecideButton();
}

void ProduceMainCharacterPowerUp::leave() { isChangedExp() ? openConfirmationPopup(false) : call(_returnCallback); }

void ProduceMainCharacterPowerUp::openConfirmationPopup(bool decide) {
    const auto confirm = whileAlive(this, [this, decide] { decide ? onTappedDecideButton() : call(_returnCallback); });
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), decide ? "변경을 확정해도 됩니까?" : "변경을 파기해도 됩니까?",
                              PopupFrame::closing(confirm));
}

void ProduceMainCharacterPowerUp::onTappedDecideButton() {
    // Raised levels go to two places: the run's list of owned skills and the character's own list.
    // The second must be done before the character is copied into the run, or its skills would
    // arrive with their old levels.
    for (const BattleCharacterSkill& raised : _skillView->getBattleCharacterSkillList()) {
        copyLevel(raised, thisRun::characters().possessionSkillList);
        copyLevel(raised, _battleCharacter.skills);
    }
    thisRun::mainCharacter() = _battleCharacter;
    // What is left after spending replaces the run's points.
    thisRun::condition().setExperimentPoint(*_points);
    // The view is only hidden, and its guard would go on taking all touches.
    if (_tutorialMask) std::exchange(_tutorialMask, nullptr)->removeFromParent();
    call(_decideCallback);
}

// --- The tutorial.

void ProduceMainCharacterPowerUp::setupTutorial() {
    NodeUtil::setGlobalZOrderRecursion(ABOVE_TUTORIAL_MASK, layout()->getVariable("_expNode"));
}

void ProduceMainCharacterPowerUp::hideTutorial() { NodeUtil::setGlobalZOrderRecursion(0, layout()->getVariable("_expNode")); }

void ProduceMainCharacterPowerUp::startLesson() {
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    const ExperimentPoint plenty{MAX_POINTS, MAX_POINTS, MAX_POINTS, MAX_POINTS};
    // This sets the starting points as well, so the decide button stays off until the player has
    // spent something from the full amount.
    setPossessionExp(&plenty);
    const std::vector<std::string> texts{localized(Localized::GUIDE_SPEND_POINTS), localized(Localized::GUIDE_SPEND_ON_ATTACK)};
    _tutorialMask->showTextBox(
        texts, [this] { pointAtAttack(); }, 0);
}

void ProduceMainCharacterPowerUp::pointAtAttack() {
    SceneNode* const attack = _statusView->getProduceStatusUpBtn(parameter::master::BattleStatusType::ATTACK);
    _tutorialMask->hideTextBox(nullptr);
    _tutorialMask->letOnly(attack);
    _tutorialMask->showAlert(attack, ATTACK_MARKER);
    // The next stage waits for the status view to change its page.
    _statusView->_pageChangedCallback = [this] { pointAtPlus(); };
}

void ProduceMainCharacterPowerUp::pointAtPlus() {
    // Cleared first, so that later page changes don't bring this stage back.
    _statusView->_pageChangedCallback = nullptr;
    SceneNode* const plus = _statusView->getAttackPlusBtn();
    _tutorialMask->showAlert(plus, PLUS_MARKER);
    _tutorialMask->letOnly(plus);
    // The lesson moves on with a change of rank, not with the first tap on the plus button.
    _statusView->_rankChangedCallback = [this] { praiseRank(); };
}

void ProduceMainCharacterPowerUp::praiseRank() {
    // Cleared so that a further rank doesn't start the praise again.
    _statusView->_rankChangedCallback = nullptr;
    _statusView->pause(true);
    _tutorialMask->letNothing();
    _tutorialMask->hideAlert();
    _tutorialMask->setCharacterExpression(PLEASED_FACE);
    _tutorialMask->showTextBox(
        localized(Localized::GUIDE_RANK_UP), [this] { explainTargetLine(); }, LOW_TEXT_BOX_Y);
}

void ProduceMainCharacterPowerUp::explainTargetLine() {
    _tutorialMask->showArrow({getContentSize().width / 2, TARGET_LINE_Y}, TutorialMask::DOWN, "목표선");
    _tutorialMask->setCharacterExpression(USUAL_FACE);
    _tutorialMask->showTextBox(
        localized(Localized::GUIDE_TARGET_LINE), [this] { pointAtDecide(); }, LOW_TEXT_BOX_Y);
}

// The end of the lesson: the one button let through leads by way of decide() to
// onTappedDecideButton(), which removes the mask.
void ProduceMainCharacterPowerUp::pointAtDecide() {
    _tutorialMask->hideArrow();
    _tutorialMask->hideTextBox(nullptr);
    _tutorialMask->showAlert(_decideBtn, DECIDE_MARKER);
    _tutorialMask->letOnly(_decideBtn);
}

}  // namespace talvek::parts
