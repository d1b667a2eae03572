/*
 * Fills one bonus line from master data and can mark its name or value as changed. Marking only
 * restyles labels that are there already, so it works in any order with setCharacterBonus().
 */
#include "app/parts/character/ProduceCharacterBonusLabel.h"

#include "app/parameter/master/Data.h"
#include "engine/text/Label.h"

namespace talvek::parts {

namespace {

// The new size is one below that of `measure`, which may be the label itself. With a left label of
// 20, marking the right one alone gives it 19.
void emphasize(Label* label, const Label* measure) {
    label->setTextColor(Color4B(0, 255, 0, 255));
    label->setFontSize(measure->fontSize() - 1);
}

}  // namespace

bool ProduceCharacterBonusLabel::init() {
    return BuilderPart::init("ccbi/parts/produceCharacter/ProduceCharacterBonusInfoLabel.ccbi");
}

void ProduceCharacterBonusLabel::setCharacterBonus(const parameter::master::CharacterBonus* bonus) {
    layout()->setLabelText("leftLabel", bonus->name);
    layout()->setLabelText("rightLabel", bonus->getEffectValueText());
}

void ProduceCharacterBonusLabel::setColorLeftLabel() {
    auto* const left = layout()->getVariableAs<Label*>("leftLabel");
    emphasize(left, left);
}

void ProduceCharacterBonusLabel::setColorRightLabel() {
    emphasize(layout()->getVariableAs<Label*>("rightLabel"), layout()->getVariableAs<Label*>("leftLabel"));
}

// Each call adds another arrow, so call it once per label.
void ProduceCharacterBonusLabel::addUpArrow() {
    layout()
        ->getVariable("component")
        ->addChild(BuilderNode::createFromFile("ccbi/parts/produceCharacter/animation/ProduceCharacterBonusUpArrow.ccbi"));
}

}  // namespace talvek::parts
