/*
 * Sets the animations of the bridge map's stages, either for the whole map at once or for a single
 * step between two neighbours.
 */
#include "app/parts/produce/hub/RainbowBridgeMap.h"

#include "app/parameter/produce/TrainingRainbow.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr int STAGES_TO_A_BOSS = 3;

BuilderNode* findStage(BuilderNode* map, int stage) { return map->getVariableAs<BuilderNode*>(std::to_string(stage).c_str()); }

}  // namespace

void showBridgeStage(BuilderNode* map, int stage) {
    for (int i = 1; i <= parameter::TrainingRainbow::LAST_BRIDGE_TURN; ++i) {
        BuilderNode* const point = findStage(map, i);
        if (!ASSERTED(point)) continue;
        // For stage 4, points 1 to 3 are cleared, 4 is current and the later ones get the default
        // animation.
        point->runAnimation(i == stage ? "current" : i < stage ? "cleared" : BuilderNode::DEFAULT_ANIMATION_NAME);
        if (i % STAGES_TO_A_BOSS != 0) continue;
        // Stages 3, 6 and 9 show boss pictures 1, 2 and 3.
        point->setSpriteTexture("boss", "2d/produce/specified/03/rainbowBridgeMap/rainbowBridgeMap_icon_boss%d.png",
                                i / STAGES_TO_A_BOSS);
    }
}

void stepToBridgeStage(BuilderNode* map, int stage) {
    // A step to stage 1 has no point "0" to leave, so only the arrival plays.
    if (BuilderNode* const left = findStage(map, stage - 1)) left->runAnimation("out");
    if (BuilderNode* const reached = findStage(map, stage)) reached->runAnimation("in");
}

}  // namespace talvek::parts
