/*
 * Checks how text written by players is made fit to show: broken bytes are replaced, and text that
 * is too long is cut to its box. Everything else, format signs and colour tags included, has to
 * come through as written.
 */
#include "app/parts/common/PlayerText.h"

#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

using PlayerTextTest = PartsTest;

TEST_F(PlayerTextTest, OnlyWhatIsBrokenIsReplaced) {
    // Each broken byte becomes its own "?", so a character cut after two bytes gives two. The
    // length of 5 is passed because the literal holds a zero byte, at which it would otherwise
    // end.
    const std::pair<std::string, std::string> cases[] = {{"%s%n <red:가>", "%s%n <red:가>"},
                                                         {"가\xff나", "가?나"},
                                                         {"가\xea\xb0", "가??"},
                                                         {{"a\0b\tc", 5}, "a b c"},
                                                         {"😀\n둘", "😀\n둘"}};
    for (const auto& [written, shown] : cases) EXPECT_EQ(toPlainText(written, 20), shown);
}

TEST_F(PlayerTextTest, AnyTextStaysInItsBox) {
    const RefPtr<BuilderNode> row = BuilderNode::createFromFile("ccbi/parts/gvg/PartsGuildLogCell.ccbi");
    const auto* const label = row->getVariableAs<Label*>("content");
    setPlayerText(row, "content", "한 줄\n두 줄", 2);
    EXPECT_EQ(label->getString(), "한 줄\n두 줄");
    // Measured with two lines that fit, and then the limit for the texts below, which are too
    // wide, too tall or all broken bytes.
    const Size box = label->getContentSize();
    for (const std::string& text : {std::string(10000, 'W'), std::string(50, '\n') + "끝", std::string(500, '\xff')}) {
        setPlayerText(row, "content", text, 2);
        EXPECT_LE(label->getContentSize().width, box.width);
        EXPECT_LE(label->getContentSize().height, box.height);
        EXPECT_NE(label->getString().find("…"), std::string::npos);
    }
}

}  // namespace talvek::parts
