#include "app/parts/chart/ParameterDrawNode.h"

#include "tests/ExpectedAssertion.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/engine/GlStage.h"

namespace talvek::parts {

// A value is half-way out to the first of three labels at first; the chart has to be as large as it should be at each
// moment, and in its own colours.
TEST(ParameterDrawNodeTest, GrowsToItsValues) {
    const ShippedAssets assets;
    GlStage stage;
    SceneNode* const holder = SceneNode::create();
    holder->setPosition(160, 300);
    stage.scene()->addChild(holder);
    ParameterDrawNode::Labels labels;
    for (const float degrees : {90.f, 210.f, 330.f}) {
        SceneNode* const label = SceneNode::create();
        label->setPosition(Vec2(std::cos(toRadians(degrees)), std::sin(toRadians(degrees))) * 100);
        holder->addChild(label);
        labels.push_back(label);
    }
    auto* const chart = ParameterDrawNode::create();
    holder->addChild(chart);
    int finished = 0;
    chart->finishedCallback = [&] { ++finished; };
    const Color4F inner(0, 0, 1), outer(1, 0, 0), rim(1, 1, 1);
    const std::vector<ParameterDrawNode::VertData> full(3, {50, 50, 0});
    chart->setup(labels, full, inner, outer, rim, 2);

    const auto isFilled = [&](const Image& image, float y) {
        return GlStage::at(image, 160, y).r + GlStage::at(image, 160, y).b > 100;
    };
    chart->animate(1);
    stage.frame(0.5f);
    auto half = stage.shot();
    EXPECT_TRUE(isFilled(*half, 345));
    EXPECT_FALSE(isFilled(*half, 355));
    EXPECT_EQ(finished, 0);
    stage.frame(0.5f);
    const auto whole = stage.shot();
    EXPECT_TRUE(isFilled(*whole, 395));
    EXPECT_FALSE(isFilled(*whole, 405));
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(chart->hasUpdate());
    const Color4B middle = GlStage::at(*whole, 160, 303), edge = GlStage::at(*whole, 160, 255);
    EXPECT_GT(middle.b, middle.r);
    EXPECT_GT(edge.r, edge.b);

    // Flat, one value at its minimum, one without any range, one label too many.
    labels.push_back(holder);
    const ExpectedAssertion badInput;
    chart->setup(labels, {{50, 50, 0}, {0, 50, 0}, {7, 7, 7}}, Color4F(0, 1, 0), rim, 2);
    chart->animate(0.1f);
    stage.frame(0.2f);
    EXPECT_EQ(finished, 2);
    chart->setup({}, {}, inner, rim, 1);
    chart->show();
    stage.shot();
}

}  // namespace talvek::parts
