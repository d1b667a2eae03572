#include "app/parts/championship/ChampionshipEmblem.h"

#include "app/parameter/master/Data.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts::championship {

void showRankEmblem(SceneNode* holder, int eventId, int battlePoint) {
    const auto* const rank = parameter::master::Data::getInstance()->findPvpEventRank(eventId, battlePoint);
    if (rank && holder->getChildByTag(rank->rankId)) return;
    holder->removeAllChildren();
    if (!rank) return;
    if (auto* const emblem = BuilderNode::createFromFile(rank->getRankIcon(true).c_str()))
        holder->addChild(emblem, 0, rank->rankId);
}

}  // namespace talvek::parts::championship
