/*
 * Declares loaders that can be registered as they are or extended for classes of the game. They
 * add no fields, so one object can serve many nodes. What `createNode` returns fixes the type to
 * which the other methods cast: a derived loader that makes its own nodes must return a subclass
 * of the type its base expects.
 */
#pragma once

#include "engine/layout/NodeLoader.h"

namespace engine {

// The loaders of the layer's own classes, and bases for those of the game.

// image, blend
class SpriteLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    // An override should call this one too if its nodes are to find pictures by name.
    void setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) override;
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
};

// image, blend, slice
class NineSliceLoader : public SpriteLoader {
public:
    // The inherited `setDefaults` treats the result as a `Sprite`.
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
};

// text, font, fontSize, align, outline; `color` is that of the text
class LabelLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    // Sets font and alignment each time, so a derived loader with other defaults must set them
    // after calling this.
    void setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) override;
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
    void onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name, const Size& size,
                              LayoutReader* reader) override;
    // May be zero, and is never `FITTING` on its own account.
    Size defaultSize(SceneNode* node) const override;
};

// image, pressed, disabled, slice, title, font, fontSize, zoom, swallow, enabled
class ControlButtonLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    void setDefaults(SceneNode* node, const std::string& name, LayoutReader* reader) override;
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
    // Reacts to "size" alone and ignores other names.
    void onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name, const Size& size,
                              LayoutReader* reader) override;
    // A constant; the node is not looked at.
    Size defaultSize(SceneNode* node) const override;
};

// inner, bounce, direction, swallow
class ScrollViewLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
    // Tells "size" from everything else, so a derived loader that brings in a further name must
    // handle it before passing on.
    void onHandlePropTypeSize(SceneNode* node, SceneNode* parent, const std::string& name, const Size& size,
                              LayoutReader* reader) override;
    Size defaultSize(SceneNode* node) const override;
    // Needs a node whose container exists already.
    SceneNode* holder(SceneNode* node) const override;
};

// plist, and every name of `ParticleNode::set`
class ParticleLoader : public NodeLoader {
public:
    SceneNode* createNode(SceneNode* parent, LayoutReader* reader) override;
    // False only if neither the particles nor the base class accept the key.
    bool setProperty(SceneNode* node, SceneNode* parent, const std::string& key, const VariantValue& value,
                     LayoutReader* reader) override;
};

}  // namespace engine
