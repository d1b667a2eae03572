/*
 * Carries out what stories and lessons do to a run, changing the stores reached through `thisRun`
 * and returning the outcome for display. The functions keep no state of their own, but some take a
 * value out of its store: the rest's effect and the monsters are gone after the first call.
 * `offerEnemies` draws three parties against the exclusive list, and `chooseEnemies` stores the
 * picked one and extends that list for later rounds. `getMatchResult` then grades the fight from
 * the tournament's last result.
 */
#include "app/parameter/produce/ProduceEvents.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterId.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter::ProduceEvents {

using master::BattleStatusType;
using master::EffectStatusType;
using namespace thisRun;

namespace {

// By condition.
constexpr int STORM_TRAINING_CHANCES[] = {85, 70, 50, 30, 10};
// By style, from 1.
constexpr BattleStatusType INSPECTED_STATUSES[] = {BattleStatusType::ATTACK, BattleStatusType::DEFENSE, BattleStatusType::HP};
// By the rank of that status; the last goes for all higher ones.
struct Verdict {
    int32_t points, evaluation, grade;
};
// Rank 3 gives 5 points, 2 evaluation and grade 4. Rank 9 is held to the last place, 6, and gives
// 15, 5 and grade 1.
constexpr Verdict VERDICTS[] = {{0, 0, 0}, {5, 1, 5}, {5, 1, 5}, {5, 2, 4}, {10, 3, 3}, {10, 4, 2}, {15, 5, 1}};
// What an inspection raises: after the basic training one of the first three, else by training from 2.
constexpr EffectStatusType BASIC_INSPECTION_POINTS[] = {EffectStatusType::STRENGTH, EffectStatusType::DEXTERITY,
                                                        EffectStatusType::AGILITY};
// Indexed by training id minus 2, so 2 raises strength and 6 spirit, while 3 and 5 both raise
// dexterity.
constexpr EffectStatusType INSPECTION_POINTS[] = {EffectStatusType::STRENGTH, EffectStatusType::DEXTERITY,
                                                  EffectStatusType::AGILITY, EffectStatusType::DEXTERITY,
                                                  EffectStatusType::SPIRIT};
constexpr int32_t MAX_FALLEN_IN_CLEAR_WIN = 1, MIN_SURVIVORS_IN_CLEAR_DEFEAT = 3;

const Verdict& judge(const user::BattleCharacter& main) {
    // A missing style and a style type of 0 both end up as SIZE_MAX, the latter by wrapping round,
    // so the one comparison below covers them as well as types above 3.
    const size_t style = main.master->style ? size_t(main.master->style->styleType) - 1 : SIZE_MAX;
    const BattleStatusType status = style < std::size(INSPECTED_STATUSES) ? INSPECTED_STATUSES[style] : BattleStatusType::NONE;
    const auto* const row = rules().findProduceBattleStatusRank(status, main.getStatus(status));
    // A missing row counts as rank 0, which means no points and no grade.
    return VERDICTS[std::clamp(row ? row->battleStatusRank : 0, 0, int32_t(std::size(VERDICTS)) - 1)];
}

}  // namespace

void giveReward(master::ProduceScriptConfig& config, const std::vector<int32_t>& bonusCharacterIds) {
    std::vector<int32_t> ids{characters().getMainCharacterParam()->characterId};
    ids.insert(ids.end(), bonusCharacterIds.begin(), bonusCharacterIds.end());
    ProduceCalculator::applyBonusToReward(ids, config, &characters());

    const user::ProduceScript::ScriptData* const story = script().getScriptData();
    // Section stories, and stories that name a combination of character groups, don't count as
    // being about one character. Without a current story this is false, so `applyReward` gets
    // true.
    const bool isAboutOne = story && story->isCharacterScript && story->script->partType != master::ProduceScript::SECTION &&
                            story->script->combinationCharacterGroupIds.empty();
    whole().applyReward(config, !isAboutOne);
}

Injury injure() {
    const user::TrainingResult& result = training().lastResult;
    Injury injury{condition().addExperimentPoint(result.experience), 0, result.isFightingSpiritInjury, result.isCritical};
    // An injury takes either the fighting spirit or some condition; in the first case
    // `conditionChange` stays 0.
    if (injury.costFightingSpirit)
        condition().cancelFightingSpirit();
    else
        injury.conditionChange = condition().addCondition(result.condition);
    return injury;
}

ProduceCondition::SleepEffect sleep() {
    // The stored effect is reset as it is read, so a second call can't give the same rest again.
    const ProduceCondition::SleepEffect effect = std::exchange(condition().sleepEffect, {});
    condition().addCurrentFitness(float(effect.fitness));
    return effect;
}

bool drawStormTrainingResult() {
    // A draw equal to the chance succeeds: in condition 2 the chance is 50, so 50 passes and 51
    // fails. The condition must lie from 0 to 4 to have a place in the table.
    return (condition().fightingSpiritFlag ? 100 : STORM_TRAINING_CHANCES[condition().getConditon()]) >= drawPercent();
}

int32_t takeBeatenMonsterCount() {
    // Emptying the store's pointer also ends the monsters' background in `ProduceProgress` and
    // their entry in the saved record.
    const std::unique_ptr<TrainingMonsterInfo> monsters = std::move(training().trainingMonsterInfo);
    return monsters ? monsters->totalCount : 0;
}

MasterEventType pullMasterEventType() {
    // The trigger isn't touched while the spirit lasts, and so stays for a later call.
    if (condition().fightingSpiritFlag) return FIGHTING_SPIRIT_LASTS;
    return condition().pullFightingSpiritTrigger() ? FIGHTING_SPIRIT_BEGINS : USUAL_LESSON;
}

user::Master* setMasterFlag(bool isPupil) {
    user::ProduceScript& script = thisRun::script();
    auto* const teacher = script.getScriptData() ? dynamic_cast<user::Master*>(script.getScriptData()->character) : nullptr;
    if (!teacher) return nullptr;
    teacher->masterFlag = isPupil;
    // Only ever switched on here: a refusal clears the master's own flag but not this one.
    if (isPupil) script._isApprentice = true;
    return teacher;
}

Inspection inspect() {
    const Verdict& verdict = judge(characters().mainBattleCharacter);
    // The judge's evaluation changes even when the last training has no place in the tables below
    // and no points are given.
    const int32_t change = ProduceCalculator::addEvaluation(characters().getJudge(), verdict.evaluation);
    master::ExperimentPoint points;
    const int32_t trainingId = training().lastTrainingId;
    if (trainingId == 1) pointsOf(points, BASIC_INSPECTION_POINTS[randomInt(0, 2)]) = verdict.points;
    // Ids below 2 become negative and wrap to a huge number, so one comparison bounds both ends: 5
    // gives index 3, dexterity, and 7 is left out.
    if (size_t(trainingId - 2) < std::size(INSPECTION_POINTS))
        pointsOf(points, INSPECTION_POINTS[trainingId - 2]) = verdict.points;
    return {verdict.grade, change, condition().addExperimentPoint(points)};
}

std::array<EnemyOffer, 3> offerEnemies() {
    const ProduceProgress& progress = thisRun::progress();
    const user::ProduceTournament& tournament = thisRun::tournament();
    const master::ProduceBattleType round = tournament.getNextMatchBattleType();
    std::vector<int32_t>& exclusive = characters().exclusiveCharacterIdList;
    if (exclusive.empty()) exclusive = tournament.createExclusivePlayerIdList();
    const bool hasSeeds =
        round == master::ProduceBattleType::FOURTH_ROUND || round == master::ProduceBattleType::FOURTH_ROUND_LATER;

    std::array<EnemyOffer, 3> offers;
    int32_t difficulty = int32_t(DifficultyType::NORMAL);
    for (EnemyOffer& offer : offers) {
        offer.party = tournament.lotteryEnemyBattleCharacter(progress.produceId, round, progress.routeId,
                                                             DifficultyType(difficulty), &exclusive);
        offer.averageRank = tournament.getAverageRank(offer.party);
        // At most one of the three offers can be seeded: the one whose difficulty equals the
        // rainbow's type.
        offer.isSeeded = hasSeeds && training().rainbow && training().rainbow->type == difficulty;
        ++difficulty;
    }
    return offers;
}

// An offer without a leader changes nothing. For fighters the group id goes on the list, not the
// character id.
void chooseEnemies(const EnemyOffer& offer) {
    const auto& [leader, ids] = offer.party;
    if (!ASSERTED(leader)) return;
    characters().nextEnemyLeader = leader;
    characters().setNextEnemyData(ids, leader->enemyDifficultyType);
    // A fighter is met once in a run.
    for (const int32_t id : ids)
        if (master::isFighterId(id))
            characters().exclusiveCharacterIdList.push_back(rules().findCharacterById(id)->characterGroup->characterGroupId);
    // Written even when false, so that a seeded choice from an earlier match doesn't carry over.
    tournament().seedFlag = offer.isSeeded;
}

// Whatever isn't a win counts as a defeat. A win with 1 fallen is clear, with 2 narrow; a defeat
// with 2 enemies left is narrow, with 3 clear.
MatchResult getMatchResult() {
    const LastBattleResult& result = tournament().lastBattleResult;
    if (result.resultType == BattleResultType::WIN)
        return result.playerTeamDeadCount <= MAX_FALLEN_IN_CLEAR_WIN ? CLEAR_WIN : NARROW_WIN;
    return result.enemySurvivorCount < MIN_SURVIVORS_IN_CLEAR_DEFEAT ? NARROW_DEFEAT : CLEAR_DEFEAT;
}

// Changes no gauge itself. Under a rainbow that isn't suspended the whole amount goes to the
// rainbow's gauge, uncapped. Otherwise each basic gauge gets at most what it lacks: a gift of 30
// adds 10 to a gauge that is 10 short of full.
TrainingRainbow::Power getWeatherAdditions(const TrainingRainbow& rainbow, int32_t amount) {
    TrainingRainbow::Power additions{};
    if (rainbow.weather == TrainingRainbow::RAINBOW && !rainbow.suspendEvent)
        additions[TrainingRainbow::RAINBOW] = amount;
    else
        for (const auto basic : TrainingRainbow::BasicWeathers)
            additions[basic] = std::min(amount, TrainingRainbow::FULL_GAUGE - rainbow.power[basic]);
    return additions;
}

}  // namespace talvek::parameter::ProduceEvents
