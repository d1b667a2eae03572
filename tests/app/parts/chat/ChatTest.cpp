/*
 * Pushes news to the one shared Chat and checks when a line can be read on a screen that grants or
 * refuses it room. The fixture clears the WORLD tag before it shows the Chat, because the instance
 * is shared and may hold lines from elsewhere. Each test then flips hasRoom, lets frames pass and
 * asks reads() for the text.
 */
#include "app/parts/chat/Chat.h"

#include "app/parameter/ChatData.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneBase.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

struct ChatTest : PartsTest {
    struct Screen : scene::Base {
        bool hasRoom = false;
        bool hasRoomForNews() const override { return hasRoom; }
    };

    ChatTest() {
        Chat::getInstance()->clearTag(Chat::ChatTag::WORLD);
        stage.show(screen);
        Chat::getInstance()->show();
    }
    static void push(const char* news) { Chat::getInstance()->push(std::make_shared<parameter::ChatInformation>(news)); }

    // Of a line from its beginning to its end.
    static constexpr int FRAMES = 60;
    static constexpr auto FIRST = "첫 소식", SECOND = "다음 소식";
    Screen* const screen = make<Screen>();
};

TEST_F(ChatTest, ItsNewsWaitUntilTheScreenHasRoomForThem) {
    push(FIRST);
    push(SECOND);
    stage.frames(FRAMES);
    EXPECT_FALSE(reads(FIRST));
    screen->hasRoom = true;
    settle();
    EXPECT_TRUE(reads(FIRST));

    // The popup hides the line although hasRoom is still true, and back() has to bring the same
    // line back.
    PopupUtil::showTextPopup("", "");
    stage.frames(FRAMES);
    EXPECT_FALSE(reads(FIRST));
    back();
    EXPECT_TRUE(reads(FIRST));

    // Another page comes and goes.
    screen->hasRoom = false;
    stage.frames(FRAMES);
    EXPECT_FALSE(reads(FIRST));
    screen->hasRoom = true;
    stage.frames(FRAMES);
    EXPECT_TRUE(reads(SECOND));
}

TEST_F(ChatTest, OfAllThatCameInMeanwhileItTellsTheLastFew) {
    // FRAMES lasts for one line only, so SECOND could not be read this early if all ten before it
    // were told first.
    for (int i = 0; i < 10; ++i) push(FIRST);
    push(SECOND);
    stage.frames(FRAMES);
    // It comes again with each connection.
    const auto pinned = std::make_shared<parameter::ChatInformation>("고정된 글");
    pinned->fixingFlag = true;
    for (int i = 0; i < 3; ++i) Chat::getInstance()->push(pinned);
    screen->hasRoom = true;
    stage.frames(FRAMES);
    EXPECT_TRUE(reads(SECOND));
}

TEST_F(ChatTest, ItsNewsGoWithTheirAccount) {
    screen->hasRoom = true;
    push(FIRST);
    settle();
    screen->hasRoom = false;
    settle();
    // Cleared while the line is hidden, so a line that had already begun must not return with the
    // room.
    Chat::getInstance()->clearTag(Chat::ChatTag::WORLD);
    screen->hasRoom = true;
    settle();
    EXPECT_FALSE(reads(FIRST));
}

}  // namespace talvek::parts
