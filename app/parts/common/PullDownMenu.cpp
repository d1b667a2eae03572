/*
 * Shows the texts in items as a table and keeps track of the one nearest to a line. Entering the
 * scene reads the items into rows and puts initialIndex on the line. After a drag, update
 * refreshes the nearest item every frame until the list settles, then snaps to it. The index found
 * is shared through _focusedIndex, from which the decide button takes the text it hands over
 * before the menu removes itself.
 */
#include "app/parts/common/PullDownMenu.h"

#include <algorithm>
#include <cmath>

#include "app/scene/SceneManager.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

constexpr float FONT_SIZE = 12;
constexpr float OUTLINE = 2;
constexpr float FOCUSED_SCALE = 1.3f;
constexpr float ROW_HEIGHT = 30;
// The first and the last row are higher, so that their items can reach the line.
constexpr float END_HEIGHT = 90;
// The list has settled when it moves no further in a frame.
constexpr float REST = 0.1f;

// The table's cell holds the row from fillRow as its first child; an empty cell gives null.
Label* labelOf(const SceneNode* cell) {
    const auto row = cell->getChildren();
    return row.empty() ? nullptr : dynamic_cast<Label*>((*row.begin())->getChildByName("label"));
}

}  // namespace

PullDownMenu::~PullDownMenu() { PullDownMenu::onBackKeyListenerDestroy(); }

void PullDownMenu::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

bool PullDownMenu::init() {
    if (!BuilderPart::init("ccbi/parts/common/PartsPullDownMenu.ccbi")) return false;
    SceneNode* const holder = layout()->getVariable("_tableViewNode");
    if (!ASSERTED(holder) || !ASSERTED(layout()->getVariable("_forcusArea"))) return false;
    const Size view = holder->getContentSize();
    // These functions read items when they are called, so the owner can still fill it after
    // create.
    _table = TableViewEasyLambda::create(
        view, [this] { return int(items.size()); },
        [this, view](int index) {
            const bool isEnd = index == 0 || index + 1 == int(items.size());
            return Size(view.width, isEnd ? END_HEIGHT : ROW_HEIGHT);
        },
        [this](int index, SceneNode* used) { return fillRow(index, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(_table);
    setHandler("_decideButton", [this] { onTappedDecideButton(); });
    blockTouchEvent();
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    return true;
}

SceneNode* PullDownMenu::fillRow(int index, SceneNode* used) const {
    SceneNode* const row = used ? used : SceneNode::create();
    if (!used) {
        Label* const label = Label::create("", Font::DEFAULT, FONT_SIZE);
        label->setOutline(Color4B::BLACK, OUTLINE);
        row->addChild(label, 0, "label");
    }
    auto* const label = row->getChildByName<Label*>("label");
    const bool isLast = index + 1 == int(items.size());
    label->setString(items[size_t(index)]);
    // Labels lie 30 apart in spite of the higher end rows: with three items they are 75, 105 and
    // 135 below the top of the list, because the last label sits near the upper edge of its row.
    label->setPosition(_table->getContentSize().width / 2, (isLast ? END_HEIGHT : ROW_HEIGHT) - ROW_HEIGHT / 2);
    // focusNearest reads the index back from the tag. The scale is reset because a reused row may
    // still be enlarged.
    label->setTag(index);
    label->setScale(1);
    return row;
}

void PullDownMenu::onEnter() {
    BuilderPart::onEnter();
    _table->reloadData();
    // A single item is no list to scroll, and would lie at its top.
    _table->setPositionY(std::min(0.f, _table->getContainer()->getContentSize().height - _table->getContentSize().height));
    _table->setTouchEnabled(items.size() > 1);
    showOnLine(initialIndex);
    focusNearest();
    startUpdate();
}

// Starts from the offset that shows the top of the list; index 2 then moves it up by 60, to where
// label 0 was.
void PullDownMenu::showOnLine(int index) {
    _table->setContentOffset({0, _table->minContainerOffset().y + float(index) * ROW_HEIGHT});
}

void PullDownMenu::focusNearest() {
    const Vec2 line = layout()->getVariable("_forcusArea")->getWorldPosition();
    Label* nearest = nullptr;
    for (const auto& cell : _table->getContainer()->getChildren()) {
        Label* const label = labelOf(cell);
        if (!label) continue;
        label->setScale(1);
        if (!nearest || label->getWorldPosition().distance(line) < nearest->getWorldPosition().distance(line)) nearest = label;
    }
    if (!nearest) return;
    nearest->setScale(FOCUSED_SCALE);
    _focusedIndex = nearest->getTag();
}

// _wasDragged outlasts the touch, so the focus also follows a list that is still coasting. A list
// held still under the finger is not snapped.
void PullDownMenu::update(float) {
    const float offset = _table->getContentOffset().y;
    if (_table->isDragging()) _wasDragged = true;
    if (_wasDragged) focusNearest();
    if (_wasDragged && !_table->isDragging() && std::abs(offset - _lastOffset) <= REST) {
        _table->stopScrolling();
        showOnLine(_focusedIndex);
        _wasDragged = false;
    }
    _lastOffset = _table->getContentOffset().y;
}

void PullDownMenu::onTappedDecideButton() {
    // The callback may remove the menu, which has to live until the last line here.
    const RefPtr<PullDownMenu> kept(this);
    // With no items, index 0 is not below size 0 and nothing is called.
    if (_focusedIndex < int(items.size())) call(decideCallback, std::string(items[size_t(_focusedIndex)]));
    removeFromParent();
}

bool PullDownMenu::onBackKeyEventRecieved() {
    if (!NodeUtil::hasVisibleParents(this)) return false;
    removeFromParent();
    return true;
}

}  // namespace talvek::parts
