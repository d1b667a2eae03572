/*
 * Turns the words of a layer line into settings, and these, with an index and a share of the life,
 * into one square. No square depends on another or on an earlier call, so they can be asked for in
 * any order. The constructor keeps the count from 1 to 64, and the division by it relies on that.
 */
#include "engine/kit/EffectLayer.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Text.h"

namespace engine::kit::effect {

namespace {

constexpr float MOST_SQUARES = 64;
// Shares of the life.
constexpr float FADE_IN = 0.1f, FADE_OUT = 0.45f;
// Multiples of it spread evenly, however many there are.
constexpr float GOLDEN_SHARE = 0.618034f;

constexpr std::pair<const char*, float Layer::*> NUMBERS[] = {
    {"cover", &Layer::cover}, {"count", &Layer::count},     {"orbit", &Layer::orbit}, {"height", &Layer::height},
    {"rise", &Layer::rise},   {"scatter", &Layer::scatter}, {"turn", &Layer::turn},   {"spin", &Layer::spin},
};

float fraction(float value) { return value - std::floor(value); }

// "FF8000" gives 255, 128, 0; an empty word gives black.
Color4F colorOf(const std::string& hex) {
    const unsigned long rgb = std::strtoul(hex.c_str(), nullptr, 16);
    return Color4F(Color3B{uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)});
}

}  // namespace

Layer::Layer(const std::vector<std::string>& words) {
    // Past the end it gives an empty word, so a line may break off after a keyword.
    const auto wordAt = [&words](size_t i) { return i < words.size() ? words[i] : std::string(); };
    const auto numberAt = [&wordAt](size_t i) { return float(exactReal(wordAt(i))); };
    texture = wordAt(1);
    for (size_t i = 2; i < words.size(); ++i) {
        const std::string& word = words[i];
        for (const auto& [name, member] : NUMBERS)
            if (word == name) this->*member = numberAt(i + 1);
        if (word == "color") color = colorOf(wordAt(i + 1));
        if (word == "size" || word == "burst" || word == "circle") {
            float* const span = word == "size" ? size : distance;
            span[0] = numberAt(i + 1);
            span[1] = numberAt(i + 2);
        }
        isLevel |= word == "circle";
        isSteady |= word == "steady";
        isStream |= word == "stream";
        isFlat |= word == "flat";
    }
    count = count >= 1 ? std::min(count, MOST_SQUARES) : 1;
}

Layer::Square Layer::square(int index, float share) const {
    const float inRow = float(index) / count, spread = fraction(float(index) * GOLDEN_SHARE);
    // In a stream of 4 the squares run a quarter of the life apart.
    const float t = isStream ? fraction(share + inRow) : share;
    // Fast first, then slower: half the time covers three quarters of the way.
    const float eased = 1 - (1 - t) * (1 - t);

    const float angle = 2 * PI * (isStream ? spread : inRow) + toRadians(orbit) * share;
    // Stays within 0.9 of the middle, so the root below is real and the direction has length 1.
    const float up = isLevel ? 0 : 1.8f * fraction(spread * 3 + 0.3f) - 0.9f;
    const float level = std::sqrt(1 - up * up);
    const Vec3 direction(level * std::cos(angle), up, level * std::sin(angle));

    Square square;
    square.place = direction * (distance[0] + (distance[1] - distance[0]) * eased);
    square.place.y += height + scatter * spread + rise * t;
    square.size = size[0] + (size[1] - size[0]) * eased;
    square.turn = turn + spin * t;
    // Half visible at 0.05 and again at 0.775 of the life.
    square.opacity = isSteady ? 1 : std::clamp(std::min(t / FADE_IN, (1 - t) / FADE_OUT), 0.f, 1.f);
    return square;
}

}  // namespace engine::kit::effect
