/*
 * Opens a pull-down menu on the stage, drags it or leaves it alone, then confirms or dismisses it,
 * and compares what is seen with what is reported. `open` routes the chosen text into `decided`,
 * `onLine` reads the enlarged label from the layout, and `decide` taps the button. The menu is
 * expected to leave the scene once it is confirmed, so a pointer from `open` serves one case only.
 */
#include "app/parts/common/PullDownMenu.h"

#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

const Sample sample("PartsPullDownMenu", [] {
    auto* const menu = PullDownMenu::create();
    menu->items = {"누구나 가입", "승인 후 가입", "초대한 사람만", "가입 받지 않음", "친구만"};
    menu->initialIndex = 1;
    return menu;
});

struct PullDownMenuTest : PartsTest {
    // The scene holds the menu, and the callback writes into this fixture, so the fixture has to
    // outlive the menu.
    PullDownMenu* open(std::vector<std::string> items, int initial) {
        auto* const menu = PullDownMenu::create();
        menu->items = std::move(items);
        menu->initialIndex = initial;
        menu->decideCallback = [this](const std::string& text) { decided = text; };
        stage.scene()->addChild(menu);
        stage.frame();
        return menu;
    }
    // The enlarged label if it lies on the line.
    std::string onLine(const PullDownMenu* menu) {
        // World coordinates on both sides, since the labels sit deep inside the table and have
        // local positions of their own.
        const float line = menu->layout()->getVariable("_forcusArea")->worldBox().midY();
        std::string found;
        std::function<void(SceneNode*)> look = [&](SceneNode* node) {
            auto* const label = dynamic_cast<Label*>(node);
            if (label && label->getScale() > 1.2f && std::abs(label->getWorldPosition().y - line) < 0.01f)
                found += label->getString();
            for (const auto& child : node->getChildren()) look(child);
        };
        look(menu->layout()->getVariable("_tableViewNode"));
        return found;
    }
    void decide(const PullDownMenu* menu) {
        tap(menu->layout()->getVariable("_decideButton"));
        settle();
    }
    std::string decided = "none";
    const std::vector<std::string> five{"가", "나", "다", "라", "마"};
};

}  // namespace

TEST_F(PullDownMenuTest, TheItemOnTheLineIsDecided) {
    const struct {
        std::vector<std::string> items;
        int initial;
        float drag;
        std::string expected;
    } cases[] = {
        {five, 2, 0, "다"},       {five, 0, 0, "가"},  {five, 4, 0, "마"},
        {{"홀로"}, 0, 0, "홀로"}, {five, 2, 40, "라"}, {five, 2, -50, "가"},
    };
    for (const auto& c : cases) {
        PullDownMenu* const menu = open(c.items, c.initial);
        if (c.drag != 0) {
            const Vec2 middle = menu->layout()->getVariable("_forcusArea")->getWorldPosition();
            stage.press(middle);
            // Ten equal steps: a drag of 40 moves 4 units every 0.05 seconds.
            for (int i = 1; i <= 10; ++i) {
                stage.drag(middle + Vec2(0, c.drag * float(i) / 10));
                stage.frame(0.05f);
            }
            // The finger rests for five frames and lifts where it stopped, then the list gets a
            // full second to come to a halt.
            stage.frames(5);
            stage.lift(middle + Vec2(0, c.drag));
            stage.frames(60, 1 / 60.f);
        }
        EXPECT_EQ(onLine(menu), c.expected);
        decide(menu);
        EXPECT_EQ(decided, c.expected);
        EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
    }
}

TEST_F(PullDownMenuTest, LeavesWithoutAChoice) {
    open(five, 1);
    stage.scene()->setVisible(false);
    pressBack();
    settle();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 1u) << "a menu on a hidden screen leaves the key to others";
    stage.scene()->setVisible(true);
    pressBack();
    settle();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
    // With no items the button still works, but there is no text to tell, so the callback must not
    // run.
    decide(open({}, 0));
    EXPECT_EQ(decided, "none");
}

}  // namespace talvek::parts
