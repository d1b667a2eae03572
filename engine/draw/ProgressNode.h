#pragma once

#include "engine/draw/Sprite.h"

namespace engine {

// Shows a sprite's part from the top clockwise. Size of the sprite, anchor in the middle.
class ProgressNode : public SceneNode {
public:
    static ProgressNode* create(Sprite* sprite);
    virtual bool init(Sprite* sprite);

    // 0 to 100; values beyond are clamped.
    void setPercentage(float percentage);
    float getPercentage() const { return _percentage; }
    Sprite* getSprite() const { return _sprite; }

    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    RefPtr<Sprite> _sprite;
    float _percentage = 0;
};

}  // namespace engine
