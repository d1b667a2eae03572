#pragma once

// The game reads the engine's names as its own.
namespace engine {}
namespace talvek {
using namespace engine;
}
