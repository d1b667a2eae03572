#pragma once

#include <functional>
#include <string>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Small things that the screens of a run do all the time.

Vec2 screenCentre();
// A floating word in the middle of the screen.
void showAlert(const std::string& text);
void playSound(const std::string& cue);
// Loads a layout into the parent. Null without that file.
BuilderNode* addLayout(SceneNode* parent, const std::string& file, int z = 0);
// `done` takes the place of whatever the node's timelines reported to before. It may be empty.
void playTimeline(BuilderNode* node, const std::string& name, std::function<void()> done);
// For all its states.
void setButtonImage(const BuilderNode* layout, const char* member, const std::string& image);

}  // namespace talvek::parts
