#pragma once

#include <string>

#include "engine/draw/Image.h"

namespace engine {

// The tile that takes the place of a missing picture: coloured by its folder, with its file name on it. Clear for names
// that contain "dummy". An optional text file "standins.txt" names sizes in points, one "path width height" a line.
RefPtr<Image> makeStandIn(const std::string& path);

}  // namespace engine
