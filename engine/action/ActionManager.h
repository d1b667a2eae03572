#pragma once

#include <memory>
#include <vector>

#include "engine/action/Action.h"

namespace engine {

// Steps the actions of nodes, in the order of their start. Actions of nodes that are not active wait. Nodes are held
// weakly. Reached through the node: `runAction`, `stopActions` and their like.
class ActionManager : public RefCounted {
public:
    ActionManager();
    ~ActionManager() override;

    // Starts the action at once, also off stage; only its steps wait.
    void add(Action* action, SceneNode* target);
    // Stopping leaves all values as they are and calls nothing of the game's.
    void removeAll(SceneNode* target);
    void remove(Action* action);
    void remove(int tag, SceneNode* target);
    Action* get(int tag, const SceneNode* target) const;
    size_t count(const SceneNode* target) const;

    // One pass.
    void update(float seconds);

private:
    friend class SceneNode;
    struct Entry;
    void moveEntries(SceneNode* target, ActionManager* to);

    std::vector<std::shared_ptr<Entry>> _entries;
    bool _inPass = false;
};

}  // namespace engine
