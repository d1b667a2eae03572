/*
 * Runs the course of play by passing work between seven models that one instance owns, each made
 * on first request and all dropped by `clear`. `produceStartSetup` prepares them for a new run,
 * `loadFromSaveData` for a stored one. In a turn, `readyTurn` advances the counter, the party and
 * the menus and queues closing scripts, and `chooseTraining` then carries out the choice. Story
 * rewards pass through `applyReward`, which writes the changes actually made back into most of the
 * config it is given.
 */
#include "app/parameter/produce/Produce.h"

#include <algorithm>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterId.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ProduceMemory.h"
#include "lib/adware/Analytics.h"

namespace talvek::parameter {

using user::AcquaintanceCharacter;

namespace {

constexpr float FITNESS_PER_TURN = 5;
// Newcomers for the last section.
constexpr int32_t NEWCOMERS_TURN = 25, NEWCOMER_COUNT = 4;
constexpr int32_t DEFAULT_EXTRA_BATTLE_RATE = 3;
constexpr int32_t UNEQUIPPED_SLOT = -1;
// Beside the main character.
constexpr size_t BATTLE_TEAMMATE_COUNT = 3;

constexpr auto FIGHTING_SPIRIT_END_PATH = "script/produce/main/common/400000010.lua";
constexpr auto RAINBOW_END_PATH = "script/produce/main/produce03/400302003.lua";

template <class T>
T* made(std::unique_ptr<T>& part) {
    // Asking is enough to create a part, so the questions at the end that must not do so test the
    // member itself.
    if (!part) part = std::make_unique<T>();
    return part.get();
}

// A character without a group, style or element fails that condition instead of being read through
// null. For `ANYONE` the wanted number is ignored.
bool isMeantFor(const master::ProduceExtraBattleAppearance& row, const master::Character& character) {
    using Row = master::ProduceExtraBattleAppearance;
    const int32_t wanted = row.appearanceTargetCondition;
    switch (row.appearanceTargetType) {
        case Row::ANYONE: return true;
        case Row::CHARACTER: return character.characterId == wanted;
        case Row::CHARACTER_GROUP: return character.characterGroup && character.characterGroup->characterGroupId == wanted;
        case Row::STYLE: return character.style && int32_t(character.style->styleType) == wanted;
        case Row::ELEMENT: return character.element && int32_t(character.element->elementType) == wanted;
        default: return false;
    }
}

int32_t extraBattleRate(int32_t produceId, const master::Character& character) {
    const int runsToday = getRunsToday(produceId);
    // The first row that fits decides, so the order of the list matters. An `applyCount` of 0 sets
    // no limit, while 3 covers runs up to and including the third today.
    for (const auto* row : rules().getEnableProduceExtraBattleAppearanceList(produceId))
        if ((row->applyCount == 0 || runsToday <= row->applyCount) && isMeantFor(*row, character))
            return row->applyAppearanceRate;
    return DEFAULT_EXTRA_BATTLE_RATE;
}

void givePoints(master::ProduceScriptConfig& config, ProduceCondition& condition) {
    // The fractions are cut off before the points are added, so 2.7 counts as 2. The config then
    // takes over what the condition returned in place of what was asked for.
    const master::ExperimentPoint added = condition.addExperimentPoint(
        {int32_t(config.strength), int32_t(config.agility), int32_t(config.dexterity), int32_t(config.spirit)});
    config.strength = float(added.strength);
    config.agility = float(added.agility);
    config.dexterity = float(added.dexterity);
    config.spirit = float(added.spirit);
}

// Who is meant by a group in a reward. `only` stands for its whole group.
ProduceCharacter::Acquaintances addressees(int32_t groupId, const ProduceCharacter& characters, AcquaintanceCharacter* only) {
    if (groupId == ProduceCharacter::JUDGE_GROUP_ID) return {characters.getJudge()};
    // A companion stands in for the group only if flagged as an event character and really a
    // member of it; otherwise everyone found for the group is meant.
    if (only && only->eventCharacterFlg && only->getCharacterGroupId() == groupId) return {only};
    return characters.getStotyCharactersByGroupId(groupId);
}

void giveEvaluations(master::ProduceScriptConfig& config, const ProduceCharacter& characters, AcquaintanceCharacter* only) {
    if (config.playerEvaluation != 0)
        for (AcquaintanceCharacter* teammate : characters.getCharactersParamByRole(ProduceCharacter::RoleType::PLAYABLE))
            ProduceCalculator::addEvaluation(teammate, config.playerEvaluation);
    // The list is emptied before the loop so that results can be appended to it while the old
    // content is read. It comes in keyed by group and leaves keyed by character, with zero changes
    // left out. A config must therefore not be applied twice, or character ids would be read as
    // groups.
    for (const auto& [groupId, amount] : std::exchange(config.characterEvaluations, {}))
        for (AcquaintanceCharacter* member : addressees(groupId, characters, only))
            if (const int32_t change = ProduceCalculator::addEvaluation(member, amount))
                config.characterEvaluations.emplace_back(member->getCharacterId(), change);
}

void giveSkill(master::ProduceScriptConfig& config, ProduceCharacter& characters) {
    auto* const gain = characters.findSkillGain(config);
    if (!gain || !gain->skill) return;
    auto& held = characters.possessionSkillList;
    // Held skills are compared without regard to level. One that is already there is struck from
    // the gain, so what remains set is new. New ones go in unequipped, with a slot number below
    // the real ones, which start at 0.
    if (std::any_of(held.begin(), held.end(), [=](const auto& entry) { return entry.skill == gain->skill; }))
        gain->skill = nullptr;
    else
        held.push_back({gain->skill, gain->level, UNEQUIPPED_SLOT});
}

void giveDiscount(master::ProduceScriptConfig::DiscountGain& gain, ProduceCharacter& characters) {
    if (!gain.discount) return;
    const int32_t id = gain.discount->discountId;
    const master::SkillDiscountDetail* const held = characters.findSkillDiscount(id);
    const master::SkillDiscountDetail* reached = nullptr;
    // Above the top it is the top.
    for (int32_t levels = gain.level; !reached && levels > 0; --levels)
        reached = rules().findSkillDiscountDetail(id, (held ? held->discountLevel : 0) + levels);
    if (reached)
        characters.addSkillDiscount(reached);
    else
        gain = {};
}

}  // namespace

Produce* Produce::getInstance() {
    // Never destroyed: its models would outlive the engine.
    static Produce* const run = new Produce;
    return run;
}

void Produce::clear() {
    // Pointers that the getters gave out earlier are dead after this, and the next request makes
    // an empty part.
    _produceBaseData.reset();
    _produceCharacterData.reset();
    _produceConditionData.reset();
    _produceTournamentData.reset();
    _produceTrainingData.reset();
    _produceLocalSaveData.reset();
    _produceProgressData.reset();
}

ProduceBase* Produce::getProduceBaseData() { return made(_produceBaseData); }
ProduceCharacter* Produce::getProduceCharacterData() { return made(_produceCharacterData); }
ProduceCondition* Produce::getProduceConditionData() { return made(_produceConditionData); }
user::ProduceTournament* Produce::getProduceTournamentData() { return made(_produceTournamentData); }
ProduceTraining* Produce::getProduceTrainingData() { return made(_produceTrainingData); }
ProduceLocalSave* Produce::getProduceLocalSaveData() { return made(_produceLocalSaveData); }
ProduceProgress* Produce::getProduceProgressData() { return made(_produceProgressData); }

// --- Beginning and end.

void Produce::produceStartSetup(int32_t produceId, int32_t routeId) {
    ProduceCharacter& characters = *getProduceCharacterData();
    user::BattleCharacter& main = characters.mainBattleCharacter;
    // The main character must have been chosen before the start. If not, nothing has been set up
    // yet when this returns.
    if (!ASSERTED(main.master && main.master->characterGroup)) return;
    getProduceConditionData()->initData();
    getProduceProgressData()->setProduceId(produceId, routeId);
    // One that was asked for before the course was known has no matches.
    _produceTournamentData.reset();

    main.name = main.master->name;
    // If no lowest rank is found, the fighter keeps the rank it had, and the next line looks up
    // the total rank from that.
    if (master::ProduceTotalRank lowest; CharacterBonusCalculator::getMinProduceTotalRank(&lowest)) main.rank = lowest.rank;
    main.produceTotalRank = rules().findProduceTotalRank(main.rank);

    getProduceBaseData()->startProduce(main.master->characterId);
    for (AcquaintanceCharacter* companion : characters.getEventCharacters())
        getProduceScript()->setSectionEventCharacterScript(companion);
    characters.addRegularMob(produceId);
    characters.setPartyAverageLevel();

    // Both lists are emptied first so that no skills of an earlier start remain.
    main.skills.clear();
    characters.possessionSkillList.clear();
    ProduceCalculator::generateBattleCharacterSkillList(main.master->characterId, &main.skills, &characters.possessionSkillList);
    // Has to follow the reset of the tournament data, where it sets its flag, and the setting of
    // the course, whose id it reads.
    drawExtraBattle();
    getProduceTrainingData()->createTrainingMenuList();
}

void Produce::drawExtraBattle() {
    const ProduceCharacter& characters = *getProduceCharacterData();
    const float bonus =
        ProduceCalculator::getEffectValue(master::LogicType::EXTRA_BATTLE_RATE, characters.mainCharacterBonusList);
    // Only whole percents of the bonus count: the default 3 with a bonus of 2.9 makes 5.
    const int32_t rate =
        extraBattleRate(getProduceProgressData()->produceId, *characters.getMainCharacterParam()) + int32_t(bonus);
    // A rate of 5 passes on draws 1 to 5. At 0 or less it never passes, at 100 or more always. The
    // turn is drawn only on success, so the two outcomes use up different numbers of draws.
    if (rate < drawPercent()) return;
    getProduceTournamentData()->shinraBattle = true;
    getProduceScript()->_shinraScriptTurn = randomInt(1, ProduceProgress::LAST_TURN);
}

bool Produce::loadFromSaveData() {
    clear();
    if (getProduceLocalSaveData()->load()) return true;
    // A failed load may have filled some parts already. Dropping them leaves the caller with an
    // empty run, not a mixed one.
    clear();
    return false;
}

void Produce::deleteFromSaveData() {
    // Comes first, while the models of the run still exist.
    trackEndedProduce();
    getProduceLocalSaveData()->deleteSaveDataFile();
    clear();
}

// --- A turn.

void Produce::readyTurn() {
    // The turn moves on first, so the checks below apply to the new turn and its scripts are
    // queued after its menus are built.
    progressTurn();
    ProduceCondition& condition = *getProduceConditionData();
    std::vector<std::string>& interrupts = getProduceScript()->_interruptScriptPaths;
    // The lottery is held only while the fighting spirit is on, and losing it queues the closing
    // script.
    if (condition.fightingSpiritFlag && !condition.executeFightingSpiritContinuationLottery())
        interrupts.push_back(FIGHTING_SPIRIT_END_PATH);
    TrainingRainbow* const rainbow = getProduceTrainingData()->rainbow.get();
    // `std::exchange` lowers the flag even when the rainbow is no longer untouched, so the ending
    // is considered once and does not come up again next turn.
    if (rainbow && std::exchange(rainbow->suspendEvent, false) && rainbow->finished == TrainingRainbow::UNTOUCHED)
        interrupts.push_back(RAINBOW_END_PATH);
}

void Produce::progressTurn() {
    ProduceCharacter& characters = *getProduceCharacterData();
    ProduceCondition& condition = *getProduceConditionData();
    ProduceProgress& progress = *getProduceProgressData();
    const float rain = getProduceTrainingData()->useWeatherEffect(TrainingRainbow::RAIN);
    // The sum is cut to a whole number: 5 with 2.5 from rain restores 7.
    condition.addCurrentFitness(float(int32_t(FITNESS_PER_TURN + rain)));
    // Everything below compares against the new turn number, so the counter has to rise before it.
    const int32_t turn = progress.updateTurn();
    trackUpdateTurn();

    if (turn == NEWCOMERS_TURN) characters.addMobMemberCharacters(NEWCOMER_COUNT, false);
    // Outside storm mode the turn is never looked up, so no visitor arrives or leaves.
    const auto storm = progress.isStormMode() ? ProduceCalculator::getStormTypeByTurn(turn) : ProduceCalculator::NO_CHANGE;
    if (storm == ProduceCalculator::STORM_BEGINS) characters.addTemporaryCharacterWithStorm();
    if (storm == ProduceCalculator::STORM_IS_OVER) characters.deleteTemporaryCharacter();
    if (turn == ProduceProgress::FINAL_AREA_TURN) characters.replaceUniqueMobCharacters();

    // Built after the recovery and after all arrivals and departures, because the menus depend on
    // the fitness and on who is in the party.
    getProduceTrainingData()->initMenuList(true, &progress, condition.fitness);
    getProduceTournamentData()->currentMatch = nullptr;
}

void Produce::readyAction() {
    // Builds the menus afresh so that they follow the fitness of this moment, which may have
    // changed since the turn began.
    getProduceTrainingData()->initMenuList(true, getProduceProgressData(), getProduceConditionData()->fitness);
    getProduceTrainingData()->restructTrainingMenuList();
}

const user::TrainingResult& Produce::chooseTraining(const user::Menu& menu) {
    ProduceTraining& data = *getProduceTrainingData();
    // Stored before the training runs; the rainbow part below finds the menu through it.
    data.lastTrainingId = menu.getTrainingId();
    const user::TrainingResult& result = training(menu);
    // An injury breaks the series that leads to a limit training, and the count starts again from
    // 0.
    if (result.isInjury && data.limitTrainingCondition) data.limitTrainingCondition->count = 0;
    if (data.rainbow) {
        data.rainbow->lastElementCount =
            int32_t(data.rainbow->addValueList[data.findMenu(data.lastTrainingId)].activeWeathers.size());
        // After an injury `advanceTurn` keeps its former value.
        if (!result.isInjury) data.rainbow->advanceTurn = data.isUnderRainbow();
    }
    return result;
}

const user::TrainingResult& Produce::training(const user::Menu& menu) {
    // The injury is decided before anything else. If it happens, no trick is set and the menu's
    // own training is skipped; the result then comes from `setInjureDetail`.
    ProduceTraining& data = *getProduceTrainingData();
    if (ProduceCalculator::isInjure(float(menu.injuryPercentage)))
        return data.setInjureDetail(menu.training, getProduceConditionData());
    setTrick(menu);
    return data.training(menu, getProduceConditionData(), getProduceProgressData(), getProduceCharacterData(),
                         getProduceScript());
}

void Produce::setTrick(const user::Menu& menu) {
    getProduceTrainingData()->setTrick(menu, getProduceCharacterData(), getProduceScript());
}

// --- What stories give.

void Produce::applyReward(master::ProduceScriptConfig& config, bool applyToWholeGroup) {
    ProduceCharacter& characters = *getProduceCharacterData();
    ProduceCondition& condition = *getProduceConditionData();
    givePoints(config, condition);
    config.stamina = condition.addCurrentFitness(config.stamina);
    config.motivation = condition.addCondition(config.motivation);
    // The story's companion narrows the evaluation to one member of a group. Without a running
    // story, or when the whole group is asked for, null is passed and all members gain.
    const user::ProduceScript::ScriptData* const story = getProduceScript()->getScriptData();
    giveEvaluations(config, characters, story && !applyToWholeGroup ? story->character : nullptr);
    giveSkill(config, characters);
    giveDiscount(config.skillDiscount, characters);
}

int32_t Produce::adjustBattleEffect(ProduceMatchResultEffect* effect) {
    const ProduceCharacter& characters = *getProduceCharacterData();
    const LastBattleResult& result = getProduceTournamentData()->lastBattleResult;
    if (!user::ProduceTournament::getMatchResultEffect(&result, characters.nextEnemyLeader, effect)) return 0;
    // The same amount goes to each of the four kinds, so a `matchExp` of 10 gives 40 points in
    // all, before any limit on the account.
    getProduceConditionData()->addExperimentPoint({effect->matchExp, effect->matchExp, effect->matchExp, effect->matchExp});
    // The effect takes over what the judge's evaluation really changed by, and that is also the
    // return value. It is 0 as well when the result has no effect.
    effect->scoutPoint = ProduceCalculator::addEvaluation(characters.getJudge(), effect->scoutPoint);
    return effect->scoutPoint;
}

user::DraftResult Produce::getDraftResult() {
    return getProduceTrainingData()->getDraftResult(getProduceConditionData(), getProduceCharacterData());
}

// --- Questions.

int32_t Produce::getLowestNextMatchExperiencePoint(const master::ProduceEnemyLeaderCharacter* enemyLeader) {
    const ProduceCharacter& characters = *getProduceCharacterData();
    const master::ProduceBattleType round = getProduceTournamentData()->getNextMatchBattleType();
    // Evaluation points and character id.
    std::vector<std::pair<int32_t, int32_t>> fighters;
    // Teammates are rated at the level they would have in the coming round, not at their present
    // one.
    for (const user::Teammate* teammate : characters.getBattleTeammates()) {
        const user::BattleCharacter fighter = teammate->toBattleCharacter(characters.getLevel(teammate, round));
        fighters.emplace_back(CharacterBonusCalculator::getEvaluationPoint(&fighter), teammate->getCharacterId());
    }
    // Puts the weakest first, and the stable sort keeps the party's order among equals. Cutting
    // the list to three then leaves the weakest team; a smaller party stays as it is.
    std::stable_sort(fighters.begin(), fighters.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    fighters.resize(std::min(fighters.size(), BATTLE_TEAMMATE_COUNT));

    // A made-up result, used only for this calculation. The stored `lastBattleResult` is not
    // touched and no points are given.
    LastBattleResult narrowWin{BattleResultType::WIN, int32_t(BATTLE_TEAMMATE_COUNT), 0, {}};
    for (const auto& fighter : fighters) narrowWin.playerCharacterList.push_back(fighter.second);
    ProduceMatchResultEffect effect;
    user::ProduceTournament::getMatchResultEffect(&narrowWin, enemyLeader, &effect);
    return effect.matchExp;
}

const std::vector<int32_t>& Produce::uniqueMobCharacterIds() const {
    // The function returns a reference, so the empty answer needs an object that outlives the
    // call.
    static const std::vector<int32_t> none;
    if (!ASSERTED(_produceProgressData)) return none;
    const master::Produce* const course = rules().findProduceByProduceId(_produceProgressData->produceId);
    return course ? course->uniqueMobCharacterIds : none;
}

bool Produce::isUniqueMobCharacter(int32_t characterId) const {
    const std::vector<int32_t>& ids = uniqueMobCharacterIds();
    return std::find(ids.begin(), ids.end(), characterId) != ids.end();
}

bool Produce::isUniqueMobCharacterGroup(int32_t characterGroupId) const {
    const std::vector<int32_t>& ids = uniqueMobCharacterIds();
    // Compares groups instead of ids, so another character of the same group as a listed one
    // matches too, which `isUniqueMobCharacter` would refuse.
    return std::any_of(ids.begin(), ids.end(), [=](int32_t id) { return master::groupIdOf(id) == characterGroupId; });
}

bool Produce::wonExtraBattle() const {
    // The last result counts only on the turn of the extra battle; a win on another turn says
    // nothing about it. Missing parts mean no, and none are created by asking.
    return _produceTournamentData && _produceProgressData && _produceProgressData->isShinraBattleTurn() &&
           _produceTournamentData->lastBattleResult.resultType == BattleResultType::WIN;
}

void Produce::track(const char* event) { Analytics::getInstance()->trackEvent(event, SerializeableValue()); }

}  // namespace talvek::parameter
