/*
 * Lists past championship battles under two tabs and opens the rounds of a chosen one in a popup.
 * One answer fills both lists, and `_isAttackShown` decides which of them the table reads. A
 * tapped row reports only its internal id, which findLog turns back into a log for showDeck. If
 * that log has no rounds yet, they are requested, stored in it and then shown.
 */
#include "app/parts/championship/ChampionshipBattleLog.h"

#include <algorithm>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/championship/ChampionshipListAnswers.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/BattleType.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/pvp/PvpBattleLog.h"
#include "app/parts/pvp/PvpUserDeck.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

using championship::DECK_SIZE;
using championship::ROUNDS;
using Log = ChampionshipBattleLog::Log;

namespace {

constexpr float ROW_WIDTH = 320, ROW_HEIGHT = 77;
constexpr int RESULT_TYPES = 3;

// An unknown result has no picture.
void showResult(BuilderNode* layout, const std::string& member, int battleResultType) {
    // The number is checked before it is cast to the enum: 1 to 3 show a picture, while 0 or 4
    // hide the member and ask for none.
    const bool isKnown = battleResultType >= 1 && battleResultType <= RESULT_TYPES;
    showMembers(layout, isKnown, {member.c_str()});
    if (isKnown) layout->setSpriteTexture(member.c_str(), gui::util::getBattleResultIcon(BattleResultType(battleResultType)));
}

void openDetail(const Log* log, bool isAttack) {
    auto* const popup = ChampionshipBattleLogDetail::create();
    if (!popup) return;
    popup->setBattleLog(log, isAttack);
    popup->open();
}

}  // namespace

// --- A row.

bool ChampionshipBattleLogCell::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellChampionshipBattleLogCell.ccbi")) return false;
    // The id is read at the time of the tap, so a row that the table has used again reports the
    // battle it shows now.
    addTapListener(this, [this](Touch*) { call(onTap, _internalId); });
    return true;
}

void ChampionshipBattleLogCell::setLogInfo(const Log* log) {
    _internalId = log->internalId;
    showResult(layout(), "result", log->battleResultType);
    auto* const user = layout()->getVariableAs<BuilderNode*>("user");
    // Set both ways, because a reused row may still show or hide the thumbnail for the battle
    // before.
    showMembers(user, log->leader != nullptr, {"_thumbnail"});
    if (log->leader) user->getVariableAs<ThumbnailEventCharacter*>("_thumbnail")->setUserCharacter(log->leader.get());
    setPlayerText(user, "_name", format("Lv.%d\u3000%s", log->level, log->name.c_str()));
    user->setLabelText("_rankPoint", "%d", log->rankPoint);
    layout()->setLabelText("_time",
                           PvpBattleLogCell::getElapsedText(UnixTime::getInstance()->getElapsedSecondsFrom(log->battleDatetime)));
}

// --- The rounds of one battle.

bool ChampionshipBattleLogDetail::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Close, "ccbi/parts/popup/PopupChampionshipLogDetail.ccbi")) return false;
    for (size_t round = 0; round < ROUNDS; ++round) {
        for (size_t slot = 0; slot < DECK_SIZE; ++slot) {
            // The names in the layout count from 1 and the array from 0: `_r2c1` is kept at
            // [1][0].
            auto* const thumbnail =
                content()->getVariableAs<ThumbnailBattleCharacter*>(format("_r%zuc%zu", round + 1, slot + 1).c_str());
            if (!ASSERTED(thumbnail)) return false;
            thumbnail->setThumbnailTapEventCallback(PvpUserDeck::showFighter);
            // Thumbnails that setBattleLog does not fill stay like this, as when a deck has fewer
            // fighters than places.
            thumbnail->reset();
            showMembers(thumbnail, false, {"_blankSign"});
            _thumbnails[round][slot] = thumbnail;
        }
    }
    // The id is still 0 at this point. The handler reads it when tapped, after setBattleLog has
    // stored the opponent's.
    setHandler("userBtn", [this] { PopupUtil::showProfile(_userId); });
    return true;
}

// Whom the player attacked fought with his defence, and the other way round.
void ChampionshipBattleLogDetail::setBattleLog(const Log* log, bool attackTab) {
    _userId = log->userId;
    setTitle(format("%s배틀 캐릭터 덱", attackTab ? "방어" : "공격"));
    for (size_t round = 0; round < ROUNDS; ++round) {
        // The log has to have its rounds by now. showDeck sees to that: it opens the popup either
        // for a log with its detail or right after reading the rounds into it.
        const auto& [result, deck] = log->rounds[round];
        showResult(content(), format("_round%zuResult", round + 1), result);
        // The smaller number wins, so a deck that is too long cannot run past the thumbnails.
        for (size_t slot = 0; slot < std::min(deck.size(), DECK_SIZE); ++slot)
            _thumbnails[round][slot]->setBattleCharacter(deck[slot].get());
    }
}

// --- The popup.

bool ChampionshipBattleLog::init() {
    // Changing the tab sends no request, since both lists are already here. The table's functions
    // ask for the shown list on each call, so a reload is enough.
    const auto showTab = [this](bool isAttack) {
        _isAttackShown = isAttack;
        _table->reloadData();
    };
    if (!initBattleLog(showTab)) return false;
    _table = TableViewEasyLambda::create(
        listArea()->getContentSize(), [this] { return int(getLogs(_isAttackShown).size()); },
        [](int) { return Size(ROW_WIDTH, ROW_HEIGHT); },
        [this](int index, SceneNode* used) { return tableCellAtIndex(index, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    listArea()->addChild(_table);
    return true;
}

void ChampionshipBattleLog::setLog(bool attackLogGetFlag) {
    auto* const request = api::PvpEventBattleLogList::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        // Both lists are read from this one answer, whichever flag was sent with the request.
        for (const bool isAttack : {true, false}) getLogs(isAttack) = api::readChampionshipLogs(answer.asMap(), isAttack);
        _table->reloadData();
        setEmptyText(_table, "배틀 기록이 없습니다.");
    });
    request->_onGivenUp = closer();
    request->request(eventId, attackLogGetFlag);
}

SceneNode* ChampionshipBattleLog::tableCellAtIndex(int index, SceneNode* used) {
    // The cast holds because all rows of this table are made here, so a used one can be of no
    // other type.
    auto* const row = used ? static_cast<ChampionshipBattleLogCell*>(used) : ChampionshipBattleLogCell::create();
    // Set again on each use. The row gives back an id and keeps no pointer into the list, whose
    // logs are replaced when an answer arrives.
    row->onTap = [this](int internalId) { showDeck(findLog(internalId, _isAttackShown)); };
    row->setLogInfo(&getLogs(_isAttackShown)[index]);
    return row;
}

// Searches one list only, so `isAttack` has to be the tab the id came from. The pointer is good
// until that list is replaced.
Log* ChampionshipBattleLog::findLog(int internalId, bool isAttack) {
    for (Log& log : getLogs(isAttack))
        if (log.internalId == internalId) return &log;
    return nullptr;
}

void ChampionshipBattleLog::showDeck(const Log* log) {
    if (!log) return;
    // Rounds that were loaded before are shown at once, without another request.
    if (log->hasDetail()) return openDetail(log, _isAttackShown);
    auto* const request = api::PvpEventBattleLogDetail::create();
    // Takes the id and the tab along and not the log's address. While the answer is on its way the
    // player may change the tab, and the lists may be filled anew.
    request->_onSuccess =
        whileAlive(this, [this, id = log->internalId, isAttack = _isAttackShown](const std::string&, VariantValue& answer) {
            // If the log has left its list in the meantime, the answer is dropped and no popup
            // opens.
            Log* const asked = findLog(id, isAttack);
            if (!asked) return;
            // Kept in the log itself, so the list holds the rounds for the next tap on the same
            // row.
            asked->rounds = api::readChampionshipRounds(answer.asMap());
            openDetail(asked, isAttack);
        });
    request->request(eventId, log->internalId, _isAttackShown);
}

}  // namespace talvek::parts
