#pragma once

#include "engine/action/Action.h"
#include "engine/scene/PassList.h"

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
    static void end(Entry& entry);
    void moveEntries(SceneNode* target, ActionManager* to);

    PassList<Entry> _entries;
};

}  // namespace engine
