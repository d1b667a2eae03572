#include "app/parts/thumbnail/ThumbnailEventCharacterEvaluation.h"

#include "app/parameter/produce/Produce.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr int PLAIN_EXPRESSION = 1, FIXED_EXPRESSION = 6;
}

decltype(ThumbnailEventCharacterEvaluation::s_showGauge) ThumbnailEventCharacterEvaluation::s_showGauge;

ThumbnailEventCharacterEvaluation* ThumbnailEventCharacterEvaluation::create() {
    return dynamic_cast<ThumbnailEventCharacterEvaluation*>(
        createFromFile("ccbi/parts/thumbnail/ThumbnailEventCharacterEvaluation.ccbi"));
}

void ThumbnailEventCharacterEvaluation::setCharacter(const AcquaintanceCharacter* character, int value) {
    if (!ASSERTED(character) || !ASSERTED(character->character && character->character->master)) return;
    _character = character;
    _value = value;
    if (auto* const figure = getVariableAs<CharacterAnimation*>("_characterAnimation")) {
        figure->setCharacter(character->character->master->characterId, PLAIN_EXPRESSION);
        figure->setCharacterExpression(FIXED_EXPRESSION);
    }
    showGauge(false);
}

void ThumbnailEventCharacterEvaluation::animateGauge() { showGauge(true); }

void ThumbnailEventCharacterEvaluation::showGauge(bool isRising) const {
    SceneNode* const place = getVariable("_gaugePos");
    if (place && _character) call(s_showGauge, place, *_character, _value, isRising);
}

}  // namespace talvek::parts
