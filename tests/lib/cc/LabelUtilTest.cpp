/*
 * Checks coloured labels from the tagged text to the drawn pixels, then outlines set by a layout
 * and labels that tell an age. getColoringText() splits a text into plain characters and colour
 * runs. The drawing test then looks for the strongest red and blue within the label's box. The tag
 * converter and the clock are shared by the whole process, so the tests that set them clear them
 * again.
 */
#include "lib/cc/LabelUtil.h"

#include <gtest/gtest.h>

#include <cstring>

#include "app/parts/NodeLoaders.h"
#include "engine/file/FileUtils.h"
#include "lib/UnixTime.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/TimestampLabel.h"
#include "tests/engine/GlStage.h"

namespace talvek {
namespace {

using Runs = std::vector<std::pair<int, std::u16string>>;

TEST(LabelUtil, TagsBecomeColours) {
    LabelUtil::setTagStringConvert([](std::u16string& content) {
        if (content == u"UserName") content = u"탈벡";
    });
    const struct {
        const char* text;
        const char* plain;
        // A run is the index of its first character in the plain text and the name of its colour.
        Runs runs;
    } CASES[] = {
        {"힘", "힘", {{0, u"default"}}},
        {"<red:힘>이", "힘이", {{0, u"default"}, {0, u"red"}, {1, u"default"}}},
        {"a<blue:b:c>", "ab:c", {{0, u"default"}, {1, u"blue"}, {4, u"default"}}},
        {"<red:a<b>c>", "a<bc>", {{0, u"default"}, {0, u"red"}, {3, u"default"}}},
        {"<UserName>: <red:UserName>, UserName",
         "탈벡: 탈벡, UserName",
         {{0, u"default"}, {2, u"default"}, {4, u"red"}, {6, u"default"}}},
        {"1 < 2", "1 < 2", {{0, u"default"}}},
        {"\xFF<red:a>", "\xFF<red:a>", {{0, u"default"}}},
    };
    // In "<red:a<b>c>" the first closing bracket ends the tag, so red covers "a<b" and "c>" stays
    // plain. A name is converted inside a tag, with or without a colour, but not in the open text.
    // Invalid UTF-8 comes back untouched, tags included.
    for (const auto& [text, plain, runs] : CASES) {
        const auto data = LabelUtil::getColoringText(text);
        EXPECT_EQ(data->text, plain) << text;
        EXPECT_EQ(data->colorIndex, runs) << text;
    }
    EXPECT_EQ(LabelUtil::getColoringText(""), nullptr);
    LabelUtil::setTagStringConvert(nullptr);
}

Color4B brightest(const Image& image, const SceneNode* node, bool (*isAbove)(const Color4B&, const Color4B&)) {
    const Rect box = node->worldBox();
    Color4B best = Color4B::BLACK;
    // Steps of half a unit make it less likely that a thin stroke falls between two samples.
    for (float x = box.minX(); x < box.maxX(); x += 0.5f) {
        for (float y = box.minY(); y < box.maxY(); y += 0.5f) {
            const Color4B color = GlStage::at(image, x, y);
            // The search starts from black, so black is also the answer when no pixel ranks
            // higher.
            if (isAbove(color, best)) best = color;
        }
    }
    return best;
}

TEST(LabelUtil, ColouredTextIsDrawnAndTyped) {
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    GlStage stage;
    Label* const label = LabelUtil::createLabelOnTheButton("", 24);
    label->setPosition(160, 300);
    stage.scene()->addChild(label);
    LabelUtil::setColoringStringDirect(label, "모두 <red:빨강>과 <blue:파랑>, <sparta:그리고>\n<yellow:노랑> <odd:이상한 색>",
                                       Color3B::WHITE, {{u"yellow", {255, 255, 0}}});
    // White scores 255 - 255 - 255 = -255 here and 0 for blue, so white text never beats the black
    // the search starts from.
    const auto redder = [](const Color4B& a, const Color4B& b) { return a.r - a.g - a.b > b.r - b.g - b.b; };
    const auto bluer = [](const Color4B& a, const Color4B& b) { return a.b - a.r > b.b - b.r; };
    auto image = stage.shot();
    EXPECT_EQ(brightest(*image, label, redder), Color4B(197, 0, 0));
    EXPECT_EQ(brightest(*image, label, bluer), Color4B(0, 108, 255));

    // The text is shown as far as the red word, so the blue one behind it must leave no pixel.
    LabelUtil::setVisibleCharLengthWithString(label, "모두 빨강");
    image = stage.shot();
    EXPECT_EQ(brightest(*image, label, redder), Color4B(197, 0, 0));
    EXPECT_EQ(brightest(*image, label, bluer).b, 0);

    // Null empties the label.
    LabelUtil::setColoringString(label, nullptr, Color3B::WHITE);
    EXPECT_EQ(label->getString(), "");
}

TEST(OutlineLabel, TheLayoutSetsTheOutline) {
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    GlStage stage;
    register_node_loader();
    constexpr char LAYOUT[] = R"({"size": [320, 568], "nodes": {
        "back": {"class": "ColorLayer", "color": "#ffffff"},
        "_wide": {"class": "OutlineLabel", "text": "탈벡 훈련소", "fontSize": 40, "at": "center", "custom": {"outlineSize": 8}},
        "_usual": {"class": "OutlineLabel", "text": "탈벡 훈련소", "fontSize": 40.5, "at": [160, 200]}}})";
    BuilderNode* const node = BuilderNode::createFromData(std::make_shared<ByteBuffer>(LAYOUT, std::strlen(LAYOUT)), "test");
    stage.scene()->addChild(node);
    stage.shot();
    // The width comes from the layout's custom value, and a label without one gets 2. The font
    // size 40.5 loses its fraction.
    EXPECT_EQ(node->getVariableAs<Label*>("_wide")->outlineWidth(), 8);
    EXPECT_EQ(node->getVariableAs<Label*>("_usual")->outlineWidth(), 2);
    EXPECT_EQ(node->getVariableAs<Label*>("_usual")->fontSize(), 40);
}

TEST(TimestampLabel, TellsHowLongAgo) {
    constexpr int64_t NOW = 1600000000;
    UnixTime::getInstance()->initWithUnixTime(NOW);
    const RefPtr<TimestampLabel> label = make<TimestampLabel>();
    const struct {
        int64_t elapsed;
        const char* text;
    } CASES[] = {{3600, "1시간 전"}, {59, ""},          {60, "1분 전"},       {86400, "1일 전"},
                 {-500, ""},         {3599, "59분 전"}, {47 * 3600, "1일 전"}};
    // One label serves all cases, so an empty result must also wipe the text of the case before.
    // Ages below a minute and times in the future give no text, and 47 hours are still one day.
    for (const auto& [elapsed, text] : CASES) {
        label->setTimestamp(NOW - elapsed);
        // The label is on no stage, so nothing else would update it.
        label->update(0);
        EXPECT_EQ(label->getString(), text) << elapsed;
    }
    UnixTime::destroyInstance();
}

}  // namespace
}  // namespace talvek
