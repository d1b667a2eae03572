#pragma once

#include <cstdarg>
#include <cstddef>
#include <string>

#include "engine/base/ByteBuffer.h"

namespace engine {

// False and an empty `out` for invalid input: cut or overlong sequences, lone surrogates, code points beyond the last.
bool utf8ToUtf16(const std::string& text, std::u16string& out);
bool utf16ToUtf8(const std::u16string& text, std::string& out);

// Standard alphabet with padding. Decoding is false for a foreign character, a wrong length or wrong padding.
std::string base64Encode(const void* bytes, size_t size);
bool base64Decode(const std::string& text, ByteBuffer& out);

// The shortest decimal text that reads back as exactly the same number, whatever the locale. Reading gives 0 for a text
// that does not begin with a number.
std::string exactText(float value);
std::string exactText(double value);
double exactReal(const std::string& text);

// Like printf, into a text of any length.
std::string format(const char* pattern, ...) __attribute__((format(printf, 1, 2)));
std::string formatList(const char* pattern, va_list arguments) __attribute__((format(printf, 1, 0)));

// One line on standard error.
void logLine(const char* pattern, ...) __attribute__((format(printf, 1, 2)));

}  // namespace engine
