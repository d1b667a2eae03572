#pragma once

#include "engine/scene/SceneNode.h"

namespace engine {

// Clips what its children draw, not what touches reach, to a region in its own space. Before one is set, nothing is
// clipped.
class ClipNode : public SceneNode {
public:
    static ClipNode* create();
    static ClipNode* create(const Rect& region);

    void setClippingRegion(const Rect& region);
    const Rect& getClippingRegion() const { return _region; }
    // On at first.
    void setClipping(bool on) { _clipping = on; }
    bool isClipping() const { return _clipping; }

    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;

private:
    Rect _region;
    bool _hasRegion = false;
    bool _clipping = true;
};

}  // namespace engine
