/*
 * Plays the single timeline of the cut-in as a one-step presentation, with finish() as the step
 * after it.
 */
#include "app/parts/gacha/GachaCutin.h"

#include "app/gui/GuiUtil.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

bool GachaCutin::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/GachaCutin.ccbi")) return false;
    layout()->setPosition(Vec2(Engine::getInstance()->windowSize()) / 2);
    return true;
}

void GachaCutin::runComic(int rarity, int characterId, int characterGroupId, const Callback& callback) {
    _rarity = rarity;
    const std::string picture = gui::util::getGachaComicCutInImagePath(characterId, characterGroupId);
    // Both sprites show the same picture.
    for (const char* const sprite : {"_spriteCutIn1", "_spriteCutIn2"}) layout()->setSpriteTexture(sprite, picture);
    start(CUT_IN, callback);
}

void GachaCutin::enterStep(int step) {
    if (step != CUT_IN) return finish();
    // Advancing instead of finishing here puts finish() off to the next update, so the callback
    // doesn't run inside runComic().
    if (_rarity < LOWEST_RARITY) return advance();
    playStep("cutIn");
}

}  // namespace talvek::parts
