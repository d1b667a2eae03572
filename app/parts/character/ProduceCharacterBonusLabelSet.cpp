/*
 * Shows a bonus from either kind of condition record. Both setParameter() overloads end in show(),
 * and differ in the special type that they pass and in the fitting of the name.
 */
#include "app/parts/character/ProduceCharacterBonusLabelSet.h"

#include "app/gui/GuiUtil.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// Which bonuses stand out: those of partners, of main characters, or all.
enum SpecialType { MAIN = 1, PARTNER, BOTH };
constexpr float NAME_WIDTH = 130, DESCRIPTION_WIDTH = 205;

void fit(const BuilderNode* layout, const char* member, float width) {
    SceneNode* const label = layout->getVariable(member);
    if (!label) return;
    // Undoes the scale of an earlier fit, so a reused label is measured at its natural width.
    label->setScaleX(1);
    gui::util::adjustNodeWidth(label, width);
}

}  // namespace

void ProduceCharacterBonusLabelSet::setParameter(const parameter::master::CharacterBonusCondition* condition) {
    show(condition->characterBonus, PARTNER);
    fit(this, "_bonusLabel", NAME_WIDTH);
}

void ProduceCharacterBonusLabelSet::setParameter(const parameter::master::MainCharacterBonusCondition* condition) {
    show(condition->characterBonus, MAIN);
}

void ProduceCharacterBonusLabelSet::show(const parameter::master::CharacterBonus* bonus, int specialType) {
    // Without a bonus the labels keep what they showed before.
    if (!ASSERTED(bonus)) return;
    setLabelText("_bonusLabel", bonus->name);
    setLabelText("_bonusValueLabel", bonus->getEffectValueText());
    setLabelText("_descriptionLabel", bonus->description);
    fit(this, "_descriptionLabel", DESCRIPTION_WIDTH);
    // A bonus of type 3 stands out in both lists, one of type 2 only for partners, and one of type
    // 0 in neither.
    const bool isSpecial = bonus->specialDisplayType == specialType || bonus->specialDisplayType == BOTH;
    showMembers(this, isSpecial, {"_specialNode"});
    showMembers(this, !isSpecial, {"_normalNode"});
}

}  // namespace talvek::parts
