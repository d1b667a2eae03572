/*
 * Covers two small parts: the popup that sums up a fighter and the line of reward thumbnails. The
 * popup is checked by its label texts and by which taps close it. The line is filled in several
 * ways, and after each the test reads back where the thumbnails stand, which shows filtering,
 * merging, sorting and centring in one short string.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/character/BattleCharacterSimpleDetail.h"
#include "app/parts/reward/ThumbnailLine.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"
#include "tests/app/parts/quest/ToldItem.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::master::Item;
using parameter::master::Reward;
using parameter::user::BattleCharacter;

// Built at level 80 from the sample rules, then given fixed values, so that the expected texts do
// not depend on the growth tables. The half point in attack shows that a fraction survives the
// formatting.
BattleCharacter fighter() {
    BattleCharacter character(sampleRules().findCharacterById(100701), 80);
    character.name = "번개주먹 벨모라";
    character.hp = 12500;
    character.attack = 820.5f;
    return character;
}

const Sample SAMPLES[] = {
    {"PopupBattleCharacterInfo",
     [] {
         auto* const popup = BattleCharacterSimpleDetail::create();
         const BattleCharacter character = fighter();
         popup->setBattleCharacter(&character);
         return popup;
     }},
    {"ThumbnailLine",
     [] {
         std::vector<const Item*> items;
         for (const int id : {1030001, 1040001, 1070001, 1170101}) items.push_back(sampleRules().findItemById(id));
         auto* const line = ThumbnailLine::create();
         line->setParameter(items);
         return line;
     }},
};

struct CharacterAndSkillTest : PartsTest {
    // The member has to be a label of that layout; its text is compared as the player would read
    // it.
    static std::string text(const BuilderNode* layout, const char* member) {
        return layout->getVariableAs<Label*>(member)->getString();
    }
};

}  // namespace

TEST_F(CharacterAndSkillTest, AFighterAtAGlance) {
    auto* const popup = BattleCharacterSimpleDetail::create();
    const BattleCharacter character = fighter();
    popup->setBattleCharacter(&character);
    popup->open(stage.scene());
    EXPECT_EQ(text(popup->layout(), "hp"), "12,500");
    EXPECT_EQ(text(popup->layout(), "attack"), "820.5");
    // A weak pointer does not keep the popup alive, so it turns false once the popup is really
    // gone and not merely hidden.
    const WeakPtr<SceneNode> alive(popup);
    settle();
    // A tap on the popup itself must leave it open; the one near the corner of the screen, outside
    // it, closes it.
    tap(popup->layout());
    settle();
    EXPECT_TRUE(alive);
    stage.tap({5, 5});
    settle();
    EXPECT_FALSE(alive);
}

TEST_F(CharacterAndSkillTest, RewardsStandInALine) {
    buildRules(R"({"mItem": [{"itemId": 1}, {"itemId": 2}, {"itemId": 3}, {"itemId": 4}, {"itemId": 5}, {"itemId": 6}],
                   "mCharacter": [{"characterId": 7}]})");
    const auto line = RefPtr<ThumbnailLine>(ThumbnailLine::create());
    // Measured before anything is shown, because the line moves its locators to centre the
    // thumbnails. These two values are the scale for the later checks.
    const float middle = line->getVariable("_locator3")->getPositionX();
    const float step = line->getVariable("_locator4")->getPositionX() - middle;
    const auto show = [&](const std::vector<std::pair<GiftType, int>>& gifts, GiftType type) {
        // Sized at once, so that the addresses put into the list stay valid while the loop fills
        // the rewards.
        std::vector<Reward> rewards(gifts.size());
        std::vector<const Reward*> list;
        for (size_t i = 0; i < gifts.size(); ++i) {
            rewards[i].giftType = gifts[i].first;
            rewards[i].giftId = gifts[i].second;
            list.push_back(&rewards[i]);
        }
        line->setParameter(list, type);
    };
    // Where each thumbnail lies, counted in locators from the middle.
    std::map<int, ThumbnailBase*> thumbnails;
    // Also refills the thumbnails map, which the taps below rely on. The map is ordered by id, so
    // the string lists ids in rising order whatever their places are.
    const auto places = [&] {
        thumbnails.clear();
        for (int i = 1; i <= 5; ++i) {
            for (const auto& child : line->getVariable(format("_locator%d", i).c_str())->getChildren()) {
                const auto* const item = dynamic_cast<ThumbnailItem*>(child.get());
                const auto* const character = dynamic_cast<ThumbnailEventCharacter*>(child.get());
                // A thumbnail stands either for an item or for a character, and the cast that
                // succeeds decides which id is read.
                const int id = item ? item->getItem()->itemId : character->getCharacter()->characterId;
                thumbnails[id] = dynamic_cast<ThumbnailBase*>(child.get());
            }
        }
        std::string found;
        for (const auto& [id, thumbnail] : thumbnails)
            found += format("%d:%g ", id, (thumbnail->getParent()->getPositionX() - middle) / step);
        return found;
    };
    const GiftType ITEM = GiftType::ITEM, CHARACTER = GiftType::CHARACTER;
    // The second 2 is a duplicate, the rune is of another type and 99 is in no table. That leaves
    // 1 and 2, put in order of id and set half a step to either side of the middle.
    show({{ITEM, 2}, {ITEM, 1}, {ITEM, 2}, {GiftType::RUNE, 3}, {ITEM, 99}}, ITEM);
    EXPECT_EQ(places(), "1:-0.5 2:0.5 ");
    // A third item moves the two that are there: the places become -1, 0 and 1.
    line->addParameter(rules().findItemById(3));
    EXPECT_EQ(places(), "1:-1 2:0 3:1 ");
    // There are five locators, so the sixth item is left out.
    show({{ITEM, 1}, {ITEM, 2}, {ITEM, 3}, {ITEM, 4}, {ITEM, 5}, {ITEM, 6}}, ITEM);
    EXPECT_EQ(places(), "1:-2 2:-1 3:0 4:1 5:2 ");
    stage.scene()->addChild(line);
    // Taps are off until isItemTapEnabled is set, so the first tap must tell no item and the same
    // tap afterwards must tell item 4.
    tap(thumbnails[4]);
    EXPECT_EQ(takeToldItem(), 0);
    line->isItemTapEnabled = true;
    tap(thumbnails[4]);
    EXPECT_EQ(takeToldItem(), 4);
    // Asked for characters, the line drops the item and also what it showed before.
    show({{ITEM, 1}, {CHARACTER, 7}}, CHARACTER);
    EXPECT_EQ(places(), "7:0 ");
}

}  // namespace talvek::parts
