/*
 * Holds the order and direction of one list and stores them under two keys that share a prefix.
 * The constructor reads them, and ask lets the player choose in a popup and writes the choice back
 * under the same keys. Lists with different prefixes therefore don't affect each other.
 */
#include "app/parts/produce/preparation/CharacterSortChoice.h"

#include "app/AppData.h"
#include "app/parts/popup/PopupSort.h"
#include "engine/base/Text.h"

namespace talvek::parts {

namespace {

using parameter::user::SortAlgorithm;
using parameter::user::SortDir;
using Order = CharacterSortChoice::Order;

// By order, as in the names of the captions.
constexpr const char* CAPTIONS[] = {"rarelity", "specialtyTraining", "level", "bonus", "name", "type", "attribute", "use", "", "",
                                    "ampm"};

// The order's number picks the caption: number 2 gives "battlechara_text_btn_g_sort_level.png".
// Numbers 8 and 9 have an empty caption, so they aren't meant to be offered. The number is also
// the button's key, which ask turns back into an order.
SortParameter buttonOf(Order order) {
    const auto caption = [order](char state) {
        return format("2d/common/09_text/btn/%s_text_btn_%c_sort_%s.png", order == Order::Rarity ? "magatama" : "battlechara",
                      state, CAPTIONS[int(order)]);
    };
    // The order AmPm uses its 'g' picture for both states.
    return {int(order), caption('g'), caption(order == Order::AmPm ? 'g' : 'p')};
}

}  // namespace

CharacterSortChoice::CharacterSortChoice(std::string keyPrefix, Order usual) : _keyPrefix(std::move(keyPrefix)) {
    order = Order(AppData::getUserKVS()->getIntegerForKey((_keyPrefix + "_SORT_ORDER").c_str(), int(usual)));
    direction = SortDir(AppData::getUserKVS()->getIntegerForKey((_keyPrefix + "_SORT_DIR").c_str(), 0) != 0);
    // A stored order that has no sort vector gives way to the usual one.
    if (SortAlgorithm::getEventCharacterSortVector(order).empty()) order = usual;
}

std::string CharacterSortChoice::getText() const { return SortAlgorithm::getEventCharacterSortText(order); }

void CharacterSortChoice::ask(RefCounted* owner, const std::vector<Order>& offered, std::function<void()> onChosen) {
    std::vector<SortParameter> buttons;
    for (const Order each : offered) buttons.push_back(buttonOf(each));
    PopupSort::show(buttons, int(order), direction, whileAlive(owner, [this, onChosen](int key, SortDir chosenDirection) {
                        // Both members are set before onChosen runs, so the owner can sort by them
                        // at once.
                        order = Order(key);
                        direction = chosenDirection;
                        AppData::getUserKVS()->setIntegerForKey((_keyPrefix + "_SORT_ORDER").c_str(), key);
                        AppData::getUserKVS()->setIntegerForKey((_keyPrefix + "_SORT_DIR").c_str(), int(direction));
                        onChosen();
                    }));
}

}  // namespace talvek::parts
