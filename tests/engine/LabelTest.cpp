#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

constexpr auto FONT = "fonts/TBPGothic-U.ttf";

class LabelTest : public testing::Test {
protected:
    LabelTest() { FileUtils::setRoots(TEST_PACKAGE, testing::TempDir()); }
    ~LabelTest() override { RefCounted::drain(); }
};

TEST_F(LabelTest, HasItsSizeBeforeAnyDrawing) {
    Label* label = Label::create("가나", FONT, 15);
    const Size oneLine = label->getContentSize();
    EXPECT_GT(oneLine.width, 20);

    label->setString("가나\n가나다라");
    EXPECT_NEAR(label->getContentSize().width, 2 * oneLine.width, 1);
    EXPECT_EQ(label->getContentSize().height, 2 * oneLine.height);

    label->setLineHeight(40);
    EXPECT_EQ(label->getContentSize().height, 40);

    label->setString("");
    EXPECT_EQ(label->getContentSize(), Size());
}

}  // namespace
