/*
 * Reads JSON text into a tree of `LayoutText` items that remember their key and line, and lays one
 * such tree over another. `parse` lets rapidjson walk the text and report what it meets to a
 * `TreeBuilder`, which hangs new items below the innermost open object or list. `overlay` merges a
 * later tree into its base key by key, with short forms written out where an object has to be
 * added to them.
 */
#include "engine/layout/LayoutText.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <cstring>

#include "engine/base/Text.h"

namespace engine {
namespace {

// Also bounds how deep `toVariant` and `overlay` call themselves on a parsed tree; the parser
// itself does not recurse.
constexpr size_t MAX_DEPTH = 100;

// Builds the tree while the parser walks. The parser's place in the text gives the lines.
class TreeBuilder {
public:
    // `stream` and `tell` are kept by reference, and `stream` must be the one that is parsed, or
    // `line` counts wrongly.
    TreeBuilder(const char* text, const rapidjson::StringStream& stream, std::shared_ptr<const std::string> file,
                const LayoutText::Tell& tell)
        : _text(text), _stream(stream), _file(std::move(file)), _tell(tell) {}

    LayoutText root;

    bool Null() { return add(LayoutText::Null, {}); }
    bool Bool(bool value) { return add(LayoutText::Bool, value); }
    bool Int(int value) { return add(LayoutText::Number, value); }
    bool Uint(unsigned value) { return add(LayoutText::Number, value); }
    bool Int64(int64_t value) { return add(LayoutText::Number, value); }
    bool Uint64(uint64_t value) { return add(LayoutText::Number, double(value)); }
    bool Double(double value) { return add(LayoutText::Number, value); }
    // Part of rapidjson's handler interface, called just when numbers are parsed as strings, which
    // `parse` does not ask for.
    bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }
    bool String(const char* text, rapidjson::SizeType size, bool) { return add(LayoutText::Text, std::string(text, size)); }
    bool Key(const char* text, rapidjson::SizeType size, bool) {
        _key.assign(text, size);
        // Told but not refused: both items stay, and `find` gives the first.
        if (_open.back()->find(_key)) _tell({_file, line()}, "\"" + _key + "\" stands twice in one object");
        return true;
    }
    bool StartObject() { return open(LayoutText::Object); }
    bool StartArray() { return open(LayoutText::List); }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool EndArray(rapidjson::SizeType) { return close(); }

    int line() {
        const size_t place = _stream.Tell();
        // Counts from where the last call stopped, so the text is gone through once, not again for
        // each item.
        _line += int(std::count(_text + _counted, _text + place, '\n'));
        _counted = place;
        return _line;
    }

private:
    bool add(LayoutText::Kind kind, VariantValue value) {
        LayoutText& item = _open.empty() ? root : _open.back()->items.emplace_back();
        item.kind = kind;
        item.value = std::move(value);
        item.line = {_file, line()};
        // Empty for the root and for items of a list, since a key is used up by the value after
        // it.
        item.key.swap(_key);
        _key.clear();
        return true;
    }
    bool open(LayoutText::Kind kind) {
        if (_open.size() == MAX_DEPTH) return false;
        add(kind, {});
        // Stays valid: a list grows only after its last item is closed.
        _open.push_back(_open.empty() ? &root : &_open.back()->items.back());
        return true;
    }
    bool close() {
        _open.pop_back();
        return true;
    }

    const char* _text;
    const rapidjson::StringStream& _stream;
    std::shared_ptr<const std::string> _file;
    const LayoutText::Tell& _tell;
    std::vector<LayoutText*> _open;
    std::string _key;
    size_t _counted = 0;
    int _line = 1;
};

// The short forms of nodes and timelines as objects, so that a later file can add to them.
void writeOut(LayoutText& item, const std::string& section) {
    const bool node = section == "nodes" && item.kind == LayoutText::Text;
    const bool timeline = section == "timelines" && item.kind == LayoutText::Number;
    if (!node && !timeline) return;
    // A copy with its line, so faults still point to the short form: "logo.png" under `nodes`
    // becomes { "image": "logo.png" }, and 2 under `timelines` becomes { "length": 2 }.
    LayoutText inner = item;
    inner.key = node ? shortFormKey(item.value.textRef()) : "length";
    item.kind = LayoutText::Object;
    item.value = {};
    item.items = {std::move(inner)};
}

}  // namespace

const char* shortFormKey(const std::string& text) {
    const auto endsIn = [&](const char* end) {
        const size_t size = std::strlen(end);
        return text.size() >= size && text.compare(text.size() - size, size, end) == 0;
    };
    return endsIn(".ccbi") ? "file" : endsIn(".png") ? "image" : "class";
}

// The pointer leads into `items` and is good until that list changes.
const LayoutText* LayoutText::find(const std::string& name) const {
    for (const LayoutText& item : items)
        if (item.key == name) return &item;
    return nullptr;
}

LayoutText* LayoutText::find(const std::string& name) {
    return const_cast<LayoutText*>(static_cast<const LayoutText*>(this)->find(name));
}

VariantValue LayoutText::toVariant() const {
    if (kind == List) {
        VariantVector list;
        for (const LayoutText& item : items) list.push_back(item.toVariant());
        return list;
    }
    if (kind == Object) {
        VariantMap map;
        for (const LayoutText& item : items) map[item.key] = item.toVariant();
        return map;
    }
    return value;
}

bool LayoutText::parse(const ByteBuffer& bytes, const std::string& file, LayoutText& out, const Tell& tell) {
    // Copied since `StringStream` needs a zero at the end.
    std::string text(reinterpret_cast<const char*>(bytes.bytes()), bytes.size());
    if (text.compare(0, 3, "\xEF\xBB\xBF") == 0) text.erase(0, 3);
    rapidjson::StringStream stream(text.c_str());
    const auto name = std::make_shared<const std::string>(file);
    TreeBuilder tree(text.c_str(), stream, name, tell);
    rapidjson::Reader reader;
    constexpr unsigned FORGIVING = rapidjson::kParseIterativeFlag | rapidjson::kParseCommentsFlag |
                                   rapidjson::kParseTrailingCommasFlag | rapidjson::kParseValidateEncodingFlag |
                                   rapidjson::kParseFullPrecisionFlag;
    const auto result = reader.Parse<FORGIVING>(stream, tree);
    if (result.IsError()) {
        const char* end = text.c_str() + std::min(result.Offset(), text.size());
        // `TreeBuilder` returns false for nothing but depth here, so termination has that one
        // meaning.
        const char* reason = result.Code() == rapidjson::kParseErrorTermination ? "Nested too deeply."
                                                                                : rapidjson::GetParseError_En(result.Code());
        tell({name, 1 + int(std::count(text.c_str(), end, '\n'))}, reason);
        return false;
    }
    out = std::move(tree.root);
    if (out.kind == Object) return true;
    tell(out.line, "a layout is one object: { \"nodes\": ... }");
    return false;
}

// Null removes a key, a new key is added at the end, two objects are merged, and otherwise the
// later item replaces the base's: { a: 1, b: 2 } under { b: null, c: 3 } gives { a: 1, c: 3 }.
void LayoutText::overlay(LayoutText over) {
    for (LayoutText& item : over.items) {
        LayoutText* own = find(item.key);
        if (item.kind == Null) {
            if (own) items.erase(items.begin() + (own - items.data()));
            continue;
        }
        if (!own) {
            items.push_back(std::move(item));
            continue;
        }
        // `key` is the section this object stands in: under "nodes", { "x": 5 } over "logo.png"
        // keeps the image and adds x.
        if (item.kind == Object) writeOut(*own, key);
        if (item.kind == Object && own->kind == Object)
            own->overlay(std::move(item));
        else
            *own = std::move(item);
    }
    // Faults of the merged object point to the later file.
    line = over.line;
}

}  // namespace engine
