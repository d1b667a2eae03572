/*
 * Lets a player invite others to a guild and take invitations back, from three tabs: those
 * invited, those followed and a search by id. One table serves the first two tabs, and the search
 * shows a single cell of the same kind. A cell flips its own flag and reports it by callback, from
 * which noteInvitation brings the list, the searched cell and the count in line. After init, the
 * guild's id has to be set before the invited users, as rows copy it when they are filled.
 */
#include "app/parts/guild/GuildInvitedUserList.h"

#include <algorithm>

#include "app/api/friend/ApiFollow.h"
#include "app/api/guild/ApiGuild.h"
#include "app/api/user/ApiUserData.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/guild/GuildUserBase.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::InvitedUser;
using parameter::user::FollowUser;

namespace {

// Indexed by Tab, so the order has to be that of the enum.
constexpr const char* TABS[] = {"_invitedTab", "_followTab", "_searchTab"};
constexpr Size FIRST_ROW_SIZE{320, 110}, ROW_SIZE{320, 80};
constexpr float ROW_Y = 20;
constexpr size_t SHORTEST_ID = 9, LONGEST_ID = 10;
constexpr int ERROR_UNKNOWN_USER = 2007;
// Where the answer to a search stands: alone, or above the player found.
constexpr float INFO_Y = 147, INFO_Y_FOUND = 215;

// Used for both the cells and the order of the followed, so that the list is sorted by the same
// number its cells get.
int ratingOf(const FollowUser& user) {
    return parameter::EventManager::getInstance()->isChampionshipPeriod() ? user.pep : user.pRate;
}

// Digits only, 9 or 10 of them. This also keeps std::stoll in the search from throwing: no
// letters, and no number beyond its range.
bool isUserId(const std::string& text) {
    return text.size() >= SHORTEST_ID && text.size() <= LONGEST_ID && text.find_first_not_of("0123456789") == std::string::npos;
}

}  // namespace

bool GuildInvitedUserListCell::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildInvitedUserCell.ccbi")) return false;
    setHandler("_button", [this] { onTappedButton(); });
    addTapListener(layout()->getVariable("_bg"), [this](Touch*) { PopupUtil::showProfile(_user.userId); });
    return true;
}

// The colour is set back to white here, as a reused cell may still have the one of a player
// online.
void GuildInvitedUserListCell::setInvitedUser(const InvitedUser& user) {
    _user = user;
    layout()->getVariableAs<GuildUserBase*>("_userBase")->setUser(user);
    showStatus(dateAndTime("권유일:%Y/%_m/%_d", user.invitedTime), Color4B::WHITE);
    setInvitedFlag(user.isInvited);
}

// Goes through setInvitedUser with an invitation time of 0, then writes the channel or the last
// login over the date that came of it, so the status has to come last. Without a leader the
// character id is 0.
void GuildInvitedUserListCell::setFollowUser(const FollowUser& user, bool invited) {
    const auto* const leader = user.leaderBattleCharacter ? user.leaderBattleCharacter->master : nullptr;
    setInvitedUser({{user.userId, user.name, user.level, ratingOf(user), leader ? leader->characterId : 0}, 0, invited});
    if (user.ch != 0)
        showStatus(format("채널%d", user.ch), ONLINE_COLOR);
    else
        showStatus("최종 로그인:" + timeAgo(user.etfll), Color4B::WHITE);
}

void GuildInvitedUserListCell::showStatus(const std::string& text, const Color4B& color) {
    auto* const label = layout()->getVariableAs<Label*>("_datetimeLabel");
    label->setString(text);
    label->setTextColor(color);
}

void GuildInvitedUserListCell::setInvitedFlag(bool invited) {
    _user.isInvited = invited;
    layout()->setSpriteTexture("_buttonText", "2d/common/09_text/btn/guild_text_btn_%s.png",
                               invited ? "requestCancel" : "invite");
    layout()->getVariableAs<ControlButton*>("_button")->setBackground(
        format("2d/common/01_btn/common_btn_sub_s_%s_w164.png", invited ? "n" : "p"));
}

void GuildInvitedUserListCell::onTappedButton() {
    // The wanted state is fixed at the tap, and whileAlive drops the step if the cell is gone by
    // then.
    const auto toggle = whileAlive(this, [this, invited = !_user.isInvited] {
        setInvitedFlag(invited);
        call(_inviteChangedCallback, _user);
    });
    if (!_user.isInvited) return inviteToGuild(_guildId, _user.userId, _user.name, toggle);
    // The ids are copied, so that the request needs nothing of the cell. The button changes and
    // the question is closed only after the server has taken the invitation back.
    showPlainQuestion("권유를 삭제하시겠습니까?", [toggle, guildId = _guildId, userId = _user.userId](PopupFrame* question) {
        auto* const request = api::Guild::create();
        request->_onSuccess = [toggle, closeQuestion = question->closer()](auto&&...) {
            showPlainMessage("권유를 삭제했습니다");
            toggle();
            closeQuestion();
        };
        request->inviteCancel(guildId, userId);
    });
}

bool GuildInvitedUserList::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/gvg/PartsGuildInvitedUserList.ccbi")) return false;
    setTitle("권유 일람");
    _tableView = addRowTable(
        content()->getVariable("_scrollViewNode"), [this] { return rowCount(); },
        [](int index) { return index == 0 ? FIRST_ROW_SIZE : ROW_SIZE; },
        [this](int index, SceneNode* used) { return fillRow(index, used); });
    setupTabs();
    setupSearch();
    // The table has to exist by now, as this shows and reloads it. Nothing is loaded yet, so the
    // list stays blank, without the text for an empty one.
    setActiveTab(INVITED);
    return true;
}

void GuildInvitedUserList::setupTabs() {
    for (const Tab tab : {INVITED, FOLLOW, SEARCH}) {
        auto* const button = content()->getVariableAs<TabFriend*>(TABS[tab]);
        button->setPositionX(button->getPosition().x + getMultiResolutionOffsetX());
        if (tab == INVITED)
            button->setTextSpriteFileName("2d/common/09_text/btn/guild_text_btn_tab_invited.png");
        else
            button->setFriendTabType(tab == FOLLOW ? TabFriend::FOLLOW : TabFriend::SEARCH_BY_ID);
        button->setCallback([this, tab](auto&&...) {
            setActiveTab(tab);
            // Asked anew at each tap; until the answer comes, the rows of the last one stay.
            if (tab == FOLLOW) requestFollowUsers();
        });
    }
}

void GuildInvitedUserList::setupSearch() {
    const std::string ownId = std::to_string(player().auth.userId);
    content()->setLabelText("_userIdLabel", ownId);
    setHandler("_copyButton", [ownId] { copyToClipboard(ownId); });
    auto* const button = content()->getVariableAs<ButtonFriend*>("_partsButtonFriendSearch");
    button->setTextImage("2d/common/09_text/btn/friend_text_btn_p_search.png");
    button->setTapCallback([this] { onTappedSearchBtn(); });

    // One cell for every search, hidden until somebody is found. fillRow never sees it, so it gets
    // its callback here and its guild in setGuildId.
    _searchedCell = GuildInvitedUserListCell::create();
    _searchedCell->setVisible(false);
    _searchedCell->_inviteChangedCallback = [this](const InvitedUser& user) { noteInvitation(user); };
    content()->getVariable("_searchedCellNode")->addChild(_searchedCell);

    addTapListener(content()->getVariable("_textArea"), [this](Touch*) { _keyboard.open(); });
    _keyboard.maxLength = LONGEST_ID;
    _keyboard.inputFlag = 1;
    _keyboard.onDone = [this](const std::string& text) {
        _enteredId = text;
        setPlayerText(content(), "_textAreaUserIdLabel", text);
        showMembers(content(), text.empty(), {"_textAreaLabel"});
    };
}

// Needs the cell that init makes. Rows already filled keep the old id until they are filled again.
void GuildInvitedUserList::setGuildId(int64_t guildId) { _searchedCell->_guildId = _guildId = guildId; }

void GuildInvitedUserList::setInvitedUserList(std::vector<InvitedUser>&& users) {
    _invitedUsers = std::move(users);
    showInviteCount();
    // Raised before showRows, which would otherwise leave the text for an empty list blank.
    _isInvitedLoaded = true;
    showRows();
}

void GuildInvitedUserList::setMemberCount(int count, int max) {
    content()->setLabelText("_memberLabel", "%d  /  %d명", count, max);
}

void GuildInvitedUserList::showInviteCount() {
    // Withdrawn invitations stay in the list with the flag off, so its size would be too high:
    // with five listed and one of them withdrawn, four count.
    const auto count = std::count_if(_invitedUsers.begin(), _invitedUsers.end(), [](const auto& user) { return user.isInvited; });
    content()->setLabelText("_invitedUserLabel", "%d  /  %d명", int(count), guildConfigInt(GuildConfigType::MAX_INVITATIONS));
}

// --- The lists.

void GuildInvitedUserList::setActiveTab(Tab tab) {
    // Must come before showRows, as rowCount and fillRow choose by it.
    _tab = tab;
    for (const Tab other : {INVITED, FOLLOW, SEARCH}) content()->getVariableAs<TabFriend*>(TABS[other])->setActive(other == tab);
    showMembers(content(), tab == SEARCH, {"_searchNode"});
    _tableView->setVisible(tab != SEARCH);
    showRows();
}

void GuildInvitedUserList::showRows() {
    _tableView->reloadData();
    const bool isLoaded = _tab == INVITED ? _isInvitedLoaded : _isFollowLoaded;
    setEmptyText(_tableView, !isLoaded ? "" : _tab == INVITED ? "권유 중인 유저가 없습니다." : "팔로우 중인 유저가 없습니다.");
}

int GuildInvitedUserList::rowCount() const {
    // The search tab has no rows, so fillRow can take whatever is not INVITED for FOLLOW.
    return int(_tab == INVITED ? _invitedUsers.size() : _tab == FOLLOW ? _followUsers.size() : 0);
}

SceneNode* GuildInvitedUserList::fillRow(int index, SceneNode* used) {
    auto* const cell = used ? static_cast<GuildInvitedUserListCell*>(used) : GuildInvitedUserListCell::create();
    cell->setPositionY(ROW_Y);
    cell->_guildId = _guildId;
    cell->_inviteChangedCallback = [this](const InvitedUser& user) { noteInvitation(user); };
    if (_tab == INVITED)
        cell->setInvitedUser(_invitedUsers[index]);
    else
        cell->setFollowUser(_followUsers[index], isInvitedUser(_followUsers[index].userId));
    return cell;
}

void GuildInvitedUserList::requestFollowUsers() {
    api::GetFollowInfo::create()->request(whileAlive(this, [this](const std::vector<FollowUser>&, int) {
        // The list passed to the callback is left aside for the one in player(). That one is
        // sorted in place, highest rating first and ties in their old order, and then copied.
        std::vector<FollowUser>& users = player().followUsers;
        std::stable_sort(users.begin(), users.end(), [](const auto& a, const auto& b) { return ratingOf(a) > ratingOf(b); });
        _followUsers = users;
        _isFollowLoaded = true;
        showRows();
    }));
}

// A listed user's invitation may have been withdrawn, so the flag decides and not mere presence.
bool GuildInvitedUserList::isInvitedUser(int64_t userId) const {
    for (const InvitedUser& user : _invitedUsers)
        if (user.userId == userId) return user.isInvited;
    return false;
}

void GuildInvitedUserList::noteInvitation(const InvitedUser& user) {
    const auto isThem = [&user](const InvitedUser& listed) { return listed.userId == user.userId; };
    // Whoever is not listed had a button that could only invite, so the new entry is set to
    // invited, with the present time. The rows are not reloaded here: a new one appears when the
    // invited tab is opened.
    if (const auto found = std::find_if(_invitedUsers.begin(), _invitedUsers.end(), isThem); found != _invitedUsers.end())
        found->isInvited = user.isInvited;
    else
        _invitedUsers.push_back({user, UnixTime::getInstance()->getUnixTime(), true});
    // The result of a search stays while the other tabs are used.
    if (_searchedCell->getUserId() == user.userId) _searchedCell->setInvitedFlag(user.isInvited);
    showInviteCount();
}

// --- Search.

void GuildInvitedUserList::showSearchInfo(const char* text, bool isFound) {
    content()->setLabelText("_labelInfo", std::string(text));
    content()->getVariable("_labelInfo")->setPositionY(isFound ? INFO_Y_FOUND : INFO_Y);
    _searchedCell->setVisible(isFound);
}

void GuildInvitedUserList::onTappedSearchBtn() {
    // Empty, malformed and own ids are answered here without a request. The empty text comes
    // first, as it would fail isUserId too and get the other message.
    if (_enteredId.empty()) return showSearchInfo("ID를 입력해주세요", false);
    if (!isUserId(_enteredId)) return showSearchInfo("입력한 ID가 바르지 않습니다.", false);
    if (_enteredId == std::to_string(player().auth.userId)) return showSearchInfo("자신의 유저ID는 검색되지 않습니다.", false);

    auto* const request = api::UserSearch::create();
    const auto showFailure = whileAlive(this, [this](const char* text) { showSearchInfo(text, false); });
    // An unknown user is an ordinary result of a search, so the request's error handler is skipped
    // and the panel says it. Any other code only clears the text and hides the cell.
    request->_onFailure = [request, showFailure](const std::string&, VariantValue&, int code) {
        if (code == ERROR_UNKNOWN_USER) request->_skipErrorHandler = true;
        showFailure(code == ERROR_UNKNOWN_USER ? "발견하지 못했습니다" : "");
    };
    request->request(std::stoll(_enteredId), whileAlive(this, [this](const std::shared_ptr<FollowUser>& user, const VariantMap&) {
                         if (!user) return;
                         _searchedCell->setFollowUser(*user, isInvitedUser(user->userId));
                         showSearchInfo("검색에 성공했습니다.", true);
                     }));
}

}  // namespace talvek::parts
