/*
 * Exercises popup frames from opening to removal: their looks as samples, the order in which they
 * tell their owner what happens, and their answers to taps and the back key. The fixture opens a
 * small frame whose callbacks write to one shared string. Most tests then let the stage settle,
 * act on the popup and settle again, because opening and closing take several frames. Wrong
 * numbers and wrong member names are expected to be reported through assertions.
 */
#include "app/parts/popup/base/PopupFrame.h"

#include "app/parts/popup/base/PopupYesNo.h"
#include "engine/kit/Kit.h"
#include "lib/Audio.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using Type = PopupFrame::PopupType;
using Num = PopupFrame::ButtonNum;
using Button = PopupFrame::ButtonType;

// Dresses all three answer buttons whatever `buttons` says, so one function serves frames with
// one, two or only a close button.
PopupFrame* createFrame(Type type, Num buttons) {
    auto* const popup = PopupFrame::create(type, buttons);
    popup->setTitle("팀 편성");
    popup->setDetailText("편성을 저장하시겠습니까?\n저장한 편성은 언제든지 바꿀 수 있습니다.");
    popup->setButton(Button::Left, PopupFrame::ButtonSprite::No);
    popup->setButton(Button::Right, PopupFrame::ButtonSprite::Yes);
    popup->setButton(Button::Center, PopupFrame::ButtonSprite::Confirm);
    return popup;
}

// Each entry pairs a name with a function, so the table itself makes no popup.
const Sample FRAMES[] = {
    {"PopupFrameVerySmall", [] { return createFrame(Type::VerySmall, Num::One); }},
    {"PopupFrameSmall", [] { return createFrame(Type::Small, Num::Two); }},
    {"PopupFrameMedium", [] { return createFrame(Type::Medium, Num::Two); }},
    {"PopupFrameLarge", [] { return createFrame(Type::Large, Num::One); }},
    {"PopupFrameWide", [] { return createFrame(Type::Wide, Num::Close); }},
    {"PopupFrameLargeWide", [] { return createFrame(Type::LargeWide, Num::Close); }},
    {"PopupFrameWideIconTitle", [] { return createFrame(Type::WideIconTitle, Num::One); }},
    {"PopupFrameWideIconTitleEvent", [] { return createFrame(Type::WideIconTitleEvent, Num::One); }},
    {"PopupFrameSmallBanner", [] { return createFrame(Type::SmallBanner, Num::Two); }},
    {"PopupFrameMediumBanner", [] { return createFrame(Type::MediumBanner, Num::Two); }},
    {"PopupFrame, long text",
     [] {
         auto* const popup = createFrame(Type::Small, Num::One);
         std::string text;
         // Twenty numbered lines replace the two-line text that `createFrame` has set, to show a
         // small frame with more text than usual.
         for (int i = 1; i <= 20; ++i) text += std::to_string(i) + ". 훈련을 하면 능력치가 오릅니다.\n";
         popup->setDetailText(text);
         return popup;
     }},
};

struct PopupFrameTest : PartsTest {
    // Notes what it is told in `story`.
    PopupFrame* open(Num buttons = Num::Two) {
        auto* const popup = PopupFrame::create(Type::Small, buttons);
        popup->setTitle("확인");
        popup->setDetailText("저장하시겠습니까?");
        popup->setOpenCallback([this] { story += "open "; });
        popup->setWillCloseCallback([this] { story += "closing "; });
        popup->setCloseCallback([this] { story += "closed "; });
        popup->open();
        return popup;
    }
    // Each callback appends one word and a space, so a single comparison checks both the order of
    // the calls and that none came twice.
    std::string story;
};

}  // namespace

TEST_F(PopupFrameTest, HasATitleBarOnlyWithATitle) {
    auto* const popup = PopupFrame::create(Type::Small, Num::One);
    const SceneNode* const bar = popup->layout()->getVariable("_titleBar");
    EXPECT_FALSE(bar->isVisible());
    popup->setTitle("확인");
    EXPECT_TRUE(bar->isVisible());
    popup->setTitle("");
    EXPECT_FALSE(bar->isVisible());
}

TEST_F(PopupFrameTest, TellsItsOwnerEachStepAndGoes) {
    // Held weakly so that the test does not keep the popup alive; the last check can then see that
    // closing has released it.
    const WeakPtr<PopupFrame> popup = open();
    settle();
    EXPECT_EQ(story, "open ");
    tap(popup->getButton(Button::Right));
    settle();
    EXPECT_EQ(story, "open closing closed ");
    EXPECT_FALSE(popup);
}

TEST_F(PopupFrameTest, AHastyTapDoesNotAnswerWhatOpenedMeanwhile) {
    const RefPtr<PopupFrame> popup = open();
    settle();
    // Measured while the popup is open. Later popups are built alike, so their right button is
    // expected at the same place.
    const Rect box = popup->getButton(Button::Right)->worldBox();
    const Vec2 yes(box.midX(), box.midY());
    popup->close();
    settle();
    // Taps at `tappedBefore`, opens a popup, waits `frames` frames and taps its right button. True
    // means that the second tap was taken and closed it.
    const auto isAnswered = [&](const Vec2& tappedBefore, int frames) {
        stage.tap(tappedBefore);
        const RefPtr<PopupFrame> opened = open();
        stage.frames(frames);
        stage.tap(yes);
        settle();
        return !opened->isOnStage();
    };
    // After a tap on the same spot, a second one is ignored 4 frames later but taken 6 frames
    // later. A first tap elsewhere, here at the origin, does not hold back the second even after 4
    // frames.
    EXPECT_FALSE(isAnswered(yes, 4)) << "a double tap";
    EXPECT_TRUE(isAnswered(yes, 6));
    EXPECT_TRUE(isAnswered({}, 4)) << "a quick player, who had to aim";
}

TEST_F(PopupFrameTest, TheBackKeyPressesTheButtonThatLeadsBack) {
    const std::pair<Num, Button> cases[] = {{Num::One, Button::Center}, {Num::Two, Button::Left}, {Num::Close, Button::Close}};
    for (const auto& [buttons, expected] : cases) {
        // A strong reference, since the pressed button and the stage are asked about after the
        // popup has closed.
        const RefPtr<PopupFrame> popup = open(buttons);
        settle();
        pressBack();
        EXPECT_EQ(popup->getLastPressed(), expected);
        settle();
        EXPECT_FALSE(popup->isOnStage());
        story = "";
    }
}

TEST_F(PopupFrameTest, WhileOneOpensTheBackKeyDoesNotReachTheOneBelow) {
    open();
    settle();
    open();
    // Pressed without settling first, so the second popup is still opening. The key closes
    // neither: `story` holds two openings and no closing.
    pressBack();
    settle();
    EXPECT_EQ(story, "open open ");
}

TEST_F(PopupFrameTest, AButtonMakesOneSoundOrNone) {
    Audio::getInstance()->initWithAcf("sound/Talvek.acf");
    Audio::getInstance()->loadSEPackage("sound/bundle-se.acb");
    // With a name set, that sound must be in the journal; with an empty name it must not. In both
    // rounds `se_1001` must be absent, so the button's own sound does not come on top of another.
    for (const std::string sound : {"se_1016", ""}) {
        open()->setButtonSe(Button::Right, sound);
        settle();
        // Cleared after the popup has settled, so that the journal covers the answer and not the
        // opening.
        kit::clearLog();
        answer(Button::Right);
        std::string journal;
        for (const auto& line : kit::journal()) journal += line + "\n";
        EXPECT_EQ(journal.find("se_1001"), std::string::npos) << journal;
        EXPECT_EQ(journal.find("se_1016") != std::string::npos, !sound.empty()) << journal;
    }
}

// Each of the four bad values is reported once. The two `create` calls also return null, whereas
// the setters leave the open popup in use.
TEST_F(PopupFrameTest, NumbersThatMeanNothingAreReported) {
    const ExpectedAssertion expected;
    EXPECT_FALSE(PopupFrame::create(Type(11), Num::One));
    EXPECT_FALSE(PopupBase::create(PopupBase::Type(4)));
    PopupFrame* const popup = open();
    popup->setButtonVisible(Num(4));
    popup->setButton(Button::Left, PopupFrame::ButtonSprite(9));
    EXPECT_EQ(expected.count(), 4);
}

TEST_F(PopupFrameTest, AMisspeltMemberIsReported) {
    // Opened before the counting begins, so that the count of 3 belongs to the calls below alone.
    BuilderNode* const layout = open()->layout();
    const ExpectedAssertion expected;
    layout->setLabelText("_nobody", std::string("text"));
    layout->setSpriteTexture("_nobody", std::string("picture.png"));
    layout->setHandler("_clip", [] {});
    EXPECT_EQ(expected.count(), 3);
}

// A callback may take the popup off the stage while the popup's own code is still calling it. Both
// the answer and the plain close are tried, and in each case the popup must be gone afterwards.
TEST_F(PopupFrameTest, ADialogMayBeRemovedByWhatItTells) {
    for (const bool byAnswer : {true, false}) {
        const WeakPtr<PopupYesNo> popup = PopupYesNo::createWithText("저장하시겠습니까?");
        // Captures the weak pointer, because a strong one stored in the popup's own callback would
        // keep the popup alive. The `auto...` lets one lambda fit both callbacks, whatever
        // arguments they pass.
        const auto remove = [popup](auto...) { popup->removeFromParent(); };
        if (byAnswer)
            popup->yesCallback = remove;
        else
            popup->closeCallback = remove;
        popup->open(stage.scene());
        settle();
        byAnswer ? trigger(find("yes")) : popup->close();
        settle();
        EXPECT_FALSE(popup);
    }
}

}  // namespace talvek::parts
