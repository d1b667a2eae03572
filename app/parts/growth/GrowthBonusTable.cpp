/*
 * Fills the numbered label rows of a layout with a character's bonuses and previews what they
 * would become. `bind` comes first and collects the labels, `showCurrent` then fixes which bonus
 * holds which row and the value to compare with, and `showChanged` may follow as often as the
 * preview changes. The rows carry this state from call to call, so a new character needs
 * `showCurrent` again.
 */
#include "app/parts/growth/GrowthBonusTable.h"

#include "app/parts/BuilderPart.h"
#include "engine/base/Text.h"

namespace talvek::parts {

namespace {
constexpr float OUTLINE = 2;
}

void GrowthBonusTable::bind(const BuilderNode* layout, int rowCount, Match match) {
    _match = match;
    for (int number = 1; number <= rowCount; ++number) {
        const auto labelOf = [&](const char* name) {
            auto* const label = layout->getVariableAs<Label*>(format("%s%d", name, number).c_str());
            BuilderPart::setBlackOutLine(label, OUTLINE);
            return label;
        };
        _rows.push_back({nullptr, 0, labelOf("bonus"), labelOf("bonusValue"), labelOf("bonusAfterValue")});
    }
}

void GrowthBonusTable::showCurrent(const Bonuses& bonuses) {
    for (size_t index = 0; index < _rows.size(); ++index) {
        Bonus& row = _rows[index];
        const CharacterBonus* const bonus = index < bonuses.size() ? bonuses[index] : nullptr;
        row.characterBonus = bonus;
        // The value that later previews are compared with; `showChanged` leaves it alone, so
        // trying several steps still compares with the present state.
        row.currentValue = bonus ? bonus->effectValue : 0;
        row.nameLabel->setString(bonus ? bonus->name : "");
        row.nameLabel->setTextColor(bonus ? Color4B::WHITE : Color4B::GREEN);
        row.nameLabel->setVisible(bonus);
        row.valueLabel->setString(bonus ? bonus->getEffectValueText() : "");
        row.valueLabel->setVisible(bonus);
        row.afterValueLabel->setTextColor(Color4B::GREEN);
        row.afterValueLabel->setVisible(false);
    }
}

GrowthBonusTable::Bonus* GrowthBonusTable::findRow(const CharacterBonus& bonus) {
    // Taken rows come before free ones.
    for (Bonus& row : _rows) {
        const CharacterBonus* const shown = row.characterBonus;
        // Rows are taken from the front, so the first free one proves that no later row holds this
        // kind.
        if (!shown) return &row;
        const bool isSameEffect = _match == Match::Logic || shown->effectType == bonus.effectType;
        if (shown->characterBonusLogicType == bonus.characterBonusLogicType && isSameEffect) return &row;
    }
    return nullptr;
}

void GrowthBonusTable::showChanged(const Bonuses& bonuses) {
    for (const CharacterBonus* const bonus : bonuses) {
        Bonus* const row = findRow(*bonus);
        // Null means that all rows are taken by other kinds; the bonus is then not shown.
        if (!row) continue;
        const bool isNew = !row->characterBonus;
        row->characterBonus = bonus;
        row->nameLabel->setString(bonus->name);
        row->nameLabel->setVisible(true);
        row->valueLabel->setVisible(!isNew);
        row->afterValueLabel->setString(bonus->getEffectValueText());
        // An unchanged bonus shows no second value: 5 against 5 hides it, 5 against 7 shows it.
        row->afterValueLabel->setVisible(isNew || bonus->effectValue != row->currentValue);
    }
    // Goes by position: 2 bonuses in 4 rows hide the rows at index 2 and 3.
    for (size_t index = bonuses.size(); index < _rows.size(); ++index)
        for (Label* const label : {_rows[index].nameLabel, _rows[index].valueLabel, _rows[index].afterValueLabel})
            label->setVisible(false);
}

}  // namespace talvek::parts
