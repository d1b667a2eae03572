/*
 * Keeps the listeners for touches, keys and named events and calls them in order. Touch listeners
 * of a node live in the node itself, and their order is read from the scene at each new touch; the
 * others stand in lists here. Callbacks may add, remove or cancel anything, so deliveries walk
 * over snapshots and check each listener just before its call. A touch runs through begin, move
 * and finish, and after begin only those who claimed it hear of it.
 */
#include "engine/event/EventDispatcher.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Seconds between two taps of one row, and how far apart they may lie.
constexpr double LONGEST_TAP_PAUSE = 0.5;
constexpr float TAP_SPREAD = 40;

template <class T>
void takeOut(SharedList<T>& list, const Listener* listener) {
    const auto& now = list.now();
    const auto found = std::find(now.begin(), now.end(), listener);
    if (found == now.end()) return;
    // The place is kept as an index, which fits whichever vector change() hands back.
    const size_t index = found - now.begin();
    auto& items = list.change();
    items.erase(items.begin() + index);
}

template <class T, class IsGone>
void sweep(SharedList<T>& list, IsGone isGone) {
    // What leaves dies with the snapshot, after the change.
    const auto before = list.snapshot();
    auto& items = list.change();
    items.erase(std::remove_if(items.begin(), items.end(), isGone), items.end());
}

// So that a list whose event never comes does not grow for ever.
template <class T, class IsGone>
void sweepWhenFull(SharedList<T>& list, IsGone isGone) {
    // Full means that the next listener would make the vector grow. The dead are looked for only
    // then, not at each addition.
    if (list.now().size() == list.now().capacity()) sweep(list, isGone);
}

}  // namespace

// --- Who listens.

bool EventDispatcher::isGone(const Listener* listener) { return listener->_hasNode && !listener->_node; }

void EventDispatcher::add(Listener* listener, SceneNode* node) {
    if (!node) {
        logLine("Listener not added: it has no node");
        return;
    }
    insert(listener, node, 0);
}

void EventDispatcher::add(Listener* listener, int priority) { insert(listener, nullptr, priority); }

void EventDispatcher::insert(Listener* listener, SceneNode* node, int priority) {
    if (!listener || !listener->checkAvailable()) return;
    // The list may hold the last reference, and remove would end the listener in the middle of
    // being added again.
    const RefPtr<Listener> held(listener);
    remove(listener);
    // Numbers count up from 1 with each addition, and 0 means not added. isThere compares them to
    // tell who came during a delivery.
    listener->_addedAt = ++_added;
    listener->_priority = priority;
    // Remembers that there was a node: once it has died, the empty pointer alone would look like a
    // listener that never had one.
    listener->_hasNode = node != nullptr;
    listener->_node = node;

    const auto isBefore = [](int value, const Listener* other) { return value < other->_priority; };
    if (auto* touches = dynamic_cast<TouchListener*>(listener)) {
        if (node) {
            node->_touchListeners.emplace_back(touches);
            return;
        }
        // upper_bound puts equal priorities behind each other in the order they were added.
        // touchListeners relies on this sorting.
        auto& items = _fixedTouchListeners.change();
        items.emplace(std::upper_bound(items.begin(), items.end(), priority, isBefore), touches);
    } else if (auto* keys = dynamic_cast<KeyListener*>(listener)) {
        sweepWhenFull(_keyListeners, isGone);
        _keyListeners.change().emplace_back(keys);
    } else if (auto* custom = dynamic_cast<CustomListener*>(listener)) {
        auto& list = _customListeners[custom->_name];
        sweepWhenFull(list, isGone);
        auto& items = list.change();
        // Only negative priorities are sorted, ahead of all others; the rest keep the order of
        // addition. To -2, 0, 5 a new -1 goes second and a new 3 goes last.
        const auto firstOther = std::find_if(items.begin(), items.end(), [](const Listener* l) { return l->_priority >= 0; });
        items.emplace(priority < 0 ? std::upper_bound(items.begin(), firstOther, priority, isBefore) : items.end(), custom);
    }
}

void EventDispatcher::remove(Listener* listener) {
    if (!listener || !listener->_addedAt) return;
    const RefPtr<Listener> held(listener);
    // Cleared first: a delivery that still has the listener in its snapshot skips it from now on.
    listener->_addedAt = 0;
    if (dynamic_cast<TouchListener*>(listener)) {
        takeOut(_fixedTouchListeners, listener);
        if (!listener->_node) return;
        auto& ofNode = listener->_node->_touchListeners;
        ofNode.erase(std::remove(ofNode.begin(), ofNode.end(), listener), ofNode.end());
    } else if (dynamic_cast<KeyListener*>(listener)) {
        takeOut(_keyListeners, listener);
    } else if (auto* custom = dynamic_cast<CustomListener*>(listener)) {
        takeOut(_customListeners[custom->_name], listener);
    }
}

void EventDispatcher::removeAll(SceneNode* node) {
    if (!node) return;
    // A copy, since remove erases from the node's own vector. Listeners of child nodes are not
    // touched.
    const auto ofNode = node->_touchListeners;
    for (const auto& listener : ofNode) remove(listener);
    for (const auto& listener : _keyListeners.snapshot())
        if (listener->_node == node) remove(listener);
    // Collected first, because remove changes the lists that are being walked here.
    std::vector<RefPtr<Listener>> custom;
    for (const auto& [name, listeners] : _customListeners)
        for (const auto& listener : listeners.now())
            if (listener->_node == node) custom.emplace_back(listener);
    for (const auto& listener : custom) remove(listener);
}

void EventDispatcher::removeAll(const std::string& name) {
    for (const auto& listener : _customListeners[name].snapshot()) remove(listener);
}

void EventDispatcher::removeAll(const std::string& name, SceneNode* node) {
    if (!node) return;
    for (const auto& listener : _customListeners[name].snapshot())
        if (listener->_node == node) remove(listener);
}

// With `added` taken at the start of a delivery, newcomers wait for the next one: if it starts at
// 7, a listener that a callback adds gets 8 and is passed over.
bool EventDispatcher::isThere(const Listener& listener, unsigned added) {
    return listener._addedAt && listener._addedAt <= added && !isGone(&listener);
}

// Call it only for listeners that are not gone: the node is used without a check.
bool EventDispatcher::isAwake(const Listener& listener) {
    return listener._enabled && (!listener._hasNode || listener._node->isActive());
}

// --- Named events.

void EventDispatcher::dispatch(const std::string& name, void* data) {
    Event event{name, data};
    dispatch(event);
}

void EventDispatcher::dispatch(Event& event) {
    if (_enabled) deliver(event);
}

// Gets through even while the dispatcher is switched off.
void EventDispatcher::dispatchAlways(const std::string& name, void* data) {
    Event event{name, data};
    deliver(event);
}

void EventDispatcher::deliver(Event& event) {
    const auto found = _customListeners.find(event.name);
    if (found == _customListeners.end()) return;
    const unsigned added = _added;
    auto& listeners = found->second;
    for (const auto& listener : listeners.snapshot()) {
        // An inactive node still hears named events; only the listener's own switch counts, unlike
        // with keys and touches.
        if (!isThere(*listener, added) || !listener->_enabled) continue;
        // Held, so that the node outlives a callback that removes it.
        const RefPtr<SceneNode> node(listener->_node);
        event.node = node;
        call(listener->_function, &event);
    }
    event.node = nullptr;
    // Swept after the round, and only if a node has died.
    if (std::any_of(listeners.now().begin(), listeners.now().end(), isGone)) sweep(listeners, isGone);
}

// --- Keys.

void EventDispatcher::key(int code, bool pressed) {
    if (!isOpen()) return;
    const unsigned added = _added;
    for (const auto& listener : _keyListeners.snapshot()) {
        if (!isThere(*listener, added) || !isAwake(*listener)) continue;
        const RefPtr<SceneNode> node(listener->_node);
        Event event{"", nullptr, node};
        call(pressed ? listener->onPressed : listener->onReleased, code, &event);
    }
    if (std::any_of(_keyListeners.now().begin(), _keyListeners.now().end(), isGone)) sweep(_keyListeners, isGone);
}

// --- Touches.

void EventDispatcher::hold(SceneNode* node) {
    // The holder shuts out keys and touches for as long as it is on stage. There is nothing to
    // undo: a node that died is dropped by isOpen.
    if (node && std::find(_holders.begin(), _holders.end(), node) == _holders.end()) _holders.emplace_back(node);
}

bool EventDispatcher::isOpen() {
    // Dead holders must go first, as the check behind it asks every node.
    _holders.erase(std::remove(_holders.begin(), _holders.end(), nullptr), _holders.end());
    return _enabled && std::none_of(_holders.begin(), _holders.end(), [](const auto& node) { return node->isOnStage(); });
}

void EventDispatcher::cancelTouches() {
    // One that is being lifted has no claimants any more: they all hear the same end.
    const auto touches = _touches;
    for (const auto& touch : touches) finish(touch, true);
}

std::vector<Touch*> EventDispatcher::touches() const {
    std::vector<Touch*> result;
    for (const auto& touch : _touches)
        if (!touch->_swallowed) result.push_back(touch);
    return result;
}

// The start of the latest row of taps, or now if none is going on. Taps at 10.0, 10.3 and 10.6 on
// one spot give 10.0 when asked at 10.8, but 11.2 when asked at 11.2.
double EventDispatcher::tappingSince() const {
    const double now = Engine::getInstance()->seconds();
    const bool hasRested = _tapRows.empty() || now - _tapRows.back().last > LONGEST_TAP_PAUSE;
    return hasRested ? now : _tapRows.back().since;
}

// Called when a finger comes down and when it leaves, so a press held for longer than the pause
// ends its row.
void EventDispatcher::noteTap(const Vec2& point) {
    const double now = Engine::getInstance()->seconds();
    const auto isOver = [now](const TapRow& row) { return now - row.last > LONGEST_TAP_PAUSE; };
    _tapRows.erase(std::remove_if(_tapRows.begin(), _tapRows.end(), isOver), _tapRows.end());
    const auto isNear = [&](const TapRow& row) { return row.point.distance(point) < TAP_SPREAD; };
    auto row = std::find_if(_tapRows.begin(), _tapRows.end(), isNear);
    if (row == _tapRows.end()) row = _tapRows.insert(row, {point, now, now});
    // The row follows the finger: the next tap is measured from this point, not from the first
    // one.
    row->point = point;
    row->last = now;
    // Moves the row to the back, where tappingSince expects the latest.
    std::rotate(row, row + 1, _tapRows.end());
}

void EventDispatcher::touch(TouchPhase phase, int finger, const Vec2& point) {
    // Noted before anything is dropped, so taps count while input is shut, too.
    if (phase != TouchPhase::Moved) noteTap(point);
    const auto found = std::find_if(_touches.begin(), _touches.end(), [finger](const auto& t) { return t->id() == finger; });
    // Holds the touch while finish takes it out of the list.
    const RefPtr<Touch> known = found == _touches.end() ? nullptr : found->get();
    if (phase == TouchPhase::Began) {
        // A finger has one touch at a time. If its end never came, the old claimants hear a cancel
        // before the new touch begins.
        if (known) finish(known, true);
        if (isOpen()) begin(RefPtr<Touch>::adopt(new Touch(finger, point)));
        return;
    }
    // No touch is known for a finger that came down while input was shut; its moves and its end
    // are ignored.
    if (!known) return;
    // What is dropped leaves the touch where it was, so that a drag catches up afterwards.
    if (phase == TouchPhase::Moved && !isOpen()) return;
    known->_previous = std::exchange(known->_location, point);
    if (phase == TouchPhase::Moved)
        move(known);
    else
        finish(known, phase == TouchPhase::Cancelled);
}

// Gathers in drawing order: children below 0, the node itself, then the other children. It needs
// children sorted by local z; with -1, 0 and 2 the node comes second.
void EventDispatcher::collect(const SceneNode& node, std::vector<RefPtr<TouchListener>>& found) {
    const auto& children = node._children.now();
    size_t next = 0;
    for (; next < children.size() && children[next]->_localZ < 0; ++next) collect(*children[next], found);
    found.insert(found.end(), node._touchListeners.begin(), node._touchListeners.end());
    for (; next < children.size(); ++next) collect(*children[next], found);
}

// The order in which a touch is offered: negative priorities, the notification node's tree, the
// running scene, and then priorities from 0 up. Each tree goes from front to back.
std::vector<RefPtr<TouchListener>> EventDispatcher::touchListeners() const {
    const auto isEarly = [](const auto& listener) { return listener->_priority < 0; };
    const auto& fixed = _fixedTouchListeners.now();
    const auto firstLate = std::partition_point(fixed.begin(), fixed.end(), isEarly);

    std::vector<RefPtr<TouchListener>> result(fixed.begin(), firstLate);
    for (const SceneNode* root :
         {Engine::getInstance()->notificationNode(), static_cast<SceneNode*>(Engine::getInstance()->runningScene())}) {
        if (!root) continue;
        std::vector<RefPtr<TouchListener>> tree;
        collect(*root, tree);
        // Stable, so that nodes with the same global z keep their drawing order.
        std::stable_sort(tree.begin(), tree.end(),
                         [](const auto& a, const auto& b) { return a->_node->getGlobalZOrder() < b->_node->getGlobalZOrder(); });
        // What is drawn last lies on top.
        result.insert(result.end(), tree.rbegin(), tree.rend());
    }
    result.insert(result.end(), firstLate, fixed.end());
    return result;
}

std::vector<RefPtr<TouchListener>> EventDispatcher::awakeTouchListeners() {
    if (!isOpen()) return {};
    auto listeners = touchListeners();
    const auto isAsleep = [](const auto& listener) { return !isAwake(*listener); };
    listeners.erase(std::remove_if(listeners.begin(), listeners.end(), isAsleep), listeners.end());
    return listeners;
}

// Frontmost first. A node with two listeners appears twice, and listeners without a node are left
// out.
std::vector<SceneNode*> EventDispatcher::listeningNodes() {
    std::vector<SceneNode*> nodes;
    for (const auto& listener : awakeTouchListeners())
        if (listener->_node) nodes.push_back(listener->_node);
    return nodes;
}

SceneNode* EventDispatcher::nodeOf(const Listener& listener) { return listener._node; }

// Asks by really calling onTouchBegan with a trial touch that is not in the list. A claim is
// cancelled at once, so the listener ends up as after a short, cancelled touch.
bool EventDispatcher::wouldClaim(const TouchListener& listener, const Vec2& point) {
    constexpr int NO_FINGER = -1;
    const auto touch = RefPtr<Touch>::adopt(new Touch(NO_FINGER, point));
    Event event{"", nullptr, listener._node};
    if (!call(listener.onTouchBegan, touch, &event)) return false;
    call(listener.onTouchCancelled, touch, &event);
    return true;
}

std::vector<SceneNode*> EventDispatcher::claimantsOf(int finger) const {
    std::vector<SceneNode*> nodes;
    for (const auto& touch : _touches)
        for (const auto& listener : touch->_claimants)
            if (touch->id() == finger && listener && listener->_node) nodes.push_back(listener->_node);
    return nodes;
}

void EventDispatcher::begin(Touch* touch) {
    // Listed before anyone is asked, so that a callback can cancel this touch as well.
    _touches.emplace_back(touch);
    const unsigned added = _added;
    for (const auto& listener : touchListeners()) {
        if (!isThere(*listener, added) || !isAwake(*listener)) continue;
        const RefPtr<SceneNode> node(listener->_node);
        Event event{"", nullptr, node};
        const bool isClaimed = call(listener->onTouchBegan, touch, &event);
        if (isClaimed) touch->_claimants.emplace_back(listener);
        const bool isCancelled = std::find(_touches.begin(), _touches.end(), touch) == _touches.end();
        // A callback cancelled the touch while it was being offered. A claim made in that very
        // call came too late for that cancel, so finish runs once more to tell it.
        if (isCancelled) return finish(touch, true);
        // A claim alone does not stop the round: listeners behind it are asked until one both
        // claims and swallows.
        if (!isClaimed || !listener->isSwallowTouches()) continue;
        touch->_swallowed = true;
        return;
    }
}

void EventDispatcher::move(Touch* touch) {
    // Counted by index because a callback may end the touch. finish then leaves the claimants
    // empty, and the loop stops.
    for (size_t i = 0; i < touch->_claimants.size(); ++i) {
        const RefPtr<TouchListener> listener(touch->_claimants[i]);
        // A sleeping claimant misses this move but keeps its claim. With the present number, one
        // that was removed and added again still counts.
        if (!listener || !isThere(*listener, _added) || !isAwake(*listener)) continue;
        const RefPtr<SceneNode> node(listener->_node);
        Event event{"", nullptr, node};
        call(listener->onTouchMoved, touch, &event);
    }
}

void EventDispatcher::finish(Touch* touch, bool cancelled) {
    // Asked once: what the first claimant switches off, the others still hear.
    cancelled |= !isOpen();
    // Taken out before the first call: if a callback ends the same touch again, no claimant is
    // left to hear a second end.
    for (const auto& claimant : std::exchange(touch->_claimants, {})) {
        const RefPtr<TouchListener> listener(claimant);
        if (!listener || !isThere(*listener, _added)) continue;
        const RefPtr<SceneNode> node(listener->_node);
        Event event{"", nullptr, node};
        // Whoever sleeps through the end must let go all the same.
        call(cancelled || !isAwake(*listener) ? listener->onTouchCancelled : listener->onTouchEnded, touch, &event);
    }
    // Finds nothing if a nested call has already removed the touch, which does no harm.
    _touches.erase(std::remove(_touches.begin(), _touches.end(), touch), _touches.end());
}

}  // namespace engine
