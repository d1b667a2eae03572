#pragma once

#include <functional>
#include <memory>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class Label;
}

namespace talvek {

class EffectSprite3D;

namespace parts {

// A drop: it is thrown out of a fallen enemy, bounces and lies there until it is told to rise; then it shows its amount,
// flies up, fades and leaves its parent.
class BattleReward : public SceneNode {
public:
    static BattleReward* create() { return make<BattleReward>(); }
    BattleReward();
    ~BattleReward() override;

    // Where the amount is shown.
    void set2dLayer(SceneNode* layer) { _layer2d = layer; }
    // Shared by the drops of one fighter, who counts it down, so that they rise one after another. It may go first.
    void setTimer(std::weak_ptr<float> timer) { _timer = std::move(timer); }
    // `purpose` is the number of an `Item::PurposeType`; `launch` counts from the direction `facing`.
    void startAt(SceneNode* target, int purpose, const Vec3& launch, const Vec3& facing, int value);
    // A drop that never started is finished with the next frame.
    void riseAfter(float delay);
    // Once, before it leaves.
    std::function<void()> _onFinished;

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

protected:
    virtual void statePowered(float seconds);
    virtual void stateRise(float seconds);

private:
    enum class Phase { Waiting, Rising, Fading };
    bool takeTurnToRise();
    void beginRise();
    void fade(float seconds);
    void finish();

    EffectSprite3D* _model = nullptr;
    RefPtr<Label> _label;
    WeakPtr<SceneNode> _layer2d;
    std::weak_ptr<float> _timer;
    // For each frame of the game's rate.
    Vec3 _velocity;
    int _value = 0;
    int _bounces = 0;
    float _delay = 0;
    void (BattleReward::*_state)(float) = nullptr;
    Phase _phase = Phase::Waiting;
    float _stateTime = 0;
};

}  // namespace parts

}  // namespace talvek
