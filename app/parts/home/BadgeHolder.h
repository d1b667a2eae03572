#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// The place on a button for a mark of the operators, and who wants to know that the button was pressed.
class BadgeHolder {
public:
    using Callback = std::function<void()>;

    void attach(SceneNode* place) { _place = place; }
    // A picture or a layout in place of the one before; none for "" or a file that the device lacks.
    void show(const std::string& path, Callback onPressed);
    void tellPressed() const { call(_onPressed); }

private:
    SceneNode* _place = nullptr;
    Callback _onPressed;
};

}  // namespace talvek::parts
