#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/SharedList.h"

namespace engine {

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// Brings touches, keys and named events to their listeners. Touches go to fixed listeners below 0, the notification
// tree, the running scene, then fixed ones from 0; in a tree to what is drawn last first. There is no hit test, and
// hidden nodes are asked too. During a dispatch removed listeners are not called any more, added ones not yet.
class EventDispatcher {
public:
    // Tied to the node: dies with it, moves with it. Added again: moved.
    void add(Listener* listener, SceneNode* node);
    // Lives until removed.
    void add(Listener* listener, int priority = 0);
    void remove(Listener* listener);
    // The node's listeners of all kinds, not its children's.
    void removeAll(SceneNode* node);
    void removeAll(const std::string& name);
    void removeAll(const std::string& name, SceneNode* node);

    // Every listener has run when the call returns, also those of paused nodes and of nodes off stage.
    void dispatch(const std::string& name, void* data = nullptr);
    void dispatch(Event& event);
    // Passes the switch too: for events that come once while somebody waits for them.
    void dispatchAlways(const std::string& name, void* data = nullptr);

    // While off, touches, keys and named events are dropped for good. One plain flag, read once when an event arrives.
    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }
    // Drops touches and keys while this node is on stage, whatever the switch says.
    void hold(SceneNode* node);
    // Takes all fingers off the screen: whoever holds one is told a cancel, and hears no more of it. For what opens over them.
    void cancelTouches();

    // The fingers now down whose begin was delivered and not swallowed, with the one whose end is being told.
    std::vector<Touch*> touches() const;
    // Since when somebody has been tapping on the spot of the last touch, with less than half a second between two taps: he has
    // read nothing that opened meanwhile. The present time if he has rested.
    double tappingSince() const;

    // For the host and tests; places are design points.
    void touch(TouchPhase phase, int finger, const Vec2& point);
    void key(int code, bool pressed);
    // Who would be asked about a finger now, the topmost first; nobody while touches are dropped.
    std::vector<RefPtr<TouchListener>> awakeTouchListeners();
    // The nodes of these.
    std::vector<SceneNode*> listeningNodes();
    // Null if it was added without one.
    static SceneNode* nodeOf(const Listener& listener);
    // Asks this one alone, as if a finger came down there, and takes it away at once.
    static bool wouldClaim(const TouchListener& listener, const Vec2& point);
    // The nodes that have claimed this finger.
    std::vector<SceneNode*> claimantsOf(int finger) const;

private:
    void insert(Listener* listener, SceneNode* node, int priority);
    // Whether the node that it was tied to has died.
    static bool isGone(const Listener* listener);
    // Whether the listener was there when the event came, `added` telling the moment, and still is.
    static bool isThere(const Listener& listener, unsigned added);
    // Enabled, and its node is active.
    static bool isAwake(const Listener& listener);
    // In the order in which they are asked when a finger comes down.
    std::vector<RefPtr<TouchListener>> touchListeners() const;
    // In drawing order.
    static void collect(const SceneNode& node, std::vector<RefPtr<TouchListener>>& found);
    // Whether touches and keys pass.
    bool isOpen();
    void noteTap(const Vec2& point);
    void begin(Touch* touch);
    void move(Touch* touch);
    void finish(Touch* touch, bool cancelled);
    void deliver(Event& event);

    // One for each thumb that is tapping, the latest last.
    struct TapRow {
        Vec2 point;
        double since, last;
    };

    std::vector<RefPtr<Touch>> _touches;
    std::vector<TapRow> _tapRows;
    // By priority, then by order of adding.
    SharedList<TouchListener> _fixedTouchListeners;
    SharedList<KeyListener> _keyListeners;
    // Fixed priorities below 0 first, then by order of adding.
    std::unordered_map<std::string, SharedList<CustomListener>> _customListeners;
    std::vector<WeakPtr<SceneNode>> _holders;
    // Counts the listeners added so far.
    unsigned _added = 0;
    bool _enabled = true;
};

}  // namespace engine
