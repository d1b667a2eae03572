#pragma once

#include "app/parameter/master/SkillTables.h"
#include "engine/scene/SceneNode.h"

namespace talvek::parts {

class SkillCell;
class SkillDetail;

// Explains a skill at length, scrolling: the skill, its details and the characters who have it.
class SkillRankingSkillDetailContainer : public SceneNode {
public:
    static SkillRankingSkillDetailContainer* create() { return make<SkillRankingSkillDetailContainer>(); }
    // In a popup of its own, on the running scene.
    static void openPopup(const parameter::master::Skill* skill, int level);

    // As large as the frame. Level 0 shows none.
    void setSkillInfo(const SceneNode* frame, const parameter::master::Skill* skill, int level);
    // Without further levels and characters.
    void setSkillInfoForEnemyMonster(const SceneNode* frame, const parameter::master::Skill* skill);
    void setSkillLevel(int level);

private:
    // Adds the panel and the cell from this height on, and all that lies below them.
    void fill(const SceneNode* frame, const parameter::master::Skill* skill, int level, SceneNode* content, float height);

    SkillDetail* _detail = nullptr;
    SkillCell* _cell = nullptr;
};

}  // namespace talvek::parts
