#include "engine/widget/Widget.h"

namespace engine {

Widget* Widget::create() { return make<Widget>(); }

bool Widget::init() { return SceneNode::init(); }

void Widget::setSwallowTouches(bool) {}

void Widget::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    doLayout();
    SceneNode::visit(renderer, parentTransform, flags);
}

}  // namespace engine
