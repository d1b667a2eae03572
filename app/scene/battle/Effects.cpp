/*
 * Shows what surrounds the fighters: cut-ins, the picture of the win, the cursor on a focused
 * enemy, fades and ghost images. Cut-ins are built from cached layouts and report their end
 * through a callback, while the other effects become nodes in the battle's layers and run there as
 * actions. The focus follows the battle's last touched character, which updateTargetFocus uses up,
 * and one cursor serves one enemy after another. The constructor preloads a few frequent effects
 * and keeps them for as long as this object lives.
 */
#include "app/scene/battle/Effects.h"

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/CachedLayout.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parts::BattleCharacter;

namespace {

// The win's picture, from where the one who acted last stands.
constexpr Vec3 WIN_EYE_START(1.547771f, 403.79974f, 1253.564636f), WIN_EYE_END(2.097195f, 322.31882f, 817.348755f);
constexpr Vec3 WIN_EYE_ROTATION(-13.622801f, -0.093629f, 0);
constexpr float WIN_EYE_SECONDS = 1.5f, WIN_EYE_EASE = 2;
// Offsets from the highlighted member for up to four others, in party order: two of them 200
// behind, then two closer together at 400.
constexpr Vec3 WIN_PLACES[] = {{-130, 0, -200}, {130, 0, -200}, {-70, 0, -400}, {70, 0, -400}};
constexpr int WIN_LINE = 25;

// Played again and again by no script, so no rehearsal keeps their files at hand.
constexpr const char* USUAL_EFFECTS[] = {"ui_battlecursor_red_in",
                                         "ui_battlecursor_red_out",
                                         "ui_battlecursor_green_in",
                                         "ui_battlecursor_green_out",
                                         "bf_shield_up",
                                         "bf_poison",
                                         "bf_starjump"};

// Scripts choose the number.
constexpr int MOST_GHOSTS = 32;

// The sound plays even when the layout can't be made. In that case the result is null and the
// callback is never called, so the caller has to go on by itself.
BuilderNode* createCutIn(const char* layout, const char* sound, BattleEffects::Callback callback) {
    Audio::getInstance()->playSE(sound);
    BuilderNode* const cutIn = parts::createCachedLayout(layout);
    if (!cutIn) return nullptr;
    cutIn->autoReleaseWithAnimation();
    // The name of the finished animation is ignored: whichever one ends calls back.
    cutIn->_animationCompletedCallback = [callback = std::move(callback)](const std::string&) { call(callback); };
    return cutIn;
}

}  // namespace

// The names become files such as "ef_bf_poison.bmb". The preloaders are members, so they last
// until the battle's effects go.
BattleEffects::BattleEffects(Battle& battle) : _battle(battle) {
    for (const char* const name : USUAL_EFFECTS)
        _preloaders.push_back(Bishamon::getInstance()->preload(format("ef_%s.bmb", name)));
}

// Defined here, where BattleTurnCursor is a complete type; the header only declares it.
BattleEffects::~BattleEffects() = default;

// --- Cut-ins

BuilderNode* BattleEffects::createDefaultBattleStartCCB(Callback callback) {
    return createCutIn("ccbi/parts/battle/cutin/BattleReadyCutin.ccbi", "se_4004_2", std::move(callback));
}

BuilderNode* BattleEffects::createDefaultBattleWaveCCB(int waveIndex, Callback callback) {
    BuilderNode* const cutIn = createCutIn("ccbi/parts/battle/cutin/BattleWaveCutin.ccbi", "se_4004_3", std::move(callback));
    // Without the cut-in or its "current" sprite the number is left out. The index 0 shows
    // "battle_cutin_wave_1.png".
    if (auto* const number = cutIn ? cutIn->getVariableAs<Sprite*>("current") : nullptr)
        number->setFrame(format("battle_cutin_wave_%d.png", waveIndex + 1));
    return cutIn;
}

void BattleEffects::playWinHighlight(float depth) {
    const Vec3 origin(0, 0, depth);
    // First, since it plays the stage's animation and sets the music back to full. stateWin lowers
    // the music after this for the same reason.
    _battle.camera().resetCamera();
    MultiCamera* const camera = _battle.getCamera();
    // Else its last pose would hold against the move.
    camera->getAnimation()->stop();
    // Only the depth shifts the picture. At a depth of 100 the eye moves from about 1353.6 to
    // 917.3 along z.
    camera->setPosition3D(origin + WIN_EYE_START);
    camera->setRotation3D(WIN_EYE_ROTATION);
    camera->runAction(EaseInOut::create(MoveTo::create(WIN_EYE_SECONDS, origin + WIN_EYE_END), WIN_EYE_EASE));

    for (BattleCharacter* const enemy : _battle.getMembers(battle::ENEMY_SIDE)) enemy->setVisible(false);
    const Vec3* place = std::begin(WIN_PLACES);
    for (BattleCharacter* const member : _battle.getMembers(battle::PLAYER_SIDE)) {
        const bool isHighlighted = member == _battle._lastFriendPerformer;
        // With more than four others the rest stay where they are, but still play the win motion.
        // If the last performer is not in the party, nobody takes the middle.
        if (isHighlighted || place != std::end(WIN_PLACES)) {
            // The pointer moves on only for the others, so the highlighted member uses up no place
            // wherever it comes in the party.
            member->setPosition3D(isHighlighted ? origin : origin + *place++);
            member->setRotation3D({});
        }
        member->getModel()->animateBasic(parts::AnimBattleWin);
        if (isHighlighted) member->playBattleVoice(WIN_LINE);
    }
}

// --- Bullets and particles

void BattleEffects::add(SceneNode* effect, BattleCharacter* owner) {
    if (owner) owner->lendClock(effect);
    // The parent is the 3D layer even when there is an owner, so the effect is no child of the
    // fighter.
    _battle.get3dLayer()->addChild(effect);
}

// --- The focus

BattleCharacter* BattleEffects::getTargetFocus() const { return _focused; }

void BattleEffects::updateTargetFocus() {
    const bool isAutoPlay = _battle.getUI()->isAutoPlay();
    // The focus lasts only while its enemy lives and auto play is on.
    if (_focused && (!_focused->isAlive() || !isAutoPlay)) clearTargetFocus();

    BattleCharacter* const touched = _battle._touchedCharacter;
    // A touch that does not fit is left in place here; only one on a living enemy in auto play is
    // used up below.
    if (!isAutoPlay || !touched || touched->_side != battle::ENEMY_SIDE || !touched->isAlive()) return;
    // Taken away before it is acted on. Otherwise the next update would find the same touch and
    // switch the focus off again.
    _battle._touchedCharacter = nullptr;
    if (touched == getTargetFocus())
        clearTargetFocus();
    else
        focus(touched);
}

// The cursor is made once, at the first focus, and after that only moved. It is added without an
// owner, so it does not go when its enemy falls.
void BattleEffects::focus(BattleCharacter* enemy) {
    if (_focusCursor) {
        _focusCursor->detach();
    } else {
        _focusCursor = parts::BattleTurnCursor::createWithType(parts::BattleTurnCursor::AUTO_FOCUS);
        add(_focusCursor, nullptr);
    }
    _focused = enemy;
    _focusCursor->attach(enemy);
    _focusCursor->setScale(enemy->getModel()->getTurnCursorScale());
}

void BattleEffects::clearTargetFocus() {
    if (!_focused) return;
    _focused = nullptr;
    // Needs no check for null, because focus sets the enemy and the cursor together and the cursor
    // is never given up.
    _focusCursor->detach();
}

void BattleEffects::updateFocusPosition() {
    if (_focusCursor) _focusCursor->updatePosition();
}

// --- The whole screen

void BattleEffects::fade(const Color3B& color, bool isAdditive, uint8_t from, uint8_t to, float seconds) {
    ColorLayer* const layer = _battle.getFadeLayer();
    // An earlier fade that still ran would go on changing the opacity against the new one.
    layer->stopActions();
    layer->setBlend(isAdditive ? BlendMode::additive : BlendMode::alpha);
    layer->setColor(color);
    layer->setOpacity(from);
    layer->runAction(FadeTo::create(seconds, to));
}

void BattleEffects::feedbackBlur(int count, float duration, float scale, float interval, int opacity) {
    Texture* const picture = _battle.getFrameBufferTexture();
    if (!picture) return;
    // Undoes the scale of the picture: one drawn at 0.5 needs 2 to fill the window. Ghosts start
    // at this size and grow to it times the given scale.
    const float fit = 1 / _battle.getFrameBufferTextureScale();
    // A count of 0 or less shows nothing, and one of 100 is cut to 32.
    for (int index = 0; index < std::min(count, MOST_GHOSTS); ++index) {
        Sprite* const ghost = Sprite::createWithTexture(picture);
        ghost->setPosition(Vec2(Engine::getInstance()->windowSize()) / 2);
        ghost->setFlippedY(true);
        ghost->setOpacity(uint8_t(opacity));
        ghost->setScale(fit);
        ghost->setVisible(false);
        _battle.getEffectLayer()->addChild(ghost);
        // Ghosts start one interval apart, so at 0.1 seconds the third waits 0.2 and stays hidden
        // until then. Each one has faded out after half its duration while it still grows, and
        // removes itself at the end.
        ghost->runAction(Sequence::create({
            Delay::create(float(index) * interval),
            Together::create({Show::create(), ScaleTo::create(duration, scale * fit), FadeOut::create(duration / 2)}),
            RemoveSelf::create(),
        }));
    }
}

}  // namespace talvek::scene
