/*
 * Lists a guild's members with role, rank and last login, and lets those with the authority change
 * roles or remove somebody. GuildMemberList holds the members and the table asks fillRow for each
 * row by index, so it has to be reloaded after a change of _members. Changes are made in a
 * GuildRoleSetting popup, whose callbacks lead back to setRole and removeMember. Both raise
 * _isChanged, which can be asked for afterwards.
 */
#include "app/parts/guild/GuildMemberList.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/guild/GuildRoleSetting.h"
#include "app/parts/guild/GuildUserBase.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/profile/PopupUserData.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::GuildMember;

namespace {

constexpr Size ROW_SIZE{320, 80};
constexpr Color4B OFFLINE_COLOR{107, 130, 128, 255};
constexpr int64_t DAY = 86400;

}  // namespace

bool GuildMemberListCell::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildMemberListCell.ccbi")) return false;
    addTapListener(layout()->getVariable("_bg"), [this](Touch*) {
        auto* const profile = PopupUserData::create(_member.userId);
        profile->_mayVisitGuild = false;
        profile->open();
    });
    return true;
}

// A cell can show one member after another, so picture, colour, outline and text are set for both
// states, and nothing of the last member stays.
void GuildMemberListCell::setGuildMemberData(const GuildMember& member, int rank) {
    _member = member;
    layout()->getVariableAs<GuildUserBase*>("_guidlUserBase")->setUser(member);
    updateRole();
    showGuildRank(layout(), rank);
    const bool isOnline = member.channel != 0;
    layout()->setSpriteTexture("_statusIcon", "2d/gvg/guildMember_icon_%s.png", isOnline ? "online" : "offline");
    auto* const status = layout()->getVariableAs<Label*>("_lastLoginDatetimeLabel");
    status->setTextColor(isOnline ? ONLINE_COLOR : OFFLINE_COLOR);
    status->setOutline(Color4B::BLACK, isOnline ? 2 : 0);
    status->setString(isOnline ? format("채널%d", member.channel) : "최종 로그인：" + timeAgo(member.secondsSinceLogin));
    // Whole days, rounded down: 200000 seconds give 2, less than a day gives 0.
    layout()->setLabelText("_joinedDatetimeLabel", "재적 %d일", int(member.secondsSinceJoining / DAY));
}

void GuildMemberListCell::updateRole() { showRoleMark(layout(), "_roleTextSprite", _member.roleId); }

void GuildMemberListCell::setSettingCallback(std::function<void()> callback) {
    // Has to look at the callback before the next line moves it away.
    showMembers(layout(), bool(callback), {"_settingButtonNode"});
    setHandler("_settingButton", [callback = std::move(callback)] { call(callback); });
}

bool GuildMemberList::init(int64_t guildId, bool mayEdit) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One)) return false;
    _guildId = guildId;
    _mayEdit = mayEdit;
    setTitle("길드 멤버 일람");
    setCloseButton(this);
    _table = addRowTable<GuildMemberListCell>(
        layout()->getVariable("_clip"), ROW_SIZE, [this] { return int(_members.size()); },
        [this](GuildMemberListCell& cell, int index) { fillRow(cell, index); });
    return true;
}

void GuildMemberList::setMembers(std::vector<GuildMember> members) {
    _members = std::move(members);
    _table->reloadData();
}

void GuildMemberList::fillRow(GuildMemberListCell& cell, int index) {
    const GuildMember& member = _members[index];
    cell.setGuildMemberData(member, index + 1);
    // The master's row never has a button. The handler takes the id by value, as the reference
    // into _members may not outlast a removal.
    if (_mayEdit && member.roleId != guildConfigInt(GuildConfigType::MASTER_ROLE))
        cell.setSettingCallback([this, userId = member.userId] { openRoleSetting(userId); });
    else
        cell.setSettingCallback(nullptr);
}

void GuildMemberList::openRoleSetting(int64_t userId) {
    auto* const setting = make<GuildRoleSetting>(_guildId);
    setting->setup(rules().getGuildRoles(), _members, userId);
    setting->_roleChangedCallback = whileAlive(this, [this, userId](int roleId) { setRole(userId, roleId); });
    setting->_removedCallback = whileAlive(this, [this](int64_t removedId) { removeMember(removedId); });
    setting->open();
}

// The player's own role may have changed with it.
void GuildMemberList::setRole(int64_t userId, int roleId) {
    for (GuildMember& member : _members) {
        // The player's own entry is read anew from player(); if they are the one changed, the next
        // line has the last word.
        if (member.userId == player().auth.userId) member.roleId = player().guildRoleId;
        if (member.userId == userId) member.roleId = roleId;
    }
    _isChanged = true;
    // Read again before the rows are filled: a player who has just lost the authority loses the
    // setting buttons with it.
    _mayEdit = player().hasMasterAuthority();
    reloadInPlace(_table);
}

// The others keep their order, and as the rank is the index plus one, those behind move up: with
// the second removed, the third becomes second.
void GuildMemberList::removeMember(int64_t userId) {
    const auto isThem = [userId](const GuildMember& member) { return member.userId == userId; };
    _members.erase(std::remove_if(_members.begin(), _members.end(), isThem), _members.end());
    _isChanged = true;
    reloadInPlace(_table);
}

}  // namespace talvek::parts
