#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parameter::master {
class PvpEventRank;
}

namespace talvek::parts::championship {

// Makes the medium emblem of the rank for these points the holder's only child. One of the same rank stays; points that
// no rank covers get none.
void showRankEmblem(SceneNode* holder, int eventId, int battlePoint);
// The same with the large one of this rank, which may be null.
void showLargeEmblem(SceneNode* holder, const parameter::master::PvpEventRank* rank);

}  // namespace talvek::parts::championship
