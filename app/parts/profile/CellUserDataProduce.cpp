/*
 * Shows how many fighters of each rank a player has produced, as labels and as gauges measured
 * against the most frequent rank. The button's node stays hidden until setBattleCharaButton gives
 * it something to do.
 */
#include "app/parts/profile/CellUserDataProduce.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr int LOWEST_RANK = 5;
constexpr int COUNT_LIMIT = 1000;
constexpr float GAUGE_WIDTH = 141;
}  // namespace

bool CellUserDataProduce::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellUserDataProduce.ccbi")) return false;
    showMembers(layout(), false, {"_battleCharaListNode"});
    setHandler("_button", [this] { call(_buttonCallback); });
    return true;
}

void CellUserDataProduce::setData(int total, const std::vector<BattleCharacterDistribution>& distribution) {
    layout()->setLabelText("_labelTotal", "%d", total);
    // Starts at 1 so that the division below is never by zero when the counts are all 0 or the
    // list is empty.
    int highest = 1;
    for (const auto& entry : distribution) highest = std::max(highest, entry.count);
    for (const auto& entry : distribution) {
        if (entry.rank < LOWEST_RANK) continue;
        layout()->setLabelText(format("_labelRank_%d", entry.rank).c_str(),
                               entry.count >= COUNT_LIMIT ? "999+명" : format("%d 명", entry.count));
        SceneNode* const gauge = layout()->getVariable(format("_gauge_%d", entry.rank).c_str());
        if (!gauge) continue;
        gauge->setVisible(true);
        // With a highest count of 20, an entry of 5 gets 141 * 5 / 20 = 35.25.
        gauge->setContentSize({GAUGE_WIDTH * entry.count / highest, gauge->getContentSize().height});
    }
}

void CellUserDataProduce::setBattleCharaButton(std::function<void()> callback) {
    showMembers(layout(), true, {"_battleCharaListNode"});
    _buttonCallback = std::move(callback);
}

}  // namespace talvek::parts
