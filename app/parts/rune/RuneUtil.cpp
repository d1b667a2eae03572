#include "app/parts/rune/RuneUtil.h"

namespace talvek::parts {

using parameter::user::Rune;

namespace {
constexpr const char* SUB_OPTIONS[] = {"sub0", "sub1", "sub2", "sub3"};
}

void RuneUtil::setLabelOption(BuilderNode* layout, const char* member, const Rune::Option& option) {
    SceneNode* const label = layout->getVariable(member);
    if (!label) return;
    label->setVisible(option.battleStatusType != parameter::master::BattleStatusType{});
    if (label->isVisible()) layout->setLabelText(member, option.getTypeStr() + option.getValueStr());
}

void RuneUtil::setRuneInfo(BuilderNode* layout, const Rune* rune) {
    if (!rune) {
        for (const char* member : {"main", "bonus"}) layout->setLabelText(member, std::string());
        for (const char* member : SUB_OPTIONS) layout->setLabelText(member, std::string());
        return;
    }
    setLabelOption(layout, "main", rune->mainOption);
    setLabelOption(layout, "bonus", rune->bonusOption);
    for (size_t i = 0; i < rune->subOptions.size(); ++i) setLabelOption(layout, SUB_OPTIONS[i], rune->subOptions[i]);
}

}  // namespace talvek::parts
