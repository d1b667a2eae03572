/*
 * Shows an injury chance with a label and a looping timeline chosen by how high it is.
 */
#include "app/parts/produce/gauge/InjuryPercentage.h"

namespace talvek::parts {

namespace {

constexpr int HIGH_PERCENT = 30;

// By danger.
constexpr struct {
    const char *label, *timeline;
} LOOKS[] = {{"_percentageLabelL", "InjuryL"}, {"_percentageLabelM", "InjuryM"}, {"_percentageLabelS", "InjuryS"}};

}  // namespace

InjuryPercentage* InjuryPercentage::create() {
    return dynamic_cast<InjuryPercentage*>(createFromFile("ccbi/parts/produce/animation/InjuryProbability.ccbi"));
}

void InjuryPercentage::run(int percent) {
    // 30 and more is HIGH, 1 to 29 is SOME, and 0 is NONE. The enum's values index LOOKS, so both
    // must keep the same order.
    const auto& look = LOOKS[percent >= HIGH_PERCENT ? HIGH : percent > 0 ? SOME : NONE];
    setLabelText(look.label, "%d%%", percent);
    // Whenever a timeline ends, the chosen one starts again, which makes the loop.
    _animationCompletedCallback = [this, timeline = look.timeline](const std::string&) { runAnimation(timeline); };
    runAnimation(look.timeline);
}

}  // namespace talvek::parts
