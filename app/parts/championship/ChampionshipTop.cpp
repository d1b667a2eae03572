/*
 * Runs the championship's main panel. The owner fills it through the setters and receives button
 * taps through the callbacks; after that, update keeps energy, streak bonus, period and ticket
 * count current by comparing stored values with the clock and the player's data. The stored event,
 * points and period are what allow the panel to redraw itself when the matches begin. The period
 * is set last, since it overwrites labels that the other setters fill.
 */
#include "app/parts/championship/ChampionshipTop.h"

#include "app/AppData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/ChampionshipBattleLog.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "app/parts/championship/ChampionshipNextRankGauge.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/Gauge.h"
#include "app/parts/menu/PopupMenu.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/widget/ControlSlider.h"
#include "lib/Events.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

int64_t now() { return UnixTime::getInstance()->getUnixTime(); }

std::string percentText(float rate) {
    // As a float, a whole percentage may lie just below itself.
    constexpr float TOLERANCE = 0.001f;
    // What remains of a percent is cut off: 0.1 gives +10% and 0.125 gives +12%.
    return format("+%d%%", int(rate * 100 + TOLERANCE));
}

void openMenu() {
    PopupMenu* const popup = PopupMenu::create();
    if (!popup) return;
    // The recommendation time is reset when the menu closes, not when it opens.
    popup->setCloseCallback([] { appData().resetRecommendApiCallTime(); });
    popup->open();
}

}  // namespace

void showChampionshipClosed(const std::function<void()>& onClosed) {
    PopupUtil::showTextPopup("확인", "천도잔 기간이 아닙니다.", onClosed);
}

// --- Building.

bool ChampionshipTop::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/eventTop.ccbi")) return false;
    _bonusNode = layout()->getVariableAs<BuilderNode*>("_victoryBonusNode");
    _gauge = ChampionshipNextRankGauge::create();
    layout()->getVariable("_sliderNextRankNode")->addChild(_gauge);
    // The gauge must exist before updateSecondEnergyView, which sets its maximum and value, and so
    // before startUpdate sets off the regular calls.
    _energyGauge = addHeaderGauge(layout()->getVariable("_secondEnergyNode"), "produce_home_header_energy_arena_bg",
                                  "produce_home_header_energy_arena_bar");
    updateSecondEnergyView();
    setupHandler();

    listen(this, event::GIFTS_CHANGED, [this] { updateGiftCount(); });
    updateGiftCount();
    showMembers(layout(), user::Pvp::canBattleRival(), {"_pvpRewardBadge"});
    startUpdate();
    return true;
}

void ChampionshipTop::setupHandler() {
    // The flag is read at the tap, not when the handler is set, so the button follows the changes
    // that updatePeriod makes. Outside the period the tap gets a popup in place of onBattle.
    setHandler("_battleButton", [this] { _isInPeriod ? call(onBattle) : showChampionshipClosed(); });
    setHandler("_arenaButton", [this] { call(onArena); });
    setHandler("_gachaButton", [this] { call(onGacha); });
    setHandler("_editDefenseButton", [this] { call(onEditDefense); });
    setHandler("_rankButton", [this] { call(onRank); });
    setHandler("_rewardButton", [this] { call(onReward); });
    setHandler("_infoButton", [this] { call(onInfo); });
    setHandler("_buttonMenu", [] { openMenu(); });
    setHandler("_battleLogButton", [this] { openBattleLog(); });
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { call(onReturn); };
}

void ChampionshipTop::openBattleLog() {
    auto* const popup = ChampionshipBattleLog::create();
    if (!popup) return;
    // The popup gets the event last given to setPoint, or 0 if there was none yet.
    popup->eventId = _eventId;
    popup->open();
}

// --- What it shows.

void ChampionshipTop::setRank(int rank) { layout()->setLabelText("_rankLabel", "%d위", rank); }

void ChampionshipTop::setPoint(int eventId, int points) {
    // Both are kept because updatePeriod calls this method again with them when the period begins.
    _eventId = eventId;
    _points = points;
    layout()->setLabelText("_currentRankPoint", "%d", points);
    championship::showLargeEmblem(layout()->getVariable("_rankNode"), rules().findPvpEventRank(eventId, points));

    // Null when there is no higher rank; the label is then hidden. Otherwise it shows the
    // distance: a next rank from 1200 with 1050 points leaves 150.
    const master::PvpEventRank* const next = rules().findPvpEventNextRank(eventId, points);
    showMembers(layout(), next, {"_nextRankLabel"});
    if (next) layout()->setLabelText("_nextRankLabel", "다음 랭크까지:%d", next->pointFrom - points);
    _gauge->setBattlePoint(eventId, points);
}

void ChampionshipTop::setConsecutiveVictorysCount(int eventId, int winCount, int64_t bonusEndTime) {
    using Bonus = master::PvpEventWinStreakBonus;
    // The rules give one row for each kind of bonus that this streak earns. Without rows the node
    // is hidden, and that also stops the countdown in updateBonus.
    const auto rows = rules().getPvpEventWinStreakBonusPtrList(eventId, winCount);
    _bonusNode->setVisible(!rows.empty());
    if (rows.empty()) return;

    int tickets = 0;
    for (const Bonus* const row : rows) {
        if (row->winningStreakBonusType == Bonus::HP) hpBonus = row->bonusIncremental;
        if (row->winningStreakBonusType == Bonus::ATTACK) attackBonus = row->bonusIncremental;
        if (row->winningStreakBonusType == Bonus::TICKET) tickets = int(row->bonusIncremental);
    }
    _bonusNode->setLabelText("_hpBonusLabel", percentText(hpBonus));
    _bonusNode->setLabelText("_attackBonusLabel", percentText(attackBonus));
    _bonusNode->setLabelText("_ticketBonusLabel", "+%d", tickets);
    // The number comes from the row of the rules and not from winCount. There is at least one row
    // here, so front() is valid.
    _bonusNode->setLabelText("_victoryCountLabel", "%d연승 중!", rows.front()->winningStreakCount);
    // The animation's name is put together from the bonuses present, in the fixed order a, d, t:
    // HP and tickets without attack give "at". With none above zero the name is empty and no
    // animation is started.
    const std::string look = std::string(hpBonus > 0 ? "a" : "") + (attackBonus > 0 ? "d" : "") + (tickets > 0 ? "t" : "");
    if (!look.empty()) _bonusNode->runAnimation(look.c_str());
    _bonusEndTime = bonusEndTime;
    // Shows the time left at once instead of at the next update. If the end has already passed,
    // this hides the node again and clears both bonuses.
    updateBonus();
}

void ChampionshipTop::setTicket(int count, int itemId) {
    // Count and item are remembered so that update can tell when the player's stock differs from
    // what is shown.
    _ticketCount = count;
    _ticketItemId = itemId;
    if (const master::Item* const item = rules().findItemById(itemId))
        layout()->setSpriteTexture("_itemIcon", item->getImagePath());
    layout()->setLabelText("_gachaPointLabel", "%d", count);
}

void ChampionshipTop::setPeriod(int64_t start, int64_t end) {
    layout()->setLabelText("_periodLabel", dateAndTime("%Y/%m/%d  %H:%M", start) + dateAndTime("  〜  %m/%d  %H:%M", end));
    _periodStart = start;
    _periodEnd = end;
    // updatePeriod acts only when this flag changes, so the first state has to be shown here.
    _isInPeriod = UnixTime::getInstance()->isValidTerm(start, end);
    showMembers(layout(), !_isInPeriod, {"_inactiveNode"});
    // Before the start there is no standing yet, so the texts that setRank and setPoint wrote are
    // replaced by dashes. The start and the end second themselves fall into neither branch.
    if (now() < start) {
        layout()->setLabelText("_rankLabel", "- 위");
        layout()->setLabelText("_currentRankPoint", "-");
        layout()->setLabelText("_nextRankLabel", "다음 랭크까지: -");
        showMembers(layout(), false, {"_rankButton", "_battleLogButton"});
    } else if (now() > end) {
        showMembers(layout(), false, {"_arenaButtonNode", "_editDefenseButtonNode"});
        runAnimation("over");
    }
}

void ChampionshipTop::setEndPeriod(int64_t time) {
    layout()->setLabelText("_publishPeriodLabel", dateAndTime("보상 수령 기간: %Y/%m/%d  %H:%M까지", time));
}

void ChampionshipTop::updateGiftCount() {
    layout()->getVariableAs<Badge*>("_partsBadgeMenu")->setString(user::GiftManager::getInstance()->giftCount);
}

void ChampionshipTop::updateSecondEnergyView() {
    const int maximum = master::configInt(master::Config::Type::MAX_SECOND_ENERGY);
    const int interval = master::configInt(master::Config::Type::SECOND_ENERGY_INTERVAL);
    const int current = parameter::EnergyHelper::getCurrentSecondEnegry();
    _energyGauge->setMaximum(float(maximum));
    _energyGauge->setValue(float(current));
    layout()->setLabelText("_secondEnergyLabel", "%d/%d", current, maximum);

    // An interval below 1 counts as no recovery; the test also keeps the remainder below from
    // dividing by zero.
    const bool isRecovering = current < maximum && interval >= 1;
    showMembers(layout(), isRecovering, {"_secondEnergyRestTimeLabel"});
    if (!isRecovering) return;
    const int64_t untilFull = player().state.secondEnergyMaxRecoveryDatetime - now();
    // The stored time is when the energy will be full, so the remainder is the wait for the next
    // point: with 700 seconds to go and an interval of 300, it shows 100 seconds.
    layout()->setLabelText("_secondEnergyRestTimeLabel", minutesAndSeconds(untilFull % interval));
}

// --- The clock.

void ChampionshipTop::update(float) {
    updateSecondEnergyView();
    updateBonus();
    updatePeriod();
    // An item of 0 means that no ticket has been set, so there is nothing to count.
    if (_ticketItemId == 0) return;
    const int tickets = player().getItemCount(_ticketItemId);
    // setTicket also looks up the item and sets its icon, so it is called only when the count
    // differs.
    if (tickets != _ticketCount) setTicket(tickets, _ticketItemId);
}

void ChampionshipTop::updateBonus() {
    // The node's visibility doubles as the mark that a bonus is running; once it is hidden, later
    // calls end here.
    if (!_bonusNode->isVisible()) return;
    const int64_t left = _bonusEndTime - now();
    // The last second still counts, so the label reaches zero before the bonus ends.
    if (left >= 0) return _bonusNode->setLabelText("_bonusRemainingTimeLabel", minutesAndSeconds(left));
    _bonusNode->setVisible(false);
    // The owner can read these fields, so they must not keep a bonus that has run out.
    hpBonus = attackBonus = 0;
}

void ChampionshipTop::updatePeriod() {
    const bool isInPeriod = UnixTime::getInstance()->isValidTerm(_periodStart, _periodEnd);
    // Nothing is redrawn while the state stays the same; the rest runs once at each crossing of
    // the start or end.
    if (isInPeriod == _isInPeriod) return;
    _isInPeriod = isInPeriod;
    showMembers(layout(), !isInPeriod, {"_inactiveNode"});
    // Writes back the points and the distance to the next rank, which setPeriod replaced by dashes
    // before the start.
    if (isInPeriod) setPoint(_eventId, _points);
}

}  // namespace talvek::parts
