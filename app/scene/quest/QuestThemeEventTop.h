#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::scene {

// The home of a theme event. It only carries the event to the page that does the work.
class QuestThemeEventTop : public Base {
public:
    struct Argument : RefCounted {
        const parameter::master::ThemeEvent* param = nullptr;
    };

    static void changeScene(const parameter::master::ThemeEvent* themeEvent);
    void onEnter() override;

private:
    bool _isCreated = false;
};

}  // namespace talvek::scene
