/*
 * Directs the models on a training ground by timers that update counts down, by actions that run
 * on the nodes, and by callbacks at the end of motions. Companions are numbered as they come; two
 * of them are kept here to look on and to wander, and the rest are left to the derived class. In
 * the scenes with a monster, its hit is timed by a delay, counted from the start of the
 * character's motion or from the end of a dash. The destructor strips the models of actions and
 * props, as they may live on.
 */
#include "app/3d/ProduceTrainingOperator.h"

#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek {

using namespace parts;

namespace {

constexpr int ONLOOKER = 2, WANDERER = 4;
constexpr float LATER_BLEND = 0.3f;
constexpr float ACTION_PAUSE = 5;

constexpr char KEGARE_MODEL[] = "3d/models/bg/bg_produce3_01/bg_produce3_01_training_kegare_1.c3b";
constexpr char MONSTER_MODEL[] = "3d/models/chara/mt000000/mt000000.c3b";
constexpr char MONSTER_IDLE[] = "3d/models/chara/mt000000/mt000000_idle_lp.c3b";
constexpr char MONSTER_DEATH[] = "3d/models/chara/mt000000/mt000000_die.c3b";
constexpr char MONSTER_HIT_EFFECT[] = "3d/bishamon/bmsln/ef_tr_kegare_hit.bmb";
constexpr char DUMMY_HIT[] = "3d/anim/training/gm002001_damage.c3b";
constexpr char BATTLE_CUES[] = "sound/se/battle-se.acb";

// A blink goes from the picture 0 over the half-shut one to the one after that, and back.
struct Blink {
    int halfShut;
    float halfShutSeconds, shutSeconds;
};
// The second kind shows the pictures 0, 21, 22, 21, 0 and takes 0.05 + 0.1 + 0.05 = 0.2 seconds;
// the third keeps picture 12 for a whole second.
constexpr Blink BLINKS[] = {{1, 0.03f, 0.05f}, {21, 0.05f, 0.1f}, {11, 0.05f, 1}};
constexpr float SHORTEST_BLINK_PAUSE = 0.5f, LONGEST_BLINK_PAUSE = 2;

constexpr float STRIKE_DISTANCE = 100, DASH_SPEED = 2000, REEL_DELAY = 0.2f;
constexpr float MONSTER_LIFT = 150;
constexpr Vec3 MONSTER_FLIGHT(0, 0, -10000);

std::string kegarePicture(int number) { return format("3d/models/bg/bg_produce3_01/kegare_%03d.png", number); }

void placeAt(SceneNode* node, const SceneNode* locator) {
    if (!locator) return;
    node->setPosition3D(locator->getPosition3D());
    node->setRotation3D(locator->getRotation3D());
}

}  // namespace

// --- The wanderer

class ProduceTrainingOperator::MoveCharacter {
public:
    // The model must already stand at its place, which becomes the corner of the area with the
    // greatest x and z. From a corner at x 0, z 0 the area spans x -400 to 0 and z -500 to 0, and
    // the first walk sets out from its middle, x -200, z -250.
    explicit MoveCharacter(CharacterModel* model) : _model(model) {
        const Vec3 corner = model->getPosition3D();
        _area = Rect(corner.x - AREA.width, corner.z - AREA.height, AREA.width, AREA.height);
        model->setPosition3D({_area.midX(), corner.y, _area.midY()});
        model->setRotation3D({0, float(randomInt(-FIRST_HEADING, FIRST_HEADING)), 0});
        setNextCharacterPosition();
    }

    // A turn is left out of both branches, since it ends with its own action and not with the
    // timer.
    void update(float seconds) {
        _timer -= seconds;
        if (_timer > 0 && _state == Walk)
            move(seconds);
        else if (_timer < 0 && _state != Turn)
            setNextCharacterAction();
    }

private:
    enum State { Idle, Walk, Turn };
    static constexpr Size AREA{400, 500};
    static constexpr int FIRST_HEADING = 60, BEND = 20;
    static constexpr float SPEED = 75, TURN_SECONDS = 2;

    void enter(State state, Motion motion) {
        _previousState = std::exchange(_state, state);
        _model->animateBasic(motion);
    }

    void setStateIdle() {
        _timer = randomBetween(3, 5);
        enter(Idle, AnimTr91Idle01);
    }

    void setNextCharacterPosition() {
        _turnAngle = float(randomInt(-BEND, BEND));
        _distance = randomBetween(200, 400);
        _timer = randomBetween(5, 10);
        enter(Walk, AnimTr91Walk01);
    }

    // The operator stops the model's actions before this object goes.
    void setStateTurn() {
        enter(Turn, AnimTr91Turn01);
        // Turns by 160 to 200 degrees, so that a model stopped at the edge faces roughly back the
        // way it came.
        _model->runAction(Sequence::create({RotateBy::create(TURN_SECONDS, Vec3(0, 180.f + randomInt(-BEND, BEND), 0)),
                                            Call::create([this] { setNextCharacterAction(); })}));
    }

    // Looks at the last two states. Two walks are followed by a turn or an idle spell, and two
    // states without a walk by a walk. With one walk among them there is an even chance between
    // another walk and whichever of idle and turn is not in the pair: walk then idle gives walk or
    // turn.
    State chooseNext() const {
        if (_state != Walk && _previousState != Walk) return Walk;
        const bool even = randomInt() % 2 == 0;
        if (_state == Walk && _previousState == Walk) return even ? Turn : Idle;
        if (even) return Walk;
        return _state == Idle || _previousState == Idle ? Turn : Idle;
    }

    void setNextCharacterAction() {
        switch (chooseNext()) {
            case Idle: return setStateIdle();
            case Walk: return setNextCharacterPosition();
            case Turn: return setStateTurn();
        }
    }

    // The bend is spread over the way: in 0.1 seconds a step is 7.5 units, and with an angle of 20
    // over a distance of 200 the yaw changes by 20 * 7.5 / 200 = 0.75 degrees. The distance sets
    // how tight the bend is and does not end the walk; the timer or the edge does.
    void move(float seconds) {
        const float step = SPEED * seconds;
        const float yaw = _model->getRotation3D().y + _turnAngle * step / _distance;
        const Vec3& from = _model->getPosition3D();
        const Vec2 to(from.x + step * std::sin(toRadians(yaw)), from.z + step * std::cos(toRadians(yaw)));
        if (!_area.contains(to)) return setNextCharacterAction();
        _model->setRotation3D({0, yaw, 0});
        _model->setPosition3D({to.x, 0, to.y});
    }

    CharacterModel* _model;
    State _state = Walk, _previousState = Walk;
    float _timer = 0;
    // Its y is the floor's z.
    Rect _area;
    // A walk bends by so many degrees over so long a way.
    float _turnAngle = 0, _distance = 1;
};

// --- Companions

ProduceTrainingOperator::ProduceTrainingOperator() = default;

// The body runs before the members are destroyed, so the wanderer's turn, whose action calls into
// MoveCharacter, is stopped while that object still exists. Children that are not character
// models, such as the kegare, are passed over.
ProduceTrainingOperator::~ProduceTrainingOperator() {
    for (SceneNode* child : getChildren()) {
        auto* const model = dynamic_cast<CharacterModel*>(child);
        if (!model) continue;
        model->stopActions();
        model->clearAttachModels();
        if (model->getModel()) model->getModel()->clearCallbackOnExit = true;
    }
}

void ProduceTrainingOperator::take(CharacterModel* model) {
    addChild(model);
    // The choreography goes on after a scene that was pushed over this one.
    if (model->getModel()) model->getModel()->clearCallbackOnExit = false;
}

ProduceTrainingOperator::ActionCharacter ProduceTrainingOperator::lookOn(CharacterModel* model, Motion idle, Motion action) {
    take(model);
    model->animateBasic(idle);
    return {model, action, ACTION_PAUSE + randomFloat()};
}

void ProduceTrainingOperator::ActionCharacter::update(float seconds) {
    timer -= seconds;
    if (timer >= 0) return;
    model->animateBasic(action);
    timer = ACTION_PAUSE + randomFloat();
}

// Counts each companion but takes in just the onlooker and the wanderer. The others are not made
// children here; takeTrainee does that for a derived class.
void ProduceTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    const int number = _trainingCharacterCount++;
    if (number == ONLOOKER) _actionCharacter = lookOn(model, AnimTr91Idle01, AnimTr92Action01);
    if (number != WANDERER) return;
    take(model);
    _moveCharacter = std::make_unique<MoveCharacter>(model);
}

bool ProduceTrainingOperator::takeTrainee(CharacterModel* model) {
    // The number is read before the base method raises the count. That method is named with its
    // class because a virtual call would come back to the override that called takeTrainee,
    // without end.
    const int number = _trainingCharacterCount;
    ProduceTrainingOperator::addTrainingCharacter(model);
    if (number == ONLOOKER || number == WANDERER) return false;
    take(model);
    return true;
}

void ProduceTrainingOperator::addOtherCharacter(CharacterModel* model) {
    constexpr std::pair<Motion, Motion> MOTIONS[] = {{AnimTr93Idle, AnimTr93Action01}, {AnimTr94Idle, AnimTr94Action01}};
    if (_otherCharacters.size() >= std::size(MOTIONS)) return;
    const auto& [idle, action] = MOTIONS[_otherCharacters.size()];
    _otherCharacters.push_back(lookOn(model, idle, action));
}

void ProduceTrainingOperator::addObject(SceneNode*) {}

void ProduceTrainingOperator::setEnabled(bool enabled) {
    if (enabled == isVisible()) return;
    setVisible(enabled);
    if (enabled)
        resume(true);
    else
        pause(true);
}

void ProduceTrainingOperator::update(float seconds) {
    if (_moveCharacter) _moveCharacter->update(seconds);
    if (_actionCharacter) _actionCharacter->update(seconds);
    for (ActionCharacter& other : _otherCharacters) other.update(seconds);
    for (size_t i = 0; i < _kegares.size(); ++i) {
        float& untilBlink = _kegares[i].untilBlink;
        // At 0 or below a blink is running, and the countdown rests until the blink's last action
        // draws a new pause.
        if (untilBlink <= 0) continue;
        untilBlink -= seconds;
        if (untilBlink <= 0) blink(i);
    }
}

// --- Kegare

void ProduceTrainingOperator::addKegare(SceneNode* locator) {
    EffectSprite3D* const sprite = EffectSprite3D::create(KEGARE_MODEL);
    if (!sprite) return;
    placeAt(sprite, locator);
    sprite->setScale(randomBetween(1, 2));
    addChild(sprite);
    _kegares.push_back({sprite, randomBetween(SHORTEST_BLINK_PAUSE, LONGEST_BLINK_PAUSE)});
}

void ProduceTrainingOperator::blink(size_t kegare) {
    EffectSprite3D* const sprite = _kegares[kegare].sprite;
    // Each swap names the picture that the one before it left, so the chain must begin and end at
    // picture 0 for the next blink to follow on.
    const auto swap = [sprite](int from, int to) {
        return Call::create([=] { sprite->changeTexture(kegarePicture(from), kegarePicture(to)); });
    };
    // Keeps the index and not a pointer, since the vector may move its elements when a kegare is
    // added during the blink.
    const auto wait = [this, kegare] { _kegares[kegare].untilBlink = randomBetween(SHORTEST_BLINK_PAUSE, LONGEST_BLINK_PAUSE); };
    const Blink& kind = BLINKS[randomInt(0, int(std::size(BLINKS)) - 1)];
    const int half = kind.halfShut, shut = half + 1;
    sprite->runAction(
        Sequence::create({swap(0, half), Delay::create(kind.halfShutSeconds), swap(half, shut), Delay::create(kind.shutSeconds),
                          swap(shut, half), Delay::create(kind.halfShutSeconds), swap(half, 0), Call::create(wait)}));
}

// --- The main character

void ProduceTrainingOperator::takeMainCharacter(CharacterModel* model) {
    _firstAnimation = true;
    take(model);
}

void ProduceTrainingOperator::addMainCharacter(CharacterModel*) {}
void ProduceTrainingOperator::addMainCharacterInRainbow(CharacterModel*) {}

void ProduceTrainingOperator::trainInRainbow(CharacterModel* model, int number) {
    takeMainCharacter(model);
    // The number picks the file, training_anim_rainbow_6.c3b for 6. The fixed 0 leaves the
    // first-motion flag untouched.
    model->animate(format("3d/models/bg/bg_produce03/training_anim_rainbow_%d.c3b", number), nullptr, 0);
}

EffectSprite3D* ProduceTrainingOperator::addMonster(SceneNode* locator) {
    EffectSprite3D* const monster = CharacterModel::createToonModel(MONSTER_MODEL);
    if (!monster) return nullptr;
    placeAt(monster, locator);
    monster->animate(MONSTER_IDLE);
    addChild(monster);
    NodeUtil::setCascadeOpacityEnabledRecursion(true, monster);
    return monster;
}

void ProduceTrainingOperator::beatMonster(CharacterModel* model, SceneNode* locator, const Beat& beat) {
    takeMainCharacter(model);
    if (beat.rightProp) hold(model, beat.rightProp);
    if (beat.leftProp) hold(model, beat.leftProp, CharacterModel::Bone_LHand);
    model->_forceRestart = true;
    model->animate(
        format("3d/models/bg/bg_produce3_01/battle_training_anim_%d.c3b", beat.number),
        [model] { model->animateBasic(AnimTr05Idle, nullptr, LATER_BLEND); }, getCharacterAnimationInterp());

    EffectSprite3D* const monster = addMonster(locator);
    if (!monster) return;
    // The hit time counts from the start of the character's motion, begun just above. The cues are
    // copied because the beat may be a temporary that is gone when the delay ends.
    after(monster, beat.hitTime, [this, monster, cues = beat.cues] {
        for (const char* cue : cues) playBattleSe(cue);
        monster->animate(MONSTER_DEATH, [] {});
        BishamonDrawNode* const burst = BishamonDrawNode::createOneShot(MONSTER_HIT_EFFECT);
        burst->setPosition3D(monster->getPosition3D());
        addChild(burst);
    });
}

void ProduceTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    take(model);
    model->animateBasic(AnimTr06Idle, nullptr, 0);
    hold(model, WOODEN_SWORD);
    EffectSprite3D* const monster = addMonster(locator);
    if (!monster) return;
    // The place on the ground is read before the lift. Aimed at the raised monster, the dash would
    // carry the character upward as well, since it moves along the full vector to its target.
    const Vec3 place = monster->getPosition3D();
    monster->setPositionY(place.y + MONSTER_LIFT);
    dashAt(model, monster, place, [this, model, monster] {
        playThen(model, AnimTr06Training, CharacterModel::DEFAULT_BLEND, [this, model] {
            playThen(model, AnimTr06TrainingEnd, CharacterModel::DEFAULT_BLEND, [model] { model->animateBasic(AnimTr06Idle); });
        });
        monster->runAction(EaseOut::create(MoveBy::create(1, MONSTER_FLIGHT), 2));
    });
}

// --- Means of the choreographies

void ProduceTrainingOperator::playThen(CharacterModel* model, Motion motion, float blend, std::function<void()> then) {
    model->animateBasic(motion, whileAlive(this, std::move(then)), blend);
}

void ProduceTrainingOperator::after(SceneNode* node, float seconds, std::function<void()> then) {
    node->runAction(Sequence::create({Delay::create(seconds), Call::create(whileAlive(this, std::move(then)))}));
}

void ProduceTrainingOperator::dashAt(CharacterModel* model, EffectSprite3D* target, const Vec3& place,
                                     std::function<void()> strike) {
    // The dash ends 100 units short of the place: from 500 away it covers 400 units and takes 400
    // / 2000 = 0.2 seconds. Nearer than 100 the factor is negative and the model slides back, from
    // 60 away by 40 units.
    const Vec3 way = place - model->getPosition3D();
    const Vec3 dash = way.normalized() * (way.length() - STRIKE_DISTANCE);
    const auto arrive = [this, model, target, strike = std::move(strike)] {
        after(model, REEL_DELAY, [target] { reel(target); });
        strike();
    };
    model->animateBasic(AnimTr06TrainingLoop);
    model->runAction(Sequence::create(
        {MoveTo::create(dash.length() / DASH_SPEED, model->getPosition3D() + dash), Call::create(whileAlive(this, arrive))}));
}

EffectSprite3D* ProduceTrainingOperator::hold(CharacterModel* model, const char* prop, CharacterModel::BoneType hand) {
    return model->createAttachModel(prop, CharacterModel::getBoneName(hand));
}

void ProduceTrainingOperator::reel(EffectSprite3D* dummy) {
    dummy->animate(DUMMY_HIT, [] {});
}

float ProduceTrainingOperator::randomBetween(float least, float most) { return least + (most - least) * randomFloat(); }

// Reading has a side effect: the first call after construction or takeMainCharacter gives 0, and
// the following ones give 0.3. Call it once for each motion, as a call whose value goes unused
// takes the 0 away from the next motion.
float ProduceTrainingOperator::getCharacterAnimationInterp() { return std::exchange(_firstAnimation, false) ? 0 : LATER_BLEND; }

void ProduceTrainingOperator::playBattleSe(const std::string& cue) {
    // A new cue gets an empty entry, which is filled in place through the reference. Loading and
    // setting the volume happen at the first play of a cue; later plays reuse the handle.
    std::shared_ptr<AudioHandle>& handle = _battleSe[cue];
    if (!handle) {
        handle = AudioHandle::create();
        handle->load(BATTLE_CUES);
        handle->setVolume(Audio::getInstance()->getSeVolume(), 0);
    }
    handle->play(cue, 0);
}

}  // namespace talvek
