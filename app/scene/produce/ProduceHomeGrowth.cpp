/*
 * Swaps the hub of a run for the view that powers up the main character or the one that equips
 * skills, and back. showTargetView hides the hub, notes the view in _openView and suspends the
 * tutorial. The view's return and decide callbacks both lead to updateTargetView, which restores
 * the hub, advances the tutorial and saves the run.
 */
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/produce/powerup/ProduceMainCharacterEquipSkill.h"
#include "app/parts/produce/powerup/ProduceMainCharacterPowerUp.h"
#include "app/scene/produce/ProduceHome.h"

namespace talvek::scene {

using namespace thisRun;

void ProduceHome::setPowerUpView() {
    // This view is created once and kept, so a later opening resets its data instead. The
    // character, points and skills are handed over each time.
    if (_powerUpView) {
        _powerUpView->initData();
    } else {
        addChild(_powerUpView = parts::ProduceMainCharacterPowerUp::create());
        _powerUpView->_returnCallback = _powerUpView->_decideCallback = [this] { updateTargetView(_powerUpView); };
    }
    _powerUpView->setBattleCharacter(mainCharacter());
    _powerUpView->setPossessionExp(&condition().getExperiencePoint());
    _powerUpView->setBattleCharacterSkillList(characters().possessionSkillList);
    showTargetView(_powerUpView);
    _powerUpView->runInAnimation();
    _powerUpView->showStatusUp();
}

void ProduceHome::setEquipSkillView() {
    auto* const view = parts::ProduceMainCharacterEquipSkill::create();
    addChild(view);
    // Unlike the power-up view, this one is made anew for each opening, so it is also removed
    // here.
    view->_returnCallback = view->_decideCallback = [this, view] {
        updateTargetView(view);
        view->removeFromParent();
    };
    showTargetView(view);
}

void ProduceHome::showTargetView(SceneNode* view) {
    _openView = view;
    _produceHome->setVisible(false);
    view->setVisible(true);
    view->resume();
    suspendTutorial();
}

// Leaving without a decision comes through here too, so it also advances the tutorial and saves.
void ProduceHome::updateTargetView(SceneNode* view) {
    advanceTutorial();
    localSave().save();
    _openView = nullptr;
    _produceHome->setStatusTable(&mainCharacter());
    _produceHome->setVisible(true);
    view->setVisible(false);
    view->pause();
}

}  // namespace talvek::scene
