/*
 * Sorts lists of characters and runes by a chosen order, with further orders to settle ties. A
 * chosen order is first expanded into a chain, the chain is turned into a list of comparators, and
 * `sortBy` asks these in turn until one tells two records apart. Only the pointers in the caller's
 * list move. An empty chain gives no comparators, so the list then stays as it is. The direction
 * given by the caller always applies to the head of a character chain, but how far it reaches into
 * the rest differs between the kinds of record.
 */
#include "app/parameter/user/SortAlgorithm.h"

#include <algorithm>
#include <string_view>
#include <type_traits>

namespace talvek::parameter::user {

namespace {

using Order = EventCharacterSortOrder;

// `key` may be any function of a record; texts are compared byte by byte.
template <class Record, class Key>
void add(SortAlgorithm::Comparators<Record>& out, SortDir dir, Key key) {
    // Descending swaps the two records instead of negating the result. Equal keys therefore answer
    // false both ways, which `sortBy` reads as a tie.
    if (dir == SortDir::Descending)
        out.push_back([key](const Record* a, const Record* b) { return key(*b) < key(*a); });
    else
        out.push_back([key](const Record* a, const Record* b) { return key(*a) < key(*b); });
}

template <class Record>
void sortBy(std::vector<Record*>& list, const SortAlgorithm::Comparators<std::remove_const_t<Record>>& comparators) {
    // Each comparator is asked both ways: if neither record comes before the other, the next key
    // decides. With rarity descending and then level descending, (5, level 10) and (5, level 30)
    // tie on rarity, and level 30 goes first. Records equal in all keys keep the order they had.
    std::stable_sort(list.begin(), list.end(), [&](const Record* a, const Record* b) {
        for (const auto& comesBefore : comparators) {
            if (comesBefore(a, b)) return true;
            if (comesBefore(b, a)) return false;
        }
        return false;
    });
}

// The direction of an order that only decides among equals.
SortDir naturalDirection(Order order) {
    // Higher rarities, levels and bonuses and the latest use come first; the rest run from low to
    // high.
    switch (order) {
        case Order::Rarity:
        case Order::Level:
        case Order::Bonus:
        case Order::Use: return SortDir::Descending;
        default: return SortDir::Ascending;
    }
}

// Keys of master characters.
int rarity(const master::Character& character) { return character.rarityType; }
int id(const master::Character& character) { return character.characterId; }
int trainingId(const master::Character& character) { return character.trainingId; }
bool isAM(const master::Character& character) { return character.isAM(); }
std::string_view kana(const master::Character& character) {
    // The view points into the master data's own text, so nothing is copied per comparison. A
    // character without a group sorts as an empty text, before all names when ascending.
    return character.characterGroup ? std::string_view(character.characterGroup->kana) : std::string_view();
}
int styleType(const master::Character& character) { return character.style ? int(character.style->styleType) : 0; }
int elementType(const master::Character& character) { return character.element ? int(character.element->elementType) : 0; }

// The same key of a player's character.
template <class Record, auto key>
auto ofMaster(const Record& record) {
    // Without a master the key is the zero value of its type: 0, false or an empty text. The
    // `decltype` only names that type and evaluates nothing, so the null pointer isn't followed.
    return record.master ? key(*record.master) : decltype(key(*record.master))();
}

// As the screens list the statuses: accuracy before evasion.
int mainOptionRank(const Rune& rune) {
    // A status that isn't listed ranks 0: before HP when ascending, last when descending.
    switch (rune.mainOption.battleStatusType) {
        case master::BattleStatusType::HP: return 1;
        case master::BattleStatusType::ATTACK: return 2;
        case master::BattleStatusType::DEFENSE: return 3;
        case master::BattleStatusType::SPEED: return 4;
        case master::BattleStatusType::CRITICAL_RATE: return 5;
        case master::BattleStatusType::CRITICAL_DAMAGE: return 6;
        case master::BattleStatusType::EFFECT_HIT_RATE: return 7;
        case master::BattleStatusType::EFFECT_RESISTANCE: return 8;
        default: return 0;
    }
}

// The chosen order, then the others of the list.
template <class Each>
std::vector<Each> chainFrom(Each chosen, std::initializer_list<Each> all) {
    std::vector<Each> chain;
    // An order that isn't in the list yields an empty chain, and a sort with that chain changes
    // nothing.
    if (std::find(all.begin(), all.end(), chosen) == all.end()) return chain;
    chain.push_back(chosen);
    for (const Each order : all)
        if (order != chosen) chain.push_back(order);
    return chain;
}

}  // namespace

// --- Labels.

std::string SortAlgorithm::getEventCharacterSortText(EventCharacterSortOrder order) {
    switch (order) {
        case Order::Rarity: return "레어도";
        case Order::SpecialtyTraining: return "특기 특훈";
        case Order::Level: return "레벨";
        case Order::Bonus: return "랭킹";
        case Order::Name: return "이름";
        case Order::Type: return "타입";
        case Order::Attribute: return "속성";
        case Order::Use: return "사용순";
        case Order::Character: return "캐릭터";
        case Order::AmPm: return "오전/오후";
        // Only ever a tiebreaker at the end of the chains below, so it has no text to show.
        case Order::OwnerType: return "";
    }
    return "";
}

std::string SortAlgorithm::getBattleCharacterSortText(BattleCharacterSortOrder order) {
    switch (order) {
        case BattleCharacterSortOrder::Rank: return "랭크";
        case BattleCharacterSortOrder::Point: return "총획득P";
        case BattleCharacterSortOrder::Attribute: return "속성";
        case BattleCharacterSortOrder::Type: return "타입";
        case BattleCharacterSortOrder::Training: return "수행순";
        case BattleCharacterSortOrder::Name: return "이름";
        case BattleCharacterSortOrder::Character: return "";
    }
    return "";
}

std::string SortAlgorithm::getRuneSortText(RuneSortOrder order) {
    switch (order) {
        case RuneSortOrder::Rarity: return "레어도";
        case RuneSortOrder::SubOption: return "서브 효과";
        case RuneSortOrder::PowerUp: return "강화치";
        case RuneSortOrder::MainOption: return "메인 효과";
        case RuneSortOrder::Acquisition: return "입수";
    }
    return "";
}

// --- Chains.

SortAlgorithm::EventCharacterChain SortAlgorithm::getEventCharacterSortVector(EventCharacterSortOrder chosen) {
    // Each chain names its chosen order once, so Rarity and Level drop themselves from the common
    // tail. Character and OwnerType can't be chosen and give an empty chain.
    switch (chosen) {
        case Order::Rarity: return {chosen, Order::Level, Order::Attribute, Order::Character, Order::OwnerType};
        case Order::Level: return {chosen, Order::Rarity, Order::Attribute, Order::Character, Order::OwnerType};
        case Order::SpecialtyTraining:
        case Order::Bonus:
        case Order::Name:
        case Order::Type:
        case Order::Attribute:
        case Order::Use:
        case Order::AmPm: return {chosen, Order::Level, Order::Rarity, Order::Attribute, Order::Character, Order::OwnerType};
        default: return {};
    }
}

SortAlgorithm::EventCharacterChain SortAlgorithm::getMasterCharacterSortVector(EventCharacterSortOrder chosen) {
    // Only orders that a master character has a key for. Choosing one that belongs to owned
    // characters, such as Level, gives an empty chain.
    switch (chosen) {
        case Order::Rarity: return {chosen, Order::Attribute, Order::Character};
        case Order::Attribute: return {chosen, Order::Rarity, Order::Character};
        case Order::Name:
        case Order::Type: return {chosen, Order::Rarity, Order::Attribute, Order::Character};
        default: return {};
    }
}

SortAlgorithm::BattleCharacterChain SortAlgorithm::getBattleCharacterSortVector(BattleCharacterSortOrder chosen) {
    using Each = BattleCharacterSortOrder;
    // Choosing Training gives Training, Rank, Point, Attribute, Type, Name. Character is left out
    // of the list, so choosing it gives an empty chain.
    return chainFrom(chosen, {Each::Rank, Each::Point, Each::Attribute, Each::Type, Each::Training, Each::Name});
}

SortAlgorithm::RuneChain SortAlgorithm::getRuneSortVector(RuneSortOrder chosen) {
    using Each = RuneSortOrder;
    // Rarity has its own chain because the number of sub options then counts before the plus
    // count. For the other choices it is the reverse: MainOption gives MainOption, Rarity,
    // PowerUp, SubOption, Acquisition.
    if (chosen == Each::Rarity) return {Each::Rarity, Each::SubOption, Each::PowerUp, Each::MainOption, Each::Acquisition};
    return chainFrom(chosen, {Each::Rarity, Each::PowerUp, Each::SubOption, Each::MainOption, Each::Acquisition});
}

// --- Comparisons.

void SortAlgorithm::setMasterCharacaterSortFunc(Comparators<master::Character>& out, const EventCharacterChain& chain,
                                                SortDir dir) {
    // `dir` is overwritten on purpose: behind the head each order takes its natural direction, and
    // Character then reuses whatever was set last. Rarity, Attribute, Character descending sorts
    // rarity down, element up and id up; Attribute, Rarity, Character ascending sorts element up,
    // rarity down and id down.
    const auto addNatural = [&](Order order, auto key) {
        if (order != chain.front()) dir = naturalDirection(order);
        add(out, dir, key);
    };
    for (const Order order : chain) {
        switch (order) {
            case Order::Rarity: addNatural(order, rarity); break;
            case Order::Name: addNatural(order, kana); break;
            case Order::Type: addNatural(order, styleType); break;
            case Order::Attribute: addNatural(order, elementType); break;
            // As the order before.
            case Order::Character: add(out, dir, id); break;
            // Orders without a key for master characters add no comparator, so the chain simply
            // goes on to the next one.
            default: break;
        }
    }
}

void SortAlgorithm::setEventSortFunc(Comparators<ProduceCharacter>& out, const EventCharacterChain& chain, SortDir dir) {
    using Record = ProduceCharacter;
    // Same rule as for master characters: the caller's direction holds for the head only. AmPm,
    // Level, Rarity, Attribute ascending puts false before true, then sorts level and rarity down
    // and element up.
    const auto addNatural = [&](Order order, auto key) {
        if (order != chain.front()) dir = naturalDirection(order);
        add(out, dir, key);
    };
    for (const Order order : chain) {
        switch (order) {
            case Order::Rarity: addNatural(order, [](const Record& record) { return record.rarityType; }); break;
            case Order::SpecialtyTraining: addNatural(order, ofMaster<Record, trainingId>); break;
            case Order::Level: addNatural(order, [](const Record& record) { return record.level; }); break;
            case Order::Bonus: addNatural(order, [](const Record& record) { return record.awakenCount; }); break;
            case Order::Name: addNatural(order, ofMaster<Record, kana>); break;
            case Order::Type: addNatural(order, ofMaster<Record, styleType>); break;
            case Order::Attribute: addNatural(order, ofMaster<Record, elementType>); break;
            case Order::Use: addNatural(order, [](const Record& record) { return record.lastUsedDatetime; }); break;
            // Unlike in the master list, the id ignores the direction before it. Several records
            // may share one character, so the owner type still decides after it.
            case Order::Character: add(out, SortDir::Ascending, ofMaster<Record, id>); break;
            case Order::OwnerType: add(out, SortDir::Ascending, [](const Record& record) { return record.ownerType; }); break;
            // As the order before.
            case Order::AmPm: add(out, dir, ofMaster<Record, isAM>); break;
        }
    }
}

void SortAlgorithm::setBattleSortFunc(Comparators<BattleCharacter>& out, const BattleCharacterChain& chain, SortDir dir) {
    using Record = BattleCharacter;
    // Here the caller's direction goes for the whole chain, not just its head. Only Character runs
    // against it, and only in a chain put together elsewhere, as `getBattleCharacterSortVector`
    // never includes it.
    const SortDir opposite = dir == SortDir::Descending ? SortDir::Ascending : SortDir::Descending;
    for (const BattleCharacterSortOrder order : chain) {
        switch (order) {
            case BattleCharacterSortOrder::Rank: add(out, dir, [](const Record& record) { return record.rank; }); break;
            case BattleCharacterSortOrder::Point:
                add(out, dir, [](const Record& record) { return record.experiencePoint; });
                break;
            case BattleCharacterSortOrder::Attribute: add(out, dir, ofMaster<Record, elementType>); break;
            case BattleCharacterSortOrder::Type: add(out, dir, ofMaster<Record, styleType>); break;
            case BattleCharacterSortOrder::Training:
                // Ascending puts the character created first at the top.
                add(out, dir, [](const Record& record) { return record.createDatetime; });
                break;
            case BattleCharacterSortOrder::Name:
                // Uses the record's own name rather than the master's kana, so it also works
                // without a master.
                add(out, dir, [](const Record& record) { return std::string_view(record.name); });
                break;
            case BattleCharacterSortOrder::Character: add(out, opposite, ofMaster<Record, id>); break;
        }
    }
}

void SortAlgorithm::setRuneSortFunc(Comparators<Rune>& out, const RuneChain& chain, SortDir dir) {
    // Each key follows `dir`, so turning the direction turns the tiebreakers too. Descending from
    // Rarity, two runes of rarity 5 with 3 and 2 sub options put the one with 3 first, even if the
    // other has the higher plus count.
    for (const RuneSortOrder order : chain) {
        switch (order) {
            case RuneSortOrder::Rarity:
                // A rune without a master counts as rarity 0.
                add(out, dir, [](const Rune& rune) { return rune.master ? rune.master->rarityType : 0; });
                break;
            case RuneSortOrder::SubOption: add(out, dir, [](const Rune& rune) { return rune.getSubOptionCount(); }); break;
            case RuneSortOrder::PowerUp: add(out, dir, [](const Rune& rune) { return rune.plusCount; }); break;
            case RuneSortOrder::MainOption: add(out, dir, mainOptionRank); break;
            case RuneSortOrder::Acquisition: add(out, dir, [](const Rune& rune) { return rune.registerDatetime; }); break;
        }
    }
}

// --- Sorts.

void SortAlgorithm::sortMasterCharacter(std::vector<const master::Character*>& list, const EventCharacterChain& chain,
                                        SortDir dir) {
    // The comparators live only for this call, and a chain's direction is settled while they are
    // built, not while sorting.
    Comparators<master::Character> comparators;
    setMasterCharacaterSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

void SortAlgorithm::sortEventCharacter(std::vector<ProduceCharacter*>& list, const EventCharacterChain& chain, SortDir dir) {
    Comparators<ProduceCharacter> comparators;
    setEventSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

void SortAlgorithm::sortEventCharacter(std::vector<const ProduceCharacter*>& list, const EventCharacterChain& chain,
                                       SortDir dir) {
    // Comparators take const records, so the same set serves lists of const and of changeable
    // characters; `sortBy` strips the const to match them.
    Comparators<ProduceCharacter> comparators;
    setEventSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

void SortAlgorithm::sortBattleCharacter(std::vector<BattleCharacter*>& list, const BattleCharacterChain& chain, SortDir dir) {
    Comparators<BattleCharacter> comparators;
    setBattleSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

void SortAlgorithm::sortBattleCharacter(std::vector<const BattleCharacter*>& list, const BattleCharacterChain& chain,
                                        SortDir dir) {
    Comparators<BattleCharacter> comparators;
    setBattleSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

void SortAlgorithm::sortRune(std::vector<const Rune*>& list, const RuneChain& chain, SortDir dir) {
    // Equal runes keep their places, so the order in which the caller filled the list shows
    // through when all five keys tie.
    Comparators<Rune> comparators;
    setRuneSortFunc(comparators, chain, dir);
    sortBy(list, comparators);
}

}  // namespace talvek::parameter::user
