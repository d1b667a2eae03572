#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek::parts {
class GuildTop;
}

namespace talvek::scene {

// A visit to a guild's page.
class GuildTop : public Base {
public:
    using Argument = GuildTopArgument;

    bool init() override;
    void onEnter() override;

private:
    parts::GuildTop* _page = nullptr;
    int64_t _guildId = 0;
};

}  // namespace talvek::scene
