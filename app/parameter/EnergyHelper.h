#pragma once

namespace talvek::parameter {

// The player's energies now. The server tells only when they will be full again.
class EnergyHelper {
public:
    // What quests cost.
    static int getCurrentFirstEnegry();
    // What arena battles cost.
    static int getCurrentSecondEnegry();
    // Has the device tell the player when the first energy is full.
    static void setFirstEnergyLocalNotification();
};

}  // namespace talvek::parameter
