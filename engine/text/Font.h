#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "engine/base/ByteBuffer.h"
#include "engine/draw/Texture.h"

namespace engine {

// Text is drawn for a screen of two pixels a point, like all pictures.
constexpr float PIXELS_PER_POINT = 2;

// A letter's picture on its page.
struct Glyph {
    float advance = 0;
    // From the pen on the base line, in pixels, y up.
    Rect box;
    // The part of the page, from 0 to 1, y down.
    Rect part;
    // Null for what cannot be seen.
    RefPtr<Texture> page;
    int generation = 0;
};

// The letters of one typeface in one size, shared by all labels and kept for good. All lengths are pixels. Widths are
// known at once; a letter's picture is made when it is first shown.
class Font : public RefCounted {
public:
    // For titles and buttons, and for whatever names no other.
    static constexpr auto DEFAULT = "fonts/TBPGothic-U.ttf";

    // A missing file, or a name that is none, gives the default font; without that the letters are boxes. The letters of
    // an outlined font are the rims that lie behind the plain ones.
    static Font* load(const std::string& name, float pixels, float outline = 0);
    // A text ".fnt" with its pictures. Null when it is missing or damaged.
    static Font* loadBitmap(const std::string& path);
    static void setDataHook(std::function<void(const std::string& path, ByteBuffer& data)> hook);
    // Rises when the pages are emptied: glyphs taken before are out of date.
    static int generation();

    float ascent() const { return _ascent; }
    float descent() const { return _descent; }
    float lineHeight() const { return _lineHeight; }
    float advance(char32_t code) { return find(code).advance; }
    const Glyph& glyph(char32_t code);

protected:
    virtual float measure(char32_t code) = 0;
    virtual void paint(char32_t code, Glyph& glyph) = 0;

    float _ascent = 0, _descent = 0, _lineHeight = 0;

private:
    Glyph& find(char32_t code);
    std::unordered_map<char32_t, Glyph> _glyphs;
};

}  // namespace engine
