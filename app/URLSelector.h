#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/Singleton.h"

namespace talvek {

// The addresses of the game's servers. Its creation gives them to all that speak to a server.
class URLSelector {
public:
    enum Type { API, CHAT, ASSETS, PAGES, COMICS };

    static URLSelector* getInstance();
    static void destroyInstance();

    const std::string& getURL(Type type) const { return _urls[type]; }
    // The name of the address among those that a developer can pick. This edition lists none.
    const char* getURLKey(Type) const { return "custom"; }
    // Until the game ends: a store reviews this version.
    void applyReviewServer();

private:
    friend class Singleton<URLSelector>;
    URLSelector();
    void apply();

    std::string _urls[COMICS + 1];
};

// For developers: a list of servers over the running scene. "X custom" asks for an address, "X cancel" chooses nothing.
void showUrlSelector(const std::vector<std::string>& names, std::function<void(const char*)> onSelect);

}  // namespace talvek
