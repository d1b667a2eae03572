/*
 * Connects the row of training menus with the panel that shows what a training gives. A focus in
 * the row updates the panel and then goes to the owner; a decision locks the panel's characters
 * and goes to the owner as well. Deciding and going back share `_isDecided`, so whichever comes
 * first shuts out the other. `setup` fills both parts and belongs before `runInAniamation`, which
 * ends by focusing the first button.
 */
#include "app/parts/produce/training/ProduceTraining.h"

#include "app/parameter/produce/Menu.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/training/ProduceTrainingEffect.h"
#include "app/parts/produce/training/ProduceTrainingMenuContainer.h"
#include "app/scene/SceneManager.h"

namespace talvek::parts {

bool ProduceTraining::init() {
    if (!BuilderPart::init("ccbi/parts/produce/training/ProduceTraining.ccbi")) return false;
    _effect = layout()->getVariableAs<ProduceTrainingEffect*>("_produceTrainingEffect");
    _container = layout()->getVariableAs<ProduceTrainingMenuContainer*>("_produceTrainingMenuContainer");
    _container->_focusCallback = [this](const Menu* menu) {
        _effect->update(menu, true);
        call(_focusCallback, menu);
    };
    _container->_decideCallback = [this](ProduceTrainingMenuBtn* button) {
        // `exchange` returns the old flag, so a second tap stops here. Nothing in this class
        // resets it.
        if (std::exchange(_isDecided, true)) return;
        _effect->setTapEnableCharacterEvaluation(false);
        call(_decideCallback, button);
    };
    setHandler("_returnBtn", [this] { goBack(); });
    return true;
}

void ProduceTraining::setup(const std::vector<Menu>& menus, const parameter::master::ExperimentPoint& points) {
    _effect->getExpInfo()->setExp(&points);
    for (const Menu& menu : menus) {
        // Fills the panel ahead of the first focus, which comes only after the row's entrance.
        if (menu.getTrainingId() == ProduceTrainingMenuContainer::FIRST_TRAINING_ID) _effect->update(&menu, false);
    }
    _container->setup(menus);
}

void ProduceTraining::setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info) {
    _container->setTrainingMonsterInfo(info);
    _effect->setTrainingMonsterInfo(info);
}

void ProduceTraining::setEventIconVisible(bool visible) {
    _effect->setEventIconVisible(visible);
    _container->setEventIconVisible(visible);
}

void ProduceTraining::runInAniamation() {
    runAnimation("in");
    // The two entrances run side by side, and each follow-up waits for its own part.
    _effect->runInAnimation([this] { _effect->runExpAndCharacterAnimation(); });
    _container->runInAnimation([this] { _container->focusFirstBtn(); });
}

ProduceTrainingMenuBtn* ProduceTraining::getLeftBtn() const {
    return _container->getButton(ProduceTrainingMenuContainer::FIRST_TRAINING_ID);
}

void ProduceTraining::goBack() {
    // Does nothing after a decision, so the scene isn't left while the training goes ahead, nor
    // twice by a double tap.
    if (!std::exchange(_isDecided, true)) scene::Manager::getInstance()->returnScene();
}

}  // namespace talvek::parts
