#pragma once

#include <deque>

#include "app/parameter/produce/ProduceCondition.h"
#include "app/parts/BuilderPart.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

class ProduceHeader;

// A change of one kind of points.
class ProduceRewardPtCell : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceRewardPtCell";

    void setBgType(parameter::master::EffectStatusType type);
    void setPoint(int value);
    // Gives the line that tells of it.
    std::string show(std::function<void()> done);

private:
    parameter::master::EffectStatusType _type{};
    int _value = 0;
};

// The main character's condition on a strip that slides behind a window, and the fire of the fighting spirit.
class ProduceRewardCondition : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceRewardCondition";
    using Callback = std::function<void()>;

    void setConditon(parameter::ConditionType condition, bool withFightingSpirit);
    void runInAnimation(Callback done);
    void runOutAniamtion(Callback done);
    void runInFightingSpirit(Callback done);
    void runOutFightingSpirit(Callback done);
    void runMoveAnimation(parameter::ConditionType condition, Callback done);

    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;

private:
    BuilderNode* fightingSpiritEffect();

    BuilderNode* _effect = nullptr;
};

// The main character, with what has changed of its stamina, points and condition. Each step gives the line that tells of
// it, and keeps the run's header up to date.
class ProduceMainCharacterReward : public BuilderPart {
public:
    using Callback = std::function<void()>;

    bool init() override;
    void setCharacter(int characterId);
    void setFitness(int change) { _fitnessChange = change; }
    void setExp(const parameter::master::ExperimentPoint* points);

    bool hasFitnessAnimation() const { return _fitnessChange != 0; }
    bool hasExpAnimation() const { return !_pendingCells.empty(); }
    bool isLastExpAnimation() const { return _pendingCells.size() == 1; }
    bool hasConditionAnimation() const { return _isConditionPlayable || _startsFightingSpirit || _endsFightingSpirit; }
    // Whoever has told of them clears these.
    bool _isConditionPlayable = false, _startsFightingSpirit = false, _endsFightingSpirit = false;
    // Until it begins to leave.
    bool _isShown = true;

    void runInAnimation(Callback done) { runAnimation("inFromTraining", std::move(done)); }
    void runOutAnimation(Callback done);
    std::string runFitnessAnimation();
    std::string runExpAnimation(Callback done);
    void runConditionInAnimation(Callback done, bool withFightingSpirit);
    std::string runConditionAnimation(Callback done, parameter::ConditionType condition, bool move);
    void runFightingSpiritAnimation(Callback done);
    void runCancelFightingSpiritAnimation(Callback done);
    void skipHeaderAnimation();

private:
    ProduceRewardCondition* _conditionPanel = nullptr;
    std::deque<ProduceRewardPtCell*> _pendingCells;
    int _fitnessChange = 0;
    // What the header showed when the panel came in.
    parameter::ConditionType _shownCondition = 0;
};

}  // namespace talvek::parts
