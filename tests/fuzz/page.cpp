// Any web page gives pieces with something in them, and not too many.

#include <cstdint>
#include <cstdlib>

#include "engine/widget/PageReader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const auto pieces = engine::readPage(std::string(reinterpret_cast<const char*>(bytes), size));
    if (pieces.size() > 1000) std::abort();
    for (const engine::PagePiece& piece : pieces)
        if (piece.text.empty() || !(piece.size.height >= 0)) std::abort();
    return 0;
}
