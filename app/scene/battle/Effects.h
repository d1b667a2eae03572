#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/scene/battle/Bullet.h"
#include "app/scene/battle/Particle.h"
#include "third/BISHAMON/Bishamon.h"

namespace talvek {
class BuilderNode;
}

namespace talvek::parts {
class BattleCharacter;
class BattleTurnCursor;
}  // namespace talvek::parts

namespace talvek::scene {

class Battle;

// What a battle shows beside its fighters: cut-ins, bullets and particles, the enemy that auto play goes for, a blur.
class BattleEffects {
public:
    using Callback = std::function<void()>;

    explicit BattleEffects(Battle& battle);
    ~BattleEffects();

    // --- Cut-ins. They leave by themselves; the callback comes before.

    static BuilderNode* createDefaultBattleStartCCB(Callback callback);
    // The first wave has the index 0.
    static BuilderNode* createDefaultBattleWaveCCB(int waveIndex, Callback callback);
    // The party lines up behind the one who acted last, at this depth, and the camera closes in.
    void playWinHighlight(float depth);

    // --- What scripts say of their next bullet and particle.

    BattleBullet bullet;
    BattleParticle particle;
    // Beside the fighters. With an owner it runs on that fighter's clock, and goes when the fighter does.
    void add(SceneNode* effect, parts::BattleCharacter* owner);

    // --- The enemy that the player has touched in auto play.

    void updateTargetFocus();
    void clearTargetFocus();
    // Null without one.
    parts::BattleCharacter* getTargetFocus() const;
    void updateFocusPosition();

    // --- The whole screen.

    // Covers it with a colour that goes from one opacity to another.
    void fade(const Color3B& color, bool isAdditive, uint8_t from, uint8_t to, float seconds);
    // Ghosts of the last picture grow and fade, one after another.
    void feedbackBlur(int count, float duration, float scale, float interval, int opacity);

private:
    void focus(parts::BattleCharacter* enemy);

    Battle& _battle;
    std::vector<std::unique_ptr<Bishamon::PreLoader>> _preloaders;
    WeakPtr<parts::BattleCharacter> _focused;
    RefPtr<parts::BattleTurnCursor> _focusCursor;
};

}  // namespace talvek::scene
