/*
 * Turns table rows and built-in constants into the lists that the type lookups search. Elements
 * and styles come from rows through their `read` methods, while `fillStatuses` copies the three
 * constant arrays below into the status lists. An element's row says nothing of strengths and
 * weaknesses, so `setAffinities` has to run once the elements are loaded and before `getAffinity`
 * is asked. Two of the arrays are tied to their types by position alone, which makes the order of
 * their rows part of the data.
 */
#include "app/parameter/master/StatusTables.h"

#include <iterator>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Localized.h"

namespace talvek::parameter::master {

namespace {
// The identifiers and the text tags differ: AGILITY shows the TECHNIQUE text, DEXTERITY the BODY
// text and SPIRIT the MIND text. Go by the pairs here, not by the names.
constexpr struct {
    EffectStatusType type;
    Localized::Tag name;
} EFFECT_STATUSES[] = {
    {EffectStatusType::STRENGTH, Localized::STRENGTH},
    {EffectStatusType::AGILITY, Localized::TECHNIQUE},
    {EffectStatusType::DEXTERITY, Localized::BODY},
    {EffectStatusType::SPIRIT, Localized::MIND},
};

// Each row carries its type, so the order is free. NONE has no row, so a search for it matches
// nothing. EFFECT_RESISTANCE and EFFECT_HIT_RATE are worded as evading and landing weakening
// effects, not attacks in general.
constexpr struct {
    BattleStatusType type;
    const char* name;
    const char* description;
} BATTLE_STATUSES[] = {
    {BattleStatusType::HP, "HP", "쓰러지기 전까지의 체력 증가"},
    {BattleStatusType::ATTACK, "공격력", "상대방이 받는 데미지 증가"},
    {BattleStatusType::DEFENSE, "방어력", "피격 시 데미지 감소"},
    {BattleStatusType::SPEED, "민첩", "턴을 빠르게 획득할 수 있음"},
    {BattleStatusType::CRITICAL_RATE, "치명타 확률", "치명타가 발생할 확률 증가"},
    {BattleStatusType::CRITICAL_DAMAGE, "치명타 데미지", "치명타 발생 시 데미지 증가"},
    {BattleStatusType::EFFECT_RESISTANCE, "회피율", "상대의 약체 효과를 회피할 확률 증가"},
    {BattleStatusType::EFFECT_HIT_RATE, "명중률", "상대에게 약체 효과를 명중시킬 확률 증가"},
};

// White marks UNKNOWN and the two general entries BUF and DEBUF, which have neither a timing nor
// an icon name.
constexpr Color3B PLAIN(255, 255, 255);
constexpr Color3B BUFF(255, 120, 110);
// Sets INVINCIBLE and REFLECT apart from the other buffs.
constexpr Color3B STRONG_BUFF(255, 85, 12);
constexpr Color3B DEBUFF(170, 231, 254);
using Timing = StatusEffect::Timing;

// By type. The icon's name ends as given here; some effects have none of their own.
constexpr struct {
    const char* name;
    const char* label;
    // Timed debuffs at the end of a turn use TURN_END_FIRST and buffs TURN_END, so the debuffs go
    // before the buffs. HEAL is alone in TURN_START_FIRST and so comes before DAMAGE, BURN and
    // BOMB. NONE is for entries without a place in that order, such as GAUGE_UP.
    Timing timing;
    // True for exactly those effects before DEBUF whose timing is not NONE. GAUGE_UP and
    // SKILL_CHARGE_DOWN are therefore false although they are buffs.
    bool interruptible;
    // Follows whether the effect helps the fighter, not the UP or DOWN in its name:
    // SKILL_CHARGE_DOWN shortens the wait for a skill and is a buff, while MISS_UP is a debuff.
    Color3B color;
    const char* icon;
} STATUS_EFFECTS[] = {
    {"UNKNOWN", "", Timing::NONE, false, PLAIN, ""},
    {"BUF", "강화효과", Timing::NONE, false, PLAIN, ""},
    {"ATTACK_UP", "공격력 업", Timing::TURN_END, true, BUFF, "attackUp"},
    {"DEFENSE_UP", "방어력 업", Timing::TURN_END, true, BUFF, "defenseUp"},
    {"SPEED_UP", "속도 업", Timing::TURN_END, true, BUFF, "speedUp"},
    {"GAUGE_UP", "게이지 증가", Timing::NONE, false, BUFF, ""},
    {"CRITICAL_DAMAGE_UP", "치명타 데미지 증가", Timing::TURN_END, true, BUFF, ""},
    {"CRITICAL_RATE_UP", "치명타 확률 증가", Timing::TURN_END, true, BUFF, "criticalRateUp"},
    {"CRITICAL_RESISTANCE_UP", "치명타 피격 확률 감소", Timing::TURN_END, true, BUFF, "criticalResistanceUp"},
    {"SHIELD", "보호막", Timing::TURN_END, true, BUFF, "shield"},
    {"INVINCIBLE", "무적", Timing::TURN_END, true, STRONG_BUFF, "invincible"},
    {"IMMUNITY", "면역", Timing::TURN_END, true, BUFF, "immunity"},
    {"COUNTER", "반격", Timing::TURN_END, true, BUFF, "counter"},
    {"REFLECT", "반사", Timing::TURN_END, true, STRONG_BUFF, "reflect"},
    {"PATIENT", "인내", Timing::TURN_END, true, BUFF, "patient"},
    {"SACRIFICE", "희생", Timing::TURN_END, true, BUFF, "sacrifice"},
    {"HEAL", "HP 자동회복", Timing::TURN_START_FIRST, true, BUFF, "heal"},
    {"REBORN", "영혼 수호", Timing::TURN_END, true, BUFF, "reborn"},
    {"SKILL_CHARGE_DOWN", "스킬 재사용 대기시간 감소", Timing::NONE, false, BUFF, "skillChargeDown"},
    {"DEBUF", "약화 효과", Timing::NONE, false, PLAIN, ""},
    {"ATTACK_DOWN", "공격력 감소", Timing::TURN_END_FIRST, false, DEBUFF, "attackDown"},
    {"DEFENSE_DOWN", "방어력 감소", Timing::TURN_END_FIRST, false, DEBUFF, "defenseDown"},
    {"SPEED_DOWN", "속도 감소", Timing::TURN_END_FIRST, false, DEBUFF, "speedDown"},
    {"GAUGE_DOWN", "게이지 감소", Timing::NONE, false, DEBUFF, ""},
    {"CRITICAL_RATE_DOWN", "치명타 확률 감소", Timing::TURN_END_FIRST, false, DEBUFF, ""},
    {"CRITICAL_DAMAGE_DOWN", "치명타 데미지 감소", Timing::TURN_END_FIRST, false, DEBUFF, ""},
    {"CRITICAL_RESISTANCE_DOWN", "치명타 피격 확률 증가", Timing::TURN_END_FIRST, false, DEBUFF, ""},
    {"MISS_UP", "미스 확률 증가", Timing::TURN_END_FIRST, false, DEBUFF, "missUp"},
    {"SKILL_CHARGE_UP", "스킬 재사용 대기시간 증가", Timing::NONE, false, DEBUFF, "skillChargeUp"},
    {"STUN", "기절", Timing::TURN_START, false, DEBUFF, "stun"},
    {"FREEZE", "동결", Timing::TURN_START, false, DEBUFF, "freeze"},
    {"SLEEP", "수면", Timing::TURN_START, false, DEBUFF, "sleep"},
    {"PROVOKE", "도발", Timing::TURN_START, false, DEBUFF, "provoke"},
    {"DAMAGE", "독", Timing::TURN_START, false, DEBUFF, "damage"},
    {"BURN", "화상", Timing::TURN_START, false, DEBUFF, "burn"},
    {"BOMB", "폭발", Timing::TURN_START, false, DEBUFF, "bomb"},
    {"INTERRUPT_BUF", "강화 방해", Timing::TURN_END_FIRST, false, DEBUFF, "interruptBuf"},
    {"INTERRUPT_HEAL", "회복 방해", Timing::TURN_END_FIRST, false, DEBUFF, "interruptHeal"},
    {"INTERRUPT_REBORN", "부활 방해", Timing::TURN_END_FIRST, false, DEBUFF, "interruptReborn"},
    {"SILENCE", "침묵", Timing::TURN_START, false, DEBUFF, "silence"},
    {"FORGET", "망각", Timing::TURN_START, false, DEBUFF, "forget"},
    {"BRAND", "각인", Timing::TURN_START, false, DEBUFF, "brand"},
};
// Catches a row that was added or dropped without its enum value, but not two rows that changed
// places. A new effect must go to the same position in both lists.
static_assert(std::size(STATUS_EFFECTS) == size_t(StatusEffect::Type::NUM));

// Strong against, weak against: by the element's place in its table.
constexpr struct { int32_t advantage, disadvantage; } AFFINITIES[] = {{3, 2}, {1, 4}, {4, 1}, {2, 3}, {0, 0}};
}  // namespace

// Leaves `advantage` and `disadvantage` at zero; `setAffinities` fills them later.
void Element::read(const VariantMap& row, const Data&) {
    elementType = rowEnum<Type>(row, "elementType");
    name = rowText(row, "name");
    imagePath = rowText(row, "imagePath");
}

void Style::read(const VariantMap& row, const Data&) {
    styleType = rowEnum<StyleType>(row, "styleType");
    name = rowText(row, "name");
    imagePath = rowText(row, "imagePath");
}

// Seen from the striking element. With the elements in enum order, RED has advantage 3 and
// disadvantage 2, so it is STRONG against GREEN, WEAK against BLUE and NEUTRAL against RED, YELLOW
// and WHITE.
int32_t Element::getAffinity(const Element& other) const {
    if (other.elementType == advantage) return STRONG;
    return other.elementType == disadvantage ? WEAK : NEUTRAL;
}

// Static, so it searches the shared rules rather than an object's own data. A type without a row
// takes the branch with the empty text.
std::string BattleStatus::getName(BattleStatusType type) {
    const BattleStatus* status = rules().findBattleStatusByType(type);
    return ASSERTED(status) ? status->name : "";
}

// The enum's number is part of the file name: ATTACK is 2 and gives `common_status_text_2_m.png`.
// Renumbering `BattleStatusType` would pick other images.
std::string BattleStatus::getTextSpriteFilePath() const {
    return format("2d/common/text/common_status_text_%d_m.png", int(type));
}

std::string BattleStatus::getBigTextSpriteFilePath() const {
    return format("2d/common/text/common_status_text_%d_l.png", int(type));
}

const Element* StatusTables::findElementByType(Element::Type type) const {
    return findFirst(_elements, [=](const Element& element) { return element.elementType == type; });
}

// Compares plain numbers, because `StyleType` names no values of its own.
const Style* StatusTables::findStyleByType(int32_t type) const {
    return findFirst(_styles, [=](const Style& style) { return int32_t(style.styleType) == type; });
}

const EffectStatus* StatusTables::findEffectStatusByType(EffectStatusType type) const {
    return findFirst(_effectStatuses, [=](const EffectStatus& status) { return status.type == type; });
}

const BattleStatus* StatusTables::findBattleStatusByType(BattleStatusType type) const {
    return findFirst(_battleStatuses, [=](const BattleStatus& status) { return status.type == type; });
}

// Searches by the stored type instead of using the number as an index, so a number outside the
// enum matches no entry rather than reading past the list.
const StatusEffect* StatusTables::findStatusEffectByType(int32_t type) const {
    return findFirst(_statusEffects, [=](const StatusEffect& effect) { return int32_t(effect.type) == type; });
}

// Appends without clearing, so it must run once on empty lists. A second call would double the
// entries and number the new effects from 42, the value of NUM.
void StatusTables::fillStatuses() {
    // The text is looked up here and stored, so a later change of language does not reach these
    // names.
    for (const auto& row : EFFECT_STATUSES) _effectStatuses.push_back({row.type, localized(row.name)});
    for (const auto& row : BATTLE_STATUSES) _battleStatuses.push_back({row.type, row.name, row.description});
    // The list's size before each push is the row's index and becomes its type: ATTACK_UP is the
    // third row, is added when the size is 2, and gets type 2. An empty icon name still gives a
    // path, ending in `battle_status_icon_.png`.
    for (const auto& row : STATUS_EFFECTS)
        _statusEffects.push_back({StatusEffect::Type(_statusEffects.size()), row.name, row.label, row.color,
                                  format("2d/battle/battle_status_icon_%s.png", row.icon), row.timing, row.interruptible});
}

// Goes by the position in `_elements`, not by `elementType`, so the table must list RED, BLUE,
// GREEN, YELLOW, WHITE in that order. The pairs mirror each other: RED is strong against GREEN,
// and GREEN weak against RED. WHITE's zeros match no named type, which leaves it neutral to all
// five.
void StatusTables::setAffinities() {
    // The smaller size bounds the loop, so a short table is not overrun and elements past the
    // fifth keep their zeros.
    for (size_t i = 0; i < std::min(_elements.size(), std::size(AFFINITIES)); ++i) {
        _elements[i].advantage = Element::Type(AFFINITIES[i].advantage);
        _elements[i].disadvantage = Element::Type(AFFINITIES[i].disadvantage);
    }
}

}  // namespace talvek::parameter::master
