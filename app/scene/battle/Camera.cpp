/*
 * Moves the battle's camera with animation files and decides which skills get a close-up. A skill
 * enters at tryCameraAnimation, which asks the battle's argument and, by chance mode, a meter that
 * fills from skill to skill. chooseShot then picks a file by side, number of targets and range,
 * and playFile starts it on the battle's one MultiCamera. Without a fitting shot the way leads to
 * resetCamera, which also takes back the light, outline, bloom and music volume of an earlier
 * close-up.
 */
#include "app/scene/battle/Camera.h"

#include "app/parts/battle/BattleCharacter.h"
#include "app/scene/battle/Stage.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parts::BattleCharacter;

namespace {

constexpr auto TRACK = "camera";
constexpr float CLOSE_UP_MUSIC = 0.75f, MUSIC_FADE_SECONDS = 0.1f;

// Every skill adds to the meter; a full one is spent on a close-up.
constexpr float METER_FULL = 100, METER_START = 50;
// With randomFloat between 0 and 1 a skill adds 10 to 30, so on average every fifth one fills the
// meter.
constexpr float METER_STEP = 10, METER_SPREAD = 20;

constexpr size_t MANY_FRIENDS = 4;
constexpr int ATTACK_SHOTS = 3;

struct Shot {
    // Empty for none.
    std::string file;
    bool followsPerformer = false;
};

std::string anyAttackShot(const char* kind) {
    // The remainder gives 0 to 2 and the added 1 makes it a file number: a draw of 7 ends in
    // "_02.c3b".
    return format("3d/camera/bt_cam_atk_%s_%02d.c3b", kind, randomInt() % ATTACK_SHOTS + 1);
}

// Only the player's side is shown from the front or against many.
Shot chooseShot(const Battle::PerformSkill& performance) {
    const int side = performance.performer()->_side;
    const bool isPlayer = side == battle::PLAYER_SIDE;
    if (performance.data->master->isTargetFriend()) {
        const size_t count = performance.involvedTargets[side].size();
        // One friend gives 's', two or three give 'm', four or more give 'a'.
        const char size = count == 1 ? 's' : count < MANY_FRIENDS ? 'm' : 'a';
        return {isPlayer ? format("3d/camera/bt_cam_def_%c_01.c3b", size) : ""};
    }
    // The subtraction gives the opposite side only as long as PLAYER_SIDE is 0. A new number for
    // the sides would break it.
    if (performance.involvedTargets[battle::ENEMY_SIDE - side].size() == 1) {
        const bool isRanged = performance.data->isRanged;
        // A single target is shown for either side, but only a skill that is not ranged takes the
        // camera along with its performer.
        return {anyAttackShot(isRanged ? "sf" : "sn"), !isRanged};
    }
    const std::string file = anyAttackShot("a");
    return {isPlayer ? file : ""};
}

}  // namespace

void BattleCamera::setup() { _cameraAnimationMeter = METER_START * randomFloat(); }

void BattleCamera::playFile(const std::string& file, SceneNode* followed) {
    MultiCamera* const camera = _battle.getCamera();
    camera->follow(followed);
    MultiCamera::Animation* const animation = camera->getAnimation();
    animation->load(file, true);
    animation->setSpeed(1);
    animation->play(TRACK, false);
}

void BattleCamera::playStageAnimation() { playFile(_battle.stage().getCameraFile(), nullptr); }

bool BattleCamera::isAnimating() const {
    const MultiCamera::Animation* const animation = _battle.getCamera()->getAnimation();
    return animation->isActive() && !animation->isDone();
}

void BattleCamera::resetCamera() {
    playStageAnimation();
    // The stage's motion is started only for its last pose. Without the jump the camera would fly
    // in again after a close-up.
    _battle.getCamera()->getAnimation()->jumpToEnd();
    _battle.stage().resetLight();
    _battle.stage().resetOutline();
    _battle.stage().resetBloom();
    Audio::getInstance()->setCurrentBgmVolume(1, 0);
}

// --- Close-ups

void BattleCamera::tryCameraAnimation(const Battle::PerformSkill& performance) {
    const int mode = _battle.getBattleArgument()->cameraAnimationMode;
    // A skill that asks for its own camera leaves here too, so it adds nothing to the meter.
    if (performance.cameraRequested || mode == Battle::Argument::CLOSE_UPS_NEVER) return;
    if (mode == Battle::Argument::CLOSE_UPS_BY_CHANCE) {
        _cameraAnimationMeter = _cameraAnimationMeter + METER_STEP + METER_SPREAD * randomFloat();
        if (_cameraAnimationMeter < METER_FULL) return;
        // What is over the top is kept: 95 with 25 added makes 120, and 20 stay for the next
        // close-up.
        _cameraAnimationMeter -= METER_FULL;
    }
    playCameraAnimation(performance);
}

void BattleCamera::playCameraAnimation(const Battle::PerformSkill& performance) {
    const Shot shot = chooseShot(performance);
    // Leaves before anyone is hidden or the background is darkened, so a skill without a shot
    // keeps the whole stage in view.
    if (shot.file.empty()) return resetCamera();
    if (!performance.showOnlyTargets) showInvolved(performance);
    playCameraAnimation(shot.file, shot.followsPerformer ? BattleCharacter::of(performance.performer()) : nullptr, true);
    _battle.stage().darkenBackground(true);
}

void BattleCamera::showInvolved(const Battle::PerformSkill& performance) {
    _battle.stage().showOnly(BattleCharacter::of(performance.involvedTargets[battle::PLAYER_SIDE]),
                             BattleCharacter::of(performance.involvedTargets[battle::ENEMY_SIDE]),
                             performance.data->master->isTargetFriend());
}

void BattleCamera::playCameraAnimation(const std::string& file, SceneNode* node, bool followLive) {
    // The reset has to come before the lines below the branch, since it sets bloom and music back
    // and they set both again, with or without a file.
    if (file.empty()) {
        resetCamera();
    } else {
        playFile(file, node);
        // playFile has made the camera follow the node live; this replaces that with the node's
        // place at this moment.
        if (!followLive) _battle.getCamera()->followCaptured(node);
    }
    _battle.stage().setStandardLight();
    _battle.stage().setCloseUpBloom();
    _battle.setDeltaRate(1);
    Audio::getInstance()->setCurrentBgmVolume(CLOSE_UP_MUSIC, MUSIC_FADE_SECONDS);
}

}  // namespace talvek::scene
