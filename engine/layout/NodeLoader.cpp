/*
 * Supplies the behaviour that loaders of other classes fall back to. A key is looked up in one
 * table of setters, a size goes to the node's content size, and children lie in the node itself.
 * Overrides try their own keys first and end in `setProperty` here, so false from it means that
 * nobody in that chain knew the key.
 */
#include "engine/layout/NodeLoader.h"

#include <algorithm>
#include <cstdlib>
#include <unordered_map>

#include "engine/scene/SceneNode.h"

namespace engine {
namespace {

// One number scales both axes alike, while a list such as [2, 0.5] gives x and y. A list must have
// two entries, since both are read.
void setScale(SceneNode* node, const VariantValue& value) {
    const VariantVector& both = value.asVector();
    if (both.empty())
        node->setScale(value.asFloat());
    else
        node->setScale(both.at(0).asFloat(), both.at(1).asFloat());
}

using Setter = void (*)(SceneNode*, const VariantValue&);
// Opacity is clamped before it is narrowed to a byte: 300 becomes 255, where the bare cast would
// wrap to 44.
const std::unordered_map<std::string, Setter> SETTERS = {
    {"scale", setScale},
    {"rotation", [](SceneNode* node, const VariantValue& value) { node->setRotation(value.asFloat()); }},
    {"z", [](SceneNode* node, const VariantValue& value) { node->setLocalZOrder(value.asInt()); }},
    {"tag", [](SceneNode* node, const VariantValue& value) { node->setTag(value.asInt()); }},
    {"opacity", [](SceneNode* node, const VariantValue& value) { node->setOpacity(uint8_t(std::clamp(value.asInt(), 0, 255))); }},
    {"color", [](SceneNode* node, const VariantValue& value) { node->setColor(NodeLoader::colorOf(value)); }},
    {"visible", [](SceneNode* node, const VariantValue& value) { node->setVisible(value.asBool()); }},
};

}  // namespace

// Skips the leading "#" and reads the rest as hexadecimal, so "#ff8000" becomes 0xff8000. Empty
// text gives white.
Color3B NodeLoader::colorOf(const VariantValue& value) {
    const std::string& text = value.textRef();
    return text.empty() ? Color3B::WHITE : Color3B::fromHex(uint32_t(std::strtoul(text.c_str() + 1, nullptr, 16)));
}

SceneNode* NodeLoader::createNode(SceneNode*, LayoutReader*) { return SceneNode::create(); }

void NodeLoader::setDefaults(SceneNode*, const std::string&, LayoutReader*) {}

bool NodeLoader::setProperty(SceneNode* node, SceneNode*, const std::string& key, const VariantValue& value, LayoutReader*) {
    const auto setter = SETTERS.find(key);
    if (setter == SETTERS.end()) return false;
    setter->second(node, value);
    return true;
}

void NodeLoader::onHandlePropTypeSize(SceneNode* node, SceneNode*, const std::string& name, const Size& size, LayoutReader*) {
    if (name == "size") node->setContentSize(size);
}

// Both sides must be above zero for the node's own size to count; 100 x 0 still gives `FITTING`.
Size NodeLoader::defaultSize(SceneNode* node) const {
    const Size& own = node->getContentSize();
    return own.width > 0 && own.height > 0 ? own : FITTING;
}

SceneNode* NodeLoader::holder(SceneNode* node) const { return node; }

}  // namespace engine
