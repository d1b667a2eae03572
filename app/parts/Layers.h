#pragma once

// The z-orders of what lies over a screen's own parts, from below.
namespace talvek::layer {

constexpr int POPUP = 501;
// Popups of popups, messages and menus.
constexpr int POPUP_TOP = 1001;
constexpr int LOADING = 2000;
// Errors and refusals, which must be within reach while something loads.
constexpr int NOTICE = 2001;

}  // namespace talvek::layer
