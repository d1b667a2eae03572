/*
 * Fills a scrolling table with fighters, four to a row, that a picker supplies through Source.
 * fillRow takes a recycled row or has createRow build one, then lets the picker draw each fighter.
 * _thumbnails remembers each thumbnail made, so that redraw and findThumbnail can reach them
 * without going through the rows.
 */
#include "app/parts/battlePreparation/FighterGrid.h"

#include <algorithm>

#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr int COLUMNS = 4;
constexpr float GAP = 5, ROW_WIDTH = 320, THUMBNAIL_Y = 58;
// From the picture's middle to its upper edge.
constexpr float NOTICE_LIFT = 42;

}  // namespace

FighterGrid* FighterGrid::createIn(SceneNode* container, float rowHeight, Source source) {
    auto* const grid = new FighterGrid;
    grid->autorelease();
    grid->_fighters = std::move(source);
    // The row count rounds up: nine fighters give (9 + 3) / 4 = 3 rows.
    grid->init(
        container->getContentSize(), [grid] { return int(grid->_fighters.count() + COLUMNS - 1) / COLUMNS; },
        [rowHeight](int) { return Size(ROW_WIDTH, rowHeight); },
        [grid](int row, SceneNode* used) { return grid->fillRow(row, used); });
    grid->setVerticalFillOrder(FillOrder::TopDown);
    container->addChild(grid);
    // Comes after addChild, because createRow takes the grid's parent as the touch clip.
    grid->reloadData();
    return grid;
}

SceneNode* FighterGrid::createRow() {
    SceneNode* const row = SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        ThumbnailBattleCharacter* const thumbnail = _thumbnails.emplace_back(ThumbnailBattleCharacter::create());
        const float width = thumbnail->getContentSize().width;
        thumbnail->setPosition(GAP + column * (width + GAP) + width / 2, THUMBNAIL_Y);
        thumbnail->_touchClipNode = getParent();
        thumbnail->setThumbnailTapEventCallback(_fighters.onTouched);
        row->addChild(thumbnail, 0, column);
    }
    return row;
}

SceneNode* FighterGrid::fillRow(int row, SceneNode* used) {
    SceneNode* const node = used ? used : createRow();
    for (int column = 0; column < COLUMNS; ++column) {
        auto* const thumbnail = static_cast<ThumbnailBattleCharacter*>(node->getChildByTag(column));
        const BattleCharacter* const fighter = _fighters.fighterAt(row * COLUMNS + column);
        thumbnail->setVisible(fighter);
        // A place past the end is cleared as well as hidden, or redraw would go on drawing its
        // former fighter.
        fighter ? _fighters.draw(thumbnail, *fighter) : thumbnail->reset();
    }
    return node;
}

void FighterGrid::reloadInPlace() {
    const float fromTop = getContentOffset().y - minContainerOffset().y;
    reloadData();
    const float top = minContainerOffset().y;
    // Keeps the distance from the top within the new list's ends: 150 from a top of -600 becomes
    // -150 when the top is now -300. The outer max lets the top win when a short list has its top
    // above the maximum.
    setContentOffset({0, std::max(top, std::min(top + fromTop, maxContainerOffset().y))});
}

// The picker gets a copy, since the thumbnail being redrawn is also the source of the record.
void FighterGrid::redraw() {
    for (ThumbnailBattleCharacter* const thumbnail : _thumbnails)
        if (const BattleCharacter* const shown = thumbnail->getThumnailCharacterInfo())
            _fighters.draw(thumbnail, BattleCharacter(*shown));
}

ThumbnailBattleCharacter* FighterGrid::findThumbnail(int characterId) const {
    for (ThumbnailBattleCharacter* const thumbnail : _thumbnails) {
        const BattleCharacter* const fighter = thumbnail->getThumnailCharacterInfo();
        // Rows put aside by the table keep their fighters, so thumbnails off the stage don't
        // count.
        if (thumbnail->isOnStage() && fighter && fighter->master->characterId == characterId) return thumbnail;
    }
    return nullptr;
}

void FighterGrid::showMarks(ThumbnailBattleCharacter* thumbnail, DisplayType type, SortOrder sortOrder) {
    const BattleCharacter* const fighter = thumbnail->getThumnailCharacterInfo();
    if (!fighter) return;
    // What is compared could not be read among them, so a frame stands for the number, and the notice moves.
    const SceneNode* const number = thumbnail->getVariable("_nodeSlotNo");
    thumbnail->getVariable("_nodeNotice")->setPositionY(number->getPositionY() + (type == PLAIN ? 0 : NOTICE_LIFT));
    if (type != PLAIN) {
        thumbnail->setVisibleMask(true);
        // Has to read the number's visibility before the next line hides it.
        thumbnail->setVisibleSelect(number->isVisible(), false);
        showMembers(thumbnail, false, {"_nodeSlotNo", "_rank"});
    }
    thumbnail->setVisibleStatus(type == STATUS);
    thumbnail->setVisibleSkill(type == SKILLS);
    // It no longer lies under them.
    thumbnail->getVariable("_labelNotice")->setOpacity(255);
    thumbnail->setVisibilityBySortOrder(sortOrder);
    thumbnail->setVisibleSupporterMark(true);
}

}  // namespace talvek::parts
