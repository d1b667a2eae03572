/*
 * Converts a stored value to whatever type the caller asks for. Kinds that do not fit give 0, an
 * empty text or an empty container instead of an error, and numbers too large for the target are
 * clamped. The reading accessors leave the value as it is, whereas the mutable ones first replace
 * any other kind with an empty container. Text is parsed by hand up to the digits, which
 * `std::from_chars` then reads.
 */
#include "engine/base/Variant.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace engine {

namespace {

// Real numbers are written and read with this many decimals at the most.
constexpr int READ_DECIMALS = 7;
constexpr int FLOAT_DECIMALS = 7;
constexpr int DOUBLE_DECIMALS = 16;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

// The checks come first because casting NaN or an out-of-range value is undefined. 2^63 itself is
// already one too many, hence `>=`. Fractions are cut off: -2.9 gives -2.
int64_t toLong(double value) {
    if (std::isnan(value)) return 0;
    if (value >= 0x1p63) return std::numeric_limits<int64_t>::max();
    if (value <= -0x1p63) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(value);
}

// Blanks, a sign, then what `std::from_chars` understands.
struct NumberStart {
    const char* position;
    bool negative = false;
    // The sign is taken off here because `std::from_chars` knows no plus sign and reads no minus
    // into an unsigned number.
    NumberStart(const char* from, const char* end) : position(from) {
        while (position != end && isBlank(*position)) ++position;
        if (position != end && (*position == '-' || *position == '+')) negative = *position++ == '-';
    }
};

int64_t toLong(const std::string& text) {
    const char* const end = text.data() + text.size();
    const NumberStart start(text.data(), end);
    uint64_t digits = 0;
    const auto result = std::from_chars(start.position, end, digits);
    // The magnitude of the smallest int64_t, one more than the largest can hold. Negation happens
    // unsigned, so that this value does not overflow; without a minus it is clamped to the
    // maximum.
    constexpr uint64_t LIMIT = uint64_t(1) << 63;
    if (result.ec == std::errc::result_out_of_range || digits > LIMIT) digits = LIMIT;
    if (start.negative) return static_cast<int64_t>(0 - digits);
    return digits == LIMIT ? std::numeric_limits<int64_t>::max() : static_cast<int64_t>(digits);
}

double toDouble(const std::string& text) {
    const char* const end = text.data() + text.size();
    const NumberStart start(text.data(), end);
    const char* at = start.position;
    // Collects a cleaned copy of the number. Surplus decimals are dropped but still passed over,
    // so that an exponent behind them is found: "1.123456789e2" becomes "1.1234567e2".
    std::string number;
    while (at != end && isDigit(*at)) number += *at++;
    if (at != end && *at == '.') {
        number += *at++;
        for (int decimals = 0; at != end && isDigit(*at); ++at)
            if (decimals++ < READ_DECIMALS) number += *at;
    }
    if (number.empty() || number == ".") return 0;
    if (at != end && (*at == 'e' || *at == 'E')) {
        // The exponent counts only if a digit follows, so "5em" reads as 5.
        const char* digits = at + 1;
        if (digits != end && (*digits == '-' || *digits == '+')) ++digits;
        if (digits != end && isDigit(*digits)) {
            number += 'e';
            if (at[1] == '-') number += '-';
            while (digits != end && isDigit(*digits)) number += *digits++;
        }
    }
    double value = 0;
    const auto result = std::from_chars(number.data(), number.data() + number.size(), value);
    // `value` is left untouched in this case, so the exponent's sign decides: "1e-999" gives 0,
    // "1e999" the largest double.
    if (result.ec == std::errc::result_out_of_range)
        value = number.find("e-") != std::string::npos ? 0 : std::numeric_limits<double>::max();
    return start.negative ? -value : value;
}

std::string fixed(double value, int decimals) {
    // Enough for the longest result: a sign, 309 digits, the point and 16 decimals.
    char text[400];
    const auto result = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, decimals);
    return {text, result.ptr};
}

template <class T>
const T& shared() {
    // One object per type, never destroyed, so references to it stay valid to the end of the
    // process.
    static const T* const instance = new T;
    return *instance;
}

}  // namespace

VariantValue::VariantValue(VariantVector values) : _value(detail::Box(std::move(values))) {}
VariantValue::VariantValue(VariantMap values) : _value(detail::Box(std::move(values))) {}
VariantValue::VariantValue(VariantIntMap values) : _value(detail::Box(std::move(values))) {}

const VariantValue& VariantValue::null() { return shared<VariantValue>(); }

int64_t VariantValue::asLong() const {
    switch (kind()) {
        case Byte: return std::get<Byte>(_value);
        case Integer: return std::get<Integer>(_value);
        case Float: return toLong(std::get<Float>(_value));
        case Double: return toLong(std::get<Double>(_value));
        case Bool: return std::get<Bool>(_value);
        case Text: return toLong(std::get<Text>(_value));
        default: return 0;
    }
}

double VariantValue::asDouble() const {
    switch (kind()) {
        case Float: return std::get<Float>(_value);
        case Double: return std::get<Double>(_value);
        case Text: return toDouble(std::get<Text>(_value));
        // Bytes, integers and booleans take the way through `asLong`, which also supplies the 0
        // for containers.
        default: return static_cast<double>(asLong());
    }
}

// Real numbers keep their trailing zeros: a float of 0.5 gives "0.5000000".
std::string VariantValue::asString() const {
    switch (kind()) {
        case Byte:
        case Integer:
        case Bool: return std::to_string(asLong());
        case Float: return fixed(std::get<Float>(_value), FLOAT_DECIMALS);
        case Double: return fixed(std::get<Double>(_value), DOUBLE_DECIMALS);
        case Text: return std::get<Text>(_value);
        default: return {};
    }
}

// Does not convert: an integer 5 is "5" in `asString` but empty here.
const std::string& VariantValue::textRef() const {
    return kind() == Text ? std::get<Text>(_value) : shared<std::string>();
}

const VariantVector& VariantValue::asVector() const {
    return kind() == Vector ? *std::get<Vector>(_value) : shared<VariantVector>();
}

const VariantMap& VariantValue::asMap() const { return kind() == Map ? *std::get<Map>(_value) : shared<VariantMap>(); }

VariantVector& VariantValue::mutableVector() {
    // Whatever was stored before is lost, even a text or a map.
    if (kind() != Vector) *this = VariantVector();
    return *std::get<Vector>(_value);
}

VariantMap& VariantValue::mutableMap() {
    if (kind() != Map) *this = VariantMap();
    return *std::get<Map>(_value);
}

}  // namespace engine
