#include "app/parts/PartList.h"
#include "app/parts/rune/RuneDetail.h"

namespace talvek::parts {

void addRuneParts() {
    addPart<RuneDetail>();
    addPlanned("AnimationBlinkRune");
    addPlanned("AnimationEnhanceRune");
    addPlanned("RuneEditCell");
    addPlanned("RuneSelector");
    addPlanned("ThumbnailRelease");
}

}  // namespace talvek::parts
