/*
 * Holds what several guild screens need: reading settings from the rules, noticing a change of
 * guild, marking roles and ranks, and sending invitations. The helpers keep no state of their own;
 * they work on the popup or layout given to them and on the shared rules and player data.
 */
#include "app/parts/guild/GuildUtil.h"

#include "app/api/guild/ApiGuild.h"
#include "app/api/guild/GuildAnswers.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/PopupInviteGuild.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/scene/home/ChangeToHome.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// Ranks up to this one show their icon alone.
constexpr int MEDALS = 3;

}  // namespace

int guildConfigInt(GuildConfigType type) { return rules().getGuildConfigValue(type).asInt(); }

void goToGuildPage() { scene::changeToHome(scene::HomeArgument::GUILD); }

bool learnOfOtherGuild(const api::GuildUnread& unread) {
    // A negative id counts as no news. With guild 7 stored, 7 or -1 gives false, while 9 opens the
    // home and gives true; the caller should then leave its screen alone.
    if (unread.guildId < 0 || unread.guildId == player().getGuildId()) return false;
    scene::changeToHome();
    return true;
}

void showUnread(Badge* badge, int count) {
    // Hiding the badge again is left to the caller.
    if (count <= 0) return;
    badge->setVisible(true);
    badge->setString(count);
}

void setCloseButton(PopupFrame* popup) {
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
}

void showRoleMark(BuilderNode* layout, const char* member, int roleId) {
    const auto* const role = rules().findGuildRole(roleId);
    // A role that the rules don't know hides the mark; a known one shows it again, as a layout may
    // be filled repeatedly.
    showMembers(layout, role, {member});
    if (role) layout->setSpriteTexture(member, role->imagePath);
}

void showGuildRank(BuilderNode* layout, int rank) {
    layout->setSpriteTexture("_rankSprite", gui::util::getUserRankIconPath(rank));
    // Rank 3 shows no text, rank 4 shows "4위".
    showMembers(layout, rank > MEDALS, {"_rankText"});
    layout->setLabelText("_rankText", "%d위", rank);
}

void inviteToGuild(int64_t guildId, int64_t userId, const std::string& name, std::function<void()> onInvited) {
    auto* const popup = PopupInviteGuild::create();
    const std::string shownName = toPlainName(name);
    popup->setUserName(shownName);
    // Everything is captured by value, since the caller may be gone when the player sends or the
    // server answers. The popup is closed from here only after a success.
    popup->decideButtonCallback = [=, close = popup->closer()](const std::string& message) {
        auto* const request = api::Guild::create();
        request->_onSuccess = [=](auto&&...) {
            showPlainMessage(shownName + " 님에게\n권유했습니다.");
            call(onInvited);
            close();
        };
        request->inviteSend(guildId, userId, message);
    };
    openOnTop(popup);
}

}  // namespace talvek::parts
