/*
 * Links a node built from a layout to the code that drives it. `assignMember` and
 * `assignCustomProperty` store what the layout names, and the setters later look members up by
 * name and class. Named timelines start in `play`, which notes the name in `_currentAnimation`.
 * Their end comes back through `AnimationDelegate` to `completedAnimationSequenceNamed`, which
 * clears that name and starts the next reserved timeline, unless a callback or the automatic
 * removal takes precedence.
 */
#include "lib/cc/BuilderNode.h"

#include <cstdarg>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/layout/LayoutReader.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/Korean.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek {

namespace {

constexpr auto TAP_SOUND_NODE = "key_se";
// The custom property with the layout's own path.
constexpr auto FILE_PROPERTY = "@file";

// That of the layout around it, for a node that has been read with another one.
std::string fileOf(const SceneNode* node) {
    // Starts at the node itself and climbs, so the nearest layout with a recorded path wins.
    for (; node; node = node->getParent()) {
        const auto* const layout = dynamic_cast<const BuilderNode*>(node);
        if (layout && !layout->getCustomProperty(FILE_PROPERTY).isNull()) return layout->getCustomProperty(FILE_PROPERTY).asString();
    }
    return "the layout";
}

}  // namespace

// Stands between node and manager, which would otherwise hold each other.
class BuilderNode::AnimationDelegate : public Ref, public TimelineDelegate {
public:
    explicit AnimationDelegate(BuilderNode* owner) : _owner(owner) {}
    void forget() { _owner = nullptr; }
    void completedAnimationSequenceNamed(const std::string& name) override {
        // A report that arrives after `forget` is dropped, as the owner is a plain pointer that
        // doesn't keep the node alive.
        if (_owner) _owner->completedAnimationSequenceNamed(name);
    }

private:
    BuilderNode* _owner;
};

void reportMissingMember(const BuilderNode* layout, const char* name) {
    assertFailed(format("%s has no fitting member \"%s\"", fileOf(layout).c_str(), name).c_str(), __FILE__, __LINE__);
}

std::string BuilderNode::s_soundEffectPath;

BuilderNode::BuilderNode() : _animationDelegate(RefPtr<AnimationDelegate>::adopt(new AnimationDelegate(this))) {}

BuilderNode::~BuilderNode() {
    // The delegate is counted and may outlive this node, so its pointer back is cleared first.
    // Then the manager, which may also be held elsewhere, loses its delegate.
    _animationDelegate->forget();
    setAnimationManager(nullptr);
}

BuilderNode* BuilderNode::createFromFile(const char* path) {
    auto* const node = dynamic_cast<BuilderNode*>(LayoutReader::readFile(path));
    if (node)
        node->_customProperties[FILE_PROPERTY] = path;
    else
        CrashlyticsUtil::log(format("[createFromFile] [%s] is not BuilderNode", path).c_str());
    return node;
}

BuilderNode* BuilderNode::createFromData(std::shared_ptr<ByteBuffer> data, const char* path) {
    auto* const node = dynamic_cast<BuilderNode*>(LayoutReader::readBytes(std::move(data), path));
    if (node) node->_customProperties[FILE_PROPERTY] = path;
    return node;
}

SceneNode* BuilderNode::getVariable(const char* name) const {
    const auto found = _members.find(name);
    return found != _members.end() ? found->second.get() : nullptr;
}

void BuilderNode::setLabelText(const char* member, const std::string& text) {
    if (auto* const label = getVariableAs<Label*>(member))
        label->setString(text);
    else
        reportMissingMember(this, member);
}

// A plain C string selects this overload even without further arguments, so a percent sign in it
// is read as part of a pattern. Pass a `std::string` for text that must appear as it is.
void BuilderNode::setLabelText(const char* member, const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    setLabelText(member, sentenceList(pattern, arguments));
    va_end(arguments);
}

void BuilderNode::setSpriteTexture(const char* member, const std::string& file) {
    if (auto* const sprite = getVariableAs<Sprite*>(member))
        sprite->setTexture(file);
    else
        reportMissingMember(this, member);
}

void BuilderNode::setSpriteTexture(const char* member, const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    setSpriteTexture(member, formatList(pattern, arguments));
    va_end(arguments);
}

void BuilderNode::setHandler(const char* member, std::function<void()> handler) {
    auto* const control = getVariableAs<Control*>(member);
    if (!control) return reportMissingMember(this, member);
    // One listener serves all the controls of this node; before the first handler there is none,
    // and `resetHandlers` has nothing to do.
    if (!_handlers) _handlers = RefPtr<ControlEventListener>::adopt(new ControlEventListener);
    _handlers->set(control, whileAlive(this, [handler = std::move(handler)](Control*, Control::EventType) { call(handler); }));
    // `resetHandlers` leaves controls deaf.
    control->resume();
}

void BuilderNode::resetHandlers() {
    if (_handlers) _handlers->removeAll();
}

void BuilderNode::runAnimation(const char* name, float tween) {
    if (ASSERTED(name)) play(name, tween);
}

void BuilderNode::play(const std::string& name, float tween) {
    // Noted before the run, because a timeline that ended within that call would clear the name.
    // Set afterwards, the name would stay behind and reserved timelines would wait for an end that
    // has already been reported.
    _currentAnimation = name;
    if (ASSERTED(_animationManager)) _animationManager->run(name, tween);
}

// With A playing, reserving B and C queues both: A's end starts B, and B's end starts C. With no
// name noted as playing, the timeline starts at once.
void BuilderNode::reserveAnimation(const char* name) {
    if (_currentAnimation.empty())
        runAnimation(name);
    else
        _reservedAnimations.emplace_back(name);
}

std::string BuilderNode::getLastPlayAnimationName() const {
    return _currentAnimation.empty() ? _lastAnimation : _currentAnimation;
}

void BuilderNode::completedAnimationSequenceNamed(const std::string& name) {
    // The callback or `removeFromParent` may release the last other reference, and members are
    // still used after them.
    const RefPtr<BuilderNode> self(this);
    if (_animationCompletedCallback) {
        call(_animationCompletedCallback, name);
        _currentAnimation.clear();
        if (_autoRelease) removeFromParent();
        return;
    }
    if (_autoRelease) {
        removeFromParent();
        return;
    }
    _lastAnimation = name;
    _currentAnimation.clear();
    if (_reservedAnimations.empty()) return;
    // Moved into a local string first, since `pop_front` destroys the queue's element and `play`
    // takes its name by reference.
    const std::string next = std::move(_reservedAnimations.front());
    _reservedAnimations.pop_front();
    play(next, 0);
}

void BuilderNode::setAnimationManager(TimelineManager* manager) {
    // The old manager may live on elsewhere; it must no longer report ends to this node.
    if (_animationManager) _animationManager->setDelegate(nullptr);
    _animationManager = manager;
    if (manager) manager->setDelegate(_animationDelegate.get());
}

void BuilderNode::setSePlayable(const std::string& se) {
    ASSERTED(!s_soundEffectPath.empty());
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    SceneNode* holder = getChildByName(TAP_SOUND_NODE);
    if (holder) {
        // The listener hangs on a child of its own, so a second call can clear the old sound
        // without touching listeners registered for this node itself.
        dispatcher->removeAll(holder);
    } else {
        holder = SceneNode::create();
        holder->setName(TAP_SOUND_NODE);
        addChild(holder);
    }
    TouchListener* const listener = TouchListener::create();
    // A tap counts only if it both begins and ends inside the node's box.
    listener->onTouchBegan = [this](Touch* touch, Event*) { return worldBox().contains(touch->location()); };
    listener->onTouchEnded = [this, se](Touch* touch, Event*) {
        // The usual sound is looked up at the tap, so a later change of `s_soundEffectPath` takes
        // effect here, while a given `se` is fixed. If both are empty, nothing plays.
        const std::string& sound = se.empty() ? s_soundEffectPath : se;
        if (!sound.empty() && worldBox().contains(touch->location())) Audio::getInstance()->playSE(sound);
    };
    dispatcher->add(listener, holder);
}

bool BuilderNode::assignMember(SceneNode* target, const std::string& name, SceneNode* node) {
    // Members meant for another target are refused, so that `_members` holds just those assigned
    // to this node. A repeated name replaces the earlier node.
    if (target != this) return false;
    _members[name] = node;
    return true;
}

bool BuilderNode::assignCustomProperty(SceneNode*, const std::string& name, const VariantValue& value) {
    _customProperties.emplace(name, value);
    return true;
}

std::function<void(SceneNode*)> BuilderNode::resolveCall(SceneNode* target, const std::string&) {
    if (target != this) return nullptr;
    // The callback is read when the timeline calls it, so it can be set after the layout was
    // loaded. The name is ignored: all calls resolved here reach the same callback.
    return [this](SceneNode* sender) { call(_callFuncCallback, sender); };
}

void BuilderNode::onEnter() {
    SceneNode::onEnter();
    // Autoplay is only for a node without actions, so that entering the scene doesn't disturb
    // those it has. An id of -1 stands for no autoplay.
    if (!_animationManager || actionCount() > 0) return;
    const int id = _animationManager->autoPlayId();
    if (id != -1) _animationManager->run(id);
}

}  // namespace talvek
