/*
 * Sells increases of one status and takes them back in reverse, keeping a stack of the steps made.
 * upStatus pushes the price paid and the value before it, and downStatus pops them, so a refund
 * needs no recalculation. Both go through setChangedStatus, which caps the value for display,
 * derives the rank from it and picks the price of that rank for the next step. The points are
 * shared with others through a shared_ptr, so update compares them with the price again and again
 * rather than only after a step here. A step changes the points directly, so they have to be set
 * before the first one.
 */
#include "app/parts/produce/menu/ProduceStatusUpCell.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parts/Layers.h"
#include "app/parts/animation/AnimationRankUp.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/menu/ProduceStatusUpGraphButton.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using Adjustment = master::CharacterStatusUpAdjustment;
using parameter::CharacterBonusCalculator;
using parameter::POINT_FIELDS;
using parameter::user::BattleCharacter;

// By status type, from 1.
constexpr float Adjustment::*MULTIPLIERS[] = {&Adjustment::hpValue,
                                              &Adjustment::attackValue,
                                              &Adjustment::defenseValue,
                                              &Adjustment::speedValue,
                                              &Adjustment::criticalHitRateValue,
                                              &Adjustment::criticalDamageValue,
                                              &Adjustment::effectResistanceValue,
                                              &Adjustment::effectHitRateValue};
// In the order of `POINT_FIELDS`.
constexpr const char* PRICE_LABELS[] = {"_strLabel", "_agiLabel", "_dexLabel", "_sprLabel"};
constexpr float CELEBRATION_SCALE = 1.6f;
constexpr Color4B TOO_DEAR(255, 0, 0), AFFORDABLE(255, 255, 255);

// Brings the four columns of a price into the form of the points, so that both can be read through
// POINT_FIELDS.
master::ExperimentPoint costOf(const master::CharacterStatusUp& price) {
    return {price.strength, price.agility, price.dexterity, price.spirit};
}

// 0 below the lowest.
int rankOf(master::BattleStatusType type, float value) {
    master::ProduceBattleStatusRank rank;
    CharacterBonusCalculator::getProduceBattleStatusRank(type, value, &rank);
    return rank.battleStatusRank;
}

// A rank without a row counts as G.
master::Rank letterOf(master::BattleStatusType type, int32_t rank) {
    const auto* const row = rules().findProduceBattleStatusRank(type, rank);
    return row ? row->rankInitialId : master::Rank::G;
}

// The animation hangs on the running scene rather than on the cell, and removes itself when it has
// finished.
void celebrate(master::Rank letter) {
    auto* const animation = AnimationRankUp::create();
    animation->setPosition(screenCentre());
    animation->setScale(CELEBRATION_SCALE);
    Engine::getInstance()->runningScene()->addChild(animation, layer::POPUP_TOP);
    animation->run(BattleCharacter::getRankChar(letter), [animation] { animation->removeFromParent(); });
}

}  // namespace

bool ProduceStatusUpCell::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceStatusUpCell.ccbi")) return false;
    _plus.step = [this] { return upStatus(); };
    _minus.step = [this] { return downStatus(); };
    // The owner's callbacks and _pressCancelled are read at the time of a press, so they can be
    // set after init.
    for (const auto& [press, member] : {std::pair(&_plus, "_plusBtn"), std::pair(&_minus, "_minusBtn")}) {
        press->onRepeatStart = [this] { call(_repeatStartCallback); };
        press->onRepeatEnd = [this] { call(_repeatEndCallback); };
        press->isCancelled = &_pressCancelled;
        press->bind(this, layout()->getVariable(member));
    }
    setMinusButtonSprite(false);
    startUpdate();
    return true;
}

void ProduceStatusUpCell::setBattleStatus(const master::BattleStatus* status, int growthId) {
    _status = status;
    layout()->setSpriteTexture("_statusName", status->getBigTextSpriteFilePath());
    _prices = rules().findCharacterStatusUpPtrListByBattleStatusType(status->type);
    const auto* const growth = rules().findCharacterStatusUpAdjustmentByGrowthId(growthId);
    // Types count from 1, so type 1 reads the first multiplier. A type of 0 wraps round to a huge
    // index and fails the range check, like one beyond the table. In those cases, or without a
    // growth row, _multiplier stays as it was, 1 at first. Otherwise it is rounded to two
    // decimals: 1.254 becomes 1.25.
    const size_t index = size_t(status->type) - 1;
    if (growth && index < std::size(MULTIPLIERS)) _multiplier = std::round(growth->*MULTIPLIERS[index] * 100) / 100;
}

void ProduceStatusUpCell::setCurrentStatus(float value) {
    // This has to be set before setChangedStatus, which hides the arrow and the changed value when
    // the two are equal.
    _currentValue = value;
    // A value that is handed in is no change of rank.
    _changedRank = 0;
    setStatusLabelText("_currentStatusLabel", value);
    setChangedStatus(value);
}

void ProduceStatusUpCell::initData() {
    // Forgetting the steps leaves the value and the points as they are. downStatus then finds an
    // empty stack and refuses.
    _steps.clear();
    setMinusButtonSprite(false);
}

void ProduceStatusUpCell::setChangedStatus(float value) {
    const auto maximum = float(CharacterBonusCalculator::getMaxProduceBattleStatusValue(_status->type));
    // The uncapped value is kept beside the shown one. With a maximum of 1000, a gain of 10 on 995
    // gives 1005, which shows as 1000 and puts the cell at its top. The rank is taken from the
    // uncapped value.
    _changedValue = value;
    _isAtMaximum = value >= maximum;
    _shownValue = std::min(value, maximum);
    showMembers(layout(), _shownValue != _currentValue, {"_changedStatusLabel", "_arrow"});
    setStatusLabelText("_changedStatusLabel", _shownValue);
    // The exchange stores the new rank and hands the old one to showRank. The price search below
    // relies on the new rank being stored already.
    showRank(std::exchange(_changedRank, rankOf(_status->type, value)));
    const auto price =
        std::find_if(_prices.begin(), _prices.end(), [this](const auto* row) { return row->battleStatusRank == _changedRank; });
    setExp(price == _prices.end() ? nullptr : *price);
}

void ProduceStatusUpCell::showRank(int rankBefore) {
    const master::Rank letter = letterOf(_status->type, _changedRank);
    // Ranks are finer than letters, so a new rank with the same letter passes without notice. A
    // rank of 0 before means that there is nothing to compare with. Going up to another letter is
    // celebrated, while the callback runs in both directions. At that moment getChangedStatus
    // already gives the new value, but _price is still that of the old rank, as setExp comes
    // later.
    if (rankBefore > 0 && letter != letterOf(_status->type, rankBefore)) {
        if (_changedRank > rankBefore) celebrate(letter);
        call(_rankChangedCallback, this);
    }
    layout()->setSpriteTexture("_rankSprite", BattleCharacter::getRankLargeSprite(letter));
}

void ProduceStatusUpCell::setExp(const master::CharacterStatusUp* price) {
    _price = price;
    for (size_t kind = 0; kind < std::size(PRICE_LABELS); ++kind)
        layout()->setLabelText(PRICE_LABELS[kind], price ? std::to_string(costOf(*price).*POINT_FIELDS[kind]) : "-");
}

void ProduceStatusUpCell::setStatusLabelText(const char* member, float value) {
    layout()->setLabelText(member, formatStatusValue(_status, value));
}

bool ProduceStatusUpCell::hasEnoughExp() const {
    // A missing price also gives true, which is why upStatus asks isAtTop first.
    if (!_points || !_price) return true;
    return std::all_of(std::begin(POINT_FIELDS), std::end(POINT_FIELDS),
                       [this](auto kind) { return *_points.*kind >= costOf(*_price).*kind; });
}

bool ProduceStatusUpCell::upStatus() {
    if (isAtTop() || !hasEnoughExp()) {
        showAlert(isAtTop() ? "이 이상 스테이터스를\n올릴 수 없습니다." : "필요한 획득 포인트가 부족합니다.");
        return false;
    }
    playSound("se_3018");
    setMinusButtonSprite(true);
    // The step is recorded and paid before setChangedStatus, which may replace _price with that of
    // another rank. The gain is the rank's upValue times the growth multiplier: from 120, an
    // upValue of 4 at 1.25 leads to 125.
    _steps.push_back({_price, _changedValue});
    for (const auto kind : POINT_FIELDS) *_points.*kind -= costOf(*_price).*kind;
    setChangedStatus(_changedValue + _price->upValue * _multiplier);
    call(_statusChangedCallback, this);
    return true;
}

bool ProduceStatusUpCell::downStatus() {
    if (_steps.empty()) {
        showAlert("이 이상 스테이터스를\n내릴 수 없습니다.");
        return false;
    }
    playSound("se_3017");
    // A copy is needed, since pop_back destroys the element.
    const Step last = _steps.back();
    _steps.pop_back();
    // The refund uses the recorded price, not _price, which belongs to the rank reached since. If
    // a step for 10 points led to a rank where the next costs 15, 10 come back.
    for (const auto kind : POINT_FIELDS) *_points.*kind += costOf(*last.price).*kind;
    setChangedStatus(last.valueBefore);
    setMinusButtonSprite(!_steps.empty());
    call(_statusChangedCallback, this);
    return true;
}

// Only the picture changes, here and for the minus button. A press that can't go further is still
// answered, with the alert of upStatus or downStatus.
void ProduceStatusUpCell::setPlusButtonSprite(bool enabled) { setButtonImage(layout(), "_plusBtn", plusImage(enabled)); }

void ProduceStatusUpCell::setMinusButtonSprite(bool enabled) { setButtonImage(layout(), "_minusBtn", minusImage(enabled)); }

void ProduceStatusUpCell::update(float) {
    if (!_points) return;
    for (size_t kind = 0; kind < std::size(PRICE_LABELS); ++kind) {
        // Each kind is judged by itself, so only the labels of the kinds that fall short turn red.
        // Without a price none does.
        const bool isTooDear = _price && *_points.*POINT_FIELDS[kind] < costOf(*_price).*POINT_FIELDS[kind];
        layout()->getVariableAs<Label*>(PRICE_LABELS[kind])->setTextColor(isTooDear ? TOO_DEAR : AFFORDABLE);
    }
}

}  // namespace talvek::parts
