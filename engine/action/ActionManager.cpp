/*
 * Keeps the running actions of nodes and steps them pass by pass. An entry joins the list in add,
 * is stepped in update while its node is active, and is over once end has taken its action or its
 * node is gone. Removals go through end, also in the middle of a pass.
 */
#include "engine/action/ActionManager.h"

#include "engine/base/Text.h"
#include "engine/scene/SceneNode.h"

namespace engine {

struct ActionManager::Entry {
    const void* target;
    WeakPtr<SceneNode> node;
    // Null once the action has ended.
    RefPtr<Action> action;

    bool isOver() const { return !action || !node; }
};

ActionManager::ActionManager() = default;
ActionManager::~ActionManager() = default;

void ActionManager::add(Action* action, SceneNode* target) {
    if (!action || !target || action->getTarget()) {
        logLine("Action not run: %s", !action ? "it is null" : !target ? "it has no node" : "it runs already");
        return;
    }
    const RefPtr<Action> held(action);
    // The entry is listed before the start, so a lookup or removal made during the start already
    // finds it.
    _entries.add(std::make_shared<Entry>(Entry{target, target, action}));
    action->startWithTarget(target);
}

void ActionManager::end(Entry& entry) {
    // Emptying the entry before the stop means that a second end, even one from within stop, finds
    // nothing to stop again.
    const RefPtr<Action> action = std::move(entry.action);
    if (action) action->stop();
}

void ActionManager::removeAll(SceneNode* target) {
    for (const auto& entry : _entries.of(target)) end(*entry);
}

void ActionManager::remove(Action* action) {
    if (!action) return;
    for (const auto& entry : _entries.of(action->getTarget()))
        if (entry->action == action) end(*entry);
}

void ActionManager::remove(int tag, SceneNode* target) {
    // Untagged actions carry -1, so without this a removal by -1 would end them all.
    if (tag == -1) return;
    for (const auto& entry : _entries.of(target))
        if (entry->action && entry->action->getTag() == tag) end(*entry);
}

Action* ActionManager::get(int tag, const SceneNode* target) const {
    if (tag == -1) return nullptr;
    const Entry* entry = _entries.find(target, [tag](const Entry& e) { return e.action->getTag() == tag; });
    return entry ? entry->action.get() : nullptr;
}

size_t ActionManager::count(const SceneNode* target) const { return _entries.of(target).size(); }

void ActionManager::update(float seconds) {
    const RefPtr<ActionManager> self(this);
    _entries.pass([seconds](Entry& entry) {
        if (!entry.node->isActive()) return;
        const RefPtr<SceneNode> node(entry.node);
        // The step may remove this very action or its node; these references keep both alive until
        // it returns.
        const RefPtr<Action> action(entry.action);
        action->step(seconds);
        if (entry.action && action->isDone()) end(entry);
    });
}

void ActionManager::moveEntries(SceneNode* target, ActionManager* to) {
    _entries.move(target, to->_entries, [](const Entry&) { return true; });
}

}  // namespace engine
