#pragma once

#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

class BattleCharacterParameterGraph;

// The page of a fighter's statuses and runes.
class BattleCharacterParameterGraphTable : public BuilderPart {
public:
    static BattleCharacterParameterGraphTable* create() { return make<BattleCharacterParameterGraphTable>(); }
    bool init() override;
    // Runes and chart.
    void setBattleCharacterData(const parameter::user::BattleCharacter* fighter);
    // Covers the runes.
    void setDisableRuneEdit();
    void setThemeEventBonus(const parameter::master::ThemeEvent* event, float value);
    BattleCharacterParameterGraph* getGraph() const;
};

// The page of its skills: the first four, and the one it has as the leader.
class BattleCharacterSkillTable : public BuilderPart {
public:
    static BattleCharacterSkillTable* create() { return make<BattleCharacterSkillTable>(); }
    bool init() override;
    void setSkillData(const parameter::user::BattleCharacter* fighter);
};

// The same four in one row; a tap explains one.
class BattleCharacterSkillTableSimple : public BuilderPart {
public:
    static BattleCharacterSkillTableSimple* create() { return make<BattleCharacterSkillTableSimple>(); }
    bool init() override;
    void setSkillData(const parameter::user::BattleCharacter* fighter);
};

// The page of the party that trained it; a tap opens a member as it was then.
class BattleCharacterProduceDeckTable : public BuilderPart {
public:
    using Member = parameter::user::BattleCharacterLog::ProduceCharacter;

    static BattleCharacterProduceDeckTable* create() { return make<BattleCharacterProduceDeckTable>(); }
    bool init() override;
    void setTranningData(const std::vector<Member>& deck);

    // Members open without their comment board.
    bool isViewOnly = false;

private:
    void openMember(const Member& member) const;
};

}  // namespace talvek::parts
