#pragma once

#include <map>
#include <string>

namespace wander {

// Knows what was tried and where it led. A thing is worth trying if it is new, or on the way to things that are.
class Curiosity {
public:
    // Above 0; 1 for what was never tried.
    float worthOf(const std::string& key) const;

    void noteTried(const std::string& key, const std::string& place);
    // It lies below something here, for all that is known.
    void noteCovered(const std::string& key);
    void noteOffered(const std::string& key, const std::string& place);
    // What came of the last try. New words keep a thing fresh: a story goes on by the same tap.
    void noteOutcome(const std::string& place, bool hasNewWords);

    size_t triedCount() const;

private:
    struct Thing {
        std::string place, leadsTo;
        float tries = 0;
        bool wasTried = false;
    };
    float worthOf(const Thing& thing) const;
    void rethink();

    std::map<std::string, Thing> _things;
    std::map<std::string, float> _placeWorth;
    Thing* _last = nullptr;
    int _outcomes = 0;
};

}  // namespace wander
