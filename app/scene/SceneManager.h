#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/scene/BackKeyController.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"
#include "lib/Singleton.h"

namespace talvek {

class TransitionNode;

namespace scene {

// Every change of scene goes through here: scenes are named, fade into each other, remember where the player came from,
// and can lie on top of each other.
class Manager {
public:
    enum TransitionType {
        REPLACE,
        FADE_BLACK,
        SLOW_FADE_BLACK,
        FADE_WHITE,
        SLOW_FADE_WHITE,
        FADE_USUAL,
        CHANGE_TURN,
        SECTION_START,
        PRODUCE_INJURY,
        PRODUCE_PREPARATION
    };

    static Manager* getInstance();
    static void destroyInstance();

    // The argument is whatever the scene expects, or null. A name that nobody knows changes nothing.
    void changeScene(const std::string& name, RefCounted* argument = nullptr, int type = FADE_BLACK);
    // Told when the fade is over and touches are heard again.
    void changeScene(const std::string& name, std::function<void()> finished, RefCounted* argument);
    // On top of the running one, which stays as it is until `returnScene`. Refused while the running scene can't be left.
    void pushScene(const std::string& name, RefCounted* argument = nullptr);
    // To the scene below or, if there is none, to the one before; "Home" if there was none.
    void returnScene();
    // What belongs to the running scene isn't worth asking for any more: it is fading out.
    bool isLeaving() const { return _isLeaving; }
    // Forgets where the player came from.
    void clearHistory() { _history.clear(); }
    // If the running scene can't be left, it says why. The argument has no meaning.
    bool canTransition(bool);
    // The same for going away for good, as to the home. What lies on a scene that keeps the player keeps him, too.
    bool canLeave();

    // Pictures above and below the game on screens taller than it.
    void applyBelt() { _hasBelt = true; }
    bool hasBelt() const { return _hasBelt; }
    // Null without belts.
    SceneNode* createBelt() const;

    // Back key: the newest receiver is asked first. Until the tutorial is finished only forced ones are added.
    void addBackKeyHandler(BackKeyRecievable* receiver, bool forced);
    void popBackKeyHandler();
    void removeBackKeyHandler(BackKeyRecievable* receiver);
    void setBackKeyEnabled(bool enabled);

    // What the last scene had loaded and nobody needs now.
    static void purgeCachedData();

private:
    friend class Singleton<Manager>;
    Manager();
    // Null for an unknown name.
    Scene* createScene(const std::string& wanted, RefCounted* argument);
    void record(const std::string& name);
    void addTransition(TransitionNode* node);

    // Oldest first, each name once.
    std::deque<std::string> _history;
    int _pushDepth = 0;
    bool _isLeaving = false;
    std::function<void()> _finishedCallback;
    std::unique_ptr<BackKeyController> _backKeyController;
    bool _hasBelt = false;
};

}  // namespace scene

}  // namespace talvek
