/*
 * Shows two rankings, the top players and those near the player, in one table. A tab button
 * changes the mode, redraws from the list kept for it and asks the server where needed. An answer
 * is stored in its own list whichever tab is open, but redraws the table only if that list is on
 * show. Both answers set the same countdown, which decides when the top list is fetched again.
 */
#include "app/parts/championship/ChampionshipRanking.h"

#include <algorithm>
#include <utility>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/championship/ChampionshipListAnswers.h"
#include "app/parameter/master/EventTables.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

constexpr float ROW_DROP = 3;
// More than the label could show.
constexpr float MAX_SECONDS_TO_REFRESH = 1e8f;

}  // namespace

// --- One player.

void ChampionshipStanding::setUser(const std::string& name, int64_t userId, int level) {
    _userId = userId;
    setPlayerText(layout(), "_nameLabel", format("Lv%d  %s", level, name.c_str()));
}

void ChampionshipStanding::setBattlePoint(int battlePoint) {
    layout()->setLabelText("_pointLabel", "%d", battlePoint);
    // The emblem depends on the event, so it must be set before the points.
    if (ASSERTED(event)) championship::showRankEmblem(layout()->getVariable("_rankNode"), event->eventId, battlePoint);
}

// Sets the visibility both ways, because a reused row may have hidden the thumbnail for the player
// before.
void ChampionshipStanding::setProduceCharacter(const parameter::user::ProduceCharacter* leader) {
    showMembers(layout(), leader != nullptr, {"_thumbnail"});
    if (leader)
        layout()->getVariableAs<ThumbnailProduceCharacter*>("_thumbnail")->setCharacter(leader->master, leader->rarityType);
}

bool ChampionshipRankingCell::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsChampionshipRankingCell.ccbi")) return false;
    setAnchor({0.5f, 0.5f});
    // _userId is read at the tap, so a reused row reports the player it shows now.
    addTapListener(this, [this](Touch* touch) { call(onTap, touch, _userId); });
    return true;
}

// --- The lists.

const Size ChampionshipRanking::CELL_SIZE{320, 82};

bool ChampionshipRanking::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PopupChampionshipRanking.ccbi")) return false;
    SceneNode* const area = layout()->getVariable("_listNode");
    // The row count and the cells are taken from the list of the current mode, so a change of mode
    // or of list needs a reload.
    _table = TableViewEasyLambda::create(
        area->getContentSize(), [this] { return int(getShownList().size()); }, [](int) { return CELL_SIZE; },
        [this](int index, SceneNode* used) { return tableCellAtIndex(index, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(_table);
    setHandler("_topBtn", [this] { onTappedTopButton(); });
    setHandler("_nearBtn", [this] { onTappedNearButton(); });
    layout()->getVariableAs<ButtonReturn*>("_partsButtonReturn")->returnCallback = [this] { call(onClose); };
    startUpdate();
    return true;
}

// While the event runs, both lists are asked for and the near one ends up on show, as its tab is
// opened last. Once it is over, the top list is the only one opened here, so its request gives up
// the quiet first load and its failure is handled normally.
void ChampionshipRanking::onEnter() {
    BuilderPart::onEnter();
    if (!ASSERTED(event)) return;
    const bool isOver = UnixTime::getInstance()->getUnixTime() > event->eventEndDatetime;
    if (isOver) _isFirstLoad = false;
    runAnimation(isOver ? "eventEnd" : BuilderNode::DEFAULT_ANIMATION_NAME);
    onTappedTopButton();
    if (!isOver) onTappedNearButton();
}

void ChampionshipRanking::update(float seconds) {
    _secondsToRefresh = std::max(0.f, _secondsToRefresh - seconds);
    // Drops the fraction, so 59.9 seconds show as 59, and the label is rewritten only when this
    // number changes.
    const int left = int(_secondsToRefresh);
    if (std::exchange(_shownSeconds, left) != left)
        layout()->setLabelText("_updateTimeLabel", "갱신까지" + minutesAndSeconds(left));
}

void ChampionshipRanking::setMode(Mode mode) {
    _mode = mode;
    layout()->getVariableAs<Control*>("_topBtn")->setEnabled(mode != Mode::Top);
    layout()->getVariableAs<Control*>("_nearBtn")->setEnabled(mode != Mode::Near);
    // Also if an answer is awaited: the table must not count the rows of the other list.
    showList();
    // Blank while waiting: an empty list is requested again by its tab, and the message that there
    // is no ranking waits for that answer.
    setEmptyText(_table, "");
}

void ChampionshipRanking::onTappedTopButton() {
    setMode(Mode::Top);
    // The other list's answer starts the countdown too, even if this one never came.
    if (_isFirstLoad || _secondsToRefresh <= 0 || _topList.empty()) requestTopList();
}

void ChampionshipRanking::requestTopList() {
    auto* const request = api::PvpEventRankTopGet::create();
    request->_onSuccess =
        whileAlive(this, [this](const std::string&, VariantValue& answer) { setUserList(Mode::Top, answer.asMap()); });
    request->_onGivenUp = leaver(Mode::Top);
    // Only the first request keeps its failure quiet; the exchange leaves later ones to the usual
    // error handler. At that time onEnter goes straight on to the near list.
    if (std::exchange(_isFirstLoad, false)) request->_onFailure = [request](auto&&...) { request->_skipErrorHandler = true; };
    request->request();
}

void ChampionshipRanking::onTappedNearButton() {
    setMode(Mode::Near);
    // Once filled, this list is kept; the countdown does not renew it.
    if (!_nearList.empty()) return;
    auto* const request = api::PvpEventRankNearGet::create();
    request->_onSuccess =
        whileAlive(this, [this](const std::string&, VariantValue& answer) { setUserList(Mode::Near, answer.asMap()); });
    request->_onGivenUp = leaver(Mode::Near);
    request->request();
}

// Decides what happens when a request is given up. Nothing does if the player has changed tabs or
// rows are still on show. Otherwise the other list takes over if it has rows, and if both are
// empty the popup closes. setMode is called directly, so this sends no new request.
std::function<void()> ChampionshipRanking::leaver(Mode list) {
    return whileAlive(this, [this, list] {
        if (list != _mode || !getShownList().empty()) return;
        const Mode other = list == Mode::Top ? Mode::Near : Mode::Top;
        (other == Mode::Top ? _topList : _nearList).empty() ? call(onClose) : setMode(other);
    });
}

void ChampionshipRanking::setUserList(Mode list, const VariantMap& answer) {
    (list == Mode::Top ? _topList : _nearList) = api::readChampionshipRanking(answer);
    // An answer without a refresh time leaves the countdown running. The cap of 1e8 also keeps the
    // conversion to int in update within range.
    _secondsToRefresh = std::min(MAX_SECONDS_TO_REFRESH, api::readSecondsToRefresh(answer).value_or(_secondsToRefresh));
    if (list != _mode) return;
    showList();
    setEmptyText(_table, "아직 랭킹이 없습니다.");
}

void ChampionshipRanking::showList() {
    _table->reloadData();
    if (_mode == Mode::Near) setOffsetY();
}

// Scrolls so that the player's row is the lowest visible one, or to the top if that would scroll
// too far. The offset counts from the bottom: with 20 rows of 82 in a view 400 high, top is 400 -
// 1640 = -1240. At index 9, 10 rows lie below, so the offset is -820. At index 2 it would be -1394
// and is held at -1240. A player who is not listed gets the top, and so does a list shorter than
// the view.
void ChampionshipRanking::setOffsetY() {
    const auto own =
        std::find_if(_nearList.begin(), _nearList.end(), [this](const UserInfo& each) { return each.userId == _userId; });
    const float top = _table->minContainerOffset().y;
    const float below = own == _nearList.end() ? -top : float(_nearList.end() - own - 1) * CELL_SIZE.height;
    _table->setContentOffset({0, std::max(top, -below)});
}

SceneNode* ChampionshipRanking::tableCellAtIndex(int index, SceneNode* used) {
    auto* row = static_cast<ChampionshipRankingCell*>(used);
    if (!row) {
        // The event is set once, at creation, and so is there before setBattlePoint needs it. What
        // depends on the player is set below for new and reused rows alike.
        row = ChampionshipRankingCell::create();
        row->setPosition(CELL_SIZE.width / 2, CELL_SIZE.height / 2 - ROW_DROP);
        row->event = event;
        row->onTap = [](Touch*, int64_t userId) { PopupUtil::showProfile(userId); };
    }
    const UserInfo& entry = getShownList()[index];
    row->setUser(entry.name, entry.userId, entry.level);
    row->setBattlePoint(entry.battlePoint);
    row->setRank(entry.rank);
    const auto leader = parameter::user::ProduceCharacter::create(entry.leaderCharacterId);
    // A rarity of 0 or less leaves the one the character was created with. A leader without master
    // data is passed as null, which hides the thumbnail.
    if (entry.leaderRarity > 0) leader->rarityType = entry.leaderRarity;
    row->setProduceCharacter(leader->master ? leader.get() : nullptr);
    showMembers(row->layout(), entry.userId == _userId, {"_currentRankIcon"});
    return row;
}

}  // namespace talvek::parts
