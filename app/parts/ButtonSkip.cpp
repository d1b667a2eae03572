/*
 * Handles a press on the skip button, by finger or back key. It either reports the skip at once or
 * opens a question whose left button answers false and whose right button answers true.
 */
#include "app/parts/ButtonSkip.h"

#include "app/parts/popup/base/PopupFrame.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Localized.h"

namespace talvek::parts {

using Button = PopupFrame::ButtonType;

ButtonSkip* ButtonSkip::create() {
    return dynamic_cast<ButtonSkip*>(BuilderNode::createFromFile("ccbi/parts/common/ButtonSkip.ccbi"));
}

void ButtonSkip::setDefaultPosition() {
    const SceneNode* const scene = Engine::getInstance()->runningScene();
    if (!ASSERTED(scene)) return;
    // In a scene of 1280 by 720, a button of 100 by 40 goes to 1220, 664.
    const Size room = scene->getContentSize(), size = getContentSize();
    setPosition(room.width - size.width / 2 - 10, room.height - size.height - 16);
}

void ButtonSkip::onNodeLoaded(SceneNode*, NodeLoader*) {
    bind("skipButton", [this] { press(); });
    // The root takes over the control's size, which `setDefaultPosition` reads later.
    if (control()) setContentSize(control()->getContentSize());
}

void ButtonSkip::press() {
    // A callback may remove the button. This reference keeps it alive through the press, and the
    // popup's handlers copy it so that the answer still finds it.
    const RefPtr<ButtonSkip> kept(this);
    if (!isConfirmed) return call(resultCallback, this, true);
    call(pressedCallback, this);

    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setDetailText("스킵해도 됩니까?");
    popup->setButton(Button::Left, PopupFrame::ButtonSprite::No);
    popup->setButton(Button::Right, PopupFrame::ButtonSprite::Yes);
    for (const Button type : {Button::Left, Button::Right}) {
        popup->setButtonCallback(type, [kept, type](PopupFrame* self) {
            call(kept->resultCallback, kept.get(), type == Button::Right);
            self->close();
        });
    }
    if (popupZOrder != 0) popup->setLocalZOrder(popupZOrder);
    popup->open(popupParent);
}

}  // namespace talvek::parts
