/*
 * Turns dynamic values into MessagePack bytes and JSON text, and reads both back; it also converts
 * trees of MessagePack elements. Writing walks a value recursively and hands its parts to Output,
 * which owns one growing block, or to a rapidjson writer. Reading fills null values in place:
 * Input walks the bytes itself, while Builder is called by rapidjson's reader piece by piece and
 * keeps a list of the containers still open. Both go through fill and addMember, so the first of
 * two equal names counts in both, and both bound the nesting by MsgPack::DEEPEST_NESTING. Bytes or
 * text that cannot be read give a null value.
 */
#include "lib/cc/json/Json.h"

#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>
#include <streambuf>

#include "lib/Assert.h"
#include "lib/msgpack/MsgPack.h"
#include "lib/msgpack/Wire.h"

namespace talvek {

namespace {

// Builds the content in place; `null` must be null, which has nothing to destroy. An assignment would move it twice.
template <class T>
bool fill(VariantValue& null, T&& content) {
    new (&null) VariantValue(std::forward<T>(content));
    return true;
}

// A new member to fill; null if there was one of that name, which then stays.
VariantValue* addMember(VariantMap& members, const char* name, size_t length) {
    // emplace_hint gives the member of that name whether it is new or old, so only the size tells
    // the two apart. The empty second tuple leaves a new value null, as fill needs it.
    const size_t before = members.size();
    // Sorted names, as we write them ourselves, go straight to the end.
    const auto member = members.emplace_hint(members.end(), std::piecewise_construct, std::forward_as_tuple(name, length),
                                             std::forward_as_tuple());
    return members.size() > before ? &member->second : nullptr;
}

// --- Values to MessagePack.

// Grows by doubling; the memory itself becomes the result.
class Output {
public:
    ~Output() { std::free(_memory); }

    // Room for so many bytes and the 0 behind them.
    uint8_t* room(size_t size) {
        // Equality grows too, which keeps the byte for the 0: with 1000 of 1024 bytes used, a
        // request for 24 would fit but leave none behind it. The pointer holds until the next
        // call, since growing may move the block.
        if (_capacity - _size <= size) grow(size);
        return _memory + _size;
    }
    void add(size_t size) { _size += size; }
    ByteBuffer finish() {
        if (!_memory) return {};
        if (void* const fitted = std::realloc(_memory, _size + 1)) _memory = static_cast<uint8_t*>(fitted);
        _memory[_size] = 0;
        ByteBuffer result;
        // The block changes hands here; with a null left behind, the destructor frees nothing.
        result.takeOver(std::exchange(_memory, nullptr), _size);
        return result;
    }

private:
    void grow(size_t size) {
        // A large request may need more than the double: with 1000 of 1024 bytes used and 5000
        // asked for, the larger of 2048 and 6001 is taken.
        _capacity = std::max(std::max(_capacity * 2, FIRST_CAPACITY), _size + size + 1);
        // Kept apart from _memory, since a failed realloc leaves the old block alive and the
        // destructor must still find it.
        void* const larger = std::realloc(_memory, _capacity);
        if (!larger) throw std::bad_alloc();
        _memory = static_cast<uint8_t*>(larger);
    }

    static constexpr size_t FIRST_CAPACITY = 1024;
    uint8_t* _memory = nullptr;
    size_t _size = 0, _capacity = 0;
};

uint32_t countOf(size_t size) { return uint32_t(std::min<size_t>(size, std::numeric_limits<uint32_t>::max())); }

void write(Output& out, const std::string& text) {
    const uint32_t length = countOf(text.size());
    // The head's length is known only once it is stored, so room is taken for the longest one and
    // the text goes right behind the real one.
    uint8_t* const to = out.room(MsgPack::LONGEST_HEAD + length);
    const int head = MsgPack::storeStringHead(to, length);
    std::memcpy(to + head, text.data(), length);
    out.add(size_t(head) + length);
}

void write(Output& out, const VariantValue& value) {
    const auto head = [&out](auto store, auto content) { out.add(size_t(store(out.room(MsgPack::LONGEST_HEAD), content))); };
    const auto primitive = [&](MsgPack::Type type) {
        *out.room(1) = uint8_t(type);
        out.add(1);
    };
    switch (value.kind()) {
        case VariantValue::Byte:
        case VariantValue::Integer: return head(MsgPack::storeSigned, value.asLong());
        case VariantValue::Float:
            return head([](uint8_t* to, float real) { return MsgPack::storeReal(to, real); }, value.asFloat());
        case VariantValue::Double:
            return head([](uint8_t* to, double real) { return MsgPack::storeReal(to, real); }, value.asDouble());
        case VariantValue::Bool: return primitive(value.asBool() ? MsgPack::Type::True : MsgPack::Type::False);
        case VariantValue::Text: return write(out, value.textRef());
        case VariantValue::Vector: {
            const VariantVector& members = value.asVector();
            head(MsgPack::storeArrayHead, countOf(members.size()));
            for (const VariantValue& member : members) write(out, member);
            return;
        }
        case VariantValue::Map: {
            const VariantMap& members = value.asMap();
            head(MsgPack::storeMapHead, countOf(members.size()));
            for (const auto& [key, member] : members) {
                write(out, key);
                write(out, member);
            }
            return;
        }
        default: return primitive(MsgPack::Type::Nil);
    }
}

// --- MessagePack to values.

// Reads complete input. Each value takes a byte at least, so whatever is announced is checked against the bytes that are
// left before memory is taken for it.
class Input {
public:
    Input(const void* bytes, uint64_t size) : _at(static_cast<const uint8_t*>(bytes)), _end(_at + size) {}

    // Into a null value. False for cut, false or too deep input.
    bool read(VariantValue& out, int depth = 0) {
        // takeHead moves on, so the head's place is kept for the loads below. After a false, `out`
        // may be filled in part, and the caller drops it.
        const uint8_t* const head = _at;
        if (!takeHead()) return false;
        switch (MsgPack::formOf(*head).family) {
            case MsgPack::Family::Primitive:
                return *head == uint8_t(MsgPack::Type::Nil) || fill(out, *head == uint8_t(MsgPack::Type::True));
            case MsgPack::Family::Unsigned: return fill(out, int64_t(MsgPack::loadUnsigned(head)));
            case MsgPack::Family::Signed: return fill(out, MsgPack::loadSigned(head));
            case MsgPack::Family::Real: return fill(out, MsgPack::loadReal(head));
            case MsgPack::Family::String: {
                const uint64_t length = MsgPack::loadUnsigned(head);
                const char* const text = take(length);
                return text && fill(out, std::string(text, length));
            }
            // Bytes have no dynamic value here: they are passed over, the value stays null and the
            // reading goes on.
            case MsgPack::Family::Binary: return take(MsgPack::loadUnsigned(head));
            case MsgPack::Family::Extended: return take(MsgPack::loadUnsigned(head) + 1);
            case MsgPack::Family::Array: return readArray(MsgPack::loadUnsigned(head), out.mutableVector(), depth + 1);
            case MsgPack::Family::Map: return readMap(MsgPack::loadUnsigned(head), out.mutableMap(), depth + 1);
        }
        return false;
    }

private:
    uint64_t rest() const { return uint64_t(_end - _at); }

    const char* take(uint64_t size) {
        if (size > rest()) return nullptr;
        _at += size;
        return reinterpret_cast<const char*>(_at - size);
    }

    bool takeHead() { return rest() > 0 && take(1u + MsgPack::formOf(*_at).extra); }

    // Counts the entries that all open containers still wait for.
    bool expect(uint64_t entries, int depth) {
        // For the bytes 92 91 01 02, the outer array announces 2 entries with 3 bytes left. Its
        // first entry is then taken off, the inner array adds 1, and 2 entries wait for 2 bytes,
        // which is just enough. An empty container may lie one level below the deepest, since
        // nothing is read inside it.
        _expected += entries;
        return (entries == 0 || depth <= MsgPack::DEEPEST_NESTING) && _expected <= rest();
    }

    bool readArray(uint64_t count, VariantVector& out, int depth) {
        if (!expect(count, depth)) return false;
        out.reserve(count);
        for (; count > 0; --count) {
            // From here the entry itself is being read, so it no longer waits; only its later
            // siblings do.
            --_expected;
            if (!read(out.emplace_back(), depth)) return false;
        }
        return true;
    }

    bool readMap(uint64_t pairs, VariantMap& out, int depth) {
        if (!expect(pairs * 2, depth)) return false;
        for (; pairs > 0; --pairs) {
            _expected -= 2;
            const uint8_t* const head = _at;
            VariantValue ignored;
            if (rest() == 0) return false;
            if (MsgPack::formOf(*head).family != MsgPack::Family::String) {
                // Members without a text for a name are dropped, but both halves must be read to
                // get past them. The value is set back to null in between, as read needs it.
                if (!read(ignored, depth) || !read(ignored = {}, depth)) return false;
                continue;
            }
            if (!takeHead()) return false;
            const uint64_t length = MsgPack::loadUnsigned(head);
            const char* const key = take(length);
            if (!key) return false;
            VariantValue* const member = addMember(out, key, length);
            // The value of a repeated name is read into one that dies with this turn, so that the
            // next pair starts at the right byte.
            if (!read(member ? *member : ignored, depth)) return false;
        }
        return true;
    }

    const uint8_t* _at;
    const uint8_t* _end;
    uint64_t _expected = 0;
};

// --- Element trees.

struct MemoryStream : std::streambuf {
    MemoryStream(const void* bytes, uint64_t size) {
        char* const begin = const_cast<char*>(static_cast<const char*>(bytes));
        setg(begin, begin, begin + size);
    }
    explicit MemoryStream(ByteBuffer& room) {
        char* const begin = reinterpret_cast<char*>(room.bytes());
        setp(begin, begin + room.size());
    }
};

void write(std::streambuf& out, const MsgPack::Element& element) {
    // An element may take several calls, and one that writes nothing ends the loop. The entries
    // follow behind their container's own bytes, as MessagePack orders them.
    int64_t position = element.startSerialize();
    while (element.serialize(position, &out, std::numeric_limits<int>::max()) > 0 && position < element.getEndPos()) continue;
    if (const auto* const entries = element.getElementsVector())
        for (const auto& entry : *entries) write(out, *entry);
}

// --- JSON.

// Builds the value while the text is read. False ends the reading. Texts end at their first 0.
class Builder {
public:
    VariantValue root;

    // place is called for its effect: in an array it adds the null entry.
    bool Null() { return place(), true; }
    bool Bool(bool value) { return fill(place(), value); }
    bool Int(int value) { return fill(place(), value); }
    bool Uint(unsigned value) { return fill(place(), value); }
    bool Int64(int64_t value) { return fill(place(), value); }
    bool Uint64(uint64_t value) { return fill(place(), value); }
    // The library lets some numbers through that are too large.
    bool Double(double value) { return std::isfinite(value) && fill(place(), value); }
    bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }
    bool String(const char* text, rapidjson::SizeType length, bool) {
        return fill(place(), std::string(text, strnlen(text, length)));
    }

    bool StartObject() { return open({nullptr, &place().mutableMap()}); }
    bool Key(const char* name, rapidjson::SizeType length, bool) {
        // With {"a":1,"a":[2]}, the second name gives null here, the array goes to _ignored, and
        // the value stays 1.
        _member = addMember(*_open.back().map, name, strnlen(name, length));
        return true;
    }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool StartArray() { return open({&place().mutableVector(), nullptr}); }
    bool EndArray(rapidjson::SizeType) { return close(); }

private:
    struct Container {
        VariantVector* vector;
        VariantMap* map;
    };

    // Where the next value goes; it is null.
    VariantValue& place() {
        if (_open.empty()) return root;
        if (_open.back().vector) return _open.back().vector->emplace_back();
        // A deque leaves its entries where they are when it grows at the end, so pointers to
        // containers inside them stay good.
        return _member ? *_member : _ignored.emplace_back();
    }
    bool open(Container container) {
        _open.push_back(container);
        // The reader calls itself for each level, so this bounds its use of the stack as well.
        // Unlike in Input, an empty container counts here like any other.
        return _open.size() <= MsgPack::DEEPEST_NESTING;
    }
    bool close() {
        _open.pop_back();
        return true;
    }

    // Pointers into the tree. They stay good because only the innermost container grows; an outer
    // vector, which might move its entries, waits until the inner one is closed.
    std::vector<Container> _open;
    // A nested object changes it, which does no harm: the outer object gets a new name before its
    // next value.
    VariantValue* _member = nullptr;
    // Of names that were there before. They may hold each other's open containers, so all stay to the end.
    std::deque<VariantValue> _ignored;
};

using Writer = rapidjson::PrettyWriter<rapidjson::StringBuffer>;

void write(Writer& out, const std::string& text) { out.String(text.data(), rapidjson::SizeType(countOf(text.size()))); }

void write(Writer& out, const VariantValue& value) {
    switch (value.kind()) {
        case VariantValue::Byte:
        case VariantValue::Integer: out.Int64(value.asLong()); return;
        case VariantValue::Float:
        // A float is widened first, so 0.1f is written as 0.10000000149011612.
        case VariantValue::Double:
            // JSON has no word for the others.
            if (std::isfinite(value.asDouble()))
                out.Double(value.asDouble());
            else
                out.Null();
            return;
        case VariantValue::Bool: out.Bool(value.asBool()); return;
        case VariantValue::Text: write(out, value.textRef()); return;
        case VariantValue::Vector:
            out.StartArray();
            for (const VariantValue& member : value.asVector()) write(out, member);
            out.EndArray();
            return;
        case VariantValue::Map:
            out.StartObject();
            for (const auto& [key, member] : value.asMap()) {
                write(out, key);
                write(out, member);
            }
            out.EndObject();
            return;
        default: out.Null(); return;
    }
}

}  // namespace

ByteBuffer Json::buildMsgPackData(const VariantValue& value) {
    Output out;
    write(out, value);
    return out.finish();
}

ByteBuffer Json::buildMsgPackData(const std::unique_ptr<MsgPack::Element>& element) {
    if (!ASSERTED(element)) return buildMsgPackData(VariantValue());
    // MemoryStream cannot grow its room, so all of it is taken up front, at the size that the tree
    // gives.
    ByteBuffer data(nullptr, element->getSizeInBytes());
    MemoryStream stream(data);
    write(stream, *element);
    return data;
}

VariantValue Json::valueFromMsgPack(const void* bytes, uint64_t size) {
    VariantValue value;
    // A failed read may have filled part of the value; that is thrown away, so callers get all of
    // it or null.
    return ASSERTED(Input(bytes, size).read(value)) ? std::move(value) : VariantValue();
}

VariantValue Json::valueFromMsgPack(const ByteBuffer& data) { return valueFromMsgPack(data.bytes(), data.size()); }

VariantValue Json::valueFromMsgPack(const MsgPack::Element* element) {
    if (!ASSERTED(element)) return {};
    switch (element->getInstanceType()) {
        case MsgPack::Element::PRIMITIVE:
            if (element->getType() == uint8_t(MsgPack::Type::Nil)) return {};
            return element->getType() == uint8_t(MsgPack::Type::True);
        case MsgPack::Element::NUMBER: {
            const auto& number = static_cast<const MsgPack::Number&>(*element);
            if (number.isFloatingPoint()) return number.getValue<double>();
            return number.getValue<int64_t>();
        }
        case MsgPack::Element::STRING: return static_cast<const MsgPack::String*>(element)->stdString();
        case MsgPack::Element::ARRAY: {
            const auto& entries = *element->getElementsVector();
            VariantVector values;
            values.reserve(entries.size());
            for (const auto& entry : entries) values.push_back(valueFromMsgPack(entry.get()));
            return values;
        }
        case MsgPack::Element::MAP: {
            const auto& entries = *element->getElementsVector();
            VariantMap values;
            // Names and values take turns in one list; a last name without a value is left out.
            for (size_t i = 0; i + 1 < entries.size(); i += 2) {
                if (!entries[i] || entries[i]->getInstanceType() != MsgPack::Element::STRING) continue;
                const auto& key = static_cast<const MsgPack::String&>(*entries[i]);
                if (VariantValue* const member = addMember(values, reinterpret_cast<const char*>(key.getData()), key.getLength()))
                    *member = valueFromMsgPack(entries[i + 1].get());
            }
            return values;
        }
        default: return {};
    }
}

std::unique_ptr<MsgPack::Element> Json::buildMsgPackElement(const void* bytes, uint64_t size) {
    MemoryStream stream(bytes, size);
    std::unique_ptr<MsgPack::Element> element;
    MsgPack::Deserializer(&stream).deserialize(element, true, 0);
    ASSERTED(element);
    return element;
}

Json::Text Json::strFromValue(const VariantValue& value, bool narrowIndent) {
    rapidjson::StringBuffer buffer;
    Writer writer(buffer);
    writer.SetIndent(' ', narrowIndent ? 2 : 4);
    write(writer, value);
    const size_t size = buffer.GetSize();
    // Text gives its memory to free, so it must come from malloc. The + 1 copies the 0 that
    // GetString puts behind the text and GetSize leaves out. Without memory the result is null.
    Text text(static_cast<char*>(std::malloc(size + 1)));
    if (text) std::memcpy(text.get(), buffer.GetString(), size + 1);
    return text;
}

VariantValue Json::valueFromStr(const char* text) {
    if (!ASSERTED(text)) return {};
    // Texts are unescaped in place, in a copy of our own.
    std::string copy(text);
    // Unescaped texts are written over the copy, so it must outlive the parse. Builder makes its
    // own strings of them, so nothing points there afterwards.
    rapidjson::InsituStringStream stream(copy.data());
    rapidjson::Reader reader;
    Builder builder;
    // Unlike with MessagePack, anything but white space behind the first value makes the whole
    // text fail.
    if (!reader.Parse<rapidjson::kParseInsituFlag>(stream, builder)) return {};
    return std::move(builder.root);
}

void Json::dumpValue(const VariantValue&, const char*, ...) {}

}  // namespace talvek
