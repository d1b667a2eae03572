#include "app/parts/growth/PopupGenerateEvolutionItem.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

constexpr int LEAF = 1060002, FLOWER = 1060003;

const Sample sample("PopupGenerateEvolutionItem", [] {
    sampleRules();
    return PopupGenerateEvolutionItem::create();
});

struct PopupGenerateEvolutionItemTest : ScriptedScreenTest {
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        sampleRules();
        player().coin = 10000;
        player().addItem(LEAF, 12);
        popup = PopupGenerateEvolutionItem::create();
        popup->open(stage.scene());
        settle();
    }
    BuilderNode* row(int number) {
        return popup->layout()->getVariableAs<BuilderNode*>(("cell" + std::to_string(number)).c_str());
    }
    std::string text(int number, const char* member) { return row(number)->getVariableAs<Label*>(member)->getString(); }
    // Holds a button of the first row.
    void hold(const char* member, float seconds) {
        const Rect box = row(1)->getVariable(member)->worldBox();
        stage.press({box.midX(), box.midY()});
        stage.frames(int(seconds * 20 + 0.5f), 0.05f);
        stage.lift({box.midX(), box.midY()});
        stage.frames(6, 0.05f);
    }

    PopupGenerateEvolutionItem* popup = nullptr;
};

}  // namespace

TEST_F(PopupGenerateEvolutionItemTest, ATapIsOneStepAndAHeldButtonRepeats) {
    hold("plus", 0.05f);
    EXPECT_EQ(text(1, "create"), "1");
    hold("plus", 0.7f);
    EXPECT_EQ(text(1, "create"), "4");
    hold("minus", 0.05f);
    EXPECT_EQ(text(1, "create"), "3");
    hold("minus", 1.5f);
    EXPECT_EQ(text(1, "create"), "0");
}

TEST_F(PopupGenerateEvolutionItemTest, NoMoreIsMadeThanThePlayerCanHold) {
    const int limit = sampleRules().findItemById(FLOWER)->maxCount;
    player().addItem(FLOWER, limit - 2);
    hold("plus", 1.5f);
    EXPECT_EQ(text(1, "create"), "2");
    // As the server counts them.
    player().addItem(FLOWER, 5);
    EXPECT_EQ(player().getItemCount(FLOWER), limit);
}

TEST_F(PopupGenerateEvolutionItemTest, AFingerThatRestsOnPlusLetsGoWhenTheQuestionOpens) {
    hold("plus", 0.05f);
    const Rect box = row(1)->getVariable("plus")->worldBox();
    stage.press({box.midX(), box.midY()}, 1);
    popup->layout()->getVariableAs<Control*>("decide")->sendEvent(Control::TouchUpInside);
    stage.frames(20);
    EXPECT_EQ(text(1, "create"), "1");
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    stage.lift({box.midX(), box.midY()}, 1);
    EXPECT_EQ(player().getItemCount(FLOWER), 1);
}

TEST_F(PopupGenerateEvolutionItemTest, OnlyWhatThePlayerCanPayIsAskedOfTheServer) {
    Control* const decide = popup->layout()->getVariableAs<Control*>("decide");
    for (const int count : {0, 3}) {
        for (int i = 0; i < count; ++i) hold("plus", 0.05f);
        decide->sendEvent(Control::TouchUpInside);
        answer(ButtonType::Center);
        EXPECT_FALSE(topPopup());
    }
    hold("minus", 0.05f);
    decide->sendEvent(Control::TouchUpInside);
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    ASSERT_EQ(sent.size(), 1u);
    const VariantVector& items = sent[0].at("exchangeItems").asVector();
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0].asMap().at("itemId").asInt(), FLOWER);
    EXPECT_EQ(player().getItemCount(LEAF), 2);
    EXPECT_EQ(player().getItemCount(FLOWER), 2);
    EXPECT_EQ(player().coin, 4000);
    // The result is told after the stones have been shown.
    stage.frames(20);
    EXPECT_EQ(text(1, "create"), "0");
    EXPECT_TRUE(topPopup());
}

}  // namespace talvek::parts
