/*
 * Fills the battle log popup with two lists, the player's attacks and the attacks on his defence,
 * and opens the opponent's deck when a row is tapped. Showing a tab loads its list: attack logs
 * are fetched while `Pvp` lacks them and are then kept there, defence logs are fetched once for
 * each popup and kept in it. Answers come later, so whatever they do to the popup is wrapped in
 * `whileAlive`. Rows hold copies, and a tap finds its way from the row back to the log by
 * `internalId`.
 */
#include "app/parts/pvp/PvpBattleLog.h"

#include <algorithm>
#include <cmath>

#include "app/api/pvp/ApiPvp.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/pvp/PvpUserCell.h"
#include "app/parts/pvp/PvpUserDeck.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::BattleLog;
using parameter::user::Pvp;

namespace {

// By the result's number, from 1.
constexpr const char* RESULTS[] = {"win", "lose", "draw"};
// A finger that goes farther scrolls.
constexpr float TAP_SLACK = 2;
constexpr int64_t MINUTE = 60;

void showRows(CustomListView* list, const std::vector<BattleLog>& logs) {
    list->removeAllItems();
    for (const BattleLog& log : logs) {
        auto* const row = PvpBattleLogCell::create();
        if (!row) return;
        row->setLogInfo(&log);
        list->pushBackCustomItem(row);
    }
    setEmptyText(list, "배틀 기록이 없습니다.");
}

}  // namespace

// --- A row.

bool PvpBattleLogCell::init() {
    _layout = BuilderNode::createFromFile("ccbi/parts/pvp/PvpBattleLogCell.ccbi");
    if (!Widget::init() || !_layout) return false;
    setContentSize(_layout->getContentSize());
    addChild(_layout);
    return true;
}

void PvpBattleLogCell::setLogInfo(const BattleLog* log) {
    _log = *log;
    const auto& opponent = _log.userInfo;
    _layout->getVariableAs<PvpUserCell*>("userCell")
        ->setup(opponent.leaderProduceCharacter.get(), opponent.level, opponent.name, opponent.rate);
    // Results count from 1, so 1 takes RESULTS[0], the win icon, and 3 takes the draw icon. A
    // number outside that range, such as 0, hides the icon instead of reading past the table.
    const bool isKnown = log->battleResultType >= 1 && log->battleResultType <= int(std::size(RESULTS));
    showMembers(_layout, isKnown, {"result"});
    if (isKnown) _layout->setSpriteTexture("result", "2d/home/pvp/pvp_icon_log_%s.png", RESULTS[log->battleResultType - 1]);
    _layout->setLabelText("_time", getElapsedText(UnixTime::getInstance()->getElapsedSecondsFrom(log->battleDatetime)));
}

// Less than a minute counts as one: 5 seconds become 60, and so does a negative time from a clock
// that lags behind, while 3600 stays as it is.
std::string PvpBattleLogCell::getElapsedText(int64_t seconds) { return timeAgo(std::max(MINUTE, seconds)); }

// --- The popup.

bool PvpBattleLog::init() {
    return initBattleLog([this](bool isAttack) { showTab(isAttack); });
}

void PvpBattleLog::didOpen() {
    _attackList = addListView();
    _defenseList = addListView();
    // The listener from setTouchEvent needs the same touches as the lists, to tell a tap from a
    // scroll.
    _attackList->setSwallowTouches(false);
    _defenseList->setSwallowTouches(false);
    showTab(_isAttackShown);
    setTouchEvent();
}

void PvpBattleLog::showTab(bool isAttack) {
    _isAttackShown = isAttack;
    // A tab chosen before the popup has opened is only remembered; didOpen shows it once the lists
    // exist.
    if (!_attackList) return;
    isAttack ? setAttackLog() : setDefenseLog();
    _attackList->setVisible(isAttack);
    _defenseList->setVisible(!isAttack);
}

void PvpBattleLog::setAttackLog() {
    if (Pvp::getInstance()->attackLogsLoaded) return showRows(_attackList, Pvp::getInstance()->battleLogs);
    _attackList->removeAllItems();
    const auto show = whileAlive(this, [this] { setAttackLog(); });
    auto* const request = api::PvpBattleLog::create();
    request->_onGivenUp = closer();
    // The logs are stored even if the popup is gone by now, as only `show` depends on it. `show`
    // runs setAttackLog again, which then finds attackLogsLoaded set and fills the rows.
    request->getList(true, [show](std::vector<BattleLog>&& logs) {
        Pvp::getInstance()->battleLogs = std::move(logs);
        Pvp::getInstance()->attackLogsLoaded = true;
        show();
    });
}

void PvpBattleLog::setDefenseLog() {
    // Set on asking, not on the answer, so switching tabs back and forth sends one request. The
    // rows stay in the list while it is hidden.
    if (std::exchange(_isDefenseRequested, true)) return;
    auto* const request = api::PvpBattleLog::create();
    request->_onGivenUp = closer();
    request->getList(false, whileAlive(this, [this](std::vector<BattleLog>&& logs) {
                         _defenseLogs = std::move(logs);
                         showRows(_defenseList, _defenseLogs);
                     }));
}

void PvpBattleLog::setTouchEvent() {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        _isMoved = false;
        // Rows scrolled out of sight still have a box, so the touch must also start within the
        // list area.
        _touchedRow = listArea()->worldBox().contains(touch->start()) ? rowAt(touch->location()) : nullptr;
        return _touchedRow.get() != nullptr;
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) {
        const Vec2 way = touch->location() - touch->start();
        // Each axis counts by itself: 2 across and 2 up is still a tap, 3 across is not. Coming
        // back to the start does not make it a tap again.
        if (std::abs(way.x) > TAP_SLACK || std::abs(way.y) > TAP_SLACK) _isMoved = true;
    };
    listener->onTouchEnded = [this](Touch*, Event*) {
        if (_isMoved || !_touchedRow.get()) return;
        if (const BattleLog* const log = findLog(_touchedRow.get()->getInternalId(), _isAttackShown))
            showDeck(log, _isAttackShown);
    };
    Engine::getInstance()->dispatcher()->add(listener, listArea());
}

PvpBattleLogCell* PvpBattleLog::rowAt(const Vec2& location) const {
    for (const auto& row : (_isAttackShown ? _attackList : _defenseList)->items())
        if (row->worldBox().contains(location)) return static_cast<PvpBattleLogCell*>(row.get());
    return nullptr;
}

BattleLog* PvpBattleLog::findLog(int64_t internalId, bool isAttack) {
    if (isAttack) return Pvp::getInstance()->getBattleLog(internalId);
    const auto isIt = [internalId](const BattleLog& log) { return log.internalId == internalId; };
    const auto found = std::find_if(_defenseLogs.begin(), _defenseLogs.end(), isIt);
    return found == _defenseLogs.end() ? nullptr : &*found;
}

// Whom the player attacked fought with his defence, and the other way round.
void PvpBattleLog::showDeck(const BattleLog* log, bool isAttack) {
    if (log->detailLoaded) return PvpUserDeck::show(log->userInfo, !isAttack);
    // The answer fills a copy: the lists may be replaced or gone by then.
    const auto detailed = std::make_shared<BattleLog>(*log);
    // The callback shares ownership of the copy, which keeps it alive until the answer has been
    // handled.
    api::PvpBattleLog::create()->getDetail(detailed.get(), isAttack, whileAlive(this, [this, detailed, isAttack] {
                                               // The list may have lost this battle meanwhile; the
                                               // deck is shown from the copy either way.
                                               if (BattleLog* const kept = findLog(detailed->internalId, isAttack))
                                                   *kept = *detailed;
                                               PvpUserDeck::show(detailed->userInfo, !isAttack);
                                           }));
}

}  // namespace talvek::parts
