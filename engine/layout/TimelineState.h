#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/layout/LayoutPlan.h"
#include "engine/layout/TimelineManager.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// What a `TimelineManager` plays, and where it stands. The layout reader fills in the first half.
struct TimelineManager::State {
    // A track and its node.
    struct Target {
        int timeline;
        const TimelineTrack* track;
        // Null: the builder node itself, which is not to be kept alive.
        RefPtr<SceneNode> node;
        // The place that the layout gave, and the room that percentages count from.
        Vec2 home;
        Size room;
    };
    WeakPtr<SceneNode> node;
    std::shared_ptr<const std::vector<Timeline>> timelines;
    std::vector<Target> targets;
    std::shared_ptr<const std::string> file;

    static constexpr int NEVER = -2;
    int id = -1;
    std::string name;
    float elapsed = 0;
    size_t nextCall = 0;
    bool running = false;
    bool firstStep = true;
    // What code started last: a number, -1 for an unknown name.
    int lastRun = NEVER;
    // Changes with every start and stop, so that whoever calls out sees whether the world is still the same.
    unsigned serial = 0;
    // Where the last `move` of the builder node itself began and led to.
    Vec2 ownHome, ownPlace;
    // Belongs to the node; it is there as long as this pointer.
    TimelineAction* action = nullptr;
    TimelineDelegate* delegate = nullptr;
    RefPtr<RefCounted> delegateObject;

    int find(const std::string& name) const;
    const Timeline& current() const;
    void start(TimelineManager* manager, int newId, const std::string& newName);
    void begin(int newId, const std::string& newName, float time);
    void step(float seconds);
    bool callFunctions(SceneNode* self, float now);
    void write(Target& target, SceneNode* self, float time);
    void stop();
    void actionStopped(const TimelineAction* stopped);
};

}  // namespace engine
