/*
 * Lists the reward rows of one event in a scrolling table and marks the row whose range holds the
 * player's place. init gathers the rows, addTable builds the table over them and scrolls it, and
 * fillCell draws a row whenever the table asks for a cell. A free function that puts a player
 * title into a holder serves both the cells here and other popups.
 */
#include "app/parts/championship/ChampionshipRewardList.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

constexpr auto CELL_LAYOUT = "ccbi/parts/eventBase/championship/PartsChampionshipRewardCell.ccbi";
constexpr float CELL_WIDTH = 280, CELL_HEIGHT = 80;
constexpr size_t REWARD_SLOTS = 4;

}  // namespace

bool ChampionshipRewardList::init(int eventId, int place) {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One)) return false;
    setTitle("랭킹 보상");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    // addTable reads both the place and the rows, so they must be set before it runs.
    _place = place;
    _rows = findAll(rules().getPvpEventRankingRewards(), [eventId](const Row& row) { return row.eventId == eventId; });
    addTable();
    return true;
}

// The table counts from the bottom.
void ChampionshipRewardList::addTable() {
    SceneNode* const clip = layout()->getVariable("_clip");
    const Size view = clip->getContentSize();
    const int count = int(_rows.size());
    const auto cellAt = [this, view, count](int index, SceneNode* used) {
        auto* const cell = used ? static_cast<BuilderNode*>(used) : BuilderNode::createFromFile(CELL_LAYOUT);
        cell->setPositionX(view.width / 2);
        // The index is turned round so that the first row stands at the top: of 10 rows, table
        // index 9 shows row 0. The cell may be a used one, so fillCell has to set everything that
        // differs between rows.
        fillCell(*cell, *_rows[count - 1 - index]);
        return cell;
    };
    auto* const table = TableViewEasyLambda::create(
        view, [count] { return count; }, [](int) { return Size(CELL_WIDTH, CELL_HEIGHT); }, cellAt);
    clip->addChild(table);

    // A place outside all ranges leaves 0, the top row.
    int current = 0;
    for (int i = 0; i < count; ++i)
        if (isCurrent(*_rows[i])) current = i;
    // Puts the current row at the lower edge, but never scrolls past the top. With 10 rows in a
    // view 400 high, row 7 gives min(160, 400) = 160, and row 2 gives min(560, 400) = 400, the top
    // of the list. With 3 rows the second value is 240 - 400 = -160, which lifts the short list to
    // the upper edge.
    const float distance = std::min((count - 1 - current) * CELL_HEIGHT, count * CELL_HEIGHT - view.height);
    table->setContentOffset({0, -distance});
    ScrollBar::create(table);
}

void ChampionshipRewardList::fillCell(BuilderNode& cell, const Row& row) const {
    cell.setLabelText("title", row.rankFrom == row.rankTo ? sentence("%d위", row.rankFrom)
                                                          : sentence("%d위 〜 %d위", row.rankFrom, row.rankTo));
    showMembers(&cell, isCurrent(row), {"currentRank"});

    const auto rewards = rules().findRewards(row.rewardGroupId);
    for (size_t i = 0; i < REWARD_SLOTS; ++i) {
        auto* const thumbnail = cell.getVariableAs<ThumbnailReward*>(format("item%zu", i + 1).c_str());
        // A reused cell may still show more rewards than this row has, so the slots left over are
        // hidden.
        thumbnail->setVisible(i < rewards.size());
        if (i < rewards.size()) thumbnail->setParameter(rewards[i]);
    }

    showPlayerTitle(cell.getVariable("titleNode"), row.pvpEventTitle);
    cell.runAnimation(row.pvpEventTitle.empty() ? "NoTitle" : "WithTitle");
}

bool ChampionshipRewardList::isCurrent(const Row& row) const { return row.rankFrom <= _place && _place <= row.rankTo; }

void showPlayerTitle(SceneNode* holder, const std::string& path) {
    holder->removeAllChildren();
    if (path.empty()) return;
    // The extension alone decides between layout and picture. If neither can be loaded the holder
    // stays empty, as the old title is already gone.
    const bool isLayout = path.find(".ccbi") != std::string::npos;
    SceneNode* const title = isLayout ? static_cast<SceneNode*>(BuilderNode::createFromFile(path.c_str())) : Sprite::create(path);
    if (title) holder->addChild(title);
}

}  // namespace talvek::parts
