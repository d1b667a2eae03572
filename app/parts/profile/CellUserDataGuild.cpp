/*
 * Fills a profile row with a player's guild, or with the empty label if there is none, and opens
 * the guild's page from its button.
 */
#include "app/parts/profile/CellUserDataGuild.h"

#include "app/parts/guild/GuildEmblem.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

void openGuild(int64_t guildId) {
    // While the current scene may not be left, the tap does nothing.
    if (!scene::Manager::getInstance()->canLeave()) return;
    auto* const argument = scene::createArgument<scene::GuildTopArgument>();
    argument->guildId = guildId;
    scene::Manager::getInstance()->pushScene("GuildTop", argument);
}

}  // namespace

bool CellUserDataGuild::init() { return BuilderPart::init("ccbi/parts/cell/CellUserDataGuild.ccbi"); }

void CellUserDataGuild::setGuildBasicInfo(parameter::GuildBasicInfo* info) {
    showMembers(layout(), info, {"_dataContainer"});
    showMembers(layout(), !info, {"_dataEmptyLabel"});
    // The containers are switched before this return, so a reused row shows no former guild.
    if (!info) return;
    if (auto* const emblem = layout()->getVariableAs<GuildEmblem*>("_emblem")) emblem->setIcon(info->it, info->ii);
    layout()->setLabelText("_guildNameLabel", info->gn);
    layout()->setLabelText("guildMasterName", info->n);
    layout()->setLabelText("_guildMemberCount", "%d  /  %d명", info->gmco, info->gmca);
    // The handler keeps the pointer and reads the id on the tap, which is why info must outlive
    // the row's use of it.
    setHandler("_visitGuildButton", [info] { openGuild(info->gi); });
}

void CellUserDataGuild::setVisitButtonVisible(bool visible) { showMembers(layout(), visible, {"_visitGuildButtonNode"}); }

}  // namespace talvek::parts
