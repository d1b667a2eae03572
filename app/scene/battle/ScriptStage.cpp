// The background, the camera, the screen, sounds and words.
#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/CachedLayout.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/ScriptShow.h"
#include "app/scene/battle/Stage.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::scene::script {

namespace {

constexpr int WHITE = 0xffffff;
constexpr float COLOR_SECONDS = 0.1f;
constexpr int BLEND_ADDITIVE = 1;

// Red is in the highest of the three bytes: 0xff8000 gives 255, 128 and 0. The casts drop the bits
// above each byte.
Color3B colorOf(int rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)}; }

// Of three fractions.
Color3B readColor(const Arguments& in, int position) {
    // Fractions are expected from 0 to 1; larger ones wrap round in byteOf.
    const Vec3 color = readVector(in, position);
    return {byteOf(color.x), byteOf(color.y), byteOf(color.z)};
}

// --- What is seen

void showBG(Show& show, const Arguments& in) { show.battle.stage().showBackground(in.flag(in.count())); }

// The flag is the last argument, however many there are, as in showBG: of three, the first two are
// ignored.
void darkenBG(Show& show, const Arguments& in) { show.battle.stage().darkenBackground(in.flag(in.count())); }

void setBGColor(Show& show, const Arguments& in) {
    show.battle.stage().tintBackground(readColor(in, 1), in.number(4, BattleStage::TINT_SECONDS));
}

void showOnlyTargetCharacters(Show& show, const Arguments& in) {
    show.battle.camera().showInvolved(show.performance);
    // Without OWN the choice of showInvolved stands. With it, everyone but the performer is
    // hidden, which has to come second to overrule that choice.
    if (!in.isInteger(1) || in.integer(1) != battle::script::OWN) return;
    for (BattleCharacter* const fighter : show.battle._characters) fighter->setVisible(fighter == &show.performer);
}

// The rehearsal's part of showOnlyTargetCharacters, noted whether or not the script passes OWN.
void noteOnlyTargets(PerformSkill& performance, const Arguments&) { performance.showOnlyTargets = true; }

void visibleTurnCursor(Show& show, const Arguments& in) {
    // Acts on the cursors of the groups of both sides, not only on the performer's.
    for (const Battle::Group& group : show.battle._groups) group.turnCursor->setVisible(in.flag(1));
}

void outlineColor(Show& show, const Arguments& in) {
    // Anything but a whole number, a missing argument too, brings the usual outline back.
    if (in.isInteger(2))
        show.battle.stage().setOutlineColor(colorOf(in.integer(2)));
    else
        show.battle.stage().resetOutline();
}

void color(Show& show, const Arguments& in) {
    const Color3B tint = colorOf(in.integer(2, WHITE));
    const float seconds = in.number(3, COLOR_SECONDS);
    // With no time, or a negative one, the colour is set at once instead of starting a tint.
    for (BattleCharacter* const fighter : show.select(in.integer(1)))
        seconds > 0 ? fighter->getModel()->tintTo(seconds, tint) : fighter->getModel()->setColor(tint);
}

// Read by Battle::turnToTarget, so it keeps the angle only if the script calls it before that
// runs. offsetAngleY depends on the same moment.
void keepAngle(Show& show, const Arguments&) { show.performance.keepAngle = true; }

void offsetAngleY(Show& show, const Arguments& in) { show.performance.offsetAngleY = in.number(1); }

// --- The camera

void camera(Show& show, const Arguments& in) {
    const int who = in.integer(2, battle::script::ALL);
    // ALL means no fighter in particular and passes null. A selector that picks nobody gives null
    // as well, so the camera then plays as it does for ALL.
    show.battle.camera().playCameraAnimation(in.text(1), who == battle::script::ALL ? nullptr : show.selectFirst(who),
                                             in.flag(4));
    // Set with every call, to 1 if the script gives none, so the speed of an earlier animation
    // doesn't carry over to this one.
    show.battle.getCamera()->getAnimation()->setSpeed(in.number(3, 1));
}

void cameraSystemAnimation(Show& show, const Arguments&) { show.battle.camera().playCameraAnimation(show.performance); }

// Serves both camera functions in a rehearsal, so startPerformance has the request on record
// before it tries a camera animation of its own.
void noteCamera(PerformSkill& performance, const Arguments&) { performance.cameraRequested = true; }

void cameraShake(Show& show, const Arguments& in) {
    // The script's time is halved: a 1 becomes 0.5. Battle::onCriticalHit passes its seconds as
    // they are.
    show.battle.getCamera()->getShake()->set(readVector(in, 1), in.number(4) / 2);
}

void cameraPush(Show& show, const Arguments& in) {
    MultiCamera* const eye = show.battle.getCamera();
    Vec3 point = show.performer.getPosition3D();
    // A close-up may have the camera move in a fighter's space.
    if (const SceneNode* const space = eye->getFollowNode()) point = space->toLocal(point);
    eye->getPush()->set(point, in.number(1), in.number(2), in.number(3));
}

void cameraReset(Show& show, const Arguments&) {
    // The same three steps as Battle::restoreStage, but here the camera is put back before the
    // fighters are placed.
    show.battle.camera().resetCamera();
    show.battle.stage().relocate();
    show.battle.stage().showAllCharacters();
}

// --- The screen

void fade(Show& show, const Arguments& in, uint8_t from, uint8_t to) {
    // The blend is read only if there are exactly five arguments: the time, three fractions of a
    // colour, and the blend. With any other count the fade is a plain one.
    const bool isAdditive = in.count() == 5 && in.integer(5) == BLEND_ADDITIVE;
    show.battle.effects().fade(readColor(in, 2), isAdditive, from, to, in.number(1));
}

// The values are the opacity of the colour that covers the screen, not of the scene: fading in
// takes the cover from full to nothing, and fadeOut the other way.
void fadeIn(Show& show, const Arguments& in) { fade(show, in, UINT8_MAX, 0); }

void fadeOut(Show& show, const Arguments& in) { fade(show, in, 0, UINT8_MAX); }

void feedbackBlur(Show& show, const Arguments& in) {
    // The arguments come in the order that onCriticalHit uses: count, seconds, scale, interval,
    // opacity.
    show.battle.effects().feedbackBlur(in.integer(1), in.number(2), in.number(3), in.number(4), in.integer(5));
}

void cutin(Show& show, const Arguments& in) {
    BuilderNode* const layout = parts::createCachedLayout(in.text(1));
    // A wrong name is reported through the check and the script's call ends here, before the null
    // layout is used.
    if (!in.check(layout, "no such layout")) return;
    // The layout is to go away with its animation, as nobody here keeps a pointer to remove it
    // later. It lies in the UI layer unless the second argument is false.
    layout->autoReleaseWithAnimation();
    (in.flag(2, true) ? show.battle.getUILayer() : show.battle.getBackgroundLayer())->addChild(layout);
}

// --- Sounds and words

void bgm(Show&, const Arguments& in) { Audio::getInstance()->playBGM(in.text(1), 0); }

void se(Show& show, const Arguments& in) { show.performer.playBattleSE(in.text(1), in.number(2, 1), in.number(3)); }

void playVoice(Show& show, const Arguments& in) {
    for (BattleCharacter* const fighter : show.select(in.integer(1))) fighter->playVoice(in.text(2));
}

void showSkillName(Show& show, const Arguments& in) {
    const auto& skills = show.performer._skills;
    // Without a number the name is that of the skill being performed. A number is an index from 0
    // into the performer's own skills, and one outside the list shows nothing.
    if (!in.isInteger(1))
        show.performer.showPassiveSkill(show.performance.data->getName());
    else if (const int index = in.integer(1); index >= 0 && size_t(index) < skills.size())
        show.performer.showPassiveSkill(skills[index]->getName());
}

void showTag(Show& show, const Arguments& in) {
    // The tag is negative only if the fourth argument counts as true without being a real flag.
    // Left out, or given as true or false, it makes a positive one.
    const bool isPositive = !in.flag(4) || in.isFlag(4);
    for (BattleCharacter* const fighter : show.select(in.integer(1)))
        fighter->showTag(isPositive, in.text(2), colorOf(in.integer(3, WHITE)));
}

// Scripts know playVoice as `voice`; the other names are those of the functions. In a rehearsal
// only showOnlyTargetCharacters and the two that play a camera animation leave a note.
constexpr luaL_Reg FUNCTIONS[] = {
    {"showBG", shown<showBG>},
    {"darkenBG", shown<darkenBG>},
    {"setBGColor", shown<setBGColor>},
    {"showOnlyTargetCharacters", shown<showOnlyTargetCharacters, noteOnlyTargets>},
    {"visibleTurnCursor", shown<visibleTurnCursor>},
    {"outlineColor", shown<outlineColor>},
    {"color", shown<color>},
    {"keepAngle", shown<keepAngle>},
    {"offsetAngleY", shown<offsetAngleY>},
    {"camera", shown<camera, noteCamera>},
    {"cameraSystemAnimation", shown<cameraSystemAnimation, noteCamera>},
    {"cameraShake", shown<cameraShake>},
    {"cameraPush", shown<cameraPush>},
    {"cameraReset", shown<cameraReset>},
    {"fadeIn", shown<fadeIn>},
    {"fadeOut", shown<fadeOut>},
    {"feedbackBlur", shown<feedbackBlur>},
    {"cutin", shown<cutin>},
    {"bgm", shown<bgm>},
    {"se", shown<se>},
    {"voice", shown<playVoice>},
    {"showSkillName", shown<showSkillName>},
    {"showTag", shown<showTag>},
    {nullptr, nullptr},
};

}  // namespace

void addStageFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::scene::script
