/*
 * Carries out a training and keeps what hangs on it: the menus' levels, the limit gauge, the
 * rainbow's power and the tricks of companions. What a menu would bring in power, gauge and
 * monsters is kept in maps by the menu's address, and training books it for the one chosen, so the
 * menus must stay where they are between the two. Results gather in lastResult, which training and
 * setInjureDetail clear first. Injuries are only worked out here, not taken off the condition.
 */
#include "app/parameter/produce/ProduceTraining.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterId.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ThisRun.h"
#include "lib/StringUtil.h"

namespace talvek::parameter {

using master::LogicType;
using user::AcquaintanceCharacter;
using user::Menu;

namespace {

using RoleType = master::CharacterGroup::RoleType;

constexpr int32_t USES_PER_LEVEL = 3;
// Chances in percent.
constexpr int MASTER_EVENT_CHANCE = 70, FIGHTING_SPIRIT_CHANCE = 20, JUDGE_EVENT_CHANCE = 70, POINTS_TRICK_CHANCE = 20;
constexpr int32_t INJURY_LOSS = -10;
constexpr float CRITICAL_INJURY_FACTOR = 3;

// Tells the levels gained.
int32_t levelUp(Menu& menu, int32_t levels) {
    // The level stays between 1 and MAX_LEVEL: with two levels to go, a rise of 5 tells 2.
    // Negative levels lower the menu and tell a negative number. Three uses are taken off each
    // time, however many levels were gained.
    const int32_t before = menu.level;
    menu.level = std::max(1, before + std::min(levels, Menu::MAX_LEVEL - before));
    menu.count = std::max(0, menu.count - USES_PER_LEVEL);
    return menu.level - before;
}

// What an injury costs beside spirit; null for nothing.
int32_t master::ExperimentPoint::*injuredPoints(int32_t trainingId) {
    switch (trainingId) {
        case 1:
        case 5: return &master::ExperimentPoint::dexterity;
        case 2:
        case 4: return &master::ExperimentPoint::strength;
        case 3: return &master::ExperimentPoint::agility;
        default: return nullptr;
    }
}

// The next level of one of the trickster's discounts; null when the one drawn is of no use.
const master::SkillDiscountDetail* drawDiscount(const AcquaintanceCharacter& trickster, const ProduceCharacter& characters) {
    const auto rows = rules().findCharacterSkillDiscountListByCharacterId(trickster.getCharacterId());
    float total = 0;
    for (const master::CharacterSkillDiscount* row : rows) total += row->rate;
    // Rates of 2 and 3 split the draw at 2: below it the first row is taken, from 2 on the second.
    // A row with a rate of 0 can't be drawn.
    const float draw = randomFloat() * total;
    float sum = 0;
    for (const master::CharacterSkillDiscount* row : rows) {
        sum += row->rate;
        if (sum <= draw) continue;
        const auto& useful = characters.canGetSkillDiscountList;
        // A discount of no use is not drawn again; the null makes the trick end in points instead.
        if (std::count(useful.begin(), useful.end(), rules().findSkillDiscount(row->discountId)) == 0) return nullptr;
        const master::SkillDiscountDetail* const held = characters.findSkillDiscount(row->discountId);
        return rules().findSkillDiscountDetail(row->discountId, held ? held->discountLevel + 1 : 1);
    }
    return nullptr;
}

// So many levels higher, as far as there are any.
const master::SkillDiscountDetail* raiseDiscount(const master::SkillDiscountDetail* detail, float levels) {
    // Tries the highest level first and comes down: from level 1 with 2.5 more it looks for 3,
    // then 2, then keeps the one it has. Less than one whole level changes nothing.
    for (; levels >= 1; --levels) {
        const int32_t level = int32_t(float(detail->discountLevel) + levels);
        if (const auto* higher = rules().findSkillDiscountDetail(detail->discount->discountId, level)) return higher;
    }
    return detail;
}

master::ExperimentPoint trickPoints(const AcquaintanceCharacter& trickster, float bonus, float wind) {
    const auto plain = master::ExperimentPoint::getTrickEventExperimentPoint(trickster.getCharacterParam()->trainingId);
    master::ExperimentPoint points = plain;
    points *= bonus / 100 + 1;
    // Wind is reckoned on the plain points, not on the raised ones, and rounds up: 10 plain points
    // with a bonus of 20 and a wind of 0.25 become 12 + 3 = 15.
    for (const auto field : POINT_FIELDS) points.*field += int32_t(std::ceil(wind * float(plain.*field)));
    return points;
}

// The main character's if it is of the group, else the best among the companions; 0 for none.
int32_t rarityInParty(const ProduceCharacter& characters, int32_t groupId) {
    const user::ProduceCharacter* const main = characters.mainProduceCharacter;
    // Goes before the companions even if one of them is rarer.
    if (main && main->master->characterGroup && main->master->characterGroup->characterGroupId == groupId)
        return main->rarityType;
    int32_t rarity = 0;
    for (const AcquaintanceCharacter* companion : characters.getStotyCharactersByGroupId(groupId))
        rarity = std::max(rarity, companion->character->rarityType);
    return rarity;
}

// The table's last row goes for all longer series.
const master::ProduceTataraContinuousTrainingCount* gaugeRange(int32_t trainingsInARow) {
    // With rows up to 5, a series of 8 tries 8, 7 and 6 before it finds row 5. Null remains for a
    // count of 0 or an empty table.
    for (; trainingsInARow > 0; --trainingsInARow)
        if (const auto* row = rules().findProduceTataraContinuousTrainingCount(trainingsInARow)) return row;
    return nullptr;
}

}  // namespace

// --- The chosen training.

void ProduceTraining::setTrick(const Menu& menu, ProduceCharacter* characters,
                               const std::shared_ptr<user::ProduceScript>& script) {
    std::vector<AcquaintanceCharacter*> tricksters;
    for (AcquaintanceCharacter* trainee : menu.trainees)
        if (trainee->isTrickable()) tricksters.push_back(trainee);
    if (tricksters.empty()) return;
    const AcquaintanceCharacter& trickster = *randomElement(tricksters);
    const auto bonus = [&](LogicType type) { return characters->findBonusEffectValue(trickster.getCharacterId(), type, false); };

    auto trick = std::make_unique<user::TrickParameter>();
    trick->eventCharacterId = trickster.getCharacterId();
    // A draw of up to 20 goes straight to points. Above it a discount is tried, and one that comes
    // back null turns into points as well.
    const auto* const discount = drawPercent() > POINTS_TRICK_CHANCE ? drawDiscount(trickster, *characters) : nullptr;
    if (discount) {
        trick->isTrueTrick = true;
        trick->skillDiscountDetail = raiseDiscount(discount, bonus(LogicType::TRICK_LEVEL));
        characters->addSkillDiscount(trick->skillDiscountDetail);
    } else {
        // The wind is asked for only here because the asking itself marks it for a notice; with a
        // discount it would be announced without having done anything.
        trick->experience = trickPoints(trickster, bonus(LogicType::TRICK_EXPERIENCE), useWeatherEffect(TrainingRainbow::WIND));
    }
    script->setTrickEventScript(std::move(trick));
}

void ProduceTraining::trainWith(AcquaintanceCharacter* trainee, ProduceCondition& condition, user::ProduceScript& script) {
    const master::Character& character = *trainee->getCharacterParam();
    lastResult.evaluationList.emplace_back(trainee, ProduceCalculator::addEvaluation(trainee, character.upEvaluation));
    if (trainee->isSpecialTagEnable()) {
        lastResult.cutInList.push_back(character.cutInImagePath);
        script.setSpecialTagEvent(trainee);
        ++specialTagRunCount;
    }
    if (trainee->getRoleType() == RoleType::MASTER && drawPercent() <= MASTER_EVENT_CHANCE) {
        script.setMasterEvent(trainee);
        // Drawn only once the master's event has come, so both together happen in about 14 of 100
        // cases, not 20.
        if (drawPercent() <= FIGHTING_SPIRIT_CHANCE) condition.setFightingSpiritTrigger(true);
    }
    if (trainee->getRoleType() == RoleType::JUDGE && drawPercent() <= JUDGE_EVENT_CHANCE)
        script._afterTraining.note(user::AfterTraining::JUDGE);
}

const user::TrainingResult& ProduceTraining::training(const Menu& chosen, ProduceCondition* condition,
                                                      const ProduceProgress* progress, ProduceCharacter* characters,
                                                      const std::shared_ptr<user::ProduceScript>& script) {
    lastResult = {};
    // Everything below works on the menu found here and not on the one passed in, since the maps
    // are keyed by address and the use has to be counted on the run's own menu.
    Menu* const menu = findMenu(chosen.getTrainingId());
    if (!ASSERTED(menu)) return lastResult;
    lastResult.staminaChange = -menu->staminaCost;

    // The use is counted first, whether or not a level follows. The third one brings a level, and
    // levelUp takes the three off again. While a storm is coming uses only add up: a count of 5
    // then rises to 6 afterwards, leaves 3, and the next training brings another level.
    if (++menu->count >= USES_PER_LEVEL && !progress->isCommingStorm() && menu->level < Menu::MAX_LEVEL) {
        levelUp(*menu, 1);
        script->setLevelupScript(menu->getTrainingId());
    }
    if (menu->stormFlag) script->_afterTraining.note(user::AfterTraining::STORM);
    for (AcquaintanceCharacter* trainee : menu->trainees) trainWith(trainee, *condition, *script);
    script->setCharacterCoolTimeScript(menu->trainees);

    updateLimitTrainingCondition(menu);
    if (rainbow) {
        const TrainingRainbow::Estimate& estimate = rainbow->addValueList[menu];
        updateRainbowPower(estimate.result, "", estimate.nextWeathers);
        if (isUnderRainbow() && rainbow->turn == 1) script->_afterTraining.note(user::AfterTraining::RAINBOW);
    }

    lastResult.experience = condition->addExperimentPoint(*menu);
    condition->addCurrentFitness(float(-menu->staminaCost));
    characters->setLevelUpSkillAcquaintanceCharacter(menu->trainees, &lastResult);
    if (trainingMonsterInfo) {
        // Has to be asked before the count is raised, or the first encounter would go unnoticed.
        if (trainingMonsterInfo->totalCount == 0) script->_afterTraining.note(user::AfterTraining::FIRST_MONSTER);
        trainingMonsterInfo->totalCount += trainingMonsterInfo->counts[menu];
    }
    return lastResult;
}

const user::TrainingResult& ProduceTraining::setInjureDetail(const master::TrainingMenu* row, const ProduceCondition* condition) {
    lastResult = {};
    lastResult.isInjury = true;
    lastResult.isFightingSpiritInjury = condition->fightingSpiritFlag;
    lastResult.condition = condition->fightingSpiritFlag ? 0 : -1;
    lastResult.isCritical = ProduceCalculator::isCritical();
    setInjureSlightly(row, condition);
    // Comes after setInjureSlightly because it multiplies what is there: minus 10 turns into minus
    // 30.
    if (lastResult.isCritical) lastResult.experience *= CRITICAL_INJURY_FACTOR;
    return lastResult;
}

void ProduceTraining::setInjureSlightly(const master::TrainingMenu* row, const ProduceCondition*) {
    lastResult.experience.spirit = INJURY_LOSS;
    if (const auto field = injuredPoints(row->trainingId)) lastResult.experience.*field = INJURY_LOSS;
}

// --- What stories do.

int32_t ProduceTraining::levelupTrainingMenu(int32_t trainingId, int32_t levels) {
    Menu* const menu = findMenu(trainingId);
    return menu ? levelUp(*menu, levels) : 0;
}

void ProduceTraining::levelupAllTrainingMenu() {
    for (Menu& menu : menus) levelUp(menu, 1);
}

std::vector<int32_t> ProduceTraining::levelupRandomTrainingMenu(int32_t count, int32_t levels) {
    // A menu leaves the candidates once drawn, so none is raised twice. With fewer than count
    // below the highest level, the list returned is shorter.
    std::vector<Menu*> candidates;
    for (Menu& menu : menus)
        if (menu.level < Menu::MAX_LEVEL) candidates.push_back(&menu);
    std::vector<int32_t> raised;
    while (int32_t(raised.size()) < count && !candidates.empty()) {
        Menu* const menu = randomElement(candidates);
        candidates.erase(std::find(candidates.begin(), candidates.end(), menu));
        levelUp(*menu, levels);
        raised.push_back(menu->getTrainingId());
    }
    return raised;
}

user::DraftResult ProduceTraining::getDraftResult(ProduceCondition* condition, const ProduceCharacter* characters) {
    const user::Judge* const judge = characters->getJudge();
    const auto* const row = judge ? judge->getProduceObservation(characters->getMainCharacterParam()->style) : nullptr;
    if (!row) return {};
    const user::DraftResult result{row->no, {row->strength, row->agility, row->dexterity, row->spirit}};
    condition->addExperimentPoint(result.experience);
    return result;
}

// --- Limit training.

void ProduceTraining::setLimitTrainingCondition(std::unique_ptr<LimitTrainingCondition> condition) {
    limitTrainingCondition = std::move(condition);
    if (!limitTrainingCondition) return;
    // Starts from 1 each time, so that the party's shares don't pile up when a condition is set
    // again: rows of 0.5 and 0.25 make 1.75. The run's party must be in place by now, as its
    // rarities decide the rows.
    limitTrainingCondition->coefficient = 1;
    const master::Produce* const course = rules().findProduceByProduceId(thisRun::progress().produceId);
    if (!course) return;
    for (const int32_t characterId : course->uniqueMobCharacterIds) {
        const int32_t rarity = rarityInParty(thisRun::characters(), master::groupIdOf(characterId));
        const auto* const row = rarity != 0 ? rules().findProduceTataraCharacterSpartaCoefficient(rarity) : nullptr;
        if (row) limitTrainingCondition->coefficient += row->coefficient;
    }
}

void ProduceTraining::setActiveLimitTrainingFlag(bool isActive) {
    if (!limitTrainingCondition) return;
    limitTrainingCondition->isActive = isActive;
    if (isActive)
        setLimitAllTrainingMenuExpBonus(false);
    else
        resetMenuExpBonus();
}

void ProduceTraining::addLimitConditionValue(int32_t amount) {
    if (!limitTrainingCondition) return;
    LimitTrainingCondition& gauge = *limitTrainingCondition;
    // The gauge moves in whole steps: 12.6 drops to 12 before 5 more make it 17. The change noted
    // is what has really gone in, so at the full or empty end it can be smaller than the amount.
    const float before = std::trunc(gauge.value);
    gauge.value = std::clamp(before + float(amount), 0.0f, LimitTrainingCondition::FULL);
    gauge.lastChangedValue = gauge.value - before;
}

void ProduceTraining::updateLimitTrainingCondition(const Menu* menu) {
    if (!limitTrainingCondition) return;
    LimitTrainingCondition& gauge = *limitTrainingCondition;
    if (!menu) {
        gauge.lastUpdate = LimitTrainingCondition::HALVED;
        // The cast cuts toward zero, so a gauge of 45 loses 22 and keeps 23.
        addLimitConditionValue(int32_t(-0.5f * gauge.value));
    } else if (gauge.isDue()) {
        // isFull has to be read before the next line empties the gauge.
        gauge.lastUpdate = gauge.isFull() ? LimitTrainingCondition::BURST : LimitTrainingCondition::USED;
        addLimitConditionValue(int32_t(-gauge.value));
    } else {
        gauge.lastUpdate = LimitTrainingCondition::ROSE;
        addLimitConditionValue(gauge.valueMap[menu]);
    }
    // Only trainings that raise the gauge make a series; halving or using it starts over from 0.
    gauge.count = gauge.lastUpdate == LimitTrainingCondition::ROSE ? gauge.count + 1 : 0;
}

int32_t ProduceTraining::calculateAddLimitTrainingValue(const Menu* menu) {
    if (!limitTrainingCondition) return 0;
    // One more than the count, since the training asked about would be the next in the series. The
    // value is drawn anew on each call, so two calls can differ for one menu.
    const auto* const range = gaugeRange(limitTrainingCondition->count + 1);
    const int draw = range ? randomInt(range->minUpValue, range->maxUpValue) : 0;
    // The draw rounds up once, then each addition rounds down: a draw of 7 with a coefficient of
    // 1.5 makes 11, and a companion worth 2.5 makes that 13.
    int32_t value = int32_t(std::ceil(float(draw) * limitTrainingCondition->coefficient));
    for (const AcquaintanceCharacter* trainee : menu->trainees) {
        if (!trainee->eventCharacterFlg) continue;
        if (const auto* row = rules().findProduceTataraRaritySpartaCoefficient(trainee->character->rarityType))
            value = int32_t(float(value) + row->coefficient);
    }
    if (!trainingMonsterInfo) return value;
    const auto* const row = rules().findProduceTataraKillEnemyCountBonus(trainingMonsterInfo->counts[menu]);
    return row ? int32_t(float(value) + row->bonus) : value;
}

void ProduceTraining::setLimitTrainingMenuExpBonus(Menu* menu, bool isFull) {
    using Type = master::Config::Type;
    if (isFull) menu->injuryPercentage = 0;
    const Type setting = isFull ? Type::SPECIAL_TRAINING_BONUS_LIMITS : Type::TRAINING_BONUS_LIMITS;
    std::vector<float> percentages = StringUtil::splitToFloat(rules().getConfigValue(setting).asString(), ',');
    // One percentage for each point field, in the order of POINT_FIELDS. A shorter list is filled
    // up with zeros and a longer one cut, so the index below stays within the fields.
    percentages.resize(std::size(POINT_FIELDS));
    menu->limitBonusExperience = std::make_shared<master::ExperimentPoint>();
    // The percentage is taken of the sum of all fields, not of its own: 20 percent for a menu that
    // gives 45 in all add 9. The menu's experience must therefore be settled before.
    for (size_t i = 0; i < percentages.size(); ++i)
        (*menu->limitBonusExperience).*POINT_FIELDS[i] =
            int32_t(std::lround(percentages[i] * float(sumOf(menu->experience)) / 100));
}

void ProduceTraining::setLimitAllTrainingMenuExpBonus(bool isFull) {
    for (Menu& menu : menus) setLimitTrainingMenuExpBonus(&menu, isFull);
}

void ProduceTraining::resetMenuExpBonus() {
    for (Menu& menu : menus) menu.limitBonusExperience = nullptr;
}

// --- Weather.

float ProduceTraining::useWeatherEffect(TrainingRainbow::Weather weather) {
    const float value = rainbow ? rainbow->getWeatherEffectValue(weather) : 0;
    if (value <= 0) return 0;
    // Asking has an effect, so this is not for just looking: call it where the weather is really
    // applied. A value of 0 leaves no mark.
    rainbow->weatherNotifyReserved[weather] = true;
    return value;
}

void ProduceTraining::calculateRainbowPower(const Menu* menu) const {
    // Changes the rainbow although the method is const, as that covers only the pointer. Training
    // books what is stored here, so the estimate has to be made again when the menu changes.
    if (ASSERTED(menu) && rainbow) rainbow->addValueList[menu] = rainbow->estimate(*menu);
}

void ProduceTraining::calculateRainbowPowerAll() const {
    for (const Menu& menu : menus) calculateRainbowPower(&menu);
}

void ProduceTraining::applyOverflowRainbowPower(TrainingRainbow::Power& add) const {
    if (rainbow) rainbow->shareOverflow(add);
}

void ProduceTraining::updateRainbowPower(const TrainingRainbow::Power& add, const std::string& adverb,
                                         const std::vector<int32_t>& candidates) const {
    if (rainbow) rainbow->addPower(add, adverb, candidates);
}

}  // namespace talvek::parameter
