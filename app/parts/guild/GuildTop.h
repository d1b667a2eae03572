#pragma once

#include <cstdint>
#include <functional>

#include "app/api/guild/GuildAnswers.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A guild's page: emblem, notice and best members, and the ways to its members, board and menu.
class GuildTop : public BuilderPart {
public:
    bool init() override;
    void setReturnButtonVisible(bool visible);
    void setReturnButtonCallback(std::function<void()> callback) { setHandler("_returnButton", std::move(callback)); }
    // Asks the server for it.
    void setGuildId(int64_t guildId, bool isOwnGuild);
    void updateView() { requestGuildTop(_guildId); }
    // There is nothing to show, or it is out of date.
    std::function<void()> _givenUpCallback;

private:
    void setBelongingGuildFlag(bool isOwnGuild);
    void requestGuildTop(int64_t guildId);
    void applyGuildBasicInfo();
    void showRanking();
    void updateBadges();
    void onTappedMemberListButton();
    void onTappedGuildMenuButton();
    void applyConfig(const parameter::GuildConfig& config);

    int64_t _guildId = 0;
    bool _isOwnGuild = false;
    api::GuildPage _page;
};

}  // namespace talvek::parts
