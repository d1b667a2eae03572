/*
 * Shows a character's animated figure beside a gauge for the given value. setCharacter can be
 * called again for another character, because the gauge is created on the first call and after
 * that only gets new data. animateGauge does nothing until there is a gauge.
 */
#include "app/parts/thumbnail/ThumbnailEventCharacterEvaluation.h"

#include "app/parameter/produce/Produce.h"
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr int PLAIN_EXPRESSION = 1, FIXED_EXPRESSION = 6;
}

ThumbnailEventCharacterEvaluation* ThumbnailEventCharacterEvaluation::create() {
    return dynamic_cast<ThumbnailEventCharacterEvaluation*>(
        createFromFile("ccbi/parts/thumbnail/ThumbnailEventCharacterEvaluation.ccbi"));
}

void ThumbnailEventCharacterEvaluation::setCharacter(const AcquaintanceCharacter* character, int value) {
    // The figure's id comes from the master record, so without one the thumbnail stays as it was.
    if (!ASSERTED(character) || !ASSERTED(character->character && character->character->master)) return;
    if (auto* const figure = getVariableAs<CharacterAnimation*>("_characterAnimation")) {
        figure->setCharacter(character->character->master->characterId, PLAIN_EXPRESSION);
        figure->setCharacterExpression(FIXED_EXPRESSION);
    }
    if (!_gauge) {
        _gauge = GaugeAcquaintanceEvaluation::create();
        getVariable("_gaugePos")->addChild(_gauge);
    }
    _gauge->setData(character, value);
}

void ThumbnailEventCharacterEvaluation::animateGauge() {
    if (_gauge) _gauge->animate();
}

}  // namespace talvek::parts
