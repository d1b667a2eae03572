/*
 * Shows a guild's page from one answer of the server and opens its member list, menu and chat.
 * `setGuildId` stores the id and whose guild it is, then requests the page; the answer goes to
 * `_page`, from which the basic info and the ranking are drawn, and a second request finds out
 * about the badges. The list and the menu report on closing whether something changed, and the
 * page is then requested again. What touches the view is bound to its life by `whileAlive`, while
 * the player's own data is updated even if the page has gone.
 */
#include "app/parts/guild/GuildTop.h"

#include "app/api/guild/ApiGuild.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Loading.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/GuildEmblem.h"
#include "app/parts/guild/GuildMemberList.h"
#include "app/parts/guild/GuildMenu.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// The layout must have `_cell1` to `_cell5` to match this.
constexpr int RANKING_CELLS = 5;
constexpr int COMMENT_LINES = 4;
// In pixels.
constexpr float COMMENT_KERNING = -1, COMMENT_LINE_HEIGHT = 24;

void bookMemberList(const std::vector<parameter::GuildMember>& members) {
    // Seconds become milliseconds: 1700000000 is kept as 1700000000000. `updateBadges` later sends
    // this date to ask for news of members since then.
    player().setGuildMemberListReadDate(UnixTime::getInstance()->getUnixTime() * 1000);
    // Takes the player's current role from the list. If he isn't in it, the stored role stays.
    for (const parameter::GuildMember& member : members)
        if (member.userId == player().auth.userId) player().guildRoleId = member.roleId;
}

// The one before may have handed the guild over to the player.
void bookMaster(const parameter::GuildBasicInfo& info) {
    // Both ids must match, so a look at another guild changes nothing. This only grants the
    // master's role; a loss of it is learned from the member list.
    if (info.gi == player().getGuildId() && info.ui == player().auth.userId)
        player().guildRoleId = guildConfigInt(GuildConfigType::MASTER_ROLE);
}

}  // namespace

bool GuildTop::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildTop.ccbi")) return false;
    auto* const comment = layout()->getVariableAs<Label*>("_commentLabel");
    comment->setKerning(COMMENT_KERNING);
    comment->setLineHeight(COMMENT_LINE_HEIGHT);
    setHandler("_memberListButton", [this] { onTappedMemberListButton(); });
    setHandler("_guildMenuButton", [this] { onTappedGuildMenuButton(); });
    setHandler("_chatButton", [] { Chat::getInstance()->openTag(parameter::ChatTag::GUILD); });
    // A profile leads to other guilds before there are any for this player.
    setHandler("_requestButton", [this] {
        // Asked at each tap, so an unlock in the meantime counts. The cast makes both ways out of
        // the handler return void.
        if (!player().isReleasedGuild()) return (void)PopupUtil::showGuildLocked();
        api::Guild::create()->requestSend(_guildId);
    });
    // The badges wait for news and `_afterApiNode` for the first page, so that no placeholders are
    // seen.
    showMembers(layout(), false, {"_guildMenuButtonBadge", "_memberListButtonBadge", "_chatButtonBadge", "_afterApiNode"});
    listen(this, event::CHAT_OPENED, [this] { showMembers(layout(), false, {"_chatButtonBadge"}); });
    return true;
}

void GuildTop::setReturnButtonVisible(bool visible) { showMembers(layout(), visible, {"_returnButton"}); }

void GuildTop::setGuildId(int64_t guildId, bool isOwnGuild) {
    // Flag and id are set before the request, because drawing the answer and asking for badges
    // depend on them.
    setBelongingGuildFlag(isOwnGuild);
    _guildId = guildId;
    requestGuildTop(guildId);
}

void GuildTop::setBelongingGuildFlag(bool isOwnGuild) {
    _isOwnGuild = isOwnGuild;
    showMembers(layout(), isOwnGuild, {"_myGuildButtonNode", "_guildMenuButton"});
    showMembers(layout(), !isOwnGuild, {"_otherGuildButtonNode"});
}

void GuildTop::requestGuildTop(int64_t guildId) {
    Loading::show();
    // Only the drawing is guarded. It fills `_page` first, since the methods after it read from
    // there.
    const auto show = whileAlive(this, [this](const api::GuildPage& page) {
        _page = page;
        showMembers(layout(), true, {"_afterApiNode"});
        applyGuildBasicInfo();
        showRanking();
        updateBadges();
    });
    auto* const request = api::Guild::create();
    // The loading display covers the whole request, so failure and success must each remove it.
    request->_onFailure = [](auto&&...) { Loading::remove(); };
    // Asks for the badges although there is no page: for the own guild that answer also tells
    // which guild the player is in now, and `learnOfOtherGuild` can act on it.
    request->_onGivenUp = whileAlive(this, [this] {
        call(_givenUpCallback);
        // It may have been dissolved.
        updateBadges();
    });
    request->_onSuccess = [show](const std::string&, VariantValue& answer) {
        Loading::remove();
        const api::GuildPage page = api::readGuildPage(answer);
        // Comes before `show`, because `updateBadges` asks about join requests only if the
        // player's stored role allows it.
        bookMaster(page.info);
        show(page);
    };
    request->top(guildId);
}

void GuildTop::applyGuildBasicInfo() {
    const parameter::GuildBasicInfo& info = _page.info;
    // Compares with the player's current guild instead of using `_isOwnGuild`, which is whatever
    // the caller said. Members get the notice, others the introduction.
    const bool isMember = player().getGuildId() == _guildId;
    layout()->getVariableAs<GuildEmblem*>("_guildEmblem")->setIcon(info.it, info.ii);
    layout()->setLabelText("_commentTitleLabel", std::string(isMember ? "공지" : "소개문"));
    setPlayerText(layout(), "_commentLabel", isMember ? info.mc : info.i, COMMENT_LINES);
    layout()->setLabelText("_guildMenberCountLabel", "%2d/%2d", info.gmco, info.gmca);
    setPlayerText(layout(), "_guildNameLabel", info.gn);
}

void GuildTop::showRanking() {
    for (int rank = 1; rank <= RANKING_CELLS; ++rank) {
        auto* const cell = layout()->getVariableAs<BuilderNode*>(format("_cell%d", rank).c_str());
        // Ranks count from 1, the list from 0. With three members the cells 1 to 3 show the
        // entries 0 to 2; cells 4 and 5 are hidden and skipped before the index could run past the
        // end.
        cell->setVisible(rank <= int(_page.ranking.size()));
        if (!cell->isVisible()) continue;
        const api::GuildPage::Rank& member = _page.ranking[rank - 1];
        setPlayerText(cell, "_userName", member.name);
        showRoleMark(cell, "_role", member.roleId);
        auto* const avatar = cell->getVariableAs<ThumbnailUserAvatar*>("_avatar");
        avatar->setUserId(0);
        avatar->setBattleCharacterId(member.characterId);
        showGuildRank(cell, rank);
    }
}

void GuildTop::updateBadges() {
    if (!_isOwnGuild) return;
    // Each pair names a kind of news and the time since when it counts. Join requests are added
    // only for someone who may answer them.
    std::vector<std::pair<const char*, int64_t>> times = {{api::GuildUnread::MEMBERS, player().getGuildMemberListReadDate()},
                                                          {api::GuildUnread::POSTS, Chat::getBbsLastRequestedDatetime()}};
    if (player().hasMasterAuthorityForGuildId(_guildId))
        times.emplace_back(api::GuildUnread::JOIN_REQUESTS, player().getGuildLastRequestedDate());
    auto* const request = api::Guild::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        const api::GuildUnread unread = api::readGuildUnread(answer);
        // The home is already being opened anew, so this page needs no badges.
        if (learnOfOtherGuild(unread)) return;
        // Badges are only switched on here. Opening the chat, receiving the member list and
        // closing the menu after reading the requests switch them off.
        if (unread.joinRequests > 0) showMembers(layout(), true, {"_guildMenuButtonBadge"});
        if (unread.members > 0) showMembers(layout(), true, {"_memberListButtonBadge"});
        showUnread(layout()->getVariableAs<Badge*>("_chatButtonBadge"), unread.posts);
    });
    request->noticeInfos(times);
}

void GuildTop::onTappedMemberListButton() {
    auto* const list = make<GuildMemberList>(_guildId, player().hasMasterAuthorityForGuildId(_guildId));
    // Reloads only after a change. The list holds this callback, so the plain pointer to it is
    // valid while it runs.
    list->setCloseCallback(whileAlive(this, [this, list] {
        if (list->isChanged()) updateView();
    }));
    list->open();

    // The list opens empty and is filled when the answer comes, unless it has been closed by then.
    const auto fill = whileAlive(list, [list](const std::vector<parameter::GuildMember>& members) { list->setMembers(members); });
    const auto hideBadge = whileAlive(this, [this] { showMembers(layout(), false, {"_memberListButtonBadge"}); });
    auto* const request = api::Guild::create();
    request->_onGivenUp = list->closer();
    // Takes the guild's id by value, as the page may have gone or show another guild when the
    // answer arrives.
    request->_onSuccess = [fill, hideBadge, guildId = _guildId](const std::string&, VariantValue& answer) {
        const std::vector<parameter::GuildMember> members = api::readGuildMembers(answer);
        // A look at another guild reads nothing of the own one.
        if (guildId == player().getGuildId()) bookMemberList(members);
        hideBadge();
        fill(members);
    };
    request->memberList(_guildId);
}

void GuildTop::onTappedGuildMenuButton() {
    auto* const menu = make<GuildMenu>(_page.info, _page.config);
    // A saved config is shown at once from what the menu passes on, without a request. Other
    // changes wait for the menu to close and reload the page.
    menu->_configChangedCallback = whileAlive(this, [this](const parameter::GuildConfig& config) { applyConfig(config); });
    menu->setCloseCallback(whileAlive(this, [this, menu] {
        if (menu->isGuildChanged()) updateView();
        if (menu->hasReadRequests()) showMembers(layout(), false, {"_guildMenuButtonBadge"});
    }));
    menu->open();
}

// The texts and the emblem are held twice: the menu is opened with `_page.config`, while
// `applyGuildBasicInfo` draws from `_page.info`. Both must change together, or the page and the
// form would disagree.
void GuildTop::applyConfig(const parameter::GuildConfig& config) {
    _page.config = config;
    _page.info.gn = config.guildName;
    _page.info.i = config.introduction;
    _page.info.mc = config.memberComment;
    _page.info.it = config.iconType;
    _page.info.ii = config.iconId;
    applyGuildBasicInfo();
}

}  // namespace talvek::parts
