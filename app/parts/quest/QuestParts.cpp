#include "app/parts/PartList.h"
#include "app/parts/quest/drop/DropCells.h"
#include "app/parts/quest/ranking/UsageRankingCells.h"

namespace talvek::parts {

void addQuestParts() {
    addPart<CellQuestExtraAreaInformation>();
    addPlanned("CellQuestStage");
    addPart<CellRuneInformation>();
    addPart<CharaRankingGradeCellUnit>();
    addPart<CharaRankingUsageGauge>();
    addPart<SkillRankingGradeCellUnit>();
    addPart<SkillRankingGradeNum>();
    addPart<SkillRankingUsageGauge>();
    addPlanned("ThumbnailQuestArea");
}

}  // namespace talvek::parts
