/*
 * Turns XML property lists into variant maps and back. `readMap` parses the bytes to a tree and
 * lets `read` fill the values from it, calling itself for each level of nesting. `writeMap` builds
 * such a tree with `write` and saves it through `Writer` into one text for the file. An element's
 * name alone tells the type, so both directions must agree on the names.
 */
#include <pugixml.hpp>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

namespace engine {

namespace {

// Bounds the recursion of `read`. The outermost dict has depth 1, so a 65th level of dicts or
// arrays fails the whole list; plain values aren't checked.
constexpr int DEEPEST = 64;

std::string textOf(pugi::xml_node node) {
    std::string text;
    // Text may come in several parts: a plain `a` followed by a CDATA `b` gives `ab`. Comments
    // between them are skipped.
    for (const pugi::xml_node part : node.children())
        if (part.type() == pugi::node_pcdata || part.type() == pugi::node_cdata) text += part.value();
    return text;
}

// False when the list is nested too deep.
bool read(pugi::xml_node node, VariantValue& out, int depth = 1) {
    const std::string kind = node.name();
    if (kind == "dict") {
        if (depth > DEEPEST) return false;
        VariantMap& map = out.mutableMap();
        // The entry of the last key, until its value is read. A value with no key before it is
        // passed over.
        VariantValue* value = nullptr;
        for (const pugi::xml_node child : node.children()) {
            if (child.type() != pugi::node_element) continue;
            if (child.name() == std::string("key")) {
                value = &map[textOf(child)];
            } else if (value) {
                if (!read(child, *value, depth + 1)) return false;
                value = nullptr;
            }
        }
    } else if (kind == "array") {
        if (depth > DEEPEST) return false;
        VariantVector& list = out.mutableVector();
        for (const pugi::xml_node child : node.children())
            if (child.type() == pugi::node_element && !read(child, list.emplace_back(), depth + 1)) return false;
    } else if (kind == "integer") {
        out = VariantValue(textOf(node)).asLong();
    } else if (kind == "real") {
        out = exactReal(textOf(node));
    } else if (kind == "true" || kind == "false") {
        out = kind == "true";
    } else {
        out = textOf(node);
    }
    return true;
}

void write(const VariantValue& value, pugi::xml_node parent) {
    const auto add = [&](const char* kind, const std::string& text) { parent.append_child(kind).text().set(text.c_str()); };
    switch (value.kind()) {
        case VariantValue::Null:
        case VariantValue::IntMap: break;
        case VariantValue::Byte:
        case VariantValue::Integer: add("integer", value.asString()); break;
        case VariantValue::Float: add("real", exactText(value.asFloat())); break;
        case VariantValue::Double: add("real", exactText(value.asDouble())); break;
        case VariantValue::Bool: parent.append_child(value.asBool() ? "true" : "false"); break;
        case VariantValue::Text: add("string", value.textRef()); break;
        case VariantValue::Vector: {
            pugi::xml_node array = parent.append_child("array");
            for (const VariantValue& entry : value.asVector()) write(entry, array);
            break;
        }
        case VariantValue::Map: {
            pugi::xml_node dictionary = parent.append_child("dict");
            for (const auto& [key, entry] : value.asMap()) {
                // Checked before the key is written, since `write` adds nothing for these kinds
                // and the key would stand without a value.
                if (entry.isNull() || entry.kind() == VariantValue::IntMap) continue;
                dictionary.append_child("key").text().set(key.c_str());
                write(entry, dictionary);
            }
            break;
        }
    }
}

// pugixml hands over its output in pieces, which are joined here.
struct Writer : pugi::xml_writer {
    std::string text;
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
};

}  // namespace

VariantMap FileUtils::readMap(const std::string& name) {
    const ByteBuffer data = readData(name);
    pugi::xml_document document;
    // A text of blanks alone is a text, too.
    if (!document.load_buffer(data.bytes(), data.size(), pugi::parse_default | pugi::parse_ws_pcdata_single)) return {};
    VariantValue root;
    // A list nested too deep gives an empty map, not the part read so far.
    if (!read(document.child("plist").child("dict"), root)) return {};
    return std::move(root.mutableMap());
}

bool FileUtils::writeMap(const VariantMap& map, const std::string& path) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("plist");
    root.append_attribute("version") = "1.0";
    // Qualified, since plain `write` would find the member of FileUtils first.
    engine::write(map, root);
    Writer writer;
    document.save(writer);
    return write(path, writer.text.data(), writer.text.size());
}

}  // namespace engine
