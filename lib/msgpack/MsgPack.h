#pragma once

#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <iosfwd>
#include <limits>
#include <map>
#include <memory>
#include <streambuf>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "lib/msgpack/Wire.h"

// MessagePack documents as trees of elements, written and read in slices: a serializer or deserializer stops when its
// budget, the stream's room or the stream's data end, and goes on from there at the next call. Whole documents that only
// have to become values take the shorter road through `Json`.
namespace talvek::MsgPack {

// Holds its bytes as they travel, and owns all below it. Positions count an element's own bytes: those of a header are
// negative, data begin at 0.
class Element {
public:
    using Entries = std::vector<std::unique_ptr<Element>>;
    enum InstanceType { PRIMITIVE, OTHER, NUMBER, STRING, ARRAY, MAP };

    virtual int64_t startSerialize() const = 0;
    // Takes the first byte, which the stream has already given.
    virtual int64_t startDeserialize(uint8_t type) = 0;
    // From `position` on, at most `maxBytes`; both give the number of bytes moved and advance the position.
    virtual int64_t serialize(int64_t& position, std::streambuf* stream, int maxBytes) const = 0;
    virtual int64_t deserialize(int64_t& position, std::streambuf* stream, int maxBytes) = 0;
    // Called when the element's own bytes are complete: true when entries are to follow.
    virtual bool containerDeserialized() { return false; }
    // Null for all but arrays and maps; a map's keys and values alternate.
    virtual Entries* getElementsVector() { return nullptr; }
    const Entries* getElementsVector() const { return const_cast<Element*>(this)->getElementsVector(); }
    virtual int64_t getEndPos() const = 0;
    virtual ~Element() = default;
    virtual std::unique_ptr<Element> copy() const = 0;
    // For people: texts are not escaped.
    virtual void toJSON(std::ostream& out) const = 0;
    // The first byte, without the small value or length in it.
    virtual uint8_t getType() const = 0;
    virtual uint64_t getSizeInBytes() const = 0;
    virtual int getInstanceType() const { return OTHER; }
};

std::ostream& operator<<(std::ostream& out, const Element& element);

// Nil, false, true, or the code that the standard never assigned.
class Primitive : public Element {
public:
    Primitive() = default;
    explicit Primitive(bool value) : _type(uint8_t(value ? Type::True : Type::False)) {}
    explicit Primitive(Type type) : _type(uint8_t(type)) {}

    int64_t startSerialize() const override { return 0; }
    int64_t startDeserialize(uint8_t type) override;
    int64_t serialize(int64_t& position, std::streambuf* stream, int maxBytes) const override;
    int64_t deserialize(int64_t&, std::streambuf*, int) override { return 0; }
    int64_t getEndPos() const override { return 1; }
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
    uint8_t getType() const override { return _type; }
    uint64_t getSizeInBytes() const override { return 1; }
    int getInstanceType() const override { return PRIMITIVE; }

private:
    uint8_t _type = uint8_t(Type::Nil);
};

class Number : public Element {
public:
    Number() = default;
    explicit Number(unsigned long long value) { storeUnsigned(_bytes, value); }
    explicit Number(long long value) { storeSigned(_bytes, value); }
    explicit Number(float value) { storeReal(_bytes, value); }
    explicit Number(double value) { storeReal(_bytes, value); }

    bool isUnsignedInteger() const { return formOf(*_bytes).family == Family::Unsigned; }
    bool isSignedInteger() const { return formOf(*_bytes).family == Family::Signed; }
    bool isFloatingPoint() const { return formOf(*_bytes).family == Family::Real; }
    // Integers keep their low bits; reals are cut toward zero and held to the range.
    template <class T>
    T getValue() const {
        if (!isFloatingPoint()) return isSignedInteger() ? T(loadSigned(_bytes)) : T(loadUnsigned(_bytes));
        const double value = loadReal(_bytes);
        if constexpr (std::is_integral_v<T>) {
            using Limits = std::numeric_limits<T>;
            if (std::isnan(value)) return 0;
            if (value <= double(Limits::min())) return Limits::min();
            if (value >= double(Limits::max())) return Limits::max();
        }
        return T(value);
    }

    int64_t startSerialize() const override { return 0; }
    int64_t startDeserialize(uint8_t type) override;
    int64_t serialize(int64_t& position, std::streambuf* stream, int maxBytes) const override;
    int64_t deserialize(int64_t& position, std::streambuf* stream, int maxBytes) override;
    int64_t getEndPos() const override { return 1 + formOf(*_bytes).extra; }
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
    uint8_t getType() const override;
    uint64_t getSizeInBytes() const override { return uint64_t(getEndPos()); }
    int getInstanceType() const override { return NUMBER; }

private:
    uint8_t _bytes[LONGEST_HEAD] = {};
};

// What begins with a length.
class Header : public Element {
public:
    virtual int getHeaderLength() const { return 1 + formOf(*_header).extra; }
    // Entries of an array, pairs of a map, bytes of all others; an extension's type byte is not counted.
    virtual uint32_t getLength() const { return uint32_t(loadUnsigned(_header)); }

    int64_t startSerialize() const override { return -getHeaderLength(); }
    int64_t startDeserialize(uint8_t type) override;
    int64_t serialize(int64_t& position, std::streambuf* stream, int maxBytes) const override;
    int64_t deserialize(int64_t& position, std::streambuf* stream, int maxBytes) override;
    int64_t getEndPos() const override { return 0; }
    uint8_t getType() const override;
    uint64_t getSizeInBytes() const override { return uint64_t(getHeaderLength() + getEndPos()); }

protected:
    explicit Header(uint8_t type) : _header{type} {}
    uint8_t _header[5];
};

// A header with bytes behind it. While they arrive, memory grows with them, whatever the header claims.
class Data : public Header {
public:
    int64_t startDeserialize(uint8_t type) override;
    int64_t serialize(int64_t& position, std::streambuf* stream, int maxBytes) const override;
    int64_t deserialize(int64_t& position, std::streambuf* stream, int maxBytes) override;
    int64_t getEndPos() const override { return getLength(); }

protected:
    using Header::Header;
    ~Data() override { std::free(_data); }
    Data(const Data&) = delete;
    Data& operator=(const Data&) = delete;
    // What was there before stays; a size of 0 frees it.
    bool resize(size_t size);

    uint8_t* _data = nullptr;
};

class Binary : public Data {
public:
    Binary() : Data(uint8_t(Type::Bin8)) {}
    Binary(uint32_t length, const void* bytes);
    const uint8_t* getData() const { return _data; }

    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
};

class Extended : public Data {
public:
    Extended() : Extended(0, 0, nullptr) {}
    Extended(uint8_t type, uint32_t length, const void* bytes);
    uint8_t getDataType() const { return *_data; }
    const uint8_t* getData() const { return _data + 1; }

    int64_t getEndPos() const override { return 1 + int64_t(getLength()); }
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
};

class String : public Data {
public:
    String() : Data(FIX_STR) {}
    String(uint32_t length, const void* bytes) : String() { init(length, bytes); }
    explicit String(const char* text);
    explicit String(const std::string& text);
    void init(uint32_t length, const void* bytes);
    const uint8_t* getData() const { return _data; }
    std::string stdString() const;

    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
    int getInstanceType() const override { return STRING; }
};

// Announces entries that follow as elements of their own.
class ArrayHeader : public Header {
public:
    explicit ArrayHeader(uint32_t count = 0) : Header(0) { storeArrayHead(_header, count); }
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
};

class MapHeader : public Header {
public:
    explicit MapHeader(uint32_t pairs = 0) : Header(0) { storeMapHead(_header, pairs); }
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
};

// No entry of an array or map is ever missing: an empty pointer given to it becomes nil.
class Array : public ArrayHeader {
public:
    Array() = default;
    explicit Array(Entries&& entries);
    // Null beyond the end.
    const Element* getEntry(size_t index) const;

    bool containerDeserialized() override;
    Entries* getElementsVector() override { return &_entries; }
    using Element::getElementsVector;
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
    uint64_t getSizeInBytes() const override;
    int getInstanceType() const override { return ARRAY; }

private:
    Entries _entries;
};

class Map : public MapHeader {
public:
    Map() = default;
    // Keys and values by turns; an odd last one is dropped.
    explicit Map(Entries&& entries);
    explicit Map(std::map<std::string, std::unique_ptr<Element>>&& entries);

    // Null where there is no such pair, or where its key is no text.
    std::pair<const String*, const Element*> getEntry(size_t index) const;
    const String* getKey(size_t index) const;
    const Element* getValue(size_t index) const;
    // The pairs whose keys are texts; of equal keys the first counts.
    std::map<std::string, const Element*> getElementsMap() const;

    bool containerDeserialized() override;
    Entries* getElementsVector() override { return &_entries; }
    using Element::getElementsVector;
    std::unique_ptr<Element> copy() const override;
    void toJSON(std::ostream& out) const override;
    uint64_t getSizeInBytes() const override;
    int getInstanceType() const override { return MAP; }

private:
    Entries _entries;
};

// Elements for values; empty when memory has run out.
std::unique_ptr<Element> Factory();
std::unique_ptr<Element> Factory(bool value);
std::unique_ptr<Element> Factory(const char* text);
std::unique_ptr<Element> Factory(const std::string& text);
std::unique_ptr<Element> Factory(unsigned long long value);
std::unique_ptr<Element> Factory(long long value);
std::unique_ptr<Element> Factory(float value);
std::unique_ptr<Element> Factory(double value);

// Writes elements into a stream. A `maxBytes` of 0 sets no limit.
class Serializer {
public:
    explicit Serializer(std::streambuf* stream) : _stream(stream) {}

    // Asks `source` for element after element until it gives none; `finished` may keep each one. Gives the bytes written.
    int64_t serialize(const std::function<std::unique_ptr<Element>()>& source, int maxBytes,
                      const std::function<void(std::unique_ptr<Element>&)>& finished = {});
    // Holds the element until it is written; call again, with the empty pointer, to go on.
    int64_t serialize(std::unique_ptr<Element>& element, int maxBytes);

private:
    struct Place {
        Element* element;
        int64_t position;
    };
    void push(Element* element) { _stack.push_back({element, element->startSerialize()}); }
    bool next();

    std::streambuf* _stream;
    std::unique_ptr<Element> _root;
    std::vector<Place> _stack;
};

// Reads elements from a stream, which may have only a part of them yet. A `maxBytes` of 0 sets no limit. After a document
// that is nested too deeply it reads nothing more.
class Deserializer {
public:
    explicit Deserializer(std::streambuf* stream) : _stream(stream) {}

    // Hands over each complete element; true from `sink` ends the call. Without `buildContainers` an array or map comes as a
    // lone header, then its entries. Gives the bytes read.
    int64_t deserialize(const std::function<bool(std::unique_ptr<Element>)>& sink, bool buildContainers, int maxBytes);
    // Stops after the first element; `element` stays as it is until there is one.
    int64_t deserialize(std::unique_ptr<Element>& element, bool buildContainers, int maxBytes);

private:
    struct Place {
        Element* element;
        int64_t position;
        uint64_t missing;  // entries to come
    };
    Element* place(std::unique_ptr<Element> element);
    bool next();

    std::streambuf* _stream;
    std::unique_ptr<Element> _root;
    std::vector<Place> _stack;
    bool _tooDeep = false;
};

}  // namespace talvek::MsgPack
