#pragma once

#include <string>

namespace engine {
class ControlSlider;
class SceneNode;
}  // namespace engine

namespace talvek::parts {

// Adds a bar that only shows a value. It begins at the holder's origin; null without a holder. The pictures are those of
// the header, as "home_header_bg_exp".
engine::ControlSlider* addHeaderGauge(engine::SceneNode* holder, const std::string& background, const std::string& bar);

}  // namespace talvek::parts
