/*
 * Shows the basic form of a character and the player's own ones of it in rows of three, and
 * remembers the selected one by its id. The list is kept apart from the table, which exists
 * between onEnter and onExit, so setCharacterId and selectCharacter work before the container is
 * on stage too. A tap comes back through selectCharacter, which draws the rows again.
 */
#include "app/parts/container/BattleCharacterSelectContainer.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr int COLUMNS = 3;
constexpr Size ROW_SIZE(292, 110);
// From here the columns stand at x 70.5, 149.5 and 228.5.
constexpr Vec2 FIRST_MIDDLE(70.5f, 50);
constexpr float COLUMN_STEP = 79;
}  // namespace

BattleCharacterSelectContainer::ShowThumbnail BattleCharacterSelectContainer::s_showThumbnail;

bool BattleCharacterSelectContainer::init() {
    return BuilderPart::init("ccbi/parts/container/PartsBattleCharacterSelectContainer.ccbi");
}

void BattleCharacterSelectContainer::setCharacterId(int characterId) {
    const auto* const master = parameter::master::Data::getInstance()->findCharacterById(characterId);
    if (!ASSERTED(master)) return;
    // The former basic form dies here, while the list still points to it, so the list has to be
    // rebuilt before the table reads it again.
    _basicForm = std::make_unique<BattleCharacter>(master, 1);
    _characters = {_basicForm.get()};
    const auto own = parameter::user::Data::getInstance()->findBattleCharacterByCharacterId(characterId);
    _characters.insert(_characters.end(), own.begin(), own.end());
    if (_table) _table->reloadData();
}

void BattleCharacterSelectContainer::selectCharacter(int64_t userBattleCharacterId) {
    _selectedId = userBattleCharacterId;
    // All rows are drawn again, since both the old and the new selection change their look.
    for (int row = 0; _table && row < rowCount(); ++row) _table->updateCellAtIndex(row);
}

void BattleCharacterSelectContainer::onEnter() {
    BuilderPart::onEnter();
    SceneNode* const holder = layout()->getVariable("_nodeContainer");
    if (!ASSERTED(holder)) return;
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return rowCount(); }, [](int) { return ROW_SIZE; },
        [this](int row, SceneNode* used) { return showRow(row, used); });
    _table->setDirection(ScrollView::Direction::Vertical);
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _table->reloadData();
    holder->addChild(_table);
}

void BattleCharacterSelectContainer::onExit() {
    BuilderPart::onExit();
    // The table's functions hold a bare this, so it goes when the container leaves, and the next
    // onEnter makes a new one.
    if (_table) _table->removeFromParent();
    _table = nullptr;
}

// Rounds up: 7 characters give (7 + 2) / 3 = 3 rows, the last with one thumbnail.
int BattleCharacterSelectContainer::rowCount() const { return (int(_characters.size()) + COLUMNS - 1) / COLUMNS; }

SceneNode* BattleCharacterSelectContainer::showRow(int row, SceneNode* used) {
    SceneNode* const cells = used ? used : SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        SceneNode* const before = cells->getChildByTag(column);
        const size_t index = size_t(row * COLUMNS + column);
        // A used row may have shown more or fewer: with 7 characters, row 2 hides the columns for
        // the indexes 7 and 8.
        if (before) before->setVisible(index < _characters.size());
        if (index >= _characters.size()) continue;
        const BattleCharacter& character = *_characters[index];
        const int64_t id = character.userBattleCharacterId;
        SceneNode* const thumbnail =
            call(s_showThumbnail, before, character, id == _selectedId, [this, id] { selectCharacter(id); });
        // The same node returned was filled anew and already has its place. A new one gets its
        // column as the tag, by which the next use of the row finds it.
        if (!thumbnail || thumbnail == before) continue;
        thumbnail->setPosition(FIRST_MIDDLE + Vec2(COLUMN_STEP * float(column), 0));
        cells->addChild(thumbnail, 0, column);
    }
    return cells;
}

}  // namespace talvek::parts
