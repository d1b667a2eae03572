// Where the performer goes, how fighters move, and what they hold.
#include <cstdlib>

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/battle/Particle.h"
#include "app/scene/battle/ScriptShow.h"
#include "engine/action/Actions.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::scene::script {

using battle::StatusType;
using battle::script::DEFAULT_MOVETO_DISTANCE;
using parts::CharacterModel;

namespace {

// A motion is a file, or the number of a standard one.
bool isFile(const std::string& motion) { return motion.find('.') != std::string::npos; }

// atoi gives 0 for a text that doesn't begin with a number, so a misspelt file name without a dot
// plays the standard motion 0.
parts::CharacterModelAnimation numberOf(const std::string& motion) {
    return parts::CharacterModelAnimation(std::atoi(motion.c_str()));
}

// Holds the bare pointer, so the model must still exist when the motion ends and the callback
// runs.
std::function<void()> thenStand(CharacterModel* model) {
    return [model] { model->animateBasic(parts::AnimBattleDefault); };
}

// --- Places

void moveTo(Show& show, const Arguments& in) {
    BattleCharacter& performer = show.performer;
    const bool isToCenter = in.integer(1) == battle::script::ENEMY_CENTER;
    const BattleCharacter* const target = show.selectFirst(in.integer(1));
    // With nobody to go to, the performer's running actions go on too, since they are stopped only
    // further down.
    if (!isToCenter && !target) return;
    const Vec3 point = isToCenter ? show.enemyCenter() : target->getPosition3D();
    // On the way to the enemy centre the performer looks along the line from centre to centre,
    // wherever it stands itself; towards a single target it looks from its own place.
    const float yaw = parts::yawOf(point - (isToCenter ? show.ownCenter() : performer.getPosition3D()));

    // The end is counted from the base position and not from where the performer is now, so
    // several moves in one skill don't add up. With a base of (0, 0, 0), a point of (30, 0, 40)
    // and a distance of 10, the way is 50 long and the end is 40 along it, at (24, 0, 32). The
    // height of the base is kept. A distance longer than the way gives a negative length, and the
    // performer steps back behind its base.
    const Vec3& base = performer.getBasePosition();
    const Vec3 way(point.x - base.x, 0, point.z - base.z);
    const Vec3 end = base + way.normalized() * (way.length() - in.number(3, DEFAULT_MOVETO_DISTANCE));
    const float seconds = in.number(2, battle::script::DEFAULT_MOVETO_SECONDS);
    // An earlier move still running would set the position against the new one. This stops the
    // performer's other actions as well.
    performer.stopActions();
    performer.runAction(Together::create({MoveTo::create(seconds, end), RotateTo::create(seconds, Vec3(0, yaw, 0))}));
}

// Reads the same argument with the same default as moveTo, so that the noted distance and the real
// one agree. It is written to the skill's data, and if a script moves several times the last call
// counts.
void noteMove(PerformSkill& performance, const Arguments& in) {
    performance.data->moveDistance = in.number(3, DEFAULT_MOVETO_DISTANCE);
}

void moveToBase(Show& show, const Arguments& in) {
    const float seconds = in.number(1, battle::script::DEFAULT_MOVETOBASE_SECONDS);
    show.performer.stopActions();
    // Without time the performer is put there at once. Either way its rotation stays as moveTo
    // left it.
    if (seconds > 0)
        show.performer.runAction(MoveTo::create(seconds, show.performer.getBasePosition()));
    else
        show.performer.setPosition3D(show.performer.getBasePosition());
}

void visible(Show& show, const Arguments& in) {
    for (BattleCharacter* const fighter : show.select(in.integer(1))) fighter->setVisible(in.flag(2));
}

// --- Motions

// Gives the motion's length, which is 0 where nothing is shown.
float animate(PerformSkill& performance, const Arguments& in) {
    // Tested here because this function is not behind `shown`, which passes no value back to the
    // script. The scene is asked for before the performer is looked up as a fighter of it.
    if (performance.rehearsal || !sceneOf(performance)) return 0;
    CharacterModel* const model = BattleCharacter::of(performance.performer())->getModel();
    const std::string motion = in.text(1);
    const float blend = in.number(3, CharacterModel::DEFAULT_BLEND);
    model->_forceRestart = true;
    if (isFile(motion)) {
        model->setWink(CharacterModel::Wink::WinkOff);
        const std::function<void()> hold = [] {};
        // By default the callback does nothing, so the fighter is not sent back to its stand when
        // the file's motion ends. A false fourth argument sends it there. Standard motions don't
        // look at this flag.
        model->animate(motion, in.flag(4, true) ? hold : thenStand(model), blend);
    } else {
        model->animateBasic(numberOf(motion), nullptr, blend);
    }
    // Set after the motion has been started, on the motion that it is meant for; the length is
    // asked for last of all.
    if (const float speed = in.number(2, 1); speed != 1) model->setAnimateSpeed(speed);
    return model->getAnimateDuration();
}

void animateDefault(Show& show, const Arguments& in) {
    show.performer.getModel()->animateBasic(parts::AnimBattleDefault, nullptr, in.number(1, CharacterModel::DEFAULT_BLEND));
}

// A fighter that is frozen, shielded or invincible shows no reaction to a hit, so animateTarget
// passes it over completely, its speed included.
bool isUnmoved(const BattleCharacter& fighter) {
    return fighter.findStatusEffect(StatusType::FREEZE) || fighter.findStatusEffect(StatusType::SHIELD) ||
           fighter.findStatusEffect(StatusType::INVINCIBLE);
}

void animateTarget(Show& show, const Arguments& in) {
    const std::string motion = in.text(2);
    for (BattleCharacter* const fighter : show.select(in.integer(1))) {
        if (isUnmoved(*fighter)) continue;
        CharacterModel* const model = fighter->getModel();
        model->_forceRestart = true;
        // The blend time of argument 4 counts only for files. Such a motion always returns to the
        // stand at its end, unlike in `animate`, where the script can have it held.
        if (isFile(motion)) {
            model->setWink(CharacterModel::Wink::WinkBattle);
            model->animate(motion, thenStand(model), in.number(4, CharacterModel::DEFAULT_BLEND));
        } else if (numberOf(motion) == parts::AnimBattleDamageBlowOff) {
            // This one goes through the fighter and not only its model, as the other standard
            // motions do.
            fighter->animateBlowOff();
        } else {
            model->animateBasic(numberOf(motion));
        }
        if (const float speed = in.number(3, 1); speed != 1) model->setAnimateSpeed(speed);
    }
}

void animateElapsed(Show& show, const Arguments& in) { show.performer.getModel()->setAnimateFrame(in.number(1)); }

void animateDuration(Show& show, const Arguments& in) {
    // The body may be missing, and then there is nothing to set; visibleMesh makes the same test.
    if (EffectSprite3D* const body = show.performer.getModel()->getModel()) body->setAnimateDuration(in.number(1));
}

void visibleMesh(Show& show, const Arguments& in) {
    if (EffectSprite3D* const body = show.performer.getModel()->getModel()) body->visibleMesh(in.text(1), in.flag(2));
}

// --- Weapons

void weapon(Show& show, const Arguments& in) {
    const std::string file = in.text(2);
    const int bone = in.integer(3);
    for (BattleCharacter* const fighter : show.select(in.integer(1))) {
        // An empty file takes things away: with Bone_All everything that is held, otherwise only
        // what is at the one bone. Bone_All has to be tested before a bone's name is looked up, as
        // it stands for no single bone.
        if (!file.empty())
            fighter->getModel()->createAttachModel(file, boneNameOf(bone));
        else if (bone == CharacterModel::Bone_All)
            fighter->getModel()->clearAttachModels();
        else
            fighter->getModel()->deleteAttachModel(boneNameOf(bone));
    }
}

// An empty file does nothing here, while in `weapon` it removes.
void weaponAnimate(Show& show, const Arguments& in) {
    const std::string file = in.text(2);
    for (BattleCharacter* const fighter : show.select(in.integer(1)))
        if (!file.empty()) fighter->getModel()->animateAttachModel(file, boneNameOf(in.integer(3)));
}

void weaponAnimateSpeed(Show& show, const Arguments& in) {
    // Fighters that hold nothing at this bone are skipped, so the selector may be wider than those
    // who carry a weapon.
    for (BattleCharacter* const fighter : show.select(in.integer(1)))
        if (EffectSprite3D* const held = fighter->getModel()->getAttachModel(boneNameOf(in.integer(3))))
            held->setAnimateSpeed(in.number(2));
}

// `animate` is the only entry without `shown`, because it returns a length to the script. `moveTo`
// is the only one that takes a note in a rehearsal.
constexpr luaL_Reg FUNCTIONS[] = {
    {"moveTo", shown<moveTo, noteMove>},
    {"moveToBase", shown<moveToBase>},
    {"visible", shown<visible>},
    {"animate", lua::native<animate>},
    {"animateDefault", shown<animateDefault>},
    {"animateTarget", shown<animateTarget>},
    {"animateElapsed", shown<animateElapsed>},
    {"animateDuration", shown<animateDuration>},
    {"visibleMesh", shown<visibleMesh>},
    {"weapon", shown<weapon>},
    {"weaponAnimate", shown<weaponAnimate>},
    {"weaponAnimateSpeed", shown<weaponAnimateSpeed>},
    {nullptr, nullptr},
};

}  // namespace

void addMotionFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::scene::script
