#pragma once

#include <functional>

#include "app/parameter/master/Goods.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/Control.h"
#include "engine/widget/ControlSlider.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The player's level, money and energies at the top of a screen. A tap on an energy tells what it is for, a tap on money
// leads to the shop.
class UserInfoHeader : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "UserInfoHeader";

    static UserInfoHeader* create();
    // Level, experience and money. The energies follow by themselves.
    void reflesh();
    // Only the energies stay.
    void setSimpleLayout(bool simple);
    void hideTips();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void toggleTips(RefPtr<SceneNode>& tips, SceneNode* (*create)(), const char* holder, float globalZ);
    void openShop(parameter::master::ShopType type);

    ControlSlider* _levelGauge = nullptr;
    RefPtr<SceneNode> _energyTips, _arenaTips;
};

}  // namespace talvek::parts
