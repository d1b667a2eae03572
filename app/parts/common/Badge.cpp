#include "app/parts/common/Badge.h"

#include <string>

namespace talvek::parts {

void Badge::setString(int count) {
    setVisible(count > 0);
    if (count <= 0) return;
    const std::string text = count > 99 ? "99+" : std::to_string(count);
    // The timeline shows the one with room for the text.
    for (const char* label : {"_label1", "_label2", "_label3"}) setLabelText(label, text);
    constexpr const char* TIMELINES[] = {"HeaderNumBadgeSingleDigit", "HeaderNumBadgeDoubleDigit", "HeaderNumBadgeTripleDigit"};
    runAnimation(TIMELINES[text.size() - 1]);
}

}  // namespace talvek::parts
