// What the story of a wave can do with its battle. Fighters are named by their ids; an id of nobody does nothing.
#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleNovel.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Stage.h"
#include "engine/action/Actions.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/lua/LuaEngine.h"
#include "lib/lua/Native.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

using battle::StatusType;
using lua::Arguments;
using scene::Battle;
using scene::byteOf;
using scene::readVector;

namespace {

constexpr int INVINCIBLE_TURNS = 99, RETRY_TURNS = 9;
// What a script is told when there is no element to report.
constexpr int FIRST_ELEMENT = 1;

// A story lives inside its battle.
Battle& theBattle() { return *Battle::s_Instance; }

// Null for an id of nobody, so callers have to check.
BattleCharacter* fighterOf(const Arguments& in, int position = 1) { return theBattle().getCharacterByTag(in.integer(position)); }

// The entry of a command that is about the fighter of its first argument.
template <void (*command)(BattleCharacter&, const Arguments&)>
void onFighter(const Arguments& in) {
    // Gives such commands the shape that the table needs and drops the call if the fighter isn't
    // found. That's why they can take a reference and read their own arguments from position 2.
    if (BattleCharacter* const fighter = fighterOf(in)) command(*fighter, in);
}

// Finds each effect in the rules by the number of its type; all of them get the same number of
// turns.
void give(BattleCharacter& fighter, std::initializer_list<StatusType> types, int turns) {
    for (const StatusType type : types)
        fighter.addStatusEffect({rules().findStatusEffectByType(int(type)), turns}, nullptr, false);
}

// --- The battle's course

int idAt(int side, int index) {
    const Battle::Fighters members = theBattle().getMembers(side);
    // Indices count from 0. With three members, 2 gives the last one's id, while 3 or a negative
    // index gives -1.
    return index >= 0 && size_t(index) < members.size() ? members[index]->_id : -1;
}

int getPlayerCharacterId(const Arguments& in) { return idAt(battle::PLAYER_SIDE, in.integer(1)); }
int getEnemyCharacterId(const Arguments& in) { return idAt(battle::ENEMY_SIDE, in.integer(1)); }
void setUserValue(const Arguments& in) { theBattle().setUserValue(in.text(1).c_str(), in.text(2).c_str()); }
void setTransitionType(const Arguments& in) { theBattle()._entryMode = in.integer(1); }
// Clears the callback in the battle's own argument; no command here can put it back.
void disableContinue(const Arguments&) { theBattle().getBattleArgument()->onContinue = nullptr; }
int getState(const Arguments&) { return Battle::getState(); }
int getTurn(const Arguments&) { return theBattle().getTurnCount(); }
// The player's setting turned round: with boss animations enabled this gives false.
bool skipBossAnim(const Arguments&) { return !player().bossAnimEnabled; }

void pauseStateMachine(Novel& story, const Arguments& in) {
    // Battle and story each keep the flag, and both are written together so that they agree. The
    // cast isn't checked: it relies on addBattleCommands being called only for the Lua of a
    // BattleNovel.
    theBattle()._stateHold = static_cast<BattleNovel&>(story)._isHoldingBattle = in.flag(1);
}

lua::Result waitState(const Arguments& in) {
    // States are bits, and one in common is enough. A mask of STATE_WIN and STATE_LOSE together
    // goes on at once if the battle has ended either way.
    if (in.integer(1) & Battle::getState()) return {};
    // The battle must know the mask before the script yields, since from then on the script stands
    // still until it is resumed.
    theBattle()._waveNovelStateMask = in.integer(1);
    return lua::yield();
}

// --- Screen, camera and sound

void visibleUI(const Arguments& in) { theBattle().getUI()->setVisible(in.flag(1)); }
void cameraDefault(const Arguments&) { theBattle().camera().resetCamera(); }
// The fighter is optional: without a number in second place the camera file is played for nobody
// in particular.
void camera(const Arguments& in) { theBattle().camera().playFile(in.text(1), in.isNumber(2) ? fighterOf(in, 2) : nullptr); }

void fade(const Arguments& in) {
    theBattle().effects().fade(Color3B::BLACK, false, byteOf(in.number(1)), byteOf(in.number(2)), in.number(3));
}

void feedbackBlur(const Arguments& in) {
    theBattle().effects().feedbackBlur(in.integer(1), in.number(2), in.number(3), in.number(4), in.integer(5));
}

void se(Novel& story, const Arguments& in) {
    const std::string cue = in.text(1);
    const float volume = in.number(2, 1);
    // Asks the story's own sounds first, then the battle's, and stops at the first that has the
    // cue. Only if both fail does the general player get it, and then without the script's volume.
    if (!playCue(static_cast<BattleNovel&>(story)._eventSE, cue, volume) && !playCue(theBattle()._battleSE, cue, volume))
        Audio::getInstance()->playSE(cue);
}

// --- All fighters

void visibleAll(const Arguments&) { theBattle().stage().showAllCharacters(); }

void visibleOnly(const Arguments& in) {
    // Goes through all fighters, so an id of nobody hides every one of them.
    for (BattleCharacter* const fighter : theBattle()._characters) fighter->setVisible(fighter->_id == in.integer(1));
}

void groupVisible(const Arguments& in) {
    for (BattleCharacter* const fighter : theBattle()._characters)
        if (fighter->_side == in.integer(1)) fighter->setVisible(in.flag(2));
}

void resetPosition(const Arguments&) {
    for (BattleCharacter* const fighter : theBattle()._characters) {
        // The model hangs on its fighter, so zero puts it back onto the fighter's own place,
        // whatever a script did to it before.
        fighter->getModel()->setPosition3D({});
        fighter->getModel()->setRotation3D({});
        fighter->getModel()->animateBasic(AnimBattleDefault, nullptr, 0);
    }
}

void applyOffsetPosition(const Arguments& in) {
    // Fighters whose model has no body are passed over.
    for (BattleCharacter* const fighter : theBattle()._characters)
        if (EffectSprite3D* const body = fighter->getModel()->getModel()) body->applyOffsetPosition(in.flag(1));
}

// --- One fighter

void denyDeadAction(BattleCharacter& fighter, const Arguments&) { fighter.getModel()->_denyDeadMotion = true; }
void animDefault(BattleCharacter& fighter, const Arguments&) { fighter.getModel()->animateBasic(AnimBattleDefault); }
void playVoice(BattleCharacter& fighter, const Arguments& in) { fighter.playVoice(in.isText(2) ? in.text(2) : ""); }
void voiceEnabled(BattleCharacter& fighter, const Arguments& in) { fighter._voiceEnabled = in.flag(2); }

void invincible(BattleCharacter& fighter, const Arguments&) {
    // Both effects are given, and for the same number of turns.
    give(fighter, {StatusType::INVINCIBLE, StatusType::IMMUNITY}, INVINCIBLE_TURNS);
}

void power(BattleCharacter& fighter, const Arguments& in) {
    battle::Power& power = fighter._power;
    int position = 2;
    // The order of this list is the order of the script's arguments, 2 for hit points up to 9 for
    // effect resistance. Moving an entry would silently change what existing scripts set. Each
    // value is read as a whole number.
    for (float* const value : {&power.hp, &power.attack, &power.defense, &power.speed, &power.criticalHitRate,
                               &power.criticalHitDamage, &power.effectHitRate, &power.effectResistance})
        *value = float(in.integer(position++));
    // The maximum follows the new hit points, so the fighter starts full. It has to be set before
    // the two calls below, which bring the rest of the fighter up to date.
    power.hpMax = power.hp;
    fighter.updatePureHpMax();
    fighter.refreshGauge();
}

void fadeCharacter(BattleCharacter& fighter, const Arguments& in) {
    // Arguments 2 and 3 are the opacity at the start and at the end, 4 is the duration. The start
    // is set at once, whatever the opacity was.
    fighter.getModel()->setOpacity(byteOf(in.number(2)));
    fighter.getModel()->runAction(FadeTo::create(in.number(4), byteOf(in.number(3))));
}

void setPreferentialSkill(BattleCharacter& fighter, const Arguments& in) {
    // If no active attack skill has the index, the earlier preference stays.
    for (battle::Skill* const skill : fighter.getActiveAttackSkillList())
        if (skill->index == in.integer(2)) fighter._preferentialSkill = skill;
}

// Gives back how long the animation takes, which onFighter could not pass on; hence the check of
// its own. For nobody the answer is 0.
float anim(const Arguments& in) {
    const BattleCharacter* const fighter = fighterOf(in);
    if (!fighter) return 0;
    // Empty on purpose: what counts for animate is whether it gets a callback at all.
    const std::function<void()> once = [] {};
    fighter->getModel()->animate(in.text(2), in.flag(3) ? once : nullptr);
    // Asked only after animate, so that the duration belongs to the animation just begun.
    return fighter->getModel()->getAnimateDuration();
}

int element(const Arguments& in) {
    const BattleCharacter* const fighter = fighterOf(in);
    // An id of nobody and a fighter without an element both give 1, the same number that scripts
    // know as ELEM_FIRE.
    return fighter && fighter->getElement() ? int(fighter->getElement()->elementType) : FIRST_ELEMENT;
}

// --- Particles

scene::BattleParticle& nextParticle() { return theBattle().effects().particle; }

// This and the next three only gather settings on the battle's effects. Nothing shows until
// btParticle uses them, so scripts must call them first.
void particleOffset(const Arguments& in) { nextParticle().offset = readVector(in, 1); }
void particleRotate(const Arguments& in) { nextParticle().rotate = readVector(in, 1); }
void particleLife(const Arguments& in) { nextParticle().readLife(in); }
void particleFadeIn(const Arguments& in) { nextParticle().fadeIn = in.number(1); }

void particle(const Arguments& in) {
    // Takes the gathered settings and leaves fresh ones behind, so they hold for one particle
    // only. They are used up even if the effect can't be created.
    scene::BattleParticle settings = std::exchange(nextParticle(), {});
    settings.speed = in.number(4, 1);
    BishamonDrawNode* const effect = settings.create(in.text(2), in.number(3, 1));
    if (!effect) return;
    theBattle().effects().add(effect, nullptr);
    BattleCharacter* const fighter = fighterOf(in);
    // The effect is in the battle already; this only ties it to a bone. A negative fifth argument,
    // or an id of nobody, leaves it untied.
    if (fighter && in.integer(5) >= 0) settings.attach(effect, *fighter, scene::readBone(in, 5));
}

// --- The first battle

void tutorialAlert(Novel& story, const Arguments& in) {
    auto& player = static_cast<BattleNovel&>(story);
    // Any other text takes the mask away, which is how a script ends the hint.
    if (in.text(1) != "ELEMENT") return player.removeTutorialMask();
    // The arrow is placed from where the header's "element" node stands on the screen, moved by
    // arguments 2 and 3. It points down unless argument 4 says otherwise.
    const Vec2 place = theBattle().getUI()->getHeader()->getVariable("element")->getWorldPosition();
    player.getTutorialMask()->showArrow(place + Vec2(in.number(2), in.number(3)),
                                        in.flag(4, true) ? TutorialMask::DOWN : TutorialMask::UP, "");
}

// Tips the fight towards the player: his side loses its debuffs, gains buffs and is healed, while
// the enemies lose their buffs and are weakened.
void tutorialRetry(const Arguments&) {
    for (BattleCharacter* const fighter : theBattle().getMembers(battle::PLAYER_SIDE)) {
        fighter->deleteStatusEffect(StatusType::DEBUF, 0);
        give(*fighter, {StatusType::ATTACK_UP, StatusType::DEFENSE_UP, StatusType::CRITICAL_RATE_UP, StatusType::INVINCIBLE},
             RETRY_TURNS);
        // Heals by the whole maximum, which is enough however few hit points are left.
        fighter->heal(int(fighter->_power.hpMax), false);
    }
    for (BattleCharacter* const enemy : theBattle().getMembers(battle::ENEMY_SIDE)) {
        enemy->deleteStatusEffect(StatusType::BUF, 0);
        give(*enemy, {StatusType::ATTACK_DOWN, StatusType::DEFENSE_DOWN, StatusType::BRAND}, RETRY_TURNS);
    }
    // Comes last, so that both sides are ready before the battle goes on.
    theBattle().changeState(Battle::State::WAIT_TURN);
}

// The names are what scripts call, so a changed one breaks the scripts that use it. Commands that
// take a fighter by reference must go through onFighter. The pair of nulls ends the list and has
// to stay last.
constexpr luaL_Reg COMMANDS[] = {
    {"getPlayerCharacterId", lua::native<getPlayerCharacterId>},
    {"getEnemyCharacterId", lua::native<getEnemyCharacterId>},
    {"btSetUserValue", lua::native<setUserValue>},
    {"btPauseStateMachine", lua::native<pauseStateMachine>},
    {"btSetTransitionType", lua::native<setTransitionType>},
    {"btDisableContinue", lua::native<disableContinue>},
    {"btDenailDeadAction", lua::native<onFighter<denyDeadAction>>},
    {"btVisibleUI", lua::native<visibleUI>},
    {"btResetPosition", lua::native<resetPosition>},
    {"btWaitState", lua::native<waitState>},
    {"btGetState", lua::native<getState>},
    {"btGetTurn", lua::native<getTurn>},
    {"btSE", lua::native<se>},
    {"btFade", lua::native<fade>},
    {"btCamera", lua::native<camera>},
    {"btCameraDefault", lua::native<cameraDefault>},
    {"btCharacterPower", lua::native<onFighter<power>>},
    {"btCharacterAnim", lua::native<anim>},
    {"btCharacterAnimDefault", lua::native<onFighter<animDefault>>},
    {"btCharacterFade", lua::native<onFighter<fadeCharacter>>},
    {"btCharacterElement", lua::native<element>},
    {"btCharacterVoice", lua::native<onFighter<playVoice>>},
    {"btCharacterVoiceEnabled", lua::native<onFighter<voiceEnabled>>},
    {"btGroupVisible", lua::native<groupVisible>},
    {"btParticle", lua::native<particle>},
    {"btParticleOffset", lua::native<particleOffset>},
    {"btParticleRotate", lua::native<particleRotate>},
    {"btParticleLife", lua::native<particleLife>},
    {"btParticleFadeIn", lua::native<particleFadeIn>},
    {"btVisibleOnly", lua::native<visibleOnly>},
    {"btVisibleAll", lua::native<visibleAll>},
    {"btInvincible", lua::native<onFighter<invincible>>},
    {"btSetPreferentialSkill", lua::native<onFighter<setPreferentialSkill>>},
    {"btApplyOffsetPosition", lua::native<applyOffsetPosition>},
    {"btTutorialAlert", lua::native<tutorialAlert>},
    {"btTutorialRetry", lua::native<tutorialRetry>},
    {"feedbackBlur", lua::native<feedbackBlur>},
    {"btSkipBossAnim", lua::native<skipBossAnim>},
    {nullptr, nullptr},
};

// The element numbers must agree with the element types that btCharacterElement gives back, as
// scripts compare the two.
constexpr std::pair<const char*, int> CONSTANTS[] = {
    {"friend", battle::PLAYER_SIDE},
    {"enemy", battle::ENEMY_SIDE},
    {"STATE_BUSY", Battle::STATE_BUSY},
    {"STATE_READY", Battle::STATE_READY},
    {"STATE_BATTLE", Battle::STATE_BATTLE},
    {"STATE_WIN", Battle::STATE_WIN},
    {"STATE_LOSE", Battle::STATE_LOSE},
    {"TRANSITION_NONE", Battle::ENTRY_NONE},
    {"TRANSITION_STAY", Battle::ENTRY_STAND},
    {"TRANSITION_MOVE", Battle::ENTRY_RUN_IN},
    {"ELEM_ALL", 0},
    {"ELEM_FIRE", 1},
    {"ELEM_WATER", 2},
    {"ELEM_WIND", 3},
    {"ELEM_EARTH", 4},
    {"ELEM_NONE", 5},
};

}  // namespace

void addBattleCommands(LuaEngine& lua) {
    lua.addGlobalFunction(COMMANDS);
    // Set apart from the table, which holds only whole numbers, because this one is a boolean.
    lua.setGlobal("HOLD", true);
    for (const auto& [name, value] : CONSTANTS) lua.setGlobal(name, value);
}

}  // namespace talvek::parts
