#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A marker that says "tap here" and follows what it marks. It shows as long as that exists.
class TutorialAlert : public SceneNode {
public:
    static TutorialAlert* create() { return make<TutorialAlert>(); }
    bool init() override;

    void attachTo(SceneNode* target, const Vec2& offset);
    void detach() { _target = nullptr; }

    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;

private:
    RefPtr<BuilderNode> _layout;
    WeakPtr<SceneNode> _target;
};

}  // namespace talvek::parts
