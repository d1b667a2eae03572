/*
 * Breaks a string into lines and draws it as textured quads, with a second set behind them for an
 * outline. Setters that change sizes run Text::layOut, which places the letters in pixels and
 * gives the content size in points. Alignment, colours and outline only mark the pictures stale;
 * draw calls makePictures when they are, or when the tint, the opacity or the font's generation
 * has changed. A font must be loaded before the first layout, since widths come from it.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <vector>

#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Engine.h"
#include "engine/text/Font.h"

namespace engine {
namespace {

constexpr size_t ALL = std::u16string::npos;
constexpr float FIRST_FONT_SIZE = 12;

// Text from a server may be damaged: what cannot be read shows as U+FFFD.
std::u16string decode(const std::string& text) {
    std::u16string result;
    if (utf8ToUtf16(text, result)) return result;
    std::u16string letter;
    for (size_t i = 0; i < text.size();) {
        const uint8_t first = uint8_t(text[i]);
        const size_t length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        if (utf8ToUtf16(text.substr(i, length), letter)) {
            result += letter;
            i += length;
            continue;
        }
        result += u'\uFFFD';
        // Skips the bad byte and the continuation bytes after it, so a damaged letter gives one
        // mark: 41 E3 81 42 becomes A, U+FFFD, B.
        do ++i;
        while (i < text.size() && (text[i] & 0xC0) == 0x80);
    }
    return result;
}

bool isSecondHalf(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }
bool isBlank(char32_t code) { return code == ' ' || code == '\t' || code == 0x3000; }
// Marks that only steer the shaping of text, and controls such as the return before a line break.
bool isUnseen(char32_t code) {
    return (code < 0x20 && code != '\t') || (code >= 0x200B && code <= 0x200F) || code == 0x2060 || code == 0xFEFF ||
           (code >= 0xFE00 && code <= 0xFE0F);
}

float share(HorizontalAlign align) { return align == HorizontalAlign::Left ? 0 : align == HorizontalAlign::Center ? 0.5f : 1; }
float share(VerticalAlign align) { return align == VerticalAlign::Top ? 0 : align == VerticalAlign::Center ? 0.5f : 1; }

Color4B multiply(const Color4B& color, const Color3B& tint, uint8_t opacity) {
    return {uint8_t(color.r * tint.r / 255), uint8_t(color.g * tint.g / 255), uint8_t(color.b * tint.b / 255),
            uint8_t(color.a * opacity / 255)};
}

// Pictures of letters in the order of the text.
class Pictures {
public:
    void clear() {
        _quads.clear();
        _letters.clear();
        _pages.clear();
    }

    // The pen is in pixels, from the lower left corner of the label.
    void add(const Glyph& glyph, const Vec2& pen, const Color4B& color, uint32_t letter) {
        if (!glyph.page) return;
        const Vec2 low = (pen + glyph.box.origin) / PIXELS_PER_POINT;
        const Vec2 high = low + Vec2(glyph.box.size) / PIXELS_PER_POINT;
        const Rect& part = glyph.part;
        // Lower left, lower right, upper left, upper right. The page's y runs down while the
        // label's runs up, so the lower corners take maxY.
        _quads.push_back({{Vec3(low), color, {part.minX(), part.maxY()}},
                          {{high.x, low.y, 0}, color, {part.maxX(), part.maxY()}},
                          {{low.x, high.y, 0}, color, {part.minX(), part.minY()}},
                          {Vec3(high), color, {part.maxX(), part.minY()}}});
        _letters.push_back(letter);
        // A run ends where the texture changes, which keeps the quads in text order: letters on
        // pages A, A, B, A give three runs.
        if (_pages.empty() || _pages.back().texture != glyph.page) _pages.push_back({glyph.page, 0});
        _pages.back().end = _quads.size();
    }

    // Those that begin before the given place in the text.
    void draw(Renderer* renderer, const Mat4& transform, float globalZ, size_t visibleLength) const {
        // Needs _letters in rising order, which holds because makePictures adds in the order of
        // the text. With letters at 0, 1 and 3, a visible length of 3 shows two.
        const size_t shown = size_t(std::lower_bound(_letters.begin(), _letters.end(), visibleLength) - _letters.begin());
        size_t begin = 0;
        for (const Page& page : _pages) {
            const size_t end = std::min(page.end, shown);
            if (begin >= end) return;
            renderer->addQuads(&_quads[begin], end - begin, transform, page.texture, BlendMode::premultiplied, globalZ);
            begin = end;
        }
    }

private:
    struct Page {
        RefPtr<Texture> texture;
        size_t end;
    };
    std::vector<Quad> _quads;
    std::vector<uint32_t> _letters;
    std::vector<Page> _pages;
};

}  // namespace

struct Label::Text {
    // A letter's place: x in pixels from the start of its line.
    struct Letter {
        char32_t code;
        // The place of its first UTF-16 unit in the text; settings and the visible length are
        // counted by it.
        uint32_t index;
        uint32_t line;
        float x;
        float width;
    };
    struct Setting {
        Color3B color = Color3B::WHITE;
        bool visible = true;
    };

    std::string string;
    std::u16string utf16;
    std::string fontName;
    float fontSize = FIRST_FONT_SIZE;
    RefPtr<Font> font;
    RefPtr<Font> rims;
    bool isBitmap = false;

    Size dimensions;
    float maxLineWidth = 0;
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    bool breakAnywhere = false;
    // 0: the font's.
    float ownLineHeight = 0;
    float kerning = 0;
    Color4B color = Color4B::WHITE;
    Color4B outlineColor = Color4B::BLACK;
    float outline = 0;

    // By place in the text; empty until a letter is set.
    std::vector<Setting> settings;
    size_t visibleLength = ALL;

    std::vector<Letter> letters;
    std::vector<float> lineWidths;
    // In pixels.
    Size size;
    Size textSize;

    Pictures pictures, rimPictures;
    bool stale = true;
    int generation = 0;
    Color3B tint;
    uint8_t opacity = 0;

    float lineHeight() const { return ownLineHeight > 0 ? ownLineHeight : font->lineHeight(); }
    // A line break is unseen too, so it takes no setting.
    bool startsLetter(size_t index) const {
        return index < utf16.size() && !isSecondHalf(utf16[index]) && !isUnseen(utf16[index]);
    }
    Setting& setting(size_t index) {
        // Made on first use, with one entry for each UTF-16 unit. The index must have passed
        // startsLetter, which keeps it in range.
        if (settings.empty()) settings.resize(utf16.size());
        stale = true;
        return settings[index];
    }

    void loadFont() {
        // Points become pixels here: size 12 loads a font of 24. A bitmap font stays as it was
        // given and gets no rims.
        if (!isBitmap) font = Font::load(fontName, fontSize * PIXELS_PER_POINT);
        rims = outline > 0 && !isBitmap ? Font::load(fontName, fontSize * PIXELS_PER_POINT, outline) : nullptr;
    }

    // Ends the line before the letter `next`, which begins the next one with all after it. Blanks at its end take no room.
    void endLine(size_t first, size_t next) {
        size_t last = next;
        while (last > first && isBlank(letters[last - 1].code)) --last;
        lineWidths.push_back(last > first ? letters[last - 1].x + letters[last - 1].width : 0);
        if (next == letters.size()) return;
        // What is carried over keeps its spacing but starts at 0: letters at 60 and 80 move to 0
        // and 20.
        const float start = letters[next].x;
        for (size_t i = next; i < letters.size(); ++i) {
            letters[i].x -= start;
            ++letters[i].line;
        }
    }

    Size layOut() {
        letters.clear();
        lineWidths.clear();
        stale = true;
        // A fixed width wins over the maximum; a limit of 0 turns wrapping off.
        const float limit = (dimensions.width > 0 ? dimensions.width : maxLineWidth) * PIXELS_PER_POINT;
        // The line's first letter, and the one after its last blank.
        size_t first = 0, afterBlank = 0;
        for (size_t i = 0; i < utf16.size(); ++i) {
            const uint32_t index = uint32_t(i);
            char32_t code = utf16[i];
            if (code == '\n') {
                endLine(first, letters.size());
                first = afterBlank = letters.size();
                continue;
            }
            // Joins a surrogate pair: D83D DE00 gives 10000 + F400 + 200 = 1F600. The second half
            // is read unchecked, so utf16 must hold whole pairs; stepping over it keeps it from
            // becoming a letter of its own.
            if (code >= 0xD800 && code < 0xDC00) code = 0x10000 + ((code - 0xD800) << 10) + (utf16[++i] - 0xDC00);
            if (isUnseen(code)) continue;

            // Kerning goes between the letters of a line, so the first stands at 0 whatever the
            // kerning is.
            const float x = letters.size() > first ? letters.back().x + letters.back().width + kerning : 0;
            letters.push_back({code, index, uint32_t(lineWidths.size()), x, font->advance(code)});
            if (isBlank(code)) {
                // A blank may pass the limit without a break; endLine then leaves it out of the
                // width.
                afterBlank = letters.size();
                continue;
            }
            // A full stop hangs over the edge of a box rather than stand on a line of its own.
            if (code == '.' && breakAnywhere && x <= dimensions.width * PIXELS_PER_POINT) continue;
            // Breaks after the last blank, or before the newest letter if the line has none. With
            // a limit of 50 and all letters 20 wide, "a bcd" breaks before b when b ends at 60;
            // then d ends at 60 with no blank since b, so d goes down alone. It repeats because a
            // carried word may still be too wide, and stops at one letter, which stays however
            // wide it is.
            while (limit > 0 && letters.back().x + letters.back().width > limit && letters.size() - first > 1) {
                const size_t next = afterBlank > first && !breakAnywhere ? afterBlank : letters.size() - 1;
                endLine(first, next);
                first = next;
            }
        }
        // The last line is not closed by endLine, so blanks at its end do count. A text that ends
        // in a line break gets an empty line here, while an empty text has no lines and no height.
        if (!utf16.empty()) lineWidths.push_back(letters.size() > first ? letters.back().x + letters.back().width : 0);

        const float widest = lineWidths.empty() ? 0 : *std::max_element(lineWidths.begin(), lineWidths.end());
        textSize = Size(std::max(widest, 0.f), lineHeight() * float(lineWidths.size()));
        size.width = dimensions.width > 0 ? dimensions.width * PIXELS_PER_POINT : textSize.width;
        size.height = dimensions.height > 0 ? dimensions.height * PIXELS_PER_POINT : textSize.height;
        return size / PIXELS_PER_POINT;
    }

    void makePictures() {
        // Taken before any glyph is asked for: if the pages are emptied on the way, the numbers
        // differ at the next draw and the pictures are made again.
        generation = Font::generation();
        stale = false;
        pictures.clear();
        rimPictures.clear();
        const Color4B plain = multiply(color, tint, opacity), rim = multiply(outlineColor, tint, opacity);
        // The upper edge of the text, with y up: a text 40 high, centred in a box of 100, starts
        // at 70.
        const float top = size.height - std::round((size.height - textSize.height) * share(vertical));
        // Centres ascent and descent in the line: with a line height of 40, an ascent of 22 and a
        // descent of 8, the base line lies 5 + 22 = 27 below the line's top.
        const float baseLine = std::round((lineHeight() - font->ascent() - font->descent()) / 2 + font->ascent());
        for (const Letter& letter : letters) {
            if (isBlank(letter.code)) continue;
            Color4B shown = plain;
            if (!settings.empty()) {
                const Setting& setting = settings[letter.index];
                if (!setting.visible) continue;
                // White stands for no colour of its own, so such a letter takes the label's text
                // colour. Any other colour replaces that but keeps its alpha.
                if (setting.color != Color3B::WHITE) shown = multiply(Color4B(setting.color, color.a), tint, opacity);
            }
            // Each line is aligned by itself: 150 pixels in a box of 200 start at 25 when centred
            // and at 50 on the right. A line wider than the box gets a negative start unless it is
            // aligned left.
            const float left = std::round((size.width - lineWidths[letter.line]) * share(horizontal));
            const Vec2 pen(left + letter.x, top - lineHeight() * float(letter.line) - baseLine);
            if (rims) rimPictures.add(rims->glyph(letter.code), pen, rim, letter.index);
            pictures.add(font->glyph(letter.code), pen, shown, letter.index);
        }
    }
};

Label::Label() : _text(std::make_unique<Text>()) {
    setAnchor({0.5f, 0.5f});
    _text->loadFont();
}

Label::~Label() = default;

Label* Label::create() { return make<Label>(); }

Label* Label::create(const std::string& text, const std::string& font, float size) {
    Label* label = create();
    label->setFont(font, size);
    label->setString(text);
    return label;
}

bool Label::init() { return SceneNode::init(); }

void Label::layOut() { setContentSize(_text->layOut()); }

void Label::setFont(const std::string& name, float size) {
    if (!_text->isBitmap && name == _text->fontName && size == _text->fontSize) return;
    _text->isBitmap = false;
    _text->fontName = name;
    _text->fontSize = size;
    _text->ownLineHeight = 0;
    _text->loadFont();
    layOut();
}

void Label::setFontSize(float size) {
    if (!_text->isBitmap) return setFont(_text->fontName, size);
    // A bitmap font is not loaded by size, so the number is only remembered and nothing is laid
    // out.
    _text->fontSize = size;
}

const std::string& Label::fontName() const { return _text->fontName; }

float Label::fontSize() const { return _text->fontSize; }

void Label::setBitmapFont(const std::string& path) {
    Font* font = Font::loadBitmap(path);
    if (!font || font == _text->font) return;
    // Must be set before loadFont, which would otherwise replace this font with one loaded by
    // name.
    _text->isBitmap = true;
    _text->font = font;
    _text->ownLineHeight = 0;
    _text->loadFont();
    layOut();
}

void Label::setString(const std::string& text) {
    // Comes before the check for the same text, so setting it again also shows all letters
    // plainly. Settings are sized and indexed by the old text and must not outlive it, or
    // makePictures could read past their end.
    if (!_text->settings.empty() || _text->visibleLength != ALL) {
        _text->settings.clear();
        _text->visibleLength = ALL;
        _text->stale = true;
    }
    if (text == _text->string) return;
    _text->string = text;
    _text->utf16 = decode(text);
    layOut();
}

const std::string& Label::getString() const { return _text->string; }

void Label::setDimensions(float width, float height) {
    const Size size(std::max(width, 0.f), std::max(height, 0.f));
    if (size == _text->dimensions) return;
    _text->dimensions = size;
    layOut();
}

Size Label::dimensions() const { return _text->dimensions; }

void Label::setAlignment(HorizontalAlign horizontal, VerticalAlign vertical) {
    _text->horizontal = horizontal;
    _text->vertical = vertical;
    // Letter places are counted from the start of the line, so only the pictures depend on the
    // alignment.
    _text->stale = true;
}

HorizontalAlign Label::horizontalAlign() const { return _text->horizontal; }

VerticalAlign Label::verticalAlign() const { return _text->vertical; }

void Label::setMaxLineWidth(float width) {
    if (width == _text->maxLineWidth) return;
    _text->maxLineWidth = width;
    layOut();
}

float Label::maxLineWidth() const { return _text->maxLineWidth; }

void Label::setBreakAnywhere(bool anywhere) {
    if (anywhere == _text->breakAnywhere) return;
    _text->breakAnywhere = anywhere;
    layOut();
}

void Label::setLineHeight(float pixels) {
    _text->ownLineHeight = pixels;
    layOut();
}

float Label::getLineHeight() const { return _text->lineHeight(); }

void Label::setKerning(float pixels) {
    _text->kerning = pixels;
    layOut();
}

float Label::getKerning() const { return _text->kerning; }

void Label::setOutline(const Color4B& color, float pixels) {
    _text->outlineColor = color;
    _text->outline = std::max(pixels, 0.f);
    _text->stale = true;
    _text->loadFont();
}

Color4B Label::outlineColor() const { return _text->outlineColor; }

float Label::outlineWidth() const { return _text->outline; }

void Label::setTextColor(const Color4B& color) {
    _text->color = color;
    _text->stale = true;
}

const Color4B& Label::getTextColor() const { return _text->color; }

const std::u16string& Label::utf16() const { return _text->utf16; }

bool Label::setLetterColor(size_t index, const Color3B& color) {
    if (!_text->startsLetter(index)) return false;
    _text->setting(index).color = color;
    return true;
}

bool Label::setLetterVisible(size_t index, bool visible) {
    if (!_text->startsLetter(index)) return false;
    _text->setting(index).visible = visible;
    return true;
}

// Nothing becomes stale: draw merely submits fewer of the finished quads, so a text can be
// revealed letter by letter without making them anew.
void Label::setVisibleLength(size_t length) { _text->visibleLength = length; }

void Label::setFontDataHook(std::function<void(const std::string&, ByteBuffer&)> hook) { Font::setDataHook(std::move(hook)); }

void Label::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    // The pictures of letters are textures, which cannot be made without a surface to draw on.
    if (!Engine::getInstance()->view()) return;
    const Color3B tint = shownColor();
    const uint8_t opacity = shownOpacity();
    if (_text->letters.empty() || opacity == 0) return;
    if (_text->stale || tint != _text->tint || opacity != _text->opacity || _text->generation != Font::generation()) {
        _text->tint = tint;
        _text->opacity = opacity;
        _text->makePictures();
    }
    // All rims go before all letters, so the rim of one letter does not cover its neighbour.
    _text->rimPictures.draw(renderer, transform, getGlobalZOrder(), _text->visibleLength);
    _text->pictures.draw(renderer, transform, getGlobalZOrder(), _text->visibleLength);
}

}  // namespace engine
