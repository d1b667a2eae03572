/*
 * Shows the smaller popups of a run as samples, and tests two of them for the order of their
 * entries and for where a list begins. Samples are built by functions that return before the popup
 * is used, so data passed by address is kept in static storage. The tests open a popup on the
 * stage and then search its node tree for the cells or views to measure.
 */
#include "app/parts/character/CellProduceCharacterBonus.h"
#include "app/parts/character/PopupProduceCharacterBonus.h"
#include "app/parts/produce/PopupProduceLog.h"
#include "app/parts/produce/PopupProducePolicy.h"
#include "app/parts/produce/hub/PopupProduceItemDetail.h"
#include "engine/widget/ScrollView.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::ProduceCharacter;

constexpr int SERIN = 100101;

// Keeps each character for the rest of the program, since a popup uses the pointer after this
// function has returned. Growing the vector moves the owners only, so earlier pointers stay valid.
const ProduceCharacter* raised(int rarity, int level, int awakenCount) {
    static std::vector<std::unique_ptr<ProduceCharacter>> all;
    sampleRules();
    all.push_back(ProduceCharacter::create(SERIN));
    all.back()->rarityType = rarity;
    all.back()->level = level;
    all.back()->awakenCount = awakenCount;
    return all.back().get();
}

PopupProduceCharacterBonus* bonusPopup(bool asMain) {
    auto* const popup = make<PopupProduceCharacterBonus>();
    // The list is filled once the popup has opened, not when it is made. The callback holds a
    // plain pointer, so the popup does not keep itself alive through it.
    popup->openedCallback = [popup, asMain] {
        asMain ? popup->setMainCharacterBonusList(raised(1, 12, 1)) : popup->setCharacterBonusList(raised(1, 12, 1));
    };
    return popup;
}

const Sample SAMPLES[] = {
    {"PopupProdcueCharacterBonus", [] { return bonusPopup(false); }},
    {"PopupProdcueCharacterBonus, main", [] { return bonusPopup(true); }},
    {"PopupProduceLog",
     [] {
         auto* const popup = PopupProduceLog::create();
         std::vector<std::string> lines;
         for (int turn = 1; turn <= 20; ++turn) lines.push_back(std::to_string(turn) + "번째 턴: <yellow:힘>이 12 올랐습니다.");
         // Index 3 is turn 4. Its longer text shows how a long entry looks among short ones.
         lines[3] = "4번째 턴: 세린과 함께 훈련했습니다. <red:체력>이 많이 떨어졌으니 다음 턴에는 쉬는 편이 좋겠습니다.";
         popup->setupListView(lines);
         return popup;
     }},
    {"PopupProducePolicy",
     [] {
         // Called for its effect: the rules have to be in place before the popup looks up growth
         // 1.
         sampleRules();
         auto* const popup = make<PopupProducePolicy>();
         popup->setGrowthId(1);
         return popup;
     }},
    {"PopupProduceItemDetail",
     [] {
         // Static because the popup is given its address and is shown after this function has
         // returned.
         static parameter::user::Item item;
         item.master = sampleRules().findItemById(1070001);
         item.count = 1;
         auto* const popup = make<PopupProduceItemDetail>();
         popup->setItem(&item);
         return popup;
     }},
};

using ProducePopupsTest = PartsTest;

// Visits `node` itself, then its children in order, each with its whole subtree. Matches are
// appended, so `found` should be empty at the start.
template <class T>
void collectAll(SceneNode* node, std::vector<T*>& found) {
    if (auto* const wanted = dynamic_cast<T*>(node)) found.push_back(wanted);
    for (const auto& child : node->getChildren()) collectAll(child.get(), found);
}

}  // namespace

TEST_F(ProducePopupsTest, BonusesAreListedByTheirSteps) {
    // Three conditions belong to two bonuses: the second bonus has one at level 5 and one at level
    // 25. Two cells are expected, one for each bonus.
    buildRules(R"({"mCharacter": [{"characterId": 100101}], "mCharacterBonus": [{"characterBonusId": 1}, {"characterBonusId": 2}],
        "mCharacterBonusCondition": [{"characterId": 100101, "characterBonusId": 1, "displayId": 2, "level": 25},
            {"characterId": 100101, "characterBonusId": 2, "displayId": 1, "level": 25},
            {"characterId": 100101, "characterBonusId": 2, "displayId": 1, "level": 5}]})");
    const auto character = ProduceCharacter::create(100101);
    auto* const popup = make<PopupProduceCharacterBonus>();
    // Captures local variables by reference, which holds because the callback runs by the end of
    // `settle()`, while both are still in scope.
    popup->openedCallback = [&] { popup->setCharacterBonusList(character.get()); };
    popup->open(stage.scene());
    settle();
    std::vector<CellProduceCharacterBonus*> cells;
    collectAll(popup, cells);
    ASSERT_EQ(cells.size(), 2u);
    // The lowest step on top.
    const bool isFirstLower = cells[0]->getStep() < cells[1]->getStep();
    // Compares positions without relying on the order in which the cells were found. The y axis
    // points up, so the cell with the greater `minY` is the higher one.
    EXPECT_EQ(cells[0]->worldBox().minY() > cells[1]->worldBox().minY(), isFirstLower);
    EXPECT_EQ(popup->getTitle(), "동료 보너스");
}

TEST_F(ProducePopupsTest, TheLogBeginsAtItsFoot) {
    // Empty and single-line logs must still build their one scroll view. Sixty lines overflow it,
    // and there the offset must be zero, which is the foot of the list.
    for (const int count : {0, 1, 60}) {
        auto* const popup = PopupProduceLog::create();
        popup->setupListView(std::vector<std::string>(count, "훈련했습니다."));
        popup->open(stage.scene());
        // Looked at without settling, so the log has to stand at its foot from the start and not
        // scroll there.
        std::vector<ScrollView*> views;
        collectAll(popup, views);
        ASSERT_EQ(views.size(), 1u);
        if (count == 60) {
            EXPECT_EQ(views[0]->getContentOffset(), Vec2());
        }
        popup->removeFromParent();
    }
}

}  // namespace talvek::parts
