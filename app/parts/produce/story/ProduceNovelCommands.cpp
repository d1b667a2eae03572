// The commands of a run's stories. What one needs and the run lacks is reported; it then gives 0, false or nothing.
#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/novel/BattleDifficultyBase.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/novel/commands/Commands.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/reward/CharaAttension.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/parts/produce/story/ProduceNovel.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts {

namespace events = parameter::ProduceEvents;
namespace master = parameter::master;
using lua::Arguments;
using lua::Result;
using parameter::DifficultyType;
using parameter::TrainingRainbow;
using thisRun::characters;
using thisRun::condition;
using thisRun::tournament;

namespace {

// The numbers that a script hands to statusChange, 0 and 1. Others have no effect there.
enum StatusChange { FINISH, ADVANCE };
// The one training that levelupTraining raises. Scripts get this id back as its result.
constexpr int BASIC_TRAINING_ID = 1;
// Node names. hideKegareScore finds its panel by the first.
constexpr auto KEGARE_PANEL = "kegare", WEATHER_PANEL = "RewardWeatherScore";
constexpr float WEATHER_RISE_DELAY = 0.15f;

// In the order of `POINT_FIELDS`.
constexpr float master::ProduceScriptConfig::*REWARD_FIELDS[] = {
    &master::ProduceScriptConfig::strength, &master::ProduceScriptConfig::agility, &master::ProduceScriptConfig::dexterity,
    &master::ProduceScriptConfig::spirit};

// The entry of a command. Outside a run it does nothing and gives nothing.
template <auto command>
int inRun(lua_State* thread) {
    // The stored pointer must be that of a Novel for this cast to hold; the dynamic cast then
    // tells a run's story from others. Returning 0 tells Lua that there are no results, so a
    // script gets nil.
    const auto* const player = static_cast<Novel*>(LuaEngine::getUserPointer(thread));
    return dynamic_cast<const ProduceNovel*>(player) ? lua::native<command>(thread) : 0;
}

// Truncated, and small enough to be added to anything. 0 when absent.
int amountAt(const Arguments& in, int position) { return int(novel::numberAt(in, position, 0)); }

// Null, which is reported, in a run without weather.
TrainingRainbow* neededRainbow(const Arguments& in) {
    in.check(thisRun::rainbow(), "the run has no weather");
    // The check reports but does not end the command, so callers have to test what they get.
    return thisRun::rainbow();
}

const master::Character& mainCharacter() { return *characters().getMainCharacterParam(); }

// --- The story and its reward

void reward(ProduceNovel& story, const Arguments& in) {
    const auto* const config =
        thisRun::script().getScriptData() ? thisRun::script().getCurrentScriptConfig(in.integer(1)) : nullptr;
    if (in.check(config, "the story has no such reward")) story._pendingReward = *config;
}

// The script rests until done is called. With nothing to tell, applyReward calls back at once, so
// done can come before the yield. The speakers are shown here because applyReward hides them for
// the animation.
Result runRewardAnimation(ProduceNovel& story, const Arguments&) {
    story.applyReward([&story, done = story.awaitStep()] {
        story._rewardAnimation->setVisible(false);
        story.showSpeakers(true);
        done();
    });
    return lua::yield();
}

// Ids of characters who are not in the run are passed over without a report.
void addCharacterBonus(ProduceNovel& story, const Arguments& in) {
    if (characters().findCharacterByCharacterId(in.integer(1))) story.addBonusCharacter(in.integer(1));
}

// An absent argument reads as 0, which is FINISH, so a bare call also marks the story for
// deletion.
void statusChange(ProduceNovel& story, const Arguments& in) {
    const int change = amountAt(in, 1);
    if (change == FINISH) story._deleteAfterPlay = true;
    if (change == ADVANCE) thisRun::script().advanceScriptData();
}

int getProdcueId(const Arguments&) { return thisRun::progress().produceId; }

int getRouteId(const Arguments&) { return thisRun::progress().routeId; }

// Gives a script a way to tell where it plays: true in a run, and nothing, which Lua treats as
// false, elsewhere.
bool training(const Arguments&) { return true; }

// --- Condition and trainings

int getFitnessValue(const Arguments&) { return int(condition().fitness); }

// The result is a number, and in Lua 0 counts as true, so scripts must compare it with 1.
int injure(ProduceNovel& story, const Arguments&) {
    const events::Injury injury = events::injure();
    // The points lie in a local, so the animation must have read them before this command returns.
    // The same holds for the other commands here that hand over the address of a local.
    story._rewardAnimation->setExperiencePointData(&injury.points);
    if (injury.costFightingSpirit) story._rewardAnimation->setCancelFightingSpiritAnimatinFlag();
    story._rewardAnimation->setConditionData(injury.conditionChange);
    return injury.isCritical ? 1 : 0;
}

// The outcome is split: the changes go to the animation, to be told at the story's end, and the
// type goes back to the script.
int sleep(ProduceNovel& story, const Arguments&) {
    const auto effect = events::sleep();
    story._rewardAnimation->setFitnessData(effect.fitness);
    story._rewardAnimation->setConditionData(effect.condition);
    return effect.type;
}

// Just one of the event types has something to animate; the others are left to the script, which
// gets the type in each case.
int masterCooltimeEventType(ProduceNovel& story, const Arguments&) {
    const events::MasterEventType type = events::pullMasterEventType();
    if (type == events::FIGHTING_SPIRIT_BEGINS) story._rewardAnimation->setFightingSpiritAnimatinFlag();
    return type;
}

void cancelFightingSpirit(ProduceNovel& story, const Arguments&) {
    condition().cancelFightingSpirit();
    story._rewardAnimation->setCancelFightingSpiritAnimatinFlag();
}

bool stormTrainingResult(const Arguments&) { return events::drawStormTrainingResult(); }

int levelupTraining(ProduceNovel& story, const Arguments&) {
    thisRun::training().levelupTrainingMenu(BASIC_TRAINING_ID, 1);
    story._rewardAnimation->setLevelupTrainingText(BASIC_TRAINING_ID);
    return BASIC_TRAINING_ID;
}

void levelupAllTraining(const Arguments&) { thisRun::training().levelupAllTrainingMenu(); }

// The run picks the trainings, and one line of text is queued for each that it reports back.
void levelupRandomTraining(ProduceNovel& story, const Arguments& in) {
    for (const int32_t trainingId : thisRun::training().levelupRandomTrainingMenu(amountAt(in, 1), amountAt(in, 2)))
        story._rewardAnimation->setLevelupTrainingText(trainingId);
}

int getLevelupTraining(ProduceNovel& story, const Arguments&) {
    // Reading the id also clears it, so the level-up is told once. A second call finds 0, fails
    // the assertion and returns 0.
    const int32_t id = std::exchange(thisRun::script()._levelupScript, 0);
    if (ASSERTED(0 < id)) story._rewardAnimation->setLevelupTrainingText(id);
    return id;
}

void addSpartaValue(const Arguments& in) { thisRun::training().addLimitConditionValue(amountAt(in, 1)); }

void setReleasedLimitTrainingFlag(ProduceNovel& story, const Arguments&) {
    // _hasReward must be set along with the flag. These are plain members, and without it
    // applyReward could pass over the animation.
    story._rewardAnimation->_releasedLimitTraining = story._rewardAnimation->_hasReward = true;
}

void setAppearMonsterFlag(ProduceNovel& story, const Arguments&) {
    // As with the limit training flag, _hasReward is what makes applyReward run the animation.
    story._rewardAnimation->_appearKegare = story._rewardAnimation->_hasReward = true;
}

int getBeatKegareCount(const Arguments&) { return events::takeBeatenMonsterCount(); }

// Harmless when no panel is up, which showKegareScore relies on.
void hideKegareScore(ProduceNovel& story, const Arguments&) {
    if (SceneNode* const panel = story.getChildByName(KEGARE_PANEL)) panel->removeFromParent();
}

Result showKegareScore(ProduceNovel& story, const Arguments& in) {
    // An earlier panel goes first, so there is at most one of this name for hideKegareScore to
    // find.
    hideKegareScore(story, in);
    BuilderNode* const panel =
        addLayout(&story, "ccbi/parts/produce/animation/rewardAnimation/ProduceRerwardKegareScore.ccbi", ProduceNovel::Z_SCORE);
    panel->setName(KEGARE_PANEL);
    panel->setLabelText("_text", "%d", in.integer(1));
    // The script goes on when the timeline ends, but the panel stays until hideKegareScore takes
    // it away.
    playTimeline(panel, "inFromTraining", story.awaitStep());
    return lua::yield();
}

// --- People

int getTargetEvaluation(const Arguments&) {
    const auto* const story = thisRun::script().getScriptData();
    return story && story->character ? story->character->evaluation : 0;
}

void addTargetEvaluation(ProduceNovel& story, const Arguments& in) {
    ProduceRewardAnimation::Evaluations changes;
    // What is told is the change that addEvaluation returns for each member, which need not be the
    // amount asked for. A group without members gives an empty list.
    for (auto* const member : characters().getStotyCharactersByGroupId(in.integer(1)))
        changes.emplace_back(member, parameter::ProduceCalculator::addEvaluation(member, amountAt(in, 2)));
    story._rewardAnimation->addEvaluationCharacterData(changes);
}

// More than a question: it also sets or clears the battle flag of each event companion. With a
// limit of 60, one at 59 is cleared and one at 60 is set and listed. A later call with another
// limit overwrites those flags.
std::vector<int> aboveEvaluationCharacterIdList(const Arguments& in) {
    std::vector<int> ids;
    for (auto* const companion : characters().getEventCharacters()) {
        const bool isClose = companion->evaluation >= in.integer(1);
        companion->setCanBattleFlag(isClose);
        if (isClose) ids.push_back(companion->getCharacterId());
    }
    return ids;
}

bool isCharacterInParty(const Arguments& in) { return !characters().getStotyCharactersByGroupId(in.integer(1)).empty(); }

bool hasEventCharacterGroup(const Arguments& in) { return characters().hasEventCharacterGroup(in.integer(1)); }

bool isMainCharacterGroupId(const Arguments& in) { return mainCharacter().characterGroup->characterGroupId == in.integer(1); }

int mainCharacterElement(const Arguments&) { return int(mainCharacter().element->elementType); }

// Returns the flag that was passed in, whether or not a teacher was found. The animation is told
// just when there is one.
bool setMasterFlag(ProduceNovel& story, const Arguments& in) {
    if (const auto* const teacher = events::setMasterFlag(in.flag(1)))
        story._rewardAnimation->setBecomedMastarCharacter(teacher->getCharacterParam());
    return in.flag(1);
}

// One inspection feeds three places: the judge's bond, the points, and the grade that the script
// gets.
int inspectionResult(ProduceNovel& story, const Arguments&) {
    const events::Inspection inspection = events::inspect();
    story._rewardAnimation->addEvaluationCharacterData({{characters().getJudge(), inspection.evaluationChange}});
    story._rewardAnimation->setExperiencePointData(&inspection.points);
    return inspection.grade;
}

int draftResult(ProduceNovel& story, const Arguments&) {
    const parameter::user::DraftResult result = thisRun::whole().getDraftResult();
    story._rewardAnimation->setExperiencePointData(&result.experience);
    return result.no;
}

Result draftResultAnim(ProduceNovel& story, const Arguments&) {
    CharaAttension* const cutIn = CharaAttension::create();
    // The number of the draft result selects the layout, so it has to be loaded before the
    // character is set.
    cutIn->loadCCB(thisRun::whole().getDraftResult().no);
    story.addChild(cutIn, Novel::Z_FRONT);
    cutIn->setCharacterId(story.getMainCharacterId());
    cutIn->_finishedCallback = [cutIn, done = story.awaitStep()] {
        // Removing the cut-in can destroy the callback that is running and the done it holds, so
        // done must be called first.
        done();
        cutIn->removeFromParent();
    };
    return lua::yield();
}

// --- Matches

int getNextProdcueBattleType(const Arguments&) { return int(tournament().getNextMatchBattleType()); }

using Offers = std::array<events::EnemyOffer, 3>;

// The party that is one rank below the player's, or the nearest to that.
DifficultyType recommend(const Offers& offers, master::Rank own) {
    // Expects the ranks to rise from the first offer to the third. With an own rank of 5 the
    // target is 4: ranks 2, 4, 6 give the second, 1, 2, 3 give the third, since even the hardest
    // is not above 4, and 3, 5, 7 give the first. On equal ranks the easier one wins.
    const int target = int(own) - 1;
    const int easy = int(offers[0].averageRank), middle = int(offers[1].averageRank), hard = int(offers[2].averageRank);
    if (easy == target) return DifficultyType(1);
    if (middle == target) return DifficultyType(2);
    if (hard <= target) return DifficultyType(3);
    return DifficultyType(middle < target ? 2 : 1);
}

// Each offer needs a leader here, which selectBattleDifficulty has made sure of.
void showOffers(BattleDifficultyBase& choice, const Offers& offers) {
    const parameter::ProduceProgress& progress = thisRun::progress();
    const master::Rank own = tournament().getUserAveragerank(&characters());
    for (const events::EnemyOffer& offer : offers)
        choice.setBattleDifficulty(offer.party.first, offer.party.second, offer.averageRank);
    choice.setUserAverageRank(own);
    const auto* const badge =
        rules().findProduceEnemyDifficultyBadge(progress.produceId, tournament().getNextMatchBattleType(), progress.routeId);
    // A badge from the rules takes the place of the computed recommendation; the two are not shown
    // together.
    badge ? choice.setProduceEnemyDifficultyBadge(badge) : choice.setRecommend(recommend(offers, own));
    for (const events::EnemyOffer& offer : offers)
        if (offer.isSeeded) choice.setSeed(offer.party.first->enemyDifficultyType);
}

// Both checks come before anything is drawn or hidden. On failure the command returns without
// yielding, so the script goes straight on and no enemies have been chosen by it.
Result selectBattleDifficulty(ProduceNovel& story, const Arguments& in) {
    if (!in.check(tournament().currentMatch, "there is no match today")) return {};
    const Offers offers = events::offerEnemies();
    const bool areAllLed = std::all_of(offers.begin(), offers.end(), [](const auto& offer) { return offer.party.first; });
    // The turn loop then takes the easiest party that there is.
    if (!in.check(areAllLed, "nobody is left to lead the enemies")) return {};
    auto* const choice = make<BattleDifficultyBase>();
    story.addChild(choice, Novel::Z_FRONT);
    showOffers(*choice, offers);
    // The choice's heading and badge stand in its place.
    if (story._eventTitleBanner) story._eventTitleBanner->setVisible(false);

    // At the fast speed the text box vanishes at once instead of playing its way out.
    thisRun::base()._speedType == parameter::ProduceBase::FAST_SPEED ? story._textBox->setVisible(false) : story.outTextBox();
    for (const int position : {CharacterAnimation::LEFT, CharacterAnimation::RIGHT})
        story.runAnimateCharacter(position, CharacterAnimation::FADE_OUT);
    // The offers are captured by copy, because the player decides long after this function has
    // returned. It must be the same set that the cards were made from, since the chosen card is
    // matched by its leader's pointer.
    choice->_decidedCallback = [choice, offers, done = story.awaitStep()](BattleDifficultyBase::Card* card) {
        for (const events::EnemyOffer& offer : offers)
            if (offer.party.first == card->getEnemyLeader()) events::chooseEnemies(offer);
        // The choice owns this callback, so it is removed after done has been called.
        done();
        choice->removeFromParent();
    };
    return lua::yield();
}

bool hasSeed(const Arguments&) { return tournament().seedFlag; }

// Reports a missing leader and still returns null; the callers then answer 0 or false.
const master::ProduceEnemyLeaderCharacter* neededEnemyLeader(const Arguments& in) {
    in.check(characters().nextEnemyLeader, "no enemies have been chosen");
    return characters().nextEnemyLeader;
}

int getProdcueBattleType(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? int(leader->battleType) : 0;
}

int getEnemyLeaderCharacterId(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? leader->leaderCharacterId : 0;
}

// Reads nextEnemyLeader as the two commands above do, so it answers for the enemies chosen last,
// whether or not they have been fought.
int lastBattleDifficulty(const Arguments& in) {
    const auto* const leader = neededEnemyLeader(in);
    return leader ? int(leader->enemyDifficultyType) : 0;
}

int matchResult(const Arguments&) { return int(events::getMatchResult()); }

int getPlayerTeamDeadCount(const Arguments&) { return tournament().lastBattleResult.playerTeamDeadCount; }

// Without a leader the effect is not worked out and the script gets false.
bool matchExp(ProduceNovel& story, const Arguments& in) {
    if (!neededEnemyLeader(in)) return false;
    parameter::ProduceMatchResultEffect effect;
    // Two results come from one call: the judge's change is returned, and the points are written
    // into effect.
    const int32_t change = thisRun::whole().adjustBattleEffect(&effect);
    // The same amount goes to the four kinds of points: 12 becomes 12, 12, 12 and 12.
    const master::ExperimentPoint points{effect.matchExp, effect.matchExp, effect.matchExp, effect.matchExp};
    story._rewardAnimation->setExperiencePointData(&points);
    story._rewardAnimation->addEvaluationCharacterData({{characters().getJudge(), change}});
    return true;
}

void setShinraBattleFlag(const Arguments& in) {
    tournament().shinraBattle = in.flag(1);
    // Clearing the flag also resets the script's turn; setting it leaves the turn alone.
    if (!in.flag(1)) thisRun::script()._shinraScriptTurn = 0;
}

bool hasShinraBattle(const Arguments&) { return tournament().shinraBattle; }

// --- Skills

bool isUltimate(const master::Skill* skill) { return skill->skillRarityType == master::SkillRarityType::ULTIMATE; }

// The two types that a special skill's discount is for.
bool isOfSpecialType(const master::Skill* skill) { return skill->skillType == 4 || skill->skillType == 6; }

using SkillTest = bool (*)(const master::Skill*);

// Looks at the skills held in this run, whereas findOwnSkills looks at the main character's
// default skills in the master data, held or not.
bool possessesSkill(SkillTest test) {
    const auto& skills = characters().possessionSkillList;
    return std::any_of(skills.begin(), skills.end(), [test](const auto& held) { return test(held.skill); });
}

std::vector<const master::Skill*> findOwnSkills(SkillTest test) {
    std::vector<const master::Skill*> found;
    for (const master::DefaultSkill* const row : rules().findDefaultSkillList(mainCharacter().characterId)) {
        const master::Skill* const skill = rules().findSkill(row->skillId);
        // Rows whose skill is unknown are dropped. The order of the table is kept, and it matters:
        // one caller takes the first skill and another the last.
        if (skill && test(skill)) found.push_back(skill);
    }
    return found;
}

// Counts one condition row as one level.
size_t countLevels(const master::Skill* skill) { return rules().findSkillConditions(skill->skillId).size(); }

bool isTrick(const Arguments&) {
    const auto* const trick = thisRun::script().getTrickResultData();
    return trick && trick->isTrueTrick;
}

bool hasSpecialSkill(const Arguments&) { return possessesSkill(isUltimate); }

bool enabledSpecialSkillLevelup(const Arguments&) {
    const auto skills = findOwnSkills(isUltimate);
    // A single level leaves nothing to raise, so at least two are needed. The emptiness test must
    // come first, because front() on an empty list is undefined.
    return !skills.empty() && countLevels(skills.front()) >= 2;
}

bool worthSpecialSkillDiscount(const Arguments& in) {
    const auto skills = findOwnSkills(isOfSpecialType);
    const bool mustHold = in.flag(1);
    // When the flag asks for a held skill, one of either special type will do; it need not be the
    // one whose levels were counted.
    return !skills.empty() && countLevels(skills.back()) > 0 && (!mustHold || possessesSkill(isOfSpecialType));
}

bool isMaxSkillDiscountLevel(const Arguments& in) {
    // Without a second argument the main character's element is meant.
    const auto element = master::Element::Type(in.integer(2, int(mainCharacter().element->elementType)));
    return characters().isSkillDiscountMaxLevel(element, master::SkillRarityType(in.integer(1)));
}

int getSpecialSkillSuccessRate(const Arguments& in) {
    const int rate = amountAt(in, 1);
    const master::TrainerSkill* const skill =
        player().findTrainerSkill(master::TrainerSkill::TrainerSkillType::SPECIAL_TRAINING, mainCharacter().rarityType);
    if (!skill) return rate;
    const bool isUp = in.flag(2);
    // The trainer's skill closes part of the gap to 100 or to 0. A rate of 60 with a value of 0.25
    // becomes 60 + 40 * 0.25 = 70 when raised and 60 - 60 * 0.25 = 45 when lowered. The result is
    // cut to a whole number.
    return int(float(rate) + float(isUp ? 100 - rate : -rate) * skill->trainerSkillValue);
}

// --- Weather

void activateRainbowWeather(const Arguments&) {
    // A run that has weather keeps it, so a repeated call does not throw away the power gathered
    // so far.
    if (thisRun::rainbow()) return;
    thisRun::training().setRainbow(std::make_unique<TrainingRainbow>());
    // The rainbow must have been handed to the training first, since it is reached through there.
    // The mark is one of the signs that hasWeatherNews looks for at the story's end.
    thisRun::rainbow()->released = true;
}

// The gauge is made once for a story. If it is there already, the script goes on at once.
Result showWeatherScore(ProduceNovel& story, const Arguments& in) {
    if (!neededRainbow(in) || story._weatherGauge) return {};
    BuilderNode* const panel =
        addLayout(&story, "ccbi/parts/produce/specified/03/ProduceRewardWeatherScore.ccbi", ProduceNovel::Z_SCORE);
    panel->setName(WEATHER_PANEL);
    // Set before the yield, as it is what wakes the script. The name of the animation is ignored,
    // so whichever completes will do.
    panel->_animationCompletedCallback = [done = story.awaitStep()](const std::string&) { done(); };
    story._weatherGauge = ProduceRainbow::createGauge(true);
    panel->getVariable("locator")->addChild(story._weatherGauge);
    return lua::yield();
}

// Works with or without the gauge. If it is shown, the script waits for it to rise; if not, the
// power changes and the script goes straight on.
Result addWeatherValue(ProduceNovel& story, const Arguments& in) {
    const TrainingRainbow* const rainbow = neededRainbow(in);
    if (!rainbow) return {};
    const TrainingRainbow::Power additions = events::getWeatherAdditions(*rainbow, amountAt(in, 1));
    // Under the rainbow itself there are no candidates for the next weather, unless the event is
    // suspended. A script can also rule them out with a false third argument, which counts as true
    // when absent.
    const bool fillsGauges = rainbow->weather != TrainingRainbow::RAINBOW || rainbow->suspendEvent;
    const auto candidates = fillsGauges && in.flag(3, true) ? rainbow->getWeatherCandidate(additions) : std::vector<int32_t>();
    if (ProduceRainbow* const gauge = story._weatherGauge) {
        gauge->reflesh(nullptr, &additions);
        gauge->_upFinishedCallback = story.awaitStep();
        // Runs after the delay, when the local additions are gone, hence the copy.
        const auto rise = [gauge, additions] { gauge->runUpAnimation(additions, true); };
        gauge->runAction(Sequence::create({Delay::create(WEATHER_RISE_DELAY), Call::create(rise)}));
    }
    // The run's power changes now and does not wait for the gauge, which merely shows it.
    thisRun::training().updateRainbowPower(additions, in.text(2), candidates);
    // Must agree with the branch above: a yield without the gauge's callback would leave the
    // script waiting for good.
    return story._weatherGauge ? lua::yield() : Result();
}

int getRainbowTurn(const Arguments& in) {
    const auto* const rainbow = neededRainbow(in);
    return rainbow ? rainbow->turn : 0;
}

int getRainbowDrops(const Arguments& in) {
    const auto* const rainbow = neededRainbow(in);
    return rainbow ? rainbow->power[TrainingRainbow::RAINBOW] : 0;
}

// Shows what the exchange would do before it is done: 300 points and a gain of 40 read 300 and
// 340. The comment appears when part of the drops would be lost.
void askToConvertDrops(int points, int gain, bool isCut, std::function<void()> onYes) {
    BuilderNode* const content = BuilderNode::createFromFile("ccbi/parts/produce/specified/03/PopupConfirmRainbowConvert.ccbi");
    content->setLabelText("before", "%d", points);
    content->setLabelText("after", "%d", points + gain);
    showMembers(content, isCut, {"comment"});
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "", PopupFrame::closing(std::move(onYes)))->setContent(content);
}

// Lets the player turn the drops into one of four kinds of points. The choice is written to the
// pending reward and not to the run's points, so it takes effect when applyReward gives that
// reward.
Result rewardRainbow(ProduceNovel& story, const Arguments& in) {
    TrainingRainbow* const rainbow = neededRainbow(in);
    if (!rainbow) return {};
    rainbow->suspendEvent = true;
    // The callbacks write through this optional, so it must hold a value. A reward chosen earlier
    // is kept, apart from the field that the player picks.
    if (!story._pendingReward) story._pendingReward.emplace();
    story.showSpeakers(false);

    const master::ExperimentPoint& points = condition().getExperiencePoint();
    BuilderNode* const panel =
        addLayout(&story, "ccbi/parts/produce/specified/03/ProduceRewardRainbowPower.ccbi", Novel::Z_FRONT);
    panel->getVariableAs<ProduceExpInfo*>("exp")->setExp(&points);
    panel->getVariable("gauge")->addChild(ProduceRainbow::createGauge(true));
    // The drops are taken out as the panel opens, whichever button is pressed later.
    const int drops = std::exchange(rainbow->power[TrainingRainbow::RAINBOW], 0);
    const auto done = story.awaitStep();
    for (size_t kind = 0; kind < std::size(REWARD_FIELDS); ++kind) {
        // The gain stops at the maximum. With 50 drops and 30 points of room it is 30, which is
        // below 50, so the popup shows its comment and the other 20 are lost.
        const int held = points.*parameter::POINT_FIELDS[kind], gain = std::min(drops, parameter::MAX_POINTS - held);
        // Copies all but the story, since it runs long after the loop. The story is held by
        // reference and must still be there.
        const auto convert = [&story, panel, kind, gain, done] {
            (*story._pendingReward).*REWARD_FIELDS[kind] = float(gain);
            story.showSpeakers(true);
            done();
            // Comes last, because the panel holds the handlers from which this callback was
            // reached.
            panel->removeFromParent();
        };
        const auto close = whileAlive(panel, [panel, convert] {
            // The buttons are switched off before the closing timeline, so a press while it plays
            // cannot convert a second time.
            panel->resetHandlers();
            playTimeline(panel, "out", convert);
        });
        // The buttons count from 1 and the fields from 0: btn1 fills the first of REWARD_FIELDS
        // and btn4 the last. Nothing is converted until the popup is answered with yes.
        panel->setHandler(format("btn%zu", kind + 1).c_str(), [=] { askToConvertDrops(held, gain, gain < drops, close); });
    }
    return lua::yield();
}

void activateRainbowPointConverter(const Arguments& in) {
    // The value is the one that hasWeatherNews looks for, so while the weather is unfinished the
    // reward animation runs even if the story gives nothing else.
    if (auto* const rainbow = neededRainbow(in)) rainbow->releasePointConverter = TrainingRainbow::THROWN;
}

void finishRainbowWeather(const Arguments& in) {
    if (auto* const rainbow = neededRainbow(in)) rainbow->finish();
}

}  // namespace

// The names that scripts call, so odd spellings such as getProdcueId are part of the interface and
// cannot be changed here alone. A new command needs its own row, wrapped in inRun so that it stays
// without effect outside a run. The pair of nulls ends the list and must remain last.
const luaL_Reg novel::RUN_COMMANDS[] = {
    {"reward", inRun<reward>},
    {"runRewardAnimation", inRun<runRewardAnimation>},
    {"addCharacterBonus", inRun<addCharacterBonus>},
    {"statusChange", inRun<statusChange>},
    {"getProdcueId", inRun<getProdcueId>},
    {"getRouteId", inRun<getRouteId>},
    {"training", inRun<training>},
    {"getFitnessValue", inRun<getFitnessValue>},
    {"injure", inRun<injure>},
    {"sleep", inRun<sleep>},
    {"masterCooltimeEventType", inRun<masterCooltimeEventType>},
    {"cancelFightingSpirit", inRun<cancelFightingSpirit>},
    {"stormTrainingResult", inRun<stormTrainingResult>},
    {"levelupTraining", inRun<levelupTraining>},
    {"levelupAllTraining", inRun<levelupAllTraining>},
    {"levelupRandomTraining", inRun<levelupRandomTraining>},
    {"getLevelupTraining", inRun<getLevelupTraining>},
    {"addSpartaValue", inRun<addSpartaValue>},
    {"setReleasedLimitTrainingFlag", inRun<setReleasedLimitTrainingFlag>},
    {"setAppearMonsterFlag", inRun<setAppearMonsterFlag>},
    {"getBeatKegareCount", inRun<getBeatKegareCount>},
    {"showKegareScore", inRun<showKegareScore>},
    {"hideKegareScore", inRun<hideKegareScore>},
    {"getTargetEvaluation", inRun<getTargetEvaluation>},
    {"addTargetEvaluation", inRun<addTargetEvaluation>},
    {"aboveEvaluationCharacterIdList", inRun<aboveEvaluationCharacterIdList>},
    {"isCharacterInParty", inRun<isCharacterInParty>},
    {"hasEventCharacterGroup", inRun<hasEventCharacterGroup>},
    {"isMainCharacterGroupId", inRun<isMainCharacterGroupId>},
    {"mainCharacterElement", inRun<mainCharacterElement>},
    {"setMasterFlag", inRun<setMasterFlag>},
    {"inspectionResult", inRun<inspectionResult>},
    {"draftResult", inRun<draftResult>},
    {"draftResultAnim", inRun<draftResultAnim>},
    {"getNextProdcueBattleType", inRun<getNextProdcueBattleType>},
    {"selectBattleDifficulty", inRun<selectBattleDifficulty>},
    {"hasSeed", inRun<hasSeed>},
    {"getProdcueBattleType", inRun<getProdcueBattleType>},
    {"getEnemyLeaderCharacterId", inRun<getEnemyLeaderCharacterId>},
    {"lastBattleDifficulty", inRun<lastBattleDifficulty>},
    {"matchResult", inRun<matchResult>},
    {"getPlayerTeamDeadCount", inRun<getPlayerTeamDeadCount>},
    {"matchExp", inRun<matchExp>},
    {"setShinraBattleFlag", inRun<setShinraBattleFlag>},
    {"hasShinraBattle", inRun<hasShinraBattle>},
    {"isTrick", inRun<isTrick>},
    {"hasSpecialSkill", inRun<hasSpecialSkill>},
    {"enabledSpecialSkillLevelup", inRun<enabledSpecialSkillLevelup>},
    {"worthSpecialSkillDiscount", inRun<worthSpecialSkillDiscount>},
    {"isMaxSkillDiscountLevel", inRun<isMaxSkillDiscountLevel>},
    {"getSpecialSkillSuccessRate", inRun<getSpecialSkillSuccessRate>},
    {"activateRainbowWeather", inRun<activateRainbowWeather>},
    {"showWeatherScore", inRun<showWeatherScore>},
    {"addWeatherValue", inRun<addWeatherValue>},
    {"getRainbowTurn", inRun<getRainbowTurn>},
    {"getRainbowDrops", inRun<getRainbowDrops>},
    {"rewardRainbow", inRun<rewardRainbow>},
    {"activateRainbowPointConverter", inRun<activateRainbowPointConverter>},
    {"finishRainbowWeather", inRun<finishRainbowWeather>},
    {nullptr, nullptr},
};

}  // namespace talvek::parts
