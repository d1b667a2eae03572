// What flies. The setters speak of the next `bullet` only.
#include "app/3d/CharacterModel.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/ScriptShow.h"
#include "engine/model/Skeleton.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::scene::script {

using battle::script::ENEMY_CENTER;
using battle::script::FRIEND_CENTER;
using parts::yawOf;

namespace {

// One object for all scripts of the battle, kept by its effects. What a setter writes therefore
// stays until `bullet` has fired and resets it.
BattleBullet& next(Show& show) { return show.battle.effects().bullet; }

// Where the shots go, one aim for each target. A centre gives exactly one, with the yaws of the
// way there and back and a scale of 1; fighters give their own rotations and height scale. If the
// selector picks nobody the list is empty and nothing flies.
std::vector<BattleBullet::Aim> aimAt(Show& show, int place) {
    if (place == ENEMY_CENTER || place == FRIEND_CENTER) {
        const Vec3 center = place == ENEMY_CENTER ? show.enemyCenter() : show.ownCenter();
        const Vec3 way = center - show.performer.getPosition3D();
        return {{center, yawOf(way), yawOf(-way), 1}};
    }
    std::vector<BattleBullet::Aim> aims;
    for (BattleCharacter* const target : show.select(place)) {
        // A bone number out of range becomes a name that no model has, so it ends like a missing
        // bone: the aim is the fighter itself.
        const SceneNode* const bone = target->getModel()->getAttachNode(boneNameOf(next(show).offsetDstBase));
        aims.push_back({(bone ? bone : target)->getWorldPosition3D(), show.performer.getRotation3D().y, target->getRotation3D().y,
                        target->getModel()->getBaseHeightScale()});
    }
    return aims;
}

// Argument 2 is the effect's file, and preloadEffect looks for it at the same position in a
// rehearsal.
void bullet(Show& show, const Arguments& in) {
    const BattleBullet::Shot shot{in.text(2), in.number(3), in.number(4, 1)};
    for (const BattleBullet::Aim& aim : aimAt(show, in.integer(1)))
        next(show).fire(show.battle.effects(), show.performer, shot, aim);
    // Only after the loop, so that the shots at several targets share the same settings. It is
    // reached without targets too, so settings never wait for a later bullet.
    next(show).reset();
}

// Without a fourth argument the bone chosen earlier stays; the same goes for bulletOffsetDst.
void bulletOffset(Show& show, const Arguments& in) {
    next(show).offset = readVector(in, 1);
    next(show).offsetBase = in.integer(4, next(show).offsetBase);
}

void bulletOffsetDst(Show& show, const Arguments& in) {
    next(show).offsetDst = readVector(in, 1);
    next(show).offsetDstBase = in.integer(4, next(show).offsetDstBase);
}

// With a place, the three numbers count from there, as those who stand there face.
void bulletCurve(Show& show, const Arguments& in) {
    BattleBullet& settings = next(show);
    settings.curve = readVector(in, 1);
    settings.curveFlag = in.flag(4, settings.curveFlag);
    // Without a place the three numbers stay as they were given, and curveAbsolute is not touched.
    if (!in.has(5)) return;

    const auto countFrom = [&settings](const Vec3& origin, float yaw) {
        // First turned, then moved: with an origin of (10, 0, 0) and a yaw of 0, the numbers (0,
        // 5, 2) become the point (10, 5, 2). The flag tells that the curve is now a point and no
        // longer an offset.
        settings.curve = origin + parts::turnedByYaw(settings.curve, yaw);
        settings.curveAbsolute = true;
    };
    // If the place is no centre and selects nobody, none of the branches runs and the curve stays
    // as without a place.
    const int place = in.integer(5);
    if (place == ENEMY_CENTER)
        countFrom(show.enemyCenter(), yawOf(show.enemyCenter() - show.ownCenter()));
    else if (place == FRIEND_CENTER)
        countFrom(show.ownCenter(), yawOf(show.ownCenter() - show.enemyCenter()));
    else if (const BattleCharacter* const fighter = show.selectFirst(place))
        countFrom(fighter->getPosition3D(), fighter->getRotation3D().y);
}

void bulletJump(Show& show, const Arguments& in) {
    next(show).jumpHeight = in.number(1);
    // A missing count means 1 and not the count set before, unlike the optional arguments of most
    // setters here.
    next(show).jumpCount = in.integer(2, 1);
}

void bulletTween(Show& show, const Arguments& in) {
    next(show).tween = in.integer(1);
    const float rate = in.number(2, next(show).tweenArg);
    // The tween is already set by now, so a rate of 0 or below loses only the rate, and the former
    // one stays.
    if (in.check(rate > 0, "the rate must be above 0")) next(show).tweenArg = rate;
}

void bulletLife(Show& show, const Arguments& in) {
    next(show).lifeTime = in.number(1);
    next(show).fadeOut = in.number(2, next(show).fadeOut);
}

// Lead and scale keep their former values when left out, but the file is needed each time.
void bulletEndParticle(Show& show, const Arguments& in) {
    BattleBullet& settings = next(show);
    settings.endParticle = in.text(1);
    settings.endParticleLead = in.number(2, settings.endParticleLead);
    settings.endParticleScale = in.number(3, settings.endParticleScale);
}

// Adds a stop to the list, where the other setters replace a value. The script gives its two
// numbers first and the point from argument 3 on, the reverse of the order in which they are
// stored.
void bulletStay(Show& show, const Arguments& in) { next(show).stays.push_back({readVector(in, 3), in.number(2), in.number(1)}); }
void bulletRotate(Show& show, const Arguments& in) { next(show).rotate = readVector(in, 1); }
void bulletFadeIn(Show& show, const Arguments& in) { next(show).fadeIn = in.number(1); }
void bulletAnim(Show& show, const Arguments& in) { next(show).anim = in.text(1); }
void bulletAnimSpeed(Show& show, const Arguments& in) { next(show).animSpeed = in.number(1); }
void bulletSwapPosition(Show& show, const Arguments&) { next(show).swapPosition = true; }

// The pair of nulls ends the table. In a rehearsal only `bullet` has something to do, namely to
// preload its file; the setters leave the shared settings alone.
constexpr luaL_Reg FUNCTIONS[] = {
    {"bullet", shown<bullet, preloadEffect>},
    {"bulletOffset", shown<bulletOffset>},
    {"bulletOffsetDst", shown<bulletOffsetDst>},
    {"bulletRotate", shown<bulletRotate>},
    {"bulletEndParticle", shown<bulletEndParticle>},
    {"bulletAnim", shown<bulletAnim>},
    {"bulletAnimSpeed", shown<bulletAnimSpeed>},
    {"bulletJump", shown<bulletJump>},
    {"bulletCurve", shown<bulletCurve>},
    {"bulletTween", shown<bulletTween>},
    {"bulletSwapPosition", shown<bulletSwapPosition>},
    {"bulletLife", shown<bulletLife>},
    {"bulletFadeIn", shown<bulletFadeIn>},
    {"bulletStay", shown<bulletStay>},
    {nullptr, nullptr},
};

}  // namespace

void addBulletFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::scene::script
