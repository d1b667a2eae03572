/*
 * Shows one of two player lists held by the Pvp singleton, in a table that reuses its rows, and
 * asks the server for a list only while it is empty. Opening, a change of tab and the end of the
 * countdown all lead to updateData, and a finished request redraws the table or calls it again.
 * While it runs, update drives the countdown and at its end empties this week's list, which is
 * what makes updateData ask anew. A tapped row is looked up again by user id, and its deck is
 * fetched first if the entry has none.
 */
#include "app/parts/pvp/PvpRanking.h"

#include <algorithm>

#include "app/api/pvp/ApiPvp.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/pvp/PvpUserCell.h"
#include "app/parts/pvp/PvpUserDeck.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

using parameter::user::Pvp;
using parameter::user::PvpUserInfo;

namespace {

constexpr float ROW_WIDTH = 320, ROW_HEIGHT = 74;
constexpr int ROW_TAG = 9999;
constexpr int LAST_RANK_WITH_ICON = 3;
// For a server that names no time of the next count, or one that is past.
constexpr float SECONDS_BETWEEN_REQUESTS = 30;

PvpUserInfo* findRanked(int64_t userId, bool isThisWeek) {
    Pvp& pvp = *Pvp::getInstance();
    return isThisWeek ? pvp.getCurrentRankedUser(userId) : pvp.getPreviousRankedUser(userId);
}

// A deck with nothing but null places counts as missing, just like one with no places.
bool hasDeck(const PvpUserInfo& info) {
    return std::any_of(info.deck.begin(), info.deck.end(), [](const auto& fighter) { return fighter != nullptr; });
}

}  // namespace

void PvpRankingCell::setPlayerInfo(const PvpUserInfo* info) {
    // The copy comes first because the leader passed to the cell below is taken from it, not from
    // the list's entry.
    _info = *info;
    layout()
        ->getVariableAs<PvpUserCell*>("userCell")
        ->setup(_info.leaderProduceCharacter.get(), info->level, info->name, info->rate);
    layout()->setSpriteTexture("rankSprite", gui::util::getUserRankIconPath(info->rank));
    // Ranks 1 to 3 hide the number and leave it to the icon; from 4 on it is shown.
    showMembers(layout(), info->rank > LAST_RANK_WITH_ICON, {"rankText"});
    layout()->setLabelText("rankText", "%d위", info->rank);
}

bool PvpRanking::init() {
    if (!initList(PopupType::Wide, "ccbi/parts/pvp/PvpRanking.ccbi", "랭킹")) return false;
    setupTabs("2d/home/pvp/pvp_test_tab_btn_rank_now.png", "2d/home/pvp/pvp_test_tab_btn_rank_lastweek.png", [this](bool isLeft) {
        _isThisWeek = isLeft;
        // Last week's is final.
        showMembers(content(), isLeft, {"_timeCaption", "time"});
        updateData();
    });
    initTableView();
    // _shownSeconds starts at -1, so this 0 counts as a change and the label is written.
    showCountdown(0);
    return true;
}

void PvpRanking::initTableView() {
    if (_tableView) _tableView->removeFromParent();
    // The callbacks read shownList() whenever the table asks, so a change of tab needs no new
    // table, just a reload.
    _tableView = TableViewLambda::create(
        listArea()->getContentSize(), [this] { return int(shownList().size()); }, [](int) { return Size(ROW_WIDTH, ROW_HEIGHT); },
        [this](int index, TableView* table) { return tableCellAtIndex(table, index); });
    _tableView->setDirection(ScrollView::Direction::Vertical);
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _tableView->setDelegate(this);
    listArea()->addChild(_tableView);
}

void PvpRanking::onEnter() {
    PopupFrame::onEnter();
    startUpdate();
    _tableView->setTouchEnabled(true);
}

void PvpRanking::onExit() {
    stopUpdate();
    _tableView->setTouchEnabled(false);
    PopupFrame::onExit();
}

void PvpRanking::didOpen() { updateData(); }

const std::vector<PvpUserInfo>& PvpRanking::shownList() const {
    return _isThisWeek ? Pvp::getInstance()->currentRankedUsers : Pvp::getInstance()->previousRankedUsers;
}

TableCell* PvpRanking::tableCellAtIndex(TableView* table, int index) {
    TableCell* cell = table->dequeueCell();
    if (!cell) cell = TableCell::create();
    // A reused cell still carries its row under ROW_TAG and is merely refilled; a new one gets its
    // row here.
    if (!cell->getChildByTag(ROW_TAG)) cell->addChild(PvpRankingCell::create(), 0, ROW_TAG);
    static_cast<PvpRankingCell*>(cell->getChildByTag(ROW_TAG))->setPlayerInfo(&shownList()[index]);
    return cell;
}

void PvpRanking::updateData() {
    _tableView->reloadData();
    setEmptyText(_tableView, "");
    // The flag is touched only when the list is empty, and its old value decides: one request runs
    // at a time, whichever tab it was for.
    if (!shownList().empty() || std::exchange(_isRequesting, true)) return;
    auto* const request = api::PvpRankGet::create();
    request->_onFailure = whileAlive(this, [this](auto&&...) {
        _isRequesting = false;
        _tableView->reloadData();
        showCountdown(0);
        // The list is still empty and the pause may be over, so a running update would ask again
        // at once after each failure. Entering again, or a later success for this week, restarts
        // it.
        stopUpdate();
    });
    request->_onGivenUp = closer();
    request->request(_isThisWeek, whileAlive(this, [this, wasThisWeek = _isThisWeek] {
                         _isRequesting = false;
                         // Without this, a next count that still lies in the past would make
                         // update send a new request on its next call.
                         _pause = SECONDS_BETWEEN_REQUESTS;
                         if (wasThisWeek) startUpdate();
                         // A tab chosen while the request ran was refused by the flag in
                         // updateData, so its turn comes now. Returning here also keeps the text
                         // for an empty ranking from being set for a list that was not asked for.
                         if (wasThisWeek != _isThisWeek) return updateData();
                         _tableView->reloadData();
                         setEmptyText(_tableView, "아직 랭킹이 없습니다.");
                     }));
}

void PvpRanking::update(float seconds) {
    const int64_t remaining = Pvp::getInstance()->rankingUpdateDatetime - UnixTime::getInstance()->getUnixTime();
    showCountdown(std::max<int64_t>(remaining, 0));
    // While time remains the pause is held at 0, so the request goes out as soon as the countdown
    // ends. If the time is already past after an answer, the 30 seconds run down first: a call
    // with 0.5 leaves 29.5.
    _pause = remaining > 0 ? 0 : _pause - seconds;
    if (remaining > 0 || _pause > 0) return;
    stopUpdate();
    // This happens even while last week's tab is shown. If that list is filled, updateData asks
    // for nothing, and the emptied one is fetched when the player returns to its tab.
    Pvp::getInstance()->currentRankedUsers.clear();
    updateData();
}

void PvpRanking::showCountdown(int64_t seconds) {
    // The label is written only when the number of seconds changes, not on each update.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    content()->setLabelText("time", minutesAndSeconds(seconds));
}

void PvpRanking::tableCellTouched(TableView*, TableCell* cell) {
    const auto* const row = static_cast<PvpRankingCell*>(cell->getChildByTag(ROW_TAG));
    // The row has only a copy, while the deck must be stored in the list's own entry. A player who
    // is no longer in the list gives null, and the tap does nothing.
    const PvpUserInfo* const info = row ? findRanked(row->getUserId(), _isThisWeek) : nullptr;
    if (!info) return;
    if (hasDeck(*info)) return PvpUserDeck::show(*info, true);
    const auto show = whileAlive(this, [](const PvpUserInfo& loaded) { PvpUserDeck::show(loaded, true); });
    // The id and the week are captured instead of a pointer, because the list may be emptied or
    // the tab changed before the deck arrives. Storing the deck in the entry spares the next tap a
    // request if it has a fighter.
    const auto onDeck = [show, userId = info->userId, isThisWeek = _isThisWeek](api::GetUserDeck::Deck&& deck) {
        PvpUserInfo* const ranked = findRanked(userId, isThisWeek);
        if (!ranked) return;
        ranked->deck = std::move(deck);
        show(*ranked);
    };
    api::GetUserDeck::create()->request(info->userId, _isThisWeek, onDeck);
}

}  // namespace talvek::parts
