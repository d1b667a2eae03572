/*
 * Builds the skill widgets, both as samples of their looks and for tests of their behaviour. The
 * helpers at the top make cells and popups from the sample rules; the samples combine them, while
 * the tests put single cells on the stage and touch them. Tests that need special levels or
 * learners build their own small rules instead and look skills up there. What a widget shows is
 * read through the named members of its layout, so renaming a member in a layout file breaks these
 * tests.
 */
#include "app/parameter/Stores.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillBasicInfo.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillCellMini.h"
#include "app/parts/skill/SkillDetail.h"
#include "app/parts/skill/SkillDetailSimpleContainer.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "app/parts/skill/SkillfullTrainingIcon.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/text/Label.h"
#include "engine/widget/ScrollView.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

constexpr int PLAIN = 1001011, TWICE = 1001012, HEAVY = 1001014, PASSIVE = 1004014;

// Looks the skill up in the sample rules, not in those a test makes with buildRules. The cell has
// no parent yet, so the caller has to add it to one.
SkillCell* cellOf(int skillId, int level) {
    auto* const cell = SkillCell::create();
    cell->setSkillInfo(sampleRules().findSkill(skillId), level);
    return cell;
}

SkillCell* glowing() {
    auto* const cell = cellOf(PASSIVE, 3);
    cell->setActive(true, "");
    return cell;
}

SkillCell* resting() {
    auto* const cell = cellOf(HEAVY, 3);
    cell->setActive(false, "앞으로 2턴");
    return cell;
}

// Two columns.
SceneNode* wall(const std::vector<SceneNode*>& cells) {
    SceneNode* const node = SceneNode::create();
    for (size_t i = 0; i < cells.size(); ++i) {
        // The row comes from a whole-number division. Cell 3 is in column 1 and row 1, so it lands
        // at 68 + 136 = 204 and 33 + 66 = 99.
        cells[i]->setPosition(68 + 136.f * (i % 2), 33 + 66.f * (i / 2));
        node->addChild(cells[i]);
    }
    // Adding one before halving keeps a row for an odd last cell: 7 cells need 4 rows, which is
    // 264 high.
    node->setContentSize({272, 66.f * ((cells.size() + 1) / 2)});
    return node;
}

SkillCellMini* miniOf(int skillId) {
    // The layout file decides which class is built. If its root were of another class, the cast
    // would give null and the next call would fail.
    auto* const cell = dynamic_cast<SkillCellMini*>(BuilderNode::createFromFile("ccbi/parts/PartsSkillCellMini.ccbi"));
    cell->setSkillInfo(sampleRules().findSkill(skillId));
    return cell;
}

// The block is longer than the popup.
PopupFrame* explain(int skillId, bool isEnd) {
    // The popup has to exist before the detail is filled, because the detail is given the popup's
    // clip node.
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One);
    auto* const detail = SkillRankingSkillDetailContainer::create();
    detail->setSkillInfo(popup->layout()->getVariable("_clip"), sampleRules().findSkill(skillId), 2);
    detail->setSkillLevel(2);
    // An offset of zero brings the lower end of the block into view. The scroll view is expected
    // to be the first child of the detail.
    if (isEnd) dynamic_cast<ScrollView*>(detail->getChildren()[0])->setContentOffset({});
    popup->setContent(detail, "_clip");
    popup->setTitle("스킬 상세설명");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    return popup;
}

// Each sample pairs a name with a function, so its nodes are built when the function is called and
// not while static data is set up.
const Sample SAMPLES[] = {
    {"PartsSkillCell",
     [] {
         // Eight cells side by side: an empty one, levels 0, 1, 2 and 11, a passive one, and the
         // same widget glowing and resting.
         return wall({SkillCell::create(), cellOf(PLAIN, 0), cellOf(TWICE, 1), cellOf(1002012, 2), cellOf(HEAVY, 11),
                      cellOf(PASSIVE, 3), glowing(), resting()});
     }},
    {"PartsSkillCellMini", [] { return miniOf(HEAVY); }},
    {"SkillBasicInfo",
     [] {
         auto* const info = dynamic_cast<SkillBasicInfo*>(BuilderNode::createFromFile("ccbi/parts/SkillBasicInfo.ccbi"));
         info->setSkill(sampleRules().findSkill(HEAVY));
         return info;
     }},
    {"PartsProduceSkillLevelDetail",
     [] {
         auto* const detail = dynamic_cast<SkillDetail*>(
             BuilderNode::createFromFile("ccbi/parts/produce/popup/PartsProduceSkillLevelDetail.ccbi"));
         detail->setSkillDetail(sampleRules().findSkill(HEAVY));
         detail->showLevelDetail();
         auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, detail);
         popup->setTitle("Lv.보너스확인");
         popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Confirm);
         return popup;
     }},
    {"PartsSkillDetailSimpleContainer",
     [] {
         auto* const content = SkillDetailSimpleContainer::create();
         // Called for its effect only. The container is given just an id, so the sample rules must
         // be loaded before it looks the skill up.
         sampleRules();
         content->setSkillId(TWICE);
         auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, content);
         popup->setTitle("스킬 상세설명");
         popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
         return popup;
     }},
    {"SkillRankingSkillDetailContainer", [] { return explain(TWICE, false); }},
    {"SkillRankingSkillDetailContainer, end", [] { return explain(TWICE, true); }},
};

struct SkillsTest : PartsTest {
    // Touches reach only what is in the scene, so tests that tap use this and not cellOf alone.
    SkillCell* show(int skillId, int level) {
        auto* const cell = cellOf(skillId, level);
        cell->setPosition(160, 240);
        stage.scene()->addChild(cell);
        return cell;
    }
    static bool sees(const BuilderNode* layout, const char* member) { return layout->getVariable(member)->isShown(); }
    static std::string text(const BuilderNode* layout, const char* member) {
        return layout->getVariableAs<Label*>(member)->getString();
    }
};

}  // namespace

TEST_F(SkillsTest, ACellFollowsItsSkill) {
    auto* const cell = show(TWICE, 2);
    EXPECT_EQ(text(cell, "turn"), "2");
    EXPECT_EQ(text(cell, "level"), "Lv.2");
    // The same skill has risen.
    cell->setSkillInfo(sampleRules().findSkill(TWICE), 3);
    EXPECT_EQ(text(cell, "level"), "Lv.3");
    EXPECT_FALSE(sees(cell, "_spriteBlank"));
    // A skill without a turn limit shows the infinity sign, and level 0 hides the level label
    // instead of reading "Lv.0".
    cell->setSkillInfo(sampleRules().findSkill(PLAIN), 0);
    EXPECT_EQ(text(cell, "turn"), "∞");
    EXPECT_FALSE(sees(cell, "level"));
    // Without a skill the blank picture covers the cell, and labels left over from the skill
    // before must be hidden.
    cell->setSkillInfo(nullptr, 0);
    EXPECT_TRUE(sees(cell, "_spriteBlank"));
    EXPECT_FALSE(sees(cell, "turn"));
}

TEST_F(SkillsTest, PassiveSkillsGlowWhileTheyAct) {
    auto* const cell = show(PASSIVE, 1);
    const auto count = [&] { return cell->getChildrenCount(); };
    // The glow is a child of the cell, so counting children shows whether it is there. Turning it
    // on twice must add only one, or the second would be left behind when the cell is made
    // inactive.
    const size_t before = count();
    EXPECT_TRUE(sees(cell, "_nodePassive"));
    EXPECT_FALSE(sees(cell, "_nodePassiveTurn"));
    cell->setPassiveActivating(true);
    cell->setPassiveActivating(true);
    EXPECT_EQ(count(), before + 1);
    cell->setActive(false, "봉인");
    EXPECT_EQ(count(), before);
    EXPECT_EQ(text(cell, "inactiveLabel"), "봉인");
    auto* const active = show(HEAVY, 1);
    active->setPassiveActivating(true);
    // A skill that is not passive takes no glow. Its cell has as many children as the passive one
    // had before it glowed.
    EXPECT_EQ(active->getChildrenCount(), before);
}

TEST_F(SkillsTest, ATapALongTapOrNeither) {
    auto* const cell = show(HEAVY, 1);
    std::string told;
    cell->_tapCallback = [&](SkillCell*) { told += "tap "; };
    cell->_longTapCallback = [&](SkillCell*) { told += "long "; };
    // A point a little inside the cell's corner, in world coordinates, because the stage is
    // touched and not the cell itself.
    const Vec2 place = cell->worldBox().origin + Vec2(20, 20);
    stage.tap(place);
    EXPECT_EQ(told, "tap ");
    told.clear();
    stage.press(place);
    // Holding this long tells of the long tap, and lifting the finger afterwards must not add a
    // plain tap.
    stage.frames(10);
    stage.lift(place);
    EXPECT_EQ(told, "long ");
    told.clear();
    stage.press(place);
    // Moving by 6 is already enough for the touch not to count as a tap. A cancelled touch tells
    // nothing either.
    stage.drag(place + Vec2(0, 6));
    stage.lift(place);
    stage.press(place);
    stage.dispatcher->touch(TouchPhase::Cancelled, 0, place);
    EXPECT_EQ(told, "");
}

TEST_F(SkillsTest, ATapExplainsTheSkill) {
    auto* const cell = show(HEAVY, 2);
    const size_t before = stage.scene()->getChildrenCount();
    tap(cell);
    settle();
    // The popup is added to the running scene, so one more child means that it is open.
    EXPECT_EQ(stage.scene()->getChildrenCount(), before + 1);
    pressBack();
    settle();
    // After the reset the cell has no skill to explain, so the tap opens nothing. Reaching the
    // first count again also shows that the back key closed the earlier popup.
    cell->reset();
    tap(cell);
    EXPECT_EQ(stage.scene()->getChildrenCount(), before);
}

TEST_F(SkillsTest, LevelsSayWhatTheyAddAndThoseToComeAreDimmed) {
    // Skill 1 has descriptions for levels 2 to 4 but conditions only for 2 and 3. Skill 2 has
    // neither, so both kinds of gaps can be tested.
    buildRules(R"({"mSkill": [{"skillId": 1, "turnCount": 1}, {"skillId": 2, "turnCount": 3}],
        "mSkillDetail": [{"skillId": 1, "skillLevel": 2, "description": "둘"}, {"skillId": 1, "skillLevel": 3, "description": "셋"},
                         {"skillId": 1, "skillLevel": 4, "description": "넷"}],
        "mSkillCondition": [{"skillId": 1, "skillLevel": 2, "strength": 5}, {"skillId": 1, "skillLevel": 3, "spirit": 7}]})");
    // The detail is never added to a scene, so this reference is what keeps it alive during the
    // test.
    const auto detail = RefPtr<SkillDetail>(SkillDetail::create());
    detail->setSkillDetail(rules().findSkill(1));
    const auto row = [&](const char* name) { return detail->getVariableAs<BuilderNode*>(name); };
    // One turn is shown as none, while a count of 3 is written out.
    EXPECT_EQ(text(detail, "turn"), "없음");
    EXPECT_EQ(text(row("lv2"), "detail") + text(row("lv2"), "strength"), "둘5");
    // Dashes stand in for a missing value: level 4 has its text but no strength. For skill 2 both
    // are missing, which gives two sets of dashes in a row.
    EXPECT_EQ(text(row("lv4"), "detail") + text(row("lv4"), "strength"), "넷---");
    detail->setLevel(2);
    EXPECT_EQ(row("lv2")->getVariable("detail")->getOpacity(), 255);
    EXPECT_EQ(row("lv3")->getVariable("detail")->getOpacity(), 100);
    // At level 2 the row for level 3 is dimmed to 100. The row for level 4, which has no
    // condition, keeps its full opacity.
    EXPECT_EQ(row("lv4")->getVariable("detail")->getOpacity(), 255);
    detail->setSkillDetail(rules().findSkill(2));
    EXPECT_EQ(text(detail, "turn"), "3턴");
    EXPECT_EQ(text(row("lv2"), "detail") + text(row("lv2"), "strength"), "------");

    auto* const page = detail->getVariable("_levelDetail");
    const auto* const toggle = detail->getVariableAs<BuilderNode*>("_partsDeckOtherButton");
    // The event is sent straight to the button, since a detail outside the scene can't be touched.
    // One button opens the page of levels and the other closes it.
    toggle->getVariableAs<Control*>("_buttonOther")->sendEvent(Control::TouchUpInside);
    EXPECT_TRUE(page->isShown());
    toggle->getVariableAs<Control*>("_buttonDeck")->sendEvent(Control::TouchUpInside);
    EXPECT_FALSE(page->isShown());
}

TEST_F(SkillsTest, WhoLearnsItInSeveralWaysIsShownOnce) {
    buildRules(R"({"mSkill": [{"skillId": 1001}], "mCharacter": [{"characterId": 1}, {"characterId": 2}],
        "mDefaultSkill": [{"characterId": 1, "skillId": 1001}, {"characterId": 2, "skillId": 1001},
                          {"characterId": 1, "skillId": 1001}]})");
    SkillRankingSkillDetailContainer::openPopup(rules().findSkill(1001), 0);
    // Character 1 is listed twice for the skill, so three entries must give two thumbnails.
    EXPECT_EQ(findAll<ThumbnailEventCharacter>().size(), 2u);
}

TEST_F(SkillsTest, ATrainingIconTellsOfEvents) {
    auto* const icon = SkillfullTrainingIcon::create();
    stage.scene()->addChild(icon);
    EXPECT_FALSE(sees(icon, "_exclamationIcon"));
    // The mark depends on the flag alone and appears even when there is no training.
    icon->setTraining(nullptr, true);
    EXPECT_TRUE(sees(icon, "_exclamationIcon"));
    icon->runJumpAction();
    stage.frame(0.1f);
    // The second jump starts while the first is still in the air. It must not take that moment's
    // place or size as its own start, or the background would come to rest off centre or at the
    // wrong scale.
    icon->runJumpAction();
    stage.frames(4);
    EXPECT_EQ(icon->getVariable("_bg")->getPosition(), Vec2(icon->getContentSize()) / 2);
    EXPECT_EQ(icon->getVariable("_bg")->getScale(), 1);
}

}  // namespace talvek::parts
