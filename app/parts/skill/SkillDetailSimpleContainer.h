#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The content of a popup: what a skill does.
class SkillDetailSimpleContainer : public BuilderPart {
public:
    static SkillDetailSimpleContainer* create() { return make<SkillDetailSimpleContainer>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/container/PartsSkillDetailSimpleContainer.ccbi"); }
    void setSkillId(int skillId);
};

}  // namespace talvek::parts
