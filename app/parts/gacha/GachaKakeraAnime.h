#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The stone that a character leaves when it is drawn once more.
class GachaKakeraAnime : public BuilderPart {
public:
    static GachaKakeraAnime* create() { return make<GachaKakeraAnime>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/gacha/GachaKakeraAnime.ccbi"); }

    // Puts it on a 3D stage in place of the last one, and plays "in". Only the rarities 2 to 5 have a stone.
    void setReleaseStone(SceneNode* parent, int rarity);
    void hideStone();
    // When "in" has ended.
    std::function<void()> _finishedCallback;

private:
    WeakPtr<SceneNode> _stoneParent;
};

}  // namespace talvek::parts
