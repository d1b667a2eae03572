/*
 * Ties chat items to the master rows of their characters and runes. Validating fills a missing
 * pointer by id and tells whether the item has what it needs. Invalidating clears the pointer, so
 * that the next validation looks the row up again instead of using one from before.
 */
#include "app/parameter/ChatData.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parameter/user/Rune.h"

namespace talvek::parameter {

namespace {

// The pointer comes by reference, so a row that is found stays with its owner and later calls skip
// the search.
bool findMaster(const master::Character*& master, int32_t characterId) {
    if (!master) master = rules().findCharacterById(characterId);
    return master;
}

}  // namespace

bool ChatDataRune::validate() {
    if (!rune) return false;
    if (!rune->master) rune->master = rules().findRuneById(runeId);
    return rune->master;
}

void ChatDataRune::invalidate() {
    if (rune) rune->master = nullptr;
}

bool ChatDataProduceSRank::validate() { return battleCharacter && findMaster(battleCharacter->master, characterId); }

// The pointer sits in the shared character, so whoever else holds that character loses it too.
void ChatDataProduceSRank::invalidate() {
    if (battleCharacter) battleCharacter->master = nullptr;
}

bool ChatDataGetRare5::validate() { return findMaster(master, characterId); }

bool ChatDataEvolution::validate() { return produceCharacter && findMaster(produceCharacter->master, characterId); }

void ChatDataEvolution::invalidate() {
    if (produceCharacter) produceCharacter->master = nullptr;
}

bool ChatDataShareBattleCharacter::validate() { return battleCharacter && findMaster(battleCharacter->master, characterId); }

void ChatDataShareBattleCharacter::invalidate() {
    if (battleCharacter) battleCharacter->master = nullptr;
}

}  // namespace talvek::parameter
