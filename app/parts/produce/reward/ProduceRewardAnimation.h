#pragma once

#include <deque>
#include <vector>

#include "app/parameter/NovelSpeedType.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/produce/reward/ProduceRewardEvaluation.h"
#include "lib/ProgressiveTextUtf8.h"

namespace talvek::parameter::master {
class Character;
class ExperimentPoint;
class Skill;
class SkillDiscount;
}  // namespace talvek::parameter::master

namespace talvek::parts {

class NovelTextBox;
class ProduceMainCharacterReward;
class ProduceRewardGetDiscountSkill;
class ProduceRewardGetSkill;

// Tells what a training or a story has brought, a line at a time, with a picture for most. Its owner feeds it, starts it
// if `_hasReward`, and removes it when it has finished; it may also be fed and started again.
class ProduceRewardAnimation : public BuilderPart {
public:
    using Character = parameter::master::Character;
    using Skill = parameter::master::Skill;
    using Evaluations = ProduceRewardEvaluation::Changes;

    static ProduceRewardAnimation* create() { return make<ProduceRewardAnimation>(); }
    bool init() override;

    // --- How it plays.
    std::function<void()> _finishedCallback;
    bool _autoMode = false;
    // Each line goes into the run's log too.
    bool _pushLog = false;
    NovelSpeedType _speedType = NovelSpeedType(1);
    void setSpeed(NovelSpeedType speed) { _speedType = speed; }

    // --- What it tells. The main character comes first; changes of 0 are left out.
    void setMainCharacter(const Character* character) { _mainCharacter = character; }
    void setFitnessData(int change);
    void setConditionData(int change);
    void setFightingSpiritAnimatinFlag();
    void setCancelFightingSpiritAnimatinFlag();
    void setExperiencePointData(const parameter::master::ExperimentPoint* points);
    void addEvaluationCharacterData(const Evaluations& changes);
    void setGetSkillData(const Skill* skill);
    void setGetDiscountSkillData(const parameter::master::SkillDiscount* discount);
    void addAcquaintanceCharacterGetSkillData(const Character* character, const Skill* skill);
    void setSpecialTugCharacter(const Character* character);
    void setLevelupTrainingText(int trainingId);
    // These don't set `_hasReward`.
    void setBecomedMastarCharacter(const Character* character) { _becomedMasterCharacter = character; }
    int _teammateEvaluation = 0;
    int _limitTrainingValue = 0;
    bool _releasedLimitTraining = false;
    int _defeatedKegareCount = 0;
    bool _appearKegare = false;

    bool _hasReward = false;
    void startAnimation();

    // --- For the steps.
    void addText(const std::string& line);
    void clearText();
    // Empties the box for a text that has to be read.
    void textAttention();
    void setDelay(float seconds);

    void update(float seconds) override;

private:
    enum class State { READY, TYPING, IDLE };

    ProduceMainCharacterReward* mainCharacterBox();
    void addBox(SceneNode* box);

    void type(float seconds);
    void wait(float seconds);
    void advance();
    void advanceAnimation();
    void advanceText();
    void emptyBox();
    void finish();
    // The sequence waits until this has been called.
    std::function<void()> await();
    void tell(const std::string& line);
    // In place of the next step, unless the run has had it.
    void explainOnce(bool& isExplained, const char* text, bool isMarkedAtOnce, bool isHeld = true);

    // Each is false when it has nothing left to tell.
    bool tellFitness();
    bool tellExperience();
    bool tellCondition();
    bool tellEvaluation();
    bool tellTeammateEvaluation();
    bool tellSkill();
    bool tellDiscount();
    bool tellMaster();
    bool tellSpecialTug();
    bool tellAcquaintanceSkill();
    bool tellLimitTrainingRelease();
    bool tellDefeatedKegare();
    bool tellLimitTrainingValue();
    bool tellKegareAppear();
    bool tellRainbow();
    bool tellPlainText();

    void tellNextEvaluation();
    void runCharacterOutAnimation();
    void runEvaluationOutAnimation();

    const Character *_mainCharacter = nullptr, *_specialTugCharacter = nullptr, *_becomedMasterCharacter = nullptr;
    ProduceMainCharacterReward* _mainCharacterReward = nullptr;
    ProduceRewardEvaluation* _evaluation = nullptr;
    ProduceRewardGetSkill* _getSkill = nullptr;
    ProduceRewardGetDiscountSkill* _getDiscountSkill = nullptr;
    std::deque<std::pair<const Character*, const Skill*>> _acquaintanceSkills;
    std::deque<std::string> _onlyTexts;
    std::function<void()> _attentionStep;
    // They stay on the screen until the next start.
    std::vector<RefPtr<SceneNode>> _oldBoxes;

    NovelTextBox* _novelText = nullptr;
    // Those in the box, and those that wait to be typed.
    std::deque<std::string> _lines, _newLines;
    ProgressiveTextUtf8 _typing;
    State _state = State::READY;
    // Boxes that still move.
    int _pendingCount = 0;
    float _delay = 0;
    bool _tapped = false, _attention = false, _clearOnNextStep = false;
};

}  // namespace talvek::parts
