/*
 * Keeps the two attack decks of the championship on the device as one text and, on saving as on
 * restoring, hands the ids to the EventManager, which turns them into characters.
 */
#include "app/parameter/ChampionshipDeckStore.h"

#include <algorithm>

#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"

namespace talvek::parameter {

namespace {

constexpr auto KEY_CHAMPIONSHIP_DECK_LIST = "KEY_CHAMPIONSHIP_DECK_LIST";

std::string toText(const std::vector<int64_t>& ids) {
    std::string text;
    for (const int64_t id : ids) text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}

}  // namespace

void saveChampionshipAttackDecks(const EventManager::DeckIds& ids) {
    LocalStorage::getInstance()->setStringForKey(KEY_CHAMPIONSHIP_DECK_LIST, toText(ids[0]) + ":" + toText(ids[1]));
    EventManager::getInstance()->setChampionshipAttackDeck(ids);
}

// The championship info has to be set by now, or the EventManager drops the decks.
void restoreChampionshipAttackDecks() {
    const auto decks = StringUtil::split(LocalStorage::getInstance()->getStringForKey(KEY_CHAMPIONSHIP_DECK_LIST, ""), ':');
    if (decks.empty()) return;
    EventManager::DeckIds ids;
    // A text with one part leaves the second round empty, and parts past the second are ignored.
    for (size_t round = 0; round < std::min(ids.size(), decks.size()); ++round)
        ids[round] = StringUtil::splitToLong(decks[round], ',');
    EventManager::getInstance()->setChampionshipAttackDeck(ids);
}

}  // namespace talvek::parameter
