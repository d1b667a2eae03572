/*
 * Converts the pair of decks between three forms: fighter records, lists of their ids, and the
 * thumbnails on the screen. The ids are what leads from a thumbnail's copy of a fighter back to
 * the player's own record. Empty or unknown places are dropped on the way, so a deck that is read
 * and shown again closes up towards the leader's place.
 */
#include "app/parts/championship/ChampionshipDecks.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"

namespace talvek::parts::championship {

DeckIds getIds(const Decks& decks) {
    DeckIds ids;
    for (size_t round = 0; round < ROUNDS; ++round)
        for (const auto* const fighter : decks[round]) ids[round].push_back(fighter->userBattleCharacterId);
    return ids;
}

// An id without a record is skipped and the rest move up: of 5, 6, 7 with 5 gone, 6 comes first
// and so leads.
Decks findDecks(const DeckIds& ids) {
    Decks decks;
    for (size_t round = 0; round < ROUNDS; ++round)
        for (const int64_t id : ids[round])
            if (const auto* const fighter = player().findBattleCharacterById(id)) decks[round].push_back(fighter);
    return decks;
}

Decks toShown(const parameter::ChampionshipInfo::Decks& decks) {
    return {Deck(decks[0].begin(), decks[0].end()), Deck(decks[1].begin(), decks[1].end())};
}

void showDeck(const DeckThumbnails& thumbnails, const Deck& deck) {
    for (size_t slot = 0; slot < DECK_SIZE; ++slot) {
        // Places past the deck's end are reset, or fighters of a longer deck shown before would
        // stay.
        slot < deck.size() ? thumbnails[slot]->setBattleCharacter(deck[slot]) : thumbnails[slot]->reset();
        thumbnails[slot]->setVisibleLeaderBadge(slot == 0 && !deck.empty());
    }
}

Deck readDeck(const DeckThumbnails& thumbnails) {
    Deck deck;
    for (const ThumbnailBattleCharacter* const thumbnail : thumbnails)
        if (const auto* const fighter = thumbnail->getThumnailCharacterInfo()) deck.push_back(fighter);
    return deck;
}

void showOwnFighter(const ThumbnailBattleCharacter& thumbnail) {
    const auto* const shown = thumbnail.getThumnailCharacterInfo();
    const auto* const fighter = shown ? player().findBattleCharacterById(shown->userBattleCharacterId) : nullptr;
    if (!fighter) return;
    auto* const argument = scene::createArgument<scene::BattleCharacterDetailArgument>();
    argument->battleCharacter = fighter;
    scene::Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
}

}  // namespace talvek::parts::championship
