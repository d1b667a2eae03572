#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts::championship {

// Makes the medium emblem of the rank for these points the holder's only child. One of the same rank stays; points that
// no rank covers get none.
void showRankEmblem(SceneNode* holder, int eventId, int battlePoint);

}  // namespace talvek::parts::championship
