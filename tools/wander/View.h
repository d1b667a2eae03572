#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "engine/scene/SceneNode.h"

namespace wander {

// Something that listens for touches. It may be covered.
struct Target {
    engine::WeakPtr<engine::SceneNode> node;
    // The same for all things that do the same, such as the rows of a list.
    std::string key;
    // Where it can be touched.
    engine::Rect box;
    bool scrolls;
};

// One look at the screen.
struct View {
    std::string scene;
    // The scene, and the popup on top of it.
    std::string place;
    // The topmost first, down to the first popup.
    std::vector<Target> targets;
    // Of their keys.
    size_t offerHash = 0;
    // Of all that can be read, without the digits, which change by themselves.
    size_t wordsHash = 0;

    static View take();
};

}  // namespace wander
