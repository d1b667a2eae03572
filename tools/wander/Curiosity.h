#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/wander/View.h"

namespace wander {

// Knows what was tried and where it led. A thing is worth trying if it is new, or on the way to things that are.
class Curiosity {
public:
    // What is offered now, after the last try. New words keep a thing fresh: a story goes on by the same tap.
    void noteView(const View& view, bool hasNewWords);
    // Above 0, and up to 1 for what was never tried.
    float worthOf(const std::string& key) { return worthOf(_things[key]); }
    void noteTried(const std::string& key);
    // It took no touch.
    void noteCovered(const std::string& key) { _things[key].tries += 1; }

    size_t triedCount() const;

private:
    struct Offer;
    struct Thing {
        const Offer* leadsTo = nullptr;
        // Those of the scene that has offered it last.
        const float* sceneVisits = nullptr;
        float tries = 0;
        bool wasTried = false;
    };
    // The things that one view has shown together.
    struct Offer {
        std::vector<Thing*> things;
        float worth = 0, visits = 0;
    };
    static float worthOf(const Thing& thing);
    void rethink();

    std::map<std::string, Thing> _things;
    std::map<size_t, Offer> _offers;
    std::map<std::string, float> _sceneVisits;
    const Offer* _present = nullptr;
    Thing* _last = nullptr;
    int _outcomes = 0;
};

}  // namespace wander
