#pragma once

#include "app/parameter/EventManager.h"

// The server knows only the defence. The attack decks of the championship are kept on the device, as "11,12,13:21".
namespace talvek::parameter {

// For the running championship, and for the next launch.
void saveChampionshipAttackDecks(const EventManager::DeckIds& ids);
// Gives the championship those that were saved, if any.
void restoreChampionshipAttackDecks();

}  // namespace talvek::parameter
