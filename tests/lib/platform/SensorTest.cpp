/*
 * Feeds camera pictures and sensor values in and checks the colours, sprites and axes that come
 * out. ImageBuffer is tested alone with made-up frames; the camera tests need a graphics stage and
 * the scripted Java side. There a picture passes from Java through the buffer into one texture
 * shared by the sprites.
 */
#include "engine/base/Text.h"
#include "lib/platform/DeviceCamera.h"
#include "lib/platform/DeviceMotion.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

namespace {

// One brightness and one pair of colours all over.
std::vector<uint8_t> frame(int width, int height, uint8_t y, uint8_t v = 128, uint8_t u = 128) {
    std::vector<uint8_t> bytes(width * height, y);
    // The brightness plane is followed by one pair, V before U, for every four pixels: a 4 by 2
    // picture has 8 + 2 * 2 = 12 bytes.
    for (int i = 0; i < width * height / 4; i++) bytes.insert(bytes.end(), {v, u});
    return bytes;
}

class CameraTest : public PlatformTest {
protected:
    // A destructor's body runs before the members go, so the camera is destroyed while the stage
    // still stands.
    ~CameraTest() override { DeviceCamera::destroyInstance(); }
    // Before any surface and picture of the camera, and gone after them.
    GlStage stage;
    DeviceCamera* const camera = DeviceCamera::getInstance();
};

}  // namespace

TEST(ImageBuffer, ConvertsTheCamerasColours) {
    // Brightness runs from 16 to 235 and is stretched by about 1.164: 235 gives 219 * 1.164 =
    // 254.9, cut to 254, and 236 is clamped to 255. Red is the lowest byte of a pixel.
    const struct {
        uint8_t y, v, u;
        uint32_t rgba;
    } cases[] = {
        {16, 128, 128, 0xFF000000}, {235, 128, 128, 0xFFFEFEFE}, {236, 128, 128, 0xFFFFFFFF}, {81, 240, 90, 0xFF0000FE},  // red
        {41, 110, 240, 0xFFFF0000},                                                                                       // blue
    };
    for (const auto& c : cases) {
        ImageBuffer buffer;
        buffer.open();
        const auto bytes = frame(4, 2, c.y, c.v, c.u);
        buffer.updateFrameBuffer(bytes.data(), bytes.size(), 4, 2);
        int taken = 0;
        buffer.take([&](const uint32_t* pixels, int width, int height) {
            taken = width * height;
            for (int i = 0; i < taken; i++) EXPECT_EQ(pixels[i], c.rgba);
        });
        // Also fails if take never called back, which would leave the loop above unchecked.
        EXPECT_EQ(taken, 8);
    }
}

TEST(ImageBuffer, DropsWhatItCannotTake) {
    ImageBuffer buffer;
    int taken = 0;
    const auto give = [&](size_t missing, int width, uint8_t brightness) {
        const auto bytes = frame(width, 2, brightness);
        buffer.updateFrameBuffer(bytes.data(), bytes.size() - missing, width, 2);
    };
    const auto take = [&] { buffer.take([&](const uint32_t* pixels, int, int) { taken = int(pixels[0] & 255); }); };
    give(0, 4, 235);
    buffer.open();
    give(1, 4, 235);
    take();
    EXPECT_EQ(taken, 0) << "closed, then cut";
    give(0, 4, 235);
    // The picture before it has not been taken yet, so this one is dropped; it would have given 97
    // instead of 254.
    give(0, 4, 100);
    take();
    EXPECT_EQ(taken, 254) << "the second one came too early";
    taken = 0;
    give(0, 8, 235);
    buffer.close();
    take();
    EXPECT_EQ(taken, 0) << "of another size";
}

TEST_F(CameraTest, SpritesShowTheFirstPictureAsSoonAsItComes) {
    int told = 0;
    const auto count = [&](Sprite*) { told++; };
    const RefPtr<Sprite> one = camera->createSprite(count);
    stage.scene()->addChild(camera->createSprite(count));
    camera->createSprite(count);
    EXPECT_EQ(kit::asked("java DeviceCamera.start|320|568|true"), 1);
    // Frees the third sprite before the picture arrives, so its callback must not run.
    RefCounted::drain();
    Jni::settle();
    const auto picture = stage.shot();
    EXPECT_EQ(told, 2) << "nobody holds the third";
    EXPECT_EQ(one->getTexture(), camera->getTexture());
    const Color4B middle = GlStage::at(*picture, 160, 284);
    EXPECT_EQ(middle.r, 130);
    EXPECT_EQ(middle.r, middle.b);

    // With a picture at hand the callback runs inside createSprite, and it may even stop the
    // camera from there.
    camera->createSprite([&](Sprite* sprite) {
        told += sprite->getTexture() != nullptr;
        camera->stop();
    });
    EXPECT_EQ(told, 3);
    EXPECT_EQ(camera->getTexture(), nullptr);
    EXPECT_EQ(kit::asked("java DeviceCamera.stop"), 1);
}

TEST_F(CameraTest, AsksForTheSizeAndSide) {
    camera->start(DeviceCamera::Back, DeviceCamera::Quarter);
    // The camera is already running, so this must neither start it again nor change its size and
    // side.
    camera->start(DeviceCamera::Front, DeviceCamera::Full);
    EXPECT_EQ(kit::asked("java DeviceCamera.start"), 1);
    EXPECT_EQ(kit::asked("java DeviceCamera.start|160|284|false"), 1);
}

TEST_F(PlatformTest, TurnsTheSensorsRotationIntoTheGamesAxes) {
    DeviceMotion* const motion = DeviceMotion::getInstance();
    motion->start();
    EXPECT_EQ(kit::asked("java DeviceMotion.start"), 1);
    // Without a turn the game's up, y, becomes the sensor's up, z. The half turn below then makes
    // (0, 0, -1) of it.
    const Vec3 up = motion->getQuat().rotate({0, 1, 0});
    EXPECT_LT(up.distance({0, 0, 1}), 1e-5f);
    // Half a turn about x.
    Jni::script("call updateRotationQuat|0 1 0 0");
    Jni::settle();
    EXPECT_LT(motion->getQuat().rotate({0, 1, 0}).distance({0, 0, -1}), 1e-5f);
    DeviceMotion::destroyInstance();
    EXPECT_EQ(kit::asked("java DeviceMotion.stop"), 1);
}
