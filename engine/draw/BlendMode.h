#pragma once

namespace engine {

// How a drawn colour meets the one below it: the GL factors of source and target. Other pairs than the named are legal.
struct BlendMode {
    unsigned source = 1;
    unsigned target = 771;
    constexpr bool operator==(const BlendMode& o) const { return source == o.source && target == o.target; }
    constexpr bool operator!=(const BlendMode& o) const { return !(*this == o); }
    static const BlendMode alpha, premultiplied, additive, none;
};

inline constexpr BlendMode BlendMode::alpha{770, 771}, BlendMode::premultiplied{1, 771}, BlendMode::additive{770, 1},
    BlendMode::none{1, 0};

}  // namespace engine
