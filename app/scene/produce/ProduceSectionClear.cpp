/*
 * Builds the stage at the end of a section once: the ground of the current environment, the scores
 * over it, and the main character in a winning pose with a randomly drawn cheer.
 */
#include "app/scene/produce/ProduceSectionClear.h"

#include <iterator>
#include <utility>

#include "app/3d/BackGroundEnvironment.h"
#include "app/3d/CharacterModel.h"
#include "app/Voice.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/reward/ProduceSectionClear.h"
#include "app/scene/produce/PlainStage.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

constexpr voice::Character CHEERS[] = {voice::Character(16), voice::Character(17), voice::Character(18)};

}  // namespace

void ProduceSectionClear::onEnter() {
    Base::onEnter();
    // It enters again after each scene that was pushed over it.
    if (std::exchange(_isBuilt, true)) return;
    // Comes before addMainCharacter(), which needs the layer and its camera.
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    const auto environment = thisRun::progress().getBackgroundEnviroment();
    BackGroundEnvironment::setBackGroundByEnviroment(BackGroundEnvironment::EnviromentType(environment));
    addChild(parts::ProduceSectionClear::create());
    addMainCharacter();
    Audio::getInstance()->playBGM("sound/bgm/bgm_produce_01", 0);
}

void ProduceSectionClear::addMainCharacter() {
    const auto* const character = thisRun::characters().getMainCharacterParam();
    parts::CharacterModel* const model = parts::CharacterModel::create();
    // Placed before its data is loaded; the pose and equipment follow once the model has its
    // character.
    placeOnPlainStage(model, getCamera());
    get3dLayer()->addChild(model);
    model->initWithData(character);
    model->equipBattleDefault();
    model->animateBasic(parts::AnimBattleWin);
    // The draw takes its range from the list, now three cheers, so a line added to CHEERS is drawn
    // as well.
    voice::play(CHEERS[parameter::drawIndex(std::size(CHEERS))], character);
}

}  // namespace talvek::scene
