/*
 * Turns characters into glyphs: an advance, a box relative to the baseline and a part of a
 * texture. `Font::load` and `Font::loadBitmap` keep one font for each distinct request, and
 * `Font::glyph` measures a character once and paints it when first needed. TrueType letters are
 * drawn by FreeType and packed into pages shared by all such fonts, while picture fonts point into
 * their own textures. When the pages are full they are all dropped and the generation goes up,
 * which makes each glyph paint itself again at its next use.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cstdio>
#include <map>
#include <sstream>
#include <tuple>
#include <vector>

#include "engine/base/Text.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Missing.h"

namespace engine {
namespace {

constexpr float MAX_PIXELS = 400;
constexpr float MAX_OUTLINE = 50;
// At one byte a pixel a page takes 1 MB, so a full list of 16 comes to 16 MB.
constexpr int PAGE_SIZE = 1024;
// Enough for a dozen screens full of different letters.
constexpr size_t MAX_PAGES = 16;

std::function<void(const std::string&, ByteBuffer&)>& dataHook() {
    // Made at first use and never destroyed, like the caches below, so it does not depend on the
    // order in which statics come and go.
    static auto& hook = *new std::function<void(const std::string&, ByteBuffer&)>;
    return hook;
}

// --- Pages: letters of all fonts side by side, so that neighbouring labels become one draw call.

class Pages {
public:
    static Pages& shared() {
        static Pages& pages = *new Pages;
        return pages;
    }

    int generation() const { return _generation; }

    // Fills in where the picture went. Without room or GL it stays unseen.
    void add(const uint8_t* pixels, int width, int height, int pitch, Glyph& glyph) {
        // A clear rim keeps neighbours from bleeding into each other.
        const int outerWidth = width + 2, outerHeight = height + 2;
        // The size is checked first, so that a picture too big for any page does not cost the
        // others their place.
        if (outerWidth > PAGE_SIZE || outerHeight > PAGE_SIZE || !makeRoom(outerWidth, outerHeight)) return;
        // Starts as zeros, which makes the rim clear. It is uploaded along with the picture.
        std::vector<uint8_t> bytes(size_t(outerWidth) * outerHeight);
        for (int y = 0; y < height; ++y) std::copy_n(pixels + y * pitch, width, &bytes[size_t(y + 1) * outerWidth + 1]);
        glyph.page = _pages.back();
        glyph.page->update(bytes.data(), _x, _y, outerWidth, outerHeight);
        // The part leaves out the rim. A picture 10 wide and 12 high at the cursor (0, 0) begins
        // at 1/1024 both ways, and the cursor then moves to x = 12 with a row height of 14.
        glyph.part =
            Rect(float(_x + 1) / PAGE_SIZE, float(_y + 1) / PAGE_SIZE, float(width) / PAGE_SIZE, float(height) / PAGE_SIZE);
        _x += outerWidth;
        _rowHeight = std::max(_rowHeight, outerHeight);
    }

private:
    // Fills a page in rows from left to right, each as high as its tallest picture. At x = 1000 a
    // block of 30 would end at 1030, beyond 1024, so it opens a new row.
    bool makeRoom(int width, int height) {
        if (_x + width > PAGE_SIZE) {
            _x = 0;
            _y += _rowHeight;
            _rowHeight = 0;
        }
        if (!_pages.empty() && _y + height <= PAGE_SIZE) return true;
        if (_pages.size() == MAX_PAGES) {
            // Parts handed out earlier count as stale from here on; the new generation is how
            // their holders find out.
            _pages.clear();
            ++_generation;
        }
        Texture* page = Texture::create(PAGE_SIZE, PAGE_SIZE, PixelFormat::A8);
        if (!page) return false;
        _pages.push_back(page);
        _x = _y = _rowHeight = 0;
        return true;
    }

    std::vector<RefPtr<Texture>> _pages;
    int _generation = 1;
    int _x = 0, _y = 0, _rowHeight = 0;
};

// --- Font files

struct Face {
    // FreeType reads from these bytes as long as the face is open and makes no copy, so they must
    // stay in place.
    ByteBuffer data;
    FT_Face handle = nullptr;
};

FT_Library library() {
    static const FT_Library library = [] {
        FT_Library result = nullptr;
        if (FT_Init_FreeType(&result)) logLine("font: FreeType does not start");
        return result;
    }();
    return library;
}

// Null when the file is missing, which is not remembered, or no font, which is.
Face* loadFace(const std::string& path) {
    static auto& faces = *new std::map<std::string, Face>;
    const auto found = faces.find(path);
    // An entry without a handle is a file that failed before; it is not read again.
    if (found != faces.end()) return found->second.handle ? &found->second : nullptr;
    if (!FileUtils::fileExists(path)) return nullptr;

    // A map does not move its items when others are added, so fonts can keep the address of a
    // face.
    Face& face = faces[path];
    face.data = FileUtils::readData(path);
    // Before FreeType opens the face, as the hook may change the bytes.
    call(dataHook(), path, face.data);
    if (FT_New_Memory_Face(library(), face.data.bytes(), FT_Long(face.data.size()), 0, &face.handle) == 0) return &face;
    logLine("font: %s cannot be read", path.c_str());
    face.handle = nullptr;
    face.data.clear();
    return nullptr;
}

// A missing default is looked for again at each call, so one that turns up later is used. The
// message comes once.
Face* defaultFace() {
    Face* face = loadFace(Font::DEFAULT);
    static bool told = false;
    if (!face && !told) {
        told = true;
        logLine("font: without %s letters are boxes", Font::DEFAULT);
    }
    return face;
}

class TrueTypeFont : public Font {
public:
    TrueTypeFont(Face* face, float pixels, float outline) : _face(face), _pixels(pixels), _outline(outline) {
        // Guesses for a font without a face: 20 pixels give an ascent of 17, a descent of 3 and
        // lines of 24.
        _ascent = pixels * 0.85f;
        _descent = pixels * 0.15f;
        _lineHeight = std::round(pixels * 1.2f);
        if (!face) return;
        select(face);
        const FT_Size_Metrics& metrics = face->handle->size->metrics;
        _ascent = metrics.ascender / 64.f;
        // FreeType counts in 1/64 pixel, with the descender negative below the baseline: -320
        // becomes a descent of 5.
        _descent = -metrics.descender / 64.f;
        _lineHeight = std::max(1.f, std::round(metrics.height / 64.f));
    }

private:
    // At 72 dots an inch a point is a pixel, so 12.5 pixels are passed as 800. The size belongs to
    // the face, which fonts of other sizes share, so it has to be set again before each use.
    void select(Face* face) const { FT_Set_Char_Size(face->handle, 0, FT_F26Dot6(std::lround(_pixels * 64)), 72, 72); }

    // The face that has the letter, ready for this size, or null.
    Face* faceFor(char32_t code, FT_UInt& index) const {
        for (Face* face : {_face, defaultFace()}) {
            // Index 0 is FreeType's answer for a letter that the face lacks.
            if (!face || !(index = FT_Get_Char_Index(face->handle, code))) continue;
            select(face);
            return face;
        }
        return nullptr;
    }

    float measure(char32_t code) override {
        FT_UInt index = 0;
        FT_Fixed advance = 0;
        const Face* face = faceFor(code, index);
        // A letter without a face is half the size wide, which fits its box: at 20 pixels the box
        // runs from 1 to 9 and the advance is 10.
        if (!face || FT_Get_Advance(face->handle, index, FT_LOAD_NO_HINTING, &advance)) return std::round(_pixels / 2);
        // Whole pixels keep the letters sharp.
        return std::round(advance / 65536.f);
    }

    void paint(char32_t code, Glyph& glyph) override {
        FT_UInt index = 0;
        const Face* face = faceFor(code, index);
        // Without a default face nearly everything could be missing, so single letters are
        // reported only when there is one.
        if (!face && defaultFace()) missing::note("letter", format("U+%04X", unsigned(code)));
        FT_Glyph picture = nullptr;
        // Embedded bitmaps are refused because the stroker needs curves. The glyph is copied out,
        // as the face's slot is overwritten by the next load.
        if (!face || FT_Load_Glyph(face->handle, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
            FT_Get_Glyph(face->handle->glyph, &picture))
            return paintBox(glyph);
        if (_outline > 0) grow(picture);
        // On success the outline glyph is freed and `picture` becomes the bitmap; on failure it
        // stays as it was. Either way one release at the end is right.
        if (FT_Glyph_To_Bitmap(&picture, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
            const auto* image = reinterpret_cast<FT_BitmapGlyph>(picture);
            const int width = int(image->bitmap.width), height = int(image->bitmap.rows);
            // `top` is the height of the upper edge above the baseline. With a top of 14 and a
            // height of 18 the box begins at -4.
            glyph.box = Rect(float(image->left), float(image->top - height), float(width), float(height));
            // A blank such as a space has no pixels and takes no room in a page, but keeps its
            // advance.
            if (width && height) Pages::shared().add(image->bitmap.buffer, width, height, image->bitmap.pitch, glyph);
        }
        FT_Done_Glyph(picture);
    }

    void grow(FT_Glyph& picture) const {
        FT_Stroker stroker = nullptr;
        // Without a stroker the letter is painted plain.
        if (FT_Stroker_New(library(), &stroker)) return;
        FT_Stroker_Set(stroker, FT_Fixed(std::lround(_outline * 64)), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which filled gives the whole letter, larger by the outline
        // on each side. The old glyph is freed in exchange.
        FT_Glyph_StrokeBorder(&picture, stroker, false, true);
        FT_Stroker_Done(stroker);
    }

    void paintBox(Glyph& glyph) const {
        // The outline widens the line both outwards and inwards, hence twice the rim. 32 pixels
        // with an outline of 3 give a line of 2 + 6 = 8 in a box of 18 by 31.
        const int rim = int(_outline), line = std::max(1, int(_pixels / 16)) + 2 * rim;
        const int width = std::max(1, int(_pixels * 0.4f)) + 2 * rim, height = std::max(1, int(_pixels * 0.8f)) + 2 * rim;
        std::vector<uint8_t> pixels(size_t(width) * height, 255);
        // Hollows out the solid box. If the lines meet in the middle, the loops do nothing and it
        // stays solid.
        for (int y = line; y < height - line; ++y)
            for (int x = line; x < width - line; ++x) pixels[size_t(y) * width + x] = 0;
        glyph.box = Rect(std::round(_pixels * 0.05f) - rim, -float(rim), float(width), float(height));
        Pages::shared().add(pixels.data(), width, height, width, glyph);
    }

    // Null when neither the wanted font nor the default could be loaded; `faceFor` then still asks
    // for the default.
    Face* _face;
    float _pixels;
    float _outline;
};

// --- Fonts made of pictures: lines of "kind name=value name=value".

class BitmapFont : public Font {
public:
    bool init(const std::string& path) {
        std::istringstream lines(FileUtils::readText(path));
        // The pictures are named relative to the font's own folder. A path without a slash gives
        // an empty folder, since npos + 1 is 0.
        const std::string folder = path.substr(0, path.rfind('/') + 1);
        for (std::string line; std::getline(lines, line);) {
            const std::string kind = line.substr(0, line.find(' '));
            if (kind == "common") {
                _lineHeight = float(number(line, "lineHeight"));
                _ascent = float(number(line, "base"));
                // `base` runs from the top of the line down to the baseline: a line of 40 with a
                // base of 32 leaves a descent of 8.
                _descent = _lineHeight - _ascent;
            } else if (kind == "page") {
                _pages[number(line, "id")] = TextureCache::load(folder + value(line, "file"));
            } else if (kind == "char") {
                Letter& letter = _letters[char32_t(number(line, "id"))];
                letter.page = number(line, "page");
                letter.advance = float(number(line, "xadvance"));
                letter.offset = Vec2(float(number(line, "xoffset")), float(number(line, "yoffset")));
                letter.part.origin = Vec2(float(number(line, "x")), float(number(line, "y")));
                letter.part.size = Size(float(number(line, "width")), float(number(line, "height")));
            }
        }
        // A picture that failed to load does not count as failure here; `paint` leaves its letters
        // unseen.
        return _lineHeight > 0 && !_letters.empty();
    }

private:
    struct Letter {
        int page = 0;
        float advance = 0;
        Rect part;
        Vec2 offset;
    };

    static std::string value(const std::string& line, const std::string& name) {
        // The space before and the sign after keep "x" from matching inside "xoffset" or at the
        // end of a longer name.
        size_t begin = line.find(" " + name + "=");
        if (begin == std::string::npos) return "";
        begin += name.size() + 2;
        // A quoted value may contain spaces, as file names do.
        if (line[begin] == '"') return line.substr(begin + 1, line.find('"', begin + 1) - begin - 1);
        // Also stops at a carriage return, which `getline` leaves on lines that end in CR LF.
        return line.substr(begin, line.find_first_of(" \r", begin) - begin);
    }
    // A value that is absent or not a number reads as 0.
    static int number(const std::string& line, const std::string& name) { return std::atoi(value(line, name).c_str()); }

    float measure(char32_t code) override {
        const auto letter = _letters.find(code);
        // Unknown letters take no room and are not drawn, unlike the boxes of TrueType fonts.
        return letter == _letters.end() ? 0 : letter->second.advance;
    }

    void paint(char32_t code, Glyph& glyph) override {
        const auto found = _letters.find(code);
        if (found == _letters.end()) return;
        const Letter& letter = found->second;
        const auto page = _pages.find(letter.page);
        if (page == _pages.end() || !page->second) return;
        const Size size = letter.part.size;
        const float width = float(page->second->pixelWidth()), height = float(page->second->pixelHeight());
        glyph.page = page->second;
        // Offsets count down from the top of the line, boxes up from the baseline. A base of 32,
        // an offset of 6 and a height of 20 put the lower edge at 6.
        glyph.box = Rect(Vec2(letter.offset.x, _ascent - letter.offset.y - size.height), size);
        glyph.part = Rect(letter.part.minX() / width, letter.part.minY() / height, size.width / width, size.height / height);
    }

    std::map<int, RefPtr<Texture>> _pages;
    std::unordered_map<char32_t, Letter> _letters;
};

}  // namespace

Font* Font::load(const std::string& name, float pixels, float outline) {
    static auto& fonts = *new std::map<std::tuple<Face*, float, float>, RefPtr<Font>>;
    // Limited before the lookup, so that 500 and 400 pixels share one font.
    pixels = std::clamp(pixels, 1.f, MAX_PIXELS);
    outline = std::clamp(outline, 0.f, MAX_OUTLINE);
    Face* face = name.find(".ttf") == std::string::npos ? nullptr : loadFace(name);
    if (!face) face = defaultFace();
    // The key holds the face rather than the name, so all names that fall back to the default
    // share its fonts. The map keeps them for good, and callers get a borrowed pointer.
    RefPtr<Font>& font = fonts[{face, pixels, outline}];
    if (!font) font = RefPtr<Font>::adopt(new TrueTypeFont(face, pixels, outline));
    return font;
}

Font* Font::loadBitmap(const std::string& path) {
    static auto& fonts = *new std::map<std::string, RefPtr<Font>>;
    const auto found = fonts.find(path);
    if (found != fonts.end()) return found->second;
    // Neither a missing nor an unreadable file is remembered, so the next call tries again.
    if (!FileUtils::fileExists(path)) return nullptr;
    const auto font = RefPtr<BitmapFont>::adopt(new BitmapFont);
    if (!font->init(path)) {
        logLine("font: %s cannot be read", path.c_str());
        return nullptr;
    }
    return fonts[path] = font.get();
}

// Reaches only TrueType files opened later; a face already loaded keeps its bytes.
void Font::setDataHook(std::function<void(const std::string&, ByteBuffer&)> hook) { dataHook() = std::move(hook); }

int Font::generation() { return Pages::shared().generation(); }

const Glyph& Font::glyph(char32_t code) {
    Glyph& glyph = find(code);
    if (glyph.generation != generation()) {
        // If painting finds no room, the glyph must not go on pointing at a dropped page.
        glyph.page = nullptr;
        paint(code, glyph);
        // Asked again after painting, which may itself have emptied the pages; the number from
        // before would have the glyph painted twice.
        glyph.generation = generation();
    }
    return glyph;
}

Glyph& Font::find(char32_t code) {
    const auto [place, isNew] = _glyphs.try_emplace(code);
    // Measured once, without painting. The advance does not depend on the pages and outlives them.
    if (isNew) place->second.advance = measure(code);
    return place->second;
}

}  // namespace engine
