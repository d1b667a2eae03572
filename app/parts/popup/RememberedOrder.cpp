/*
 * Holds a list's sort key and direction and lets the player change them. The constructor reads
 * both from local storage; ask turns the offered keys into buttons for PopupSort, whose answer
 * updates the members, is stored and then reaches the owner. The overloads of buttonOf and
 * captionOf carry what differs between the three key types, so the template's methods are the same
 * for all of them.
 */
#include "app/parts/popup/RememberedOrder.h"

#include "app/parts/popup/PopupSort.h"
#include "lib/LocalStorage.h"

namespace talvek::parts {

namespace {

using parameter::user::SortAlgorithm;
using CharacterKey = parameter::user::EventCharacterSortOrder;
using FighterKey = parameter::user::BattleCharacterSortOrder;
using RuneKey = parameter::user::RuneSortOrder;

// Empty for a key type without a specialisation below. ask passes the keys on in the sequence
// given here. Character and AmPm are absent, so they show up only where a caller offers them.
template <class Key>
const std::vector<Key> USUALLY_OFFERED;
template <>
const std::vector<CharacterKey> USUALLY_OFFERED<CharacterKey> = {
    CharacterKey::Rarity,    CharacterKey::Level, CharacterKey::Bonus, CharacterKey::SpecialtyTraining,
    CharacterKey::Attribute, CharacterKey::Type,  CharacterKey::Use,   CharacterKey::Name};
template <>
const std::vector<FighterKey> USUALLY_OFFERED<FighterKey> = {FighterKey::Rank, FighterKey::Point,     FighterKey::Training,
                                                             FighterKey::Name, FighterKey::Attribute, FighterKey::Type};
template <>
const std::vector<RuneKey> USUALLY_OFFERED<RuneKey> = {RuneKey::Rarity, RuneKey::SubOption, RuneKey::PowerUp, RuneKey::MainOption,
                                                       RuneKey::Acquisition};

// By key, as in the names of the buttons' pictures.
constexpr const char* CHARACTER_PICTURES[] = {"rarelity", "specialtyTraining", "level", "bonus", "name",
                                              "type",     "attribute",         "use"};
// Indexed by the key's number without a check, so the sequence has to follow the enum. Number 2
// gives "attribute", and so the captions battlechara_text_btn_g_sort_attribute.png and
// battlechara_text_btn_p_sort_attribute.png.
constexpr const char* FIGHTER_PICTURES[] = {"rank", "point", "attribute", "type", "training", "name"};
constexpr const char* RUNE_PICTURES[] = {"rarelity", "suboption", "powerup", "mainoption"};
// Spelled out because the normal picture has "n_sort" where captioned() would write "g_sort".
constexpr auto GUILD_CHARACTER = "2d/common/09_text/btn/guild_text_btn_n_sort_chara.png";
constexpr auto GUILD_CHARACTER_CHOSEN = "2d/common/09_text/btn/guild_text_btn_p_sort_chara.png";
constexpr auto AM_PM = "2d/common/09_text/btn/battlechara_text_btn_g_sort_ampm.png";
constexpr auto ACQUISITION = "2d/common/text/text_get_dir.png";

SortParameter buttonOf(CharacterKey key) {
    // This key and the next return before the table is read, since it has no entries for them.
    if (key == CharacterKey::Character) return {int(key), GUILD_CHARACTER, GUILD_CHARACTER_CHOSEN};
    if (key == CharacterKey::AmPm) return {int(key), AM_PM, AM_PM};
    const char* const family = key == CharacterKey::Rarity ? "magatama" : "battlechara";
    return SortParameter::captioned(int(key), family, CHARACTER_PICTURES[int(key)]);
}

SortParameter buttonOf(FighterKey key) { return SortParameter::captioned(int(key), "battlechara", FIGHTER_PICTURES[int(key)]); }

SortParameter buttonOf(RuneKey key) {
    if (key == RuneKey::Acquisition) return {int(key), ACQUISITION, ACQUISITION};
    return SortParameter::captioned(int(key), "magatama", RUNE_PICTURES[int(key)]);
}

std::string captionOf(CharacterKey key) { return SortAlgorithm::getEventCharacterSortText(key); }
std::string captionOf(FighterKey key) { return SortAlgorithm::getBattleCharacterSortText(key); }
std::string captionOf(RuneKey key) { return SortAlgorithm::getRuneSortText(key); }

}  // namespace

template <class Key>
RememberedOrder<Key>::RememberedOrder(const char* keyName, const char* directionName, Key usual)
    : _keyName(keyName), _directionName(directionName) {
    LocalStorage& storage = *LocalStorage::getInstance();
    key = Key(storage.getIntegerForKey(keyName, int(usual)));
    // A missing entry gives 0 and so Descending; any other number means Ascending. ask writes
    // int(direction), so Descending has to be 0 in the enum for a choice to come back unchanged.
    direction = storage.getIntegerForKey(directionName, 0) != 0 ? SortDir::Ascending : SortDir::Descending;
    // No list offers that.
    if (getCaption().empty()) key = usual;
}

template <class Key>
std::string RememberedOrder<Key>::getCaption() const {
    // An empty caption also tells the constructor that a stored number is no usable key.
    return captionOf(key);
}

template <class Key>
void RememberedOrder<Key>::ask(RefCounted* owner, std::function<void()> onChosen, const std::vector<Key>& offered) {
    std::vector<SortParameter> buttons;
    for (const Key each : offered.empty() ? USUALLY_OFFERED<Key> : offered) buttons.push_back(buttonOf(each));
    PopupSort::show(buttons, int(key), direction, whileAlive(owner, [this, onChosen](int chosen, SortDir chosenDirection) {
                        // Members first, then storage, then onChosen, so that a sort started there
                        // already reads the new key and direction.
                        key = Key(chosen);
                        direction = chosenDirection;
                        // Null after the constructor that takes a fixed key and direction; a
                        // choice then lasts no longer than this object.
                        if (_keyName) {
                            LocalStorage::getInstance()->setIntegerForKey(_keyName, chosen);
                            LocalStorage::getInstance()->setIntegerForKey(_directionName, int(direction));
                        }
                        onChosen();
                    }));
}

// The method bodies are in this file, so other files can use just these key types. A further one
// needs its own buttonOf, captionOf and usual list above, and a line here.
template class RememberedOrder<CharacterKey>;
template class RememberedOrder<FighterKey>;
template class RememberedOrder<RuneKey>;

}  // namespace talvek::parts
