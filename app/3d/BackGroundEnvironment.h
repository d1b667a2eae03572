#pragma once

#include <cstdint>

namespace talvek {

// The 3D places of a produce run, with their weather.
class BackGroundEnvironment {
public:
    enum EnviromentType : int32_t {
        EnvProduce1,
        EnvProduce1Storm,
        EnvProduce3Stage1,
        EnvProduce3Stage2,
        // In the training weather of the run.
        EnvProduce3Weather,
        EnvProduce3Rainbow,
        EnvProduce2,
    };
    // Of the running scene's child that shows rain, wind and their like.
    static constexpr int OVERLAY_TAG = 240;

    // Gives the running scene its background model, and replaces the overlay.
    static void setBackGroundByEnviroment(EnviromentType type);
    // The same in a weather of the caller's: 1 fine, 2 rain, 3 wind, 4 thunder.
    static void setBackGroundByEnviroment(EnviromentType type, int weather);
};

}  // namespace talvek
