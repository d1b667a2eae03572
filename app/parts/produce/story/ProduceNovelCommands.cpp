// The commands of `ProduceNovel` that ask the run or change it, and show nothing by themselves.
#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/parts/produce/story/ProduceNovel.h"
#include "app/parts/produce/story/StoryNeeds.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace events = parameter::ProduceEvents;
namespace master = parameter::master;
using lua::Arguments;
using lua::Result;
using thisRun::characters;
using thisRun::condition;
using thisRun::tournament;

namespace {

enum StatusChange { FINISH, ADVANCE };
constexpr int BASIC_TRAINING_ID = 1;

const master::Character& mainCharacter() { return *characters().getMainCharacterParam(); }

const master::ProduceEnemyLeaderCharacter* neededEnemyLeader(const Arguments& in) {
    in.check(characters().nextEnemyLeader, "no enemies have been chosen");
    return characters().nextEnemyLeader;
}

bool isUltimate(const master::Skill* skill) { return skill->skillRarityType == master::SkillRarityType::ULTIMATE; }

// The two types that a special skill's discount is for.
bool isOfSpecialType(const master::Skill* skill) { return skill->skillType == 4 || skill->skillType == 6; }

using SkillTest = bool (*)(const master::Skill*);

bool possessesSkill(SkillTest test) {
    const auto& skills = characters().possessionSkillList;
    return std::any_of(skills.begin(), skills.end(), [test](const auto& held) { return test(held.skill); });
}

std::vector<const master::Skill*> findOwnSkills(SkillTest test) {
    std::vector<const master::Skill*> found;
    for (const master::DefaultSkill* const row : rules().findDefaultSkillList(mainCharacter().characterId)) {
        const master::Skill* const skill = rules().findSkill(row->skillId);
        if (skill && test(skill)) found.push_back(skill);
    }
    return found;
}

size_t countLevels(const master::Skill* skill) { return rules().findSkillConditions(skill->skillId).size(); }

}  // namespace

// --- The story and its reward

Result ProduceNovel::reward(const Arguments& in) {
    const auto* const config = _script->getScriptData() ? _script->getCurrentScriptConfig(in.integer(1)) : nullptr;
    if (in.check(config, "the story has no such reward")) _pendingReward = *config;
    return {};
}

Result ProduceNovel::runRewardAnimation(const Arguments&) {
    applyReward([this, done = awaitStep()] {
        _rewardAnimation->setVisible(false);
        showSpeakers(true);
        done();
    });
    return lua::yield();
}

Result ProduceNovel::statusChange(const Arguments& in) {
    const int change = amountAt(in, 1);
    if (change == FINISH) _deleteAfterPlay = true;
    if (change == ADVANCE) _script->advanceScriptData();
    return {};
}

Result ProduceNovel::addCharacterBonus(const Arguments& in) {
    if (characters().findCharacterByCharacterId(in.integer(1))) addBonusCharacter(in.integer(1));
    return {};
}

Result ProduceNovel::training(const Arguments&) { return true; }

// --- Condition and trainings

Result ProduceNovel::injure(const Arguments&) {
    const events::Injury injury = events::injure();
    _rewardAnimation->setExperiencePointData(&injury.points);
    if (injury.costFightingSpirit) _rewardAnimation->setCancelFightingSpiritAnimatinFlag();
    _rewardAnimation->setConditionData(injury.conditionChange);
    return int(injury.isCritical);
}

Result ProduceNovel::sleep(const Arguments&) {
    const auto effect = events::sleep();
    _rewardAnimation->setFitnessData(effect.fitness);
    _rewardAnimation->setConditionData(effect.condition);
    return effect.type;
}

Result ProduceNovel::cancelFightingSpirit(const Arguments&) {
    condition().cancelFightingSpirit();
    _rewardAnimation->setCancelFightingSpiritAnimatinFlag();
    return {};
}

Result ProduceNovel::masterCooltimeEventType(const Arguments&) {
    const events::MasterEventType type = events::pullMasterEventType();
    if (type == events::FIGHTING_SPIRIT_BEGINS) _rewardAnimation->setFightingSpiritAnimatinFlag();
    return int(type);
}

Result ProduceNovel::stormTrainingResult(const Arguments&) { return events::drawStormTrainingResult(); }

Result ProduceNovel::getFitnessValue(const Arguments&) { return int(condition().fitness); }

Result ProduceNovel::addSpartaValue(const Arguments& in) {
    thisRun::training().addLimitConditionValue(amountAt(in, 1));
    return {};
}

Result ProduceNovel::setReleasedLimitTrainingFlag(const Arguments&) {
    _rewardAnimation->_releasedLimitTraining = _rewardAnimation->_hasReward = true;
    return {};
}

Result ProduceNovel::setAppearMonsterFlag(const Arguments&) {
    _rewardAnimation->_appearKegare = _rewardAnimation->_hasReward = true;
    return {};
}

Result ProduceNovel::getBeatKegareCount(const Arguments&) { return events::takeBeatenMonsterCount(); }

Result ProduceNovel::levelupTraining(const Arguments&) {
    thisRun::training().levelupTrainingMenu(BASIC_TRAINING_ID, 1);
    _rewardAnimation->setLevelupTrainingText(BASIC_TRAINING_ID);
    return BASIC_TRAINING_ID;
}

Result ProduceNovel::levelupAllTraining(const Arguments&) {
    thisRun::training().levelupAllTrainingMenu();
    return {};
}

Result ProduceNovel::levelupRandomTraining(const Arguments& in) {
    for (const int32_t trainingId : thisRun::training().levelupRandomTrainingMenu(amountAt(in, 1), amountAt(in, 2)))
        _rewardAnimation->setLevelupTrainingText(trainingId);
    return {};
}

Result ProduceNovel::getLevelupTraining(const Arguments&) {
    const int32_t id = std::exchange(_script->_levelupScript, 0);
    if (ASSERTED(0 < id)) _rewardAnimation->setLevelupTrainingText(id);
    return id;
}

// --- People

Result ProduceNovel::getTargetEvaluation(const Arguments&) {
    const auto* const story = _script->getScriptData();
    return story && story->character ? story->character->evaluation : 0;
}

Result ProduceNovel::addTargetEvaluation(const Arguments& in) {
    ProduceRewardAnimation::Evaluations changes;
    for (auto* const member : characters().getStotyCharactersByGroupId(in.integer(1)))
        changes.emplace_back(member, parameter::ProduceCalculator::addEvaluation(member, amountAt(in, 2)));
    _rewardAnimation->addEvaluationCharacterData(changes);
    return {};
}

Result ProduceNovel::aboveEvaluationCharacterIdList(const Arguments& in) {
    std::vector<int> ids;
    for (auto* const companion : characters().getEventCharacters()) {
        const bool isClose = companion->evaluation >= in.integer(1);
        companion->setCanBattleFlag(isClose);
        if (isClose) ids.push_back(companion->getCharacterId());
    }
    return ids;
}

Result ProduceNovel::isCharacterInParty(const Arguments& in) {
    return !characters().getStotyCharactersByGroupId(in.integer(1)).empty();
}

Result ProduceNovel::isMainCharacterGroupId(const Arguments& in) {
    return mainCharacter().characterGroup->characterGroupId == in.integer(1);
}

Result ProduceNovel::hasEventCharacterGroup(const Arguments& in) { return characters().hasEventCharacterGroup(in.integer(1)); }

Result ProduceNovel::setMasterFlag(const Arguments& in) {
    if (const auto* const teacher = events::setMasterFlag(in.flag(1))) {
        _rewardAnimation->setBecomedMastarCharacter(teacher->getCharacterParam());
    }
    return in.flag(1);
}

Result ProduceNovel::inspectionResult(const Arguments&) {
    const events::Inspection inspection = events::inspect();
    _rewardAnimation->addEvaluationCharacterData({{characters().getJudge(), inspection.evaluationChange}});
    _rewardAnimation->setExperiencePointData(&inspection.points);
    return inspection.grade;
}

Result ProduceNovel::draftResult(const Arguments&) {
    const parameter::user::DraftResult result = thisRun::whole().getDraftResult();
    _rewardAnimation->setExperiencePointData(&result.experience);
    return result.no;
}

// --- Matches

Result ProduceNovel::matchResult(const Arguments&) { return int(events::getMatchResult()); }

Result ProduceNovel::getPlayerTeamDeadCount(const Arguments&) { return tournament().lastBattleResult.playerTeamDeadCount; }

Result ProduceNovel::matchExp(const Arguments& in) {
    if (!neededEnemyLeader(in)) return false;
    parameter::ProduceMatchResultEffect effect;
    const int32_t change = thisRun::whole().adjustBattleEffect(&effect);
    const master::ExperimentPoint points{effect.matchExp, effect.matchExp, effect.matchExp, effect.matchExp};
    _rewardAnimation->setExperiencePointData(&points);
    _rewardAnimation->addEvaluationCharacterData({{characters().getJudge(), change}});
    return true;
}

Result ProduceNovel::getEnemyLeaderCharacterId(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? leader->leaderCharacterId : 0;
}

Result ProduceNovel::getProdcueBattleType(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? int(leader->battleType) : 0;
}

Result ProduceNovel::lastBattleDifficulty(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? int(leader->enemyDifficultyType) : 0;
}

Result ProduceNovel::getNextProdcueBattleType(const Arguments&) { return int(tournament().getNextMatchBattleType()); }

Result ProduceNovel::setShinraBattleFlag(const Arguments& in) {
    tournament().shinraBattle = in.flag(1);
    if (!in.flag(1)) _script->_shinraScriptTurn = 0;
    return {};
}

Result ProduceNovel::hasShinraBattle(const Arguments&) { return tournament().shinraBattle; }

Result ProduceNovel::hasSeed(const Arguments&) { return tournament().seedFlag; }

Result ProduceNovel::getProdcueId(const Arguments&) { return thisRun::progress().produceId; }

Result ProduceNovel::getRouteId(const Arguments&) { return thisRun::progress().routeId; }

// --- Skills

Result ProduceNovel::isTrick(const Arguments&) {
    const auto* const trick = _script->getTrickResultData();
    return trick && trick->isTrueTrick;
}

Result ProduceNovel::hasSpecialSkill(const Arguments&) { return possessesSkill(isUltimate); }

Result ProduceNovel::worthSpecialSkillDiscount(const Arguments& in) {
    const auto skills = findOwnSkills(isOfSpecialType);
    const bool mustHold = in.flag(1);
    return !skills.empty() && countLevels(skills.back()) > 0 && (!mustHold || possessesSkill(isOfSpecialType));
}

Result ProduceNovel::enabledSpecialSkillLevelup(const Arguments&) {
    const auto skills = findOwnSkills(isUltimate);
    return !skills.empty() && countLevels(skills.front()) >= 2;
}

Result ProduceNovel::isMaxSkillDiscountLevel(const Arguments& in) {
    const auto element = master::Element::Type(in.integer(2, int(mainCharacter().element->elementType)));
    return characters().isSkillDiscountMaxLevel(element, master::SkillRarityType(in.integer(1)));
}

Result ProduceNovel::getSpecialSkillSuccessRate(const Arguments& in) {
    const int rate = amountAt(in, 1);
    const master::TrainerSkill* const skill =
        player().findTrainerSkill(master::TrainerSkill::TrainerSkillType::SPECIAL_TRAINING, mainCharacter().rarityType);
    if (!skill) return rate;
    const bool isUp = in.flag(2);
    return int(float(rate) + float(isUp ? 100 - rate : -rate) * skill->trainerSkillValue);
}

Result ProduceNovel::mainCharacterElement(const Arguments&) { return int(mainCharacter().element->elementType); }

// --- Weather

Result ProduceNovel::activateRainbowWeather(const Arguments&) {
    if (thisRun::rainbow()) return {};
    thisRun::training().setRainbow(std::make_unique<parameter::TrainingRainbow>());
    thisRun::rainbow()->released = true;
    return {};
}

Result ProduceNovel::activateRainbowPointConverter(const Arguments& in) {
    if (auto* const rainbow = neededRainbow(in)) rainbow->releasePointConverter = parameter::TrainingRainbow::THROWN;
    return {};
}

Result ProduceNovel::finishRainbowWeather(const Arguments& in) {
    if (auto* const rainbow = neededRainbow(in)) rainbow->finish();
    return {};
}

Result ProduceNovel::getRainbowTurn(const Arguments& in) {
    const auto* const rainbow = neededRainbow(in);
    return rainbow ? rainbow->turn : 0;
}

Result ProduceNovel::getRainbowDrops(const Arguments& in) {
    const auto* const rainbow = neededRainbow(in);
    return rainbow ? rainbow->power[parameter::TrainingRainbow::RAINBOW] : 0;
}

}  // namespace talvek::parts
