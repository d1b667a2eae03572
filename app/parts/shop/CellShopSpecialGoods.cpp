/*
 * Chooses one look for special goods from their type, trainer skill and selling term, and keeps
 * its time text current. Each filling starts in showState, which drops the old timer and passes on
 * to one of the set...State or set...Parameter methods. The wait for a reset and the rest of a
 * selling term share one timer key, so a single unschedule ends either. States that refuse a
 * purchase go through lock, which sets the text that the base class shows on a tap.
 */
#include "app/parts/shop/CellShopSpecialGoods.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/shop/GoodsState.h"
#include "engine/base/Text.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr auto KEY_UPDATE = "CellShopSpecialGoods::KEY_UPDATE";
constexpr float TICK_SECONDS = 1;

}  // namespace

CellShopSpecialGoods* CellShopSpecialGoods::create() {
    return dynamic_cast<CellShopSpecialGoods*>(createFromFile("ccbi/parts/shop/CellShopSpecialGoods.ccbi"));
}

void CellShopSpecialGoods::showState() {
    const master::Goods& goods = *_entry->goods;
    const master::TrainerSkill* const skill = goods.getTrainerSkill();
    // A refill can come from the timer itself, in updateWait, so the old one goes before a state
    // may schedule its own.
    unschedule(KEY_UPDATE);
    showMembers(this, skill != nullptr, {"_maxSkillLabel"});
    showMembers(this, true, {"_saleSprite"});
    setLabelText("_timeCounterLabel2", std::string());

    // The first match wins: a set or package is treated as such even if it has a trainer skill,
    // and a skill gets no countdown even if its term ends.
    if (goods.goodsType == SPECIAL_SET) return setSpecialSetParameter();
    if (goods.goodsType == STEP_UP_PACKAGE) return setStepBonusSetParameter();
    if (skill) return setTrainerSkillState(*skill);
    if (goods.remainingTermEnd) return setLimitedGoodsSellState();
    if (goods.endDatetime == 0) setRegularGoodsState();
}

void CellShopSpecialGoods::setTrainerSkillState(const master::TrainerSkill& skill) {
    setLabelText("_maxSkillLabel", "최대Lv.%d", rules().getTrainerSkillMaxLevel(skill.trainerSkillType, skill.trainerSkillKey));
    if (!isBuyable(*_entry)) return grayOut(false);

    setSpriteTexture("_saleSprite", "2d/shop/shop_icon_trainerSkill.png");
    const char* const name = _entry->goods->name.c_str();
    if (_entry->hasMaxLevelTrainerSkill()) {
        showMembers(this, false, {"_priceNode"});
        // With the price hidden, the stock label moves to its place to say that the skill is
        // mastered.
        getVariable("_stockLabel")->setPosition(getVariable("_priceNode")->getPosition());
        setLabelText("_stockLabel", "이미 습득");
        return setLabelText("_titleLabel", "%s  Lv.%d(MAX)", name, skill.level);
    }
    setLabelText("_stockLabel", std::string());
    // Level 1 has no level before it to show. Goods for level 3 read "Lv.2→3".
    if (skill.level == 1) return setLabelText("_titleLabel", "%s  Lv.%d", name, skill.level);
    setLabelText("_titleLabel", "%s  Lv.%d→%d", name, skill.level - 1, skill.level);
}

void CellShopSpecialGoods::setSpecialSetParameter() {
    if (!isSpecialSetBoughtStatus(*_entry)) return setSpecialSetSellState();
    // _refusal stays null in the bought state, so a tap still hands the entry to the callback.
    setBoughtState(format("1일1회 선물\n앞으로 %d회", _entry->goods->remainingCount), _entry->goods->getEndDatetimeString());
}

void CellShopSpecialGoods::setSpecialSetSellState() {
    if (getSecondsUntilReset(*_entry) <= 0) return;
    lock("구입 가능일이 될 때까지\n구입할 수 없습니다.");
    schedule([this](float) { updateWait(); }, KEY_UPDATE, TICK_SECONDS);
    // Fills the text at once instead of leaving it empty until the first tick.
    updateWait();
}

void CellShopSpecialGoods::updateWait() {
    const int64_t seconds = getSecondsUntilReset(*_entry);
    // The refill passes through showState, which unschedules this timer.
    if (seconds <= 0) return fill();
    setLabelText("_timeCounterLabel2", "재구입까지 앞으로" + StringUtil::timeToString(seconds, true, true));
}

void CellShopSpecialGoods::setStepBonusSetParameter() {
    if (!isSpecialSetBoughtStatus(*_entry)) return setLimitedGoodsSellState();
    const int id = _entry->goods->stepBonusId;
    const long steps = long(rules().findStepBonusRewardsWithSort(id).size());
    const auto* const progress = player().findStepBonus(id);
    // With 10 steps and progress at step 4, 6 are left; without a progress record all 10 are.
    setBoughtState(format("앞으로 %ld개", steps - (progress ? progress->step : 0)), "");
}

void CellShopSpecialGoods::setBoughtState(const std::string& remaining, const std::string& end) {
    showMembers(this, false, {"_normalNode"});
    showMembers(this, true, {"_boughtSpecialSetNode"});
    setSpriteTexture("_saleSprite", "2d/shop/shop_icon_bought.png");
    setLabelText("_remainingBonusCountLabel", remaining);
    setLabelText("_endDatetimeLabel", end);
}

void CellShopSpecialGoods::setLimitedGoodsSellState() {
    // An ended term is told before a reached limit when both hold.
    if (isTermOver(*_entry->goods)) return grayOut(true);
    if (_entry->goods->remainingTermEnd) {
        schedule([this](float) { updateRestTime(); }, KEY_UPDATE, TICK_SECONDS);
        updateRestTime();
    }
    // Comes after the timer is set up, because sold-out goods are grayed out here and that has to
    // stop the timer and clear its label again.
    setRegularGoodsState();
}

// Badge and remaining count are those that all cells get.
void CellShopSpecialGoods::setRegularGoodsState() {
    if (!isBuyable(*_entry)) grayOut(false);
}

void CellShopSpecialGoods::updateRestTime() {
    // The term can end while the cell is on screen; graying out also ends the ticks.
    if (isTermOver(*_entry->goods)) return grayOut(true);
    const int64_t seconds = UnixTime::getInstance()->getRemainingSecondsFrom(*_entry->goods->remainingTermEnd);
    setLabelText("_timeCounterLabel1", getRemainingTimeText(seconds));
}

void CellShopSpecialGoods::grayOut(bool isExpired) {
    unschedule(KEY_UPDATE);
    lock(isExpired ? "구입 가능시간을 초과하였기에\n구입할 수 없습니다." : "최대 구입 가능수를 채웠기에\n구입할 수 없습니다");
}

void CellShopSpecialGoods::lock(const char* refusal) {
    _refusal = refusal;
    // _timeCounterLabel2 is left alone, since the wait for a reset writes its countdown there
    // while the cell is locked.
    setLabelText("_stockLabel", std::string());
    setLabelText("_timeCounterLabel1", std::string());
    showMembers(this, true, {"_lockNode"});
    showMembers(this, false, {"_saleSprite"});
}

}  // namespace talvek::parts
