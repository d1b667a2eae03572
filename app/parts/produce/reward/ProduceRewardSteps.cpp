// The steps of `ProduceRewardAnimation`: what each kind of reward says and shows.
#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/reward/ProduceMainCharacterReward.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/parts/produce/reward/ProduceRewardGetSkill.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

using parameter::LimitTrainingCondition;
using parameter::TrainingRainbow;

// For a line that has no picture to wait for.
constexpr float READING_DELAY = 0.6f;

}  // namespace

// Overrides the shorter pause that advance() has set. The delay is counted down only by wait(), so
// it starts once the line is typed and the boxes are still.
void ProduceRewardAnimation::tell(const std::string& line) {
    addText(line);
    setDelay(READING_DELAY);
}

// Nothing is shown yet: the text waits in _attentionStep until advance() runs it in place of the
// next step. With isMarkedAtOnce the flag is set now, otherwise when the text appears. The flag is
// held by reference and has to outlive the wait.
void ProduceRewardAnimation::explainOnce(bool& isExplained, const char* text, bool isMarkedAtOnce, bool isHeld) {
    if (isExplained) return;
    isExplained = isMarkedAtOnce;
    _attentionStep = [this, &isExplained, text, isHeld] {
        // This has to come before addText(), because it also drops the lines that wait.
        textAttention();
        addText(text);
        isExplained = true;
        _state = State::TYPING;
        if (isHeld) setDelay(READING_DELAY);
    };
}

// --- The main character.

bool ProduceRewardAnimation::tellFitness() {
    if (!_mainCharacterReward || !_mainCharacterReward->hasFitnessAnimation()) return false;
    addText(_mainCharacterReward->runFitnessAnimation());
    if (!_mainCharacterReward->hasExpAnimation()) setDelay(READING_DELAY);
    return true;
}

bool ProduceRewardAnimation::tellExperience() {
    if (!_mainCharacterReward || !_mainCharacterReward->hasExpAnimation()) return false;
    // Only the last cell holds up the sequence; the ones before get no callback, so the next line
    // can start while they move.
    addText(_mainCharacterReward->runExpAnimation(_mainCharacterReward->isLastExpAnimation() ? await() : nullptr));
    ProduceRainbow::showReservedWeatherEffect(TrainingRainbow::WIND);
    ProduceRainbow::showReservedWeatherEffect(TrainingRainbow::THUNDER);
    return true;
}

bool ProduceRewardAnimation::tellCondition() {
    ProduceMainCharacterReward* const box = _mainCharacterReward;
    if (!box || !box->hasConditionAnimation()) return false;
    // The flags are cleared before anything plays, so the next pass doesn't tell the same news
    // again.
    const bool starts = std::exchange(box->_startsFightingSpirit, false), ends = std::exchange(box->_endsFightingSpirit, false);
    box->_isConditionPlayable = false;
    setDelay(READING_DELAY);
    const parameter::ProduceCondition& state = thisRun::condition();
    // The fighting spirit is on and stays on: the condition is told without the panel's entry or a
    // move, and nothing is waited for.
    if (state.fightingSpiritFlag && !starts && !ends) {
        addText(box->runConditionAnimation(nullptr, state.condition, false));
        return true;
    }
    // One callback serves all three courses below, and each course hands it to just one animation
    // at its end.
    const auto done = await();
    // The condition is copied now, since state refers to the run's own data and this runs later.
    const auto move = [this, box, done, condition = state.condition] {
        addText(box->runConditionAnimation(done, condition, true));
    };
    const auto start = [this, box, done] {
        addText("<blue:기합 전개가 되었다.>");
        playSound("se_3036");
        box->runFightingSpiritAnimation(done);
        // This runs inside a callback, with the line above still untyped, so the explanation is in
        // place before advance() can ask for it.
        explainOnce(thisRun::base()._explainedFightingSpirit,
                    "<red:기합 전개가 발동하면\n수행효과가 증가해\n스태미나 소비도 감소합니다.>", true, false);
    };
    const auto end = [this, box, move] {
        addText("<red:기합 전개가 끊어졌다.>");
        addText("<red:수행효과가 원래대로 돌아왔다.>");
        box->runCancelFightingSpiritAnimation(move);
    };
    // The panel comes in first, with the fire if the fighting spirit is about to end, and no line
    // is added until then. A start is taken before an end; an end goes on to the move.
    box->runConditionInAnimation([=] { starts ? start() : ends ? end() : move(); }, ends);
    return true;
}

void ProduceRewardAnimation::runCharacterOutAnimation() {
    if (_mainCharacterReward && _mainCharacterReward->_isShown) _mainCharacterReward->runOutAnimation(await());
}

// --- Bonds.

bool ProduceRewardAnimation::tellEvaluation() {
    if (!_evaluation || _evaluation->getCountLeft() == 0) return false;
    // Only the first pass brings the row in. Later passes may come while a thumbnail is still
    // moving, as just the last one is waited for.
    if (_evaluation->getState() != ProduceRewardEvaluation::State::NEW) {
        tellNextEvaluation();
        return true;
    }
    // tellNextEvaluation() comes before done(): its line, and the wait for a single entry's
    // thumbnail, are in place before this wait ends.
    _evaluation->runInAnimation([this, done = await()] {
        tellNextEvaluation();
        done();
    });
    runCharacterOutAnimation();
    return true;
}

void ProduceRewardAnimation::tellNextEvaluation() {
    addText(_evaluation->runThumbnailAnimation(_evaluation->getCountLeft() == 1 ? await() : nullptr));
}

void ProduceRewardAnimation::runEvaluationOutAnimation() {
    // A row that never came in is NEW and one that has left is GONE; neither is sent off.
    if (_evaluation && _evaluation->getState() == ProduceRewardEvaluation::State::IDLE) _evaluation->runOutAnimation(await());
}

bool ProduceRewardAnimation::tellTeammateEvaluation() {
    // Reading and clearing in one go makes the next pass return false. A change of -2 gives a red
    // line with 2.
    const int change = std::exchange(_teammateEvaluation, 0);
    if (change == 0) return false;
    tell(format("<%s:수행생의 인연이 %d %s>", change > 0 ? "blue" : "red", std::abs(change),
                change > 0 ? "올랐다." : "내려갔다."));
    return true;
}

bool ProduceRewardAnimation::tellMaster() {
    const Character* const master = std::exchange(_becomedMasterCharacter, nullptr);
    if (!master) return false;
    tell(sentence("<purple:%s><blue:가 스승이 됐다.>", master->name.c_str()));
    playSound("se_3035");
    explainOnce(thisRun::base()._explainedMaster,
                "<red:스승의 제자가 되면 스승 커맨드가\n해방되어, 특별한 스토리를\n발생시킬 수 있게 됩니다.>", false);
    return true;
}

bool ProduceRewardAnimation::tellSpecialTug() {
    const Character* const partner = std::exchange(_specialTugCharacter, nullptr);
    if (!partner) return false;
    addText(sentence("<yellow:%s><blue:과 인연 부스터가 발생.>", partner->name.c_str()));
    explainOnce(thisRun::base()._explainedSpecialTug,
                "<red:동료와의 인연을 일정 이상되면\n인연 부스터가 발생하여, 통상 특훈보다\n많은 포인트를 획득합니다.>", false);
    return true;
}

// --- Skills.

bool ProduceRewardAnimation::tellSkill() {
    if (!_getSkill || _getSkill->getState() != ProduceRewardSkillBox::State::NEW) return false;
    addText(_getSkill->runInAnimation(await()));
    explainOnce(thisRun::base()._explainedSkill,
                "<red:수행 중에 스킬을 익힐 수 있습니다.\n익힌 스킬은 「스킬 장착」에서 장착하면\n사용할 수 있게 됩니다.>", true);
    runCharacterOutAnimation();
    runEvaluationOutAnimation();
    return true;
}

bool ProduceRewardAnimation::tellDiscount() {
    if (!_getDiscountSkill || _getDiscountSkill->getState() != ProduceRewardSkillBox::State::NEW) return false;
    addText(_getDiscountSkill->runInAnimation(await()));
    explainOnce(thisRun::base()._explainedDiscountSkill,
                "<red:비법을 손에 넣으면 대응하는\n스킬 Lv.을 올리기 위한\n필요 포인트가 할인됩니다.>", true);
    runCharacterOutAnimation();
    runEvaluationOutAnimation();
    // tellSkill() waited for its box to come in, so by now that box, if there is one, is IN.
    if (_getSkill && _getSkill->getState() == ProduceRewardSkillBox::State::IN) _getSkill->runOutAnimation(await());
    return true;
}

bool ProduceRewardAnimation::tellAcquaintanceSkill() {
    if (_acquaintanceSkills.empty()) return false;
    const auto [character, skill] = _acquaintanceSkills.front();
    _acquaintanceSkills.pop_front();
    tell(sentence("<blue:%s이(가)> <yellow:%s><blue:을(를) 익혔다.>", character->name.c_str(),
                  gui::util::getSkillRarityName(skill->skillRarityType)));
    return true;
}

// --- The courses' own rules.

bool ProduceRewardAnimation::tellLimitTrainingRelease() {
    if (!std::exchange(_releasedLimitTraining, false)) return false;
    tell("<red:난이도가 해방됐다!>");
    tell("<red:극한특훈이 해방됐다!>");
    return true;
}

bool ProduceRewardAnimation::tellDefeatedKegare() {
    const int count = std::exchange(_defeatedKegareCount, 0);
    if (count != 0) addText(format("<blue:케가레를 %d마리 쓰러뜨렸다.>", count));
    return count != 0;
}

bool ProduceRewardAnimation::tellLimitTrainingValue() {
    constexpr float HALF = LimitTrainingCondition::AVAILABLE_FROM;
    // The change is used up even without a gauge, so it isn't told later.
    const int change = std::exchange(_limitTrainingValue, 0);
    const auto& gauge = thisRun::training().limitTrainingCondition;
    if (change == 0 || !gauge) return false;
    if (change < 0) {
        const bool isSpent =
            gauge->lastUpdate == LimitTrainingCondition::USED || gauge->lastUpdate == LimitTrainingCondition::BURST;
        addText(isSpent ? "<red:난이도가 0이 됐다.>" : format("<red:난이도가 %d 내려갔다.>", -change));
        return true;
    }
    addText(format("<sparta:난이도가 %d 올라갔다.>", change));
    // The gauge already holds the new value, so subtracting the change gives the old one. If it
    // stands 5 above HALF after a change of 10, it was 5 below, and the second line is told; after
    // a change of 3 it was above already. A full gauge takes the first line instead.
    if (gauge->isFull())
        addText("<red:극한특훈 버스트가 발생했다.>");
    else if (gauge->value >= HALF && gauge->value - float(change) < HALF)
        addText("<red:극한특훈이 발동가능하게 됐다.>");
    return true;
}

bool ProduceRewardAnimation::tellKegareAppear() {
    if (!std::exchange(_appearKegare, false)) return false;
    clearText();
    tell(
        "<red:특훈장에 케가레가 발생하게 되었다!\n케가레를 쓰러뜨리면, 그 수에 따라 특훈 시에\n획득 가능한 난이도가 "
        "증가합니다.>");
    return true;
}

bool ProduceRewardAnimation::tellRainbow() {
    TrainingRainbow* const rainbow = thisRun::training().rainbow.get();
    // One piece of news is told per pass, and each branch marks its own as told so that a later
    // pass gets to the one after. Once finished is TOLD, the rest stays untold.
    if (!rainbow || rainbow->finished == TrainingRainbow::TOLD) return false;
    const char* const command = localized(Localized::RAINBOW_MIRACLE);
    if (rainbow->finished == TrainingRainbow::THROWN) {
        rainbow->finished = TrainingRainbow::TOLD;
        // Within a step, the lasting effect is the fresh tap: advanceAnimation() uses up the
        // clearing flag as soon as the step returns.
        textAttention();
        tell(format("<red:%s커맨드가 사용할 수 없게 되었다.>", command));
    } else if (std::exchange(rainbow->released, false)) {
        textAttention();
        tell("<red:날씨 게이지가 해방되었다!>");
        tell(format("<red:%s커맨드가 해방되었다!>", command));
    } else if (rainbow->releasePointConverter == TrainingRainbow::THROWN) {
        rainbow->releasePointConverter = TrainingRainbow::TOLD;
        textAttention();
        tell(format("<red:%s커맨드의 「포인트 변환」이 해방되었다!>", command));
    } else if (std::exchange(rainbow->powerChanged, false) && !rainbow->powerChangedComment.empty()) {
        // powerChanged is cleared even when the comment is empty; the check then goes on to the
        // weather.
        addText(rainbow->powerChangedComment);
    } else if (std::exchange(rainbow->weatherChanged, false)) {
        tell(sentence("<red:날씨가 %s로 되었다!>", TrainingRainbow::getWeatherString(rainbow->weather).c_str()));
    } else {
        return false;
    }
    return true;
}

bool ProduceRewardAnimation::tellPlainText() {
    if (_onlyTexts.empty()) return false;
    // addText() stores a copy, so the front can be removed afterwards.
    tell(_onlyTexts.front());
    _onlyTexts.pop_front();
    return true;
}

}  // namespace talvek::parts
