#include "tools/wander/Curiosity.h"

#include <algorithm>

namespace wander {

namespace {

// What is left of a place's worth one move before it.
constexpr float DISCOUNT = 0.75f;
constexpr int FARTHEST_SIGHT = 6;
constexpr int OUTCOMES_BETWEEN_THOUGHTS = 5;
constexpr float TRY_WITH_NEW_WORDS = 0.25f;

}  // namespace

float Curiosity::worthOf(const std::string& key) const {
    const auto found = _things.find(key);
    return found == _things.end() ? 1 : worthOf(found->second);
}

float Curiosity::worthOf(const Thing& thing) const {
    const auto beyond = thing.leadsTo == thing.place ? _placeWorth.end() : _placeWorth.find(thing.leadsTo);
    return std::max(1 / (1 + 2 * thing.tries), beyond == _placeWorth.end() ? 0 : DISCOUNT * beyond->second);
}

void Curiosity::noteOffered(const std::string& key, const std::string& place) { _things[key].place = place; }

void Curiosity::noteCovered(const std::string& key) { _things[key].tries += 1; }

void Curiosity::noteTried(const std::string& key, const std::string& place) {
    _last = &_things[key];
    _last->place = place;
    _last->tries = _last->wasTried ? _last->tries + 1 : 1;
    _last->wasTried = true;
}

void Curiosity::noteOutcome(const std::string& place, bool hasNewWords) {
    if (!_last) return;
    _last->leadsTo = place;
    if (hasNewWords) _last->tries -= 1 - TRY_WITH_NEW_WORDS;
    _last = nullptr;
    if (++_outcomes % OUTCOMES_BETWEEN_THOUGHTS == 0) rethink();
}

// A place is worth as much as the best thing in it.
void Curiosity::rethink() {
    _placeWorth.clear();
    for (int round = 0; round < FARTHEST_SIGHT; ++round) {
        std::map<std::string, float> best;
        for (const auto& [key, thing] : _things) best[thing.place] = std::max(best[thing.place], worthOf(thing));
        _placeWorth = std::move(best);
    }
}

size_t Curiosity::triedCount() const {
    return std::count_if(_things.begin(), _things.end(), [](const auto& entry) { return entry.second.wasTried; });
}

}  // namespace wander
