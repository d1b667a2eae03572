#pragma once

#include <optional>
#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class NovelBackground;
}

namespace talvek::parts {

// The place in which a story plays. Some places look different as a produce run goes on.
class NovelBackgraound : public BuilderPart {
public:
    // What those depend on. Outside a run it is a calm day on the first ground.
    struct Surroundings {
        int produceId = 1;
        bool isStormComing = false;
        bool isInFinalArea = false;
        bool hasKegare = false;
        // Only in a run that has weather.
        std::optional<int> weather;

        static Surroundings ofCurrentRun();
    };

    // Null is the player's room.
    void setBg(const parameter::master::NovelBackground* background);
    void removeBg();

    static std::string getPath(const parameter::master::NovelBackground* background, const Surroundings& run);
    static std::string getTrainingBackgroundPath(const Surroundings& run);
    static std::string getDraftBackgroundPath(const Surroundings& run);
};

}  // namespace talvek::parts
