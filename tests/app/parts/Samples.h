#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/SceneNode.h"

// A part as the game shows it: what every part has to stand is tried on it, and it gets its place on the contact sheet.
// Written beside the part's tests, popups unopened:
//
//     const Sample team("PopupTeam", [] { return PopupTeam::create(blueTeam()); });
//
// It takes the place of the bare layout of the same name.
struct Sample {
    Sample(std::string name, std::function<engine::SceneNode*()> make);
    static std::vector<const Sample*>& all();

    // Puts a new one on the running scene; popups are opened.
    engine::SceneNode* show() const;

    const std::string name;
    const std::function<engine::SceneNode*()> make;
};
