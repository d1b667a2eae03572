/*
 * Shows the player's money, level and progress, and opens tips and shops from its buttons. Loading
 * connects the buttons and adds the gauge, but the numbers come only with reflesh, which the owner
 * calls whenever the player's data has changed. The two tips share one rule: every opening goes
 * through toggleTips, which first closes both, so at most one is open.
 */
#include "app/parts/common/UserInfoHeader.h"

#include <algorithm>
#include <limits>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/Gauge.h"
#include "app/parts/home/HomeTips.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/OpenShop.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

using parameter::master::ShopType;

namespace {

// As many digits as there is room for.
std::string moneyText(int64_t amount) {
    // Limited before the cast, as an amount above 2,147,483,647 would not fit into an int.
    return StringUtil::convertStringToNumberWithComma(int(std::min<int64_t>(amount, std::numeric_limits<int>::max())));
}

template <class Tips>
SceneNode* createTips() {
    return make<Tips>();
}

}  // namespace

UserInfoHeader* UserInfoHeader::create() {
    // Null if the root of the layout is of another class.
    return dynamic_cast<UserInfoHeader*>(createFromFile("ccbi/parts/common/UserInfoHeader.ccbi"));
}

void UserInfoHeader::onNodeLoaded(SceneNode*, NodeLoader*) {
    _levelGauge = addHeaderGauge(getVariable("_nodeLevelSliderParent"), "home_header_bg_exp", "home_header_bar_exp");
    setHandler("_buttonFirstEnergy", [this] { toggleTips(_energyTips, createTips<EnergyTips>, "_nodeEnergyTips", 1); });
    setHandler("_buttonSecondEnergy", [this] { toggleTips(_arenaTips, createTips<ArenaTips>, "_nodeArenaTips", -1); });
    setHandler("_buttonPurchaseGem", [this] { openShop(ShopType::GEM); });
    setHandler("_buttonPurchaseCoin", [this] { openShop(ShopType::COIN); });
    if (SceneNode* const mark = getVariable("_levelMaxSp")) mark->setVisible(false);
    setSimpleLayout(false);
}

void UserInfoHeader::setSimpleLayout(bool simple) {
    if (SceneNode* const full = getVariable("full")) full->setVisible(!simple);
    if (auto* const energy = getVariableAs<CommonEnergyHeader*>("_partsCommonEnergyHeader")) energy->setSingleShowState(simple);
    hideTips();
}

void UserInfoHeader::hideTips() {
    for (RefPtr<SceneNode>* tips : {&_energyTips, &_arenaTips}) {
        if (*tips) (*tips)->removeFromParent();
        *tips = nullptr;
    }
}

void UserInfoHeader::toggleTips(RefPtr<SceneNode>& tips, SceneNode* (*create)(), const char* holder, float globalZ) {
    // Noted before hideTips, which also clears the pointer that tips refers to. A second tap on
    // the same button therefore only closes, while a tap on the other one switches.
    const bool wasOpen = tips;
    hideTips();
    SceneNode* const parent = getVariable(holder);
    if (wasOpen || !parent) return;
    tips = create();
    if (!tips) return;
    tips->setGlobalZOrder(globalZ);
    parent->addChild(tips);
}

void UserInfoHeader::openShop(ShopType type) {
    // The namespace is needed: the bare name would find this method and call it again without end.
    parts::openShop(type);
    hideTips();
}

void UserInfoHeader::reflesh() {
    setLabelText("_labelCoin", moneyText(player().coin));
    setLabelText("_labelGem", moneyText(player().paidGem + player().freeGem));

    const int level = player().state.level;
    setLabelText("_labelLevel", "%d", level);
    // A level without a successor in the rules is the highest; it shows the mark instead of the
    // percentage.
    const auto* const next = rules().findUserLevelByLevel(level + 1);
    const auto* const current = rules().findUserLevelByLevel(level);
    const bool isHighest = !next;
    if (SceneNode* const mark = getVariable("_levelMaxSp")) mark->setVisible(isHighest);
    if (SceneNode* const label = getVariable("_labelLeverPercentage")) label->setVisible(!isHighest);
    // Also keeps the span above 0 for the division below. The gauge stays as it was.
    if (isHighest || !current || next->totalExp <= current->totalExp) return;

    // Totals count from the first level on: with 1000 for this level, 1500 for the next and 1200
    // reached, 200 of 500 are gained, which is 40%.
    const int64_t span = next->totalExp - current->totalExp;
    const int64_t gained = player().state.totalExp - current->totalExp;
    if (_levelGauge) {
        _levelGauge->setMaximum(float(span));
        _levelGauge->setValue(float(gained));
    }
    // The cast drops the fraction, so 99.9 still reads 99%. The limits matter when the player's
    // total lies outside the span of the level.
    setLabelText("_labelLeverPercentage", "%d%%", int(std::clamp(100 * double(gained) / double(span), 0.0, 100.0)));
}

}  // namespace talvek::parts
