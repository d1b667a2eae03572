#pragma once

#include "app/gui/GuiUtil.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The glow over a passive skill that acts. "loop" plays it.
class SkillCellAuto : public BuilderPart {
public:
    static SkillCellAuto* create() { return make<SkillCellAuto>(); }
    bool init() override;
    void setElementType(gui::util::ElementType element);
    // The text makes room for the turns.
    void hasCooltime(bool hasTurns);
};

}  // namespace talvek::parts
