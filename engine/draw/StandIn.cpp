/*
 * Paints a tile in memory for a picture that can't be found. Size and colour come from the path
 * alone, apart from an optional list of sizes; then a rim, a translucent area and the name are
 * blended in by one pixel function. Lists, fonts or letters that can't be read make the tile
 * plainer, but do not stop it.
 */
#include "engine/draw/StandIn.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/base/Math.h"
#include "engine/file/FileUtils.h"

namespace engine {

namespace {

constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr auto SIZES = "standins.txt";
// Pixels of the tile, not points: two of them make a point.
constexpr int TEXT_HEIGHT = 12;
constexpr int LINE_HEIGHT = 14;
constexpr int RIM = 2;
constexpr int PIXELS_A_POINT = 2;
constexpr int LONGEST_SIDE = 2048;
// Stacked pictures shine through.
constexpr float OPACITY = 0.7f;

// The list goes first, and reading it ends at the first entry that does not parse. Then the digits
// after the last "_w" count: "bar_w120.png" becomes 120 by 40 points. All else is 64 by 64.
Size sizeOf(const std::string& path, const std::string& name) {
    std::istringstream lines(FileUtils::fileExists(SIZES) ? FileUtils::readText(SIZES) : "");
    std::string listed;
    for (Size size; lines >> listed >> size.width >> size.height;) {
        if (listed == path && size.width >= 1 && size.height >= 1) return size;
    }
    const size_t mark = name.rfind("_w");
    const int width = mark == std::string::npos ? 0 : std::atoi(name.c_str() + mark + 2);
    return width > 0 ? Size(float(width), 40) : Size(64, 64);
}

// Mid-bright, so that white text can be read on it.
Color4F colorOf(const std::string& folder) {
    uint32_t hash = 2166136261u;
    for (const char c : folder) hash = (hash ^ uint8_t(c)) * 16777619u;
    // The hash depends on the folder's characters alone, so a folder keeps its colour from run to
    // run. The cosine keeps each part between 0.1 and 0.7: hue 0 gives red 0.7, green and blue
    // 0.25.
    const float hue = float((hash ^ hash >> 16) % 360);
    const auto part = [hue](float shift) { return 0.4f + 0.3f * std::cos(toRadians(hue + shift)); };
    return {part(0), part(-120), part(120)};
}

// Lays a premultiplied colour over what is there, opacity included: white at 0.5 on a clear pixel
// gives 128 in all four bytes. Points outside are skipped, so letters may reach over the edge.
void put(Image& image, int x, int y, const Color4F& color, float opacity) {
    if (x < 0 || y < 0 || x >= image.width() || y >= image.height()) return;
    uint8_t* pixel = image.pixels() + (size_t(y) * image.width() + x) * 4;
    const float parts[] = {color.r, color.g, color.b, 1};
    for (int i = 0; i < 4; ++i) pixel[i] = uint8_t(parts[i] * opacity * 255 + float(pixel[i]) * (1 - opacity) + 0.5f);
}

// Writes the text into the picture, broken where the next letter does not fit.
void write(Image& image, const std::string& text, FT_Face face) {
    // y is the line on which the letters stand; a glyph's bitmap_top counts upwards from it.
    int x = RIM + 2, y = RIM + TEXT_HEIGHT;
    for (const char letter : text) {
        if (FT_Load_Char(face, uint8_t(letter), FT_LOAD_RENDER)) continue;
        const FT_GlyphSlot glyph = face->glyph;
        // FreeType gives the advance in 64ths of a pixel.
        const int advance = int(glyph->advance.x >> 6);
        if (x + advance > image.width() - RIM) x = RIM + 2, y += LINE_HEIGHT;
        for (int row = 0; row < int(glyph->bitmap.rows); ++row) {
            for (int column = 0; column < int(glyph->bitmap.width); ++column) {
                const uint8_t cover = glyph->bitmap.buffer[row * glyph->bitmap.pitch + column];
                put(image, x + glyph->bitmap_left + column, y - glyph->bitmap_top + row, {1, 1, 1}, float(cover) / 255);
            }
        }
        x += advance;
    }
}

void writeName(Image& image, const std::string& name) {
    const ByteBuffer font = FileUtils::fileExists(FONT) ? FileUtils::readData(FONT) : ByteBuffer();
    FT_Library library;
    if (font.isNull() || FT_Init_FreeType(&library)) return;
    FT_Face face;
    // The face reads from the font's bytes as long as it lives, so they must outlast FT_Done_Face.
    // FreeType returns 0 for success.
    if (!FT_New_Memory_Face(library, font.bytes(), long(font.size()), 0, &face)) {
        if (!FT_Set_Pixel_Sizes(face, 0, TEXT_HEIGHT)) write(image, name, face);
        FT_Done_Face(face);
    }
    FT_Done_FreeType(library);
}

}  // namespace

RefPtr<Image> makeStandIn(const std::string& path) {
    // Without a slash rfind gives npos, and adding 1 wraps it to 0: the whole path is the name and
    // the folder is empty.
    const size_t slash = path.rfind('/') + 1;
    const std::string name = path.substr(slash);
    const Size size = sizeOf(path, name) * PIXELS_A_POINT;
    const int width = std::min(int(size.width), LONGEST_SIDE), height = std::min(int(size.height), LONGEST_SIDE);
    auto image = RefPtr<Image>::adopt(new Image);
    image->initWithPixels(nullptr, width, height, PixelFormat::RGBA8888);
    if (name.find("dummy") != std::string::npos) return image;

    const Color4F color = colorOf(path.substr(0, slash));
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const bool rim = std::min({x, y, width - 1 - x, height - 1 - y}) < RIM;
            put(*image, x, y, color, rim ? 1 : OPACITY);
        }
    }
    writeName(*image, name);
    return image;
}

}  // namespace engine
