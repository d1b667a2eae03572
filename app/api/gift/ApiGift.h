#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Brings the gift box up to date, unless that was done a moment ago. The server sends only what is new.
class GiftGet : public ApiHttp {
public:
    // Called when the box is current.
    std::function<void()> callback;

    static GiftGet* create() { return make<GiftGet>(); }
    void request(const std::function<void()>& callback, bool force);
};

// An answer has put so many into the gift box: the badges rise, and the next look into the box asks the server.
void noteGiftsSent(int count);

// Receives gifts. Energy, characters and runes have to come one at a time.
class GiftOpen : public ApiHttp {
public:
    static GiftOpen* create() { return make<GiftOpen>(); }
    void request(const std::vector<int64_t>& userGiftIds, const std::function<void()>& callback);
};

}  // namespace talvek::api
