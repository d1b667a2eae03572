/*
 * Lists characters in a grid of four columns, sorts them by the player's choice, and makes a
 * tapped one the leader after a question and a request. The class itself knows no characters:
 * counting, sorting, drawing and setting the leader are left to methods that a subclass such as
 * LeaderProduceCharacterSelectContainer overrides, and _kind supplies sizes, storage keys and the
 * request's type. The sort choice is read in init, and each sort writes it back.
 */
#include "app/parts/container/LeaderCharacterSelectContainer.h"

#include "app/AppData.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "lib/Assert.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {
constexpr int COLUMNS = 4;
}

bool LeaderCharacterSelectContainer::init() {
    if (!BuilderPart::init("ccbi/parts/container/LeaderCharacterSelectContainer.ccbi")) return false;
    // _kind has to be filled before init runs, since its keys name the stored choice. With nothing
    // stored, both order and direction start from 0.
    _sortOrder = AppData::getUserKVS()->getIntegerForKey(_kind.orderKey, 0);
    _sortDirection = SortDir(AppData::getUserKVS()->getIntegerForKey(_kind.directionKey, 0));
    setHandler("_btnSort", [this] { openSort(); });
    return true;
}

void LeaderCharacterSelectContainer::onEnter() {
    BuilderPart::onEnter();
    SceneNode* const holder = layout()->getVariable("_nodeContainer");
    if (!ASSERTED(holder)) return;
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return rowCount(); }, [this](int) { return _kind.rowSize; },
        [this](int row, SceneNode* used) { return showRow(row, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(_table);
    // Comes after the table is made, as sort also does the table's first load, with the list
    // already in order.
    sort();
}

void LeaderCharacterSelectContainer::onExit() {
    BuilderPart::onExit();
    if (_table) _table->removeFromParent();
    _table = nullptr;
    // Called last, when the table is already gone.
    call(exitCallback);
}

// --- The list.

int LeaderCharacterSelectContainer::rowCount() const { return (int(characterCount()) + COLUMNS - 1) / COLUMNS; }

SceneNode* LeaderCharacterSelectContainer::showRow(int row, SceneNode* used) {
    SceneNode* const cells = used ? used : SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        const auto index = size_t(row * COLUMNS + column);
        SceneNode* const before = cells->getChildByTag(column);
        if (before) before->setVisible(index < characterCount());
        if (index >= characterCount()) continue;
        const int64_t id = characterId(index);
        // The tap holds the id and not the index, since a sort moves characters to other indexes.
        SceneNode* const thumbnail = showThumbnail(before, index, _sortOrder, [this, id] { showChangeLeaderConfirmPopup(id); });
        // A node that was used before keeps its place and tag, so only a new one is placed and
        // added.
        if (!thumbnail || thumbnail == before) continue;
        thumbnail->setPosition(_kind.firstMiddle + Vec2(_kind.columnStep * float(column), 0));
        cells->addChild(thumbnail, 0, column);
    }
    return cells;
}

void LeaderCharacterSelectContainer::openSort() {
    // The choice may arrive when the container has left the scene, so the popup's function holds a
    // reference. Then sort finds no table and just sorts and stores.
    const RefPtr<LeaderCharacterSelectContainer> self(this);
    PopupSort::show(_kind.orders, _sortOrder, _sortDirection, [self](int order, SortDir direction) {
        self->_sortOrder = order;
        self->_sortDirection = direction;
        self->sort();
    });
}

void LeaderCharacterSelectContainer::sort() {
    layout()->setLabelText("_labelSort", sortText(_sortOrder));
    // The list is put in order before the reload below, as the rows read it by index.
    sortCharacters(_sortOrder, _sortDirection);
    AppData::getUserKVS()->setIntegerForKey(_kind.orderKey, _sortOrder);
    AppData::getUserKVS()->setIntegerForKey(_kind.directionKey, int(_sortDirection));
    if (_table) _table->reloadData();
}

// --- The leader.

void LeaderCharacterSelectContainer::showChangeLeaderConfirmPopup(int64_t id) {
    const RefPtr<LeaderCharacterSelectContainer> self(this);
    PopupUtil::showYesNoPopup("설정 확인", "리더로 설정합니다.\n설정하시겠습니까?", [self, id](PopupFrame* popup) {
        popup->close();
        self->requestChangeLeader(id);
    });
}

void LeaderCharacterSelectContainer::requestChangeLeader(int64_t id) {
    const RefPtr<LeaderCharacterSelectContainer> self(this);
    api::SetLeaderCharacter::create()->request(id, _kind.requestType, [self, id] {
        // The leader changes here only once the request has called back, so until then the list
        // shows the old one.
        self->setLeader(id);
        PopupUtil::showTextPopup(Localized::getInstance()->get(Localized::CONFIRM), "설정했습니다.", [self] {
            // The container may leave the scene while the popup is open, so the table is tested at
            // each turn. The order stays as it is; the rows are just drawn again.
            for (int row = 0; self->_table && row < self->rowCount(); ++row) self->_table->updateCellAtIndex(row);
        });
    });
}

}  // namespace talvek::parts
