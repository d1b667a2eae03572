#pragma once

#include <functional>

#include "app/parameter/master/Records.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Touch;
}

namespace talvek::parts {

// The plate of a discount on the skills of one element and rarity. A tap tells what it is good for.
class CellDiscountSkill : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CellDiscountSkill";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/CellDiscountSkill.ccbi";

    bool init() override;
    void setup(const parameter::master::SkillDiscount* skillDiscount);

    // In place of the description.
    std::function<void(CellDiscountSkill* cell, Touch* touch)> tapCallback;
    bool isDescriptionEnabled = true;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void onTap(Touch* touch);

    const parameter::master::SkillDiscount* _skillDiscount = nullptr;
    RefPtr<SceneNode> _plate;
    bool _isTap = false;
};

}  // namespace talvek::parts
