#pragma once

#include <functional>
#include <string>

#include "engine/event/Listeners.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ControlEventListener.h"

namespace engine {
class Label;
}

namespace talvek::parts {

// Base of the interface's parts: shows one layout file, binds its buttons and plays its timelines.
//
//     bool TeamPlate::init(const user::Team& team) {
//         if (!BuilderPart::init("ccbi/parts/team/TeamPlate.ccbi")) return false;
//         layout()->setLabelText("_nameLabel", team.name);
//         setHandler("_detailButton", [this] { showDetail(); });
//         return true;
//     }
class BuilderPart : public SceneNode {
public:
    using Handler = ControlEventListener::Handler;

    ~BuilderPart() override;
    using SceneNode::init;
    // False without that layout.
    bool init(const std::string& layoutFile);
    // For parts that choose their layout later. The part takes its size.
    void loadCCB(const std::string& layoutFile);
    // Null until one is loaded.
    BuilderNode* layout() const { return _ccbNode; }

    // What a tap on this member does, in place of what it did before. The handler may remove the part. A missing member
    // is reported.
    void setHandler(const char* member, Handler handler);
    void setHandler(const char* member, std::function<void()> handler);
    // Calls `onClose`, if there is one, and removes the part.
    void setCloseHandler(const char* member, std::function<void()> onClose = nullptr);
    // No button of the part reacts any more.
    void resetHandlers();

    // Shows the part and plays the timeline. `onFinished` is called each time that one of this name ends, until the next
    // `runAnimation`.
    void runAnimation(const std::string& name, std::function<void()> onFinished = nullptr);

    // Whatever is drawn beneath the part gets no touches; its own buttons do.
    void blockTouchEvent();
    void removeBlocker();
    // Above the part's own touches, and only as long as the part lives.
    void addEventListenerWithSceneGraphPriority(Listener* listener);

    // The look of most texts: the title font with a black outline, in pixels.
    static void setBlackOutLine(Label* label, float width);

protected:
    // Binds the buttons. Called by the part's own `init`, when its layout is there.
    virtual void setupHandler() {}
    // Where `setHandler` looks a name up.
    virtual SceneNode* findMember(const char* name) const;
    // For buttons that are no members of the part's layout.
    ControlEventListener* listener() { return &_eventListener; }
    void setLayout(BuilderNode* layout, int z = 0);

private:
    RefPtr<BuilderNode> _ccbNode;
    ControlEventListener _eventListener;
    RefPtr<TouchListener> _blocker;
};

}  // namespace talvek::parts
