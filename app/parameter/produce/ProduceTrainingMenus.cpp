// What the menus offer in a turn.

#include <algorithm>
#include <cmath>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter {

using master::LogicType;
using user::AcquaintanceCharacter;
using user::Menu;

namespace {

constexpr float FIGHTING_SPIRIT_COST = 0.7f, FIGHTING_SPIRIT_EFFECT = 1.25f;
// The fitness below which a training may hurt.
constexpr float NORMAL_SAFE_FITNESS = 60, RISKY_SAFE_FITNESS = 62;
// Caps the rate below certainty, so even a fitness of 0 leaves a chance of 1 in 100.
constexpr int32_t MAX_INJURY_PERCENTAGE = 99;
// Levels on top, for all menus and for the visitor's.
constexpr int32_t STORM_LEVELS = 1, VISITOR_LEVELS = 3;
// The evaluation from which a teammate at their favourite training gets the special tag.
constexpr int32_t SPECIAL_TAG_EVALUATION = 90;
constexpr double EFFECT_PER_TEAMMATE = 0.03;
// Floor of the condition factor, so bad form never cuts experience below a quarter.
constexpr float MIN_CONDITION_FACTOR = 0.25f;
constexpr int MAX_MONSTERS = 5;

bool isTeammate(const AcquaintanceCharacter* member) {
    return member->getRoleType() == master::CharacterGroup::RoleType::PLAYABLE;
}

bool hasRoom(const Menu& menu) { return menu.trainees.size() < Menu::MAX_TRAINEES; }

// The pointers lead into `menus` itself and keep its order, so they hold only while that vector is
// neither resized nor rebuilt.
template <class Test>
std::vector<Menu*> select(std::vector<Menu>& menus, Test test) {
    std::vector<Menu*> found;
    for (Menu& menu : menus)
        if (test(menu)) found.push_back(&menu);
    return found;
}

// With no candidate the member joins nothing and sits out the turn.
void joinOne(const std::vector<Menu*>& candidates, AcquaintanceCharacter* member) {
    if (!candidates.empty()) randomElement(candidates)->trainees.push_back(member);
}

// Gathers what bonuses do to one menu: some change it at once, the others are factors for the end.
struct Correction {
    // The real menu, not a copy: injury rate, single stats and focus recovery are changed in it at
    // once.
    Menu& menu;
    // Starts as the effect of the current condition, an offset around 0. `correctTrainingEffect`
    // adds 1 to turn it into a factor, so 0.2 becomes 1.2.
    float condition;
    float experience = 1;
    float stamina = 1;
    float specialTag = 1;

    // The value is looked up by character and type rather than read from the bonus row. `hasTag`
    // opens the two types that work only for a tagged trainee.
    void apply(const ProduceCharacter& characters, int32_t characterId, const ProduceCharacter::Bonuses& bonuses, bool hasTag) {
        for (const master::CharacterBonus* bonus : bonuses) {
            const LogicType type = LogicType(bonus->characterBonusLogicType);
            apply(type, characters.findBonusEffectValue(characterId, type, false), hasTag);
        }
    }

    void apply(LogicType type, float value, bool hasTag) {
        const bool isFocus = menu.getTrainingId() == Menu::FOCUS_TRAINING_ID;
        switch (type) {
            case LogicType::CONDITION_EFFECT: condition = CharacterBonusCalculator::calculate(condition, value); break;
            case LogicType::TRAINING_EFFECT: experience = CharacterBonusCalculator::calculate(experience, value); break;
            case LogicType::INJURY_RATE_DOWN:
                // Takes off percentage points, not a share: 30 with a value of 20 leaves 10, and a
                // larger value stops at 0.
                menu.injuryPercentage = std::max(0, int32_t(float(menu.injuryPercentage) - value));
                break;
            case LogicType::STAMINA_COST_DOWN:
                // Reductions multiply, so 10 and 20 leave 0.9 * 0.8 = 0.72 of the cost. Focus
                // training is left out here, as it is from the fighting spirit discount in
                // `initMenu`.
                if (!isFocus) stamina *= 1 - value / 100;
                break;
            case LogicType::STRENGTH: raise(menu.experience.strength, value); break;
            case LogicType::AGILITY: raise(menu.experience.agility, value); break;
            case LogicType::DEXTERITY: raise(menu.experience.dexterity, value); break;
            case LogicType::SPIRIT: raise(menu.experience.spirit, value); break;
            case LogicType::SPECIAL_TAG:
                if (hasTag) specialTag = CharacterBonusCalculator::calculate(specialTag, value);
                break;
            case LogicType::FOCUS_RECOVERY:
                // Subtracts from the cost, which may go below zero: -5 with a value of 3 becomes
                // -8. The final stamina factor stays 1 for focus training, so this result stands.
                if (hasTag && isFocus) menu.staminaCost = int32_t(float(menu.staminaCost) - value);
                break;
            default: break;
        }
    }

    // A stat the menu doesn't train stays at 0, so a bonus can improve what a training gives but
    // never add a new stat to it.
    static void raise(int32_t& points, float value) {
        if (points > 0) points = int32_t(CharacterBonusCalculator::addTrainingExperience(float(points), value));
    }
};

// The limit bonus is kept apart from the menu's own experience and is null while there is none.
int32_t allExperience(const Menu& menu) {
    return sumOf(menu.experience) + (menu.limitBonusExperience ? sumOf(*menu.limitBonusExperience) : 0);
}

auto companionCount(const Menu& menu) {
    return std::count_if(menu.trainees.begin(), menu.trainees.end(),
                         [](const auto* member) { return member->eventCharacterFlg; });
}

}  // namespace

// The trainees' flags are set by `correctTrainingEffect`, so the answer counts for this turn only
// after that has run.
bool Menu::isSpecialTagEnable() const {
    return std::any_of(trainees.begin(), trainees.end(), [](const auto* trainee) { return trainee->isSpecialTagEnable(); });
}

// Takes one row per training, the one of level 1; `initMenu` swaps in the row of the right level
// later. The gauge and the monster counts use menu addresses as keys, so build the list before
// anything holds a pointer to a menu.
void ProduceTraining::createTrainingMenuList() {
    menus.clear();
    for (const master::TrainingMenu& row : rules().getTrainingMenus())
        if (row.trainingLevel == 1) menus.emplace_back().training = &row;
}

// Null when no menu has this training.
Menu* ProduceTraining::findMenu(int32_t trainingId) {
    for (Menu& menu : menus)
        if (menu.getTrainingId() == trainingId) return &menu;
    return nullptr;
}

// --- Plain values.

void ProduceTraining::initMenuList(bool clearTrainees, const ProduceProgress* progress, float fitness) {
    // `correctTrainingEffect` only ever raises this flag, so it has to be lowered here before each
    // new round.
    specialTagFlag = false;
    for (Menu& menu : menus) {
        menu.isRecommended = menu.stormFlag = false;
        // The storm's extra level goes only into the choice of the row. `menu.level` keeps the
        // level really earned, so nothing has to be undone when the storm is over.
        initMenu(menu, menu.level + (progress->isCommingStorm() ? STORM_LEVELS : 0), fitness);
        if (clearTrainees) menu.trainees.clear();
    }
    setActiveLimitTrainingFlag(false);
}

// Overwrites cost, injury rate and experience with the row's values, which discards earlier
// corrections and makes it fit to be called again. The trainees stay. A level above the maximum
// uses the row of the maximum, and if no row is found the menu keeps the one it had.
void ProduceTraining::initMenu(Menu& menu, int32_t level, float fitness) {
    const master::TrainingMenu* const row = rules().getTrainingMenuPtr(menu.getTrainingId(), std::min(level, Menu::MAX_LEVEL));
    if (ASSERTED(row)) menu.training = row;

    menu.staminaCost = menu.training->consumptionStamina;
    const bool hasFightingSpirit = thisRun::condition().fightingSpiritFlag;
    // Cuts the cost to 0.7 of the row's and drops the fraction: 25 becomes 17.
    if (hasFightingSpirit && menu.getTrainingId() != Menu::FOCUS_TRAINING_ID)
        menu.staminaCost = int32_t(float(menu.staminaCost) * FIGHTING_SPIRIT_COST);
    menu.injuryPercentage = calculateInjuryPercentage(InjuryCalcType(menu.training->injuryLogicType), fitness);
    menu.experience = rules().getTrainingExperiencePoint(menu.getTrainingId(), menu.training->trainingLevel);
    menu.limitBonusExperience = nullptr;
}

// Each point of fitness below the threshold adds 2 percent, and risky trainings add 1 more. At a
// fitness of 40 a normal training gives (60 - 40) * 2 = 40 and a risky one (62 - 40) * 2 + 1 = 45.
// At 0 they would reach 120 and 125 and are cut to 99. Safe trainings, and fitness at or above the
// threshold, give 0.
int32_t ProduceTraining::calculateInjuryPercentage(InjuryCalcType type, float fitness) {
    float percentage = 0;
    if (type == InjuryCalcType::NORMAL && fitness < NORMAL_SAFE_FITNESS) percentage = (NORMAL_SAFE_FITNESS - fitness) * 2;
    if (type == InjuryCalcType::RISKY && fitness < RISKY_SAFE_FITNESS) percentage = (RISKY_SAFE_FITNESS - fitness) * 2 + 1;
    return std::min(int32_t(percentage), MAX_INJURY_PERCENTAGE);
}

// --- Who trains where.

void ProduceTraining::hostStormVisitor(Menu& menu, float fitness) {
    // Counts from `menu.level`, so these levels replace the one the storm gives all menus instead
    // of adding to it. As this resets the menu to plain values, it must come before
    // `correctTrainingEffect`.
    initMenu(menu, menu.level + VISITOR_LEVELS, fitness);
    menu.stormFlag = true;
}

// Expects menus fresh from `initMenuList` with their trainees cleared, since it only adds members.
// Places go in order: the storm visitor, then masters and event teammates as they come in the
// list, then the other teammates. The corrections come last because they depend on who ended up
// where.
void ProduceTraining::restructTrainingMenuList() {
    if (!ASSERTED(!menus.empty())) return;
    const ProduceCharacter* const characters = &thisRun::characters();
    AcquaintanceCharacter* const visitor = characters->findStormVisitor();
    if (visitor) {
        Menu& menu = menus[drawIndex(menus.size())];
        menu.trainees.push_back(visitor);
        hostStormVisitor(menu, thisRun::condition().fitness);
    }

    // The crowd takes the places that are left.
    std::vector<AcquaintanceCharacter*> crowd;
    for (const auto& member : characters->_memberCharacterList) {
        // Done before anyone is skipped, so a resting member does not carry last turn's special
        // tag along.
        member->clearFlags();
        if (member.get() == visitor || isRest(member.get())) continue;
        if (!isTeammate(member.get()))
            selectMenuOfMaster(member.get());
        else if (member->eventCharacterFlg)
            selectMenuOfTeammate(member.get(), characters);
        else
            crowd.push_back(member.get());
    }
    // The candidates are selected anew for each member, because the one before may have filled a
    // menu.
    for (AcquaintanceCharacter* member : crowd) joinOne(select(menus, hasRoom), member);
    correctAllTrainingEffect();
}

bool ProduceTraining::isRest(const AcquaintanceCharacter* member) {
    // A fresh draw on each call, so ask once per member and turn. A draw equal to the rate still
    // trains.
    return member->getCharacterParam()->trainingJoinRate < float(drawPercent());
}

void ProduceTraining::selectMenuOfMaster(AcquaintanceCharacter* member) {
    // Demands a menu where all others are teammates, so two masters never share one. If there is
    // no such menu, the master sits out.
    const auto isFree = [](const Menu& menu) {
        return hasRoom(menu) && std::all_of(menu.trainees.begin(), menu.trainees.end(), isTeammate);
    };
    joinOne(select(menus, isFree), member);
}

void ProduceTraining::selectMenuOfTeammate(AcquaintanceCharacter* member, const ProduceCharacter* characters) {
    const std::vector<Menu*> candidates = select(menus, hasRoom);
    if (candidates.empty()) return;
    // An equal share to begin with, 20 each for five menus; favourite bonuses then change it, and
    // the other menus divide the rest evenly.
    float favouriteShare = 100 / float(candidates.size());
    for (const auto* bonus : characters->findActiveCharacterBonusPtrList(member->getCharacterId(), false))
        if (LogicType(bonus->characterBonusLogicType) == LogicType::FAVOURITE_TRAINING_RATE)
            favouriteShare = CharacterBonusCalculator::calculate(favouriteShare, bonus->effectValue);
    // Nobody squeezes into the last free menu unless it is their favourite.
    const float otherShare = candidates.size() > 1 ? (100 - favouriteShare) / float(candidates.size() - 1) : 0;

    // Walks along the shares until their sum passes the draw, which lies between 1 and 100. With a
    // favourite share of 40 among five menus the others have 15 each. If the favourite is full,
    // the four left have a different split, and shares that sum to less than 100 leave a high draw
    // without a menu: the member then stays out and draws no trick event.
    const float draw = 1 + 99 * randomFloat();
    float sum = 0;
    for (Menu* menu : candidates) {
        sum += menu->getTrainingId() == member->getCharacterParam()->trainingId ? favouriteShare : otherShare;
        if (draw >= sum) continue;
        menu->trainees.push_back(member);
        return ProduceCalculator::drawTrickEvent(member, characters);
    }
}

// --- What it comes to.

void ProduceTraining::correctTrainingEffect(Menu& menu, const ProduceCondition* condition, const ProduceCharacter* characters) {
    Correction correction{menu, ProduceCalculator::getConditionEffectByConditionType(condition->getConditon())};
    // No tag for the main character, so bonuses tied to the special tag have no effect from this
    // list.
    correction.apply(*characters, characters->getMainCharacterParam()->characterId, characters->mainCharacterBonusList, false);
    for (AcquaintanceCharacter* trainee : menu.trainees) {
        if (!trainee->eventCharacterFlg) continue;
        const bool isFavourite = trainee->getCharacterParam()->trainingId == menu.getTrainingId();
        // The tag has to be set before the trainee's bonuses are applied below, since those ask
        // for it.
        if (isTeammate(trainee) && isFavourite && trainee->evaluation >= SPECIAL_TAG_EVALUATION) {
            trainee->setSpecialTagFlag(true);
            specialTagFlag = true;
        }
        const int32_t id = trainee->getCharacterId();
        correction.apply(*characters, id, characters->findActiveCharacterBonusPtrList(id, false), trainee->isSpecialTagEnable());
    }

    const float spirit = condition->fightingSpiritFlag ? FIGHTING_SPIRIT_EFFECT : 1;
    const float mood = std::max(correction.condition + 1, MIN_CONDITION_FACTOR);
    // Counts all teammates present, also those without the event flag whose bonuses were skipped
    // above.
    const auto teammates = std::count_if(menu.trainees.begin(), menu.trainees.end(), isTeammate);
    const float team = float(1 + EFFECT_PER_TEAMMATE * double(teammates));
    menu.staminaCost = int32_t(float(menu.staminaCost) * correction.stamina);
    for (const auto field : POINT_FIELDS) {
        // With 10 points, fighting spirit, a mood of 1.2, two teammates and no other bonus: 10 *
        // 1.25 * 1.2 * 1.06 = 15.9, stored as 15. The fraction is dropped once, after all factors.
        const float points = float(menu.experience.*field) * spirit * mood * team * correction.experience * correction.specialTag;
        menu.experience.*field = int32_t(std::min(points, float(MAX_POINTS)));
    }

    // A full gauge has nothing left to gain, so the menu gets the burst's bonus instead of a
    // forecast.
    if (limitTrainingCondition && limitTrainingCondition->isFull())
        setLimitTrainingMenuExpBonus(&menu, true);
    else if (limitTrainingCondition)
        limitTrainingCondition->valueMap[&menu] = calculateAddLimitTrainingValue(&menu);
    calculateRainbowPower(&menu);
}

void ProduceTraining::correctAllTrainingEffect() {
    for (Menu& menu : menus) {
        if (trainingMonsterInfo) trainingMonsterInfo->counts[&menu] = randomInt(1, MAX_MONSTERS);
        correctTrainingEffect(menu, &thisRun::condition(), &thisRun::characters());
    }
    thisRun::base().pushLog("");
    // Compares finished values, so it waits until the last menu is corrected.
    setRecommendMenu();
}

void ProduceTraining::loadTrainingMenu(const ProduceProgress* progress, const ProduceCondition* condition,
                                       const ProduceCharacter* characters) {
    // What was drawn for the gauge stands: a restart is no second chance.
    const auto drawn = limitTrainingCondition ? limitTrainingCondition->valueMap : std::map<const Menu*, int32_t>();
    // Keeps the trainees but clears the storm flags; the visitor's menu is found again below by
    // his presence among them.
    initMenuList(false, progress, condition->fitness);
    const AcquaintanceCharacter* const visitor = characters->findStormVisitor();
    for (Menu& menu : menus) {
        if (std::count(menu.trainees.begin(), menu.trainees.end(), visitor) > 0) hostStormVisitor(menu, condition->fitness);
        correctTrainingEffect(menu, condition, characters);
    }
    // Puts the saved forecasts back over those just calculated, before the recommendation reads
    // them. Without a gauge `drawn` is empty, so the null pointer is never touched.
    for (const auto& [menu, value] : drawn) limitTrainingCondition->valueMap[menu] = value;
    setRecommendMenu();
}

// Compares the merits in order, each deciding only when those before are equal. While the gauge is
// filling, its gain leads: a menu adding 12 beats one adding 9 even with less experience. Without
// a gauge, or when it is due, experience leads. Equal merits are not better, so the earlier menu
// keeps its place.
bool ProduceTraining::isBetter(const Menu& menu, const Menu& best) const {
    const bool isFillingGauge = limitTrainingCondition && !isLimitTrainingDue();
    const auto merits = [&](const Menu& rated) {
        const int32_t gain = isFillingGauge ? limitTrainingCondition->valueMap[&rated] : allExperience(rated);
        return std::tuple(gain, rated.isSpecialTagEnable(), companionCount(rated), allExperience(rated));
    };
    return merits(menu) > merits(best);
}

void ProduceTraining::setRecommendMenu() {
    if (menus.empty()) return;
    Menu* best = &menus.front();
    for (Menu& menu : menus) {
        menu.isRecommended = false;
        // A storm menu wins whatever its merits, and once it is chosen nothing replaces it.
        if (!best->stormFlag && (menu.stormFlag || isBetter(menu, *best))) best = &menu;
    }
    best->isRecommended = true;
}

}  // namespace talvek::parameter
