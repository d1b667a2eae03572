/*
 * Connects a layout node with its timeline manager. The manager reports a finished timeline to an
 * `Ear`, which passes the name on to `onTimelineEnded` as long as the node lives; calls inside
 * timelines reach `onTimelineCall` through `resolveCall`.
 */
#include "engine/layout/LayoutNode.h"

#include "engine/layout/TimelineDelegate.h"

namespace engine {
namespace {

// The manager retains its delegate, so this one only points back.
class Ear : public RefCounted, public TimelineDelegate {
public:
    explicit Ear(LayoutNode* node) : _node(node) {}
    void completedAnimationSequenceNamed(const std::string& name) override {
        if (_node) call(_node->onTimelineEnded, name);
    }

private:
    WeakPtr<LayoutNode> _node;
};

}  // namespace

LayoutNode::~LayoutNode() { setAnimationManager(nullptr); }

void LayoutNode::setAnimationManager(TimelineManager* timelines) {
    // The old manager may live on with other owners, so it must lose its delegate here.
    if (_timelines) _timelines->setDelegate(nullptr);
    _timelines = timelines;
    if (_timelines) _timelines->setDelegate(RefPtr<Ear>::adopt(new Ear(this)));
}

bool LayoutNode::assignMember(SceneNode* target, const std::string& name, SceneNode* node) {
    if (target != this) return false;
    _members[name] = node;
    return true;
}

bool LayoutNode::assignCustomProperty(SceneNode*, const std::string& name, const VariantValue& value) {
    // `emplace` keeps the first value if a name comes twice.
    _customProperties.emplace(name, value);
    return true;
}

std::function<void(SceneNode*)> LayoutNode::resolveCall(SceneNode*, const std::string& name) {
    // Holds a bare `this`, so the function must not be called after the node's end. The handler is
    // looked up at the call and may be set later.
    return [this, name](SceneNode*) { call(onTimelineCall, name); };
}

void LayoutNode::onEnter() {
    SceneNode::onEnter();
    // Running actions hold the automatic timeline back; a negative id means that there is none.
    if (_timelines && actionCount() == 0 && _timelines->autoPlayId() >= 0) _timelines->run(_timelines->autoPlayId());
}

}  // namespace engine
