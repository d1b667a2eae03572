/*
 * Leads through the player's login bonuses in a fixed order: short-term, monthly, characters,
 * first-time ranks. init copies the bonus and queues one handler for each in a OneByOne, which
 * hands each a done function to call when its popups are through. The last handler drops the
 * player's bonus and calls _onFinished.
 */
#include "app/parts/mission/LoginBonusController.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/mission/PopupLoginBonus.h"
#include "app/parts/mission/PopupMonthlyLoginBonus.h"
#include "app/parts/mission/PopupShortLoginBonus.h"

namespace talvek::parts {

namespace {

using parameter::master::LoginBonusType;
using parameter::user::LoginBonus;

std::vector<LoginBonus::Daily> dailiesOf(const LoginBonus& bonus, LoginBonusType type) {
    std::vector<LoginBonus::Daily> entries;
    for (const LoginBonus::Daily& entry : bonus.dailies) {
        // An entry whose rule isn't in the tables is left out; the others keep their order.
        const auto* const rule = rules().findLoginBonus(entry.lbi);
        if (rule && rule->loginBonusType == type) entries.push_back(entry);
    }
    return entries;
}

}  // namespace

std::unique_ptr<LoginBonusController> LoginBonusController::create(SceneNode* parent, const std::function<void()>& onFinished) {
    auto controller = std::make_unique<LoginBonusController>();
    controller->init(parent, onFinished);
    return controller;
}

void LoginBonusController::init(SceneNode* parent, const std::function<void()>& onFinished) {
    _parent = parent;
    _onFinished = onFinished;
    // The steps work on this copy, not on the player's data. Without a bonus it stays as
    // constructed, and the steps are queued all the same.
    if (player().loginBonus) _bonus = *player().loginBonus;
    using Self = LoginBonusController;
    _steps = OneByOne::create(parent);
    _steps->setName(KEY_STATE_MACHINE);
    _steps->add(this, &Self::stampStateHandlerShortLogin, &Self::stampStateHandler, &Self::characterEvolutionBonusStateHandler,
                &Self::firstTimeRankBonusStateHandler, &Self::finishedStateHandler);
}

// The steps call methods of this object, so they have to stop before it is gone.
LoginBonusController::~LoginBonusController() { _steps->stopUpdate(); }

void LoginBonusController::stampStateHandlerShortLogin(const Done& done) {
    PopupLoginBonus* const popup = PopupLoginBonus::create(dailiesOf(_bonus, LoginBonusType::SHORT_TERM));
    if (!popup) return done();
    // One popup serves all short-term entries: it moves on and opens again while there is a next
    // one, and closes after the last. done hangs on the closing, so the queue waits for the whole
    // series.
    popup->_nextCallback = [popup] {
        if (!popup->hasNext()) return popup->close();
        popup->update();
        popup->open(nullptr);
    };
    popup->_closedCallback = done;
    popup->open(_parent);
}

void LoginBonusController::stampStateHandler(const Done& done) {
    const auto entries = dailiesOf(_bonus, LoginBonusType::MONTHLY);
    // Only the first monthly entry is shown. With no entry, or no popup for it, the step ends at
    // once.
    PopupMonthlyLoginBonus* const popup = entries.empty() ? nullptr : PopupMonthlyLoginBonus::create(entries.front());
    if (!popup) return done();
    popup->_closedCallback = [popup, done] {
        done();
        popup->close();
    };
    popup->open(_parent, true);
}

void LoginBonusController::characterEvolutionBonusStateHandler(const Done& done) {
    PopupShortLoginBonus::showAll(_bonus.characters, _parent, done);
}

void LoginBonusController::firstTimeRankBonusStateHandler(const Done& done) {
    PopupShortLoginBonus::showAll(_bonus.firstTimeRanks, _parent, done);
}

void LoginBonusController::finishedStateHandler() {
    // The bonus is dropped before the callback, so code run by _onFinished doesn't find it there
    // again.
    player().loginBonus.reset();
    call(_onFinished);
}

}  // namespace talvek::parts
