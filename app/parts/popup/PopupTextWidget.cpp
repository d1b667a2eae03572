/*
 * Builds one answer's row and moves it in, out or makes it larger. The slides move just the button
 * inside the cell, while the zoom scales the cell itself, so the slide out has to start from where
 * the slide in ended.
 */
#include "app/parts/popup/PopupTextWidget.h"

#include "engine/action/Actions.h"
#include "engine/text/Label.h"

namespace talvek::parts {

namespace {
constexpr float DESIGN_WIDTH = 320;
constexpr float SLIDE_SECONDS = 0.1f;
constexpr uint8_t WAITING_OPACITY = 125;
}  // namespace

bool PopupTextCell::init() {
    if (!BuilderPart::init("ccbi/parts/popup/PopupTextCell.ccbi")) return false;
    if (auto* const label = layout()->getVariableAs<Label*>("_text")) setBlackOutLine(label, 2);
    // A layout without the button fails here, because the row uses the button unchecked.
    return getTextBtn();
}

bool PopupTextWidget::init() {
    if (!Widget::init()) return false;
    _popupTextCell = make<PopupTextCell>();
    if (!_popupTextCell) return false;
    addChild(_popupTextCell);
    setContentSize(_popupTextCell->getContentSize());
    // The cell keeps this offset of 320. The slide in moves the button by -320, which adds up to
    // 0, and the slide out takes it on to -320.
    _popupTextCell->setPositionX(_popupTextCell->getPositionX() + DESIGN_WIDTH);
    _popupTextCell->getTextBtn()->setOpacity(WAITING_OPACITY);
    setTouchEnabled(true);
    return true;
}

void PopupTextWidget::runAnimationSlideInCell() {
    _popupTextCell->getTextBtn()->runAction(
        Together::create({MoveBy::create(SLIDE_SECONDS, Vec2(-DESIGN_WIDTH, 0)), FadeTo::create(SLIDE_SECONDS, 255)}));
}

void PopupTextWidget::runAnimationSlideOutCell() {
    _popupTextCell->getTextBtn()->runAction(Sequence::create({
        Delay::create(SLIDE_SECONDS),
        MoveBy::create(SLIDE_SECONDS, Vec2(-DESIGN_WIDTH, 0)),
        FadeOut::create(0.2f),
    }));
}

void PopupTextWidget::runAnimationZoomCell() { _popupTextCell->runAction(ScaleTo::create(0.2f, 1.1f)); }

}  // namespace talvek::parts
