// Any bytes as a downloaded script: it may fail, but the game goes on.

#include "lib/lua/LuaEngine.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    LuaEngine* const engine = make<LuaEngine>();
    engine->loadBuffer(bytes, size, "fuzz");
    do engine->advance();
    while (engine->isYield());
    RefCounted::drain();
    return 0;
}
