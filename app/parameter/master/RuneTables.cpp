/*
 * Keeps the fixed facts about rune types, reads the rune rows and answers lookups over them.
 * Names, list positions and raised statuses come from a constant table in the code, while images,
 * set effects and costs come from rows. Rune::read looks its image up at once, so the image paths
 * have to be read before the runes. The description of a set joins both sources, taking its
 * numbers from the row and its name from the constant table.
 */
#include "app/parameter/master/RuneTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Rune.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Korean.h"

namespace talvek::parameter::master {

namespace {
// A new RuneType needs a row here, or its name comes out empty and its display id as 0. The order
// of the rows doesn't matter, because findType searches by type; the order in lists comes from
// displayId.
constexpr struct {
    RuneType type;
    const char* name;
    int32_t displayId;
    BattleStatusType raised;
} RUNE_TYPES[] = {
    {RuneType::CRITICAL_DAMAGE, "치명타 데미지", 6, BattleStatusType::CRITICAL_DAMAGE},
    {RuneType::HP, "HP", 1, BattleStatusType::HP},
    {RuneType::CRITICAL_RATE, "치명타", 5, BattleStatusType::CRITICAL_RATE},
    {RuneType::SPEED, "민첩", 4, BattleStatusType::SPEED},
    {RuneType::ATTACK, "공격", 2, BattleStatusType::ATTACK},
    {RuneType::HP_DRAIN, "HP 흡수", 0, BattleStatusType::NONE},
    {RuneType::EVASION, "회피", 7, BattleStatusType::EFFECT_RESISTANCE},
    {RuneType::STUN, "기절", 9, BattleStatusType::NONE},
    {RuneType::DEFENSE, "방어", 3, BattleStatusType::DEFENSE},
    {RuneType::ACCURACY, "명중", 8, BattleStatusType::EFFECT_HIT_RATE},
    {RuneType::EXTRA_TURN, "추가 턴", 10, BattleStatusType::NONE},
};

// The return type is deduced because the struct of the table has no name. Null means that the type
// has no row, as for a RuneType of 0.
const auto* findType(RuneType type) {
    const auto* found =
        std::find_if(std::begin(RUNE_TYPES), std::end(RUNE_TYPES), [=](const auto& row) { return row.type == type; });
    return found != std::end(RUNE_TYPES) ? found : nullptr;
}
}  // namespace

void RuneImagePath::read(const VariantMap& row, const Data&) {
    runeType = rowEnum<RuneType>(row, "runeType");
    runeTypeImagePathS = rowText(row, "runeTypeImagePathS");
    runeTypeImagePathL = rowText(row, "runeTypeImagePathL");
    barImagePath = rowText(row, "barImagePath");
}

void Rune::read(const VariantMap& row, const Data& data) {
    runeId = rowInt(row, "runeId");
    runeType = rowEnum<RuneType>(row, "runeType");
    rarityType = rowInt(row, "rarityType");
    name = rowText(row, "name");
    salePrice = rowInt(row, "salePrice");
    // The rune keeps a pointer to the image row, so the image table must stay in place for as long
    // as the runes are used.
    imagePath = data.findRuneImagePath(runeType);
    (void)ASSERTED(imagePath);
}

void RuneSetEffect::read(const VariantMap& row, const Data&) {
    runeType = rowEnum<RuneType>(row, "runeType");
    setCount = rowInt(row, "setCount");
    // Has to be read before the value, since it decides whether that is multiplied by 100.
    setEffectCalcType = rowEnum<Rune::CalcType>(row, "setEffectCalcType");
    // A percentage comes as a rate.
    const float value = rowFloat(row, "setEffectValue") * (setEffectCalcType == Rune::CalcType::PERCENT ? 100 : 1);
    // The added half rounds to the nearest whole number. A rate of 0.35 becomes 35, then 35.5, and
    // is stored as 35; a product that falls just short, such as 11.9999, becomes 12.4999 and still
    // ends as 12.
    setEffectValue = VariantValue(value + 0.5f).asInt();
}

void RuneReleaseCost::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    cost = rowInt(row, "cost");
}

void RuneMainEnhanceOption::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    plusCount = rowInt(row, "plusCount");
    mainEffectCalcType = rowEnum<Rune::CalcType>(row, "mainEffectCalcType");
    mainBattleStatusType = rowEnum<BattleStatusType>(row, "mainBattleStatusType");
    // Stays as it was read, so 12 percent is 0.12 here, while a set effect holds 12. Anything that
    // shows both has to scale this one first.
    mainEffectValue = rowFloat(row, "mainEffectValue");
}

void RuneEnhanceCost::read(const VariantMap& row, const Data&) {
    rarityType = rowInt(row, "rarityType");
    plusCount = rowInt(row, "plusCount");
    cost = rowInt(row, "cost");
}

void EnemyRune::read(const VariantMap& row, const Data& data) {
    internalId = rowInt(row, "internalId");
    // A new rune is made on each read rather than the old one refilled, so whoever still shares
    // the earlier rune sees no change. It reads from the same row, which therefore carries the
    // rune's own columns next to internalId.
    rune = std::make_shared<user::Rune>();
    rune->read(row, data);
}

int32_t Rune::getDisplayId(RuneType type) {
    const auto* row = findType(type);
    // A 0 stands both for a type without a row and for HP_DRAIN, which has one.
    return row ? row->displayId : 0;
}

// Expects whole percent, not a rate: 12 gives "+12%". Only PERCENT gets a unit, so NONE looks the
// same as FIXED.
std::string Rune::getValueStr(int32_t value, CalcType calcType) {
    return sentence("+%d%s", value, calcType == CalcType::PERCENT ? "%" : "");
}

std::string Rune::getDescriptionText(RuneType type) {
    const RuneSetEffect* set = rules().findRuneSetEffect(type);
    if (!set) return "";
    const CalcType calcType = set->setEffectCalcType;
    // NONE is taken as a duration and gets the Korean word for seconds.
    const char* unit = calcType == CalcType::FIXED ? "" : calcType == CalcType::PERCENT ? "%" : "초";
    // Two attack runes that raise by 15 percent give "2개의 세트로", a line break and "공격15%증가". The
    // temporary string behind c_str() lives until the whole call is done.
    return format("%d개의 세트로\n%s%d%s증가", set->setCount, RuneSetEffect::getTypeStr(type).c_str(), set->setEffectValue, unit);
}

std::string Rune::getIconImagePath(int32_t positionNo) { return format("2d/common/icon/rune/icon_rune_%d_00.png", positionNo); }

std::string RuneSetEffect::getTypeStr(RuneType type) {
    const auto* row = findType(type);
    // Unlike the two other lookups by type, this one asserts that the type has a row.
    return ASSERTED(row) ? row->name : "";
}

BattleStatusType RuneSetEffect::getBattleStatusType(RuneType type) {
    const auto* row = findType(type);
    // NONE covers a type without a row as well as HP_DRAIN, STUN and EXTRA_TURN, so it can't tell
    // the two cases apart.
    return row ? row->raised : BattleStatusType::NONE;
}

const Rune* RuneTables::findRuneById(int32_t runeId) const {
    return findFirst(_runes, [=](const Rune& rune) { return rune.runeId == runeId; });
}

const RuneSetEffect* RuneTables::findRuneSetEffect(RuneType type) const {
    return findFirst(_runeSetEffects, [=](const RuneSetEffect& set) { return set.runeType == type; });
}

const RuneEnhanceCost* RuneTables::findRuneEnhanceCost(int32_t rarityType, int32_t plusCount) const {
    // Both numbers have to match exactly. There is no fallback to a lower level, so callers have
    // to expect null where the table has no row.
    return findFirst(_runeEnhanceCosts,
                     [=](const RuneEnhanceCost& cost) { return cost.rarityType == rarityType && cost.plusCount == plusCount; });
}

const RuneMainEnhanceOption* RuneTables::findRuneMainEnhanceOption(int32_t rarityType, int32_t plusCount, Rune::CalcType calcType,
                                                                   BattleStatusType statusType) const {
    return findFirst(_runeMainEnhanceOptions, [=](const RuneMainEnhanceOption& option) {
        // The calculation type is part of the key, so a fixed and a percentage option for the same
        // status, rarity and level can stand side by side.
        return option.rarityType == rarityType && option.plusCount == plusCount && option.mainEffectCalcType == calcType &&
               option.mainBattleStatusType == statusType;
    });
}

const RuneReleaseCost* RuneTables::findRuneReleaseCost(int32_t rarityType) const {
    return findFirst(_runeReleaseCosts, [=](const RuneReleaseCost& cost) { return cost.rarityType == rarityType; });
}

const RuneImagePath* RuneTables::findRuneImagePath(RuneType type) const {
    return findFirst(_runeImagePaths, [=](const RuneImagePath& path) { return path.runeType == type; });
}

}  // namespace talvek::parameter::master
