#pragma once

#include <functional>

#include "app/parameter/master/ChampionshipTables.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class ScrollView;
}

// What the box gacha's panel, its list of contents and its draws have in common.
namespace talvek::parts::box_gacha {

using Level = parameter::master::PvpEventBoxGacha;

// The two batches: of so many draws at most, and of exactly so many.
constexpr int SMALL_BATCH = 10, LARGE_BATCH = 100;

// By the player's tickets and what is left in the box.
int getAffordableDraws(const Level& level, int remainingCount);
// The tickets, and the buttons of both batches with their prices. They are hidden if fewer than `minDraws` can be paid.
void showBatches(BuilderNode* layout, const Level& level, int affordable, int minDraws);
// The ticket's picture.
void showPriceItem(BuilderNode* layout, const char* member, const Level& level);

// Gives a closed box the look of the level's.
void showBox(BuilderNode* layout, const char* member, const Level& level);

// Shows the first `count` of the group's children, one for each level, side by side around its middle.
void showLevels(SceneNode* group, int count, float step, float room);

// Adds as many rows as the rewards need, whose slots are named "0" to "2". Those that are left over are hidden.
void addRowsOfThree(ScrollView* list, size_t count, const std::function<BuilderNode*()>& makeRow,
                    const std::function<void(BuilderNode* row, BuilderNode* slot, size_t index)>& fillSlot);
// Puts what the list holds one below the other, and shows the top. Gives the height of all.
float stackRows(ScrollView* list);

}  // namespace talvek::parts::box_gacha
