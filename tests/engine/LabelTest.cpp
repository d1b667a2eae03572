/*
 * Measures and draws text labels. Expected sizes mostly come from other labels in the same font,
 * so the tests need not know how wide its letters are. The first tests ask only for sizes, line
 * counts, colours by index and UTF-16 units, without drawing. The picture tests put a label on a
 * GlStage and read a pixel inside each letter, for which they use a letter that is a full block.
 */
#include "engine/text/Label.h"

#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

constexpr auto FONT = "fonts/TBPGothic-U.ttf";

class LabelTest : public testing::Test {
protected:
    // The roots have to be set before any label is made, as the font is looked up by a relative
    // path.
    LabelTest() { FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath()); }
    // Runs after the members of a derived fixture are gone, so what the stage releases is drained
    // here too.
    ~LabelTest() override { RefCounted::drain(); }

    static Label* label(const std::string& text, float size = 15) { return Label::create(text, FONT, size); }
    static float width(const std::string& text) { return label(text)->getContentSize().width; }
    // How many lines a label has.
    static int lines(const Label* label) { return int(std::lround(label->getContentSize().height * 2 / label->getLineHeight())); }
};

TEST_F(LabelTest, HasItsSizeBeforeAnyDrawing) {
    Label* text = label("가나");
    const Size oneLine = text->getContentSize();
    EXPECT_GT(oneLine.width, 20);

    text->setString("가나\n가나다라");
    // Four letters in the longer line against two before, and two lines against one, so both sides
    // double.
    EXPECT_EQ(text->getContentSize(), Size(2 * oneLine.width, 2 * oneLine.height));
    text->setLineHeight(40);
    EXPECT_EQ(text->getContentSize().height, 40);
    // A width fixes the box, while a height of 0 leaves the height to the text. That is why the
    // empty text below is still 300 wide but 0 high.
    text->setDimensions(300, 0);
    EXPECT_EQ(text->getContentSize(), Size(300, 40));
    text->setString("");
    EXPECT_EQ(text->getContentSize(), Size(300, 0));
}

TEST_F(LabelTest, BreaksLinesWhereTheTextAllows) {
    // The extra 1 keeps a rounding error from pushing the text that just fits onto a second line.
    const float limit = width("aaa bbb") + 1;
    struct {
        const char* text;
        bool anywhere;
        int lines;
        const char* widest;
    } const CASES[] = {
        {"aaa bbb", false, 1, "aaa bbb"},     {"aaa bbb   ccc", false, 2, "aaa bbb"},  // blanks at the break take no room
        {"aaa bbbbbb", false, 2, "bbbbbb"},                                            // after the blank
        {"aaa bbbbbb", true, 2, "aaa bbb"},                                            // before the letter that sticks out
        {"bbbbbbbbbbbbbbbbbb", false, 3, ""},                                          // no blank to break at
        {"aaa\n\nb", false, 3, "aaa"},
    };
    for (const auto& [text, anywhere, count, widest] : CASES) {
        SCOPED_TRACE(text);
        Label* wrapped = label(text);
        wrapped->setBreakAnywhere(anywhere);
        wrapped->setMaxLineWidth(limit);
        EXPECT_EQ(lines(wrapped), count);
        EXPECT_LE(wrapped->getContentSize().width, limit);
        // A row without a widest line checks only the count and the limit.
        if (*widest) {
            EXPECT_EQ(wrapped->getContentSize().width, width(widest));
        }
    }

    // One full stop may hang out of a box.
    for (const auto& [text, count] : {std::pair{"aaa bbb.", 1}, {"aaa bbb....", 2}}) {
        Label* boxed = label(text);
        boxed->setBreakAnywhere(true);
        // Exactly the width of the text without its stops: the one stop overhangs and stays, while
        // four of them need a second line.
        boxed->setDimensions(width("aaa bbb"), 0);
        EXPECT_EQ(lines(boxed), count) << text;
    }
    // A width too small for a letter must still end.
    Label* narrow = label("가나다");
    // Each line takes at least one letter even if it is too wide, so three letters make three
    // lines.
    narrow->setMaxLineWidth(1);
    EXPECT_EQ(lines(narrow), 3);
}

TEST_F(LabelTest, CountsLettersInUtf16Units) {
    Label* text = label("a\n😀b");
    EXPECT_EQ(text->utf16().size(), 5u);
    // The units are a, the line break, the two halves of the emoji, and b. Only a unit that begins
    // a visible letter can be coloured: the break, the second half and index 5 past the end are
    // refused.
    const bool STARTS[] = {true, false, true, false, true, false};
    for (size_t i = 0; i < 6; ++i) EXPECT_EQ(text->setLetterColor(i, Color3B::RED), STARTS[i]) << i;
}

TEST_F(LabelTest, ShowsDamagedTextWithMarks) {
    // The first Hangul letter is whole, then comes a three-byte letter cut after two bytes, and
    // later a byte that UTF-8 never uses. Each damaged place becomes one mark, while getString
    // keeps the bytes as given. The literal is split so that the b is not read as part of the hex
    // escape.
    const std::string damaged =
        "가\xEB\x82나\xFF"
        "b%s";
    Label* text = label(damaged);
    EXPECT_EQ(text->getString(), damaged);
    EXPECT_EQ(text->utf16(), u"가\uFFFD나\uFFFDb%s");
}

// The middle of a letter that is a full block.
class LabelPictureTest : public LabelTest {
protected:
    Label* show(const std::string& text) {
        Label* shown = label(text, 40);
        // With the anchor in the corner the first letter begins at x = 20, which letter() counts
        // on.
        shown->setAnchor({0, 0});
        shown->setPosition(20, 100);
        stage.scene()->addChild(shown);
        return shown;
    }
    // Reads the pixel in the middle of the block with this index. The step is the measured width
    // of one block, so it holds only for labels from show() made up of blocks.
    Color4B letter(int index) {
        const auto image = stage.shot();
        const float width = LabelTest::label("■", 40)->getContentSize().width;
        return GlStage::at(*image, 20 + width * (float(index) + 0.5f), 120);
    }
    GlStage stage;
};

TEST_F(LabelPictureTest, LettersHaveColoursOfTheirOwn) {
    Label* text = show("■■■");
    text->setTextColor(Color4B::GREEN);
    text->setLetterColor(0, Color3B::RED);
    text->setLetterColor(1, Color3B::WHITE);
    text->setLetterVisible(2, false);
    text->setLineHeight(90);
    EXPECT_EQ(letter(0), Color4B::RED);
    EXPECT_EQ(letter(1), Color4B::GREEN) << "white counts as uncoloured";
    EXPECT_EQ(letter(2), Color4B::BLACK);

    // Cuts the text after one letter, so the green second block disappears.
    text->setVisibleLength(1);
    EXPECT_EQ(letter(1), Color4B::BLACK);
    text->setString("■■■");
    EXPECT_EQ(letter(0), Color4B::GREEN) << "the same text ends the settings";
    // This letter had been hidden and also lay beyond the visible length, so setString has to undo
    // both.
    EXPECT_EQ(letter(2), Color4B::GREEN);
    // Green times red leaves nothing in any channel, hence black.
    text->setColor(Color3B(255, 0, 0));
    EXPECT_EQ(letter(0), Color4B::BLACK) << "the node's colour multiplies";
}

TEST_F(LabelPictureTest, FontOfPictures) {
    const std::string folder = FileUtils::writablePath();
    // White pixels, so that a tint shows as its pure colour.
    const std::vector<uint8_t> white(20 * 20 * 4, 255);
    Image page;
    page.initWithPixels(white.data(), 20, 20, PixelFormat::RGBA8888);
    ASSERT_TRUE(page.savePng(folder + "digits.png"));
    const std::string font =
        "common lineHeight=60 base=50 scaleW=20 scaleH=20 pages=1\r\npage id=0 file=\"digits.png\"\r\n"
        "char id=49 x=0 y=0 width=20 height=20 xoffset=10 yoffset=30 xadvance=40 page=0 chnl=15\r\n";
    ASSERT_TRUE(FileUtils::write(folder + "digits.fnt", font.data(), font.size()));

    Label* text = show("11");
    const Size before = text->getContentSize();
    // A font that cannot be loaded leaves the label as it was.
    text->setBitmapFont("missing.fnt");
    EXPECT_EQ(text->getContentSize(), before);
    text->setBitmapFont(folder + "digits.fnt");
    // Font units are halved: two advances of 40 make 40 in width, and a line height of 60 makes
    // 30.
    EXPECT_EQ(text->getContentSize(), Size(40, 30));
    text->setTextColor(Color4B::GREEN);
    const auto image = stage.shot();
    // The block lies 10 pixels from the left and 30 from the top of its letter.
    EXPECT_EQ(GlStage::at(*image, 20 + 20 + 6, 100 + 14), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*image, 20 + 20 + 4, 100 + 14), Color4B::BLACK);
    EXPECT_EQ(GlStage::at(*image, 20 + 20 + 6, 100 + 16), Color4B::BLACK);
}

}  // namespace
