/*
 * Lets story scripts build and direct a 3D stage with a backdrop, effects, characters and a
 * camera. d3Activate has to come first: it puts the 3D layer into the owner scene and creates the
 * player's _3d, and the other commands do nothing useful without both. d3AddCharacter returns a
 * handle that the later character commands take as their first argument. Changes with a time run
 * as actions, those without take hold at once. None of the commands suspends the script, so it has
 * to time its own waits, for instance by the seconds that d3AnimateCharacter returns.
 */
#include <algorithm>
#include <cstdlib>

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/novel/commands/Commands.h"
#include "app/scene/SceneBase.h"
#include "engine/action/Actions.h"
#include "lib/cc/Actions.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "lib/lua/LuaEngine.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts::novel {

namespace {

using lua::Arguments;
using lua::Result;

// Used when d3Activate gets no angle, and in place of an angle that is refused.
constexpr float USUAL_FIELD_OF_VIEW = 45;
// The first character gets 100, the next 101. The 0 that stands for failure is therefore never a
// handle.
constexpr int FIRST_HANDLE = 100;
constexpr size_t MOST_MODELS = 32;
// Two tags let a move of the camera be replaced while its turn goes on, and the other way round.
// They mark actions, not nodes, so sharing 100 with the first handle does no harm.
constexpr int TAG_CAMERA_POSITION = 100, TAG_CAMERA_ROTATION = 101;

// Scripts receive these values as globals from d3Activate.
enum Tween { TWEEN_LINEAR, TWEEN_EASE_IN, TWEEN_EASE_OUT, TWEEN_EASE_IN_OUT };

// An unknown number leaves the action as it is, which makes it linear.
IntervalAction* eased(IntervalAction* action, int tween) {
    constexpr float RATE = 2;
    switch (tween) {
        case TWEEN_EASE_IN: return EaseIn::create(action, RATE);
        case TWEEN_EASE_OUT: return EaseOut::create(action, RATE);
        case TWEEN_EASE_IN_OUT: return EaseInOut::create(action, RATE);
        default: return action;
    }
}

// Takes up three positions: a point at 2 uses 2, 3 and 4, so the next argument is at 5.
Vec3 pointAt(const Arguments& in, int position) {
    return {numberAt(in, position), numberAt(in, position + 1), numberAt(in, position + 2)};
}

float fieldOfViewAt(const Arguments& in, int position) {
    const float degrees = numberAt(in, position);
    // 179 passes; 180 and negative angles are reported and become 45.
    return in.check(degrees >= 0 && degrees < 180, "that is no field of view") ? degrees : USUAL_FIELD_OF_VIEW;
}

// Null before `d3Activate`.
scene::Base* stageOf(const Novel& player, const Arguments& in) {
    // All three are needed: the player's 3D data, a scene, and a layer in that scene. The order
    // matters, since the scene is used only after it is known to exist.
    const bool isActive = player._3d && player._ownerScene && player._ownerScene->get3dLayer();
    return in.check(isActive, "there is no 3D stage") ? player._ownerScene : nullptr;
}

MultiCamera* cameraOf(const Novel& player, const Arguments& in) {
    const scene::Base* const stage = stageOf(player, in);
    return stage ? stage->getCamera() : nullptr;
}

// Null for an unknown handle.
CharacterModel* modelOf(const Novel& player, const Arguments& in, int position = 1) {
    const int handle = integerAt(in, position);
    // The check guards the lookup, because _3d is null until the stage has been activated.
    return in.check(player._3d != nullptr, "there is no 3D stage") ? player._3d->findCharacterModel(handle) : nullptr;
}

// --- The stage

// Such as the belts of a tall screen, which lie outside of every layer's view.
bool bringsCamera(const SceneNode& node) {
    const auto isCamera = [](const SceneNode* other) { return dynamic_cast<const Camera*>(other) != nullptr; };
    // Looks at the node and its direct children only; a camera deeper down is not found.
    const NodeList& children = node.getChildren();
    return isCamera(&node) ||
           std::any_of(children.begin(), children.end(), [&](const auto& child) { return isCamera(child.get()); });
}

// What the scene shows already would be covered by the stage's picture.
void putStageBelow(scene::Base& scene, float fieldOfView) {
    // A stage that exists stays as it is, so a second d3Activate does not change the angle;
    // d3SetCameraFov does that.
    if (scene.get3dLayer()) return;
    // A copy, taken before the stage is added. It thus holds only what was there before, and
    // adding children again cannot disturb the loop over it.
    const NodeList shown = scene.getChildren();
    // The stage comes in first and the earlier children are added again after it, which puts them
    // on top. Nodes that bring a camera keep their place.
    scene.activate3dLayer(fieldOfView, 1);
    for (const auto& child : shown)
        if (!bringsCamera(*child)) scene.addChild(child.get());
}

void d3Activate(Novel& player, const Arguments& in) {
    if (!in.check(player._ownerScene, "this story has no scene for a 3D stage")) return;
    putStageBelow(*player._ownerScene, in.has(1) ? fieldOfViewAt(in, 1) : USUAL_FIELD_OF_VIEW);
    // Created only once, so a second activation keeps the characters and their handles.
    if (!player._3d) player._3d = std::make_unique<Novel::t3D>();
    LuaEngine& lua = player.lua();
    CharacterModel::registerAnimationTypesToLuaGlobal(lua);
    CharacterModel::registerBoneTypesToLuaGlobal(lua);
    // Set here and not in addConstants, so a script can use the tween names only after d3Activate.
    lua.setGlobal("TWEEN_LINEAR", TWEEN_LINEAR);
    lua.setGlobal("TWEEN_EASE_IN", TWEEN_EASE_IN);
    lua.setGlobal("TWEEN_EASE_OUT", TWEEN_EASE_OUT);
    lua.setGlobal("TWEEN_EASE_IN_OUT", TWEEN_EASE_IN_OUT);
}

void d3SetBG(Novel& player, const Arguments& in) {
    if (scene::Base* const stage = stageOf(player, in)) stage->setBackgroundModel(textAt(in, 1));
}

// File, x, y, z, turn, scale, speed.
void d3Particle(Novel& player, const Arguments& in) {
    const scene::Base* const stage = stageOf(player, in);
    // Without a stage no effect is created, and the test below covers both cases.
    BishamonDrawNode* const effect = stage ? BishamonDrawNode::createOneShot(textAt(in, 1)) : nullptr;
    if (!effect) return;
    effect->setPosition3D(pointAt(in, 2));
    // Turns about the vertical axis only. Turn, scale and speed may be left out and are then 0, 1
    // and 1.
    effect->setRotation3D({0, numberAt(in, 5, 0), 0});
    effect->setScale(numberAt(in, 6, 1));
    effect->setSpeed(numberAt(in, 7, 1));
    stage->get3dLayer()->addChild(effect);
}

// --- Characters

int d3AddCharacter(Novel& player, const Arguments& in) {
    const scene::Base* const stage = stageOf(player, in);
    const auto* const character = rules().findCharacterById(integerAt(in, 1));
    // Each failure returns 0, which later commands treat as an unknown handle.
    if (!stage || !in.check(character, "there is no such character")) return 0;
    if (!in.check(player._3d->models.size() < MOST_MODELS, "there are too many characters")) return 0;
    // Without its files it stays unseen, and the story goes on.
    CharacterModel* const model = CharacterModel::create();
    model->initWithData(character);
    // Counted before the model joins the list: with two characters present the new one gets 102.
    // The tag is what the script receives as the handle.
    model->setTag(FIRST_HANDLE + int(player._3d->models.size()));
    player.addCharacterModel(model);
    stage->get3dLayer()->addChild(model);
    return model->getTag();
}

// From the world into the model's parent.
Vec3 placeAt(const CharacterModel& model, const Arguments& in, int position) {
    // Scripts give places in world coordinates, while a node is placed relative to its parent.
    // Without a parent the point is used unchanged.
    const Vec3 point = pointAt(in, position);
    return model.getParent() ? model.getParent()->toLocal(point) : point;
}

void d3SetCharacterMove(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    const Vec3 place = placeAt(*model, in, 2);
    // The time follows the three coordinates. Without it, or with 0, the model is put in place at
    // once.
    const float seconds = optionalSecondsAt(in, 5);
    if (seconds <= 0)
        model->setPosition3D(place);
    else if (in.flag(6, true))
        model->runAction(MoveToFront::create(seconds, place, {}));
    else
        model->runAction(MoveTo::create(seconds, place));
}

void d3SetCharacterPosition(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    const Vec3 place = placeAt(*model, in, 2);
    // A timed change is always a plain MoveTo here, whereas d3SetCharacterMove uses MoveToFront
    // unless its sixth argument is false.
    if (const float seconds = optionalSecondsAt(in, 5); seconds > 0) {
        model->runAction(MoveTo::create(seconds, place));
        return;
    }
    model->setPosition3D(place);
    // A move still under way would overwrite the new place in the next frame. This ends the
    // model's other running actions too, such as a timed turn or fade, which d3SetCharacterMove
    // leaves alone.
    model->stopActions();
}

Result d3GetCharacterPosition(Novel& player, const Arguments& in) {
    const CharacterModel* const model = modelOf(player, in);
    // An unknown handle yields three zeros, so the script gets three numbers either way. The place
    // is in world coordinates and can be passed straight back to d3SetCharacterPosition.
    const Vec3 place = model ? model->getWorldPosition3D() : Vec3();
    return lua::values(place.x, place.y, place.z);
}

void d3SetCharacterRotation(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    // With a time the model turns gradually to the given angles; without one they are set
    // directly.
    if (const float seconds = optionalSecondsAt(in, 5); seconds > 0)
        model->runAction(RotateTo::create(seconds, pointAt(in, 2)));
    else
        model->setRotation3D(pointAt(in, 2));
}

void d3SetCharacterScale(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    // One scale for all axes, so the time is already the third argument.
    if (const float seconds = optionalSecondsAt(in, 3); seconds > 0)
        model->runAction(ScaleTo::create(seconds, numberAt(in, 2)));
    else
        model->setScale(numberAt(in, 2));
}

void d3SetCharacterOpacity(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    // Opacity comes as a fraction from 0 to 1 and is turned into 0 to 255 in both branches.
    if (const float seconds = optionalSecondsAt(in, 3); seconds > 0)
        model->runAction(FadeTo::create(seconds, opacityAt(in, 2)));
    else
        model->setOpacity(opacityAt(in, 2));
}

void d3SetCharacterVisible(Novel& player, const Arguments& in) {
    if (CharacterModel* const model = modelOf(player, in)) model->setVisible(in.flag(2));
}

// An empty file takes away what the bone holds.
void d3SetCharacterWeapon(Novel& player, const Arguments& in) {
    CharacterModel* const model = modelOf(player, in);
    if (!model) return;
    const std::string file = textAt(in, 2);
    const auto bone = CharacterModel::BoneType(integerAt(in, 3));
    // Only an empty file goes with Bone_All and strips every bone. With a file, Bone_All gets no
    // special treatment and has to pass the range check like any other number.
    if (file.empty() && bone == CharacterModel::Bone_All) return model->clearAttachModels();
    if (!in.check(bone >= 0 && bone < CharacterModel::Num, "there is no such bone")) return;
    if (file.empty())
        model->deleteAttachModel(CharacterModel::getBoneName(bone));
    else
        model->createAttachModel(file, CharacterModel::getBoneName(bone));
}

// Handle, a standard motion's number or a file, speed, blend, whether it plays once, seconds.
float d3AnimateCharacter(Novel& player, const Arguments& in) {
    // Read before the model is looked up, so a script that waits for the returned time keeps its
    // pace even with an unknown handle.
    const float seconds = optionalSecondsAt(in, 6);
    CharacterModel* const model = modelOf(player, in);
    if (!model) return seconds;
    const std::string motion = textAt(in, 2);
    // A dot marks a file name; text without one is read as the number of a standard motion, so
    // "12" is motion 12.
    const bool isFile = motion.find('.') != std::string::npos;
    const float speed = numberAt(in, 3, 1), blend = numberAt(in, 4, CharacterModel::DEFAULT_BLEND);
    // Unless told otherwise, files play once and standard motions do not.
    const bool isChained = in.flag(5, isFile);

    model->_forceRestart = true;
    std::function<void()> next;
    if (isFile) {
        // A function that does nothing still counts as set, unlike an empty std::function. That is
        // how animate learns that the motion is to play once.
        if (isChained) next = [] {};
        model->setWink(CharacterModel::Wink::WinkBattle);
        model->animate(motion, next, blend);
    } else {
        // A standard motion that plays once is followed by the default battle motion.
        if (isChained) next = [model] { model->animateBasic(AnimBattleDefault); };
        // Text that does not start with a number gives 0.
        model->animateBasic(CharacterModelAnimation(std::strtol(motion.c_str(), nullptr, 10)), next, blend);
    }
    if (speed != 1) model->setAnimateSpeed(speed);
    // Without a requested time the script gets the length of the motion that has just been
    // started, so this has to come after the calls above.
    if (seconds <= 0) return model->getAnimateDuration();
    // The inner model may be missing when the character's files are; the requested time is
    // returned all the same.
    if (model->getModel()) model->getModel()->setAnimateDuration(seconds);
    return seconds;
}

// --- The camera

void runTagged(MultiCamera& camera, IntervalAction* action, int tween, int tag) {
    // The tag goes on the outermost action, since that is the one the camera runs and stopAction
    // looks for. On the inner action it would not be found once an easing is wrapped around it.
    IntervalAction* const tagged = eased(action, tween);
    tagged->setTag(tag);
    camera.runAction(tagged);
}

void d3SetCameraPosition(Novel& player, const Arguments& in) {
    MultiCamera* const camera = cameraOf(player, in);
    if (!camera) return;
    // A camera animation from d3AnimateCamera would go on moving the camera, so it ends first.
    camera->getAnimation()->stop();
    // Stops only an earlier move; a turn under the other tag goes on.
    camera->stopAction(TAG_CAMERA_POSITION);
    if (const float seconds = optionalSecondsAt(in, 4); seconds > 0)
        runTagged(*camera, MoveTo::create(seconds, pointAt(in, 1)), in.integer(5), TAG_CAMERA_POSITION);
    else
        camera->setPosition3D(pointAt(in, 1));
}

void d3SetCameraRotation(Novel& player, const Arguments& in) {
    MultiCamera* const camera = cameraOf(player, in);
    if (!camera) return;
    // Replaces an earlier turn and leaves a running move alone.
    camera->stopAction(TAG_CAMERA_ROTATION);
    if (const float seconds = optionalSecondsAt(in, 4); seconds > 0)
        runTagged(*camera, RotateTo::create(seconds, pointAt(in, 1)), in.integer(5), TAG_CAMERA_ROTATION);
    else
        camera->setRotation3D(pointAt(in, 1));
}

void d3SetCameraFov(Novel& player, const Arguments& in) {
    // An angle that is refused sets the camera to 45, not to what it had before.
    if (MultiCamera* const camera = cameraOf(player, in)) camera->setFOV(fieldOfViewAt(in, 1));
}

void d3AnimateCamera(Novel& player, const Arguments& in) {
    MultiCamera* const camera = cameraOf(player, in);
    if (!camera) return;
    // The file has to be loaded before its "camera" motion can be played.
    camera->getAnimation()->load(textAt(in, 1), true);
    camera->getAnimation()->play("camera", false);
    // The second argument is the handle of a character to follow. Without it, or with an unknown
    // handle, follow receives null.
    camera->follow(in.has(2) ? modelOf(player, in, 2) : nullptr);
}

}  // namespace

// Results differ by command: d3AddCharacter and d3AnimateCharacter return one number,
// d3GetCharacterPosition three, and the rest none.
const luaL_Reg STAGE_COMMANDS[] = {
    {"d3Activate", lua::native<d3Activate>},
    {"d3SetBG", lua::native<d3SetBG>},
    {"d3Particle", lua::native<d3Particle>},
    {"d3AddCharacter", lua::native<d3AddCharacter>},
    {"d3SetCharacterMove", lua::native<d3SetCharacterMove>},
    {"d3SetCharacterPosition", lua::native<d3SetCharacterPosition>},
    {"d3GetCharacterPosition", lua::native<d3GetCharacterPosition>},
    {"d3SetCharacterRotation", lua::native<d3SetCharacterRotation>},
    {"d3SetCharacterScale", lua::native<d3SetCharacterScale>},
    {"d3SetCharacterOpacity", lua::native<d3SetCharacterOpacity>},
    {"d3SetCharacterVisible", lua::native<d3SetCharacterVisible>},
    {"d3SetCharacterWeapon", lua::native<d3SetCharacterWeapon>},
    {"d3AnimateCharacter", lua::native<d3AnimateCharacter>},
    {"d3SetCameraPosition", lua::native<d3SetCameraPosition>},
    {"d3SetCameraRotation", lua::native<d3SetCameraRotation>},
    {"d3SetCameraFov", lua::native<d3SetCameraFov>},
    {"d3AnimateCamera", lua::native<d3AnimateCamera>},
    {nullptr, nullptr},
};

}  // namespace talvek::parts::novel
