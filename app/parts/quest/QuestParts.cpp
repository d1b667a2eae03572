#include "app/parts/PartList.h"

namespace talvek::parts {

void addQuestParts() {
    addPlanned("CellQuestExtraAreaInformation");
    addPlanned("CellQuestStage");
    addPlanned("CellRuneInformation");
    addPlanned("CharaRankingGradeCellUnit");
    addPlanned("CharaRankingUsageGauge");
    addPlanned("SkillRankingGradeCellUnit");
    addPlanned("SkillRankingGradeNum");
    addPlanned("SkillRankingUsageGauge");
    addPlanned("ThumbnailQuestArea");
}

}  // namespace talvek::parts
