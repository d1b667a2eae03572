#pragma once

#include <string>

#include "app/parameter/GuildPeople.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// What every row of a guild's people begins with: face, name, level and rating.
class GuildUserBase : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "GuildUserBase";

    void setUserInfo(const std::string& name, int level, int pvpRate);
    // Without a character there is no face.
    void setAvater(int characterId);
    // Both.
    void setUser(const parameter::GuildUser& user);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
