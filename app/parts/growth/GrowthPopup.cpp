/*
 * Carries what the growth popups share, from showing a price to playing the cut-in after a
 * successful request. The usual path is a question through `ask`, then `lock` around the request,
 * then either `playCutIn`, which unlocks when the animation ends, or the callback from `giveUp`,
 * which unlocks at once. The lock is a touch guard together with the scene manager's back key
 * setting, and the two must change together. In a tutorial a mask lies over the popup and
 * `pointAt` moves its single opening from node to node.
 */
#include "app/parts/growth/GrowthPopup.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "app/parts/growth/GrowthAnimations.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using Frame = PopupFrame;

constexpr int TUTORIAL_MASK_TAG = 2989;

}  // namespace

GrowthPopup::~GrowthPopup() {
    // The back key setting belongs to the scene manager and outlives this popup, so one destroyed
    // while locked has to restore it.
    if (_touchGuard) scene::Manager::getInstance()->setBackKeyEnabled(true);
}

bool GrowthPopup::initWithLayout(const std::string& layoutFile) {
    if (!initWithCCBNode(layoutFile, false)) return false;
    setContentSize(layout()->getContentSize());
    setHandler("_closeButton", [this] { close(); });
    return true;
}

void GrowthPopup::open(SceneNode* parent, bool isModal) {
    PopupBase::open(parent, isModal);
    runAnimation("in");
}

void GrowthPopup::close() {
    // A second call while "out" still plays ends here, so the closing animation isn't started
    // twice.
    if (std::exchange(_isClosing, true)) return;
    resetHandlers();
    // On the layout itself, so that a hidden popup stays hidden.
    layout()->_animationCompletedCallback = [this](const std::string& name) {
        // Other timelines report to the same callback, "in" among them, so the name decides
        // whether the popup really closes.
        if (name == "out") PopupBase::close();
    };
    layout()->runAnimation("out");
}

// While the lock is on, the key is answered here and doesn't reach PopupBase, which could
// otherwise close the popup in the middle of a request.
bool GrowthPopup::onBackKeyEventRecieved() { return _touchGuard || PopupBase::onBackKeyEventRecieved(); }

// --- What is shown.

Label* GrowthPopup::label(const char* member) const { return layout()->getVariableAs<Label*>(member); }

void GrowthPopup::showPrice(const char* member, int64_t held, int64_t price, const Color4B& affordable) const {
    auto* const row = layout()->getVariableAs<BuilderNode*>(member);
    row->setLabelText("possession", StringUtil::toStringWithComma(held));
    row->setLabelText("consume", StringUtil::toStringWithComma(price));
    // Holding exactly the price is enough: 500 held for 500 takes the affordable colour, 499 turns
    // red.
    row->getVariableAs<Label*>("consume")->setTextColor(held < price ? Color4B::RED : affordable);
}

void GrowthPopup::showStepButtons(bool canRise, bool canFall) const {
    for (const auto& [name, isEnabled] : {std::pair{"plus", canRise}, {"minus", canFall}}) {
        const std::string image = format("2d/common/btn/common_btn_%s_%s.png", name, isEnabled ? "enabled" : "disabled");
        layout()->getVariableAs<ControlButton*>(name)->setBackground(image);
    }
}

void GrowthPopup::bindHeldButton(const char* member, std::function<void(Control::EventType)> handler) {
    auto* const button = layout()->getVariableAs<ControlButton*>(member);
    if (!button) return reportMissingMember(layout(), member);
    // The button itself stays silent, which leaves any sound to the handler.
    button->soundKind = ControlButton::SILENT;
    listener()->set(
        button, [handler = std::move(handler)](Control*, Control::EventType event) { handler(event); },
        Control::TouchDown | Control::TouchUpInside | Control::TouchUpOutside | Control::TouchCancelled);
}

void GrowthPopup::alert(const std::string& text) { AlertMessage::showInMiddle(text, layout()); }

std::string GrowthPopup::itemName(int itemId) {
    const master::Item* const item = rules().findItemById(itemId);
    return item ? item->name : "";
}

// --- What is missing.

void GrowthPopup::showShortage(const std::string& text, const char* actionImage, Callback action) {
    Frame* const popup = Frame::create(Frame::PopupType::Small, actionImage ? Frame::ButtonNum::Two : Frame::ButtonNum::One);
    popup->setTitle("아이템 부족");
    popup->setDetailText(text);
    // The picture decides about the second button: without one, `action` is dropped and a single
    // close button remains.
    if (actionImage) {
        popup->setButton(Frame::ButtonType::Left, Frame::ButtonSprite::Close);
        popup->setButton(Frame::ButtonType::Right, Sprite::create(actionImage));
        popup->setButtonCallback(Frame::ButtonType::Right, Frame::closing(std::move(action)));
    } else {
        popup->setButtonColor(Frame::ButtonType::Center, Frame::ButtonColor::Negative);
        popup->setButton(Frame::ButtonType::Center, Frame::ButtonSprite::Close);
    }
    openOnTop(popup);
}

void GrowthPopup::showItemAndCoinShortage(int itemId) {
    showShortage(sentence("%s(와)과\n%s(이)가\n부족합니다.", itemName(itemId).c_str(), itemName(master::Item::COIN_ID).c_str()));
}

void GrowthPopup::offerCoins(Callback onShopClosed) {
    const master::Item* const coin = rules().findItemById(master::Item::COIN_ID);
    // The shop may stay open longer than this popup lives, hence the callback is tied to its
    // lifetime.
    PopupUtil::showGoToShopPopup({coin}, master::ShopType::COIN, whileAlive(this, std::move(onShopClosed)));
}

// --- From the question to the result.

PopupFrame* GrowthPopup::ask(const std::string& question, Callback onYes) {
    const auto yes = [onYes = whileAlive(this, std::move(onYes))](Frame* popup) {
        // The question starts to close before the answer is acted on, so whatever `onYes` opens
        // doesn't compete with it.
        popup->close();
        onYes();
    };
    if (!_isTutorial) return PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), question, yes);
    // Inside this popup it lies below the tutorial's mask. The back key presses the "no" that does nothing.
    return PopupUtil::showYesNoPopup(
        localized(Localized::CONFIRM), question, yes, [](Frame*) {}, nullptr, this);
}

PopupFrame* GrowthPopup::tell(const std::string& text, Callback onClosed) {
    // With a mask present the text opens inside this popup, below the mask; otherwise it gets no
    // parent from here.
    Frame* const popup = PopupUtil::showTextPopup(localized(Localized::CONFIRM), text, whileAlive(this, std::move(onClosed)),
                                                  _tutorialMask ? this : nullptr);
    // Waits until the text popup is open before pointing at its button. Without a mask `pointAt`
    // does nothing, so this serves ordinary use as well.
    popup->setOpenCallback(whileAlive(this, [this, popup] { pointAt(popup->getButton(Frame::ButtonType::Center)); }));
    return popup;
}

void GrowthPopup::lock() {
    scene::Manager::getInstance()->setBackKeyEnabled(false);
    // Locking twice keeps the first guard, so a single `unlock` undoes any number of `lock` calls.
    if (!_touchGuard) _touchGuard = NodeUtil::createTouchGuard(this);
}

void GrowthPopup::unlock() {
    scene::Manager::getInstance()->setBackKeyEnabled(true);
    // The member is emptied before the guard goes, as `onBackKeyEventRecieved` and the destructor
    // read it as the sign of a lock.
    if (_touchGuard) std::exchange(_touchGuard, nullptr)->removeFromParent();
}

void GrowthPopup::playCutIn(int animType, Callback onFinished) {
    // The answer may be that to a second try.
    lock();
    // The mask would still let the last node pointed at be touched, so its opening is closed for
    // the length of the cut-in.
    if (_tutorialMask) _tutorialMask->letNothing();
    auto* const cutIn = ProduceCharacterAnimLevelUp::create(ProduceCharacterAnimLevelUp::AnimType(animType));
    cutIn->setProduceCharacterInfo(_produceCharacter);
    cutIn->_finishedCallback = [this, onFinished = std::move(onFinished)] {
        // Unlocks first, so that a lock taken by `onFinished` for a next request isn't undone
        // here.
        unlock();
        onFinished();
    };
    addChild(cutIn);
}

// --- The tutorial.

void GrowthPopup::addTutorialMask() {
    // An earlier mask is removed first, so at most one lies over the popup and the member points
    // to it.
    removeTutorialMask();
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask, layer::POPUP_TOP, TUTORIAL_MASK_TAG);
}

void GrowthPopup::pointAt(SceneNode* node) {
    if (!_tutorialMask) return;
    if (!node) {
        // Null closes the opening and hides the hint too, so that it doesn't go on pointing at the
        // earlier node.
        _tutorialMask->letNothing();
        return _tutorialMask->hideAlert();
    }
    _tutorialMask->letOnly(node);
    _tutorialMask->showAlert(node, {});
}

void GrowthPopup::removeTutorialMask() {
    if (_tutorialMask) std::exchange(_tutorialMask, nullptr)->removeFromParent();
}

std::function<void()> GrowthPopup::giveUp() {
    return whileAlive(this, [this] {
        // Outside a tutorial this is all: the popup stays open and can be used for another try.
        unlock();
        if (_isTutorial) scene::changeToHome();
    });
}

}  // namespace talvek::parts
