/*
 * Runs the question of going on as a small state machine whose steps are member functions. Each
 * popup button closes its popup and names the next step through choose, and take runs that step
 * from the scheduler. The path leads from offer by askContinue to send or openShop, or by
 * askGiveUp to the end. Every way out passes through finish, which gives the answer and removes
 * the node.
 */
#include "app/parts/quest/PopupContinue.h"

#include "app/api/quest/ApiQuest.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/OpenShop.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace {

using Button = PopupFrame::ButtonType;
using Caption = PopupFrame::ButtonSprite;

constexpr int64_t PRICE = 30;
constexpr auto TITLE = "계속";
constexpr auto KEY_STEP = "PopupContinue::take";

bool isTutorial() { return !scene::TutorialManager::getInstance()->isTutorialFinished(); }

}  // namespace

void PopupContinue::start(const parameter::master::QuestStage* stage, Answer answer) {
    _stage = stage;
    _answer = std::move(answer);
    take(&PopupContinue::offer);
}

// Asked anew at each use, so the tutorial's zero reaches the text, the balance and the comparison
// alike.
int64_t PopupContinue::price() const { return isTutorial() ? 0 : PRICE; }

int64_t PopupContinue::gems() { return player().freeGem + player().paidGem; }

// The step runs from the scheduler and not inside the caller, so a popup's callback has returned
// before the next popup is made. It needs this node to be in a running scene.
void PopupContinue::take(Step step) {
    scheduleOnce([this, step](float) { (this->*step)(); }, KEY_STEP, 0);
}

// The popups are not children of this node and may outlive it, so the button does nothing more
// than close once the node is gone.
PopupFrame::ButtonCallback PopupContinue::choose(Step step) {
    return PopupFrame::closing(whileAlive(this, [this, step] { take(step); }));
}

void PopupContinue::offer() {
    auto* const popup = make<PopupFrame>(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two,
                                         std::string("ccbi/parts/popup/PopupContinue.ccbi"));
    if (!popup) return giveUp();
    popup->setTitle(TITLE);
    // May be negative: 20 gems at a price of 30 leave -10, which is shown in red. The player can
    // still choose yes and is led to the shop by askContinue.
    const int64_t after = gems() - price();
    const BuilderNode* const content = popup->content();
    popup->content()->setLabelText("text", "무지개석을 %lld개 소비하여\n계속하시겠습니까?", static_cast<long long>(price()));
    popup->content()->setLabelText("before", StringUtil::toStringWithComma(gems()));
    popup->content()->setLabelText("after", StringUtil::toStringWithComma(after));
    auto* const label = content->getVariableAs<Label*>("after");
    if (label && after < 0) label->setTextColor(Color4B::RED);

    popup->setButton(Button::Left, Caption::No);
    popup->setButton(Button::Right, Caption::Yes);
    // A lesson can't be given up.
    popup->setButtonCallback(Button::Left, choose(isTutorial() ? &PopupContinue::offer : &PopupContinue::askGiveUp));
    popup->setButtonCallback(Button::Right, choose(isTutorial() ? &PopupContinue::resume : &PopupContinue::askContinue));
    popup->open();
}

void PopupContinue::askGiveUp() {
    PopupUtil::showYesNoPopup(TITLE, "정말 포기하시겠습니까?", choose(&PopupContinue::giveUp), choose(&PopupContinue::offer));
}

void PopupContinue::askContinue() {
    const bool isEnough = gems() >= price();
    const char* const text = isEnough ? "정말 계속하시겠습니까?" : "무지개석이 부족합니다.\n상점에서 구입하시겠습니까?";
    PopupUtil::showYesNoPopup(TITLE, text, choose(isEnough ? &PopupContinue::send : &PopupContinue::openShop),
                              choose(&PopupContinue::askGiveUp));
}

void PopupContinue::send() {
    auto* const request = api::QuestContinue::create();
    // Set before the request goes out. If the request is given up, the player is back at the first
    // question, and the battle hasn't been answered yet.
    request->_onGivenUp = whileAlive(this, [this] { take(&PopupContinue::offer); });
    request->request(_stage, whileAlive(this, [this] { resume(); }));
}

void PopupContinue::openShop() {
    // The gems are counted when the shop is done, not now. Still too few leads back to the shop
    // question, enough leads to the offer.
    const auto goOn = whileAlive(this, [this] { take(gems() < price() ? &PopupContinue::askContinue : &PopupContinue::offer); });
    // Gems are what is missing.
    parts::openShop(parameter::master::ShopType::GEM, goOn);
}

void PopupContinue::finish(bool continues) {
    // The answer may drop the last other reference to this node, and runAction still needs it
    // afterwards. The callback is moved out of the member first, so it can't be given twice.
    const RefPtr<PopupContinue> kept(this);
    call(std::exchange(_answer, nullptr), continues);
    runAction(RemoveSelf::create());
}

}  // namespace talvek::parts
