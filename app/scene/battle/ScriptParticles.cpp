// Effects on fighters and on the ground. The setters speak of the next `particle` only.
#include "app/3d/CharacterModel.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/ScriptShow.h"
#include "lib/lua/LuaEngine.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::scene::script {

using battle::script::ENEMY_CENTER;
using battle::script::FRIEND_CENTER;

namespace {

// Shared by all scripts of the battle, so what a setter writes waits here for the next `particle`,
// whichever script calls it.
BattleParticle& next(Show& show) { return show.battle.effects().particle; }

void particle(Show& show, const Arguments& in) {
    // Takes the settings and puts the defaults back in one step, before any way out of the
    // function. So the next particle starts afresh even if this one selects nobody or its file
    // can't be made.
    BattleParticle settings = std::exchange(next(show), {});
    // Scaled by the performer's size, also for effects on others: at a height scale of 1.5 an
    // offset of 10 becomes 15 on each target.
    settings.offset *= show.performer.getModel()->getBaseHeightScale();
    // Argument 3 is a centre, a bone's number or a bone's name. A name must not be read as a
    // number, so it counts as 0 here and is read again by readBone.
    const int place = in.isNumber(3) ? in.integer(3) : 0;
    for (BattleCharacter* const fighter : show.select(in.integer(1))) {
        BishamonDrawNode* const effect = settings.create(in.text(2), in.number(4, 1));
        // Only this fighter goes without an effect; the loop tries the next one.
        if (!effect) continue;
        // create leaves the node without a parent, so the effects take it over before it is placed
        // or tied to a bone.
        show.battle.effects().add(effect, &show.performer);
        if (place == FRIEND_CENTER || place == ENEMY_CENTER) {
            // Once, and the sides are those of the first fighter.
            const bool isOpposite = place == ENEMY_CENTER;
            // The two calls differ only in the flag: the effect stands at the centre of one side
            // and looks to that of the other.
            return settings.place(effect, show.battle.getGroupFor(fighter, isOpposite).center,
                                  show.battle.getGroupFor(fighter, !isOpposite).center);
        }
        settings.attach(effect, *fighter, readBone(in, 3));
    }
}

void particleOffset(Show& show, const Arguments& in) { next(show).offset = readVector(in, 1); }
void particleOffsetRotateY(Show& show, const Arguments& in) { next(show).offsetRotateY = in.number(1); }
void particleRotate(Show& show, const Arguments& in) { next(show).rotate = readVector(in, 1); }
void particleSpeed(Show& show, const Arguments& in) { next(show).speed = in.number(1); }
void particleFollow(Show& show, const Arguments& in) { next(show).follow = in.flag(1); }
void particleLife(Show& show, const Arguments& in) { next(show).readLife(in); }
void particleFadeIn(Show& show, const Arguments& in) { next(show).fadeIn = in.number(1); }

// Only `particle` acts in a rehearsal, where it preloads its file. The setters do nothing then, so
// a rehearsal leaves no settings behind for the real run.
constexpr luaL_Reg FUNCTIONS[] = {
    {"particle", shown<particle, preloadEffect>},
    {"particleOffset", shown<particleOffset>},
    {"particleOffsetRotateY", shown<particleOffsetRotateY>},
    {"particleRotate", shown<particleRotate>},
    {"particleSpeed", shown<particleSpeed>},
    {"particleFollow", shown<particleFollow>},
    {"particleLife", shown<particleLife>},
    {"particleFadeIn", shown<particleFadeIn>},
    {nullptr, nullptr},
};

}  // namespace

void addParticleFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::scene::script
