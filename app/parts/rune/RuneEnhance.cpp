/*
 * Enhances one rune of the player, once or in a run of up to ten attempts. A tap calls startRun;
 * enhance then checks attempts, cost and coins and sends a request, its answer goes to animate,
 * and after a failure the animation leads back to enhance. A success, a lack of attempts or coins,
 * or an error ends the run through endRun. _remainingAttempts carries the run and _isBusy locks
 * the view meanwhile. Setup must come before any tap, as it provides the rune and the state object
 * that is told how the run goes.
 */
#include "app/parts/rune/RuneEnhance.h"

#include <cmath>

#include "app/api/rune/ApiRune.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/StringUtil.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::ShopType;
using parameter::user::Rune;

namespace {

constexpr int LONG_RUN = 10;
constexpr float GAP = 10;
constexpr float DOUBLE_TAP_SECONDS = 0.5f;

// The main option after a step. The row holds the gain, as a rate for percentages.
std::string valueAfter(const Rune::Option& option, const parameter::master::RuneMainEnhanceOption& step) {
    if (option.calcType == parameter::master::Rune::CalcType::NONE) return "";
    // The gain is set on a copy of the option, so that it is brought into the same form as the
    // option's own value before the two are added.
    Rune::Option gain = option;
    gain.setEffectValue(step.mainEffectValue);
    return Rune::Option::getValueStr(option.effectValue + gain.effectValue, option.calcType);
}

}  // namespace

// A state that has no work for each frame ends the updates that setup started; one that overrides
// this keeps them.
void RuneEnhanceState::update(float) { _part->stopUpdate(); }

bool RuneEnhance::init() {
    if (!BuilderPart::init("ccbi/parts/rune/RuneEnhance.ccbi")) return false;
    _thumbnail = layout()->getVariableAs<ThumbnailRune*>("_thumbnail");
    if (!ASSERTED(_thumbnail)) return false;
    blockTouchEvent();
    setHandler("enhanceButton", [this] {
        if (_isBusy) return;
        startRun(1);
        _state->onTappedEnhance();
    });
    setHandler("enhanceButton10", [this] {
        if (!_isBusy) startRun(LONG_RUN);
    });
    // Only the count is cleared. An attempt already sent is still played to its end; if it fails,
    // the count becomes -1, and enhance ends the run because it tests for <= 0.
    setHandler("_enhanceCancelButton", [this] { _remainingAttempts = 0; });
    setHandler("_gemPurchaseButton", [this] { onTappedPlus(); });
    layout()->getVariableAs<ButtonReturn*>("close")->returnCallback = [this] { onTappedClose(); };
    return true;
}

void RuneEnhance::setup(const Rune* rune, std::shared_ptr<RuneEnhanceState> state) {
    // Takes the player's own shared object instead of the caller's pointer, so the rune stays
    // readable here even if it leaves the player's store. A rune the player does not have is
    // refused.
    _rune = rune ? player().findRuneById(rune->userRuneId) : nullptr;
    if (!ASSERTED(_rune && _rune->master && state)) return;
    _state = std::move(state);
    _state->setup(this);
    for (const char* event : {event::GEMS_CHANGED, event::POSSESSIONS_CHANGED}) listen(this, event, [this] { updateCoin(); });
    updateView();
    startUpdate();
}

// Asks the store, because _rune itself stays set after the rune is gone.
bool RuneEnhance::isRuneThere() const { return player().findRuneById(_rune->userRuneId) != nullptr; }

SceneNode* RuneEnhance::getSubOptionNode(int index) const { return findMember(format("sub%d", index).c_str()); }

// --- Showing.

void RuneEnhance::updateView() {
    BuilderNode* const view = layout();
    _thumbnail->setUserRune(_rune.get());
    view->setLabelText("runeName", _rune->getFullName());
    if (_rune->master->imagePath) view->setSpriteTexture("runeNameBg", _rune->master->imagePath->barImagePath);
    showMembers(view, _rune->useFlag, {"equipBadge"});
    const SceneNode* const name = findMember("runeName");
    // Needs the new name to be set already, as the arrow, the mark and the next value line up
    // behind its width.
    const float behindName = name->getPositionX() + name->getContentSize().width + GAP;
    findMember("enhanceArrow")->setPositionX(behindName);
    findMember("max")->setPositionX(behindName);
    findMember("nextEnhanceValue")->setPositionX(behindName + GAP);
    RuneUtil::setRuneInfo(view, _rune.get());

    const Rune::Option& main = _rune->mainOption;
    // Null means that there is no further step: the maximum is shown instead of the next value,
    // and the buttons go off.
    const auto* const step =
        rules().findRuneMainEnhanceOption(_rune->master->rarityType, _rune->plusCount + 1, main.calcType, main.battleStatusType);
    showMembers(view, step != nullptr, {"enhanceArrow", "nextEnhanceValue"});
    showMembers(view, !step, {"max", "maxAlertText"});
    view->setLabelText("nextEnhanceValue", "+%d", _rune->plusCount + 1);
    view->setLabelText("mainAfter", step ? valueAfter(main, *step) : "---");
    if (!step) view->getVariableAs<Label*>("mainAfter")->setTextColor(Color4B::GRAY);
    // Comes before updateCoin, which may still disable the buttons but never enables them.
    setEnabledEnhance(step != nullptr);
    updateCoin();
}

const parameter::master::RuneEnhanceCost* RuneEnhance::findCost() const {
    return rules().findRuneEnhanceCost(_rune->master->rarityType, _rune->plusCount + 1);
}

void RuneEnhance::updateCoin() {
    const int64_t coin = player().coin;
    const auto* const cost = findCost();
    // Too few coins are only shown, not locked: 500 coins at a cost of 800 give a difference of
    // -300 in red. The buttons stay as they are, and enhance deals with the tap.
    const bool isShort = cost && coin < cost->cost;
    layout()->setLabelText("before", StringUtil::toStringWithComma(coin));
    layout()->setLabelText("after", cost ? StringUtil::toStringWithComma(coin - cost->cost) : "---");
    layout()->getVariableAs<Label*>("after")->setTextColor(isShort ? Color4B::RED : Color4B::WHITE);
    layout()->setSpriteTexture("moneyArrow", "2d/common/13_icon/common_icon_arrow_%s.png", isShort ? "shortage" : "minus");
    if (!cost) setEnabledEnhance(false);
}

void RuneEnhance::setEnabledEnhance(bool enabled) {
    for (const char* button : {"enhanceButton", "enhanceButton10"})
        layout()->getVariableAs<Control*>(button)->setEnabled(enabled);
}

void RuneEnhance::setBusy(bool isBusy) {
    _isBusy = isBusy;
    // The attempt now under way is included in the count. At the start of a run of ten the label
    // therefore says 9, and a single attempt shows neither the label nor the button to stop.
    const bool hasMore = _remainingAttempts > 1;
    findMember("_enhanceCancelButton")->getParent()->setVisible(hasMore);
    findMember("enhanceButton10")->getParent()->setVisible(!hasMore);
    showMembers(layout(), hasMore, {"_nodeRestCount"});
    if (hasMore) layout()->setLabelText("_labelRestCount", "앞으로 %d회", _remainingAttempts - 1);
    _thumbnail->_isTapEnabled = !isBusy;
    // Follows the busy flag alone, even at the last step, so whoever ends the busy state has to
    // call updateView afterwards.
    setEnabledEnhance(!isBusy);
    layout()->getVariableAs<BuilderNode*>("close")->getVariableAs<Control*>("_returnButton")->setEnabled(!isBusy);
    Chat::getInstance()->setVisible(!isBusy);
}

// --- A run.

void RuneEnhance::startRun(int attempts) {
    _remainingAttempts = attempts;
    _isLongRun = attempts == LONG_RUN;
    // The button that stops the run takes the place of the one that starts it, and is not for a double tap.
    auto* const cancelButton = layout()->getVariableAs<Control*>("_enhanceCancelButton");
    // Locked for half a second, so that the second tap of a double tap does not stop the run just
    // begun.
    cancelButton->setEnabled(false);
    scheduleOnce([cancelButton](float) { cancelButton->setEnabled(true); }, "cancel", DOUBLE_TAP_SECONDS);
    enhance();
}

void RuneEnhance::enhance() {
    const auto* const cost = findCost();
    // Also reached after each failed attempt, so this is where a run stops that was cancelled or
    // has used up its attempts.
    if (_remainingAttempts <= 0 || !cost) return onFinishedEnhance();
    if (player().coin < cost->cost) {
        // The popup appears for a single attempt or at the very start of a long run. If the coins
        // run out later, say with 7 attempts left, the run just ends.
        if (!_isLongRun || _remainingAttempts == LONG_RUN)
            PopupUtil::showNotEnoughPopup(ShopType::COIN)->setCloseCallback(whileAlive(this, [this] { updateCoin(); }));
        return onFinishedEnhance();
    }
    setBusy(true);
    api::Rune* const request = api::Rune::create();
    // A long run can be stopped meanwhile; all else is locked.
    request->enabledTouchGuard(_remainingAttempts <= 1);
    RuneUtil::onGotApiError(request, whileAlive(this, [this, request] {
                                // It may be sent again, and then nothing is.
                                request->enabledTouchGuard(true);
                                // An error gives up the rest of the run and unlocks the view; the
                                // attempt is not counted as a failure.
                                endRun();
                                _state->onInterruptedEnhance();
                            }));
    // An answer that comes after this part is gone is dropped by whileAlive.
    request->enhanceAndBook(_rune->userRuneId, whileAlive(this, [this](bool success) { animate(success); }));
}

void RuneEnhance::animate(bool success) {
    // The request failed at first, which ended the run, and was sent again.
    if (!_isBusy) {
        // endRun has set the count to 0, so an attempt sent again plays as a single one: a failure
        // makes it -1 and enhance finishes.
        setBusy(true);
        _state->onTappedEnhance();
    }
    // A success ends the run whatever is left, so only failures need counting.
    if (!success) --_remainingAttempts;
    // Just the coins are brought up to date now. Level and options wait for endRun, so that they
    // do not give away the result before the animation has shown it.
    updateCoin();
    _thumbnail->enhance(success, [this, success] {
        if (success)
            onFinishedEnhance();
        else
            enhance();
    });
}

void RuneEnhance::endRun() {
    _remainingAttempts = 0;
    _isLongRun = false;
    // Order matters: setBusy enables the buttons without looking at the rune, and updateView then
    // disables them again if no step is left.
    setBusy(false);
    updateView();
}

void RuneEnhance::onFinishedEnhance() {
    // The view is unlocked and current before the state and the mission popup act on the result.
    endRun();
    _state->onFinishedEnhance();
    MissionHelper::openClearedStoryMissionPopup(nullptr);
}

void RuneEnhance::onTappedClose() {
    if (_isBusy) return;
    // closedCallback may drop the last other reference to this part, which still has to remove
    // itself afterwards.
    const RefPtr<RuneEnhance> kept(this);
    call(closedCallback);
    removeFromParent();
}

void RuneEnhance::onTappedPlus() {
    if (_isBusy) return;
    if (auto* const shop = PopupShop::create(ShopType::COIN, whileAlive(this, [this] { updateCoin(); }))) shop->open();
}

}  // namespace talvek::parts
