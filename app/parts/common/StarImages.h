#pragma once

#include <string>

namespace talvek::parts {

// The picture of a lit star in a row with so many, small ('s') or medium ('m').
inline std::string litStarImage(int lit, char size) {
    return std::string("2d/common/13_icon/common_icon_star_gold_") + size + (lit > 4 ? "_rainbow.png" : "_p.png");
}
constexpr auto UNLIT_STAR_IMAGE = "2d/common/13_icon/common_icon_star_gold_s_n.png";

}  // namespace talvek::parts
