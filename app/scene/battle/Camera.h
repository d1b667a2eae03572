#pragma once

#include <string>

#include "app/scene/battle/Battle.h"

namespace talvek::scene {

// How a battle is seen: from the stage's own place, or for the length of a skill in a close-up.
class BattleCamera {
public:
    explicit BattleCamera(Battle& battle) : _battle(battle) {}
    // At the set-up: draws where the meter of close-ups begins.
    void setup();

    // The stage's camera flies in.
    void playStageAnimation();
    // Whether it, or any other motion of the camera, still runs.
    bool isAnimating() const;
    void resetCamera();

    // Now and then, or as the battle's argument says.
    void tryCameraAnimation(const Battle::PerformSkill& performance);
    // The close-up that fits the skill.
    void playCameraAnimation(const Battle::PerformSkill& performance);
    // Only those that the skill touches stay, and move together.
    void showInvolved(const Battle::PerformSkill& performance);
    // In the space of a node, which is followed or taken as it stands now. Without a file it is the stage's view.
    void playCameraAnimation(const std::string& file, SceneNode* node, bool followLive);
    // Only the motion, without the look of a close-up.
    void playFile(const std::string& file, SceneNode* followed);

private:
    Battle& _battle;
    float _cameraAnimationMeter = 0;
};

}  // namespace talvek::scene
