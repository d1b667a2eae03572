/*
 * Throws a reward's model out of a fighter, lets it bounce to rest, and later lifts it away with
 * its amount, a star and a sound. Each update runs the function held in _state: startAt sets the
 * throw, riseAfter the rise, which first lets the throw go on until its delay is over and its turn
 * has come. The end fades model and label, reports through _onFinished and removes the node.
 */
#include "app/parts/battle/BattleReward.h"

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/SceneBase.h"
#include "engine/base/Random.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Korean.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

namespace {

using Purpose = parameter::master::Item::PurposeType;

// A purpose that isn't listed has no model, and startAt then does nothing.
constexpr struct {
    Purpose purpose;
    const char* file;
} MODELS[] = {
    {Purpose::STRENGTH_BALL, "3d/models/chara/gm010001/gm010001.c3b"},
    {Purpose::FIRST_ENERGY, "3d/models/chara/gm007001/gm007001.c3b"},
    {Purpose::FREE_GEM, "3d/models/chara/gm009001/gm009001.c3b"},
    {Purpose::COIN_BOOSTER, "3d/models/chara/gm008001/gm008001.c3b"},
};

// The throw, counted in frames.
constexpr int SLOWEST_THROW = 60, THROW_SPREAD = 20;
constexpr int FEWEST_BOUNCES = 2, BOUNCE_SPREAD = 2;
constexpr float START_RADII = 1.2f, TURN_SHARE = 0.3f;
constexpr float DRAG = 0.98f, GRAVITY = 9.8f, REBOUND = 0.7f;

// The rise, counted in seconds.
constexpr float STAGGER_SECONDS = 0.1f, OPAQUE_SECONDS = 0.2f;
constexpr float RISE_SPEED = 600, FADE_SPEED = 900;
constexpr float LABEL_SIZE = 12, STAR_SCALE = 0.7f;
constexpr Vec3 LABEL_OFFSET(24, 24, 0);

const char* modelFileOf(int purpose) {
    for (const auto& model : MODELS)
        if (int(model.purpose) == purpose) return model.file;
    return nullptr;
}

}  // namespace

BattleReward::BattleReward() = default;

BattleReward::~BattleReward() {
    // The label hangs in the 2D layer, not below this node, so it wouldn't go by itself.
    if (_label) _label->removeFromParent();
}

void BattleReward::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void BattleReward::onExit() {
    SceneNode::onExit();
    stopUpdate();
}

void BattleReward::update(float seconds) {
    _stateTime += seconds;
    if (_state) (this->*_state)(seconds);
}

// --- The throw

void BattleReward::startAt(SceneNode* target, int purpose, const Vec3& launch, const Vec3& facing, int value) {
    const char* const file = modelFileOf(purpose);
    if (!file || !ASSERTED(dynamic_cast<scene::Base*>(target->getScene()))) return;
    if (_model) _model->removeFromParent();
    _model = CharacterModel::createToonModel(file, nullptr, nullptr);
    if (!_model) return;
    _model->_attachCamera = static_cast<scene::Base*>(target->getScene())->getCamera();
    _model->updateBoundingSphere();
    addChild(_model);

    const float speed = float(SLOWEST_THROW + randomInt(0, THROW_SPREAD));
    // Only the direction of the launch counts, not its length; it is turned to where the fighter
    // faces.
    _velocity = turnedByYaw(launch.normalized() * speed, yawOf(facing));
    // Starts outside the target: a model with a radius of 50 begins 60 away, in the direction of
    // the throw.
    setPosition3D(target->getPosition3D() + _velocity.normalized() * (START_RADII * _model->getBoundingRadius()));
    setRotation3D({0, target->getRotation3D().y + TURN_SHARE * yawOf(launch), 0});
    _value = value;
    _bounces = FEWEST_BOUNCES + randomInt(0, BOUNCE_SPREAD);
    _state = &BattleReward::statePowered;
    _phase = Phase::Waiting;
    _stateTime = 0;
}

void BattleReward::statePowered(float seconds) {
    // No velocity at all means that it has come to rest.
    if (_velocity == Vec3()) return;
    const float frames = seconds * float(appData().getFPS());
    // With one frame passed, (10, 20, 0) becomes (9.8, 10.2, 0).
    _velocity = {_velocity.x * DRAG, _velocity.y - GRAVITY * frames, _velocity.z * DRAG};
    Vec3 place = getPosition3D() + _velocity * frames;
    if (place.y < 0) {
        place.y = 0;
        // Hitting the floor at -50 sends it up again at 35. The last bounce clears the velocity
        // instead.
        _velocity.y *= -REBOUND;
        if (--_bounces == 0) _velocity = {};
    }
    setPosition3D(place);
}

// --- The rise

void BattleReward::riseAfter(float delay) {
    _delay = delay;
    _state = &BattleReward::stateRise;
    _phase = Phase::Waiting;
    _stateTime = 0;
}

void BattleReward::stateRise(float seconds) {
    // Without a model it ends at once, so that _onFinished is still called.
    if (!_model) return finish();
    if (_phase == Phase::Waiting) {
        statePowered(seconds);
        _delay -= seconds;
        // The order matters: a turn that is granted is also used up, so it may be asked for only
        // once the delay is over.
        if (_delay <= 0 && takeTurnToRise()) beginRise();
        return;
    }
    setPosition3D(getPosition3D() + Vec3(0, seconds * RISE_SPEED, 0));
    if (_stateTime > OPAQUE_SECONDS) _phase = Phase::Fading;
    if (_phase == Phase::Fading) fade(seconds);
}

bool BattleReward::takeTurnToRise() {
    const std::shared_ptr<float> timer = _timer.lock();
    if (!timer) return true;
    // Another reward has just risen. Granting a turn adds to the shared timer, which is not
    // counted down here; without a timer nobody has to wait.
    if (*timer > 0) return false;
    *timer += STAGGER_SECONDS;
    return true;
}

void BattleReward::beginRise() {
    _phase = Phase::Rising;
    // Until now the time included the waiting, which would start the fading at once.
    _stateTime = 0;
    _label = Label::create(sentence("%d", _value), "fonts/TBPGothic-H.ttf", LABEL_SIZE);
    _label->setOutline(Color4B::BLACK, 1);
    _label->setAnchor({0, 0.5f});
    if (_layer2d) _layer2d->addChild(_label);
    _model->attach2dNode(_label, LABEL_OFFSET);
    if (BishamonDrawNode* const star = BishamonDrawNode::createOneShot("ef_bf_starjump.bmb")) {
        star->attachToNode(this, true);
        star->setScale(STAR_SCALE);
        // Added beside the reward, so that it isn't removed together with it.
        getParent()->addChild(star);
    }
    Audio::getInstance()->playSE("se_1007");
}

void BattleReward::fade(float seconds) {
    // Kept as an int, since a step below zero would wrap round in a byte.
    const int opacity = int(_model->getOpacity() - seconds * FADE_SPEED);
    if (opacity <= 0) return finish();
    _model->setOpacity(uint8_t(opacity));
    _label->setOpacity(uint8_t(opacity));
}

void BattleReward::finish() {
    // The callback or the removal may drop the last reference to this node.
    const RefPtr<BattleReward> self(this);
    _state = nullptr;
    call(_onFinished);
    if (_label) _label->removeFromParent();
    removeFromParent();
}

}  // namespace talvek::parts
