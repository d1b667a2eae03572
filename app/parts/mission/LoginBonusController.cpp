#include "app/parts/mission/LoginBonusController.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/mission/PopupLoginBonus.h"
#include "app/parts/mission/PopupMonthlyLoginBonus.h"
#include "app/parts/mission/PopupShortLoginBonus.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"

namespace talvek::parts {

namespace {

using parameter::master::LoginBonusType;
using parameter::user::LoginBonus;

std::vector<LoginBonus::Daily> dailiesOf(const LoginBonus& bonus, LoginBonusType type) {
    std::vector<LoginBonus::Daily> entries;
    for (const LoginBonus::Daily& entry : bonus.dailies) {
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
    const auto& pending = player().loginBonus;
    if (pending) _bonus = *pending;
    *_handler = pending ? &LoginBonusController::stampStateHandlerShortLogin : &LoginBonusController::finishedStateHandler;
    const auto step = [this](float) {
        if (const Handler handler = std::exchange(*_handler, nullptr)) (this->*handler)();
    };
    Engine::getInstance()->scheduler()->schedule(step, this, KEY_STATE_MACHINE);
}

LoginBonusController::~LoginBonusController() { Engine::getInstance()->scheduler()->unschedule(this, KEY_STATE_MACHINE); }

std::function<void()> LoginBonusController::goingTo(Handler next) const {
    return [handler = _handler, next] { *handler = next; };
}

void LoginBonusController::stampStateHandlerShortLogin() {
    const auto next = goingTo(&LoginBonusController::stampStateHandler);
    PopupLoginBonus* const popup = PopupLoginBonus::create(dailiesOf(_bonus, LoginBonusType::SHORT_TERM));
    if (!popup) return next();
    popup->_nextCallback = [popup] {
        if (!popup->hasNext()) return popup->close();
        popup->update();
        popup->open(nullptr);
    };
    popup->_closedCallback = next;
    popup->open(_parent);
}

void LoginBonusController::stampStateHandler() {
    const auto next = goingTo(&LoginBonusController::characterEvolutionBonusStateHandler);
    const auto entries = dailiesOf(_bonus, LoginBonusType::MONTHLY);
    PopupMonthlyLoginBonus* const popup = entries.empty() ? nullptr : PopupMonthlyLoginBonus::create(entries.front());
    if (!popup) return next();
    popup->_closedCallback = [popup, next] {
        next();
        popup->close();
    };
    popup->open(_parent, true);
}

void LoginBonusController::characterEvolutionBonusStateHandler() {
    PopupShortLoginBonus::showAll(_bonus.characters, _parent, goingTo(&LoginBonusController::firstTimeRankBonusStateHandler));
}

void LoginBonusController::firstTimeRankBonusStateHandler() {
    PopupShortLoginBonus::showAll(_bonus.firstTimeRanks, _parent, goingTo(&LoginBonusController::finishedStateHandler));
}

void LoginBonusController::finishedStateHandler() {
    player().loginBonus.reset();
    Engine::getInstance()->scheduler()->unschedule(this, KEY_STATE_MACHINE);
    call(_onFinished);
}

}  // namespace talvek::parts
