#pragma once

#include <string>

#include "lib/Singleton.h"

namespace talvek {

// The addresses of the game's servers. Its creation gives them to all that speak to a server.
class URLSelector {
public:
    enum Type { API, CHAT, ASSETS, PAGES, COMICS };

    static URLSelector* getInstance();
    static void destroyInstance();

    const std::string& getURL(Type type) const { return _urls[type]; }
    // Until the game ends: a store reviews this version.
    void applyReviewServer();

private:
    friend class Singleton<URLSelector>;
    URLSelector();
    void apply();

    std::string _urls[COMICS + 1];
};

}  // namespace talvek
