/*
 * Three forms of a colour and the ways between them: bytes without alpha, bytes with alpha, and
 * floats. Conversions that add alpha or go to floats are implicit; those that drop alpha or round
 * floats to bytes must be written out. Where no alpha is given the colour is opaque. Everything is
 * `constexpr`, so the named constants of the wider forms are built from the three-byte ones at
 * compile time.
 */
#pragma once

#include <cstdint>

namespace engine {

struct Color4B;
struct Color4F;

struct Color3B {
    uint8_t r = 0, g = 0, b = 0;
    constexpr Color3B() = default;
    constexpr Color3B(uint8_t red, uint8_t green, uint8_t blue) : r(red), g(green), b(blue) {}
    constexpr explicit Color3B(const Color4B& color);
    constexpr explicit Color3B(const Color4F& color);
    // Bits above the lowest 24 are ignored: 0xFF8000 gives 255, 128, 0.
    static constexpr Color3B fromHex(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)}; }
    constexpr bool operator==(const Color3B& o) const { return r == o.r && g == o.g && b == o.b; }
    constexpr bool operator!=(const Color3B& o) const { return !(*this == o); }
    static const Color3B WHITE, BLACK, RED, GREEN, YELLOW, GRAY;
};

struct Color4B {
    uint8_t r = 0, g = 0, b = 0, a = 255;
    constexpr Color4B() = default;
    constexpr Color4B(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255) : r(red), g(green), b(blue), a(alpha) {}
    constexpr Color4B(const Color3B& color, uint8_t alpha = 255) : r(color.r), g(color.g), b(color.b), a(alpha) {}
    constexpr explicit Color4B(const Color4F& color);
    static constexpr Color4B fromHex(uint32_t rgb) { return Color3B::fromHex(rgb); }
    constexpr bool operator==(const Color4B& o) const { return r == o.r && g == o.g && b == o.b && a == o.a; }
    constexpr bool operator!=(const Color4B& o) const { return !(*this == o); }
    static const Color4B WHITE, BLACK, RED, GREEN, YELLOW, GRAY;
};

// Parts from 0 to 1; lights may go beyond.
struct Color4F {
    float r = 0, g = 0, b = 0, a = 1;
    constexpr Color4F() = default;
    constexpr Color4F(float red, float green, float blue, float alpha = 1) : r(red), g(green), b(blue), a(alpha) {}
    constexpr Color4F(const Color4B& c) : r(c.r / 255.f), g(c.g / 255.f), b(c.b / 255.f), a(c.a / 255.f) {}
    // Needed because C++ does not chain two implicit conversions, from three bytes to four and on
    // to floats.
    constexpr Color4F(const Color3B& c) : Color4F(Color4B(c)) {}
    static constexpr Color4F fromHex(uint32_t rgb) { return Color3B::fromHex(rgb); }
    // Exact, so values that differ by a rounding error are unequal.
    constexpr bool operator==(const Color4F& o) const { return r == o.r && g == o.g && b == o.b && a == o.a; }
    constexpr bool operator!=(const Color4F& o) const { return !(*this == o); }
    static const Color4F WHITE, BLACK, RED, GREEN, YELLOW, GRAY;
};

namespace detail {
// Rounds to the nearest byte and clamps first, since a float outside the byte's range has no
// defined conversion. 0.5 gives 127.5 + 0.5 = 128, and a byte turned into a float comes back
// unchanged.
constexpr uint8_t toByte(float part) { return part <= 0 ? 0 : part >= 1 ? 255 : uint8_t(part * 255 + 0.5f); }
}  // namespace detail

// Defined down here because the bodies read members of types that are only declared further up.
constexpr Color3B::Color3B(const Color4B& color) : r(color.r), g(color.g), b(color.b) {}
constexpr Color3B::Color3B(const Color4F& c) : r(detail::toByte(c.r)), g(detail::toByte(c.g)), b(detail::toByte(c.b)) {}
constexpr Color4B::Color4B(const Color4F& c)
    : r(detail::toByte(c.r)), g(detail::toByte(c.g)), b(detail::toByte(c.b)), a(detail::toByte(c.a)) {}

inline constexpr Color3B Color3B::WHITE{255, 255, 255}, Color3B::BLACK{0, 0, 0}, Color3B::RED{255, 0, 0},
    Color3B::GREEN{0, 255, 0}, Color3B::YELLOW{255, 255, 0}, Color3B::GRAY{166, 166, 166};
// Must follow the three-byte constants, whose values a constant expression can read only once they
// are defined.
inline constexpr Color4B Color4B::WHITE{Color3B::WHITE}, Color4B::BLACK{Color3B::BLACK}, Color4B::RED{Color3B::RED},
    Color4B::GREEN{Color3B::GREEN}, Color4B::YELLOW{Color3B::YELLOW}, Color4B::GRAY{Color3B::GRAY};
inline constexpr Color4F Color4F::WHITE{Color3B::WHITE}, Color4F::BLACK{Color3B::BLACK}, Color4F::RED{Color3B::RED},
    Color4F::GREEN{Color3B::GREEN}, Color4F::YELLOW{Color3B::YELLOW}, Color4F::GRAY{Color3B::GRAY};

}  // namespace engine
