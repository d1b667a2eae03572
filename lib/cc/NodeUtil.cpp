#include "lib/cc/NodeUtil.h"

#include "engine/action/ActionManager.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "lib/cc/BuilderNode.h"

namespace talvek {

namespace {

constexpr float DISPATCHER_CHECK_INTERVAL = 1;

Size scaledSize(const SceneNode* node) {
    const Size& size = node->getContentSize();
    return {size.width * node->getScaleX(), size.height * node->getScaleY()};
}

// From the lower left corner of the scaled node to its position.
Vec2 anchorOffset(const SceneNode* node) {
    if (node->isAnchorIgnored()) return {};
    const Size size = scaledSize(node);
    return {node->getAnchor().x * size.width, node->getAnchor().y * size.height};
}

template <class Function>
void forSubtree(SceneNode* node, const Function& function) {
    function(node);
    for (SceneNode* child : node->getChildren()) forSubtree(child, function);
}

SceneNode* createLayer(const std::vector<SceneNode*>& nodes, const Size& size) {
    SceneNode* const layer = SceneNode::create();
    layer->setContentSize(size);
    for (SceneNode* node : nodes) layer->addChild(node);
    return layer;
}

}  // namespace

Size NodeUtil::alignNodesHorizontal(const std::vector<SceneNode*>& nodes, float height, float spacing,
                                    AlignmentVertical alignment) {
    float x = 0;
    for (SceneNode* node : nodes) {
        if (node != nodes.front()) x += spacing;
        const Size size = scaledSize(node);
        const float room = height - size.height;
        const float bottom = alignment == ALIGN_TOP ? room : alignment == ALIGN_MIDDLE ? room / 2 : 0;
        node->setPosition(Vec2(x, bottom) + anchorOffset(node));
        x += size.width;
    }
    return {x, height};
}

SceneNode* NodeUtil::createHorizontalLayer(const std::vector<SceneNode*>& nodes, float height, float spacing,
                                           AlignmentVertical alignment) {
    return createLayer(nodes, alignNodesHorizontal(nodes, height, spacing, alignment));
}

SceneNode* NodeUtil::createVerticalLayer(const std::vector<SceneNode*>& nodes, float width, float spacing,
                                         AlignmentHorizontal alignment) {
    const float line = alignment == ALIGN_LEFT ? 0 : alignment == ALIGN_CENTER ? width / 2 : width;
    float y = 0;
    for (SceneNode* node : nodes) {
        if (node != nodes.front()) y += spacing;
        const Size size = scaledSize(node);
        const float left = alignment == ALIGN_LEFT ? 0 : line - size.width / 2;
        node->setPosition(Vec2(left, y) + anchorOffset(node));
        y += size.height;
    }
    return createLayer(nodes, {width, y});
}

Size NodeUtil::culculateVerticalLayerSize(const SceneNode* node, unsigned count, float width, float spacing) {
    return {width, float(count) * (spacing + scaledSize(node).height) - spacing};
}

SceneNode* NodeUtil::createTouchGuard(SceneNode* parent) {
    if (!parent) parent = Engine::getInstance()->runningScene();
    SceneNode* const guard = SceneNode::create();
    guard->setContentSize(parent->getContentSize());
    parent->addChild(guard);

    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    listener->onTouchBegan = [](Touch*, Event*) { return true; };
    Engine::getInstance()->dispatcher()->cancelTouches();
    Engine::getInstance()->dispatcher()->add(listener, guard);
    return guard;
}

void NodeUtil::setGlobalZOrderRecursion(float z, SceneNode* node) {
    forSubtree(node, [z](SceneNode* each) { each->setGlobalZOrder(z); });
}

void NodeUtil::setCascadeOpacityEnabledRecursion(bool enabled, SceneNode* node) {
    forSubtree(node, [enabled](SceneNode* each) { each->setCascadeOpacity(enabled); });
}

void NodeUtil::setCascadeColorEnabledRecursive(SceneNode* node, bool enabled) {
    forSubtree(node, [enabled](SceneNode* each) { each->setCascadeColor(enabled); });
}

void NodeUtil::setSchedulerRecursive(SceneNode* node, Scheduler* scheduler, ActionManager* actions) {
    forSubtree(node, [&](SceneNode* each) {
        each->setScheduler(scheduler);
        each->setActionManager(actions);
    });
}

bool NodeUtil::hasVisibleParents(const SceneNode* node) {
    const SceneNode* const parent = node->getParent();
    return !parent || parent->isShown();
}

void NodeUtil::setIndependentScheduler(SceneNode* node) {
    const auto scheduler = RefPtr<Scheduler>::adopt(new Scheduler);
    const auto actions = RefPtr<ActionManager>::adopt(new ActionManager);
    scheduler->startUpdate(actions.get());
    node->setScheduler(scheduler);
    node->setActionManager(actions);
}

SceneNode* NodeUtil::createResourceNode(const std::string& name) {
    if (name.empty()) return nullptr;
    if (name.find(".ccbi") != std::string::npos) return BuilderNode::createFromFile(name.c_str());
    return Sprite::create(name);
}

void NodeUtil::dispatchEvent(SceneNode* target, std::shared_ptr<Event> event, const std::string& key) {
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    if (dispatcher->isEnabled()) return dispatcher->dispatch(*event);

    Scheduler* const scheduler = Engine::getInstance()->scheduler();
    // Only a name: the event comes even if the node sleeps or is gone by then.
    void* const address = target;
    const auto dispatchWhenEnabled = [=](float) {
        if (!dispatcher->isEnabled()) return;
        scheduler->unschedule(address, key);
        dispatcher->dispatch(*event);
    };
    scheduler->schedule(dispatchWhenEnabled, address, key, DISPATCHER_CHECK_INTERVAL);
}

}  // namespace talvek
