#include "tools/wander/Curiosity.h"

#include <algorithm>
#include <utility>

namespace wander {

namespace {

// What is left of an offer's worth one move before it; less with each time that the way was gone.
constexpr float DISCOUNT = 0.85f, WEAR = 0.05f;
// An offer that was seen so often for each of its things is worth half: what is still untried in it may be out of reach.
constexpr float VISITS_TO_HALVE = 2;
// No scene keeps the walk for itself, however much it has to offer.
constexpr float SCENE_VISITS_TO_HALVE = 100;
constexpr int FARTHEST_SIGHT = 5;
constexpr int OUTCOMES_BETWEEN_THOUGHTS = 4;
constexpr float TRY_WITH_NEW_WORDS = 0.2f;

}  // namespace

void Curiosity::noteView(const View& view, bool hasNewWords) {
    const auto [entry, isNew] = _offers.try_emplace(view.offerHash);
    Offer& offer = entry->second;
    if (isNew)
        for (const Target& target : view.targets) offer.things.push_back(&_things[target.key]);
    float& sceneVisits = _sceneVisits[view.scene];
    ++sceneVisits;
    for (Thing* const thing : offer.things) thing->sceneVisits = &sceneVisits;
    const bool hasMoved = std::exchange(_present, &offer) != &offer;
    ++offer.visits;
    if (!_last) return;
    _last->leadsTo = hasMoved ? &offer : nullptr;
    if (hasNewWords) _last->tries -= 1 - TRY_WITH_NEW_WORDS;
    _last = nullptr;
    if (++_outcomes % OUTCOMES_BETWEEN_THOUGHTS == 0) rethink();
}

float Curiosity::worthOf(const Thing& thing) {
    const float beyond = thing.leadsTo ? thing.leadsTo->worth * DISCOUNT / (1 + WEAR * thing.tries) : 0;
    const float sceneFreshness = 1 / (1 + (thing.sceneVisits ? *thing.sceneVisits : 0) / SCENE_VISITS_TO_HALVE);
    return std::max(sceneFreshness / (1 + 3 * thing.tries), beyond);
}

void Curiosity::noteTried(const std::string& key) {
    _last = &_things[key];
    _last->tries = std::exchange(_last->wasTried, true) ? _last->tries + 1 : 1;
}

// An offer is worth as much as the best thing in it.
void Curiosity::rethink() {
    for (auto& [hash, offer] : _offers) offer.worth = 0;
    for (int round = 0; round < FARTHEST_SIGHT; ++round)
        for (auto& [hash, offer] : _offers) {
            const float freshness = 1 / (1 + offer.visits / (VISITS_TO_HALVE * offer.things.size()));
            for (const Thing* const thing : offer.things) offer.worth = std::max(offer.worth, freshness * worthOf(*thing));
        }
}

size_t Curiosity::triedCount() const {
    return std::count_if(_things.begin(), _things.end(), [](const auto& entry) { return entry.second.wasTried; });
}

}  // namespace wander
