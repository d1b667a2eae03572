/*
 * Shows characters in rows of four and makes the tapped one the leader. onEnter builds the table
 * and calls the derived sort, which reports back through showSorted and so fills the rows. A tap
 * asks for confirmation, then sends the request; after success the derived class stores the id, a
 * notice appears, and closing that redraws the rows.
 */
#include "app/parts/profile/LeaderCharacterSelectContainer.h"

#include "app/parts/popup/base/PopupFrame.h"
#include "lib/Assert.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

using ButtonType = PopupFrame::ButtonType;

constexpr int COLUMNS = 4;

void showLeaderChanged(PopupFrame::Callback onClosed) {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One);
    if (!popup) return;
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setDetailText("설정했습니다.");
    popup->setButton(ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setCloseCallback(std::move(onClosed));
    popup->open();
}

}  // namespace

bool LeaderCharacterSelectContainer::init() {
    return BuilderPart::init("ccbi/parts/container/LeaderCharacterSelectContainer.ccbi");
}

void LeaderCharacterSelectContainer::onEnter() {
    BuilderPart::onEnter();
    SceneNode* const holder = layout()->getVariable("_nodeContainer");
    if (!ASSERTED(holder)) return;
    // Built on each entry and dropped in onExit. The lambdas ask for count and rows when the table
    // needs them, so a new order needs only a reload.
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return rowCount(); }, [this](int) { return _kind.rowSize; },
        [this](int row, SceneNode* used) { return showRow(row, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(_table);
    sort();
}

void LeaderCharacterSelectContainer::onExit() {
    BuilderPart::onExit();
    if (_table) _table->removeFromParent();
    _table = nullptr;
    call(exitCallback);
}

// --- The list.

int LeaderCharacterSelectContainer::rowCount() const { return (int(characterCount()) + COLUMNS - 1) / COLUMNS; }

SceneNode* LeaderCharacterSelectContainer::showRow(int row, SceneNode* used) {
    SceneNode* const cells = used ? used : SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        const auto index = size_t(row * COLUMNS + column);
        // The column serves as the tag, so a reused row finds its thumbnails again.
        SceneNode* const before = cells->getChildByTag(column);
        // In a last row that is not full, thumbnails left from a fuller row are hidden, not
        // removed, and shown again when needed.
        if (before) before->setVisible(index < characterCount());
        if (index >= characterCount()) continue;
        // The id is captured and not the index, which would mean another character after sorting.
        const int64_t id = characterId(index);
        SceneNode* const thumbnail = showThumbnail(before, index, [this, id] { showChangeLeaderConfirmPopup(id); });
        // A refilled thumbnail already has its parent and position.
        if (!thumbnail || thumbnail == before) continue;
        thumbnail->setPosition(_kind.firstMiddle + Vec2(_kind.columnStep * float(column), 0));
        cells->addChild(thumbnail, 0, column);
    }
    return cells;
}

void LeaderCharacterSelectContainer::showSorted(const std::string& order) {
    layout()->setLabelText("_labelSort", order);
    if (_table) _table->reloadData();
}

// --- The leader.

void LeaderCharacterSelectContainer::showChangeLeaderConfirmPopup(int64_t id) {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    if (!popup) return;
    popup->setTitle("설정 확인");
    popup->setDetailText("리더로 설정합니다.\n설정하시겠습니까?");
    popup->setButton(ButtonType::Left, PopupFrame::ButtonSprite::No);
    popup->setButton(ButtonType::Right, PopupFrame::ButtonSprite::Yes);
    popup->setButtonCallback(ButtonType::Right, PopupFrame::closing(whileAlive(this, [this, id] { requestChangeLeader(id); })));
    popup->open();
}

void LeaderCharacterSelectContainer::requestChangeLeader(int64_t id) {
    const auto moveMark = whileAlive(this, [this] {
        // Redraws all rows, since both the old and the new leader's marks change. The table is
        // null after onExit.
        for (int row = 0; _table && row < rowCount(); ++row) _table->updateCellAtIndex(row);
    });
    const auto tell = whileAlive(this, [moveMark] { showLeaderChanged(moveMark); });
    // The save function and the id are captured by value, apart from the container, so storing the
    // leader does not need it; the notice does, and goes through whileAlive.
    api::SetLeaderCharacter::create()->request(id, _kind.requestType, [id, save = _kind.saveLeader, tell] {
        save(id);
        tell();
    });
}

}  // namespace talvek::parts
