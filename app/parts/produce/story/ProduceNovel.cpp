/*
 * Plays a story inside a run and ties the general novel player to the run's saved state. At the
 * start it takes over the run's speed and auto mode, and replays saved choices at high speed with
 * the footer locked until a new choice is due. Choices and random numbers live in the run's script
 * record and are cleared when the script has finished. After that the chosen reward is given and
 * told together with other news, and finishConfigAnimation closes the story. The title comes
 * earlier and also decides whose bonuses count.
 */
#include "app/parts/produce/story/ProduceNovel.h"

#include <algorithm>
#include <utility>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "engine/action/Actions.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace master = parameter::master;
using parameter::ProduceBase;
using parameter::TrainingRainbow;
using ScriptData = parameter::user::ProduceScript::ScriptData;

namespace {

// The title's usual corner lies under the run's header. In the banner's own, shrunken points.
constexpr float TITLE_DROP = 96, TITLE_MOVE_SECONDS = 0.35f;

// The run keeps the speed as a plain number; the footer's speed callback writes it back in the
// same form.
NovelSpeedType runSpeed() { return NovelSpeedType(thisRun::base()._speedType); }

void saveRun() {
    // A story that a developer tries without a run must not replace the saved one.
    if (thisRun::progress().produceId != 0) thisRun::localSave().save();
}

// Phases other than the two halves of the day have no time to show.
EventTitleBanner::TimeType timeOfDay() {
    using Loop = scene::ProduceSceneManager;
    const Loop::Phase phase = Loop::getInstance()->getPhase();
    if (phase == Loop::FIRST_HALF) return EventTitleBanner::AM;
    return phase == Loop::SECOND_HALF ? EventTitleBanner::PM : EventTitleBanner::NO_TIME;
}

EventTitleBanner::ScriptKind kindOf(const ScriptData& story) {
    EventTitleBanner::ScriptKind kind;
    kind.scriptId = story.script->scriptId;
    kind.isCharacterScript = story.isCharacterScript;
    kind.isThemeEvent = story.eventId != 0;
    kind.hasAcquaintance = story.character != nullptr;
    kind.isAcquaintanceMaster = story.character && story.character->getRoleType() == master::CharacterGroup::RoleType::MASTER;
    kind.offersSpecialSkill = story.offersSpecialSkill;
    return kind;
}

// Its owner, or one companion of each group that it is about. A group that has not come along is left out.
parameter::ProduceCharacter::Acquaintances drawCast(const ScriptData& story) {
    // Without an owner the cast is empty, even if the script names groups.
    if (!story.character) return {};
    if (story.script->combinationCharacterGroupIds.empty()) return {story.character};
    parameter::ProduceCharacter::Acquaintances cast;
    for (const int32_t groupId : story.script->combinationCharacterGroupIds) {
        const auto members = thisRun::characters().getStotyCharactersByGroupId(groupId);
        if (!members.empty()) cast.push_back(members[parameter::drawIndex(members.size())]);
    }
    return cast;
}

// A finished rainbow is news just while finished stands at THROWN; its release and changes of
// power no longer count then. Otherwise one of the three other signs is enough.
bool hasWeatherNews() {
    const TrainingRainbow* const rainbow = thisRun::rainbow();
    if (!rainbow) return false;
    if (rainbow->finished) return rainbow->finished == TrainingRainbow::THROWN;
    return rainbow->released || rainbow->powerChanged || rainbow->releasePointConverter == TrainingRainbow::THROWN;
}

}  // namespace

// --- Set-up

ProduceNovel* ProduceNovel::createWithScript(const std::string& path) {
    auto* const host = make<ProduceNovel>();
    if (host) host->loadScript(path);
    return host;
}

bool ProduceNovel::init() {
    if (!Novel::init()) return false;
    _script = thisRun::whole().getProduceScript();

    _rewardAnimation = ProduceRewardAnimation::create();
    if (!ASSERTED(_rewardAnimation)) return false;
    _rewardAnimation->setMainCharacter(thisRun::characters().getMainCharacterParam());
    _rewardAnimation->_pushLog = true;
    _rewardAnimation->_autoMode = thisRun::base()._isAuto;
    _rewardAnimation->setSpeed(runSpeed());
    addChild(_rewardAnimation, Z_REWARD);
    bindFooter();

    // This is a copy. The record keeps the full list, which stateChoices compares with the choices
    // made so far. The reward animation and the footer must be ready by now, since advanceAuto
    // changes both.
    _presetChoices = _script->_choicesLogIds;
    if (!_presetChoices.empty()) advanceAuto(true);
    // Numbers already there belong to a story that is being resumed and must stay as they are. New
    // ones are saved at once, before the story can draw from them.
    if (_script->_randomValues.empty()) {
        _script->generateRandomValues();
        saveRun();
    }
    return true;
}

void ProduceNovel::bindFooter() {
    _footer->addQuadSpeedButton();
    _footer->setSpeedType(runSpeed());
    _footer->setAuto(thisRun::base()._isAuto);
    _footer->autoCallback = [this](bool isAuto) { setRunAuto(isAuto); };
    // A change of speed has to reach three places: the novel itself, the run, from which the next
    // story takes it, and the reward animation.
    _footer->speedCallback = [this](NovelSpeedType type) {
        setSpeedRate(type);
        thisRun::base()._speedType = int32_t(type);
        _rewardAnimation->setSpeed(type);
    };
    setSpeedRate(runSpeed());
}

// Keeps the run's flag and the reward animation's copy equal. The footer and advanceAuto both come
// through here.
void ProduceNovel::setRunAuto(bool isAuto) { thisRun::base()._isAuto = _rewardAnimation->_autoMode = isAuto; }

void ProduceNovel::setDiscountSkillAnimation(const master::SkillDiscountDetail* detail) {
    _rewardAnimation->setGetDiscountSkillData(detail->discount);
}

void ProduceNovel::setExpAnimation(const master::ExperimentPoint* points) { _rewardAnimation->setExperiencePointData(points); }

void ProduceNovel::onEnter() {
    Novel::onEnter();
    // Entering has woken the buttons.
    if (!_presetChoices.empty()) _footer->setTouchEnabled(false);
    // The next frame counts as taking no time, so a long load does not make the first animations
    // jump.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

// --- Playing, and playing again

// Up to the first new choice no tap counts.
void ProduceNovel::advance() {
    if (_presetChoices.empty()) Novel::advance();
}

// It is on the stage while its scene comes in, and is started after that.
void ProduceNovel::stateIdle(float seconds) {
    if (isStarted()) Novel::stateIdle(seconds);
}

void ProduceNovel::stateChoices(float seconds) {
    // -1 means that nothing has been chosen yet.
    if (_choiceResult == -1) return;
    std::vector<int32_t>& made = _script->_choicesLogIds;
    // Saved choices that did not fit the story were dropped, and the player has chosen anew.
    if (_presetChoices.empty()) made.resize(std::min(made.size(), _choiceCount));
    // With two saved choices the count goes to 1 and 2 and nothing is added; a third makes it 3,
    // which is more than 2, and is appended. If the second saved choice was dropped, the list has
    // just been cut to one, so the new choice takes its place.
    if (++_choiceCount > made.size()) made.push_back(_choiceResult);
    saveRun();
    Novel::stateChoices(seconds);
}

// Starts and ends the replay. X4 goes to the footer and the rate but is not written to the run
// here, so that switching off can take the run's speed again. The run's auto mode follows isOn and
// is therefore off after a replay.
void ProduceNovel::advanceAuto(bool isOn) {
    setRunAuto(isOn);
    _footer->setTouchEnabled(!isOn);
    _footer->setAuto(isOn);
    _footer->setSpeedType(isOn ? NovelSpeedType::X4 : runSpeed());
    setSpeedRate(_footer->getSpeedType());
}

// Waiting saved choices count as auto play whatever the base class says.
bool ProduceNovel::isAuto() const { return Novel::isAuto() || !_presetChoices.empty(); }

bool ProduceNovel::isSkip() { return thisRun::base()._speedType != ProduceBase::NORMAL_SPEED && thisRun::base()._isAuto; }

// Goes round the saved numbers: of three, the fourth draw gives the first again. The index starts
// at 0 with each new novel, so a resumed story draws them in the same order. If the list is empty,
// the base class draws a number that is not saved.
int ProduceNovel::getRandomValue() {
    const std::vector<int32_t>& values = _script->_randomValues;
    return ASSERTED(!values.empty()) ? values[_randomValueIndex++ % values.size()] : Novel::getRandomValue();
}

void ProduceNovel::onScriptFinished() {
    // It had fewer choices than were saved, or has failed before them.
    if (!_presetChoices.empty()) advanceAuto(false);
    Novel::onScriptFinished();
    // init takes whatever these lists hold for a story to resume, so they must be empty before the
    // next one begins.
    _script->_choicesLogIds.clear();
    _script->_randomValues.clear();
}

// The log belongs to the run and not to this novel, so it outlives the story.
std::vector<std::string> ProduceNovel::getLog() const {
    return {thisRun::base()._logList.begin(), thisRun::base()._logList.end()};
}

void ProduceNovel::pushLog(const std::string& text) { thisRun::base().pushLog(text); }

std::string ProduceNovel::getMainCharacterName() {
    return thisRun::characters().getMainCharacterParam()->characterGroup->nickname;
}

int ProduceNovel::getMainCharacterId() { return thisRun::characters().getMainCharacterParam()->characterId; }

// --- The title

void ProduceNovel::startTitleAnimation() {
    _isTitleShown = true;
    const ScriptData* const story = _script->getScriptData();
    // A script that was loaded by its path alone may have no story data. The step is then reported
    // as done at once, or the script would wait for a title that does not come.
    if (!story) {
        _eventTitleBanner->setVisible(false);
        return awaitStep()();
    }
    _eventTitleBanner->setTime(timeOfDay());
    showTitleCharacters();
    _eventTitleBanner->setProduceScriptData(kindOf(*story));
    // At the fast speed the banner moves away while it is still running in. At the others the move
    // waits for the end of the run-in.
    if (thisRun::base()._speedType != ProduceBase::FAST_SPEED) return _eventTitleBanner->runIn([this] { moveTitleAway(); });
    _eventTitleBanner->runIn(nullptr);
    moveTitleAway();
}

void ProduceNovel::showTitleCharacters() {
    const ScriptData& story = *_script->getScriptData();
    std::vector<const parameter::user::ProduceCharacter*> records;
    // The cast is drawn once for both uses, so the companions in the banner are the ones whose
    // bonuses count.
    for (const auto* const member : drawCast(story)) {
        records.push_back(member->character);
        addBonusCharacter(member->getCharacterId());
    }
    _eventTitleBanner->setBannerStatus(story.script->title, records);
}

void ProduceNovel::moveTitleAway() {
    // The duration below is already divided by the speed rate. With the banner's own time scale at
    // 1 the speed is not applied twice: at a rate of 4 the move takes 0.0875 seconds.
    _eventTitleBanner->getScheduler()->setTimeScale(1);
    _eventTitleBanner->runAction(MoveTo::create(TITLE_MOVE_SECONDS / getSpeedRate(), Vec2(0, -TITLE_DROP)));
    runMoveTitle();
}

// --- The reward

void ProduceNovel::addBonusCharacter(int32_t characterId) {
    if (std::find(_bonusCharacterIds.begin(), _bonusCharacterIds.end(), characterId) == _bonusCharacterIds.end())
        _bonusCharacterIds.push_back(characterId);
}

// The chosen reward comes first, because giving it sets _hasReward. If nothing is left to tell,
// done is called before this returns, so callers must be ready for that.
void ProduceNovel::applyReward(Done done) {
    if (_pendingReward) giveChosenReward();
    const auto& gauge = thisRun::training().limitTrainingCondition;
    if (gauge && gauge->lastChangedValue != 0) {
        // The change is taken out of the gauge, so a later story does not tell it again.
        _rewardAnimation->_limitTrainingValue = int(std::exchange(gauge->lastChangedValue, 0.f));
        _rewardAnimation->_hasReward = true;
    }
    if (hasWeatherNews()) _rewardAnimation->_hasReward = true;
    if (!_rewardAnimation->_hasReward) return call(done);

    _rewardAnimation->_finishedCallback = std::move(done);
    const ScriptData* const story = _script->getScriptData();
    if (story && story->script->partType == master::ProduceScript::SPECIAL_TAG && story->character)
        _rewardAnimation->setSpecialTugCharacter(story->character->getCharacterParam());
    showSpeakers(false);
    _rewardAnimation->startAnimation();
}

void ProduceNovel::giveChosenReward() {
    // Emptying the pending reward while taking it keeps a second applyReward from giving it twice.
    master::ProduceScriptConfig given = *std::exchange(_pendingReward, std::nullopt);
    parameter::ProduceEvents::giveReward(given, _bonusCharacterIds);

    ProduceRewardAnimation& teller = *_rewardAnimation;
    teller.setFitnessData(int(given.stamina));
    teller.setConditionData(given.motivation);
    // Fractions are cut off for the display: 12.7 is told as 12.
    const master::ExperimentPoint points{int(given.strength), int(given.agility), int(given.dexterity), int(given.spirit)};
    teller.setExperiencePointData(&points);
    ProduceRewardAnimation::Evaluations bonds;
    for (const auto& [characterId, change] : given.characterEvaluations) {
        // Companions who are not in this run are left out of the telling.
        if (const auto* const member = thisRun::characters().findCharacterByCharacterId(characterId))
            bonds.emplace_back(member, change);
    }
    teller.addEvaluationCharacterData(bonds);
    teller._teammateEvaluation = given.playerEvaluation;
    teller._hasReward = true;
    if (given.skillDiscount.discount) teller.setGetDiscountSkillData(given.skillDiscount.discount);
    const auto* const gain = thisRun::characters().findSkillGain(given);
    if (gain && gain->skill) teller.setGetSkillData(gain->skill);
}

// The text box is hidden along with the speakers but not shown again with them.
void ProduceNovel::showSpeakers(bool visible) {
    _leftLocator->setVisible(visible);
    _rightLocator->setVisible(visible);
    // The next words bring it back.
    if (!visible) _textBox->setVisible(false);
}

void ProduceNovel::finishConfigAnimation() {
    thisRun::whole().trackNovelEnd(_pendingReward ? &*_pendingReward : nullptr);
    // The record is closed before the callback, so whoever is called finds the story finished.
    _script->finishScript(_deleteAfterPlay);
    call(_finishCallback);
}

}  // namespace talvek::parts
