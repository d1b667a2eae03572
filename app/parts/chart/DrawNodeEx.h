#pragma once

#include "engine/base/Color.h"
#include "engine/draw/DrawNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Triangles whose shader knows where their corners lie in the window, and two colours to blend between them.
class DrawNodeEx : public DrawNode {
public:
    static DrawNodeEx* create() { return make<DrawNodeEx>(); }
    using SceneNode::setColor;
    void setColor(const Color4F& innerColor1, const Color4F& innerColor2);

protected:
    void onDraw(const Mat4& transform) override;

private:
    Color4F _innerColor1, _innerColor2;
};

}  // namespace talvek::parts
