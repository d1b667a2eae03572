/*
 * Hands out noted stories one at a time, lowest enumerator first, and lets a caller look up an
 * entry without taking it out.
 */
#include "app/parameter/produce/AfterTraining.h"

namespace talvek::parameter::user {

std::optional<AfterTraining::Due> AfterTraining::takeNext() {
    if (_due.empty()) return {};
    const auto next = _due.extract(_due.begin());
    return Due{next.key(), next.mapped()};
}

ScriptData* AfterTraining::getEntry(Story story) const {
    const auto found = _due.find(story);
    return found != _due.end() ? found->second : nullptr;
}

}  // namespace talvek::parameter::user
