#pragma once

#include <memory>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/produce/powerup/ArrowPages.h"

namespace talvek::parameter::master {
class ExperimentPoint;
}

namespace talvek::parts {

class ProduceSkillLevelUpPage;

// The power-up screen's tab of the skills: a page for each, on which a copy of it is raised.
class ProduceMainCharacterSkillLevelUp : public BuilderPart {
public:
    using Skills = std::vector<parameter::user::BattleCharacterSkill>;

    static ProduceMainCharacterSkillLevelUp* create() { return make<ProduceMainCharacterSkillLevelUp>(); }
    bool init() override;

    // After each step.
    std::function<void()> _changedCallback;
    // Whose skills are marked as equipped. Not owned.
    const parameter::user::BattleCharacter* _mainCharacter = nullptr;

    // Removes all pages.
    void initData();
    // The points are changed in place.
    void setPossessionExp(std::shared_ptr<parameter::master::ExperimentPoint> points);
    void setBattleCharacterSkillList(const Skills& skills);
    // With the levels that they have been given here.
    const Skills& getBattleCharacterSkillList() const { return _skills; }
    // Shows which skills the points suffice for.
    void updatePages();

    // Nothing for a skill without a page.
    void jumpTo(int skillId);
    void setupTutorial();

private:
    void addPage(parameter::user::BattleCharacterSkill& skill);

    ArrowPages _pageView;
    // The pages point into it.
    Skills _skills;
    std::vector<ProduceSkillLevelUpPage*> _pages;
    std::shared_ptr<parameter::master::ExperimentPoint> _points;
};

}  // namespace talvek::parts
