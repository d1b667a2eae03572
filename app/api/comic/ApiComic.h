#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// The player has read a comic, of a character group or of none.
class Comic : public ApiHttp {
public:
    using Callback = std::function<void(int64_t rewardGroupId)>;

    static Comic* create() { return make<Comic>(); }
    void request(int comicId, int characterGroupId, const Callback& onFinished);
    void request(int comicId, const Callback& onFinished) { request(comicId, 0, onFinished); }
};

class ComicTop : public ApiHttp {
public:
    struct ComicTopResponse {
        std::string headerImagePath;
    };

    static ComicTop* create() { return make<ComicTop>(); }
    void request(const std::function<void(const ComicTopResponse&)>& onFinished);
};

}  // namespace talvek::api
