#pragma once

namespace talvek {

// Where a second crash reporter would be started. There is none yet, so nothing happens.
class HockeyApp {
public:
    static HockeyApp* getInstance() {
        static HockeyApp instance;
        return &instance;
    }
    static void destroyInstance() {}
    void init(const char* /*appId*/) {}
};

}  // namespace talvek
