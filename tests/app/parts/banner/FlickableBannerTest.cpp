/*
 * Builds a paged banner that repeats one entry, flicks it on the test stage and reads the current
 * page back from its dots. The dots become a string in which the lit one is a star, so that a page
 * can be compared as text.
 */
#include "app/parts/banner/FlickableBanner.h"

#include "app/parameter/master/BonusTables.h"
#include "app/parts/common/PagerDot.h"
#include "engine/draw/Sprite.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::Banner;

FlickableBanner* createBanner(int count) {
    // Static, because the banner is given pointers to it that must stay valid after this call.
    static const Banner banner;
    auto* const node = FlickableBanner::create();
    node->setup(std::vector<const Banner*>(size_t(count), &banner), "추천 상품");
    return node;
}

const Sample sample("FlickableBanner", [] { return createBanner(3); });

// Where the dots lie, and which of them is lit.
std::string dots(const SceneNode* banner) {
    std::string found;
    std::function<void(const SceneNode*)> look = [&](const SceneNode* node) {
        for (const auto& child : node->getChildren()) {
            auto* const dot = dynamic_cast<Sprite*>(child.get());
            if (dot)
                found +=
                    dot->getTexture() == Sprite::create("2d/common/icon/common_icon_dot_select.png")->getTexture() ? '*' : '.';
            look(child);
        }
    };
    // The search starts below the pager, since any other sprite of the banner would count as an
    // unlit dot.
    for (const auto& child : banner->getChildren())
        if (dynamic_cast<PagerDot*>(child.get())) look(child);
    return found;
}

using FlickableBannerTest = PartsTest;

}  // namespace

TEST_F(FlickableBannerTest, AFlickShowsTheNextBannerAndLightsItsDot) {
    EXPECT_EQ(dots(createBanner(1)), "");
    FlickableBanner* const banner = createBanner(3);
    banner->setPosition(160, 300);
    stage.scene()->addChild(banner);
    stage.frames(100);
    EXPECT_EQ(dots(banner), "*..");
    // The last page is expected twice: a flick past the end stays there and doesn't wrap round.
    for (const char* expected : {".*.", "..*", "..*"}) {
        stage.press({250, 300});
        // Ten moves, from 240 down to 60, with a frame after each so that the finger travels over
        // time instead of jumping.
        for (float x = 240; x >= 50; x -= 20) stage.drag({x, 300}), stage.frame(0.02f);
        stage.lift({50, 300});
        settle();
        EXPECT_EQ(dots(banner), expected);
    }
}

}  // namespace talvek::parts
