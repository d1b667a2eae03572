/*
 * Builds fighters from the master tables and answers what their runes add. The constructors and
 * both `setEnemy` go through `setCharacter`, which takes statuses from the level curves and skills
 * from the character's defaults, then has `updateRank` rate the result. A quest enemy next gets
 * its own skills and runes. Rune bonuses are not written into the statuses: `getStatusRune` works
 * them out from `runeSlots` at each call, so changing runes needs no recalculation here.
 */
#include "app/parameter/user/BattleCharacter.h"

#include <algorithm>
#include <map>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"

namespace talvek::parameter::user {

using master::BattleStatusType;

namespace {
constexpr int MIN_LEVEL = 1;
// Where a status reaches its highest value.
constexpr int MAX_LEVEL = 99;

// By battle status, from `HP` on.
constexpr float BattleCharacterData::*STATUSES[] = {
    &BattleCharacterData::hp,
    &BattleCharacterData::attack,
    &BattleCharacterData::defense,
    &BattleCharacterData::speed,
    &BattleCharacterData::criticalHitRate,
    &BattleCharacterData::criticalHitDamage,
    &BattleCharacterData::effectResistance,
    &BattleCharacterData::effectHitRate,
};

// Guards the index into `STATUSES`, which is the type's number less 1. A new status needs its
// entry there, in the same order, and a wider range here.
bool isStatus(BattleStatusType type) { return type >= BattleStatusType::HP && type <= BattleStatusType::EFFECT_HIT_RATE; }

// A straight line up to the middle value and another one behind it. Either may be missing.
float valueAtLevel(const master::CharacterStatus& curve, int level) {
    // With 100 at level 1, 200 at a middle level of 51 and 440 at level 99, level 26 gives 100 +
    // 25/50 * 100 = 150 and level 75 gives 200 + 24/48 * 240 = 320. Levels above 99 are not capped
    // but follow the second line further.
    const auto between = [](float from, float to, int step, int steps) {
        return from + float(step) / float(steps) * (to - from);
    };
    if (level > curve.middleLevel) {
        // Here, and at the check for `MIN_LEVEL`, the line would have no length and the division
        // no valid divisor.
        if (curve.middleLevel >= MAX_LEVEL) return float(curve.maxValue);
        return between(float(curve.middleValue), float(curve.maxValue), level - curve.middleLevel, MAX_LEVEL - curve.middleLevel);
    }
    if (curve.middleLevel <= MIN_LEVEL) return float(curve.middleValue);
    return between(float(curve.minValue), float(curve.middleValue), level - MIN_LEVEL, curve.middleLevel - MIN_LEVEL);
}

// Adds up what raises a status.
struct Increase {
    // Percentages are summed, not compounded: 10 and 15 make 25.
    int fixed = 0;
    int percent = 0;
    void add(master::Rune::CalcType calcType, int value) {
        if (calcType == master::Rune::CalcType::NONE) return;
        (calcType == master::Rune::CalcType::PERCENT ? percent : fixed) += value;
    }
};

constexpr const char* RANK_LETTERS[] = {"g", "f", "e", "d", "c", "b", "a", "s", "ss"};
constexpr int RANK_S = 8;
constexpr int RANK_SS = 9;
constexpr int LAST_GREEN_RANK = 6;

// Unknown grades count as the lowest.
const char* rankLetter(master::Rank rank, int highest = RANK_SS) {
    const int grade = int(rank);
    return RANK_LETTERS[grade >= 1 && grade <= highest ? grade - 1 : 0];
}
}  // namespace

BattleCharacterLog::ProduceCharacter::ProduceCharacter(const std::string& text, int32_t slot_) : slot(slot_) {
    std::vector<int64_t> values = StringUtil::splitToLong(text, ',');
    // Fills short texts up with 0 and drops surplus values: "101,4,60" gives character 101, rarity
    // 4, level 60, and 0 for the owner and the awakenings.
    values.resize(5);
    characterId = values[0];
    rarityType = int32_t(values[1]);
    level = int32_t(values[2]);
    ownerKey = values[3];
    awakenCount = int32_t(values[4]);
}

float BattleCharacterData::getStatus(BattleStatusType type) const { return isStatus(type) ? this->*STATUSES[int(type) - 1] : 0; }

void BattleCharacterData::setStatus(BattleStatusType type, float value) {
    if (isStatus(type)) this->*STATUSES[int(type) - 1] = value;
}

// The pointer leads into `skills` and is lost when that list grows, shrinks or is replaced.
const BattleCharacterSkill* BattleCharacterData::getSkill(int skillSlotType) const {
    for (const BattleCharacterSkill& entry : skills)
        if (entry.skillSlotType == skillSlotType) return &entry;
    return nullptr;
}

float BattleCharacterData::findEventBonusValueByEventId(int eventId) const {
    for (const EventBonus& bonus : eventBonuses)
        if (bonus.eventId == eventId) return bonus.eventBonus;
    return 0;
}

// Call it once statuses and skills are complete, and again after changing them, since `setStatus`
// doesn't. If no row is found, `rank` keeps its old value.
void BattleCharacterData::updateRank() {
    const int points = CharacterBonusCalculator::getEvaluationPoint(this);
    produceTotalRank = master::findHighest(rules().getProduceTotalRanks(), &master::ProduceTotalRank::minAssessmentPoint,
                                           [=](const master::ProduceTotalRank& row) { return row.minAssessmentPoint < points; });
    if (ASSERTED(produceTotalRank)) rank = produceTotalRank->rank;
}

// `setEnemy` leaves this id in place, so tell enemies by `ownerType`.
BattleCharacter::BattleCharacter() { userId = player().auth.userId; }

// Fills at once, before `parameterSetter` or `parameterHook` can be set. To use either, start from
// the empty constructor and call `setCharacter` afterwards.
BattleCharacter::BattleCharacter(const master::Character* character, int level) : BattleCharacter() {
    setCharacter(character, level);
}

BattleCharacter::BattleCharacter(const master::Character* character, int level, std::vector<BattleCharacterSkill> learnedSkills)
    : BattleCharacter(character, level) {
    skills = std::move(learnedSkills);
    // The first rating was made with the default skills.
    updateRank();
}

void BattleCharacter::setCharacter(const master::Character* character, int level) {
    (void)ASSERTED(!master);
    master = character;
    ownerType = OWN;
    clearRune();
    // Without a character the fighter has no master and no runes, but its name, statuses, skills
    // and rank stay as they were.
    if (!ASSERTED(character)) return;
    if (parameterSetter)
        parameterSetter(this, level);
    else
        setParameter(character->statuses, level);
    // A name given beforehand wins over the character's.
    if (name.empty()) name = character->name;
    skills.clear();
    for (const master::DefaultSkill* entry : character->defaultSkills)
        skills.push_back({rules().findSkill(entry->skillId), entry->skillLevel, entry->slot});
    updateRank();
}

void BattleCharacter::setParameter(const std::vector<const master::CharacterStatus*>& rows, int level) {
    (void)ASSERTED(level >= MIN_LEVEL);
    for (const master::CharacterStatus* row : rows)
        if (row->battleStatus) setStatus(row->battleStatus->type, valueAtLevel(*row, level));
    // Runs after the last status is set, so it can adjust them all. A `parameterSetter` bypasses
    // it unless it calls `setParameter` itself.
    if (parameterHook) parameterHook(this);
}

void BattleCharacter::setEnemy(const master::PvpEnemy* enemy) {
    setCharacter(rules().findCharacterById(enemy->characterId), enemy->level);
    // Must follow `setCharacter`, which sets `OWN`.
    ownerType = SUPPORTER_OR_ENEMY;
}

void BattleCharacter::setEnemy(const master::QuestStageEnemy* enemy) {
    setCharacter(rules().findCharacterById(enemy->characterId), enemy->level);
    ownerType = SUPPORTER_OR_ENEMY;
    swapEnemySkills(rules().findQuestStageEnemySkills(enemy));
    for (const master::EnemyRune* worn : rules().findQuestStageEnemyRunes(enemy)) setRune(worn->rune);
}

void BattleCharacter::swapEnemySkills(const std::vector<const master::EnemySkill*>& enemySkills) {
    if (enemySkills.empty()) return;
    for (const master::EnemySkill* enemySkill : enemySkills) {
        // Searched anew for each row, as adding and erasing invalidate iterators. With skills in
        // slots 1, 2 and 3, a row for slot 2 replaces, one for slot 4 adds, and one for slot 3
        // with skill id 0 removes, which leaves 1, 2 and 4.
        const auto replaced = std::find_if(skills.begin(), skills.end(), [=](const BattleCharacterSkill& entry) {
            return entry.skillSlotType == enemySkill->slot;
        });
        const master::Skill* skill = rules().findSkill(enemySkill->skillId);
        if (enemySkill->skillId != 0 && replaced != skills.end())
            *replaced = {skill, enemySkill->level, enemySkill->slot};
        else if (enemySkill->skillId != 0)
            skills.push_back({skill, enemySkill->level, enemySkill->slot});
        else if (replaced != skills.end())
            skills.erase(replaced);
    }
    updateRank();
}

const master::Skill* BattleCharacter::getLeaderSkill() const {
    for (const BattleCharacterSkill& entry : skills)
        if (entry.skill && entry.skill->skillType == master::Skill::TYPE_LEADER) return entry.skill;
    return nullptr;
}

// Adds without looking whether a leader skill is there, and doesn't rate the fighter anew. Meant
// for a list that lacks one, so call it once.
void BattleCharacter::addLeaderSkill() {
    if (!master) return;
    for (const master::DefaultSkill* entry : master->defaultSkills) {
        const master::Skill* skill = rules().findSkill(entry->skillId);
        if (skill && skill->skillType == master::Skill::TYPE_LEADER) return skills.push_back({skill, entry->skillLevel, 0});
    }
}

float BattleCharacter::getStatusRune(BattleStatusType type) const {
    Increase increase;
    const auto addOption = [&](const Rune::Option& option) {
        if (option.battleStatusType == type) increase.add(option.calcType, option.effectValue);
    };
    for (const auto& rune : runeSlots) {
        if (!rune) continue;
        addOption(rune->mainOption);
        for (const Rune::Option& option : rune->subOptions) addOption(option);
        addOption(rune->bonusOption);
    }
    for (const master::RuneSetEffect* set : getSetEffectList())
        if (master::RuneSetEffect::getBattleStatusType(set->runeType) == type)
            increase.add(set->setEffectCalcType, set->setEffectValue);

    if (!isStatus(type)) return float(increase.fixed);
    // The later statuses are percentages themselves.
    if (type > BattleStatusType::SPEED) return float(increase.fixed + increase.percent);
    // With an attack of 1000, a fixed 50 and percentages of 10 and 15 this gives 50 + 1000 * 25 /
    // 100 = 300. The base is the status without runes, so runes don't raise each other.
    return float(increase.fixed) + getStatus(type) * float(increase.percent) / 100;
}

std::vector<const master::RuneSetEffect*> BattleCharacter::getSetEffectList() const {
    std::map<master::RuneType, int> counts;
    for (const auto& rune : runeSlots)
        if (rune && rune->master) ++counts[rune->master->runeType];
    std::vector<const master::RuneSetEffect*> sets;
    for (const auto& [type, count] : counts) {
        const master::RuneSetEffect* set = rules().findRuneSetEffect(type);
        // Whole division counts complete sets: five runes with a `setCount` of 2 give two entries,
        // and the fifth rune nothing. The check also keeps a count of 0 from being a divisor.
        if (set && set->setCount >= 1) sets.insert(sets.end(), count / set->setCount, set);
    }
    return sets;
}

// Leaves each rune's `useFlag` alone, unlike `releaseRune`.
void BattleCharacter::clearRune() { runeSlots = {}; }

void BattleCharacter::setRune(std::shared_ptr<Rune> rune) {
    const int position = rune->positionNo;
    // Positions count from 1. A rune that is already in its slot has to stop here: `releaseRune`
    // would clear the `useFlag` that `equipRune` has just set.
    if (position < 1 || position > Rune::POSITION_COUNT || runeSlots[position - 1] == rune) return;
    releaseRune(position);
    runeSlots[position - 1] = std::move(rune);
}

void BattleCharacter::releaseRune(int position) {
    if (position < 1 || position > Rune::POSITION_COUNT || !runeSlots[position - 1]) return;
    // Cleared while the slot still holds the rune, which may live on with other owners.
    runeSlots[position - 1]->useFlag = false;
    runeSlots[position - 1] = nullptr;
}

void BattleCharacter::equipRune(int64_t userRuneId) {
    const std::shared_ptr<Rune> rune = player().findRuneById(userRuneId);
    if (!rune) return;
    rune->useFlag = true;
    setRune(rune);
}

std::string BattleCharacter::getRankSprite(master::Rank rank) {
    return format("2d/common/icon/common_icon_rank_%s.png", rankLetter(rank));
}

// There is no large icon for SS.
std::string BattleCharacter::getRankLargeSprite(master::Rank rank) {
    return format("2d/common/icon/common_rank_icon_%s_m.png", rankLetter(rank, RANK_S));
}

std::string BattleCharacter::getRankChar(master::Rank rank) { return rankLetter(rank); }

std::string BattleCharacter::getRankCharUpper(master::Rank rank) {
    std::string letters = rankLetter(rank);
    // Works for small letters from a to z only, which is all that `RANK_LETTERS` holds.
    for (char& letter : letters) letter = char(letter - 'a' + 'A');
    return letters;
}

std::string BattleCharacter::getFontByRank(master::Rank rank) {
    // Grades 1 to 6 are the letters g to b; a, s and ss are gold.
    const bool green = int(rank) >= 1 && int(rank) <= LAST_GREEN_RANK;
    return green ? "2d/font/font_01_green-export.fnt" : "2d/font/font_01_gold-export.fnt";
}

}  // namespace talvek::parameter::user
