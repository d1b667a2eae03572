#pragma once

#include "app/parameter/master/SkillTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek::parts {

// A skill on a small card, to look at or to press.
class SkillCellMini : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillCellMini";

    // To look at.
    void setSkillInfolightly(const parameter::master::Skill* skill);
    // To press: the frame is the button.
    void setSkillInfo(const parameter::master::Skill* skill);
    void reset();
    ControlEventListener::Handler _tapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
