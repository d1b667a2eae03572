/*
 * Checks how a popup's background picture is fitted to the window, by saving blank PNGs of chosen
 * sizes and reading the sprite's size and scale after each texture change.
 */
#include "app/parts/popup/base/PopupBgAnimation.h"

#include "engine/draw/Image.h"
#include "engine/file/FileUtils.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

using PopupBgAnimationTest = PartsTest;

TEST_F(PopupBgAnimationTest, APictureCoversTheWindowGrownOrRepeated) {
    auto* const ground = PopupBgAnimation::create();
    const SceneNode* const sprite = ground->getVariable("_sp");
    // In pixels; the window has 320 x 568 points.
    const struct {
        int width, height;
        Size shown;
        float scale;
    } cases[] = {
        {640, 1136, {320, 568}, 1}, {1280, 1136, {640, 568}, 1}, {320, 568, {160, 284}, 2},
        {64, 64, {640, 1136}, 1},   {32, 2048, {640, 1024}, 1},
    };
    // Two pixels make one point: 1280 x 1136 is shown at 640 x 568, while 320 x 568 gives 160 x
    // 284 and needs scale 2. The widths differ, so each case has its own file.
    for (const auto& each : cases) {
        Image image;
        image.initWithPixels(nullptr, each.width, each.height, PixelFormat::RGBA8888);
        const std::string path = FileUtils::writablePath() + std::to_string(each.width) + ".png";
        image.savePng(path);
        ground->changeTexture(path);
        EXPECT_EQ(sprite->getContentSize(), each.shown) << each.width;
        EXPECT_EQ(sprite->getScale(), each.scale) << each.width;
    }
}

}  // namespace talvek::parts
