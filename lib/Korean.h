#pragma once

#include <cstdarg>
#include <string>

namespace talvek {

// What players read, with words and amounts put in. A particle goes by the sound before it (세린을, 베라를), so one that
// follows such a word is shown in the form that fits, whichever way the text has it: "%s을", "%s를", "%s을(를)", "%s(으)로".
// Amounts get their commas, but for those with a width, such as a year ("%04d"). What is a number only by name, such as a
// channel or an id, is no amount: `format` leaves it as it is, and so it does with paths, keys and dates.

// Filled like `format`. Labels of layouts are filled the same way (`BuilderNode::setLabelText`).
std::string sentence(const char* pattern, ...) __attribute__((format(printf, 1, 2)));
std::string sentenceList(const char* pattern, va_list arguments) __attribute__((format(printf, 1, 0)));
// Puts the word wherever the text has the keyword.
void putWord(std::string& text, const std::string& keyword, const std::string& word);

}  // namespace talvek
