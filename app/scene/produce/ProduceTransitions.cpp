/*
 * Each transition loads a layout in init and starts its covering timeline in onEnter; from there
 * the layout's completion callback drives the rest. The end of the covering timeline leads to
 * didCover, which swaps the scenes and runs "out", and the end of "out" leads to didUncover, which
 * finishes. Subclasses step in at these two points to hold sound, input or a story.
 * announceSectionClear keeps out of this path: it hangs a layout on the engine's notification node
 * and leaves the change of scene to the function it is given.
 */
#include "app/scene/produce/ProduceTransitions.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/hub/RainbowBridgeMap.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "app/scene/produce/ProduceNovel.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::scene {

using parameter::ProduceProgress;
using namespace thisRun;

namespace {

constexpr auto SE_INJURY = "se_3031", SE_SECTION_IN = "se_3001_1", SE_SECTION_OUT = "se_3001_2";
constexpr float SECTION_OUT_SOUND_DELAY = 0.6f, SECTION_CLEAR_SOUND_DELAY = 0.5f;

// With produceId 3 and section 2 this picks text_headline_base03.png, text_2.png and
// makimono03_a.png to makimono03_c.png: the produce id is padded to two digits, the section id is
// not.
void showSectionScroll(BuilderNode* layout) {
    const std::string stem = "2d/animation/produce/sectionAnim/produce_section_anim_";
    const int produceId = progress().produceId;
    layout->setSpriteTexture("_base", stem + format("text_headline_base%02d.png", produceId));
    layout->setSpriteTexture("_numSprite", stem + format("text_%d.png", progress().getSectionId()));
    for (const auto& [member, piece] : {std::pair("makimonoA", "a"), {"makimonoB", "b"}, {"makimonoC", "c"}})
        layout->setSpriteTexture(member, stem + format("makimono%02d_%s.png", produceId, piece));
}

const char* sectionClearSound() {
    if (progress().produceId == ProduceProgress::LIMIT_COURSE) return "se_3048";
    return progress().produceId == ProduceProgress::RAINBOW_COURSE ? "se_3053" : "se_3002";
}

// Only the pointer to the sound's name is captured, so pass a literal or constant that outlives
// the delay.
void playLater(SceneNode* owner, const char* sound, float seconds) {
    owner->scheduleOnce([sound](float) { Audio::getInstance()->playSE(sound); }, "sound", seconds);
}

}  // namespace

// False means that there is nothing to play, and callers must stop there. The duration is 0
// because the layout's timelines set the length and finish() ends it.
bool LayoutTransition::load(Scene* target, const char* layoutFile) {
    _layout = BuilderNode::createFromFile(layoutFile);
    if (!ASSERTED(_layout) || !initWithDuration(0, target)) return false;
    setContentSize(Engine::getInstance()->windowSize());
    addChild(_layout);
    return true;
}

// `covering` must not be "out", or the first branch would take both endings and didUncover would
// never run. Its pointer is kept until the timeline ends, so it has to be a literal.
void LayoutTransition::playThrough(const char* covering) {
    _layout->_animationCompletedCallback = [this, covering](const std::string& name) {
        if (name == covering)
            didCover();
        else if (name == "out")
            didUncover();
    };
    _layout->runAnimation(covering);
}

// The scenes change while the layout still covers them; "out" then uncovers the new one.
void LayoutTransition::didCover() {
    replace();
    _layout->runAnimation("out");
}

bool TransitionNodeProduceInjury::init(Scene* target) {
    return load(target, "ccbi/parts/produce/animation/TrainingInjuring.ccbi");
}

void TransitionNodeProduceInjury::onEnter() {
    TransitionNode::onEnter();
    playThrough("start");
    Audio::getInstance()->playSE(SE_INJURY);
}

bool TransitionNodeProducePreparation::init(Scene* target) {
    return load(target, "ccbi/parts/produce/animation/ProduceTransition.ccbi");
}

void TransitionNodeProducePreparation::onEnter() {
    TransitionNode::onEnter();
    playThrough("in");
}

// --- A section

bool TransitionNodeSectionStart::init(Scene* target) {
    if (!load(target, "ccbi/parts/produce/animation/SectionStart.ccbi")) return false;
    _next = target;
    _layout->setSpriteTexture("_bg", progress().getBackGroundPath());
    showSectionScroll(_layout);
    return true;
}

void TransitionNodeSectionStart::onEnter() {
    TransitionNode::onEnter();
    Audio::getInstance()->setCurrentBgmVolume(0, 0);
    Audio::getInstance()->playSE(SE_SECTION_IN);
    playThrough("start");
    parts::ProduceRainbow::removeWeatherEffect();
}

// Input goes off before the scenes are swapped. The story is paused only after the swap, and a
// scene of another kind is left alone.
void TransitionNodeSectionStart::didCover() {
    Engine::getInstance()->dispatcher()->setEnabled(false);
    LayoutTransition::didCover();
    if (auto* const story = dynamic_cast<ProduceNovel*>(_next.get())) story->pauseNovel();
    playLater(this, SE_SECTION_OUT, SECTION_OUT_SOUND_DELAY);
}

void TransitionNodeSectionStart::didUncover() {
    Audio::getInstance()->setCurrentBgmVolume(1, 0);
    if (auto* const story = dynamic_cast<ProduceNovel*>(_next.get())) story->resumeNovel();
    finish();
}

// `changeScene` runs in either case: at once if there is no layout or no node to hang it on, with
// sound and input untouched, or else when the layout's animation completes.
void announceSectionClear(std::function<void()> changeScene) {
    Engine* const engine = Engine::getInstance();
    BuilderNode* const layout = BuilderNode::createFromFile("ccbi/parts/produce/animation/SectionClear.ccbi");
    if (!ASSERTED(layout && engine->notificationNode())) return changeScene();
    Audio::getInstance()->setCurrentBgmVolume(0, 0);
    showSectionScroll(layout);
    layout->autoReleaseWithAnimation();
    layout->_animationCompletedCallback = [changeScene = std::move(changeScene)](const std::string&) {
        changeScene();
        Audio::getInstance()->setCurrentBgmVolume(1, 0);
    };
    engine->notificationNode()->addChild(layout);
    engine->dispatcher()->setEnabled(false);
    engine->dispatcher()->hold(layout);
    playLater(layout, sectionClearSound(), SECTION_CLEAR_SOUND_DELAY);
}

// --- A turn

bool TransitionChangeTurn::init(Scene* target) {
    // A run with a rainbow still gets the plain layout when it is neither under it nor suspended
    // by an event. _map then stays null, and the later steps go by that.
    const auto* const weather = rainbow();
    if (!weather || !(training().isUnderRainbow() || weather->suspendEvent))
        return load(target, "ccbi/parts/produce/animation/ChangeTurn.ccbi");
    if (!load(target, "ccbi/parts/produce/specified/03/ProduceRainbowChangeTurn.ccbi")) return false;
    _map = _layout->getVariableAs<BuilderNode*>("map");
    return ASSERTED(_map);
}

void TransitionChangeTurn::onEnter() {
    TransitionNode::onEnter();
    // If the last turn advanced and the turn is now 5, the map starts at stage 4 and didCover
    // steps it to 5. If it did not, the map shows 5 from the start.
    if (_map) parts::showBridgeStage(_map, rainbow()->turn - (rainbow()->lastAdvancedTurn ? 1 : 0));
    parts::ProduceHeader* const header = parts::ProduceHeader::moveTo(this);
    header->setVisible(true);
    header->updateView();
    header->updateFitnessBar(nullptr, true);
    _layout->setLabelText("_turn", "%d일째", progress().turn);
    playThrough("in");
}

void TransitionChangeTurn::didCover() {
    if (_map && rainbow()->lastAdvancedTurn) parts::stepToBridgeStage(_map, rainbow()->turn);
    // The swap waits for the header to call back from setDate; if the transition has gone by then,
    // whileAlive drops the call.
    parts::ProduceHeader::shared()->setDate(whileAlive(this, [this] { LayoutTransition::didCover(); }));
}

}  // namespace talvek::scene
