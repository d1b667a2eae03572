/*
 * Sets the look of a story's text box, whose frame, name and text are looked up by name in the
 * layout. The frame's opacity serves as the box's state: at 0 it counts as invisible and as
 * already out. The line height is kept in a field, so that it can be applied again when the text
 * changes.
 */
#include "app/parts/novel/NovelTextBox.h"

#include "app/gui/GuiUtil.h"

namespace talvek::parts {

namespace {

constexpr int NAME_SIZE = 10;
constexpr float NAME_PLATE_WIDTH = 68;
constexpr float KERNING = -2;
// Points, and pixels from line to line, by `TextSize`.
constexpr struct {
    int font;
    float lineHeight;
} SIZES[] = {{22, 51}, {16, 37}, {10, 23}};

}  // namespace

void NovelTextBox::onNodeLoaded(SceneNode*, NodeLoader*) {
    setTextBoxShape(NORMAL);
    if (auto* const name = getVariableAs<Label*>("name")) {
        name->setFontSize(NAME_SIZE);
        name->setColor(Color3B::WHITE);
        name->setOutline(Color4B::BLACK, 1);
    }
    if (Label* const text = getTextLabel()) {
        text->setKerning(KERNING);
        text->setString("");
    }
    // With the frame transparent from the start, runOutAnimation calls back at once until the box
    // has been shown.
    for (const char* member : {"textBox", "name", "text"}) {
        if (SceneNode* const node = getVariable(member)) node->setOpacity(0);
    }
    setTextSize(TEXT_NORMAL);
}

void NovelTextBox::setTextBoxShape(ShapeType shape) {
    setSpriteTexture("textBox", std::string("2d/novel/produce_novel_text_base_narrate.png"));
    if (shape == NARRATION) setNameLabel("");
}

void NovelTextBox::setArrowLocation(ArrowLocationType arrow) {
    // The enum's number goes into the file name: ARROW_LEFT gives "produce_novel_text_base_1.png".
    setSpriteTexture("textBox", "2d/novel/produce_novel_text_base_%d.png", int(arrow));
}

void NovelTextBox::setNameLabel(const std::string& name) { gui::util::setFittingText(this, "name", name, NAME_PLATE_WIDTH); }

std::string NovelTextBox::getNameText() const {
    const auto* const name = getVariableAs<Label*>("name");
    return name ? name->getString() : "";
}

void NovelTextBox::setTextSize(TextSize size) {
    // Any other number falls back to TEXT_NORMAL, which keeps the index inside the table: 7 gives
    // font 16 and line height 37.
    const auto& look = SIZES[size == TEXT_BIG || size == TEXT_SMALL ? size : TEXT_NORMAL];
    if (Label* const text = getTextLabel()) text->setFontSize(float(look.font));
    _lineHeight = look.lineHeight;
    updateLineHeight();
}

void NovelTextBox::updateLineHeight() {
    if (Label* const text = getTextLabel()) text->setLineHeight(_lineHeight);
}

void NovelTextBox::runStoneTapAnimation() { runAnimation("tap"); }

void NovelTextBox::runOutAnimation(std::function<void()> done) {
    const SceneNode* const frame = getVariable("textBox");
    const bool isOut = !frame || frame->getOpacity() == 0;
    // A second call while "out" is playing calls back at once and leaves the first caller's
    // callback in place.
    if (isOut || _isShortening || getLastPlayAnimationName() == "out") return call(done);
    // Cleared even when done is empty, or a callback left from before would be called by this
    // timeline.
    _animationCompletedCallback = nullptr;
    if (done) {
        _animationCompletedCallback = [done = std::move(done)](const std::string& name) {
            // Other timelines report their end here too, so the name is compared.
            if (name == "out") done();
        };
    }
    runAnimation("out");
}

bool NovelTextBox::isVisible() const {
    const SceneNode* const frame = getVariable("textBox");
    return BuilderNode::isVisible() && frame && frame->getOpacity() != 0;
}

}  // namespace talvek::parts
