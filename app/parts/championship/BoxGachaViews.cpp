/*
 * Works out what a box gacha level costs and shows, and lays out its buttons, boxes, level markers
 * and reward rows. The functions keep no state of their own: they read the level they are given,
 * the player's item count and one stored event id. For a list, addRowsOfThree goes first and
 * stackRows after it, because stackRows measures the rows already in the container.
 */
#include "app/parts/championship/BoxGachaViews.h"

#include <algorithm>
#include <string>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/championship/ChampionshipGacha.h"
#include "engine/widget/Control.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts::box_gacha {

namespace {

constexpr size_t COLUMNS = 3;
// Of wood, silver and gold, as all further levels.
constexpr int BOX_LOOKS = 3;

int getStock(const Level& level) { return player().getItemCount(level.priceItemId); }

}  // namespace

int getAffordableDraws(const Level& level, int remainingCount) {
    // A price below 1 gives no draws, which also keeps zero out of the division. With 37 tickets,
    // a price of 5 and 4 draws left in the box, the tickets allow 7 and the box cuts that to 4.
    // The outer max turns a negative remaining count into 0.
    return level.price < 1 ? 0 : std::max(0, std::min(remainingCount, getStock(level) / level.price));
}

void showPriceItem(BuilderNode* layout, const char* member, const Level& level) {
    const auto* const itemParam = rules().findItemById(level.priceItemId);
    if (ASSERTED(itemParam)) layout->setSpriteTexture(member, itemParam->getImagePath());
}

void showBatches(BuilderNode* layout, const Level& level, int affordable, int minDraws) {
    for (const char* const icon : {"ticketIcon", "countItem10", "countItem100"}) showPriceItem(layout, icon, level);
    layout->setLabelText("ticketPoint", "%d", getStock(level));
    showMembers(layout, affordable >= minDraws, {"draw10", "draw100"});
    if (affordable < minDraws) return;

    // With 7 affordable draws at a price of 3, the small button offers 7 draws for 21 tickets;
    // with 250 it offers 10 for 30. The large button shows the price of all 100 draws even while
    // it is disabled.
    const int many = std::min(affordable, SMALL_BATCH);
    layout->setSpriteTexture("btnDraw10Banner", "2d/home/gacha/gacha_home_text_gacha_%d.png", many);
    layout->setLabelText("countDraw10", "%d", many * level.price);
    layout->setLabelText("countDraw100", "%d", LARGE_BATCH * level.price);
    layout->getVariableAs<Control*>("btnDraw100")->setEnabled(affordable >= LARGE_BATCH);
    const int triedInEvent = AppData::getUserKVS()->getIntegerForKey(ChampionshipGacha::KEY_UD_LAST_BEST_REWARD_EVENT_ID, 0);
    showMembers(layout, triedInEvent != level.eventId, {"balloon"});
}

void showBox(BuilderNode* layout, const char* member, const Level& level) {
    // A level of 5 takes picture 3, and a level of 0 takes picture 1.
    const int look = std::clamp(level.pvpEventBoxGachaLevel, 1, BOX_LOOKS);
    layout->setSpriteTexture(member, "2d/eventBase/championship/gacha/box_%d.png", look);
}

void showLevels(SceneNode* group, int count, float step, float room) {
    count = std::clamp(count, 1, int(group->getChildrenCount()));
    // The group is only ever shrunk: 8 children with a step of 50 in a room of 300 give 0.75,
    // while 4 children stay at full size.
    group->setScale(std::min(1.f, room / (count * step)));
    int place = 0;
    for (SceneNode* const child : group->getChildren()) {
        child->setVisible(place < count);
        // Three children with a step of 50 stand at -50, 0 and 50, four at -75, -25, 25 and 75.
        child->setPositionX((place++ - (count - 1) / 2.f) * step);
    }
}

void addRowsOfThree(ScrollView* list, size_t count, const std::function<BuilderNode*()>& makeRow,
                    const std::function<void(BuilderNode*, BuilderNode*, size_t)>& fillSlot) {
    // Seven rewards make rows that begin at 0, 3 and 6; the last one fills its first slot and
    // hides the other two. `fillSlot` therefore never gets an index outside the rewards.
    for (size_t first = 0; first < count; first += COLUMNS) {
        BuilderNode* const row = makeRow();
        if (!ASSERTED(row)) return;
        list->getContainer()->addChild(row);
        for (size_t column = 0; column < COLUMNS; ++column) {
            auto* const slot = row->getVariableAs<BuilderNode*>(std::to_string(column).c_str());
            slot->setVisible(first + column < count);
            if (slot->isVisible()) fillSlot(row, slot, first + column);
        }
    }
}

float stackRows(ScrollView* list) {
    SceneNode* const container = list->getContainer();
    const Size& view = list->getViewSize();
    float total = 0;
    for (const SceneNode* const row : container->getChildren()) total += row->getContentSize().height;
    container->setContentSize({view.width, total});
    // Rows are placed from the top edge down: heights of 100, 100 and 80 give a total of 280 and
    // the positions 180, 80 and 0.
    float y = total;
    for (SceneNode* const row : container->getChildren()) {
        y -= row->getContentSize().height;
        row->setPosition(view.width / 2, y);
    }
    // Lines up the upper edges of container and view. A view of 200 with 280 of rows gets an
    // offset of -80; with only 120 of rows it gets 80, so a short list also begins at the top.
    list->setContentOffset({0, view.height - total});
    return total;
}

}  // namespace talvek::parts::box_gacha
