/*
 * Hands the node classes of the quest screens to addPart, one call for each type, so that a caller
 * registers them all through a single function.
 */
#include "app/parts/PartList.h"
#include "app/parts/quest/CellQuestStage.h"
#include "app/parts/quest/ThumbnailQuestArea.h"
#include "app/parts/quest/drop/DropCells.h"
#include "app/parts/quest/ranking/UsageRankingCells.h"

namespace talvek::parts {

void addQuestParts() {
    addPart<CellQuestExtraAreaInformation>();
    addPart<CellQuestStage>();
    addPart<CellRuneInformation>();
    addPart<CharaRankingGradeCellUnit>();
    addPart<CharaRankingUsageGauge>();
    addPart<SkillRankingGradeCellUnit>();
    addPart<SkillRankingGradeNum>();
    addPart<SkillRankingUsageGauge>();
    addPart<ThumbnailQuestArea>();
}

}  // namespace talvek::parts
