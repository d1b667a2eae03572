/*
 * Shows a story's answers as a list of rows and reports the chosen one. setWidgetInfo fills the
 * list that init has made, and a tap on a row leads to tapAction, which plays the exit and calls
 * choiceCallback at its end.
 */
#include "app/parts/popup/base/PopupTextChoices.h"

#include "engine/action/Actions.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {
constexpr float DESIGN_WIDTH = 320;
constexpr float ROW_DELAY = 0.1f;
}  // namespace

bool PopupTextChoices::init() {
    if (!PopupBase::init("ccbi/parts/popup/base/PopupTextChoices.ccbi")) return false;
    hideBackGround(true);
    setupHandler();
    // Takes the popup off the back key again, after the base class has been set up.
    onBackKeyListenerDestroy();
    return true;
}

void PopupTextChoices::setupHandler() {
    setCloseSoundEnabled(false);
    SceneNode* const container = layout()->getVariable("_container");
    if (!ASSERTED(container)) return;
    _listView = CustomListView::create();
    _listView->setPosition(container->getPosition());
    _listView->setViewSize(container->getContentSize());
    _listView->onItemSelected = [this](ListView*, int index) {
        // Cleared by the first accepted tap, so a second one can't start the exit again.
        if (_isTapAllowed) tapAction(index);
    };
    container->getParent()->addChild(_listView);
}

void PopupTextChoices::setWidgetInfo(const std::vector<std::string>& texts) {
    float height = 0;
    for (const std::string& text : texts) {
        auto* const row = make<PopupTextWidget>();
        row->getPopupTextCell()->setText(text);
        _listView->pushBackCustomItem(row);
        _rows.push_back(row);
        height += row->getContentSize().height;
    }
    // Few choices stand in the middle.
    const Size room = layout()->getVariable("_container")->getContentSize();
    // Two rows of 50 in a room of 300 make the list 100 high and move it by (300 - 100) / 2 = 100.
    // A list that fills the room or more keeps its size and scrolls.
    if (height > 0 && height < room.height) {
        _listView->setViewSize({room.width, height});
        _listView->setPositionY(_listView->getPositionY() + (room.height - height) / 2);
    }
    if (SceneNode* const background = layout()->getVariable("_bg")) background->setVisible(true);
    float delay = 0;
    for (PopupTextWidget* const row : _rows) {
        // The rows start 0, 0.1, 0.2 seconds in, and so on.
        row->runAction(Sequence::create({Delay::create(delay), Call::create([row] { row->runAnimationSlideInCell(); })}));
        delay += ROW_DELAY;
    }
}

void PopupTextChoices::tapAction(int index) {
    // With acceptedIndex 1 a tap on row 0 is ignored and leaves further taps allowed.
    if (index < 0 || index >= int(_rows.size()) || (acceptedIndex != -1 && acceptedIndex != index)) return;
    _isTapAllowed = false;
    Audio::getInstance()->playSE("se_1001");
    PopupTextWidget* const chosen = _rows[index];
    // The chosen row stays about half a second longer than the others, and the owner hears of the
    // choice about 0.75 seconds after the tap. The popup must stay on stage until then.
    runAction(Sequence::create({
        OnNode::create(chosen->getPopupTextCell()->getTextBtn(), ScaleTo::create(0.05f, 1.15f)),
        Delay::create(0.5f),
        Call::create([this, chosen] { leave(chosen); }),
        Delay::create(0.2f),
        Call::create([this, index] { call(choiceCallback, index); }),
    }));
    for (PopupTextWidget* const row : _rows)
        if (row != chosen) row->runAnimationSlideOutCell();
}

void PopupTextChoices::leave(PopupTextWidget* chosen) {
    chosen->runAnimationSlideOutCell();
    SceneNode* const background = layout()->getVariable("_bg");
    if (!background) return;
    background->runAction(Together::create({FadeOut::create(0.3f), MoveBy::create(0.2f, Vec2(-DESIGN_WIDTH, 0))}));
}

}  // namespace talvek::parts
