/*
 * Prepares the battlefield of a wave and changes its look for close-ups. loadBG undoes an earlier
 * close-up light and outline, sets the background, and then saves the shared Graphics values as
 * the stage's own, to which the reset methods return. Fighters stand on named markers of a
 * location model, so nothing is placed until one is loaded. showOnly narrows the cast and places
 * it anew, while showAllCharacters and relocate bring back the full line-up. Graphics is shared by
 * the whole program, so each change must be followed by its apply call.
 */
#include "app/scene/battle/Stage.h"

#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek::scene {

namespace {

const std::string LOCATIONS = "3d/loc/";
const std::string USUAL_LOCATION = LOCATIONS + "loc_s_01";
constexpr int GROUPS_PER_TYPE = 1000;

constexpr int TINT_TAG = 17;
constexpr Color3B DARKENED{70, 70, 70};

// Paths travel without their extension, so that "_cam" can be added to the same base.
bool hasModel(const std::string& path) { return FileUtils::fileExists(path + ".c3b"); }

std::string chooseLocation(const std::string& wanted, const BattleStage::Entries& enemies) {
    if (!wanted.empty()) {
        // A wave that is fought again has been told its whole path before.
        const std::string path = wanted.rfind(LOCATIONS, 0) == 0 ? wanted : LOCATIONS + wanted;
        // A location asked for by name but missing falls back to the usual one; the enemies are
        // not consulted.
        return hasModel(path) ? path : USUAL_LOCATION;
    }
    // The first enemy in order whose group has a location of its own decides for the whole wave.
    for (const auto& enemy : enemies) {
        const parameter::master::CharacterGroup* const group = enemy->master->characterGroup;
        if (!group) continue;
        // Group 3012 gives type 3 and number 12, so the name is "loc_", the type's string and
        // "012_01".
        const char* const type = group->getTypeStr(group->characterGroupId / GROUPS_PER_TYPE);
        const std::string path = LOCATIONS + format("loc_%s%03d_01", type, group->characterGroupId % GROUPS_PER_TYPE);
        if (hasModel(path)) return path;
    }
    return USUAL_LOCATION;
}

void setGrey(Color4F& color, float value) { color = {value, value, value, 1}; }

}  // namespace

BattleStage::BattleStage(Battle& battle) : _battle(battle) {}

BattleStage::~BattleStage() = default;

void BattleStage::loadBG(const std::string& modelPath, const Entries& enemies, std::string& location) {
    ASSERTED(!modelPath.empty());
    // Has to come before the values are saved below, or the close-up light would be taken for the
    // stage's own.
    resetLight();
    resetOutline();
    _battle.setBackgroundModel(modelPath);
    const Graphics& graphics = *Graphics::getInstance();
    _light = graphics.light;
    _toon = graphics.toon;
    _bloom = graphics.bloom;
    _outlineColor = graphics.outline.color;
    _hasOwnBloom = _battle.hasBackgroundBloom();
    resetBloom();

    // The parameter goes in as a wish and comes out as the full path chosen.
    location = chooseLocation(location, enemies);
    _location = Model::create(location + ".c3b");
    relocate();
    // A location may lack a camera of its own; the usual location's camera then serves.
    _cameraFile = (hasModel(location + "_cam") ? location : USUAL_LOCATION) + "_cam.c3b";
    _battle.camera().playStageAnimation();
}

// --- Places

void BattleStage::relocate() {
    relocate(_battle.getMembers(battle::PLAYER_SIDE), _battle.getMembers(battle::ENEMY_SIDE), false, false);
}

void BattleStage::relocate(Fighters friends, Fighters enemies, bool makeOdd, bool centerFirst) {
    if (!_location) return;
    const SceneNode* const root = _location->findNode("loc_root");
    // Moves the background the opposite way, so that the root of the location falls on the origin:
    // a root at (2, 0, -3) puts the background at (-2, 0, 3).
    if (root && _battle.getBackgroundModel()) _battle.getBackgroundModel()->setPosition3D(-root->getPosition3D());
    placeSide(battle::PLAYER_SIDE, std::move(friends), makeOdd, centerFirst);
    placeSide(battle::ENEMY_SIDE, std::move(enemies), makeOdd, centerFirst);
    _battle.effects().updateFocusPosition();
}

void BattleStage::placeSide(int side, Fighters fighters, bool makeOdd, bool centerFirst) {
    const int count = int(fighters.size());
    // Setting the lowest bit rounds up to odd: 2 fighters use the markers for 3, 4 those for 5,
    // and 3 stay at 3. The odd layouts have a middle place.
    const int places = makeOdd ? count | 1 : count;
    // Places of 3 or 5 mean at least 2 or 4 fighters here, so index 1 or 2 is within the list.
    if (makeOdd && centerFirst && (places == 3 || places == 5)) std::swap(fighters.front(), fighters[places / 2]);

    Vec3 sum;
    for (int index = 0; index < count; ++index) {
        const bool isPlayer = side == battle::PLAYER_SIDE;
        // The two sides count in opposite directions: of three friends the first stands on p3_3
        // and the last on p3_1, while three enemies run from e3_1 to e3_3.
        const SceneNode* const marker =
            _location->findNode(format("%c%d_%d", isPlayer ? 'p' : 'e', places, isPlayer ? count - index : index + 1));
        if (!marker) continue;
        // A move still running would carry the fighter off the new place.
        fighters[index]->stopActions();
        fighters[index]->setBasePosition(marker->getPosition3D());
        fighters[index]->setBaseRotation({0, parts::yawOf(marker->getNodeToParentTransform().back()), 0});
        sum += marker->getPosition3D();
    }
    Battle::Group& group = _battle._groups[side];
    // The centre lies on the ground, whatever the height of the markers: two at x 2 and 4 give x 3
    // and y 0. An empty side gets the origin, which avoids a division by zero.
    group.center = count > 0 ? Vec3(sum.x, 0, sum.z) / float(count) : Vec3();
    if (group.turnCursor) group.turnCursor->updatePosition();
}

void BattleStage::showOnly(const Fighters& friends, const Fighters& enemies, bool centerFirst) {
    // Hides the whole cast first, so the lists name exactly those who stay in view.
    for (parts::BattleCharacter* const fighter : _battle._characters) fighter->setVisible(false);
    for (const Fighters* const shown : {&friends, &enemies})
        for (parts::BattleCharacter* const fighter : *shown) fighter->setVisible(true);
    relocate(friends, enemies, true, centerFirst);
}

// Touches visibility alone. The places given by showOnly last until relocate is called.
void BattleStage::showAllCharacters() {
    for (parts::BattleCharacter* const fighter : _battle._characters) fighter->setVisible(true);
}

// --- The background

void BattleStage::tintBackground(const Color3B& color, float seconds) { runOnBackground(TintTo::create(seconds, color)); }

void BattleStage::darkenBackground(bool on) { tintBackground(on ? DARKENED : Color3B::WHITE); }

void BattleStage::showBackground(bool show) {
    SceneNode* const background = _battle.getBackgroundModel();
    if (!background) return;
    if (show) {
        // Made visible before the tint, so that the way back from black can be seen.
        background->setVisible(true);
        return tintBackground(Color3B::WHITE);
    }
    // The background is hidden only once it is black. The whole sequence carries the tint's tag,
    // so a later tint stops it and the pending hiding with it.
    runOnBackground(Sequence::create({
        TintTo::create(TINT_SECONDS, Color3B::BLACK),
        Call::create([background] { background->setVisible(false); }),
    }));
}

// In place of the tint before. The background's own motion goes on.
void BattleStage::runOnBackground(Action* tint) {
    SceneNode* const background = _battle.getBackgroundModel();
    if (!background) return;
    background->stopAction(TINT_TAG);
    tint->setTag(TINT_TAG);
    background->runAction(tint);
}

// --- The look of a close-up

void BattleStage::setStandardLight() {
    // A second call while the light is on changes nothing.
    if (std::exchange(_isStandardLight, true)) return;
    Graphics::LightConfig light;
    setGrey(light.ambientColor, 0.84735f);
    setGrey(light.directionalColor, -0.368113f);
    light.directionalAngle = {360, 333.06802f, 0};
    // Starts from the current settings, so fields not set here keep their values.
    Graphics::ToonConfig toon = Graphics::getInstance()->toon;
    toon.threshold = 0.211593f;
    toon.rate[0] = 1;
    toon.rate[1] = 0.104863f;
    toon.lightColor[0] = Vec3(1, 1, 1) * 1.064455f;
    toon.lightColor[1] = Vec3(1, 1, 1) * 1.610339f;
    applyLight(light, toon);
}

void BattleStage::resetLight() {
    // Does nothing unless the close-up light is on, so loadBG can call it before any light has
    // been saved.
    if (std::exchange(_isStandardLight, false)) applyLight(_light, _toon);
}

void BattleStage::applyLight(const Graphics::LightConfig& light, const Graphics::ToonConfig& toon) {
    Graphics& graphics = *Graphics::getInstance();
    graphics.light = light;
    graphics.toon = toon;
    _battle.applyLightConfig();
    graphics.applyToonConfig();
}

void BattleStage::setOutlineColor(const Color3B& color) {
    _isOutlineChanged = true;
    // Turns the range 0 to 255 into 0 to 1: 51 becomes 0.2.
    Graphics::getInstance()->outline.color = Vec3(color.r, color.g, color.b) / UINT8_MAX;
    Graphics::getInstance()->applyOutlineConfig();
}

void BattleStage::resetOutline() {
    // Clears the flag as it reads it, so the saved colour is put back once for each change.
    if (!std::exchange(_isOutlineChanged, false)) return;
    Graphics::getInstance()->outline.color = _outlineColor;
    Graphics::getInstance()->applyOutlineConfig();
}

void BattleStage::setCloseUpBloom() {
    Graphics& graphics = *Graphics::getInstance();
    graphics.bloom.blurSize = 0.0065f;
    graphics.bloom.intensity = 0.45f;
    graphics.bloom.threshold = {0.6f, 0.6f, 0.6f};
    graphics.applyBloomConfig();
    _isCloseUpBloom = true;
    // Shown even on a stage without a bloom of its own; resetBloom hides it there again.
    _battle.setBloomVisible(true);
}

void BattleStage::resetBloom() {
    // Runs without a test, unlike the light and the outline, because loadBG also uses it to set a
    // new stage's bloom for the first time.
    Graphics::getInstance()->bloom = _bloom;
    Graphics::getInstance()->applyBloomConfig();
    _isCloseUpBloom = false;
    _battle.setBloomVisible(_hasOwnBloom);
}

}  // namespace talvek::scene
