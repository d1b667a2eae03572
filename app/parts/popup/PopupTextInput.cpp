/*
 * Joins a layout's plate and label to the keyboard for the popups built on it. A tap that ends on
 * the plate opens the keyboard, and its text goes to the subclass through onTextEntered. Nothing
 * here writes the label, so the subclass decides whether a text is taken over, and text() reads
 * back what the label holds.
 */
#include "app/parts/popup/PopupTextInput.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

bool PopupTextInput::init(ButtonNum buttons, const char* contentFile, const char* label, const char* plate) {
    if (!PopupFrame::init(PopupType::Small, buttons, contentFile)) return false;
    _textLabel = content()->getVariableAs<Label*>(label);
    SceneNode* const plateNode = content()->getVariable(plate);
    // Both are checked before bindPlate, whose listener uses the plate unchecked at each touch.
    if (!ASSERTED(_textLabel) || !ASSERTED(plateNode)) return false;
    bindPlate(plateNode);
    _keyboard.onDone = [this](const std::string& text) { onTextEntered(text); };
    return true;
}

void PopupTextInput::bindPlate(SceneNode* plate) {
    TouchListener* const listener = TouchListener::create();
    const auto isInside = [plate](Touch* touch, Event*) { return plate->worldBox().contains(touch->location()); };
    listener->onTouchBegan = isInside;
    listener->onTouchEnded = [this, isInside](Touch* touch, Event* event) {
        // The finger has to lift inside the plate, too, so sliding off it cancels the tap.
        if (isInside(touch, event)) _keyboard.open();
    };
    Engine::getInstance()->dispatcher()->add(listener, plate);
}

const std::string& PopupTextInput::text() const { return _textLabel->getString(); }

// True means that the player is being told already, so the caller just drops the text.
bool PopupTextInput::refuseForbidden(const std::string& text) {
    if (!StringUtil::isIllegalCharExist(text) && !rules().isNgWord(text)) return false;
    refuse(localized(Localized::ILLEGAL_CHARACTER));
    return true;
}

void PopupTextInput::refuse(const std::string& message) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), message); }

}  // namespace talvek::parts
