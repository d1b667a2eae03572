/*
 * Puts a tutorial mask over two buttons and checks which taps get through, how its text box pages
 * and hides, and how it gets along with popups. Each button appends its own word to one shared
 * string, so a round of taps reads back as text such as "low high ". The fixture adds the mask to
 * the scene after the buttons, and the tests then change the guard step by step, where a later
 * step builds on the state the earlier ones left. A sample with box, alert and arrow together is
 * also listed.
 */
#include "app/parts/tutorial/TutorialMask.h"

#include "app/parts/ControlButton.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

ControlButton* createButton() {
    auto* const button = ControlButton::create();
    button->setContentSize({113, 40});
    button->setBackground("2d/common/01_btn/common_btn_sub_m_p_w226.png");
    return button;
}

const Sample SAMPLES[] = {
    {"PartsTutorialMask",
     [] {
         auto* const mask = TutorialMask::create();
         auto* const button = createButton();
         button->setPosition(160, 150);
         mask->addChild(button);
         mask->showTextBox("습득한 포인트로\n<red:마음에 드는 스테이터스>를 찍으면\n캐릭터가 강해져까악!", nullptr, 60);
         mask->layout()->getVariableAs<BuilderNode*>("_textBox")->setLabelText("_name", "도리");
         mask->showAlert(button, {});
         mask->showArrow({160, 180}, TutorialMask::DOWN, "실패 확률");
         return mask;
     }},
};

struct TutorialMaskTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        mask = TutorialMask::create();
        for (const float y : {100.f, 200.f}) {
            auto* const button = createButton();
            button->setPosition(160, y);
            // The height is captured by value because the loop variable is gone when the callback
            // runs. Comparing floats with == is exact here, since 100 comes unchanged from the
            // loop's list.
            button->setCallback([this, y](ControlButton*, Control::EventType) { touched += y == 100 ? "low " : "high "; });
            stage.scene()->addChild(button);
            buttons.push_back(button);
        }
        stage.scene()->addChild(mask);
    }
    const BuilderNode* textBox() const { return mask->layout()->getVariableAs<BuilderNode*>("_textBox"); }
    std::string text() const { return textBox()->getVariableAs<Label*>("_text")->getString(); }
    // Clears the record first, so the answer covers this round alone. The buttons are tapped in
    // creation order, which is why "low " precedes "high " when both get through.
    std::string tapButtons() {
        touched.clear();
        // The comma makes both calls the loop body, so the scene settles after one tap before the
        // next button is tried.
        for (ControlButton* button : buttons) tap(button), settle();
        return touched;
    }
    void tapAnywhere() {
        stage.tap({10, 10});
        stage.frame();
    }

    TutorialMask* mask = nullptr;
    std::vector<ControlButton*> buttons;
    std::string touched;
};

}  // namespace

TEST_F(TutorialMaskTest, TapsLeadThroughWhatTheGuideSays) {
    int done = 0;
    mask->showTextBox(
        std::vector<std::string>{"하나하나하나하나하나", "<red:둘>", ""}, [&] { ++done; }, 50);
    tapAnywhere();
    EXPECT_EQ(text(), "하나하나하나하나하나") << "the box is still coming";
    stage.frames(3);
    // Three frames later the box takes taps, but the first one just finishes the text that is
    // still being written. It takes a further tap to turn the page.
    tapAnywhere();
    EXPECT_EQ(text(), "하나하나하나하나하나") << "only completed";
    tapAnywhere();
    // The markup is gone from the label's string, so the text is compared without its colour tag.
    EXPECT_EQ(text(), "둘");
    // The 50 given to showTextBox is an offset from the middle of the scene: with a height of 568
    // the box would stand at 334.
    EXPECT_EQ(textBox()->getPositionY(), 50 + stage.scene()->getContentSize().height / 2);
    settle();
    tapAnywhere();
    EXPECT_EQ(text(), "");
    // Reaching the last page is not the end. The callback comes with the tap that leaves that
    // page.
    EXPECT_EQ(done, 0);
    tapAnywhere();
    EXPECT_EQ(done, 1);

    // What is said while the box is leaving brings it back.
    int hidden = 0;
    mask->hideTextBox([&] { ++hidden; });
    stage.frame(0.05f);
    mask->showTextBox("다시", nullptr, 0);
    settle();
    // The hide callback is still called once although the new text cut the hiding short. The later
    // hide() must not call it a second time.
    EXPECT_EQ(hidden, 1);
    EXPECT_TRUE(textBox()->isVisible());
    EXPECT_EQ(text(), "다시");
    mask->hide();
    settle();
    EXPECT_EQ(hidden, 1);
    EXPECT_FALSE(textBox()->isVisible());
}

TEST_F(TutorialMaskTest, OnlyWhatTheLessonIsAboutCanBeTouched) {
    EXPECT_EQ(tapButtons(), "");
    mask->addExcludedGuardNode(buttons[0]);
    EXPECT_EQ(tapButtons(), "low ");
    mask->removeExcludedGuardNode();
    EXPECT_EQ(tapButtons(), "");
    mask->setEnabledTouchGuard(false);
    EXPECT_EQ(tapButtons(), "low high ");
    mask->makeExclusiveTouchGuard(buttons[0]);
    // The second exclusive button replaces the first instead of joining it, hence "high " alone.
    mask->makeExclusiveTouchGuard(buttons[1]);
    EXPECT_EQ(tapButtons(), "high ");
    mask->removeExclusiveTouchGuard();
    EXPECT_EQ(tapButtons(), "low high ");
    mask->setEnabledTouchGuard(true);
    // The guard is switched on again just before, so this shows that a mask outside the scene
    // blocks nothing.
    mask->removeFromParent();
    EXPECT_EQ(tapButtons(), "low high ");
}

TEST_F(TutorialMaskTest, TheLastWordOnWhatCanBeTouchedHolds) {
    mask->letOnly(buttons[0]);
    mask->letOnly(buttons[1]);
    EXPECT_EQ(tapButtons(), "high ");
    mask->letNothing();
    EXPECT_EQ(tapButtons(), "");
    mask->letAll();
    EXPECT_EQ(tapButtons(), "low high ");
    // Asking for a tap also narrows what was freed by letAll: just the asked button reacts.
    mask->askForTap(buttons[0]);
    EXPECT_EQ(tapButtons(), "low ");
    mask->removeFromParent();
    EXPECT_EQ(tapButtons(), "low high ");
}

TEST_F(TutorialMaskTest, TheLessonWaitsForAPopupAboveIt) {
    mask->letOnly(buttons[0]);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One);
    popup->open();
    settle();
    // This popup was opened while the lesson was pointing at something else, so the mask steps
    // back and lets it be answered. Afterwards the earlier letOnly still applies.
    EXPECT_TRUE(mask->isWaiting());
    tap(buttons[0]);
    EXPECT_EQ(touched, "") << "what was free lies below the popup";
    answer(ButtonType::Center);
    EXPECT_FALSE(topPopup());
    EXPECT_EQ(tapButtons(), "low ");

    // The lesson's own is part of it: only the button that it means, and no back key.
    PopupFrame* const own = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    own->open();
    // Naming a button inside the popup makes that popup part of the lesson. The back key and the
    // left button then leave it open, and the right one closes it.
    mask->letOnly(own->getButton(ButtonType::Right));
    back();
    tap(own->getButton(ButtonType::Left));
    settle();
    EXPECT_TRUE(topPopup());
    answer(ButtonType::Right);
    EXPECT_FALSE(topPopup());
}

TEST_F(TutorialMaskTest, TheMarkerOutlivesWhatItMarks) {
    mask->showAlert(buttons[1], {});
    stage.frame();
    buttons[1]->removeFromParent();
    // The vector holds plain pointers, so the entry goes together with the button. The frames that
    // follow run the marker without its target, and the test passes by getting through them and
    // hideAlert.
    buttons.pop_back();
    stage.frames(2);
    mask->hideAlert();
}

TEST_F(TutorialMaskTest, WhoWaitsForTheBoxIsToldAlsoWhenAllIsHidden) {
    auto* const overlay = make<TutorialMask>();
    stage.scene()->addChild(overlay);
    overlay->showTextBox("안녕", nullptr, 0);
    settle();
    int told = 0;
    overlay->hideTextBox([&] { ++told; });
    // Hiding everything while the box is already leaving must neither lose the callback nor call
    // it twice.
    overlay->hide();
    settle();
    EXPECT_EQ(told, 1);
}

}  // namespace talvek::parts
