/*
 * Guides a lesson: touch guards decide what can be tapped, a character's text box types out its
 * lines, and an arrow or alert points at things. The box moves through Entering, Shown, Leaving
 * and Hidden as its "in" and "out" timelines end, and update() types only once it is shown. Taps
 * caught by the full guard reach onTap(), which completes the text or calls what follows it. A
 * scheduled watch lowers everything raised while a foreign popup lies above the mask, and the
 * guards let touches through for that time.
 */
#include "app/parts/tutorial/TutorialMask.h"

#include <algorithm>

#include "app/gui/KeywordMapping.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/Data.h"
#include "app/parts/BackKeyButton.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/scene/BackKeyRecievable.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

constexpr int GUIDE_CHARACTER = 200401;
constexpr int USUAL_EXPRESSION = 1;
constexpr float LETTERS_PER_SECOND = 20;
constexpr auto KEY_WATCH = "TutorialMask::watch";

// By global z, what is drawn above is touched first: the guard, then what it leaves free.
constexpr float Z_GUARD = 1, Z_EXCLUDED = 3, Z_POINTER = 4;

// Some faces go with an emotion.
CharacterEmotion::EmotionType emotionOf(int expression) {
    switch (expression) {
        case 2: return CharacterEmotion::EmotionType(4);
        case 5: return CharacterEmotion::EmotionType(12);
        case 6: return CharacterEmotion::EmotionType(7);
        default: return CharacterEmotion::NONE;
    }
}

// Depth first, the node itself too.
template <class Test>
bool anyIn(const SceneNode* node, const Test& test) {
    // Hidden nodes are visited as well; a test that cares about visibility has to check it itself.
    if (test(node)) return true;
    const auto children = node->getChildren();
    return std::any_of(children.begin(), children.end(), [&test](const SceneNode* child) { return anyIn(child, test); });
}

// What takes the back key, but for buttons and the chat, which is always there.
bool isPopup(const SceneNode* node) {
    return dynamic_cast<const BackKeyRecievable*>(node) && !dynamic_cast<const BackKeyButton*>(node) &&
           !dynamic_cast<const Chat*>(node) && node->isShown();
}

}  // namespace

bool TutorialMask::init() {
    if (!BuilderPart::init("ccbi/parts/common/PartsTutorialMask.ccbi")) return false;
    _textBox = layout()->getVariableAs<BuilderNode*>("_textBox");
    if (!ASSERTED(_textBox)) return false;
    _character = _textBox->getVariableAs<CharacterAnimation*>("_character");
    _textLabel = _textBox->getVariableAs<Label*>("_text");
    if (!ASSERTED(_character) || !ASSERTED(_textLabel)) return false;

    _textBox->setVisible(false);
    // Set before any timeline runs, since the states of the box advance only through this
    // callback.
    _textBox->_animationCompletedCallback = [this](const std::string& name) { onTextBoxTimeline(name); };
    _character->setCharacter(GUIDE_CHARACTER, USUAL_EXPRESSION);
    const auto* const guide = rules().findCharacterById(GUIDE_CHARACTER);
    _textBox->setLabelText("_name", guide ? guide->name : "");
    _textLabel->setString("");

    // Parent of the guards that leave one area free, so removing its children removes them all.
    _exclusiveGuardNode = SceneNode::create();
    layout()->addChild(_exclusiveGuardNode);
    // A new mask blocks everything until the lesson allows something.
    setEnabledTouchGuard(true);
    // Popups open and close without telling the mask, so it keeps checking. raise() returns at
    // once while nothing has changed.
    schedule([this](float) { raise(!isWaiting()); }, KEY_WATCH);
    return true;
}

void TutorialMask::onEnter() {
    BuilderPart::onEnter();
    raise(true);
}

// What it has raised stays behind.
void TutorialMask::onExit() {
    BuilderPart::onExit();
    raise(false);
}

void TutorialMask::raise(bool isAbove) {
    if (_isRaised == isAbove) return;
    // Must come before the calls below, because lift() reads it to choose the height.
    _isRaised = isAbove;
    if (_textBox->isVisible()) lift(_textBox, Z_GUARD);
    if (_arrow) lift(_arrow, Z_POINTER);
    if (_alert) lift(_alert, Z_POINTER);
    if (_excludedGuardNode) lift(_excludedGuardNode, Z_EXCLUDED);
}

// While the mask is lowered, z is replaced by 0. Something shown during a foreign popup thus stays
// beneath it until raise() lifts it.
void TutorialMask::lift(SceneNode* node, float z) const { NodeUtil::setGlobalZOrderRecursion(_isRaised ? z : 0, node); }

// --- What the guide says.

void TutorialMask::showTextBox(const std::string& text, Callback callback, float y) {
    // A box on its way out counts as gone.
    if (_textBoxState == State::Leaving) onTextBoxTimeline("out");
    // Done even if the box was hidden: its z went back to 0 when it left, and raise() passes over
    // a hidden box.
    lift(_textBox, Z_GUARD);
    // y counts from the middle of the screen: with a height of 640, y = 100 puts the box at 420.
    _textBox->setPositionY(y + Engine::getInstance()->visibleSize().height / 2);

    // A copy, because the names are put into the text itself.
    std::string spoken = text;
    putHeroNames(spoken);
    const auto coloring = LabelUtil::getColoringText(spoken);
    // Counts the letters that are shown, in UTF-16 units, after the colouring has been parsed.
    // Without a parsed result the text is empty and there is nothing to type.
    const int length = coloring ? int(coloring->textUtf16.size()) : 0;
    if (coloring)
        LabelUtil::setColoringString(_textLabel, coloring.get(), Color3B::BLACK);
    else
        _textLabel->setString("");
    LabelUtil::setVisibleCharLength(_textLabel, 0);
    // The time grows with the text: 50 letters at 20 per second take 2.5 seconds.
    _typing.start(0, length, float(length) / LETTERS_PER_SECOND);
    _onTextFinished = std::move(callback);

    if (_textBox->isVisible()) {
        // A box already in place starts typing without another "in". One still entering starts
        // when its timeline ends.
        if (_textBoxState == State::Shown) startUpdate();
        return;
    }
    _textBoxState = State::Entering;
    _textBox->setVisible(true);
    _textBox->runAnimation("in");
}

void TutorialMask::showTextBox(std::vector<Text> texts, Callback callback, float y) {
    _texts = std::move(texts);
    _currentText = 0;
    advanceTextBox(callback, y);
}

void TutorialMask::showTextBox(const std::vector<std::string>& texts, Callback callback, float y) {
    std::vector<Text> silent;
    // No voice, and an expression below 0 leaves the face as it is.
    for (const std::string& text : texts) silent.push_back({text, "", -1});
    showTextBox(std::move(silent), std::move(callback), y);
}

// Each text gets this method as its follow-up. With two texts, the first call shows index 0, the
// next tap index 1, and the one after finds index 2 past the end and calls the callback. An empty
// list calls it at once. The box stays open after the last text until hideTextBox().
void TutorialMask::advanceTextBox(const Callback& callback, float y) {
    if (_currentText >= _texts.size()) return call(callback);
    // A copy, because showTextBox() can run a pending hidden callback, and that may replace
    // _texts.
    const Text text = _texts[_currentText++];
    if (!text.voice.empty()) playVoice(text.voice);
    showTextBox(
        text.text, [this, callback, y] { advanceTextBox(callback, y); }, y);
    if (text.expression >= 0) setCharacterExpression(text.expression);
}

void TutorialMask::hideTextBox(Callback callback) {
    // Called when the "out" timeline has ended, or earlier if a new text cuts the leaving short.
    _onTextBoxHidden = std::move(callback);
    _textBoxState = State::Leaving;
    _textBox->runAnimation("out");
}

void TutorialMask::onTextBoxTimeline(const std::string& name) {
    if (name == "in") {
        _textBoxState = State::Shown;
        startUpdate();
    } else if (name == "out") {
        _textBoxState = State::Hidden;
        stopUpdate();
        _textBox->setVisible(false);
        // Lowered directly, not through lift(), which would keep it up while the mask is raised.
        NodeUtil::setGlobalZOrderRecursion(0, _textBox);
        _textLabel->setString("");
        // Emptied before the call, so a callback that hides the box again can set a new one
        // without losing it.
        call(std::exchange(_onTextBoxHidden, nullptr));
    }
}

void TutorialMask::update(float seconds) {
    _typing.advance(seconds);
    LabelUtil::setVisibleCharLength(_textLabel, _typing.value());
    // Checked after the length has been set, so the last letter is shown before the updates stop.
    if (!_typing.isMoving()) stopUpdate();
}

void TutorialMask::onTap() {
    // Taps during the way in or out are dropped, so they cannot skip a text nobody has seen yet.
    if (!_textBox->isVisible() || isTextBoxMoving()) return;
    // The first tap only completes the text; the next update shows all of it and stops. A further
    // tap goes on.
    if (_typing.isMoving()) return _typing.finish();
    call(_onTextFinished);
}

void TutorialMask::setCharacterExpression(int expression) {
    _character->setCharacterExpression(expression);
    const auto emotion = emotionOf(expression);
    // Faces without an emotion of their own do not start one.
    if (emotion == CharacterEmotion::NONE) return;
    _character->setEmotion(emotion);
    _character->runEmotion();
}

void TutorialMask::playVoice(const std::string& name) { Audio::getInstance()->playSingleVoice("sound/voice/tutorial", name); }

// --- What can be touched.

void TutorialMask::letNothing() {
    removeExcludedGuardNode();
    removeExclusiveTouchGuard();
    setEnabledTouchGuard(true);
}

// The full guard stays on. The node is lifted above it and so gets its touches first, while
// everything else is swallowed.
void TutorialMask::letOnly(SceneNode* node) {
    letNothing();
    addExcludedGuardNode(node);
}

// Goes through letNothing() so that no lifted node or area guard is left when the full guard goes.
void TutorialMask::letAll() {
    letNothing();
    setEnabledTouchGuard(false);
}

void TutorialMask::askForTap(SceneNode* node) {
    if (!ASSERTED(node)) return;
    letOnly(node);
    // The alert adds this offset to the node's world position, so the difference places it at the
    // node's middle wherever that position lies within it.
    showAlert(node, node->toWorld(Vec2(node->getContentSize()) / 2) - node->getWorldPosition());
}

bool TutorialMask::isWaiting() const {
    // The lesson may lead into a popup of its own.
    const auto isForeign = [this](const SceneNode* node) {
        // A popup that contains the node left free belongs to the lesson and does not make the
        // mask wait.
        return isPopup(node) &&
               !(_excludedGuardNode && anyIn(node, [this](const SceneNode* each) { return each == _excludedGuardNode; }));
    };
    // Climbs from the mask to the root and looks at each level only at siblings that come after
    // its own branch. A popup that comes before the mask therefore does not count.
    for (const SceneNode* node = this; node->getParent(); node = node->getParent()) {
        const auto siblings = node->getParent()->getChildren();
        const auto own = std::find(siblings.begin(), siblings.end(), node);
        if (std::any_of(own + 1, siblings.end(), [&](const SceneNode* later) { return anyIn(later, isForeign); })) return true;
    }
    return false;
}

// True even while a popup makes the mask wait, unlike isGuiding().
bool TutorialMask::isTeaching() {
    return isOnRunningScene([](const TutorialMask&) { return true; });
}

bool TutorialMask::isGuiding() {
    return isOnRunningScene([](const TutorialMask& mask) { return !mask.isWaiting(); });
}

bool TutorialMask::isOnRunningScene(const std::function<bool(const TutorialMask&)>& test) {
    const Scene* const scene = Engine::getInstance()->runningScene();
    return scene && anyIn(scene, [&test](const SceneNode* node) {
               const auto* const mask = dynamic_cast<const TutorialMask*>(node);
               // A mask that blocks nothing, as after letAll(), does not count, even though it is
               // still in the scene.
               return mask && (mask->_touchGuard || mask->_exclusiveGuardNode->getChildrenCount() > 0) && test(*mask);
           });
}

void TutorialMask::setEnabledTouchGuard(bool enabled) {
    // Turning on what is on already must not add a second listener.
    if (enabled == bool(_touchGuard)) return;
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    if (!enabled) {
        dispatcher->remove(_touchGuard);
        _touchGuard = nullptr;
        return;
    }
    // Made at first need and kept, while the listener is made anew each time. Its z stays the same
    // even when raise() lowers the rest.
    if (!_touchGuardNode) {
        _touchGuardNode = SceneNode::create();
        _touchGuardNode->setGlobalZOrder(Z_GUARD);
        addChild(_touchGuardNode);
    }
    _touchGuard = TouchListener::create();
    _touchGuard->setSwallowTouches(true);
    // A declined touch is not swallowed, so it reaches the popup the mask waits for.
    _touchGuard->onTouchBegan = [this](Touch*, Event*) { return !isWaiting(); };
    _touchGuard->onTouchEnded = [this](Touch*, Event*) { onTap(); };
    // Touches already under way are cancelled before the guard joins, so a press begun earlier
    // does not complete behind it.
    dispatcher->cancelTouches();
    dispatcher->add(_touchGuard, _touchGuardNode);
}

void TutorialMask::addExcludedGuardNode(SceneNode* node) {
    if (!ASSERTED(node)) return;
    // One node is remembered at a time. A former one has to be lowered by
    // removeExcludedGuardNode() first, as letOnly() does through letNothing().
    _excludedGuardNode = node;
    lift(node, Z_EXCLUDED);
}

void TutorialMask::removeExcludedGuardNode() {
    if (_excludedGuardNode) NodeUtil::setGlobalZOrderRecursion(0, _excludedGuardNode);
    _excludedGuardNode = nullptr;
}

void TutorialMask::makeExclusiveTouchGuard(SceneNode* node) {
    removeExclusiveTouchGuard();
    if (!ASSERTED(node)) return;
    SceneNode* const guard = SceneNode::create();
    guard->setGlobalZOrder(Z_GUARD);
    _exclusiveGuardNode->addChild(guard);
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    // The box is taken now, in world coordinates, and does not follow the node later. Touches
    // inside it pass this guard, and those outside are swallowed without advancing the text.
    listener->onTouchBegan = [this, free = node->worldBox()](Touch* touch, Event*) {
        return !free.contains(touch->location()) && !isWaiting();
    };
    Engine::getInstance()->dispatcher()->add(listener, guard);
}

void TutorialMask::removeExclusiveTouchGuard() { _exclusiveGuardNode->removeAllChildren(); }

// --- What points.

void TutorialMask::showArrow(const Vec2& position, DirectionArrowType direction, const std::string& caption) {
    hideArrow();
    _arrow = BuilderNode::createFromFile("ccbi/parts/common/PartsTutorialArrow.ccbi");
    if (!ASSERTED(_arrow)) return;
    _arrow->setLabelText("_text", caption);
    // The caption's background is optional in the layout and hidden when there is no caption.
    if (SceneNode* const ground = _arrow->getVariable("textbg")) ground->setVisible(!caption.empty());
    _arrow->runAnimation(direction == UP ? "up" : "down");
    lift(_arrow, Z_POINTER);
    addChild(_arrow);
    // Follows addChild(), as a world position can be converted only with the parent known.
    _arrow->setWorldPosition(position);
}

void TutorialMask::hideArrow() {
    if (_arrow) _arrow->removeFromParent();
    _arrow = nullptr;
}

void TutorialMask::showAlert(SceneNode* node, const Vec2& offset) {
    hideAlert();
    _alert = TutorialAlert::create();
    if (!ASSERTED(_alert)) return;
    // The alert follows the node by itself from here on, unlike the arrow, which stays where it
    // was put.
    _alert->attachTo(node, offset);
    lift(_alert, Z_POINTER);
    addChild(_alert);
}

void TutorialMask::hideAlert() {
    if (_alert) _alert->removeFromParent();
    _alert = nullptr;
}

void TutorialMask::hide() {
    // Who waits for the box to go is still told.
    if (_textBox->isVisible()) hideTextBox(std::move(_onTextBoxHidden));
    // The arrow and alert are only made invisible and remain children; hideArrow() and hideAlert()
    // remove them.
    if (_arrow) _arrow->setVisible(false);
    if (_alert) _alert->setVisible(false);
}

}  // namespace talvek::parts
