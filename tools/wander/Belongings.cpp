/*
 * Flattens the player's record, his energies, the saved run, the quest areas and the shop's offers
 * into one line of text. Things that come in lists get an entry each, with their id in its name,
 * so that two descriptions can be compared name by name. Wanderer.cpp puts the line into orders to
 * the server, and asks for it only while no work is under way.
 */
#include "tools/wander/Belongings.h"

#include "app/AppData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/shop/GoodsState.h"
#include "lib/UnixTime.h"

namespace wander {

using talvek::player;
using talvek::rules;
using talvek::parameter::EnergyHelper;

std::string describeBelongings() {
    if (player().auth.userId == 0 || player().state.level == 0) return "";
    std::string text;
    const auto add = [&text](const std::string& name, int64_t count) { text += name + "=" + std::to_string(count) + " "; };
    add("user", player().auth.userId);
    add("time", talvek::UnixTime::getInstance()->getUnixTime());
    add("coin", player().coin);
    add("gem", player().freeGem + player().paidGem);
    add("friendPoint", player().friendPoint);
    add("pvpPoint", player().pvpPoint);
    add("trainerPoint", player().trainerPoint);
    add("firstEnergy", EnergyHelper::getCurrentFirstEnegry());
    add("secondEnergy", EnergyHelper::getCurrentSecondEnegry());
    add("leader", player().state.leaderUserBattleCharacterId);
    add("leadingTrainee", player().state.leaderProduceCharacterId);
    // Written as 1 or 0.
    add("run", talvek::thisRun::localSave().hasSaveDataFile());
    for (const auto& item : player().items)
        if (item->master) add("item" + std::to_string(item->master->itemId), item->count);
    for (const auto& fighter : player().battleCharacters) add("fighter" + std::to_string(fighter->userBattleCharacterId), 1);
    // One more than the plus count, so that a plain rune is not written as 0: plus 0 gives 1, and
    // plus 3 gives 4.
    for (const auto& rune : player().runes) add("rune" + std::to_string(rune->userRuneId), 1 + rune->plusCount);
    // Of today.
    add("unfollows", player().todaysFollowReleaseCount);
    for (const auto& area : rules().getQuestAreas()) {
        const int id = area.questAreaId;
        // Areas without a daily limit are left out.
        if (area.dailyClearableCount > 0) add("clears" + std::to_string(id), player().getNumberOfQuestAreaClearCount(id));
    }
    for (const auto& goods : talvek::appData().getAppealGoodsList())
        if (!talvek::parts::isTermOver(*goods)) add("offer" + std::to_string(goods->goodsId), 1);
    const auto& set = talvek::appData().getSpecialGoods();
    if (set && set->remainingCount == 0) add("offer" + std::to_string(set->goodsId), 1);
    // The blank at the end stays, for describeForServer puts its own word right behind it.
    return text;
}

}  // namespace wander
