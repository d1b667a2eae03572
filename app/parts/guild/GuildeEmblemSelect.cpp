/*
 * Lets the player choose a fighter as the guild's emblem from a grid with four columns. `init`
 * collects the characters and builds the table, `sort` orders them and reloads it, and `fillRow`
 * fills new or reused rows. A tap leads to a question, and a yes passes type and id to
 * `_resultCallback`; closing this popup is left to whoever set that.
 */
#include "app/parts/guild/GuildeEmblemSelect.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterId.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/guild/GuildEmblem.h"

namespace talvek::parts {

using Order = parameter::user::EventCharacterSortOrder;

namespace {

constexpr int COLUMNS = 4;
constexpr Size FIRST_ROW_SIZE{320, 117}, ROW_SIZE{320, 77};
// The columns stand at x = 46, 122, 198 and 274 within the row's width of 320.
constexpr Vec2 FIRST_EMBLEM{46, 39};
constexpr float COLUMN_STEP = 76, ROW_Y = 30, EMBLEM_SCALE = 0.85f;
// The grid's layout is higher than this frame's room.
constexpr float CONTENT_SCALE = 0.92f;

}  // namespace

bool GuildeEmblemSelect::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/container/LeaderCharacterSelectContainer.ccbi"))
        return false;
    setTitle("길드 아이콘 변경");
    content()->setScale(CONTENT_SCALE);
    // Keeps pointers into the rules' own list, which must stay in place while this popup exists.
    for (const auto& character : rules().getCharacters())
        if (parameter::master::isFighterId(character.characterId)) _characters.push_back(&character);
    // Rounds up to whole rows: 8 characters give 2, 9 give (9 + 3) / 4 = 3, none give 0.
    _table = addRowTable(
        content()->getVariable("_nodeContainer"), [this] { return (int(_characters.size()) + COLUMNS - 1) / COLUMNS; },
        [](int row) { return row == 0 ? FIRST_ROW_SIZE : ROW_SIZE; },
        [this](int row, SceneNode* used) { return fillRow(row, used); });
    setHandler("_btnSort", [this] {
        _order.ask(this, [this] { sort(); }, {Order::Character, Order::Rarity, Order::Name, Order::Attribute, Order::Type});
    });
    // Needs the table made above, since it ends with a reload.
    sort();
    return true;
}

SceneNode* GuildeEmblemSelect::createRow() {
    SceneNode* const row = SceneNode::create();
    row->setPositionY(ROW_Y);
    for (int column = 0; column < COLUMNS; ++column) {
        GuildEmblem* const emblem = GuildEmblem::createFromCCB();
        emblem->setScale(EMBLEM_SCALE);
        emblem->setPosition(FIRST_EMBLEM + Vec2(COLUMN_STEP * column, 0));
        emblem->_tapCallback = [this](GuildEmblem* tapped) {
            // The last row may have hidden emblems left over, which must not be chosen.
            if (!tapped->isVisible()) return;
            // Type and id are copied at the tap, because the row may be refilled with other
            // characters while the question is open.
            const auto choose = [this, type = tapped->getIconType(), id = tapped->getIconId()] {
                call(_resultCallback, type, id);
            };
            showPlainQuestion("길드 아이콘을 변경하시겠습니까?", closing(whileAlive(this, choose)));
        };
        // The tags 1 to 4 are how `fillRow` finds the emblems again.
        row->addChild(emblem, 0, column + 1);
    }
    return row;
}

SceneNode* GuildeEmblemSelect::fillRow(int row, SceneNode* used) {
    SceneNode* const node = used ? used : createRow();
    for (int column = 0; column < COLUMNS; ++column) {
        auto* const emblem = static_cast<GuildEmblem*>(node->getChildByTag(column + 1));
        // Row 2, column 1 gives 2 * 4 + 1 = 9. With 9 characters that is past the end, so the
        // emblem is hidden and the list isn't read.
        const size_t index = row * COLUMNS + column;
        emblem->setVisible(index < _characters.size());
        if (emblem->isVisible()) emblem->setIcon(GuildEmblem::ICON_TYPE_CHARACTER, _characters[index]->characterId);
    }
    return node;
}

// Only the pointers in `_characters` change places, not the rules' list. Rows are filled by index,
// so the table has to be reloaded afterwards.
void GuildeEmblemSelect::sort() {
    content()->setLabelText("_labelSort", _order.getCaption());
    parameter::user::SortAlgorithm::sortMasterCharacter(_characters, {_order.key}, _order.direction);
    _table->reloadData();
}

}  // namespace talvek::parts
