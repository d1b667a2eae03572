#pragma once

#include <cstdint>
#include <string>

#include "app/parameter/master/GuildTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::api {
struct GuildUnread;
}

namespace talvek::parts {

class Badge;

// What the screens of guilds share.

using GuildConfigType = parameter::master::GuildConfig::ConfigType;
int guildConfigInt(GuildConfigType type);

// The home's page of the player's own guild.
void goToGuildPage();
// If he has been let into a guild, or lost his, since the device heard of it last: the home opens anew, and tells him.
bool learnOfOtherGuild(const api::GuildUnread& unread);
// Leaves the badge as it is without news.
void showUnread(Badge* badge, int count);
// The frame's one button leads back.
void setCloseButton(PopupFrame* popup);

void showRoleMark(BuilderNode* layout, const char* member, int roleId);
// In "_rankSprite" and, from the fourth place on, "_rankText".
void showGuildRank(BuilderNode* layout, int rank);
constexpr Color4B ONLINE_COLOR{40, 246, 44, 255};

// Asks for a message and sends the invitation.
void inviteToGuild(int64_t guildId, int64_t userId, const std::string& name, std::function<void()> onInvited = nullptr);

}  // namespace talvek::parts
