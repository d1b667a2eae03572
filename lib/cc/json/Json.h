#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek {

namespace MsgPack {
class Element;
}

// Turns dynamic values into JSON and MessagePack and back. Any thread. Whatever does not read is null: answers, frames and
// saves are checked by their content.
class Json {
public:
    struct Free {
        void operator()(char* text) const { std::free(text); }
    };
    using Text = std::unique_ptr<char, Free>;

    // Map keys are written in byte order. A `VariantIntMap` has no form here: it becomes nil.
    static ByteBuffer buildMsgPackData(const VariantValue& value);
    static ByteBuffer buildMsgPackData(const std::unique_ptr<MsgPack::Element>& element);

    // The first value in the bytes; what follows it does not matter. Of a key that occurs twice the first counts.
    static VariantValue valueFromMsgPack(const void* bytes, uint64_t size);
    static VariantValue valueFromMsgPack(const ByteBuffer& data);
    static VariantValue valueFromMsgPack(const MsgPack::Element* element);
    // For whoever takes single branches out of a large document.
    static std::unique_ptr<MsgPack::Element> buildMsgPackElement(const void* bytes, uint64_t size);

    // One member a line, indented by 4 spaces or, if narrow, by 2. Never empty.
    static Text strFromValue(const VariantValue& value, bool narrowIndent);
    static VariantValue valueFromStr(const char* text);

    // A place for a debugger to look at values.
    static void dumpValue(const VariantValue& value, const char* format, ...) __attribute__((format(printf, 2, 3)));
};

}  // namespace talvek
