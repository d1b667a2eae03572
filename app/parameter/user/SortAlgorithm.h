#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parameter/user/SortDir.h"

namespace talvek::parameter::user {

// For produce characters, and as far as they have the key, for master characters. OwnerType has no label.
enum class EventCharacterSortOrder {
    Rarity,
    SpecialtyTraining,
    Level,
    Bonus,
    Name,
    Type,
    Attribute,
    Use,
    Character,
    OwnerType,
    AmPm
};

// Character has no label.
enum class BattleCharacterSortOrder { Rank, Point, Attribute, Type, Training, Name, Character };

enum class RuneSortOrder { Rarity, SubOption, PowerUp, MainOption, Acquisition };

// How the lists of characters and runes are sorted: by a chain of orders, of which the player chose the first and the
// others decide among equals. Records that are equal in all of them keep their places.
class SortAlgorithm {
public:
    template <class Record>
    using Comparators = std::vector<std::function<bool(const Record*, const Record*)>>;
    using EventCharacterChain = std::vector<EventCharacterSortOrder>;
    using BattleCharacterChain = std::vector<BattleCharacterSortOrder>;
    using RuneChain = std::vector<RuneSortOrder>;

    // The name of an order on the screens.
    static std::string getEventCharacterSortText(EventCharacterSortOrder order);
    static std::string getBattleCharacterSortText(BattleCharacterSortOrder order);
    static std::string getRuneSortText(RuneSortOrder order);

    // The usual chain for the player's choice; empty for what can't be chosen.
    static EventCharacterChain getEventCharacterSortVector(EventCharacterSortOrder chosen);
    static EventCharacterChain getMasterCharacterSortVector(EventCharacterSortOrder chosen);
    static BattleCharacterChain getBattleCharacterSortVector(BattleCharacterSortOrder chosen);
    static RuneChain getRuneSortVector(RuneSortOrder chosen);

    static void sortMasterCharacter(std::vector<const master::Character*>& list, const EventCharacterChain& chain, SortDir dir);
    static void sortEventCharacter(std::vector<ProduceCharacter*>& list, const EventCharacterChain& chain, SortDir dir);
    static void sortEventCharacter(std::vector<const ProduceCharacter*>& list, const EventCharacterChain& chain, SortDir dir);
    static void sortBattleCharacter(std::vector<BattleCharacter*>& list, const BattleCharacterChain& chain, SortDir dir);
    static void sortBattleCharacter(std::vector<const BattleCharacter*>& list, const BattleCharacterChain& chain, SortDir dir);
    static void sortRune(std::vector<const Rune*>& list, const RuneChain& chain, SortDir dir);

    // Append a comparison for each order of the chain that the records have a key for.
    static void setMasterCharacaterSortFunc(Comparators<master::Character>& out, const EventCharacterChain& chain, SortDir dir);
    static void setEventSortFunc(Comparators<ProduceCharacter>& out, const EventCharacterChain& chain, SortDir dir);
    static void setBattleSortFunc(Comparators<BattleCharacter>& out, const BattleCharacterChain& chain, SortDir dir);
    static void setRuneSortFunc(Comparators<Rune>& out, const RuneChain& chain, SortDir dir);
};

}  // namespace talvek::parameter::user
