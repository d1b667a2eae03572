#include "app/parts/chat/Chat.h"

#include "app/parameter/ChatData.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

struct ChatTest : PartsTest {};

TEST_F(ChatTest, ItsNewsCoverNothingThatOneReads) {
    constexpr auto NEWS = "새 소식";
    Chat* const chat = Chat::getInstance();
    chat->show();
    chat->push(std::make_shared<parameter::ChatInformation>(NEWS));
    settle();
    EXPECT_TRUE(reads(NEWS));

    Label* const text = Label::create("벨모라", "", 20);
    stage.scene()->addChild(text);
    text->setPosition(find("headerText")->getWorldPosition());
    stage.frame();
    EXPECT_FALSE(reads(NEWS));
    text->setPosition(160, 20);
    stage.frame();
    EXPECT_TRUE(reads(NEWS));
}

}  // namespace talvek::parts
