#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/scene/SceneNode.h"

namespace engine {

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Center, Bottom };

// Text. Every setter lays out at once, so the content size is right when it returns. At first: anchor in the middle,
// white, size 12, left and top, no outline.
class Label : public SceneNode {
public:
    static Label* create();
    static Label* create(const std::string& text, const std::string& font, float size);
    Label();
    ~Label() override;
    bool init() override;

    // A name with ".ttf" is a file; any other is remembered as written and drawn with the default font.
    void setFont(const std::string& name, float size);
    void setFontSize(float size);
    const std::string& fontName() const;
    float fontSize() const;
    // A text ".fnt" with its picture. The font stays when it is missing.
    void setBitmapFont(const std::string& path);

    // The same text again returns at once; it only ends letter settings.
    virtual void setString(const std::string& text);
    // Exactly what was set.
    const std::string& getString() const;

    // 0 is free. A given side becomes the content size and the box for the alignment.
    void setDimensions(float width, float height);
    Size dimensions() const;
    void setAlignment(HorizontalAlign horizontal, VerticalAlign vertical = VerticalAlign::Top);
    HorizontalAlign horizontalAlign() const;
    VerticalAlign verticalAlign() const;
    // Wraps too, but the width stays that of the text; 0 is off.
    void setMaxLineWidth(float width);
    float maxLineWidth() const;
    void setBreakAnywhere(bool anywhere);

    // In pixels: 40 for a size of 15 is 20 points. A line height lasts until the font changes.
    void setLineHeight(float pixels);
    float getLineHeight() const;
    void setKerning(float pixels);
    float getKerning() const;
    // Width 0 or less: none. It does not change sizes.
    void setOutline(const Color4B& color, float pixels);
    Color4B outlineColor() const;
    float outlineWidth() const;
    // Colours the text; the node's colour multiplies it.
    void setTextColor(const Color4B& color);
    const Color4B& getTextColor() const;

    // Letters, counted in UTF-16 units of the text, line breaks included. False where no letter starts. Nothing is laid
    // out anew, and the settings outlast every setter but a new text.
    const std::u16string& utf16() const;
    bool setLetterColor(size_t index, const Color3B& color);
    bool setLetterVisible(size_t index, bool visible);
    // Only the first letters show.
    void setVisibleLength(size_t length);

    // Called once a font file, before it is opened.
    static void setFontDataHook(std::function<void(const std::string& path, ByteBuffer& data)> hook);

    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    void layOut();

    struct Text;
    std::unique_ptr<Text> _text;
};

}  // namespace engine
