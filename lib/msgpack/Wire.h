/*
 * Encodes and decodes the heads of MessagePack values, meaning the first byte plus the big-endian
 * bytes that complete a number or a length. Reading goes through a table of 256 entries built at
 * compile time: `formOf` looks up the first byte, and the `load...` functions use the entry to
 * choose how many further bytes to combine. Writing goes the other way: the `store...Head`,
 * `storeUnsigned` and `storeSigned` functions pick the shortest form of their family that holds
 * the value. Callers supply the buffers, and no function here checks their size. Payload bytes and
 * entries are left to the callers.
 */
#pragma once

#include <array>
#include <cstdint>
#include <cstring>

// The MessagePack format itself: what a first byte announces, and which form a value is written in. All readers and
// writers go through it.
namespace talvek::MsgPack {

// First bytes that stand for one form each.
enum class Type : uint8_t {
    // Codes count up by one from here, and their order matters: `makeForms` and
    // `storeExtendedHead` reach the wider variants by adding to the first code of a group.
    // `Uint64`, for instance, is `Uint8` + 3 = 0xCF.
    Nil = 0xC0,
    Undefined,  // never assigned by the standard
    False,
    True,
    Bin8,
    Bin16,
    Bin32,
    Ext8,
    Ext16,
    Ext32,
    Float32,
    Float64,
    Uint8,
    Uint16,
    Uint32,
    Uint64,
    Int8,
    Int16,
    Int32,
    Int64,
    FixExt1,
    FixExt2,
    FixExt4,
    FixExt8,
    FixExt16,
    Str8,
    Str16,
    Str32,
    Array16,
    Array32,
    Map16,
    Map32
};
// First bytes that carry a small value or length in their low bits.
constexpr uint8_t FIX_MAP = 0x80, FIX_ARRAY = 0x90, FIX_STR = 0xA0, NEGATIVE_FIXINT = 0xE0;

enum class Family : uint8_t { Primitive, Unsigned, Signed, Real, String, Binary, Extended, Array, Map };

// What a first byte announces. A number's value or a length stands in `extra` further bytes; without any it is `fixed`.
struct Form {
    Family family = Family::Primitive;
    // 0, 1, 2, 4 or 8. One more than this is the length of the whole head.
    uint8_t extra = 0;
    // Holds a negative fixint as its whole first byte, so a reader must cast it to `int8_t` to get
    // the sign back.
    uint8_t fixed = 0;
};

// Arrays and maps within each other; documents beyond it are refused, since whoever walks a tree recurses.
constexpr int DEEPEST_NESTING = 256;
// One first byte and a 64-bit number. Heads that carry a length need at most 5, as lengths end at
// 32 bits.
constexpr int LONGEST_HEAD = 9;

// --- Big-endian numbers.

template <class T>
T load(const uint8_t* from) {
    T value = 0;
    // Each round moves the earlier bytes up and adds the next below them: 0x01, 0x02 gives 0x0102
    // = 258. Bytes are read singly, so neither alignment nor the machine's byte order matters.
    for (size_t i = 0; i < sizeof(T); ++i) value = T(uint64_t(value) << 8 | from[i]);
    return value;
}
template <class T>
void store(uint8_t* to, T value) {
    // Fills from the last byte backwards, lowest bits first, so the highest byte ends up in front.
    for (size_t i = sizeof(T); i-- > 0; value = T(uint64_t(value) >> 8)) to[i] = uint8_t(value);
}

inline uint8_t loadUint8(const uint8_t* from) { return *from; }
inline int8_t loadInt8(const uint8_t* from) { return int8_t(*from); }
inline uint16_t loadUint16(const uint8_t* from) { return load<uint16_t>(from); }
// Signed loads assemble the unsigned pattern first and then reinterpret it: 0xFF, 0xFE becomes
// 65534, then -2.
inline int16_t loadInt16(const uint8_t* from) { return int16_t(loadUint16(from)); }
inline uint32_t loadUint32(const uint8_t* from) { return load<uint32_t>(from); }
inline int32_t loadInt32(const uint8_t* from) { return int32_t(loadUint32(from)); }
inline uint64_t loadUint64(const uint8_t* from) { return load<uint64_t>(from); }
inline int64_t loadInt64(const uint8_t* from) { return int64_t(loadUint64(from)); }
inline float loadFloat32(const uint8_t* from) {
    const uint32_t bits = loadUint32(from);
    float value;
    // Copies the bit pattern; a cast would convert the integer's value instead.
    std::memcpy(&value, &bits, sizeof value);
    return value;
}
inline double loadFloat64(const uint8_t* from) {
    const uint64_t bits = loadUint64(from);
    double value;
    std::memcpy(&value, &bits, sizeof value);
    return value;
}

inline void storeUint8(uint8_t* to, uint8_t value) { *to = value; }
inline void storeInt8(uint8_t* to, int8_t value) { *to = uint8_t(value); }
inline void storeUint16(uint8_t* to, uint16_t value) { store(to, value); }
inline void storeInt16(uint8_t* to, int16_t value) { store(to, uint16_t(value)); }
inline void storeUint32(uint8_t* to, uint32_t value) { store(to, value); }
inline void storeInt32(uint8_t* to, int32_t value) { store(to, uint32_t(value)); }
inline void storeUint64(uint8_t* to, uint64_t value) { store(to, value); }
inline void storeInt64(uint8_t* to, int64_t value) { store(to, uint64_t(value)); }
inline void storeFloat32(uint8_t* to, float value) {
    uint32_t bits;
    std::memcpy(&bits, &value, sizeof bits);
    store(to, bits);
}
inline void storeFloat64(uint8_t* to, double value) {
    uint64_t bits;
    std::memcpy(&bits, &value, sizeof bits);
    store(to, bits);
}

// --- Reading a head: the first byte and its extra bytes.

namespace detail {
// Entries that no loop touches keep the defaults of `Form`, which is right for 0xC0 to 0xC3:
// primitives with no extra bytes.
constexpr std::array<Form, 256> makeForms() {
    std::array<Form, 256> forms{};
    for (int type = 0; type < 0x80; ++type) forms[type] = {Family::Unsigned, 0, uint8_t(type)};
    for (int type = FIX_MAP; type < FIX_ARRAY; ++type) forms[type] = {Family::Map, 0, uint8_t(type & 15)};
    for (int type = FIX_ARRAY; type < FIX_STR; ++type) forms[type] = {Family::Array, 0, uint8_t(type & 15)};
    // Strings have five low bits for the length, hence the mask 31 where maps and arrays use 15:
    // 0xA5 is a string of 5 bytes.
    for (int type = FIX_STR; type < int(Type::Nil); ++type) forms[type] = {Family::String, 0, uint8_t(type & 31)};
    for (int type = NEGATIVE_FIXINT; type < 0x100; ++type) forms[type] = {Family::Signed, 0, uint8_t(type)};
    const auto sizes = [&forms](Type first, Family family, int count, int extra) {
        // Each next code doubles the width: from `Uint8` with `extra` 1 come 1, 2, 4 and 8 bytes.
        for (int i = 0; i < count; ++i) forms[int(first) + i] = {family, uint8_t(extra << i), 0};
    };
    sizes(Type::Bin8, Family::Binary, 3, 1);
    sizes(Type::Ext8, Family::Extended, 3, 1);
    sizes(Type::Float32, Family::Real, 2, 4);
    sizes(Type::Uint8, Family::Unsigned, 4, 1);
    sizes(Type::Int8, Family::Signed, 4, 1);
    sizes(Type::Str8, Family::String, 3, 1);
    sizes(Type::Array16, Family::Array, 2, 2);
    sizes(Type::Map16, Family::Map, 2, 2);
    // The payload sizes 1, 2, 4, 8 and 16 follow from the code alone, so they go into `fixed` and
    // no length bytes are read.
    for (int i = 0; i < 5; ++i) forms[int(Type::FixExt1) + i] = {Family::Extended, 0, uint8_t(1 << i)};
    return forms;
}
inline constexpr std::array<Form, 256> FORMS = makeForms();
}  // namespace detail

// A `uint8_t` index can't leave the 256 entries, so any byte from a stream may be looked up.
inline const Form& formOf(uint8_t type) { return detail::FORMS[type]; }

// Of a number, or the length of anything else. `head` begins with the first byte.
inline uint64_t loadUnsigned(const uint8_t* head) {
    // The caller must already have all `extra` bytes in `head`; only the first byte is needed to
    // learn how many.
    const Form& form = formOf(*head);
    switch (form.extra) {
        case 1: return loadUint8(head + 1);
        case 2: return loadUint16(head + 1);
        case 4: return loadUint32(head + 1);
        case 8: return loadUint64(head + 1);
        default: return form.fixed;
    }
}
inline int64_t loadSigned(const uint8_t* head) {
    const Form& form = formOf(*head);
    switch (form.extra) {
        case 1: return loadInt8(head + 1);
        case 2: return loadInt16(head + 1);
        case 4: return loadInt32(head + 1);
        case 8: return loadInt64(head + 1);
        // 0xE0 comes back as -32. Positive fixints, which `storeSigned` also writes, stay below
        // 0x80 and pass through unchanged.
        default: return int8_t(form.fixed);
    }
}
// Meant for heads of the `Real` family only: whatever doesn't have 4 extra bytes is read as a
// 64-bit float.
inline double loadReal(const uint8_t* head) { return formOf(*head).extra == 4 ? loadFloat32(head + 1) : loadFloat64(head + 1); }

// --- Writing a head, at most `LONGEST_HEAD` bytes; each gives the number of bytes written.

namespace detail {
template <class T>
int storeHead(uint8_t* to, Type type, T value) {
    *to = uint8_t(type);
    // The width of `T` sets how many bytes follow, so callers cast the value to the type that
    // matches the code.
    store(to + 1, value);
    return 1 + int(sizeof(T));
}
}  // namespace detail

inline int storeUnsigned(uint8_t* to, uint64_t value) {
    // Below 0x80 the value is its own first byte. The comma expression stores it, then returns the
    // length 1.
    if (value < 0x80) return *to = uint8_t(value), 1;
    if (value <= 0xFF) return detail::storeHead(to, Type::Uint8, uint8_t(value));
    if (value <= 0xFFFF) return detail::storeHead(to, Type::Uint16, uint16_t(value));
    if (value <= 0xFFFFFFFF) return detail::storeHead(to, Type::Uint32, uint32_t(value));
    return detail::storeHead(to, Type::Uint64, value);
}
// Signed numbers never take an unsigned form: 128 needs 16 bits.
inline int storeSigned(uint8_t* to, int64_t value) {
    // -32 to -1 become 0xE0 to 0xFF through the cast. Values from 0 to 127 share the unsigned
    // fixint form, so a reader finds them in the `Unsigned` family.
    if (value >= -32 && value < 0x80) return *to = uint8_t(value), 1;
    // A value fits a width if narrowing leaves it unchanged: -33 does and is written as 0xD0,
    // 0xDF, while 200 would turn into -56 and moves on to 16 bits.
    if (value == int8_t(value)) return detail::storeHead(to, Type::Int8, uint8_t(value));
    if (value == int16_t(value)) return detail::storeHead(to, Type::Int16, uint16_t(value));
    if (value == int32_t(value)) return detail::storeHead(to, Type::Int32, uint32_t(value));
    return detail::storeHead(to, Type::Int64, uint64_t(value));
}
// Keeps the precision it is given: a `float` takes 5 bytes, a `double` 9, even if its value would
// fit the shorter form.
inline int storeReal(uint8_t* to, float value) {
    *to = uint8_t(Type::Float32);
    storeFloat32(to + 1, value);
    return 5;
}
inline int storeReal(uint8_t* to, double value) {
    *to = uint8_t(Type::Float64);
    storeFloat64(to + 1, value);
    return 9;
}
inline int storeStringHead(uint8_t* to, uint32_t length) {
    // The length fits in the low five bits, which are clear in `FIX_STR`: 31 gives 0xBF, while 32
    // takes two bytes, 0xD9, 0x20.
    if (length < 32) return *to = uint8_t(FIX_STR | length), 1;
    if (length <= 0xFF) return detail::storeHead(to, Type::Str8, uint8_t(length));
    if (length <= 0xFFFF) return detail::storeHead(to, Type::Str16, uint16_t(length));
    return detail::storeHead(to, Type::Str32, length);
}
inline int storeBinaryHead(uint8_t* to, uint32_t length) {
    // Binary has no form with the length inside the first byte, so even an empty one takes two
    // bytes.
    if (length <= 0xFF) return detail::storeHead(to, Type::Bin8, uint8_t(length));
    if (length <= 0xFFFF) return detail::storeHead(to, Type::Bin16, uint16_t(length));
    return detail::storeHead(to, Type::Bin32, length);
}
// The extension's type byte follows, then the payload of this length.
inline int storeExtendedHead(uint8_t* to, uint32_t length) {
    // Only exact powers of two up to 16 have a code of their own. Lengths such as 0 or 3 fall
    // through to `Ext8`.
    for (int i = 0; i < 5; ++i)
        if (length == 1u << i) return *to = uint8_t(int(Type::FixExt1) + i), 1;
    if (length <= 0xFF) return detail::storeHead(to, Type::Ext8, uint8_t(length));
    if (length <= 0xFFFF) return detail::storeHead(to, Type::Ext16, uint16_t(length));
    return detail::storeHead(to, Type::Ext32, length);
}
inline int storeArrayHead(uint8_t* to, uint32_t count) {
    // 15 entries give the single byte 0x9F; 16 take three, 0xDC, 0x00, 0x10, as arrays have no
    // form with an 8-bit count.
    if (count < 16) return *to = uint8_t(FIX_ARRAY | count), 1;
    if (count <= 0xFFFF) return detail::storeHead(to, Type::Array16, uint16_t(count));
    return detail::storeHead(to, Type::Array32, count);
}
// Counts pairs, so twice as many elements follow the head.
inline int storeMapHead(uint8_t* to, uint32_t pairs) {
    if (pairs < 16) return *to = uint8_t(FIX_MAP | pairs), 1;
    if (pairs <= 0xFFFF) return detail::storeHead(to, Type::Map16, uint16_t(pairs));
    return detail::storeHead(to, Type::Map32, pairs);
}

}  // namespace talvek::MsgPack
