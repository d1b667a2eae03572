/*
 * Keeps at most one emblem in a holder and tags it with its rank id, by which a repeated call for
 * the same rank is recognised and builds nothing.
 */
#include "app/parts/championship/ChampionshipEmblem.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts::championship {

using parameter::master::PvpEventRank;

namespace {

void showEmblem(SceneNode* holder, const PvpEventRank* rank, bool isMedium) {
    // The tag tells the rank but not the size, so a holder should serve only one of the two sizes.
    if (rank && holder->getChildByTag(rank->rankId)) return;
    holder->removeAllChildren();
    if (!rank) return;
    if (auto* const emblem = BuilderNode::createFromFile(rank->getRankIcon(isMedium).c_str()))
        holder->addChild(emblem, 0, rank->rankId);
}

}  // namespace

void showRankEmblem(SceneNode* holder, int eventId, int battlePoint) {
    showEmblem(holder, rules().findPvpEventRank(eventId, battlePoint), true);
}

void showLargeEmblem(SceneNode* holder, const PvpEventRank* rank) { showEmblem(holder, rank, false); }

}  // namespace talvek::parts::championship
