#pragma once

#include <functional>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The content of a popup: up to six skills that a boss uses. A tap on one tells more.
class BossSkillListContainer : public BuilderPart {
public:
    static BossSkillListContainer* create() { return make<BossSkillListContainer>(); }
    bool init() override;
    void setBattleCharacter(const parameter::user::BattleCharacter* boss);

private:
    static void openDetail(const parameter::master::Skill& skill);
};

}  // namespace talvek::parts
