#pragma once

#include <map>
#include <vector>

#include "app/parameter/master/GuildTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A policy's name with a button that pulls down its choices.
class GuildPolicyCell : public BuilderPart {
public:
    using Choice = parameter::master::GuildPolicyChoice;
    static constexpr Size CELL_SIZE{285, 50};

    bool init() override;
    // Selects the choice with that order number; without one the first, or none if that is allowed.
    void setGuildPolicy(const parameter::master::GuildPolicy* policy, bool allowNoPreference, int orderNo);
    // An unknown one changes nothing.
    void setInternalId(int internalId);
    void setEnabled(bool enabled);
    int getPolicyId() const { return _policyId; }
    // May be null.
    const Choice* getChoice() const { return _choice; }

    bool _isTouchGuarded = false;

private:
    void select(const Choice* choice);
    void onTappedButton();

    int _policyId = 0;
    std::vector<const Choice*> _choices;
    const Choice* _choice = nullptr;
    bool _allowsNoPreference = false;
};

// A row for each policy, hanging from its upper left corner.
class GuildPolicySetting : public SceneNode {
public:
    // Once.
    void setGuildPolicyList(const std::vector<const parameter::master::GuildPolicy*>& policies, bool allowNoPreference);
    void setDefaultPolicyInfo(const std::map<int, int>& policyIdToInternalId);
    void setTouchGuardFlag(bool guarded);
    void setEnabled(bool enabled);

    // Of the rows that have one.
    std::vector<const GuildPolicyCell::Choice*> getGuildPolicyList() const;
    // The same as requests take it.
    std::map<int, int> getChoiceIds() const;

private:
    std::vector<GuildPolicyCell*> _cells;
};

}  // namespace talvek::parts
