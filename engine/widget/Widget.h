#pragma once

#include "engine/scene/SceneNode.h"

namespace engine {

// A box with a size: list row, spacer, page.
class Widget : public SceneNode {
public:
    static Widget* create();
    bool init() override;

    // As a list row it can then be selected. Off at first.
    virtual void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    // Only for those with a listener; a row has none.
    virtual void setSwallowTouches(bool swallow);
    // Called at each visit, before the children.
    virtual void doLayout() {}
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;

private:
    bool _touchEnabled = false;
};

}  // namespace engine
