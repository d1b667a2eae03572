#include "lib/msgpack/MsgPack.h"

#include <algorithm>
#include <new>
#include <ostream>

namespace talvek::MsgPack {

namespace {

constexpr int NO_LIMIT = std::numeric_limits<int>::max();
// Of a string or binary that is being read; it doubles while the bytes keep coming.
constexpr int64_t FIRST_ROOM = 1 << 20;

template <class T, class... Arguments>
std::unique_ptr<Element> make(Arguments&&... arguments) {
    return std::unique_ptr<Element>(new (std::nothrow) T(std::forward<Arguments>(arguments)...));
}

std::unique_ptr<Element> makeFor(uint8_t type, bool buildContainers) {
    switch (formOf(type).family) {
        case Family::Primitive: return make<Primitive>();
        case Family::Unsigned:
        case Family::Signed:
        case Family::Real: return make<Number>();
        case Family::String: return make<String>();
        case Family::Binary: return make<Binary>();
        case Family::Extended: return make<Extended>();
        case Family::Array: return buildContainers ? make<Array>() : make<ArrayHeader>();
        case Family::Map: return buildContainers ? make<Map>() : make<MapHeader>();
    }
    return {};
}

// Moves the bytes of `from` that lie between `position` and `end`.
int64_t put(const uint8_t* from, int64_t& position, int64_t end, std::streambuf* stream, int maxBytes) {
    const int64_t count = std::min<int64_t>(end - position, maxBytes);
    if (count <= 0) return 0;
    const int64_t moved = stream->sputn(reinterpret_cast<const char*>(from + position), count);
    position += moved;
    return moved;
}
int64_t get(uint8_t* to, int64_t& position, int64_t end, std::streambuf* stream, int maxBytes) {
    const int64_t count = std::min<int64_t>(end - position, maxBytes);
    if (count <= 0) return 0;
    const int64_t moved = stream->sgetn(reinterpret_cast<char*>(to + position), count);
    position += moved;
    return moved;
}

int64_t roomAt(int64_t position, int64_t end) {
    int64_t room = FIRST_ROOM;
    while (room <= position) room *= 2;
    return std::min(room, end);
}

uint32_t countOf(size_t size) { return uint32_t(std::min<size_t>(size, std::numeric_limits<uint32_t>::max())); }

void fillGaps(Element::Entries& entries) {
    for (auto& entry : entries)
        if (!entry) entry = Factory();
}

// Prepares for so many entries; false for none. What is only claimed takes no memory.
bool expect(Element::Entries& entries, uint64_t count) {
    constexpr uint64_t TRUSTED_COUNT = 64;
    entries.clear();
    entries.reserve(std::min(count, TRUSTED_COUNT));
    return count > 0;
}

Element::Entries copyAll(const Element::Entries& entries) {
    Element::Entries copies;
    copies.reserve(entries.size());
    for (const auto& entry : entries) copies.push_back(entry->copy());
    return copies;
}

uint64_t sizeOfAll(const Element::Entries& entries) {
    uint64_t size = 0;
    for (const auto& entry : entries) size += entry->getSizeInBytes();
    return size;
}

void listBytes(std::ostream& out, const uint8_t* bytes, uint32_t length) {
    out << " length=" << length << " data: ";
    for (uint32_t i = 0; i < length; ++i) out << int(bytes[i]) << ' ';
    out << '>';
}

}  // namespace

std::ostream& operator<<(std::ostream& out, const Element& element) {
    element.toJSON(out);
    return out;
}

// --- Primitive

int64_t Primitive::startDeserialize(uint8_t type) {
    _type = type;
    return 1;
}
int64_t Primitive::serialize(int64_t& position, std::streambuf* stream, int maxBytes) const {
    return put(&_type, position, 1, stream, maxBytes);
}
std::unique_ptr<Element> Primitive::copy() const { return make<Primitive>(Type(_type)); }
void Primitive::toJSON(std::ostream& out) const {
    constexpr const char* NAMES[] = {"null", "undefined", "false", "true"};
    out << NAMES[_type & 3];
}

// --- Number

int64_t Number::startDeserialize(uint8_t type) {
    *_bytes = type;
    return 1;
}
int64_t Number::serialize(int64_t& position, std::streambuf* stream, int maxBytes) const {
    return put(_bytes, position, getEndPos(), stream, maxBytes);
}
int64_t Number::deserialize(int64_t& position, std::streambuf* stream, int maxBytes) {
    return get(_bytes, position, getEndPos(), stream, maxBytes);
}
std::unique_ptr<Element> Number::copy() const { return make<Number>(*this); }
void Number::toJSON(std::ostream& out) const {
    if (isFloatingPoint())
        out << getValue<double>();
    else if (isSignedInteger())
        out << getValue<int64_t>();
    else
        out << getValue<uint64_t>();
}
uint8_t Number::getType() const {
    if (formOf(*_bytes).extra > 0) return *_bytes;
    return isSignedInteger() ? NEGATIVE_FIXINT : 0;
}

// --- Headers

int64_t Header::startDeserialize(uint8_t type) {
    *_header = type;
    return 1 - getHeaderLength();
}
int64_t Header::serialize(int64_t& position, std::streambuf* stream, int maxBytes) const {
    return put(_header + getHeaderLength(), position, 0, stream, maxBytes);
}
int64_t Header::deserialize(int64_t& position, std::streambuf* stream, int maxBytes) {
    return get(_header + getHeaderLength(), position, 0, stream, maxBytes);
}
uint8_t Header::getType() const {
    const Form& form = formOf(*_header);
    if (form.extra > 0) return *_header;
    switch (form.family) {
        case Family::Map: return FIX_MAP;
        case Family::Array: return FIX_ARRAY;
        case Family::String: return FIX_STR;
        default: return *_header;
    }
}

bool Data::resize(size_t size) {
    if (size == 0) {
        std::free(std::exchange(_data, nullptr));
        return true;
    }
    void* const larger = std::realloc(_data, size);
    if (larger) _data = static_cast<uint8_t*>(larger);
    return larger;
}
int64_t Data::startDeserialize(uint8_t type) {
    resize(0);
    return Header::startDeserialize(type);
}
int64_t Data::serialize(int64_t& position, std::streambuf* stream, int maxBytes) const {
    const int64_t count = Header::serialize(position, stream, maxBytes);
    if (position < 0) return count;
    return count + put(_data, position, getEndPos(), stream, int(maxBytes - count));
}
int64_t Data::deserialize(int64_t& position, std::streambuf* stream, int maxBytes) {
    const int64_t count = Header::deserialize(position, stream, maxBytes);
    const int64_t end = getEndPos();
    if (position < 0 || position == end || count == maxBytes) return count;
    const int64_t room = roomAt(position, end);
    const bool full = position == 0 || roomAt(position - 1, end) == position;
    if (full && !resize(size_t(room))) return count;
    return count + get(_data, position, room, stream, int(maxBytes - count));
}

Binary::Binary(uint32_t length, const void* bytes) : Binary() {
    if (!resize(length)) throw std::bad_alloc();
    if (length > 0) std::memcpy(_data, bytes, length);
    storeBinaryHead(_header, length);
}
std::unique_ptr<Element> Binary::copy() const { return make<Binary>(getLength(), _data); }
void Binary::toJSON(std::ostream& out) const {
    out << "< Buffer";
    listBytes(out, _data, getLength());
}

Extended::Extended(uint8_t type, uint32_t length, const void* bytes) : Data(uint8_t(Type::Ext8)) {
    if (!resize(size_t(length) + 1)) throw std::bad_alloc();
    *_data = type;
    if (length > 0) std::memcpy(_data + 1, bytes, length);
    storeExtendedHead(_header, length);
}
std::unique_ptr<Element> Extended::copy() const { return make<Extended>(getDataType(), getLength(), getData()); }
void Extended::toJSON(std::ostream& out) const {
    out << "< Extended type=" << int(int8_t(getDataType()));
    listBytes(out, getData(), getLength());
}

String::String(const char* text) : String(countOf(std::strlen(text)), text) {}
String::String(const std::string& text) : String(countOf(text.size()), text.data()) {}
void String::init(uint32_t length, const void* bytes) {
    if (!resize(length)) throw std::bad_alloc();
    if (length > 0) std::memcpy(_data, bytes, length);
    storeStringHead(_header, length);
}
std::string String::stdString() const { return {reinterpret_cast<const char*>(_data), _data ? getLength() : 0}; }
std::unique_ptr<Element> String::copy() const { return make<String>(getLength(), _data); }
void String::toJSON(std::ostream& out) const { out << '"' << stdString() << '"'; }

std::unique_ptr<Element> ArrayHeader::copy() const { return make<ArrayHeader>(getLength()); }
void ArrayHeader::toJSON(std::ostream& out) const { out << "< Array length=" << getLength() << " >"; }
std::unique_ptr<Element> MapHeader::copy() const { return make<MapHeader>(getLength()); }
void MapHeader::toJSON(std::ostream& out) const { out << "< Map length=" << getLength() << " >"; }

// --- Array

Array::Array(Entries&& entries) : ArrayHeader(countOf(entries.size())), _entries(std::move(entries)) { fillGaps(_entries); }

const Element* Array::getEntry(size_t index) const { return index < _entries.size() ? _entries[index].get() : nullptr; }

bool Array::containerDeserialized() { return expect(_entries, getLength()); }
std::unique_ptr<Element> Array::copy() const { return make<Array>(copyAll(_entries)); }
void Array::toJSON(std::ostream& out) const {
    out << '[';
    for (size_t i = 0; i < _entries.size(); ++i) out << (i > 0 ? ", " : "") << *_entries[i];
    out << ']';
}
uint64_t Array::getSizeInBytes() const { return uint64_t(getHeaderLength()) + sizeOfAll(_entries); }

// --- Map

Map::Map(Entries&& entries) : MapHeader(countOf(entries.size() / 2)), _entries(std::move(entries)) {
    if (_entries.size() % 2 != 0) _entries.pop_back();
    fillGaps(_entries);
}
Map::Map(std::map<std::string, std::unique_ptr<Element>>&& entries) : MapHeader(countOf(entries.size())) {
    _entries.reserve(entries.size() * 2);
    for (auto& [key, value] : entries) {
        _entries.push_back(Factory(key));
        _entries.push_back(std::move(value));
    }
    fillGaps(_entries);
}

std::pair<const String*, const Element*> Map::getEntry(size_t index) const {
    const String* const key = getKey(index);
    return {key, key ? getValue(index) : nullptr};
}
const String* Map::getKey(size_t index) const {
    if (index >= _entries.size() / 2) return nullptr;
    const Element* const key = _entries[index * 2].get();
    return key && key->getInstanceType() == STRING ? static_cast<const String*>(key) : nullptr;
}
const Element* Map::getValue(size_t index) const { return index < _entries.size() / 2 ? _entries[index * 2 + 1].get() : nullptr; }
std::map<std::string, const Element*> Map::getElementsMap() const {
    std::map<std::string, const Element*> elements;
    for (size_t i = 0; i < _entries.size() / 2; ++i)
        if (const String* const key = getKey(i)) elements.emplace(key->stdString(), getValue(i));
    return elements;
}

bool Map::containerDeserialized() { return expect(_entries, uint64_t(getLength()) * 2); }
std::unique_ptr<Element> Map::copy() const { return make<Map>(copyAll(_entries)); }
void Map::toJSON(std::ostream& out) const {
    out << '{';
    for (size_t i = 0; i + 1 < _entries.size(); i += 2) out << (i > 0 ? ", " : "") << *_entries[i] << ": " << *_entries[i + 1];
    out << '}';
}
uint64_t Map::getSizeInBytes() const { return uint64_t(getHeaderLength()) + sizeOfAll(_entries); }

// --- Factory

std::unique_ptr<Element> Factory() { return make<Primitive>(); }
std::unique_ptr<Element> Factory(bool value) { return make<Primitive>(value); }
std::unique_ptr<Element> Factory(const char* text) { return make<String>(text); }
std::unique_ptr<Element> Factory(const std::string& text) { return make<String>(text); }
std::unique_ptr<Element> Factory(unsigned long long value) { return make<Number>(value); }
std::unique_ptr<Element> Factory(long long value) { return make<Number>(value); }
std::unique_ptr<Element> Factory(float value) { return make<Number>(value); }
std::unique_ptr<Element> Factory(double value) { return make<Number>(value); }

// --- Serializer

int64_t Serializer::serialize(const std::function<std::unique_ptr<Element>()>& source, int maxBytes,
                              const std::function<void(std::unique_ptr<Element>&)>& finished) {
    int64_t total = 0;
    while (maxBytes == 0 || total < maxBytes) {
        if (_stack.empty()) {
            _root = source();
            if (!_root) break;
            push(_root.get());
        }
        Place& top = _stack.back();
        const int64_t count = top.element->serialize(top.position, _stream, maxBytes == 0 ? NO_LIMIT : int(maxBytes - total));
        total += count;
        if (count == 0) break;
        if (top.position < top.element->getEndPos() || next()) continue;
        if (finished) finished(_root);
        _root.reset();
    }
    return total;
}

int64_t Serializer::serialize(std::unique_ptr<Element>& element, int maxBytes) {
    bool done = false;
    const auto source = [&] { return done ? nullptr : std::move(element); };
    return serialize(source, maxBytes, [&](std::unique_ptr<Element>& written) {
        element = std::move(written);
        done = true;
    });
}

// From a complete element to its first entry, else to the next one of the containers around it. A container's position
// is then the index of the entry at work.
bool Serializer::next() {
    if (const auto* const entries = _stack.back().element->getElementsVector(); entries && !entries->empty()) {
        push(entries->front().get());
        return true;
    }
    for (_stack.pop_back(); !_stack.empty(); _stack.pop_back()) {
        Place& container = _stack.back();
        const auto& entries = *container.element->getElementsVector();
        if (++container.position < int64_t(entries.size())) {
            push(entries[size_t(container.position)].get());
            return true;
        }
    }
    return false;
}

// --- Deserializer

int64_t Deserializer::deserialize(const std::function<bool(std::unique_ptr<Element>)>& sink, bool buildContainers, int maxBytes) {
    int64_t total = 0;
    while (!_tooDeep && (maxBytes == 0 || total < maxBytes)) {
        if (_stack.empty() || _stack.back().position >= _stack.back().element->getEndPos()) {
            const int type = _stream->sbumpc();
            if (type == std::streambuf::traits_type::eof()) break;
            ++total;
            Element* const element = place(makeFor(uint8_t(type), buildContainers));
            _stack.push_back({element, element->startDeserialize(uint8_t(type)), 0});
        } else {
            Place& top = _stack.back();
            const int64_t count =
                top.element->deserialize(top.position, _stream, maxBytes == 0 ? NO_LIMIT : int(maxBytes - total));
            total += count;
            if (count == 0) break;
        }
        Place& top = _stack.back();
        if (top.position < top.element->getEndPos()) continue;
        if (top.element->containerDeserialized()) {
            top.missing = uint64_t(static_cast<Header*>(top.element)->getLength()) *
                          (top.element->getInstanceType() == Element::MAP ? 2 : 1);
            _tooDeep = _stack.size() > DEEPEST_NESTING;
            continue;
        }
        if (!next() && sink(std::move(_root))) break;
    }
    if (_tooDeep) {
        _stack.clear();
        _root.reset();
    }
    return total;
}

int64_t Deserializer::deserialize(std::unique_ptr<Element>& element, bool buildContainers, int maxBytes) {
    const auto take = [&element](std::unique_ptr<Element> complete) {
        element = std::move(complete);
        return true;
    };
    return deserialize(take, buildContainers, maxBytes);
}

// Into the innermost open container, or as the root.
Element* Deserializer::place(std::unique_ptr<Element> element) {
    if (_stack.empty()) {
        _root = std::move(element);
        return _root.get();
    }
    Place& container = _stack.back();
    --container.missing;
    auto& entries = *container.element->getElementsVector();
    entries.push_back(std::move(element));
    return entries.back().get();
}

// Leaves what is complete; false when that was all.
bool Deserializer::next() {
    while (!_stack.empty() && _stack.back().missing == 0) _stack.pop_back();
    return !_stack.empty();
}

}  // namespace talvek::MsgPack
