#pragma once

#include <functional>

#include "engine/layout/StandardLoaders.h"
#include "engine/widget/ControlButton.h"
#include "lib/Names.h"

namespace talvek::parts {

// Every button of the game's layouts. It shrinks under the finger, bounces when let go, and then plays its sound and
// reports the tap. From the end of the touch until the report is done no touch, key or named event reaches anybody, so a
// second button can't be pressed in between; what a handler wants to tell others goes through `NodeUtil::dispatchEvent`.
class ControlButton : public engine::ControlButton {
public:
    // For `soundKind`; others are silent.
    enum Sound { TAP, DECIDE, SILENT, CANCEL, TAB, MISSION };

    ~ControlButton() override;
    static ControlButton* create();
    bool init() override;

    using Callback = std::function<void(ControlButton* button, EventType event)>;
    // One callback at a time; the events are those of the first call.
    void setCallback(Callback callback, int events = TouchUpInside);
    // What lies below gets the touch too.
    void disableSwallowTouches();
    // A button with a tag is silent, whatever stands here.
    int soundKind = TAP;

    using SceneNode::addChild;
    // Children shrink and bounce with the button.
    void addChild(SceneNode* child, int z, int tag) override;
    void addChild(SceneNode* child, int z, const std::string& name) override;
    void setContentSize(const Size& size) override;
    void setHighlighted(bool highlighted) override;
    void onExit() override;

    bool onTouchBegan(Touch* touch, Event* event) override;
    // The finger may leave and come back; only the end counts.
    void onTouchMoved(Touch*, Event*) override {}
    void onTouchEnded(Touch* touch, Event* event) override;
    void onTouchCancelled(Touch* touch, Event* event) override;

private:
    void onControlEvent(EventType event);
    void report(bool isTap);
    void comeToRest();
    void holdEvents();
    void releaseEvents();

    // Holds all that shows, so that it scales about the middle while the touch area stays.
    RefPtr<SceneNode> _rootNode;
    Callback _callback;
    bool _isHoldingEvents = false;
};

using ControlButtonLoader = LoaderFor<ControlButton, engine::ControlButtonLoader>;

}  // namespace talvek::parts
