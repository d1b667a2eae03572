/*
 * Checks the sort orders that are remembered in the local storage. One test opens the popup for
 * each type of key and counts the captions that were found, the other stores numbers that are no
 * valid order and expects the usual one instead.
 */
#include "app/parts/popup/RememberedOrder.h"

#include "app/parts/popup/PopupSort.h"
#include "engine/draw/Sprite.h"
#include "lib/LocalStorage.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

using Character = parameter::user::EventCharacterSortOrder;
using parameter::user::SortDir;

struct RememberedOrderTest : PartsTest {
    // How many the popup offers, each with its caption.
    template <class Key>
    size_t offer(const std::vector<Key>& offered = {}) {
        RememberedOrder<Key> order(Key(), SortDir::Descending);
        order.ask(stage.scene(), nullptr, offered);
        size_t count = 0;
        // A caption whose picture is missing has no texture and isn't counted, so the total falls
        // short.
        for (const BuilderNode* const node : findAll<BuilderNode>())
            if (node->getVariable("btn") && node->getVariableAs<Sprite*>("text")->getTexture()) ++count;
        // Taken away at once, or the next call would count these cells again.
        findAll<PopupSort>().front()->removeFromParent();
        return count;
    }
};

}  // namespace

TEST_F(RememberedOrderTest, EveryOrderHasItsCaption) {
    EXPECT_EQ(offer<Character>(), 8u);
    EXPECT_EQ(offer<Character>({Character::Character, Character::AmPm}), 2u);
    EXPECT_EQ(offer<parameter::user::BattleCharacterSortOrder>(), 6u);
    EXPECT_EQ(offer<parameter::user::RuneSortOrder>(), 5u);
}

TEST_F(RememberedOrderTest, ADamagedOneIsTheUsual) {
    // One number below the range, one above it, and OwnerType, which has a name but is not
    // accepted as a stored order.
    for (const int stored : {-1, int(Character::OwnerType), 99}) {
        LocalStorage::getInstance()->setIntegerForKey("key", stored);
        LocalStorage::getInstance()->setIntegerForKey("direction", stored);
        const CharacterOrder order{"key", "direction", Character::Use};
        EXPECT_EQ(order.key, Character::Use) << stored;
        EXPECT_EQ(order.direction, SortDir::Ascending) << stored;
    }
}

}  // namespace talvek::parts
