/*
 * Plays a queue of rewards as typed lines in a text box, with picture boxes that move beside them.
 * Setters fill the queue; startAnimation() turns on updates, and each call of advanceAnimation()
 * lets one step tell its news through addText(). From there update() drives a loop: type() writes
 * the waiting lines, wait() holds until a delay, a tap or auto mode lets advance() go on, and
 * finish() ends it once no step has anything left. _pendingCount ties the two sides together,
 * since the loop leaves TYPING only when the boxes it waits for have reported back.
 */
#include "app/parts/produce/reward/ProduceRewardAnimation.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/reward/ProduceMainCharacterReward.h"
#include "app/parts/produce/reward/ProduceRewardGetSkill.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/LabelUtil.h"

namespace talvek::parts {

namespace {

// At FAST_SPEED setDelay() keeps a fifth of a pause, so this 0.2 seconds becomes 0.04.
constexpr float STEP_DELAY = 0.2f, FAST_DELAY_SHARE = 0.2f;
constexpr float LETTERS_A_SECOND = 20;
constexpr size_t MAX_LINES = 4;
// A line with a long name has to fit: the box has no room for a fifth.
constexpr float FONT_SIZE = 14;
constexpr Color3B TEXT_COLOR(36, 36, 36);

}  // namespace

bool ProduceRewardAnimation::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceRewardAnimation.ccbi")) return false;
    _novelText = layout()->getVariableAs<NovelTextBox*>("_novelText");
    _novelText->getTextLabel()->setFontSize(FONT_SIZE);
    // Until it has something to say.
    _novelText->setVisible(false);
    auto* const taps = TouchListener::create();
    // Touches are taken only while the node is visible, and a tap merely sets a flag that type()
    // and wait() read at the next update.
    taps->onTouchBegan = [this](Touch*, Event*) { return isVisible(); };
    taps->onTouchEnded = [this](Touch*, Event*) { _tapped = true; };
    Engine::getInstance()->dispatcher()->add(taps, this);
    return true;
}

// --- Feeding.

ProduceMainCharacterReward* ProduceRewardAnimation::mainCharacterBox() {
    _hasReward = true;
    // The box is made at the first change that needs it and reused until finish() lets go of it.
    // setMainCharacter() must have come before, as the character is read here.
    if (_mainCharacterReward) return _mainCharacterReward;
    _mainCharacterReward = make<ProduceMainCharacterReward>();
    _mainCharacterReward->setCharacter(_mainCharacter->characterId);
    addBox(_mainCharacterReward);
    return _mainCharacterReward;
}

void ProduceRewardAnimation::addBox(SceneNode* box) {
    box->setVisible(false);
    layout()->getVariable("_animationNode")->addChild(box);
    _hasReward = true;
}

void ProduceRewardAnimation::setFitnessData(int change) {
    if (change != 0) mainCharacterBox()->setFitness(change);
}

void ProduceRewardAnimation::setConditionData(int change) {
    if (change != 0) mainCharacterBox()->_isConditionPlayable = true;
}

void ProduceRewardAnimation::setFightingSpiritAnimatinFlag() { mainCharacterBox()->_startsFightingSpirit = true; }

void ProduceRewardAnimation::setCancelFightingSpiritAnimatinFlag() { mainCharacterBox()->_endsFightingSpirit = true; }

void ProduceRewardAnimation::setExperiencePointData(const parameter::master::ExperimentPoint* points) {
    if (points->strength || points->agility || points->dexterity || points->spirit) mainCharacterBox()->setExp(points);
}

void ProduceRewardAnimation::addEvaluationCharacterData(const Evaluations& changes) {
    Evaluations kept;
    // Zero changes are dropped first, so a list of nothing but zeros makes neither a box nor a
    // reward.
    std::copy_if(changes.begin(), changes.end(), std::back_inserter(kept), [](const auto& change) { return change.second != 0; });
    if (kept.empty()) return;
    if (!_evaluation) addBox(_evaluation = ProduceRewardEvaluation::create());
    _evaluation->addEvaluationCharacterData(kept);
    _hasReward = true;
}

void ProduceRewardAnimation::setGetSkillData(const Skill* skill) {
    addBox(_getSkill = make<ProduceRewardGetSkill>());
    _getSkill->setCharacter(_mainCharacter->characterId);
    _getSkill->setSkill(skill);
}

void ProduceRewardAnimation::setGetDiscountSkillData(const parameter::master::SkillDiscount* discount) {
    addBox(_getDiscountSkill = make<ProduceRewardGetDiscountSkill>());
    _getDiscountSkill->setCharacter(_mainCharacter->characterId);
    _getDiscountSkill->setSkillDiscount(discount);
}

void ProduceRewardAnimation::addAcquaintanceCharacterGetSkillData(const Character* character, const Skill* skill) {
    _acquaintanceSkills.emplace_back(character, skill);
    _hasReward = true;
}

void ProduceRewardAnimation::setSpecialTugCharacter(const Character* character) {
    _specialTugCharacter = character;
    _hasReward = true;
}

void ProduceRewardAnimation::setLevelupTrainingText(int trainingId) {
    const auto* const training = rules().findTrainingById(trainingId);
    if (!ASSERTED(training)) return;
    playSound("se_2015");
    _onlyTexts.push_back(format("<blue:%s특훈 Lv.이 올랐다.>", training->name.c_str()));
    _hasReward = true;
}

// --- The course of the sequence.

void ProduceRewardAnimation::startAnimation() {
    // The boxes of the sequence before have been told.
    for (const auto& box : std::exchange(_oldBoxes, {})) box->removeFromParent();
    clearText();
    setVisible(true);
    _novelText->setVisible(true);
    _novelText->runAnimation("rewardTap");
    startUpdate();
    _state = State::READY;
    setDelay(STEP_DELAY);
    // With a main character box, the first step waits until it has come in; the state stays READY
    // meanwhile, so update() does nothing.
    if (!_mainCharacterReward) return advanceAnimation();
    _mainCharacterReward->runInAnimation([this] { advanceAnimation(); });
}

void ProduceRewardAnimation::update(float seconds) {
    if (_state == State::TYPING) return type(seconds);
    if (_state == State::IDLE) wait(seconds);
}

void ProduceRewardAnimation::type(float seconds) {
    // The tap isn't cleared here. It finishes the lines that follow as well, and wait() then takes
    // it as the wish to go on.
    if (_tapped || (_autoMode && int(_speedType) != parameter::ProduceBase::NORMAL_SPEED)) _typing.finish();
    _typing.advance(seconds);
    LabelUtil::setVisibleCharLengthWithString(_novelText->getTextLabel(), _typing.getText());
    if (_typing.isMoving()) return;
    if (!_newLines.empty()) return advanceText();
    // No line waits, yet the state stays TYPING while boxes move, because their callbacks may
    // still add lines.
    if (_pendingCount == 0) _state = State::IDLE;
}

void ProduceRewardAnimation::wait(float seconds) {
    // During the delay a tap skips ahead, except on a text marked by textAttention(); auto mode
    // lets the delay run out.
    if (_delay > 0) {
        _delay -= seconds;
        if ((_tapped && !_attention) || (_autoMode && _delay <= 0)) advance();
        return;
    }
    // What has to be read takes a fresh tap.
    if (std::exchange(_attention, false)) _tapped = false;
    if (_tapped || _autoMode) advance();
}

void ProduceRewardAnimation::advance() {
    _tapped = _attention = false;
    _state = State::READY;
    setDelay(STEP_DELAY);
    // A pending explanation goes before the next step. It is taken out before the call, so it runs
    // once.
    if (_attentionStep) return call(std::exchange(_attentionStep, nullptr));
    advanceAnimation();
}

void ProduceRewardAnimation::advanceAnimation() {
    using Self = ProduceRewardAnimation;
    // The search starts from the top each time and stops at the first step that returns true, so
    // two pending evaluations are both told before a skill. A step has to use up what it tells, or
    // it would be picked forever.
    static constexpr bool (Self::*STEPS[])() = {&Self::tellFitness,
                                                &Self::tellExperience,
                                                &Self::tellCondition,
                                                &Self::tellEvaluation,
                                                &Self::tellTeammateEvaluation,
                                                &Self::tellSkill,
                                                &Self::tellDiscount,
                                                &Self::tellMaster,
                                                &Self::tellSpecialTug,
                                                &Self::tellAcquaintanceSkill,
                                                &Self::tellLimitTrainingRelease,
                                                &Self::tellDefeatedKegare,
                                                &Self::tellLimitTrainingValue,
                                                &Self::tellKegareAppear,
                                                &Self::tellRainbow,
                                                &Self::tellPlainText};
    if (std::none_of(std::begin(STEPS), std::end(STEPS), [this](auto step) { return (this->*step)(); })) return finish();
    // This empties the lines already typed, not the ones the step has just put in _newLines. A
    // flag raised by that very step is used up here as well.
    if (std::exchange(_clearOnNextStep, false)) emptyBox();
    _tapped = false;
    _state = State::TYPING;
}

// Everything is reset before the callback, since the owner may feed and start the sequence again
// from inside it. The boxes move to _oldBoxes, so the last pictures stay until that start.
void ProduceRewardAnimation::finish() {
    stopUpdate();
    if (_mainCharacterReward) _mainCharacterReward->skipHeaderAnimation();
    for (SceneNode* const box : layout()->getVariable("_animationNode")->getChildren()) _oldBoxes.emplace_back(box);
    _mainCharacterReward = nullptr;
    _evaluation = nullptr;
    _getSkill = nullptr;
    _getDiscountSkill = nullptr;
    _hasReward = false;
    // The owner may remove this node in the callback; the reference keeps it alive until the call
    // returns.
    const RefPtr<ProduceRewardAnimation> kept(this);
    call(_finishedCallback);
}

// Each function given out has to be called exactly once: one that is dropped keeps the count above
// 0, and type() never reaches IDLE.
std::function<void()> ProduceRewardAnimation::await() {
    ++_pendingCount;
    return [this] { --_pendingCount; };
}

void ProduceRewardAnimation::setDelay(float seconds) {
    _delay = int(_speedType) == parameter::ProduceBase::FAST_SPEED ? FAST_DELAY_SHARE * seconds : seconds;
}

// --- The text.

void ProduceRewardAnimation::addText(const std::string& line) { _newLines.push_back(line); }

void ProduceRewardAnimation::clearText() {
    _newLines.clear();
    emptyBox();
}

void ProduceRewardAnimation::emptyBox() {
    _lines.clear();
    _typing = {};
    _novelText->getTextLabel()->setString("");
}

void ProduceRewardAnimation::textAttention() {
    clearText();
    _clearOnNextStep = _attention = true;
}

void ProduceRewardAnimation::advanceText() {
    // Entries are counted, not rows: an explanation with two line breaks counts once.
    if (_lines.size() == MAX_LINES) _lines.pop_front();
    std::string previous;
    for (const std::string& line : _lines) previous += line + "\n";
    const std::string& line = _lines.emplace_back(std::move(_newLines.front()));
    _newLines.pop_front();
    if (_pushLog) thisRun::base().pushLog(line);

    const auto whole = LabelUtil::getColoringText(previous + line);
    if (!whole) return;
    const auto before = LabelUtil::getColoringText(previous);
    // Typing starts behind what is already shown. With 10 units before and 30 in all, 20 are left,
    // which takes 1 second at time scale 1 and 0.5 at scale 2.
    const float shown = before ? float(before->textUtf16.size()) : 0, length = float(whole->textUtf16.size());
    Label* const label = _novelText->getTextLabel();
    LabelUtil::setColoringString(label, whole.get(), TEXT_COLOR);
    LabelUtil::setVisibleCharLength(label, int(shown));
    _typing.text = whole->textUtf16;
    _typing.start(shown, length, (length - shown) / (LETTERS_A_SECOND * getScheduler()->getTimeScale()));
}

}  // namespace talvek::parts
