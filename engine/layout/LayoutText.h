#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Variant.h"

namespace engine {

struct LayoutLine {
    std::shared_ptr<const std::string> file;
    int number = 0;
};

// A value of a layout file, in the file's own order and with the line that it stands on. For the compiler of layouts.
struct LayoutText {
    enum Kind { Null, Bool, Number, Text, List, Object };
    Kind kind = Null;
    // Of a member of an object.
    std::string key;
    // Of a bool, number or text.
    VariantValue value;
    std::vector<LayoutText> items;
    LayoutLine line;

    // Null without such a member.
    const LayoutText* find(const std::string& name) const;
    LayoutText* find(const std::string& name);
    VariantValue toVariant() const;

    using Tell = std::function<void(const LayoutLine& line, const std::string& reason)>;
    // JSON with comments and trailing commas. False, and told, for anything else.
    static bool parse(const ByteBuffer& bytes, const std::string& file, LayoutText& out, const Tell& tell);
    // Lays another text over this one: objects merge key by key, null removes, all else replaces.
    void overlay(LayoutText over);
};

// What a node's short form means: "class", "file" or "image".
const char* shortFormKey(const std::string& text);

}  // namespace engine
