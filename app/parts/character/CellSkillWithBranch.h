#pragma once

#include "app/parameter/master/SkillTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A skill that a story teaches, tied to the story or to the skill above by a line.
class CellSkillWithBranch : public BuilderPart {
public:
    static CellSkillWithBranch* create() { return make<CellSkillWithBranch>(); }
    bool init() override;
    void setup(const parameter::master::Skill* skill, int index);
};

}  // namespace talvek::parts
