/*
 * Puts the stone for a rarity on a stage that the caller owns, and plays the layout's "in"
 * timeline beside it. The stage is held weakly, so it may go away before this part does.
 */
#include "app/parts/gacha/GachaKakeraAnime.h"

#include "engine/base/Text.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek::parts {

namespace {

// The stone is found again by this tag, so no other child of the stage may use it.
constexpr int STONE_TAG = 1028;
constexpr int LOWEST_RARITY = 2;
constexpr const char* STONES[] = {"gm011001", "gm012001", "gm013001", "gm014001"};
const Vec3 STONE_POSITION(0, -15, 320);

EffectSprite3D* createStone(int rarity) {
    // Rarity 2 gives index 0 and rarity 5 gives 3. A lower rarity wraps round to a huge number, so
    // the one comparison below rejects both ends.
    const size_t index = size_t(rarity - LOWEST_RARITY);
    if (index >= std::size(STONES)) return nullptr;
    const char* const code = STONES[index];
    auto* const stone =
        EffectSprite3D::createWithAttribsCallback(format("3d/models/chara/%s/%s.c3b", code, code), [](auto*, auto*) {
            auto* const program = CachedGLProgram::createCacheWithFilenames("shader/crystal.vert", "shader/crystal.frag");
            return program ? program->getCachedState() : nullptr;
        });
    if (stone) stone->animate(format("3d/anim/misc/%s_idle.c3b", code));
    return stone;
}

}  // namespace

void GachaKakeraAnime::setReleaseStone(SceneNode* parent, int rarity) {
    _stoneParent = parent;
    if (parent) parent->removeChildByTag(STONE_TAG);
    if (EffectSprite3D* const stone = parent ? createStone(rarity) : nullptr) {
        stone->setPosition3D(STONE_POSITION);
        parent->addChild(stone, 0, STONE_TAG);
    }
    // Played even without a stage or a stone, so _finishedCallback still follows.
    runAnimation("in", [this] { call(_finishedCallback); });
}

// The stone stays on the stage, hidden, until setReleaseStone() removes it.
void GachaKakeraAnime::hideStone() {
    if (SceneNode* const stone = _stoneParent ? _stoneParent->getChildByTag(STONE_TAG) : nullptr) stone->setVisible(false);
}

}  // namespace talvek::parts
