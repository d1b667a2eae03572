/*
 * Turns the keys of a layout into calls on sprites, labels, buttons, scroll views and particles.
 * For a node, `createNode` comes first, `setDefaults` fills what the file leaves out, and
 * `setProperty` and the size methods follow. A loader takes the keys it knows and hands the others
 * to its base class. The static casts rely on the node having come from the `createNode` of the
 * same loader or of a class derived from it.
 */
#include "engine/layout/StandardLoaders.h"

#include <unordered_map>

#include "engine/draw/ParticleNode.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"
#include "engine/widget/ScrollView.h"

namespace engine {
namespace {

// Set on labels and button titles before their keys are read, so `fontSize` overrides it.
constexpr float FONT_SIZE = 15;
constexpr Size BUTTON_SIZE{120, 40};
// Serves both for creating a view and as its default size, so the two agree.
constexpr Size VIEW_SIZE{280, 200};

// A word that is missing here makes `setProperty` return false, the same answer as for an unknown
// key.
const std::unordered_map<std::string, BlendMode> BLENDS = {{"add", BlendMode::additive},
                                                           {"alpha", BlendMode::alpha},
                                                           {"premultiplied", BlendMode::premultiplied},
                                                           {"none", BlendMode::none}};
const std::unordered_map<std::string, HorizontalAlign> ALIGNS = {
    {"left", HorizontalAlign::Left}, {"center", HorizontalAlign::Center}, {"right", HorizontalAlign::Right}};
const std::unordered_map<std::string, ScrollView::Direction> DIRECTIONS = {{"vertical", ScrollView::Direction::Vertical},
                                                                           {"horizontal", ScrollView::Direction::Horizontal}};

// The picture of a node that names none: a drawing by its name, or the stand-in with that name on it.
std::string pictureFor(const std::string& name) {
    // A node named "logo" gets "layout/logo.png".
    const std::string path = "layout/" + name + ".png";
    if (TextureCache::hasStandIns()) return path;
    // Looked for once: most such nodes have none, since code gives them their pictures.
    static std::unordered_map<std::string, bool> known;
    // Misses are remembered as well as hits, for as long as the program runs. A picture that
    // appears later under a name already missed is not noticed.
    auto found = known.find(name);
    if (found == known.end()) found = known.emplace(name, FileUtils::fileExists(path)).first;
    // Empty tells the callers to leave the node without a picture.
    return found->second ? path : "";
}

// A single number serves for all four sides: 8 gives 8, 8, 8, 8. A list needs four entries, passed
// on in the order in which they stand.
void setInsets(NineSliceSprite* sprite, const VariantValue& value) {
    const VariantVector& sides = value.asVector();
    const auto side = [&](size_t i) { return sides.empty() ? value.asFloat() : sides.at(i).asFloat(); };
    sprite->setInsets(side(0), side(1), side(2), side(3));
}

// Shared by labels and the titles of buttons. False says that the key is not about fonts, so the
// caller can go on to other keys.
bool setFont(Label* label, const std::string& key, const VariantValue& value) {
    if (key == "fontSize") {
        label->setFontSize(value.asFloat());
        return true;
    }
    if (key != "font") return false;
    const std::string& font = value.textRef();
    // The length is tested first, because `size() - 4` would wrap around for shorter text. For
    // "title.fnt" the comparison starts at 5 and finds ".fnt"; the match is case-sensitive.
    const bool isBitmap = font.size() > 4 && font.compare(font.size() - 4, 4, ".fnt") == 0;
    // A bitmap font is set without a size. Any other font is given the label's present size, so
    // that changing the font does not lose a size set before.
    if (isBitmap)
        label->setBitmapFont(font);
    else
        label->setFont(font, label->fontSize());
    return true;
}

}  // namespace

// --- Sprites

SceneNode* SpriteLoader::createNode(SceneNode*, LayoutReader*) { return Sprite::create(); }

// The name is a fallback for the picture: it is used only if the file gives no `image`. An unnamed
// node has nothing to look up and stays as created.
void SpriteLoader::setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) {
    if (reader->isGiven("image") || name.empty()) return;
    const std::string picture = pictureFor(name);
    if (!picture.empty()) static_cast<Sprite*>(node)->setTexture(picture);
}

bool SpriteLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                               LayoutReader* reader) {
    auto* sprite = static_cast<Sprite*>(node);
    if (key == "image") {
        sprite->setTexture(value.textRef());
        return true;
    }
    // The base class gets whatever is neither `image` nor `blend`, such as "scale" or "opacity".
    if (key != "blend") return NodeLoader::setProperty(node, parent, key, value, reader);
    const auto blend = BLENDS.find(value.textRef());
    // The base is not asked here, since the key was right and only its word is unknown. The blend
    // mode stays as it was.
    if (blend == BLENDS.end()) return false;
    sprite->setBlend(blend->second);
    return true;
}

SceneNode* NineSliceLoader::createNode(SceneNode*, LayoutReader*) { return NineSliceSprite::create(); }

bool NineSliceLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                                  LayoutReader* reader) {
    // Goes to the sprite loader and not straight to `NodeLoader`, or `image` and `blend` would be
    // lost. That loader casts to `Sprite`, so a nine-slice sprite has to be one.
    if (key != "slice") return SpriteLoader::setProperty(node, parent, key, value, reader);
    setInsets(static_cast<NineSliceSprite*>(node), value);
    return true;
}

// --- Labels

SceneNode* LabelLoader::createNode(SceneNode*, LayoutReader*) { return Label::create(); }

// Font and alignment are set without asking whether the file gives them, because its keys are
// applied afterwards and win. A label without `text` shows its own name.
void LabelLoader::setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) {
    auto* label = static_cast<Label*>(node);
    label->setFont(Font::DEFAULT, FONT_SIZE);
    label->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    if (!reader->isGiven("text")) label->setString(name);
}

// The branches that end the chain normally return true at the bottom; an unknown `align` word and
// keys left to the base return on their own.
bool LabelLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                              LayoutReader* reader) {
    auto* label = static_cast<Label*>(node);
    if (key == "text") {
        label->setString(value.textRef());
    } else if (key == "align") {
        const auto align = ALIGNS.find(value.textRef());
        if (align == ALIGNS.end()) return false;
        // The layout names only the horizontal side, so the vertical one is read back and passed
        // in unchanged.
        label->setAlignment(align->second, label->verticalAlign());
    } else if (key == "outline") {
        // The number is the width of the outline; its colour is fixed to black.
        label->setOutline(Color4B::BLACK, value.asFloat());
    } else if (key == "color") {
        // Must be caught before the base class sees it, whose "color" would tint the node instead
        // of setting the text colour.
        label->setTextColor(colorOf(value));
    } else if (!setFont(label, key, value)) {
        // Reached only when `setFont` has refused the key; otherwise it has already applied the
        // value.
        return NodeLoader::setProperty(node, parent, key, value, reader);
    }
    return true;
}

// The size becomes the box for the text and does not go to the content size directly, as it would
// in the base class.
void LabelLoader::onHandlePropTypeSize(SceneNode* node, SceneNode*, const std::string& name, const Size& size, LayoutReader*) {
    if (name == "size") static_cast<Label*>(node)->setDimensions(size.width, size.height);
}

// Unlike the base class, takes the measured size even if a side is zero, so an empty label does
// not turn into a `FITTING` node.
Size LabelLoader::defaultSize(SceneNode* node) const { return node->getContentSize(); }

// --- Buttons

SceneNode* ControlButtonLoader::createNode(SceneNode*, LayoutReader*) { return ControlButton::create(); }

void ControlButtonLoader::setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) {
    auto* button = static_cast<ControlButton*>(node);
    // Stands before the early return, since a button with an `image` of its own needs the title
    // font too.
    button->titleLabel()->setFont(Font::DEFAULT, FONT_SIZE);
    if (reader->isGiven("image") || name.empty()) return;
    const std::string picture = pictureFor(name);
    if (!picture.empty()) button->setBackground(picture);
}

bool ControlButtonLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                                      LayoutReader* reader) {
    using Setter = void (*)(ControlButton*, const VariantValue&);
    // Built once, on first use, and shared by all buttons. The lambdas capture nothing, which lets
    // them be stored as plain function pointers.
    static const std::unordered_map<std::string, Setter> SETTERS = {
        {"image", [](ControlButton* button, const VariantValue& v) { button->setBackground(v.textRef()); }},
        {"pressed",
         [](ControlButton* button, const VariantValue& v) { button->setBackground(Control::State::Highlighted, v.textRef()); }},
        {"disabled",
         [](ControlButton* button, const VariantValue& v) { button->setBackground(Control::State::Disabled, v.textRef()); }},
        {"slice", [](ControlButton* button, const VariantValue& v) { setInsets(button->backgroundSprite(), v); }},
        {"title", [](ControlButton* button, const VariantValue& v) { button->setTitle(v.textRef()); }},
        {"zoom", [](ControlButton* button, const VariantValue& v) { button->setZoomOnTouchDown(v.asBool()); }},
        {"swallow", [](ControlButton* button, const VariantValue& v) { button->touchListener()->setSwallowTouches(v.asBool()); }},
        {"enabled", [](ControlButton* button, const VariantValue& v) { button->setEnabled(v.asBool()); }},
    };
    auto* button = static_cast<ControlButton*>(node);
    const auto setter = SETTERS.find(key);
    // Font keys go to the title, then common keys to the button itself; `||` stops at the first
    // that accepts. So "color" reaches the button node and not its title.
    if (setter == SETTERS.end())
        return setFont(button->titleLabel(), key, value) || NodeLoader::setProperty(node, parent, key, value, reader);
    setter->second(button, value);
    return true;
}

void ControlButtonLoader::onHandlePropTypeSize(SceneNode* node, SceneNode*, const std::string& name, const Size& size,
                                               LayoutReader*) {
    if (name == "size") static_cast<ControlButton*>(node)->setPreferredSize(size);
}

// The same for every button, whatever its picture or title measures.
Size ControlButtonLoader::defaultSize(SceneNode*) const { return BUTTON_SIZE; }

// --- Scroll views

SceneNode* ScrollViewLoader::createNode(SceneNode*, LayoutReader*) { return ScrollView::create(VIEW_SIZE); }

// An unknown word for `direction` returns false and leaves the view's direction as it was.
bool ScrollViewLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                                   LayoutReader* reader) {
    auto* view = static_cast<ScrollView*>(node);
    if (key == "bounce") {
        view->setBounce(value.asBool());
    } else if (key == "swallow") {
        view->setSwallowTouches(value.asBool());
    } else if (key == "direction") {
        const auto direction = DIRECTIONS.find(value.textRef());
        if (direction == DIRECTIONS.end()) return false;
        view->setDirection(direction->second);
    } else {
        return NodeLoader::setProperty(node, parent, key, value, reader);
    }
    return true;
}

// "size" is the visible window, while the other name, "inner", sizes the container that moves
// behind it. A view of 280 x 200 with an inner size of 280 x 600 has 400 to scroll.
void ScrollViewLoader::onHandlePropTypeSize(SceneNode* node, SceneNode*, const std::string& name, const Size& size,
                                            LayoutReader*) {
    auto* view = static_cast<ScrollView*>(node);
    if (name == "size")
        view->setViewSize(size);
    else
        view->getContainer()->setContentSize(size);
}

Size ScrollViewLoader::defaultSize(SceneNode*) const { return VIEW_SIZE; }
// Children must lie in the container, or they would stay in place while the content scrolls.
SceneNode* ScrollViewLoader::holder(SceneNode* node) const { return static_cast<ScrollView*>(node)->getContainer(); }

// --- Particles

SceneNode* ParticleLoader::createNode(SceneNode*, LayoutReader*) { return ParticleNode::create(); }

bool ParticleLoader::setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                                 LayoutReader* reader) {
    auto* particles = static_cast<ParticleNode*>(node);
    // The particles are asked before the base class, so a name that both know belongs to the
    // particles.
    if (key != "plist") return particles->set(key, value) || NodeLoader::setProperty(node, parent, key, value, reader);
    // Entries that `set` refuses are skipped silently, and the key counts as handled even if the
    // map is empty. A setting applied after this one overwrites the value from the plist.
    for (const auto& [name, property] : FileUtils::readMap(value.textRef())) particles->set(name, property);
    return true;
}

}  // namespace engine
