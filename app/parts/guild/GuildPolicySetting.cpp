/*
 * Shows a column of guild policies, each row with a button that pulls down the choices for its
 * policy. A row keeps its current choice as a pointer into the rules' list, or null for no
 * preference, and the column collects those pointers when a caller asks what was picked. The rows
 * must be built before defaults, the touch guard or enabling are applied, since these only go over
 * the rows that exist.
 */
#include "app/parts/guild/GuildPolicySetting.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/common/PullDownMenu.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/widget/Control.h"

namespace talvek::parts {

namespace {

using Choice = GuildPolicyCell::Choice;

// Serves as the button's text and as the menu entry. The menu answers by name, so no real choice
// may have this one.
constexpr auto NO_PREFERENCE = "묻지 않는다";
// Given where no order number is wanted; it finds a choice only if that choice's own orderNo is
// -1.
constexpr int NO_ORDER = -1;

template <class Value>
const Choice* findChoice(const std::vector<const Choice*>& choices, Value Choice::*field, const Value& value) {
    // The first match wins, so with duplicate names the later choice can't be reached from the
    // menu.
    const auto found =
        std::find_if(choices.begin(), choices.end(), [&](const Choice* choice) { return choice->*field == value; });
    return found == choices.end() ? nullptr : *found;
}

}  // namespace

bool GuildPolicyCell::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildPolicyCell.ccbi")) return false;
    setHandler("_btn", [this] { onTappedButton(); });
    return true;
}

void GuildPolicyCell::setGuildPolicy(const parameter::master::GuildPolicy* policy, bool allowNoPreference, int orderNo) {
    _policyId = policy->guildPolicyId;
    _allowsNoPreference = allowNoPreference;
    _choices = rules().getGuildPolicyChoiceList(_policyId);
    layout()->setLabelText("_titleLabel", policy->name);
    const Choice* const choice = findChoice(_choices, &Choice::orderNo, orderNo);
    // A null choice stays null if that is allowed or if the policy has no choices. Testing for
    // empty first keeps front() off an empty list.
    select(choice || allowNoPreference || _choices.empty() ? choice : _choices.front());
}

void GuildPolicyCell::setInternalId(int internalId) {
    // The null check matters: select(nullptr) would turn an unknown id into no preference.
    if (const Choice* const choice = findChoice(_choices, &Choice::internalId, internalId)) select(choice);
}

void GuildPolicyCell::setEnabled(bool enabled) { layout()->getVariableAs<Control*>("_btn")->setEnabled(enabled); }

void GuildPolicyCell::select(const Choice* choice) {
    _choice = choice;
    layout()->setLabelText("_btnTextLabel", choice ? choice->name : NO_PREFERENCE);
}

void GuildPolicyCell::onTappedButton() {
    if (_isTouchGuarded) return;
    auto* const menu = PullDownMenu::create();
    menu->setLocalZOrder(layer::POPUP_TOP);
    if (_allowsNoPreference) menu->items.emplace_back(NO_PREFERENCE);
    for (const Choice* const choice : _choices) {
        // The index counts the entries added so far. With the no-preference entry in front, the
        // second choice gets index 2, without it 1.
        if (choice == _choice) menu->initialIndex = int(menu->items.size());
        menu->items.push_back(choice->name);
    }
    // NO_PREFERENCE matches no choice's name, so it ends as select(nullptr). The menu is no child
    // of this cell, hence the guard on the cell's life.
    menu->decideCallback =
        whileAlive(this, [this](const std::string& name) { select(findChoice(_choices, &Choice::name, name)); });
    addOnTop(Engine::getInstance()->runningScene(), menu);
}

void GuildPolicySetting::setGuildPolicyList(const std::vector<const parameter::master::GuildPolicy*>& policies,
                                            bool allowNoPreference) {
    const Size row = GuildPolicyCell::CELL_SIZE;
    // Starts at the upper edge and steps down before each row is placed: three rows of 50 begin at
    // 150 and lie at 100, 50 and 0.
    float y = row.height * float(policies.size());
    setContentSize({row.width, y});
    setAnchor({0, 1});
    for (const auto* const policy : policies) {
        auto* const cell = make<GuildPolicyCell>();
        cell->setGuildPolicy(policy, allowNoPreference, NO_ORDER);
        y -= row.height;
        cell->setPositionY(y);
        addChild(cell);
        _cells.push_back(cell);
    }
}

// Rows whose policy is not in the map keep the choice they have.
void GuildPolicySetting::setDefaultPolicyInfo(const std::map<int, int>& policyIdToInternalId) {
    for (GuildPolicyCell* const cell : _cells)
        if (const auto found = policyIdToInternalId.find(cell->getPolicyId()); found != policyIdToInternalId.end())
            cell->setInternalId(found->second);
}

void GuildPolicySetting::setTouchGuardFlag(bool guarded) {
    for (GuildPolicyCell* const cell : _cells) cell->_isTouchGuarded = guarded;
}

void GuildPolicySetting::setEnabled(bool enabled) {
    for (GuildPolicyCell* const cell : _cells) cell->setEnabled(enabled);
}

std::vector<const Choice*> GuildPolicySetting::getGuildPolicyList() const {
    std::vector<const Choice*> choices;
    // Rows without a preference are left out, so positions here need not match those of the rows.
    for (const GuildPolicyCell* const cell : _cells)
        if (cell->getChoice()) choices.push_back(cell->getChoice());
    return choices;
}

std::map<int, int> GuildPolicySetting::getChoiceIds() const {
    std::map<int, int> ids;
    for (const Choice* const choice : getGuildPolicyList()) ids.emplace(choice->guildPolicyId, choice->internalId);
    return ids;
}

}  // namespace talvek::parts
