// The motions of a `CharacterModel`.

#include "app/3d/CharacterModel.h"
#include "engine/base/Random.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts {

namespace {

using Wink = CharacterModel::Wink;

// From 1 on.
constexpr const char* SCRIPT_NAMES[] = {
    "AnimDefault",
    "AnimBattleDefault",
    "AnimBattleWalk",
    "AnimBattleRun",
    "AnimBattleBuf",
    "AnimBattleDamage",
    "AnimBattleDamageHitRight",
    "AnimBattleDamageHitLeft",
    "AnimBattleDamageBlowOff",
    "AnimBattleDamageImpact",
    "AnimBattleDead",
    "AnimBattleWin",
    "AnimBattleStatus",
    "AnimBattleStatusStun",
};

// One row for each training motion. A `next` other than `AnimNone` becomes the continuation that
// `planTraining` hands on.
struct TrainingMotion {
    const char* name;
    // None: it repeats.
    CharacterModelAnimation next = AnimNone;
    Wink::Type wink = Wink::WinkNormal;
};
// From `AnimTr01Idle` on.
constexpr TrainingMotion TRAINING_MOTIONS[] = {
    {"tr01_idle_lp"},
    {"tr01_training_st", AnimTr01TrainingStart},
    {"tr01_training_lp"},
    {"tr01_training_ed", AnimTr01Idle},
    {"tr02_idle_lp"},
    {"tr02_training_r"},
    {"tr02_training_l"},
    {"tr02_tire_st", AnimTr02TireLoop, Wink::WinkTired},
    {"tr02_tire_lp", AnimNone, Wink::WinkTired},
    {"tr02_tire_ed", AnimNone, Wink::WinkTired},
    {"tr03_idle_lp"},
    {"tr04_idle_lp"},
    {"tr04_training_st", AnimTr04TrainingLoop},
    {"tr04_training_lp"},
    {"tr04_training_ed"},
    {"tr04_tire", AnimNone, Wink::WinkTired},
    {"tr05_idle_lp"},
    {"tr05_training"},
    {"tr05_lose"},
    {"tr06_idle_lp"},
    {"tr06_training_lp"},
    {"tr06_training"},
    {"tr06_training_ed"},
    {"tr06_wait01_lp", AnimTr06Idle},
    {"tr06_wait02_lp", AnimTr06Idle},
    {"tr06_wait03_lp", AnimTr06Idle},
    {"tr91_idle01_lp"},
    {"tr91_turn01"},
    {"tr91_walk01_lp"},
    {"tr91_walk02_lp"},
    {"tr92_action01"},
    {"tr92_idle_lp"},
    {"tr92_action01", AnimTr92Idle},
    {"tr93_idle_lp"},
    {"tr93_actionn01", AnimTr93Idle},
    {"tr94_idle_lp"},
    {"tr94_action01", AnimTr94Idle},
    {"tr95_idle_lp"},
    {"tr95_action01", AnimTr95Idle},
    {"tr96_idle_lp"},
    {"tr96_action01", AnimTr96Idle},
};
// The table is indexed by motion number minus 15, so `AnimTr02Idle`, 19, takes the fifth row. This
// checks only the count, 41; the rows must also stand in the order of the enum.
static_assert(std::size(TRAINING_MOTIONS) == AnimTr96Action01 - AnimTr01Idle + 1);

// Unlike the battle paths this one has no `%s`: all characters share the training motions, apart
// from the "_f" variants that `getTrainingPath` looks for.
constexpr char TRAINING_PREFIX[] = "3d/anim/training/ch000001_";
constexpr char IDLE[] = "3d/anim/battle/%s_bt_idle_lp.c3b";
constexpr char PLAIN_HIT[] = "3d/anim/battle/%s_hit.c3b";
constexpr char KEY_CALL_BACK[] = "missingMotion";
// Not quite a standstill: one second of the motion takes 10000.
constexpr float FROZEN_SPEED = 0.0001f;

// So that those who suffer side by side do not sway in step.
float statusSpeed() { return 0.8f + 0.3f * randomFloat(); }

}  // namespace

// Every motion started here goes through the same steps. With `onFinished` it counts as playing
// once, without it as repeating. A request for the motion that already repeats is ignored, so that
// the loop does not jump back to its start, unless `_forceRestart` asks for it; that flag holds
// for one request.
void CharacterModel::animate(const std::string& file, std::function<void()> onFinished, float blend, bool keepBasicMotion) {
    const bool repeatsAlready = _model && _model->getAnimateName() == file && !_playsOnce && !onFinished;
    if (repeatsAlready && !_forceRestart) return;
    _forceRestart = false;
    // `animateBasic` therefore has to set `_basicMotion` after calling this, not before.
    if (!keepBasicMotion) _basicMotion = AnimNone;
    // A motion that cannot play still reports its end, so that a chain of continuations goes on.
    if (!_model || file.empty() || !Motion::load(file)) return callBackSoon(std::move(onFinished));
    // A callback still waiting from an earlier request must not break into the motion that starts
    // now.
    unschedule(KEY_CALL_BACK);
    _playsOnce = bool(onFinished);
    _model->animate(file, onFinished, blend);
}

// Not at once: the callback may ask for the same motion again.
void CharacterModel::callBackSoon(std::function<void()> callback) {
    if (callback) scheduleOnce([callback = std::move(callback)](float) { callback(); }, KEY_CALL_BACK, 0);
}

// Goes back to the idle motion afterwards, also when the file cannot be loaded.
void CharacterModel::animateOnce(const std::string& file, float blend) { animate(file, continueWith(AnimDefault), blend); }

void CharacterModel::animateBasic(CharacterModelAnimation motion, std::function<void()> onFinished, float blend) {
    // Planning has side effects, such as changing weapons or calling `_deadCallback`, so it
    // happens exactly once for each request, even if nothing is played afterwards.
    const MotionPlan plan = planMotion(motion);
    // Starting over would stand the body up before it falls.
    const bool liesAlready = motion == AnimBattleDead && _model && _model->getAnimateName() == plan.file && !_forceRestart;
    // An empty file means that there is nothing to play: the current motion goes on and only the
    // caller is told. Otherwise the caller's `onFinished` replaces the planned continuation, so a
    // hit with its own callback does not return to `AnimBattleDefault` by itself.
    if (plan.file.empty() || liesAlready)
        callBackSoon(std::move(onFinished));
    else
        animate(plan.file, onFinished ? std::move(onFinished) : plan.continuation, blend);
    // Only after `animate`, which resets it to `AnimNone`.
    _basicMotion = motion;
    if (!_wink.frozen) setWink(plan.wink);
    // Set after the start, for it is meant for the new motion. With an empty file the old motion
    // still plays and keeps its speed.
    if (plan.speed != 1 && !plan.file.empty()) setAnimateSpeed(plan.speed);
}

std::function<void()> CharacterModel::continueWith(CharacterModelAnimation motion) {
    // Holds a bare `this`, so it must not be called once the model is gone.
    return [this, motion] { animateBasic(motion); };
}

// --- What each standard motion plays. Planning also puts the right things into the hands.

CharacterModel::MotionPlan CharacterModel::planMotion(CharacterModelAnimation motion) {
    // A null continuation is what makes `animate` treat the motion as repeating.
    const auto repeating = [this](const char* format) {
        return MotionPlan{getCharacterFilePath(format), nullptr, Wink::WinkBattle};
    };
    // `AnimBattleRunOut`, 56, lies just beyond this range and runs like `AnimBattleRun`.
    if (motion >= AnimTr01Idle && motion <= AnimTr96Action01) return planTraining(motion);
    switch (motion) {
        case AnimBattleWalk: return repeating("3d/anim/battle/%s_walk.c3b");
        case AnimBattleRun:
        case AnimBattleRunOut: return repeating("3d/anim/battle/%s_run.c3b");
        case AnimBattleBuf: equipBuff(); return repeating("3d/anim/battle/%s_bt_buff.c3b");
        case AnimBattleDamage: return planHit(PLAIN_HIT);
        case AnimBattleDamageHitRight: return planHit("3d/anim/battle/%s_hitright.c3b");
        case AnimBattleDamageHitLeft: return planHit("3d/anim/battle/%s_hitleft.c3b");
        case AnimBattleDamageBlowOff: return planHit("3d/anim/battle/%s_hitblow_st.c3b");
        case AnimBattleDamageImpact: return planHit("3d/anim/battle/%s_hardhit.c3b");
        case AnimBattleDead: return planDeath();
        case AnimBattleWin: return planWin();
        // The order matters: `planIdle` empties the hands of a hindered character, and equipping
        // afterwards would fill them again.
        case AnimBattleDefault: equipBattleDefault(); return planIdle(Wink::WinkBattle);
        // `AnimBattleStatus` and `AnimBattleStatusStun` end here as well. Which suffering is shown
        // depends on `_statusFlags`, not on the number asked for.
        default: return planIdle(Wink::WinkNormal);
    }
}

bool CharacterModel::isHindered() const {
    // Works on a copy of the flags. Poison or burn alone do not hinder; poison together with stun
    // does.
    return decltype(_statusFlags)(_statusFlags).reset(StatusPoison).reset(StatusBurn).any();
}

CharacterModel::MotionPlan CharacterModel::planIdle(Wink::Type wink) {
    const auto suffering = [this](const char* format, float speed) {
        return MotionPlan{getCharacterFilePath(format), nullptr, Wink::WinkTired, speed};
    };
    // Monsters have one motion for every status and show it even for poison or burn, which do not
    // change the idle motion of the others.
    if (isMonster() && _statusFlags.any()) return suffering("3d/anim/battle/%s_status_lp.c3b", statusSpeed());
    if (!isHindered()) return {getCharacterFilePath(IDLE), nullptr, wink};
    clearAttachModels();
    // When several flags are set, freeze goes before stun, and stun before the rest.
    if (_statusFlags[StatusFreeze]) return suffering("3d/anim/battle/%s_status003.c3b", FROZEN_SPEED);
    if (_statusFlags[StatusStun]) return suffering("3d/anim/battle/%s_status002.c3b", statusSpeed());
    return suffering("3d/anim/battle/%s_status001.c3b", statusSpeed());
}

CharacterModel::MotionPlan CharacterModel::planHit(const char* format) {
    std::string file = getCharacterFilePath(format);
    // A character without the directed hit takes the plain one. If that cannot be loaded either,
    // `animate` still calls the continuation and the battle goes on.
    if (!FileUtils::fileExists(file)) file = getCharacterFilePath(PLAIN_HIT);
    return {file, continueWith(AnimBattleDefault), Wink::WinkDamage};
}

CharacterModel::MotionPlan CharacterModel::planDeath() {
    // The empty function is not the same as null: it makes the fall play once instead of
    // repeating. The file stays empty if the motion is denied or `_deadCallback` takes over.
    MotionPlan plan{"", [] {}, Wink::WinkDamage};
    if (!_denyDeadMotion && _deadCallback)
        call(_deadCallback, this);
    else if (!_denyDeadMotion)
        plan.file = getDeadAnimationPath();
    // After the callback, which thus still finds the weapons in place.
    clearAttachModels();
    return plan;
}

CharacterModel::MotionPlan CharacterModel::planWin() {
    if (_weapons.weaponWin.model.empty()) {
        equipBattleDefault();
    } else {
        clearAttachModels();
        equip(Bone_Reference, _weapons.weaponWin.model, _weapons.weaponWin.motion);
    }
    // `animateBasic` sets the wink of its own plan, so the normal one has to follow it.
    const auto relax = [this] {
        animateBasic(AnimBattleDefault);
        setWink(Wink::WinkNormal);
    };
    return {getCharacterFilePath("3d/anim/battle/%s_bt_win.c3b"), relax, Wink::WinkNone};
}

void CharacterModel::equipBuff() {
    const Weapons& all = _weapons;
    // Without any buff weapon the hands keep what they hold.
    if (all.weaponBuf.model.empty() && all.weaponBufR.model.empty() && all.weaponBufL.model.empty()) return;
    clearAttachModels();
    equip(Bone_Reference, all.weaponBuf.model, all.weaponBuf.motion);
    equip(Bone_RHand, all.weaponBufR.model, all.weaponBufR.motion);
    equip(Bone_LHand, all.weaponBufL.model, all.weaponBufL.motion);
}

CharacterModel::MotionPlan CharacterModel::planTraining(CharacterModelAnimation motion) {
    const TrainingMotion& row = TRAINING_MOTIONS[motion - AnimTr01Idle];
    return {getTrainingPath(row.name), row.next == AnimNone ? nullptr : continueWith(row.next), row.wink};
}

std::string CharacterModel::getTrainingPath(const std::string& name) const {
    const std::string stem = TRAINING_PREFIX + name;
    // The "_f" variant is used only if it exists, so "tr01_idle_lp" becomes
    // "ch000001_tr01_idle_lp_f.c3b" or else "ch000001_tr01_idle_lp.c3b".
    const bool hasOwn = _character && !isMan() && FileUtils::fileExists(stem + "_f.c3b");
    return stem + (hasOwn ? "_f.c3b" : ".c3b");
}

std::string CharacterModel::getDeadAnimationPath() const {
    return getCharacterFilePath(isMan() ? "3d/anim/battle/%s_lose01.c3b" : "3d/anim/battle/%s_lose02.c3b");
}

// --- The motion that plays

float CharacterModel::getAnimateDuration() const { return ASSERTED(_model) ? _model->getAnimateDuration() : 0; }
float CharacterModel::getAnimateFrame() const { return ASSERTED(_model) ? _model->getAnimateFrame() : 0; }

void CharacterModel::setAnimateFrame(float seconds) {
    if (ASSERTED(_model)) _model->setAnimateFrame(seconds);
}

void CharacterModel::setAnimateSpeed(float speed) {
    if (ASSERTED(_model)) _model->setAnimateSpeed(speed);
}

void CharacterModel::setDefaultAnimationFilename(const std::string& file) {
    if (!_model || _model->getAnimateName() == file) return;
    // `_basicMotion` is kept, as this only swaps the file. An empty name clears the stored default
    // and lets the current motion go on.
    if (!file.empty()) animate(file, nullptr, DEFAULT_BLEND, true);
    _defaultAnimationFilename = file;
}

void CharacterModel::setBasicAnimationFileName(CharacterModelAnimation motion, const std::string& file) {
    _basicAnimationFileNames[motion] = file;
}

std::string CharacterModel::getBasicAnimationFileName(CharacterModelAnimation motion, const char* fallback) const {
    const auto found = _basicAnimationFileNames.find(motion);
    // An empty entry counts as none, so setting an empty name brings the fallback back.
    if (found != _basicAnimationFileNames.end() && !found->second.empty()) return found->second;
    return fallback ? fallback : "";
}

void CharacterModel::registerAnimationTypesToLuaGlobal(LuaEngine& lua) {
    // The numbers are counted up, not looked up: `SCRIPT_NAMES` must follow the enum from 1 to 14
    // without gaps.
    int motion = AnimDefault;
    for (const char* name : SCRIPT_NAMES) lua.setGlobal(name, motion++);
}

}  // namespace talvek::parts
