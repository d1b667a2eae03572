#pragma once

#include <functional>

#include "lib/cc/BuilderNode.h"
#include "lib/cc/TransitionNode.h"

namespace talvek::scene {

// Plays a layout over the screen: one timeline that covers it, the change of scenes, and "out".
class LayoutTransition : public TransitionNode {
protected:
    bool load(Scene* target, const char* layoutFile);
    void playThrough(const char* covering);

    virtual void didCover();
    virtual void didUncover() { finish(); }

    BuilderNode* _layout = nullptr;
};

// After a training that went wrong.
class TransitionNodeProduceInjury : public LayoutTransition {
public:
    static TransitionNodeProduceInjury* create(Scene* target) { return make<TransitionNodeProduceInjury>(target); }
    bool init(Scene* target);
    void onEnter() override;
};

// From the home to the choice of a party.
class TransitionNodeProducePreparation : public LayoutTransition {
public:
    static TransitionNodeProducePreparation* create(Scene* target) { return make<TransitionNodeProducePreparation>(target); }
    bool init(Scene* target);
    void onEnter() override;
};

// Unrolls the scroll of a new section. A story behind it waits until it has gone.
class TransitionNodeSectionStart : public LayoutTransition {
public:
    static TransitionNodeSectionStart* create(Scene* target) { return make<TransitionNodeSectionStart>(target); }
    bool init(Scene* target);
    void onEnter() override;

private:
    void didCover() override;
    void didUncover() override;

    WeakPtr<Scene> _next;
};

// Tells the new day and lights it in the header. Under the rainbow it shows the way over the bridge.
class TransitionChangeTurn : public LayoutTransition {
public:
    static TransitionChangeTurn* create(Scene* target) { return make<TransitionChangeTurn>(target); }
    bool init(Scene* target);
    void onEnter() override;

private:
    void didCover() override;

    // Null without the rainbow.
    BuilderNode* _map = nullptr;
};

// Rolls the section's scroll up, above all scenes and without music. Nothing can be touched until `changeScene` has done
// its part.
void announceSectionClear(std::function<void()> changeScene);

}  // namespace talvek::scene
