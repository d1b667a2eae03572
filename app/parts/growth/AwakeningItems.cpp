/*
 * Shows awakening items in two places: a slot that sets the number held against the number to be
 * consumed, and a popup that lists what the player holds in rows of five. The popup collects its
 * entries once in init, sorts them, and only then builds the table, whose callbacks read them by
 * index. Rows and their cells are reused while scrolling, so fillRow sets the content and
 * visibility of each cell again. A tap on a cell opens the details of the item it shows at that
 * moment.
 */
#include "app/parts/growth/AwakeningItems.h"

#include <algorithm>
#include <tuple>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/quest/drop/PopupItemInfo.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "engine/action/Actions.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;

constexpr int MAX_SHOWN = 999;
constexpr int COLUMNS = 5;
constexpr float ROW_WIDTH = 320, ROW_HEIGHT = 72, FIRST_ROW_HEIGHT = 80;
constexpr float CELL_X = 26, CELL_Y = 37, CELL_STEP = 58;
constexpr float PRESSED_SCALE = 0.95f, PRESS_SECONDS = 0.05f;
constexpr int EMPTY_TEXT_SIZE = 14;
constexpr Color4B LACKING{216, 67, 47, 255};

}  // namespace

// --- The slot.

void CellAwakeningItem::setParameter(const user::Item* stack) { updateView(*stack->master, stack->count); }

void CellAwakeningItem::updateView(const master::Item& item, int count) {
    // Keeps the full count, while the label stops at 999. With 1200 held and 1100 to consume, the
    // colour is therefore still right. Must run before setConsumeCount, which compares against it.
    _possessedCount = count;
    setLabelText("_possesionLabel", "%d", std::min(count, MAX_SHOWN));
    SceneNode* const locator = getVariable("_iconLocator");
    // The slot can be given another item, and the old icon would otherwise stay beneath the new
    // one.
    locator->removeAllChildren();
    const master::CharacterAwaken* const awaken = rules().findCharacterAwaken(item.itemId);
    // Items that belong to no single character show their plain picture; the others get the
    // character's thumbnail.
    if (!awaken || awaken->awakenLimitCharacterId == 0) return locator->addChild(Sprite::create(item.getImagePath()));
    auto* const thumbnail = ThumbnailCharacterAwakening::create();
    thumbnail->setParameter(awaken);
    locator->addChild(thumbnail);
}

void CellAwakeningItem::setConsumeCount(int count) {
    setLabelText("_consumeLabel", "%d", count);
    // Equal is enough: with 5 held, consuming 5 stays black and 6 turns to the lacking colour.
    getVariableAs<Label*>("_consumeLabel")->setTextColor(count > _possessedCount ? LACKING : Color4B::BLACK);
}

// --- The list's cell.

bool CellAwakenFragmentInventory::init() {
    if (!BuilderPart::init("ccbi/parts/produceCharacter/CellAwakenFragmentInventory.ccbi")) return false;
    setAnchor({0.5f, 0.5f});
    addTapListener(this, [this](Touch*) { showItemInfo(); });

    // Only shrinks the cell while it is pressed; the tap itself is handled by the listener above.
    // A touch that begins outside the base sprite is declined.
    TouchListener* const press = TouchListener::create();
    press->onTouchBegan = [this](Touch* touch, Event*) {
        if (!layout()->getVariable("_baseSprite")->worldBox().contains(touch->location())) return false;
        runAction(ScaleTo::create(PRESS_SECONDS, PRESSED_SCALE));
        return true;
    };
    press->onTouchEnded = press->onTouchCancelled = [this](Touch*, Event*) {
        // A quick release can come before the shrinking has ended. Without this the action would
        // go on and leave the cell small.
        stopActions();
        setScale(1);
    };
    addEventListenerWithSceneGraphPriority(press);
    return true;
}

void CellAwakenFragmentInventory::setParameter(const master::CharacterAwaken* awaken, int count) {
    // Kept for showItemInfo, as a reused cell may stand for another item by the time it is tapped.
    _itemId = awaken->itemId;
    layout()->getVariableAs<ThumbnailCharacterAwakening*>("_thumbnail")->setParameter(awaken);
    layout()->setLabelText("_possesionLabel", "%d", std::min(count, MAX_SHOWN));
}

void CellAwakenFragmentInventory::showItemInfo() const {
    const master::Item* const item = rules().findItemById(_itemId);
    // An id missing from the tables opens nothing.
    PopupItemInfo* const popup = item ? PopupItemInfo::createWithParam(item) : nullptr;
    if (!popup) return;
    popup->setTitle("상세설명");
    popup->open();
}

// --- The list.

bool PopupPossessionAwakeningItems::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One)) return false;
    setTitle("각성옥 일람");
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setButton(ButtonType::Center, ButtonSprite::Close);

    for (const user::Item* const stack : player().findItemTypePtrList(master::Item::PurposeType::AWAKENING)) {
        const master::CharacterAwaken* const awaken = rules().findCharacterAwaken(stack->master->itemId);
        // Stacks used up to 0 are left out. The character may be null for an item without an
        // owner, which sortParameter allows for.
        if (awaken && stack->count > 0)
            _parameters.push_back({awaken, rules().findCharacterById(awaken->awakenLimitCharacterId), stack->count});
    }
    SceneNode* const clip = layout()->getVariable("_clip");
    if (_parameters.empty()) {
        Label* const label = Label::create("보유하지 않았습니다.", "fonts/TBPGothic-U.ttf", EMPTY_TEXT_SIZE);
        label->setTextColor(Color4B::BLACK);
        label->setPosition(Vec2(clip->getContentSize()) / 2);
        clip->addChild(label);
        return true;
    }
    sortParameter();
    addTable(clip);
    return true;
}

void PopupPossessionAwakeningItems::sortParameter() {
    const auto place = [](const Parameter& item) {
        const int rarity = item.character ? item.character->rarityType : 0;
        const int owner = item.awaken->awakenLimitCharacterId;
        // Items without an owner come first, as false sorts before true, then by effect type.
        // Rarity and count are negated to put larger values first: rarity 5 becomes -5 and
        // precedes -4. The owner's id settles what is left.
        return std::tuple(owner != 0, item.awaken->awakenItemEffectType, -rarity, -item.count, owner);
    };
    std::sort(_parameters.begin(), _parameters.end(), [&](const auto& a, const auto& b) { return place(a) < place(b); });
}

void PopupPossessionAwakeningItems::addTable(SceneNode* clip) {
    // The row count is rounded up, so that a partly filled last row is shown: 11 entries give (11
    // + 4) / 5 = 3 rows.
    auto* const table = TableViewEasyLambda::create(
        clip->getContentSize(), [this] { return (int(_parameters.size()) + COLUMNS - 1) / COLUMNS; },
        [](int row) { return Size(ROW_WIDTH, row == 0 ? FIRST_ROW_HEIGHT : ROW_HEIGHT); },
        [this](int row, SceneNode* used) { return fillRow(row, used); });
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    clip->addChild(table);
}

SceneNode* PopupPossessionAwakeningItems::fillRow(int row, SceneNode* used) const {
    SceneNode* const node = used ? used : SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        // A row's cells are made on its first use and found again by tags 1 to 5. The cast relies
        // on no other child of the row having these tags.
        auto* cell = static_cast<CellAwakenFragmentInventory*>(node->getChildByTag(column + 1));
        if (!cell) {
            cell = make<CellAwakenFragmentInventory>();
            cell->setPosition({CELL_X + CELL_STEP * float(column), CELL_Y});
            node->addChild(cell, 0, column + 1);
        }
        const size_t index = size_t(row * COLUMNS + column);
        // With 11 entries, row 2 fills only column 0, and columns 1 to 4 are hidden. A reused row
        // would otherwise still show the items of its former place there.
        cell->setVisible(index < _parameters.size());
        if (index < _parameters.size()) cell->setParameter(_parameters[index].awaken, _parameters[index].count);
    }
    return node;
}

}  // namespace talvek::parts
