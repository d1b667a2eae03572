/*
 * Checks how a fighter's values and a row of reward thumbnails are put on screen, and declares
 * samples for these and for the skill details. Thumbnails are made through static hooks on
 * `ThumbnailLine`, which the tests fill with plain nodes so that places and taps can be read back.
 * The fixture clears the hooks after each test, because they outlive the test that set them.
 */
#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/container/SkillDetailSimpleContainer.h"
#include "app/parts/popup/BattleCharacterSimpleDetail.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/reward/ThumbnailLine.h"
#include "engine/base/Text.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::Character;
using parameter::master::GiftType;
using parameter::master::Item;
using parameter::master::Reward;
using parameter::user::BattleCharacter;

// The character points to its master and the master to its style, so all three are static and stay
// valid for whoever keeps the returned address. Each call fills in the same objects again.
const BattleCharacter& fighter() {
    static parameter::master::Style style;
    static Character master;
    static BattleCharacter character;
    style.name = "밸런스";
    master.style = &style;
    character.master = &master;
    character.name = "번개주먹 벨모라";
    character.hp = 12500;
    character.attack = 820.5f;
    character.defense = 999;
    character.speed = 104;
    return character;
}

SceneNode* createTile() {
    SceneNode* const tile = ColorLayer::create({143, 178, 204}, 52, 52);
    tile->setAnchor({0.5f, 0.5f});
    return tile;
}

const Sample SAMPLES[] = {
    {"PopupBattleCharacterInfo",
     [] {
         auto* const popup = BattleCharacterSimpleDetail::create();
         popup->setBattleCharacter(&fighter());
         return popup;
     }},
    {"PartsSkillDetailSimpleContainer",
     [] {
         auto* const content = SkillDetailSimpleContainer::create();
         content->layout()->setLabelText("typeName", std::string("밸런스타입"));
         content->layout()->setLabelText("turn", std::string("4턴"));
         content->layout()->setLabelText("skillDetail",
                                         std::string("적 전체에게 공격력의 120% 피해를 주고, 2턴 동안 속도를 20% 낮춥니다."));
         auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, content);
         popup->setTitle("스킬 상세설명");
         popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
         return popup;
     }},
    {"ThumbnailLine",
     [] {
         ThumbnailLine::s_createItem = [](const Item&, auto) { return createTile(); };
         // Static because the line is handed pointers to the item and is still in use after this
         // lambda returns.
         static const Item item;
         auto* const line = ThumbnailLine::create();
         line->setParameter(std::vector<const Item*>(4, &item));
         return line;
     }},
};

struct CharacterAndSkillTest : PartsTest {
    // The hooks set by a test capture its local variables by reference. Left in place, they would
    // reach into a finished test.
    void TearDown() override {
        ThumbnailLine::s_createItem = nullptr;
        ThumbnailLine::s_createCharacter = nullptr;
        PopupUtil::s_showItemInfo = nullptr;
        PartsTest::TearDown();
    }
    static std::string text(const BuilderNode* layout, const char* member) {
        return layout->getVariableAs<Label*>(member)->getString();
    }
};

}  // namespace

TEST_F(CharacterAndSkillTest, AFighterAtAGlance) {
    auto* const popup = BattleCharacterSimpleDetail::create();
    popup->setBattleCharacter(&fighter());
    popup->open(stage.scene());
    EXPECT_EQ(text(popup->layout(), "hp"), "12500");
    // A whole value is written without decimals, a broken one keeps its fraction.
    EXPECT_EQ(text(popup->layout(), "attack"), "820.5");
    // The weak pointer shows whether the popup still exists without keeping it alive. A tap on the
    // panel itself must leave it open, a tap in the corner outside must close it.
    const WeakPtr<SceneNode> alive(popup);
    settle();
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
    // Where each thumbnail lies, counted in locators from the middle.
    std::map<int, WeakPtr<SceneNode>> tiles;
    std::map<int, std::function<void()>> taps;
    // Each tile is recorded under its id along with what a tap on it does. The map holds weak
    // pointers only, so it does not keep a tile alive.
    ThumbnailLine::s_createItem = [&](const Item& item, auto onTap) {
        taps[item.itemId] = onTap;
        return (tiles[item.itemId] = SceneNode::create()).get();
    };
    ThumbnailLine::s_createCharacter = [&](const Character& character) {
        return (tiles[character.characterId] = SceneNode::create()).get();
    };
    const auto line = RefPtr<ThumbnailLine>(ThumbnailLine::create());
    // Locator 3 is the middle place and the gap to locator 4 is one step, so the expectations do
    // not depend on the pixels of the layout.
    const float middle = line->getVariable("_locator3")->getPositionX();
    const float step = line->getVariable("_locator4")->getPositionX() - middle;
    const auto show = [&](const std::vector<std::pair<GiftType, int>>& gifts, GiftType type) {
        tiles.clear();
        // Sized up front, because `list` takes the addresses of the elements and growth would move
        // them.
        std::vector<Reward> rewards(gifts.size());
        std::vector<const Reward*> list;
        for (size_t i = 0; i < gifts.size(); ++i) {
            rewards[i].giftType = gifts[i].first;
            rewards[i].giftId = gifts[i].second;
            list.push_back(&rewards[i]);
        }
        line->setParameter(list, type);
    };
    const auto places = [&] {
        std::string found;
        // The place is that of the tile's parent. The text is sorted by id, since the map is, and
        // not by where the tiles lie.
        for (const auto& [id, tile] : tiles) found += format("%d:%g ", id, (tile->getParent()->getPositionX() - middle) / step);
        return found;
    };
    const GiftType ITEM = GiftType::ITEM, CHARACTER = GiftType::CHARACTER;
    // The second 2 is a duplicate, the rune is of another type and 99 has no row, which leaves two
    // tiles half a step either side of the middle. Item 1 stands to the left although it came
    // later.
    show({{ITEM, 2}, {ITEM, 1}, {ITEM, 2}, {GiftType::RUNE, 3}, {ITEM, 99}}, ITEM);
    EXPECT_EQ(places(), "1:-0.5 2:0.5 ");
    // A third tile moves the others by half a step, so the row is centred again.
    line->addParameter(parameter::master::Data::getInstance()->findItemById(3));
    EXPECT_EQ(places(), "1:-1 2:0 3:1 ");
    // Five places at most: the sixth item is dropped.
    show({{ITEM, 1}, {ITEM, 2}, {ITEM, 3}, {ITEM, 4}, {ITEM, 5}, {ITEM, 6}}, ITEM);
    EXPECT_EQ(places(), "1:-2 2:-1 3:0 4:1 5:2 ");
    int told = 0;
    PopupUtil::s_showItemInfo = [&](const Item& item) { told = item.itemId; };
    // The same recorded tap is run twice, so the flag has to be read at the moment of the tap and
    // not when the thumbnail was made.
    taps[4]();
    EXPECT_EQ(told, 0);
    line->isItemTapEnabled = true;
    taps[4]();
    EXPECT_EQ(told, 4);
    // Asked for characters, the line leaves the item out, and a single tile stands right in the
    // middle.
    show({{ITEM, 1}, {CHARACTER, 7}}, CHARACTER);
    EXPECT_EQ(places(), "7:0 ");
}

}  // namespace talvek::parts
