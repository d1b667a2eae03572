#pragma once

#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Math.h"

namespace engine::kit::effect {

// A line "layer TEXTURE word numbers ..." of an effect's stand-in: some squares of one picture that move over the effect's
// life. Two numbers are those of the start and the end.
//
//   color RRGGBB    cover SHARE    of what lies behind; 0 only adds light
//   size A B        half the side; steady: it does not fade in and out
//   count N         stream: one after another, for ever, instead of all at once
//   burst A B       distance from the middle, in all directions; circle A B: the same, level; orbit DEGREES
//   height Y        rise WAY    scatter Y: each begins up to so much higher
//   turn DEGREES    spin DEGREES    flat: lies on the ground instead of facing the viewer
struct Layer {
    struct Square {
        Vec3 place;
        float size, turn, opacity;
    };

    Layer() = default;
    // Words that it does not know are passed over.
    explicit Layer(const std::vector<std::string>& words);
    // The share of the life runs from 0 to 1.
    Square square(int index, float share) const;

    std::string texture;
    Color4F color = Color4F::WHITE;
    float cover = 0;
    float size[2] = {20, 20}, distance[2] = {0, 0};
    float count = 1, orbit = 0, height = 0, rise = 0, scatter = 0, turn = 0, spin = 0;
    bool isSteady = false, isStream = false, isLevel = false, isFlat = false;
};

}  // namespace engine::kit::effect
