/*
 * Lays out the digits of a number as a row of sprites, an optional sign first, all at the pitch of
 * the "0" picture.
 */
#include "app/parts/common/Number.h"

#include <cstdlib>
#include <string>

#include "engine/draw/Sprite.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

const char* nameOf(Number::Color color) {
    switch (color) {
        case Number::GOLD: return "gold";
        case Number::GREEN: return "green";
        case Number::RED: return "red";
    }
    assertFailed("false", __FILE__, __LINE__);
    return "gold";
}

}  // namespace

Number* Number::create(int value, Color color, bool hasSign) { return make<Number>(value, color, hasSign); }

bool Number::init(int value, Color color, bool hasSign) {
    if (!SceneNode::init()) return false;
    const std::string path = std::string("2d/produce/common/text/produce_num_pt_") + nameOf(color) + "_";
    // Widened first, since the absolute value of the lowest int doesn't fit an int.
    const std::string digits = std::to_string(std::abs(static_cast<long long>(value)));
    const int count = int(digits.size()) + (hasSign ? 1 : 0);
    const float width = Sprite::create(path + "0.png")->getContentSize().width;
    // The place of the first glyph. With a width of 20, three glyphs start at -20 and two at -10.
    float x = count % 2 ? -0.5f * float(count - 1) * width : -0.25f * float(count) * width;
    const auto add = [&](Sprite* glyph) {
        glyph->setPositionX(x);
        addChild(glyph);
        x += width;
    };
    // An empty sprite for 0 still takes up one step, so the digit stands where it would with a
    // sign.
    if (hasSign) add(value == 0 ? Sprite::create() : Sprite::create(path + (value > 0 ? "plus.png" : "minus.png")));
    for (const char digit : digits) add(Sprite::create(path + digit + ".png"));
    return true;
}

}  // namespace talvek::parts
