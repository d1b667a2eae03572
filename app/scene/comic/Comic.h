#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "app/scene/SceneBase.h"

namespace talvek {

class BuilderNode;
class ComicView;

namespace parameter::master {
class Comic;
}
namespace parameter::user {
class Comic;
}

namespace scene {

// A comic, page by page, over the scene from which it was opened.
class Comic : public Base {
public:
    struct Argument : RefCounted {
        // One of the two.
        const parameter::master::Comic* masterParam = nullptr;
        const parameter::user::Comic* userParam = nullptr;
        // Empty: the music plays on.
        std::string bgmPath;
        // When the reader goes on from the last page.
        std::function<void(Comic* scene)> onReadComplete;
        std::function<void(Comic* scene)> onReturn;
    };
    using Completion = std::function<void(Comic* scene, int64_t rewardGroupId)>;

    // Marks it as read. The character group is 0 for the game's own comic, the reward group 0 after the first reading.
    static void pushScene(const parameter::user::Comic* comic, int characterGroupId, Completion onComplete);

    // Shows another comic.
    void reload(const parameter::user::Comic* comic);
    void reload(const parameter::master::Comic* comic);
    // The next time that the reader goes on from the last page, `onReadComplete` is called.
    void awaitEnd();
    // Null for one that was opened by its master record.
    const parameter::user::Comic* getUserComic() const { return _userComic; }

    // The pattern with the number in place of its "%d" or "%03d". It comes from the server, so it is no format.
    static std::string pageName(const std::string& pattern, int page);

    void onEnter() override;
    void onExit() override;

private:
    bool build(const Argument& argument);
    void hideHintAtFirstTouch();
    void load(const std::string& urlPattern, int pageCount);
    void toggleBars();

    BuilderNode* _layout = nullptr;
    ComicView* _view = nullptr;
    const parameter::user::Comic* _userComic = nullptr;
    float _frameIntervalBefore = 0;
    bool _areBarsShown = true;
};

}  // namespace scene

}  // namespace talvek
