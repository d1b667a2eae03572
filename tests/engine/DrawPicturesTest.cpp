#include <gtest/gtest.h>
#include <jpeglib.h>
#include <webp/encode.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "engine/draw/ParticleNode.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

// The encoders below expect exactly SIDE * SIDE * 3 bytes, row after row without padding.
constexpr int SIDE = 32;
// WIDTH has to stay a multiple of GAP, or the white pixels would shift from row to row and form no
// upright lines.
constexpr int WIDTH = 400, GAP = 4;

// A white one each fourth pixel: at an eighth of the size all of them or none would show.
struct FineLines : Image {
    FineLines() {
        initWithPixels(nullptr, WIDTH, WIDTH, PixelFormat::RGB888);
        // The index runs on over the ends of rows. As 400 is divisible by 4, pixel 400 is again
        // column 0, so columns 0, 4, 8 and so on are white from top to bottom. One pixel in four
        // is white, which makes the mean 255 / 4 = 63.
        for (int i = 0; i < WIDTH * WIDTH; i += GAP) std::memset(pixels() + i * 3, 255, 3);
    }
};

ByteBuffer jpegOf(const std::vector<uint8_t>& rgb) {
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // With a null pointer and a size of 0, libjpeg allocates the buffer itself. Pointer and size
    // are valid only after jpeg_finish_compress, and the buffer is the caller's to free.
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = jpeg.image_height = SIDE;
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    // The defaults depend on the input colour space, so that has to be set before this call.
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = 0; y < SIDE; ++y) {
        // libjpeg wants pointers to writable rows but only reads them when it compresses, so the
        // const can be cast away.
        auto* row = const_cast<uint8_t*>(&rgb[size_t(y) * SIDE * 3]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const ByteBuffer result(bytes, size);
    std::free(bytes);
    return result;
}

ByteBuffer webPOf(const std::vector<uint8_t>& rgb) {
    uint8_t* bytes = nullptr;
    // The fourth argument is the length of a row in bytes. Lossless coding brings the colours back
    // exactly, and the buffer has to go back through WebPFree.
    const size_t size = WebPEncodeLosslessRGB(rgb.data(), SIDE, SIDE, SIDE * 3, &bytes);
    const ByteBuffer result(bytes, size);
    WebPFree(bytes);
    return result;
}

std::string writable(const std::string& name) { return FileUtils::writablePath() + name; }

// Encodes through Image::savePng, so the PNG case covers the engine's own writer as well as its
// reader. Each call overwrites the same file.
ByteBuffer pngOf(const std::vector<uint8_t>& rgb) {
    Image image;
    image.initWithPixels(rgb.data(), SIDE, SIDE, PixelFormat::RGB888);
    image.savePng(writable("plain.png"));
    return FileUtils::readData(writable("plain.png"));
}

// A picture file of one colour.
std::string pictureFile(const std::string& name, int width, int height, const Color4B& color = Color4B::RED) {
    Image image;
    image.initWithPixels(nullptr, width, height, PixelFormat::RGBA8888);
    // Copies the colour as raw bytes, which relies on Color4B lying in memory in the order of an
    // RGBA8888 pixel.
    for (int i = 0; i < width * height; ++i) std::memcpy(image.pixels() + i * 4, &color, 4);
    image.savePng(writable(name));
    return writable(name);
}

}  // namespace

TEST(DrawPictures, AreReadWholeOrNotAtAll) {
    std::vector<uint8_t> rgb(SIDE * SIDE * 3);
    for (size_t i = 0; i < rgb.size(); i += 3) rgb[i] = 200, rgb[i + 1] = 100, rgb[i + 2] = 50;
    const struct {
        Image::Kind kind;
        ByteBuffer file;
    } cases[] = {{Image::Kind::Png, pngOf(rgb)}, {Image::Kind::Jpeg, jpegOf(rgb)}, {Image::Kind::WebP, webPOf(rgb)}};
    for (const auto& [kind, file] : cases) {
        EXPECT_EQ(Image::detect(file.bytes(), file.size()), kind);
        Image image;
        ASSERT_TRUE(image.initWithData(file.bytes(), file.size())) << int(kind);
        EXPECT_EQ(image.format(), PixelFormat::RGB888);
        // The last pixel of the last row is right only if the picture was decoded to its end. JPEG
        // is lossy, so each channel may be off by up to 3.
        const Color4B pixel = image.pixel(SIDE - 1, SIDE - 1);
        EXPECT_TRUE(std::abs(pixel.r - 200) < 4 && std::abs(pixel.g - 100) < 4 && std::abs(pixel.b - 50) < 4) << int(kind);
        // No data at all, one byte more than the 8 bytes of a PNG signature, and a cut in a PNG's
        // header between width and height.
        for (const size_t size : {size_t(0), size_t(9), size_t(20)})
            EXPECT_FALSE(Image().initWithData(file.bytes(), size)) << int(kind) << " cut to " << size;
    }
    // Some programs write notes of their own behind the end.
    const std::string noted =
        std::string(reinterpret_cast<const char*>(cases[0].file.bytes()), cases[0].file.size()) + "made with a drawing program";
    EXPECT_TRUE(Image().initWithData(noted.data(), noted.size()));
    // The header of a PNG with sides of 100,000: no memory is taken for it.
    ByteBuffer huge = cases[0].file;
    // Width and height of a PNG stand at bytes 16 and 20, highest byte first: 1 * 65536 + 0x86 *
    // 256 + 0xa0 = 100,000.
    for (const int side : {16, 20}) std::memcpy(huge.bytes() + side, "\0\1\x86\xa0", 4);
    EXPECT_FALSE(Image().initWithData(huge.bytes(), huge.size()));
}

TEST(DrawPictures, SixteenBitsKeepTheirShadeButAreRefusedInterlaced) {
    // One pixel of the grey 0x8080, without a gamma chunk.
    const uint8_t plain[] = {137, 80, 78, 71,  13, 10, 26,  10,  0,  0,  0, 13, 73, 72, 68, 82, 0,  0,  0,   1,   0,  0,   0,
                             1,   16, 0,  0,   0,  0,  106, 238, 71, 22, 0, 0,  0,  11, 73, 68, 65, 84, 120, 156, 99, 104, 104,
                             0,   0,  1,  131, 1,  1,  24,  53,  34, 21, 0, 0,  0,  0,  73, 69, 78, 68, 174, 66,  96, 130};
    const uint8_t interlaced[] = {137, 80, 78, 71, 13, 10, 26, 10,  0,   0,  0,   13,  73, 72,  68,  82,  0,
                                  0,   0,  1,  0,  0,  0,  1,  16,  0,   0,  0,   1,   29, 233, 119, 128, 0,
                                  0,   0,  11, 73, 68, 65, 84, 120, 156, 99, 104, 104, 0,  0,   1,   131, 1,
                                  1,   24, 53, 34, 21, 0,  0,  0,   0,   73, 69,  78,  68, 174, 66,  96,  130};
    Image image;
    ASSERT_TRUE(image.initWithData(plain, sizeof plain));
    // 0x8080 is 128 * 257, so brought down to eight bits it is exactly 128. Another value means
    // that the shade was changed on the way.
    EXPECT_EQ(image.pixel(0, 0).r, 128);
    EXPECT_FALSE(Image().initWithData(interlaced, sizeof interlaced));
}

TEST(DrawPictures, OneTextureAFileAsLongAsSomebodyUsesIt) {
    const std::string path = pictureFile("cached.png", 20, 10);
    const RefPtr<Texture> texture = TextureCache::load(path);
    ASSERT_TRUE(texture);
    // The file has 20 x 10 pixels, at two pixels to a point.
    EXPECT_EQ(texture->size(), Size(10, 5));
    // Another spelling of the same path has to lead to the same texture, so paths are compared in
    // a tidied form.
    EXPECT_EQ(TextureCache::load(writable("./x/../cached.png")), texture);
    RefCounted::drain();
    // The texture is still held by the RefPtr above, so dropping the unused ones must leave it in
    // the cache.
    TextureCache::dropUnused();
    EXPECT_EQ(TextureCache::load(path), texture);
    // A failed load must not be remembered: the file is written right after it, and the next load
    // has to find it.
    EXPECT_EQ(TextureCache::load(writable("late.png")), nullptr);
    pictureFile("late.png", 4, 4);
    EXPECT_NE(TextureCache::load(writable("late.png")), nullptr);
}

TEST(DrawPictures, ASpriteTakesThePicturesSizeAndKeepsItWithoutOne) {
    GlStage stage;
    const std::string path = pictureFile("wide.png", 80, 40);
    Sprite* sprite = Sprite::create(path);
    sprite->setPosition(50, 50);
    stage.scene()->addChild(sprite);
    EXPECT_EQ(sprite->getContentSize(), Size(40, 20));
    EXPECT_EQ(GlStage::at(*stage.shot(), 50, 50), Color4B::RED);

    // Without a picture the sprite keeps its 40 x 20 points, so a layout around it does not
    // collapse, but it draws nothing and the black background shows.
    sprite->setTexture("missing.png");
    EXPECT_EQ(sprite->getContentSize(), Size(40, 20));
    EXPECT_EQ(GlStage::at(*stage.shot(), 50, 50), Color4B::BLACK);

    sprite->setTexture(path);
    sprite->setTextureRect({0, 0, 10, 20});
    EXPECT_EQ(sprite->getContentSize(), Size(10, 20));
    // Setting a picture again also undoes the smaller rectangle, even if it is the same picture.
    sprite->setTexture(path);
    EXPECT_EQ(sprite->getContentSize(), Size(40, 20));
}

TEST(DrawPictures, StandInsShowTheNamesOfMissingPictures) {
    GlStage stage;
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    TextureCache::setStandIns(true);
    const char* const paths[] = {"2d/icon/item_0001.png", "2d/icon/bar_w96.png", "2d/other/a_rather_long_name_of_a_picture.png"};
    float y = 500;
    for (const char* path : paths) {
        Sprite* sprite = Sprite::create(path);
        sprite->setPosition(100, y);
        stage.scene()->addChild(sprite);
        EXPECT_FALSE(FileUtils::fileExists(path));
        y -= 80;
    }
    EXPECT_EQ(TextureCache::load("2d/icon/bar_w96.png")->size(), Size(96, 40));
    EXPECT_EQ(TextureCache::load("2d/icon/"), nullptr);
    const auto picture = stage.shot();
    // Looks for bright pixels around the upper half of the first sprite, which stands at (100,
    // 500). More than five of them mean that some writing is there.
    int letters = 0;
    for (int y = 500; y < 532; ++y) {
        for (int x = 70; x < 130; ++x) letters += GlStage::at(*picture, float(x), float(y)).r > 200;
    }
    EXPECT_GT(letters, 5);

    TextureCache::setStandIns(false);
    EXPECT_EQ(TextureCache::load(paths[0]), nullptr);
    FileUtils::setRoots(".", FileUtils::writablePath());
}

TEST(DrawPictures, AShrunkPictureKeepsItsFineLines) {
    constexpr float SMALL = 0.125f;
    GlStage stage;
    Texture* const texture = Texture::create(FineLines());
    Sprite* const sprite = Sprite::createWithTexture(texture);
    sprite->setPosition(160, 284);
    sprite->setScale(SMALL);
    stage.scene()->addChild(sprite);
    const auto middle = [&] { return int(GlStage::at(*stage.shot(), 160, 284).r); };
    // At this scale one screen pixel covers 8 x 8 pixels of the picture, two of its eight columns
    // white, so the right mean is 63. Picking single pixels would give 0 or 255 instead.
    EXPECT_NEAR(middle(), 255 / GAP, 4);
    sprite->setScale(1);
    // At full size picture and screen match pixel for pixel. The middle is column 200, a multiple
    // of 4 and therefore white.
    EXPECT_EQ(middle(), 255);

    // A picture that changes shows the new one at every size.
    sprite->setScale(SMALL);
    texture->update(std::vector<uint8_t>(WIDTH * WIDTH * 3, 200).data());
    EXPECT_EQ(middle(), 200);
}

TEST(DrawPictures, FineLinesFollowTheCornersOfAStretchedPictureAndTheLargestOfASwarm) {
    GlStage stage;
    NineSliceSprite* const frame = NineSliceSprite::create();
    frame->Sprite::setTexture(Texture::create(FineLines()));
    frame->setInsets(50, 50, 50, 50);
    frame->setPreferredSize({800, 800});
    frame->setScale(0.125f);
    frame->setPosition(160, 500);
    stage.scene()->addChild(frame);
    // The frame is 800 * 0.125 = 100 points wide, from 110 to 210 across and from 450 to 550
    // upwards. The point (113, 547) lies in its upper left corner, which is shrunk to an eighth
    // while the parts between the corners are stretched.
    EXPECT_NEAR(GlStage::at(*stage.shot(), 160 - 47, 500 + 47).r, 255 / GAP, 4);

    // The older spark comes first and has nearly gone; the other one lies around it.
    const std::string file = FileUtils::writablePath() + "lines.png";
    FineLines().savePng(file);
    ParticleNode* const sparks = ParticleNode::create();
    const std::pair<const char*, VariantValue> settings[] = {
        {"max", 2}, {"life", 1}, {"duration", -1}, {"startSize", WIDTH / 2}, {"endSize", 0}, {"texture", file}};
    // A setting that is refused fails here, by name, and not later as a puzzling picture.
    for (const auto& [name, value] : settings) EXPECT_TRUE(sparks->set(name, value)) << name;
    sparks->setPosition(160, 200);
    stage.scene()->addChild(sparks);
    stage.frames(9);
    EXPECT_EQ(sparks->particleCount(), 2u);
    const auto picture = stage.shot();
    int brightest = 0;
    // Steps of half a point visit each pixel once. The range starts 40 points left of the centre,
    // where the larger spark shows. That one is drawn near the picture's own 400 pixels, so its
    // lines stay bright. Smoothed for the small spark they would sink towards 63.
    for (float x = 120; x < 140; x += 0.5f) brightest = std::max<int>(brightest, GlStage::at(*picture, x, 200).r);
    EXPECT_GT(brightest, 150);
}
