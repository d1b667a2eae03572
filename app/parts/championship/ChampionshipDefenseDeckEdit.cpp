/*
 * Shows two rows of four thumbnails and lets the player refill them. The thumbnails themselves
 * hold the choice: setDefenseDeck writes it into them, and every getter reads it back from there.
 * A tap opens the character selection over the editor with both decks, and its result comes back
 * through setDefenseDeck. The decide button first goes through a question, and only then onDecide
 * is called.
 */
#include "app/parts/championship/ChampionshipDefenseDeckEdit.h"

#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/ChampionshipBattleCharacterSelect.h"
#include "app/parts/pvp/DefenseQuestion.h"
#include "app/parts/skill/CellLeaderSkillInfo.h"
#include "app/scene/SceneManager.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

using championship::DECK_SIZE;
using championship::ROUNDS;

bool ChampionshipDefenseDeckEdit::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsChampionshipDefenseDeckEdit.ccbi")) return false;
    for (size_t index = 0; index < ROUNDS; ++index)
        if (!bindRow(index)) return false;
    setupHandler();
    return true;
}

// The layout names its thumbnails by row and place, so t1_0 is the leader of the second deck. One
// missing member makes the whole init fail, so later code uses the row's pointers unchecked.
bool ChampionshipDefenseDeckEdit::bindRow(size_t index) {
    Row& row = _rows[index];
    row.leaderSkill = layout()->getVariableAs<CellLeaderSkillInfo*>(format("_leaderSkill%zu", index).c_str());
    if (!ASSERTED(row.leaderSkill)) return false;
    row.leaderSkill->setLeaderSkillTargetType(CellLeaderSkillInfo::Target::PVP);
    for (size_t slot = 0; slot < DECK_SIZE; ++slot) {
        row.thumbnails[slot] = layout()->getVariableAs<ThumbnailBattleCharacter*>(format("t%zu_%zu", index, slot).c_str());
        if (!ASSERTED(row.thumbnails[slot])) return false;
        row.thumbnails[slot]->setThumbnailTapEventCallback([this](auto* thumbnail, ThumbnailBase::TapCase tapCase) {
            if (tapCase == ThumbnailBaseDelegate::TAP) onTappedThumbnail(thumbnail);
            if (tapCase == ThumbnailBaseDelegate::LONG_TAP) championship::showOwnFighter(*thumbnail);
        });
    }
    return true;
}

void ChampionshipDefenseDeckEdit::setupHandler() {
    setHandler("_decideButton", [this] { onTappedDecide(); });
    setHandler("btcharaListBtn", [] { scene::Manager::getInstance()->pushScene("BattleCharacterList"); });
    layout()->getVariableAs<ButtonReturn*>("_closeButton")->returnCallback = [this] { call(onClose); };
}

void ChampionshipDefenseDeckEdit::onEnter() {
    // The exchange yields the old flag, so the first entry refreshes nothing. On a later one, as
    // after the detail or list scene, the ids still shown are looked up again: changed records get
    // redrawn and fighters that are gone drop out.
    if (std::exchange(_hasEntered, true)) setDefenseDeck(championship::findDecks(getDeckIds()));
    BuilderPart::onEnter();
}

void ChampionshipDefenseDeckEdit::setDefenseDeck(const Decks& decks) {
    for (size_t round = 0; round < ROUNDS; ++round) {
        championship::showDeck(_rows[round].thumbnails, decks[round]);
        // The leader's skill is that of the first fighter, so it has to be set anew with each
        // change of the deck; an empty deck passes null.
        _rows[round].leaderSkill->setup(decks[round].empty() ? nullptr : decks[round].front()->getLeaderSkill());
    }
}

championship::Decks ChampionshipDefenseDeckEdit::getShownDecks() const {
    return {championship::readDeck(_rows[0].thumbnails), championship::readDeck(_rows[1].thumbnails)};
}

// The places start as null, and those past the last fighter stay so. As the ids come without gaps,
// fighters shown in places 0 and 2 are returned in 0 and 1. An id that is no longer found leaves
// null in its own place.
ChampionshipDefenseDeckEdit::Places ChampionshipDefenseDeckEdit::getDecks() const {
    const championship::DeckIds ids = getDeckIds();
    Places places{};
    for (size_t round = 0; round < ROUNDS; ++round)
        for (size_t slot = 0; slot < ids[round].size(); ++slot)
            places[round][slot] = player().findBattleCharacterById(ids[round][slot]);
    return places;
}

void ChampionshipDefenseDeckEdit::onTappedThumbnail(ThumbnailBattleCharacter* thumbnail) {
    const championship::DeckThumbnails& second = _rows[1].thumbnails;
    // A thumbnail that isn't in the second row is taken for one of the first.
    const int deckIndex = std::find(second.begin(), second.end(), thumbnail) != second.end() ? 1 : 0;
    ChampionshipBattleCharacterSelect::openOver(this, getShownDecks(), deckIndex,
                                                [this](const Decks& decks) { setDefenseDeck(decks); });
}

void ChampionshipDefenseDeckEdit::onTappedDecide() {
    const Decks decks = getShownDecks();
    // The smaller deck decides: sizes 4 and 0 pass 0, so a full deck can't make up for an empty
    // one.
    pvp::confirmDefense(std::min(decks[0].size(), decks[1].size()), "최소 1체는 편성해주세요",
                        whileAlive(this, [this] { call(onDecide, this); }));
}

}  // namespace talvek::parts
