#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/event/Listeners.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

// What screens often do with nodes: lay them out in rows and columns, set a whole subtree, shut out touches.
class NodeUtil {
public:
    enum AlignmentVertical { ALIGN_TOP, ALIGN_MIDDLE, ALIGN_BOTTOM };
    // The last one puts the nodes' middles on the right edge.
    enum AlignmentHorizontal { ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT_EDGE };

    // Places the nodes from left to right and gives the size of the row. Scaled nodes take their scaled size.
    static Size alignNodesHorizontal(const std::vector<SceneNode*>& nodes, float height, float spacing, AlignmentVertical);
    // A new node with the row in it.
    static SceneNode* createHorizontalLayer(const std::vector<SceneNode*>& nodes, float height, float spacing, AlignmentVertical);
    // A new node with a column in it, the first node lowest.
    static SceneNode* createVerticalLayer(const std::vector<SceneNode*>& nodes, float width, float spacing, AlignmentHorizontal);
    // The size of a column of so many such nodes.
    static Size culculateVerticalLayerSize(const SceneNode* node, unsigned count, float width, float spacing);

    // Nothing below the guard is touched until its owner removes it. Null stands for the running scene.
    static SceneNode* createTouchGuard(SceneNode* parent = nullptr);

    // For the node and everything in it.
    static void setGlobalZOrderRecursion(float z, SceneNode* node);
    static void setCascadeOpacityEnabledRecursion(bool enabled, SceneNode* node);
    static void setCascadeColorEnabledRecursive(SceneNode* node, bool enabled);
    static void setSchedulerRecursive(SceneNode* node, Scheduler* scheduler, ActionManager* actions);

    // The node's own visibility does not count.
    static bool hasVisibleParents(const SceneNode* node);
    // The node alone gets a clock of its own, which stands still unless its owner updates `node->getScheduler()`.
    static void setIndependentScheduler(SceneNode* node);
    // A layout or a sprite, as the file's name says; null for an empty name.
    static SceneNode* createResourceNode(const std::string& name);
    // At once or, while the event dispatcher is off, as soon as it is on again. Target and key name what waits: the
    // same again takes its place.
    static void dispatchEvent(SceneNode* target, std::shared_ptr<Event> event, const std::string& key);
};

}  // namespace talvek
