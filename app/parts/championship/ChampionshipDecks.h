#pragma once

#include <array>
#include <vector>

#include "app/parameter/EventManager.h"

namespace talvek::parts {

class ThumbnailBattleCharacter;

// What the screens that show a championship's pair of decks have in common.
namespace championship {

constexpr size_t ROUNDS = 2, DECK_SIZE = 4;

using Deck = std::vector<const parameter::user::BattleCharacter*>;
using Decks = std::array<Deck, ROUNDS>;
using DeckIds = parameter::EventManager::DeckIds;
// One deck on the screen. The thumbnails keep copies of their fighters.
using DeckThumbnails = std::array<ThumbnailBattleCharacter*, DECK_SIZE>;

DeckIds getIds(const Decks& decks);
// The player's own records, without those that he no longer has.
Decks findDecks(const DeckIds& ids);
Decks toShown(const parameter::ChampionshipInfo::Decks& decks);

// From the first place on; the first one leads.
void showDeck(const DeckThumbnails& thumbnails, const Deck& deck);
// Without the empty places. It points into the thumbnails.
Deck readDeck(const DeckThumbnails& thumbnails);

// The scene about the player's fighter that the thumbnail shows, if it shows one.
void showOwnFighter(const ThumbnailBattleCharacter& thumbnail);

}  // namespace championship
}  // namespace talvek::parts
