/*
 * Turns table rows into the bonuses that characters bring to a produce run, and writes a bonus's
 * value as text. Both kinds of condition look up their bonus once, while their own row is read,
 * and keep the pointer. The bonuses therefore have to be loaded and findable first, and must stay
 * where they are in memory afterwards.
 */
#include "app/parameter/master/CharacterBonusTables.h"

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"

namespace talvek::parameter::master {

namespace {
// The kinds whose value is a rate; `STATUS_BONUS` only for some of its effects.
constexpr int32_t RATE_BONUSES[] = {2, 4, 6, 7, 9, 10, 11, 12, 15, 17, 18, 20};
constexpr int32_t STATUS_BONUS = 3;
constexpr int32_t FIRST_RATE_EFFECT = 5;
constexpr int32_t LAST_RATE_EFFECT = 8;

// `STATUS_BONUS` is not in the list, so its effect type alone decides: with 5 or 8 it is a rate,
// with 4 or 9 it is not.
bool isRate(const CharacterBonus& bonus) {
    const int32_t type = bonus.characterBonusLogicType;
    if (type == STATUS_BONUS) return bonus.effectType >= FIRST_RATE_EFFECT && bonus.effectType <= LAST_RATE_EFFECT;
    return std::find(std::begin(RATE_BONUSES), std::end(RATE_BONUSES), type) != std::end(RATE_BONUSES);
}
}  // namespace

void CharacterBonus::read(const VariantMap& row, const Data&) {
    characterBonusId = rowInt(row, "characterBonusId");
    name = rowText(row, "name");
    description = rowText(row, "description");
    characterBonusLogicType = rowInt(row, "characterBonusLogicType");
    effectType = rowInt(row, "effectType");
    effectValue = rowFloat(row, "effectValue");
    specialDisplayType = rowInt(row, "specialDisplayType");
}

void CharacterBonusCondition::read(const VariantMap& row, const Data& data) {
    characterId = rowInt(row, "characterId");
    characterBonusId = rowInt(row, "characterBonusId");
    displayId = rowInt(row, "displayId");
    characterBonus = data.findCharacterBonusById(characterBonusId);
    level = int16_t(rowInt(row, "level"));
}

void MainCharacterBonusCondition::read(const VariantMap& row, const Data& data) {
    characterId = rowInt(row, "characterId");
    characterBonusId = rowInt(row, "characterBonusId");
    displayId = rowInt(row, "displayId");
    characterBonus = data.findCharacterBonusById(characterBonusId);
    awakenCount = int16_t(rowInt(row, "awakenCount"));
}

// A rate is already stored in percent and is not multiplied: 12.5 of kind 2 gives "12.5%". `%g`
// drops trailing zeros, so 10 gives "10%".
std::string CharacterBonus::getEffectValueText() const { return format("%g%s", double(effectValue), isRate(*this) ? "%" : ""); }

std::vector<const MainCharacterBonusCondition*> CharacterBonusTables::findMainCharacterBonusPtrListByCharacterGroupId(
    int32_t characterId) const {
    // Whole ids are compared, so the group id 1001 would not match the character 100101.
    return findAll(_mainCharacterBonusConditions,
                   [=](const MainCharacterBonusCondition& condition) { return condition.characterId == characterId; });
}

}  // namespace talvek::parameter::master
