/*
 * Lets models stroll about a centre and greet those they come near. A walking model is moved
 * towards its destination on each update; a staying or greeting one runs down a timer in
 * progressStay, which then draws between staying on and setting out for a new destination. When
 * two come too close, the one being updated is moved and greets, and the other is left as it is.
 */
#include "app/3d/RandomWalkOperator.h"

#include <algorithm>

#include "engine/base/Random.h"

namespace talvek {

namespace {

constexpr float ARRIVAL_DISTANCE = 10, SAFE_DISTANCE = 150;
constexpr float SHORTEST_STAY = 1;

}  // namespace

void RandomWalkOperator::WalkNode::setDestination(const Vec3& point) {
    destination = point;
    velocity = (point - model->getPosition3D()).normalized() * speed;
    model->setRotation3D({0, toDegrees(model->getAngleTo(point)), 0});
}

void RandomWalkOperator::WalkNode::avoid(const WalkNode& other) {
    const Vec3& there = other.model->getPosition3D();
    // Puts this walker on the circle of 150 around the other: 120 away along x becomes 150 along
    // x.
    model->setPosition3D(there + (model->getPosition3D() - there).normalized() * SAFE_DISTANCE);
}

bool RandomWalkOperator::WalkNode::isReached() const { return destination.distance(model->getPosition3D()) < ARRIVAL_DISTANCE; }

bool RandomWalkOperator::WalkNode::isSafeTraffic(const WalkNode& other) const {
    return model->getPosition3D().distance(other.model->getPosition3D()) >= SAFE_DISTANCE;
}

std::unique_ptr<RandomWalkOperator> RandomWalkOperator::create(const std::vector<parts::CharacterModel*>& models, float range) {
    auto result = std::make_unique<RandomWalkOperator>();
    result->init(models, range);
    return result;
}

void RandomWalkOperator::init(const std::vector<parts::CharacterModel*>& models, float range) {
    _range = range;
    for (parts::CharacterModel* model : models) _walkers.push_back({model, model->getPosition3D(), {}});
}

void RandomWalkOperator::update(float seconds) {
    for (WalkNode& walker : _walkers)
        if (walker.active) selectState(walker, seconds);
}

void RandomWalkOperator::selectState(WalkNode& walker, float seconds) {
    if (walker.state != WalkNode::Walking) return progressStay(walker, seconds);
    walk(walker, seconds);
    if (const WalkNode* const other = findNear(walker)) {
        walker.avoid(*other);
        greet(walker);
    }
}

const RandomWalkOperator::WalkNode* RandomWalkOperator::findNear(const WalkNode& walker) const {
    // Gives the first neighbour in list order that is nearer than 150, which need not be the
    // nearest one.
    for (const WalkNode& other : _walkers)
        if (other.model != walker.model && !walker.isSafeTraffic(other)) return &other;
    return nullptr;
}

void RandomWalkOperator::startWalk(WalkNode& walker) {
    walker.state = WalkNode::Walking;
    walker.model->animateBasic(parts::AnimBattleWalk);
}

void RandomWalkOperator::stay(WalkNode& walker) {
    walker.state = WalkNode::Staying;
    if (!walker.active) return;
    walker.timer = SHORTEST_STAY + randomFloat();
    walker.model->animateBasic(parts::AnimDefault);
}

void RandomWalkOperator::greet(WalkNode& walker) {
    walker.state = WalkNode::Greeting;
    walker.model->animateBasic(parts::AnimBattleWin);
    // Must follow the start of the motion, since the call names no motion and asks the model for
    // its current one.
    walker.timer = walker.model->getAnimateDuration();
}

void RandomWalkOperator::walk(WalkNode& walker, float seconds) {
    const Vec3 way = walker.destination - walker.model->getPosition3D();
    // The step is cut to the way that is left, so that a long frame cannot carry the walker past
    // its destination.
    const float step = std::min(way.length(), seconds * walker.velocity.length());
    walker.model->setPosition3D(walker.model->getPosition3D() + way.normalized() * step);
    if (walker.isReached()) stay(walker);
}

void RandomWalkOperator::progressStay(WalkNode& walker, float seconds) {
    walker.timer -= seconds;
    if (walker.timer > 0) return;
    if (randomInt(0, 1) == 1)
        stay(walker);
    else
        searchRoute(walker);
}

void RandomWalkOperator::searchRoute(WalkNode& walker) {
    // Lies between -range and range: with a range of 400, a draw of 0.25 gives -200.
    const float distance = (randomFloat() * 2 - 1) * _range;
    // Half a turn covers the whole area, since the distance may be negative.
    float heading = randomFloat() * PI;
    // With a neighbour near, the heading is the direction from it to the walker, but still laid
    // off from the centre; a negative distance points it the other way.
    if (const WalkNode* const other = findNear(walker)) heading = other->model->getAngleTo(walker.model);
    walker.setDestination(_center + Vec3(std::sin(heading), 0, std::cos(heading)) * distance);
    startWalk(walker);
}

}  // namespace talvek
