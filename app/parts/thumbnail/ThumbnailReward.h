#pragma once

#include "app/parameter/master/ItemTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Whatever the game gives: an item, a character, a rune, money. A tap on what is an item tells more about it.
class ThumbnailReward : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailReward";
    using Reward = parameter::master::Reward;

    static ThumbnailReward* create();
    void setParameter(const Reward* reward);
    void setParameter(parameter::master::GiftType type, int id, int count);
    void hideCountLabel();

    bool _touchEnabled = true;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showCharacter();
    void showItem();
    bool isTouched(const Vec2& location) const;

    Reward _reward;
    // How far the finger has gone.
    float _moveDistance = 0;
};

}  // namespace talvek::parts
