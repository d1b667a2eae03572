#pragma once

#include <memory>
#include <vector>

#include "app/parameter/produce/Points.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/produce/menu/RepeatingPress.h"

namespace talvek::parameter::master {
class SkillCondition;
class SkillDiscountDetail;
}  // namespace talvek::parameter::master

namespace talvek::parameter::user {
class BattleCharacterSkill;
}

namespace talvek::parts {

// A skill of the main character, whose level is raised for points and lowered again as far as it was raised here. The
// level and the points are changed in place.
class ProduceSkillLevelUpPage : public BuilderPart {
public:
    using ExperimentPoint = parameter::master::ExperimentPoint;

    static ProduceSkillLevelUpPage* create() { return make<ProduceSkillLevelUpPage>(); }
    bool init() override;

    std::function<void()> _repeatStartCallback, _repeatEndCallback, _pointsChangedCallback;
    // For an owner whose list begins to scroll under the finger.
    bool _pressCancelled = false;

    void setBattleCharacterSkill(parameter::user::BattleCharacterSkill* skill, bool equipped);
    // Again whenever another page has changed them.
    void setPossessionExp(std::shared_ptr<ExperimentPoint> points);
    void setSkillDiscountList(const std::vector<const parameter::master::SkillDiscountDetail*>& obtained);
    // What was bought until now can't be taken back.
    void setOriginalLevel(int level);
    void setChangedLevel(int level);
    int getChangedLevel() const { return _changedLevel; }

    void setNeedExp();
    bool hasEnoughExp() const;
    bool hasNextLevel() const { return _nextCondition != nullptr; }
    // One step; false, with an alert, when there is none.
    bool upLevel();
    bool downLevel();

    void setPlusButtonSprite(bool enabled);
    void setMinusButtonSprite(bool enabled);
    // Lifts the buttons, the costs and the level above the tutorial's mask.
    void setupTutorial();

private:
    // The cost, so many times.
    void addPoints(int sign);
    void enable(const char* button, bool enabled);
    void showDiscounts() const;

    parameter::user::BattleCharacterSkill* _skill = nullptr;
    int _originalLevel = 0, _changedLevel = 0;
    std::vector<const parameter::master::SkillCondition*> _conditions;
    const parameter::master::SkillCondition* _nextCondition = nullptr;
    std::shared_ptr<ExperimentPoint> _points;
    ExperimentPoint _cost;
    float _discount = 0;
    RepeatingPress _plus, _minus;
};

}  // namespace talvek::parts
