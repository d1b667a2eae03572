/*
 * Runs four tabs in one popup and keeps their cells in step. init builds the lists and the search
 * row, didOpen opens the first tab, and openTab switches the view and sends the tab's request.
 * Answers pass through showUsers and addCell into the tab's Page, whose isRequested and isLoaded
 * tell whether the server was asked and whether it answered. Followers come in groups, and update
 * asks for the next one during scrolling. Follow changes from a cell or a profile end in refresh,
 * which goes by the player's own data and not by what the cell says.
 */
#include "app/parts/friend/PopupFriendList.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/user/ApiUserData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/friend/CellFriend.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::parts {

using parameter::user::FollowUser;

namespace {

struct Tab {
    const char *member, *title, *emptyText;
};
// Indexed by FriendTabType. init casts the index to the type and setTabType compares the two, so
// the rows must keep the order of the enum.
constexpr Tab TABS[] = {
    {"_partsTabFriendFollow", "팔로우", "팔로우 중인 유저가\n없습니다."},
    {"_partsTabFriendFollower", "팔로워", "아직 팔로우되지 않았습니다."},
    {"_partsTabFriendSearch", "ID검색", ""},
    {"_partsTabFriendRecommend", "추천", "추천 유저가 없습니다."},
};
constexpr float ITEM_MARGIN = 10;
// Used only as the right half of the follower label, as in "12/1000".
constexpr int MAX_FOLLOWERS = 1000;
// The server sends so many followers at a time. The next ones are asked for when so little is left below.
constexpr int FOLLOWERS_AT_ONCE = 50;
constexpr float FOLLOWERS_AHEAD = 1000;
constexpr int ERROR_UNKNOWN_USER = 2007;
// Where the answer to a search stands: alone, or above the player found.
constexpr float INFO_Y = 147, INFO_Y_FOUND = 215;

bool isFollowed(int64_t userId) { return player().findFollowUser(userId); }

// Takes nine or ten ASCII digits, so "12345678" is refused. Whatever passes is also short enough
// for std::stoll in search().
bool isUserId(const std::string& text) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    return (text.size() == 9 || text.size() == 10) && std::all_of(text.begin(), text.end(), isDigit);
}

}  // namespace

bool PopupFriendList::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/popup/PopupFriendList.ccbi")) return false;
    content()->setLabelText("_userIdLabel", std::to_string(player().auth.userId));
    for (int i = 0; i < TAB_COUNT; ++i) {
        auto* const tab = content()->getVariableAs<TabFriend*>(TABS[i].member);
        // setTabType uses these members without a check, so init must fail here if one is missing.
        if (!ASSERTED(tab)) return false;
        const auto type = FriendTabType(i);
        tab->setFriendTabType(type);
        tab->setCallback([this, type](Control*, Control::EventType) { openTab(type); });
        // The search tab keeps a null list, which is why setTabType tests the pointer before it
        // changes the visibility.
        if (type != FriendTabType::SEARCH_BY_ID) createListView(type);
    }
    _resultCell = content()->getVariableAs<CellFriend*>("_resultCell");
    auto* const searchButton = content()->getVariableAs<ButtonFriend*>("_partsButtonFriendSearch");
    SceneNode* const textArea = content()->getVariable("_textArea");
    if (!ASSERTED(_resultCell) || !ASSERTED(searchButton) || !ASSERTED(textArea)) return false;
    _resultCell->setVisible(false);
    searchButton->setTextImage("2d/common/09_text/btn/friend_text_btn_p_search.png");
    searchButton->setTapCallback([this] { search(); });
    setHandler("_copyButton", [this] { copyUserId(); });
    addTapListener(textArea, [this](Touch*) { _keyboard.open(); });
    _keyboard.inputFlag = 1;
    // As long as the longest ID that isUserId accepts.
    _keyboard.maxLength = 10;
    // The label is also the storage for the input: search() reads the ID back from it. The hint
    // shows only while the text is empty.
    _keyboard.onDone = [this](const std::string& text) {
        content()->setLabelText("_textAreaUserIdLabel", text);
        showMembers(content(), text.empty(), {"_textAreaLabel"});
    };
    setFollowCountLabel();
    // This sets only the view. The request for the tab goes out in didOpen, through openTab.
    setTabType(FriendTabType::FOLLOW);
    return true;
}

void PopupFriendList::didOpen() { openTab(FriendTabType::FOLLOW); }

// The lists lie on top of each other in the same area, and setTabType shows the one that belongs
// to the tab.
void PopupFriendList::createListView(FriendTabType type) {
    SceneNode* const area = content()->getVariable("_listView");
    if (!ASSERTED(area)) return;
    auto* const list = CustomListView::create();
    list->setContentSize(area->getContentSize());
    list->setItemMargin(ITEM_MARGIN);
    area->addChild(list);
    _pages[type].list = list;
}

// --- Tabs.

void PopupFriendList::setTabType(FriendTabType type) {
    // Must be set before checkEmptyList runs below, which takes the tab from _type.
    _type = type;
    setTitle(TABS[type].title);
    for (int i = 0; i < TAB_COUNT; ++i) {
        content()->getVariableAs<TabFriend*>(TABS[i].member)->setActive(i == type);
        if (_pages[i].list) _pages[i].list->setVisible(i == type);
    }
    showMembers(content(), type == FriendTabType::SEARCH_BY_ID, {"_searchNode"});
    checkEmptyList();
}

void PopupFriendList::openTab(FriendTabType type) {
    setTabType(type);
    // Marked before the answer is there, so tapping the tab again while it loads sends no second
    // request. leaver clears the mark when a request is given up.
    if (std::exchange(_pages[type].isRequested, true)) return;
    if (type == FriendTabType::FOLLOW) requestFollowUsers();
    if (type == FriendTabType::FOLLOWER) requestFollowers();
    if (type == FriendTabType::RECOMMENDED) requestRecommended();
}

// May run several times for one tab, as each group of followers is added below the earlier ones.
void PopupFriendList::showUsers(FriendTabType type, const std::vector<FollowUser>& users) {
    for (const FollowUser& user : users) addCell(type, user);
    _pages[type].isLoaded = true;
    checkEmptyList();
}

void PopupFriendList::checkEmptyList() {
    content()->setLabelText("_labelGlobalInfo", std::string(TABS[_type].emptyText));
    // An empty list counts only after an answer, so the text does not flash up while a tab loads.
    // The search page is never marked as loaded and so never shows it.
    showMembers(content(), _pages[_type].isLoaded && _pages[_type].cells.empty(), {"_labelGlobalInfo"});
}

std::function<void()> PopupFriendList::leaver(FriendTabType type) {
    return whileAlive(this, [this, type] {
        _pages[type].isRequested = false;
        // If the follow list itself was given up, its isLoaded is still false, and the popup
        // closes.
        _pages[FriendTabType::FOLLOW].isLoaded ? setTabType(FriendTabType::FOLLOW) : close();
    });
}

void PopupFriendList::requestFollowUsers() {
    auto* const request = api::GetFollowInfo::create();
    request->_onGivenUp = leaver(FriendTabType::FOLLOW);
    request->request(whileAlive(this, [this](const std::vector<FollowUser>& users, int followerCount) {
        // The follower total arrives with the follow list, so its label is filled before the
        // follower tab is opened.
        _followerCount = followerCount;
        setFollowCountLabel();
        setFollowerCountLabel();
        showUsers(FriendTabType::FOLLOW, users);
    }));
}

void PopupFriendList::requestFollowers() {
    // Otherwise update would ask for the same group again on every frame until the answer came. It
    // starts again only after a full group: 50 users mean that there may be more, 49 that this was
    // the last.
    stopUpdate();
    auto* const request = api::GetFollower::create();
    request->_onGivenUp = leaver(FriendTabType::FOLLOWER);
    const int group = _nextFollowerGroup;
    request->request(group, whileAlive(this, [this, group](const std::vector<FollowUser>& users) {
                         // The number moves on only with an answer, so a group that was given up
                         // is asked for again when the tab is reopened. After group 0 the next is
                         // 1.
                         _nextFollowerGroup = std::max(_nextFollowerGroup, group + 1);
                         showUsers(FriendTabType::FOLLOWER, users);
                         if (int(users.size()) >= FOLLOWERS_AT_ONCE) startUpdate();
                     }));
}

void PopupFriendList::update(float seconds) {
    PopupFrame::update(seconds);
    CustomListView* const list = _pages[FriendTabType::FOLLOWER].list;
    // The offset rises towards 0 as the player scrolls down: at -1500 nothing happens, at -800 the
    // next group is requested. A hidden list loads nothing.
    if (list->isVisible() && list->getContentOffset().y > -FOLLOWERS_AHEAD) requestFollowers();
}

// The server is asked once an hour; in between its last answer counts.
void PopupFriendList::requestRecommended() {
    const auto show =
        whileAlive(this, [this](const std::vector<FollowUser>& users) { showUsers(FriendTabType::RECOMMENDED, users); });
    // The stored list takes the same way through show as a fresh one, so the tab is marked as
    // loaded in both cases.
    if (!appData().canCallRecommendApi()) return show(appData().getRecommendFollowUserList());
    auto* const request = api::GetFollowRecommend::create();
    request->_onGivenUp = leaver(FriendTabType::RECOMMENDED);
    // Only show is bound to the popup by whileAlive. The answer and the time of the call are
    // stored in any case.
    request->request([show](const std::vector<FollowUser>& users) {
        appData().setRecommendFollowUserList(users);
        appData().updateRecommendApiCallTime();
        show(users);
    });
}

// --- Players.

void PopupFriendList::addCell(FriendTabType type, const FollowUser& user) {
    const auto isTheirs = [&user](const CellFriend* listed) { return listed->getTargetUserId() == user.userId; };
    // A player can come twice, for example from refresh and then again in an answer of the server.
    if (std::any_of(_pages[type].cells.begin(), _pages[type].cells.end(), isTheirs)) return;
    auto* const cell = CellFriend::create();
    if (!ASSERTED(cell)) return;
    cell->setCellType(type);
    // Must come before setUpCell, which asks the cell for its user ID.
    cell->setUserData(&user);
    cell->setFollower(type == FriendTabType::FOLLOWER);
    setUpCell(cell);
    addHolder(_pages[type].list, cell->getContentSize(), cell);
    _pages[type].cells.push_back(cell);
}

// Shared by the list cells and the search result. The follow button is enabled exactly when the
// player's own data does not hold this user.
void PopupFriendList::setUpCell(CellFriend* cell) {
    cell->setFollowEnable(!isFollowed(cell->getTargetUserId()));
    cell->_followChangedCallback = [this](CellFriend* changed) { refresh(changed->getTargetUserId()); };
    cell->_tapCallback = [this](CellFriend* tapped, Touch*) { openProfile(*tapped); };
    cell->_followerRemovedCallback = [this] {
        // Counted down here, because the total was fetched once and no new request follows a
        // removal.
        --_followerCount;
        setFollowerCountLabel();
    };
}

// Goes through every page and the search result, since one user can have a cell in several places.
// After an unfollow the cell stays in the follow list with its follow button enabled, so the
// player can take the step back.
void PopupFriendList::refresh(int64_t userId) {
    setFollowCountLabel();
    const FollowUser* const followed = player().findFollowUser(userId);
    const auto update = [&](CellFriend* cell) {
        if (cell->getTargetUserId() == userId) cell->setFollowEnable(!followed);
    };
    for (const Page& page : _pages) std::for_each(page.cells.begin(), page.cells.end(), update);
    update(_resultCell);
    // Somebody newly followed on another tab gets a cell in the follow list. addCell ignores the
    // call if the cell is still there from before.
    if (followed) addCell(FriendTabType::FOLLOW, *followed);
    checkEmptyList();
}

void PopupFriendList::openProfile(const CellFriend& cell) {
    // A profile can change the follow state without the cell's callback, so the cells are
    // refreshed afterwards. The callback keeps a copy of the ID and not the reference to the cell.
    PopupUtil::showProfile(cell.getTargetUserId(),
                           whileAlive(this, [this, userId = cell.getTargetUserId()] { refresh(userId); }));
}

void PopupFriendList::setFollowCountLabel() {
    const auto* const level = rules().findUserLevelByLevel(player().state.level);
    // The limit depends on the player's level and reads 0 if the rules have no entry for that
    // level.
    content()->setLabelText("_followNumLabel", "%d/%d", int(player().followUsers.size()), level ? level->maxFollowCount : 0);
}

void PopupFriendList::setFollowerCountLabel() {
    content()->setLabelText("_followerNumLabel", "%d/%d", _followerCount, MAX_FOLLOWERS);
}

// --- Search.

void PopupFriendList::copyUserId() {
    Platform::getInstance()->device()->copyText(std::to_string(player().auth.userId));
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), "복사했습니다.");
}

// Text, its height and the visibility of the cell change together, so a failed search also hides
// the player found before.
void PopupFriendList::showSearchInfo(const char* text, bool isFound) {
    content()->setLabelText("_labelInfo", std::string(text));
    content()->getVariable("_labelInfo")->setPositionY(isFound ? INFO_Y_FOUND : INFO_Y);
    _resultCell->setVisible(isFound);
}

void PopupFriendList::search() {
    const auto* const label = content()->getVariableAs<Label*>("_textAreaUserIdLabel");
    const std::string id = label ? label->getString() : "";
    // These checks answer without the server. Their order matters: an empty text would fail
    // isUserId as well and get the less fitting message.
    if (id.empty()) return showSearchInfo("ID를 입력해주세요.", false);
    if (!isUserId(id)) return showSearchInfo("입력한 ID가 바르지 않습니다.", false);
    if (id == std::to_string(player().auth.userId)) return showSearchInfo("자신의 유저ID는 검색되지 않습니다.", false);

    auto* const request = api::UserSearch::create();
    const auto showFailure = whileAlive(this, [this](const char* text) { showSearchInfo(text, false); });
    // An unknown ID is an ordinary result here: it skips the request's error handler and gets its
    // own text. Any other failure leaves the handler on and only resets the search area.
    request->_onFailure = [request, showFailure](const std::string&, VariantValue&, int code) {
        const bool isUnknown = code == ERROR_UNKNOWN_USER;
        if (isUnknown) request->_skipErrorHandler = true;
        showFailure(isUnknown ? "발견하지 못했습니다" : "");
    };
    request->request(std::stoll(id), whileAlive(this, [this](const std::shared_ptr<FollowUser>& user, const VariantMap&) {
                         if (!user) return;
                         // The same cell serves every search. Its user data must be in place
                         // before setUpCell compares the ID with the followed users, and it is
                         // shown last, once it is filled.
                         _resultCell->setCellType(FriendTabType::SEARCH_BY_ID);
                         _resultCell->setUserData(user.get());
                         setUpCell(_resultCell);
                         showSearchInfo("검색에 성공했습니다.", true);
                     }));
}

}  // namespace talvek::parts
