#pragma once

#include <string>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// What players wrote: it may be of any length and need not be valid, and it is only ever shown as plain text.

// Without broken sequences and control characters other than line breaks, and at most so many letters.
std::string toPlainText(const std::string& text, int maxLength);
// Short, and on one line.
std::string toPlainName(const std::string& name);

// Into a label that has a width. What does not fit into so many lines gives way to "…".
void setPlayerText(const BuilderNode* layout, const char* member, const std::string& text, int lines = 1);

// The usual message and question, for texts with a name in them: colour tags stay as they are.
PopupFrame* showPlainMessage(const std::string& text, PopupFrame::Callback onClosed = nullptr);
PopupFrame* showPlainQuestion(const std::string& text, PopupFrame::ButtonCallback onYes);

// The row's or page's own number goes to the clipboard, and the player is told.
void copyToClipboard(const std::string& text);

}  // namespace talvek::parts
