/*
 * Checks small marks whose look depends on a number: badges, page dots and rows of stars. The
 * tests turn what is visible into short strings or compare positions, so that a wrong star or an
 * uncentred row shows in the failure. Two of the marks are also registered as samples.
 */
#include "app/parts/common/Badge.h"
#include "app/parts/common/CommonAlertText.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/common/RareStar.h"
#include "app/parts/common/RareStarSix.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

const Sample stars("RareStar", [] {
    auto* const row = RareStar::create(RareStar::Type::Large);
    row->setup(5, 6);
    return row;
});
const Sample warning("CommonAlertText", [] {
    auto* const line = CommonAlertText::create();
    line->setText("되돌릴 수 없습니다");
    return line;
});

struct MarksTest : PartsTest {
    template <class Part>
    static Part* load(const char* file) {
        return dynamic_cast<Part*>(BuilderNode::createFromFile(file));
    }
};

}  // namespace

TEST_F(MarksTest, ABadgeShowsTheLabelWithRoomForItsCount) {
    auto* const badge = load<Badge>("ccbi/parts/common/Badge.ccbi");
    // The counts stand on both sides of each change of width: 9 and 10, then 99 and 100. From 100
    // on the text stays "99+".
    const struct {
        int count;
        const char *group, *label, *text;
    } cases[] = {{9, "_single", "_label1", "9"},
                 {10, "_double", "_label2", "10"},
                 {99, "_double", "_label2", "99"},
                 {100, "_triple", "_label3", "99+"}};
    for (const auto& c : cases) {
        badge->setString(c.count);
        EXPECT_TRUE(badge->isVisible());
        for (const char* group : {"_single", "_double", "_triple"})
            EXPECT_EQ(badge->getVariable(group)->isVisible(), std::string(group) == c.group) << c.count;
        EXPECT_EQ(badge->getVariableAs<Label*>(c.label)->getString(), c.text);
    }
    // Nothing to count hides the whole badge, not only its label.
    badge->setString(0);
    EXPECT_FALSE(badge->isVisible());
}

TEST_F(MarksTest, PageDotsStandInTheMiddle) {
    // 20 points wide.
    constexpr auto DOT = "2d/common/ui/badge.png";
    for (const float spacing : {0.f, 30.f}) {
        auto* const pager = make<PagerDot>();
        pager->setSpacing(spacing);
        pager->setup(3, DOT, DOT);
        const SceneNode* const row = pager->getChildren()[0];
        // Without a spacing the step is 25, which leaves 5 points between dots. The row then
        // starts at -37.5 and its third dot is 50 further on; with 30 it is -45 and 60.
        const float step = spacing > 0 ? spacing : 25;
        EXPECT_EQ(row->getPositionX(), -1.5f * step);
        EXPECT_EQ(row->getChildren()[2]->getPositionX(), 2 * step);
    }
}

TEST_F(MarksTest, ARowOfStarsIsCentredAndReusesItsStars) {
    auto* const stars = RareStar::create(RareStar::Type::Medium);
    const auto lit = [&] {
        std::string text;
        // Each mark is put in front of the text, so the string reads the children from last to
        // first. The lit stars are therefore the last children of the row.
        for (SceneNode* star : stars->getChildren()[0]->getChildren())
            text = (static_cast<BuilderNode*>(star)->getVariable("star")->isVisible() ? '*' : '.') + text;
        return text;
    };
    stars->setup(5, 6);
    EXPECT_EQ(lit(), "*****.");
    EXPECT_EQ(stars->getChildren()[0]->getPosition(), Vec2(-48, -8));
    // The string still has six marks after a second setup, so no stars were added to the old ones.
    stars->setup(2, 6);
    EXPECT_EQ(lit(), "**....");
}

TEST_F(MarksTest, RunesLightTheirFourMiddleStarsFirst) {
    auto* const stars = load<RareStarSix>("ccbi/parts/common/star/PartsRareStarSix.ccbi");
    const auto shown = [&](const char* pattern) {
        std::string text;
        // The members are numbered from 1 to 6, and the string shows them in that order.
        for (char number = '1'; number <= '6'; ++number)
            text += stars->getVariable((pattern + std::string(1, number)).c_str())->isVisible() ? '*' : '.';
        return text;
    };
    stars->setRuneState();
    stars->setRarity(2, true);
    // Two stars fill places 2 and 3 of the four middle ones. A rarity of 5 needs a place outside
    // them and takes the first, which gives "*****.".
    EXPECT_EQ(shown("_spriteStar"), ".****.");
    EXPECT_EQ(shown("_spriteStarAnim"), ".**...");
    stars->setRarity(5, true);
    EXPECT_EQ(shown("_spriteStarAnim"), "*****.");
}

}  // namespace talvek::parts
