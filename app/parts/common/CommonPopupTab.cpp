/*
 * Keeps two tab buttons and their caption pictures in step, so that the selected tab is the one
 * whose button is disabled. A tap and `switchTab` end in the same `show`, but only a tap runs the
 * callback.
 */
#include "app/parts/common/CommonPopupTab.h"

#include "engine/widget/Control.h"

namespace talvek::parts {

void CommonPopupTab::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (const bool left : {true, false}) {
        setHandler((left ? _left : _right).button, [this, left] {
            // Runs before the switch, so a `switchTab` inside the callback is overridden by the
            // one below.
            call(_tabChangedCallback, left);
            switchTab(left);
        });
    }
}

void CommonPopupTab::switchTab(bool left) {
    show(_left, left);
    show(_right, !left);
}

void CommonPopupTab::show(const Tab& tab, bool selected) {
    // The selected one can't be pressed again.
    if (auto* const button = getVariableAs<Control*>(tab.button)) button->setEnabled(!selected);
    const std::string& image = selected ? tab.selectedImage : tab.unselectedImage;
    // Without an image the caption keeps its picture.
    if (!image.empty()) setSpriteTexture(tab.caption, image);
}

void CommonPopupTab::setSprite(bool left, const std::string& selectedImage, const std::string& unselectedImage) {
    Tab& tab = left ? _left : _right;
    tab.selectedImage = selectedImage;
    tab.unselectedImage = unselectedImage;
}

// Holds until the next `switchTab`, which sets both buttons anew.
void CommonPopupTab::setEnabled(bool left, bool enabled) {
    if (auto* const button = getVariableAs<Control*>((left ? _left : _right).button)) button->setEnabled(enabled);
}

void CommonPopupTab::setButtonCount(int count) {
    SceneNode* const left = getVariable("nodeLeft");
    SceneNode* const right = getVariable("nodeRight");
    // Only 1 changes the layout, and no other count brings the second tab back.
    if (count != 1 || !left || !right || !left->getParent()) return;
    right->setVisible(false);
    left->setPositionX(left->getParent()->getContentSize().width / 2);
}

}  // namespace talvek::parts
