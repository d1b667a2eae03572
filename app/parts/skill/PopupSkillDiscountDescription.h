#pragma once

#include "app/parameter/master/SkillTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// What a discount on skills is good for.
class PopupSkillDiscountDescription : public PopupFrame {
public:
    static PopupSkillDiscountDescription* create() { return make<PopupSkillDiscountDescription>(); }
    bool init() override;
    void setSkillDiscount(const parameter::master::SkillDiscount* skillDiscount);
};

}  // namespace talvek::parts
