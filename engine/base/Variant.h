#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class VariantVector;
class VariantMap;
class VariantIntMap;

namespace detail {
// An owned container on the heap, copied with its content: keeps a `VariantValue` at 40 bytes.
template <class T>
class Box {
public:
    explicit Box(T content) : _content(new T(std::move(content))) {}
    Box(const Box& other) : _content(new T(*other._content)) {}
    Box(Box&& other) noexcept : _content(std::exchange(other._content, nullptr)) {}
    Box& operator=(Box other) noexcept {
        std::swap(_content, other._content);
        return *this;
    }
    ~Box() { delete _content; }
    T& operator*() const { return *_content; }

private:
    T* _content;
};
}  // namespace detail

// The dynamic value in which requests, answers, saves and configuration travel. Copies are deep, moves are cheap and
// leave null behind. Reading never fails and never changes the value: another kind is converted.
class VariantValue {
public:
    // The numbers are part of the interface.
    enum Kind { Null, Byte, Integer, Float, Double, Bool, Text, Vector, Map, IntMap };

    VariantValue() noexcept = default;
    VariantValue(bool value) : _value(value) {}
    VariantValue(uint8_t value) : _value(value) {}
    template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
    VariantValue(T value) : _value(static_cast<int64_t>(value)) {}
    VariantValue(float value) : _value(value) {}
    VariantValue(double value) : _value(value) {}
    VariantValue(const char* text) : _value(std::string(text ? text : "")) {}
    VariantValue(std::string text) : _value(std::move(text)) {}
    VariantValue(VariantVector values);
    VariantValue(VariantMap values);
    VariantValue(VariantIntMap values);
    // Any other pointer would silently become a bool.
    template <class T, std::enable_if_t<std::is_pointer_v<T> && !std::is_convertible_v<T, const char*>, int> = 0>
    VariantValue(T) = delete;
    VariantValue(std::nullptr_t) = delete;

    VariantValue(const VariantValue& other);
    VariantValue(VariantValue&& other) noexcept;
    VariantValue& operator=(const VariantValue& other);
    VariantValue& operator=(VariantValue&& other) noexcept;
    ~VariantValue();

    Kind kind() const { return static_cast<Kind>(_value.index()); }
    bool isNull() const { return kind() == Null; }
    // The one shared null, never destroyed.
    static const VariantValue& null();

    // Reals are cut toward zero and held to the range; texts give their leading digits; containers and null give 0.
    int64_t asLong() const;
    // The low 32 bits of `asLong`.
    int asInt() const { return static_cast<int>(static_cast<uint32_t>(asLong())); }
    double asDouble() const;
    float asFloat() const { return static_cast<float>(asDouble()); }
    // True for any number other than 0: the text "1" is true, the text "true" is false.
    bool asBool() const { return asDouble() != 0; }
    std::string asString() const;

    // The text without a copy; another kind gives an empty text.
    const std::string& textRef() const;
    // Another kind reads as an empty container.
    const VariantVector& asVector() const;
    const VariantMap& asMap() const;
    // The container to change or move out; another kind is first replaced by an empty one.
    VariantVector& mutableVector();
    VariantMap& mutableMap();

private:
    std::variant<std::monostate, uint8_t, int64_t, float, double, bool, std::string, detail::Box<VariantVector>,
                 detail::Box<VariantMap>, detail::Box<VariantIntMap>>
        _value;
};

// A list of values. Copy it with `=` or parentheses: braces make a list that holds the list.
class VariantVector : public std::vector<VariantValue> {
public:
    using std::vector<VariantValue>::vector;
    // Null outside the range.
    const VariantValue& at(size_t index) const { return index < size() ? (*this)[index] : VariantValue::null(); }
};

// Values by name, in ascending byte order of the names. A literal is looked up without building a text.
class VariantMap : public std::map<std::string, VariantValue, std::less<>> {
public:
    using std::map<std::string, VariantValue, std::less<>>::map;
    template <class Key>
    bool has(const Key& key) const {
        return find(key) != end();
    }
    // Null for an absent key.
    template <class Key>
    const VariantValue& at(const Key& key) const {
        const auto found = find(key);
        return found != end() ? found->second : VariantValue::null();
    }
};

class VariantIntMap : public std::map<int, VariantValue> {
public:
    using std::map<int, VariantValue>::map;
};

inline VariantValue::VariantValue(const VariantValue& other) = default;
inline VariantValue::VariantValue(VariantValue&& other) noexcept : _value(std::move(other._value)) {
    other._value.emplace<std::monostate>();
}
inline VariantValue& VariantValue::operator=(const VariantValue& other) { return *this = VariantValue(other); }
inline VariantValue& VariantValue::operator=(VariantValue&& other) noexcept {
    if (this == &other) return *this;
    // The old content may own `other`, so it goes last.
    const auto old = std::move(_value);
    _value = std::move(other._value);
    other._value.emplace<std::monostate>();
    return *this;
}
inline VariantValue::~VariantValue() = default;

static_assert(sizeof(VariantValue) == 40);
static_assert(std::is_nothrow_move_constructible_v<VariantValue> && std::is_nothrow_move_assignable_v<VariantValue>);

}  // namespace engine
