/*
 * Shows one drawn character or item at full size. setCharacter() builds the model, fills the name
 * plate and starts the first cheer, and a touch on the model's area calls the same changeMotion()
 * again. setItem() fills only the item node, which init() leaves hidden.
 */
#include "app/parts/gacha/GachaResultSingle.h"

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/gacha/GachaHelper.h"
#include "app/parts/gacha/GachaResultThumbnail.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

namespace {
constexpr float MODEL_SCALE = 1.3f;
}

bool GachaResultSingle::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/GachaResultSingle.ccbi")) return false;
    showDrawnItem(layout(), nullptr);
    setHandler("_buttonDetail", [this] { openOwnedCharacter(_characterId); });
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        // The listener hears touches wherever they fall, so visibility and area are checked here.
        // Returning false afterwards leaves the touch unclaimed.
        if (isVisible() && layout()->getVariable("_Node3dTapLayer")->worldBox().contains(touch->location())) changeMotion();
        return false;
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void GachaResultSingle::setThemeEvent(const parameter::master::ThemeEvent* event) {
    layout()->getVariableAs<CharacterInfo*>("_partsCharacterInfo")->setThemeEvent(event);
}

void GachaResultSingle::setCharacter(const parameter::master::Character* character, int awakenCount) {
    _characterId = character->characterId;
    _model = addFlatModel(layout()->getVariable("_nodeCharacterModel"), character);
    // The model may be null; the plate and the greeting work without it.
    if (_model) {
        _model->equipBattleDefault();
        _model->setForce2DQueueCascade();
        _model->setScale(MODEL_SCALE);
    }
    auto* const plate = layout()->getVariableAs<CharacterInfo*>("_partsCharacterInfo");
    if (const auto* const owned = player().findProduceCharacter(_characterId))
        plate->setProduceCharacter(owned);
    else
        plate->setCharacter(character);
    // Set after the record or the master data, so that the caller's count is the one shown.
    plate->setPlus(awakenCount);
    changeMotion();
}

void GachaResultSingle::setItem(int itemId) { showDrawnItem(layout(), rules().findItemById(itemId)); }

void GachaResultSingle::changeMotion() {
    if (_model) _model->animateBasic(AnimBattleWin);
    // Quick touches restart the motion each time, but a greeting that is still valid is left to
    // end, so voices do not overlap.
    if (!_voice || !_voice->isValid()) _voice = playGreeting(_characterId);
}

}  // namespace talvek::parts
