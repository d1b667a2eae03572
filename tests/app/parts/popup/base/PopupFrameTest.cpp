#include "app/parts/popup/base/PopupFrame.h"

#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

using Type = PopupFrame::PopupType;
using Num = PopupFrame::ButtonNum;
using Button = PopupFrame::ButtonType;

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
    std::string story;
};

}  // namespace

TEST_F(PopupFrameTest, TellsItsOwnerEachStepAndGoes) {
    const WeakPtr<PopupFrame> popup = open();
    settle();
    EXPECT_EQ(story, "open ");
    tap(popup->getButton(Button::Right));
    settle();
    EXPECT_EQ(story, "open closing closed ");
    EXPECT_FALSE(popup);
}

TEST_F(PopupFrameTest, TheBackKeyPressesTheButtonThatLeadsBack) {
    const std::pair<Num, Button> cases[] = {{Num::One, Button::Center}, {Num::Two, Button::Left}, {Num::Close, Button::Close}};
    for (const auto& [buttons, expected] : cases) {
        const RefPtr<PopupFrame> popup = open(buttons);
        pressBack();
        EXPECT_EQ(story, "") << "while it opens";
        settle();
        pressBack();
        EXPECT_EQ(popup->getLastPressed(), expected);
        settle();
        EXPECT_FALSE(popup->isOnStage());
        story = "";
    }
}

}  // namespace talvek::parts
