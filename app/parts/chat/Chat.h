#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/parameter/ChatData.h"
#include "app/scene/BackKeyRecievable.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::api {
class ApiChat;
}

namespace talvek::parts {

// Planned: so far only its calls. The one chat of the game, which is carried from scene to scene. Folded, it is a button with a
// ticker; opened, a window with the world chat and the guild's board.
class Chat : public SceneNode, public BackKeyRecievable {
public:
    static Chat* getInstance();

    // Into the running scene, folded or opened as it was.
    void show() {}
    void open() {}
    void openTag(parameter::ChatTag) {}
    void close() {}
    // Of the list; above 0 while the chat is folded.
    float getContentOffset() const { return 1; }
    void setContentOffset(float) {}
    // After a download.
    void invalidate() {}
    api::ApiChat* getClient() { return nullptr; }

    bool onBackKeyEventRecieved() override { return true; }
    void onBackKeyListenerDestroy() override {}
};

}  // namespace talvek::parts
