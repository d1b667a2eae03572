/*
 * Plays the stages around a drawn character's model as a list of steps. run() fills the labels and
 * chooses _steps from the player's earlier record, then start(0) begins, and enterStep() turns an
 * index into a timeline, a sound or a label change. A new character gets two steps and waits for a
 * tap, while a repeated one goes on to its awakening and the stone. enterStep() reads _steps and
 * _baseName, so both must be set before start().
 */
#include "app/parts/gacha/GachaResultAnime.h"

#include <algorithm>
#include "app/3d/LayeredScene.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/gacha/GachaKakeraAnime.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr int MAX_AWAKEN_COUNT = parameter::user::ProduceCharacter::MAX_AWAKEN_COUNT;
constexpr int PLAIN_RARITY = 3;
// From the plain rarities on.
constexpr struct {
    const char *timeline, *sound;
} ENTRANCES[] = {{"rarity1", "se_8005"}, {"rarity2", "se_8006"}, {"rarity3", "se_8007"}};
constexpr float TAP_LOCK_SECONDS = 1;
constexpr auto KEY_ENABLE_TAP = "canTabEnable";

}  // namespace

bool GachaResultAnime::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/GachaResultAnime.ccbi")) return false;
    _stars = BuilderNode::createFromFile("ccbi/parts/gacha/GachaStar.ccbi");
    layout()->getVariable("starPos")->addChild(_stars);
    _stone = GachaKakeraAnime::create();
    // The stone plays on its own part, so the step list moves on when it reports its end.
    _stone->_finishedCallback = [this] { advance(); };
    addChild(_stone);
    // clear() uses both _stars and _stone, so it must come after they are made.
    clear();
    return true;
}

// The count is part of the timeline's name, so 4 plays star4_in. It is not limited here, and a
// count needs a timeline of its own.
void GachaResultAnime::showStar(int count) {
    runAnimation("empty");
    _stars->setVisible(true);
    _stars->runAnimation(format("star%d_in", count).c_str());
}

void GachaResultAnime::run(const master::Character* character, const parameter::user::ProduceCharacter* owned,
                           const Callback& callback) {
    _isNew = !owned;
    showMembers(layout(), _isNew, {"newBadge"});
    // showAwakening() shows this node again if the count can still rise.
    showMembers(layout(), false, {"_nodeKaburi"});
    if (owned) {
        showAwakening(character, owned->awakenCount);
    } else {
        layout()->setLabelText("_plus", "+0");
        _steps = {Step::Appear, Step::AwaitTap};
    }
    layout()->setLabelText("name", character->name);
    layout()->setSpriteTexture("_element", gui::util::getElementIconPath(character));
    playRunSe(character->rarityType);
    start(0, callback);
}

void GachaResultAnime::showAwakening(const master::Character* character, int awakenCount) {
    // A stored count above the maximum is shown as the maximum.
    layout()->setLabelText("_plus", "%+d", std::min(awakenCount, MAX_AWAKEN_COUNT));
    if (awakenCount >= MAX_AWAKEN_COUNT) {
        _steps = {Step::Appear, Step::Idle, Step::Max, Step::Stone, Step::StoneIdle};
        return;
    }
    _steps = {Step::Appear, Step::Idle, Step::LevelUp, Step::LevelUpOut, Step::Count, Step::Stone, Step::StoneIdle};
    // With an earlier count of 1 and a higher maximum, _plus first reads +1, and Step::Count later
    // turns it into +2.
    _awakenCountAfter = awakenCount + 1;
    layout()->setLabelText("_plusAfter", "%+d", _awakenCountAfter);
    layout()->setSpriteTexture("_spriteKaburi", "2d/gacha/gacha_reward_text_bonus%s.png", character->isMaster() ? "_master" : "");
    showMembers(layout(), true, {"_nodeKaburi"});
}

void GachaResultAnime::playRunSe(int rarity) {
    // Rarity 3 gives entry 0 and rarity 5 gives entry 2. The clamp keeps lower values on the first
    // entry and higher ones on the last, so the index stays inside the table.
    const auto& entrance = ENTRANCES[std::clamp(rarity - PLAIN_RARITY, 0, int(std::size(ENTRANCES)) - 1)];
    // Kept for runKakeraAnim(), which needs it several steps later.
    _rarity = rarity;
    _baseName = entrance.timeline;
    Audio::getInstance()->playSE(entrance.sound);
}

void GachaResultAnime::enterStep(int step) {
    if (size_t(step) >= _steps.size()) return finish();
    switch (_steps[step]) {
        case Step::Appear: return playStep(_baseName);
        case Step::AwaitTap: runAnimation(_baseName + "_idle"); return enableTapAfter(TAP_LOCK_SECONDS);
        case Step::Idle: return playStep(_baseName + "_idle");
        case Step::LevelUp: Audio::getInstance()->playSE("se_8008"); return playStep("levelup");
        case Step::LevelUpOut: return playStep("levelup_out");
        // A label change has no timeline to wait for, so this step advances at once.
        case Step::Count: layout()->setLabelText("_plus", "+%d", _awakenCountAfter); return advance();
        case Step::Max: return playStep("max");
        case Step::Stone: return runKakeraAnim();
        case Step::StoneIdle: return _stone->runAnimation("idle");
    }
}

void GachaResultAnime::enableTapAfter(float seconds) {
    scheduleOnce([this](float) { _isTapEnabled = true; }, KEY_ENABLE_TAP, seconds);
}

void GachaResultAnime::runKakeraAnim() {
    runAnimation("stone");
    Audio::getInstance()->playSE("se_8010");
    const auto* const stage = dynamic_cast<scene::LayeredScene*>(Engine::getInstance()->runningScene());
    // Outside a LayeredScene the cast gives null, and the stone is set up without a 3D layer.
    _stone->setReleaseStone(stage ? stage->get3dLayer() : nullptr, _rarity);
}

void GachaResultAnime::tap() {
    if (_isNew && !_isTapEnabled) return;
    if (_isNew && getStep() == 0) _isTapEnabled = false;
    // Otherwise a stone timeline that is still running could report its end after the skip.
    _stone->layout()->_animationCompletedCallback = nullptr;
    skipStep();
}

void GachaResultAnime::clear() {
    _stone->layout()->_animationCompletedCallback = nullptr;
    _stone->setVisible(false);
    _stone->hideStone();
    _stars->setVisible(false);
    showMembers(layout(), false, {"newBadge"});
}

}  // namespace talvek::parts
