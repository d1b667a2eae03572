// The hooks that a battle's argument has from the start, and those that its callers can choose.

#include "app/3d/CharacterModel.h"
#include "app/battle/Fight.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Motions.h"
#include "engine/base/Random.h"
#include "lib/Audio.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

namespace {

constexpr int WIN_VOICE = 25;
// With a draw of 0.5 a member waits 0.3 + 0.7 * 0.5 = 0.65 seconds, so the party does not move in
// step.
constexpr float FIRST_POSE = 0.3f, POSE_SPREAD = 0.7f;

// The battle's start and, where there are several, the wave; later only the wave.
SceneNode* createStartNode(Battle* scene) {
    // From the second round on the wave's node stands alone; nothing waits for it here, hence the
    // null callback.
    if (scene->getSceneInCount() > 1) return scene->createDefaultBattleWaveCCB(nullptr);
    SceneNode* const holder = SceneNode::create();
    const auto leave = whileAlive(holder, [holder] { holder->removeFromParent(); });
    // The holder stays in the scene until the last of its nodes calls back, so whoever waits for
    // it to leave waits for both. With one wave it leaves right after the start; with three, the
    // start's callback puts the wave into the same holder, and the wave's callback removes it.
    BuilderNode* const start = scene->createDefaultBattleStartCCB(whileAlive(holder, [scene, holder, leave] {
        BuilderNode* const wave = scene->getWaveCount() >= 2 ? scene->createDefaultBattleWaveCCB(leave) : nullptr;
        if (!wave) return leave();
        holder->addChild(wave);
    }));
    if (!start) return nullptr;
    holder->addChild(start);
    return holder;
}

// Keeps the bare pointers, so pass literals or other text that outlives the hook. The sound plays
// even if the layout can't be loaded; the hook then returns null, and the battle goes on without a
// cut-in.
Battle::Argument::NodeHook resultCutIn(const char* sound, const char* layout) {
    return [sound, layout](Battle*) {
        Audio::getInstance()->playSE(sound);
        BuilderNode* const node = BuilderNode::createFromFile(layout);
        if (node) node->autoReleaseWithAnimation();
        return node;
    };
}

void strikeWinPoses(Battle* scene) {
    scene->camera().resetCamera();
    const battle::Group& party = scene->getFight()->groups[battle::PLAYER_SIDE];
    if (battle::FighterState* const speaker = party.pickSpeaker()) speaker->playBattleVoice(WIN_VOICE);
    for (Battle::Fighter* const member : Battle::Fighter::of(party.members))
        motions::after(FIRST_POSE + POSE_SPREAD * randomFloat(), *member,
                       [member] { member->getModel()->animateBasic(parts::AnimBattleWin); });
}

}  // namespace

// A caller that assigns a hook replaces the default whole, its sound included.
BattleRecords::Argument::Argument()
    : onStartNode(createStartNode),
      onWinNode(resultCutIn("se_4001", "ccbi/parts/battle/cutin/BattleWinCutin.ccbi")),
      onLoseNode(resultCutIn("se_4002", "ccbi/parts/battle/cutin/BattleLoseCutin.ccbi")),
      onDrawNode(resultCutIn("se_4002", "ccbi/parts/battle/cutin/BattleDrawCutin.ccbi")),
      winAction(strikeWinPoses) {}

// The depth is copied into the hook, and the scene comes in when it runs, so it can be made before
// there is a battle.
Battle::Argument::Hook Battle::getCharacterHighlightWinAction(float depth) {
    return [depth](Battle* scene) { scene->effects().playWinHighlight(depth); };
}

BuilderNode* Battle::createDefaultBattleStartCCB(std::function<void()> callback) {
    return BattleEffects::createDefaultBattleStartCCB(std::move(callback));
}

// Takes the wave's index at the time of the call, so call it once the wave to announce is the
// current one.
BuilderNode* Battle::createDefaultBattleWaveCCB(std::function<void()> callback) {
    return BattleEffects::createDefaultBattleWaveCCB(getWaveIndex(), std::move(callback));
}

}  // namespace talvek::scene
