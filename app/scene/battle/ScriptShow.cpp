/*
 * Registers what a skill's script can use to show itself, and links a performance to the scene and
 * the fighters that it acts on. The functions of the other groups reach their targets through
 * Show, which exists only if sceneOf finds a scene.
 */
#include "app/scene/battle/ScriptShow.h"

#include "app/3d/CharacterModel.h"
#include "lib/lua/LuaEngine.h"

namespace talvek {

void battle::script::addShowFunctions(LuaEngine* lua) {
    scene::script::addBulletFunctions(lua);
    scene::script::addParticleFunctions(lua);
    scene::script::addStageFunctions(lua);
    scene::script::addMotionFunctions(lua);
    parts::CharacterModel::registerAnimationTypesToLuaGlobal(*lua);
    parts::CharacterModel::registerBoneTypesToLuaGlobal(*lua);
}

namespace scene::script {

Battle::Fighters Show::select(int who) const {
    return BattleCharacter::of(talvek::battle::script::getTargetCharacters(performance, who));
}

BattleCharacter* Show::selectFirst(int who) const {
    const Battle::Fighters fighters = select(who);
    return fighters.empty() ? nullptr : fighters.front();
}

Battle* sceneOf(const PerformSkill& performance) {
    Battle* const scene = Battle::s_Instance;
    // The scene must be showing this very fight; a performance of another one gets null, and its
    // script then runs without touching the stage.
    return scene && scene->getFight() == performance.fight ? scene : nullptr;
}

void preloadEffect(PerformSkill& performance, const Arguments& in) {
    // Not every rehearsal preloads: without the flag no scene is looked for, and the call ends
    // without effect.
    Battle* const scene = performance.preload ? sceneOf(performance) : nullptr;
    const std::string file = in.text(2);
    if (scene && file.find(".bmb") != std::string::npos) scene->preloadBMB(performance, file);
}

}  // namespace scene::script

}  // namespace talvek
