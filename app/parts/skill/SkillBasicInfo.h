#pragma once

#include "app/parameter/master/SkillTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Explains a skill on one page; a button shows what further levels add.
class SkillBasicInfo : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillBasicInfo";

    void setSkill(const parameter::master::Skill* skill);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void onTappedLevelBonusBtn() const;

    const parameter::master::Skill* _skill = nullptr;
};

}  // namespace talvek::parts
