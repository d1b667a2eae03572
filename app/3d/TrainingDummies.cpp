/*
 * Places dummies in a scene and shares trainees out among them, filling each in the order of
 * adding up to three. The targets stay in a deque that only grows at its end, so pointers handed
 * out remain valid while more are added. A target is busy from occupy until update has counted its
 * timer below zero.
 */
#include "app/3d/TrainingDummies.h"

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "lib/Geometry.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

namespace {

constexpr char MODEL[] = "3d/models/chara/gm002001/gm002001.c3b";
constexpr int MOST_TRAINEES = 3;

}  // namespace

void TrainingDummies::Target::occupy(float seconds) {
    busy = true;
    busyTimer = seconds;
}

void TrainingDummies::add(SceneNode* parent, const SceneNode* locator) {
    EffectSprite3D* const model = parts::CharacterModel::createToonModel(MODEL);
    if (!model) return;
    if (locator) model->setPosition3D(locator->getPosition3D());
    parent->addChild(model);
    _targets.push_back({model});
}

TrainingDummies::Target* TrainingDummies::assign(SceneNode* trainee) {
    for (Target& target : _targets) {
        if (target.assigned >= MOST_TRAINEES) continue;
        ++target.assigned;
        trainee->setRotation3D({0, math::getAngle(trainee, target.model), 0});
        return &target;
    }
    return nullptr;
}

TrainingDummies::Target* TrainingDummies::ofMainCharacter() {
    // With one dummy the index is min(1, 0) = 0, with three it is min(1, 2) = 1.
    return _targets.empty() ? nullptr : &_targets[std::min<size_t>(1, _targets.size() - 1)];
}

void TrainingDummies::update(float seconds) {
    for (Target& target : _targets) {
        target.busyTimer -= seconds;
        if (target.busyTimer < 0) target.busy = false;
    }
}

}  // namespace talvek
