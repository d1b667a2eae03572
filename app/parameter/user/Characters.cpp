/*
 * Searches and changes the player's lists of trained characters, fighters and runes. Lookups are
 * linear and hand out pointers to objects that the lists own, except for runes, which are shared.
 * The best rank of a produce has two sources, the fighters in the list and the stored
 * `produceRanks`, and the queries for it combine both.
 */
#include "app/parameter/user/Characters.h"

#include "app/parameter/master/ProduceTables.h"

namespace talvek::parameter::user {

namespace {
// Groups are compared by id, so two different objects for the same group still match. A null
// group, or a character without master data or group, matches nothing, which makes the count for a
// null group 0.
bool isOfGroup(const ProduceCharacter& character, const master::CharacterGroup* group) {
    const master::CharacterGroup* own = character.master ? character.master->characterGroup : nullptr;
    return own && group && own->characterGroupId == group->characterGroupId;
}

// 0 without any.
template <class Test>
int bestRank(const RecordList<BattleCharacter>& characters, Test test) {
    int best = 0;
    for (const auto& character : characters)
        if (test(*character)) best = std::max(best, character->rank);
    return best;
}
}  // namespace

void ProduceRank::read(const VariantMap& row) {
    produceId = master::rowInt(row, "produceId");
    rank = master::rowInt(row, "rank");
}

void BattleCharacterRankCount::read(const VariantMap& row) {
    rank = master::rowInt(row, "rank");
    count = master::rowInt(row, "count");
}

// Characters whose `master` is null are passed over, so the id is never read through a null
// pointer.
ProduceCharacter* Characters::findProduceCharacter(int characterId) const {
    return findRecord(produceCharacters, [=](const ProduceCharacter& character) {
        return character.master && character.master->characterId == characterId;
    });
}

void Characters::addProduceCharacter(std::unique_ptr<ProduceCharacter> character) {
    produceCharacters.push_back(std::move(character));
}

// The pointers are borrowed from `produceCharacters`. They hold as long as the character stays in
// that list, so don't keep the result across a removal or a new download.
std::vector<ProduceCharacter*> Characters::getPlayableCharacterList() const {
    std::vector<ProduceCharacter*> playable;
    for (const auto& character : produceCharacters) {
        const master::CharacterGroup* group = character->master ? character->master->characterGroup : nullptr;
        if (group && group->roleType == master::CharacterGroup::RoleType::PLAYABLE) playable.push_back(character.get());
    }
    return playable;
}

bool Characters::hasProduceCharacterGroup(const master::CharacterGroup* group) const {
    return getCountProduceCharacterGroup(group) > 0;
}

int Characters::getCountProduceCharacterGroup(const master::CharacterGroup* group) const {
    return int(std::count_if(produceCharacters.begin(), produceCharacters.end(),
                             [=](const auto& character) { return isOfGroup(*character, group); }));
}

BattleCharacter* Characters::findBattleCharacterById(int64_t userBattleCharacterId) const {
    // Negative ids are turned away as well, before the search, so an entry with such an id can
    // never be returned.
    if (userBattleCharacterId <= 0) return nullptr;
    return findRecord(battleCharacters,
                      [=](const BattleCharacter& character) { return character.userBattleCharacterId == userBattleCharacterId; });
}

std::vector<BattleCharacter*> Characters::findBattleCharacterByCharacterId(int characterId) const {
    std::vector<BattleCharacter*> found;
    for (const auto& character : battleCharacters)
        if (character->master && character->master->characterId == characterId) found.push_back(character.get());
    return found;
}

void Characters::addBattleCharacter(std::unique_ptr<BattleCharacter> character) {
    battleCharacters.push_back(std::move(character));
}

// Looks only at fighters that are in the list now, so the result can fall when one is removed.
int Characters::getBattleCharacterMaxRank() const {
    return bestRank(battleCharacters, [](const BattleCharacter&) { return true; });
}

int Characters::getBattleCharacterMaxRankByProduceId(int produceId) const {
    return bestRank(battleCharacters, [=](const BattleCharacter& character) {
        return character.produce && character.produce->produceId == produceId;
    });
}

void Characters::updateProduceRank(int produceId, int rank) {
    for (ProduceRank& record : produceRanks) {
        if (record.produceId != produceId) continue;
        // A record at rank 5 stays at 5 when 3 is reported and rises to 7 when 7 is. Returning
        // here keeps a single record for each produce added this way, which matters because the
        // lookup below reads just the first match.
        record.rank = std::max(record.rank, rank);
        return;
    }
    produceRanks.emplace_back();
    produceRanks.back().produceId = produceId;
    produceRanks.back().rank = rank;
}

// Takes the better of the fighters in the list and the stored record. With a best fighter of rank
// 4 and a record of 6 the result is 6; without a record it is 4, and with neither it is 0.
int Characters::findProduceRankByProduceId(int produceId) const {
    const int made = getBattleCharacterMaxRankByProduceId(produceId);
    const auto record = std::find_if(produceRanks.begin(), produceRanks.end(),
                                     [=](const ProduceRank& rank) { return rank.produceId == produceId; });
    return record != produceRanks.end() ? std::max(made, record->rank) : made;
}

// The same two sources as for a single produce, but over all of them. It is 0 when both lists are
// empty.
int Characters::findProduceMaxRank() const {
    int best = getBattleCharacterMaxRank();
    for (const ProduceRank& record : produceRanks) best = std::max(best, record.rank);
    return best;
}

void Characters::updateBattleCharacterMaxRank(int rank) {
    battleCharacterRankCounts.push_back(std::make_unique<BattleCharacterRankCount>());
    battleCharacterRankCounts.back()->rank = rank;
}

// The caller gets a share in the ownership, so the rune stays alive for as long as the result is
// held, even if `removeRune` takes it off the list meanwhile.
std::shared_ptr<Rune> Characters::findRuneById(int64_t userRuneId) const {
    const auto found = std::find_if(runes.begin(), runes.end(), [=](const auto& rune) { return rune->userRuneId == userRuneId; });
    return found != runes.end() ? *found : nullptr;
}

}  // namespace talvek::parameter::user
