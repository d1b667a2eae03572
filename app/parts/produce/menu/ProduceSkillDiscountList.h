#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class Widget;
}

namespace talvek {
class CustomListView;
}

namespace talvek::parameter::master {
class Skill;
class SkillDiscount;
}  // namespace talvek::parameter::master

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

// The skill discounts that the run has brought: the one for a skill, or those that a companion can teach. Filled once.
class ProduceSkillDiscountList : public PopupFrame {
public:
    static ProduceSkillDiscountList* create() { return make<ProduceSkillDiscountList>(); }
    bool init() override;

    void setSkill(const parameter::master::Skill* skill);
    void setCharacter(const parameter::user::ProduceCharacter* character);

private:
    void createListView(bool forSkill);
    Widget* makeWidgetBySkillDiscount(const parameter::master::SkillDiscount* discount);
    void showTotal();

    CustomListView* _listView = nullptr;
    float _totalDiscount = 0;
};

}  // namespace talvek::parts
