/*
 * Runs a switch of two buttons that are wired up once the layout is loaded, with the deck half
 * shown first. A tap reaches _callback with the button that was pressed and changes nothing by
 * itself; the look follows when the owner calls changeDeck, which disables one half and enables
 * the other.
 */
#include "app/parts/produce/ProduceDeckOtherButton.h"

#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void ProduceDeckOtherButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (const char* member : {"_buttonDeck", "_buttonOther"}) {
        setHandler(member, [this, member] { call(_callback, getVariableAs<Control*>(member), Control::TouchUpInside); });
    }
    changeDeck(true);
}

void ProduceDeckOtherButton::changeDeck(bool deckMode) {
    if (auto* const button = getVariableAs<Control*>("_buttonDeck")) button->setEnabled(!deckMode);
    if (auto* const button = getVariableAs<Control*>("_buttonOther")) button->setEnabled(deckMode);
}

void ProduceDeckOtherButton::setSingleButton() {
    showMembers(this, true, {"_nodeLeft"});
    showMembers(this, false, {"_nodeRight"});
    // The middle is half of the switch's own width: at a width of 200 the left node moves to x =
    // 100.
    if (SceneNode* const left = getVariable("_nodeLeft")) left->setPositionX(getContentSize().width / 2);
}

void ProduceDeckOtherButton::setButtonTextSprite(const std::string& imagePath, bool left) {
    setSpriteTexture(left ? "_spriteTextLeft" : "_spriteTextRight", imagePath);
}

}  // namespace talvek::parts
