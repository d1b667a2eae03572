/*
 * Registers six part classes used on the rune screens, one `addPart` call each; this function
 * registers no class without its own line.
 */
#include "app/parts/PartList.h"
#include "app/parts/rune/RuneAnimations.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/parts/rune/RuneDetail.h"
#include "app/parts/rune/RuneEditPanel.h"

namespace talvek::parts {

void addRuneParts() {
    addPart<AnimationBlinkRune>();
    addPart<AnimationEnhanceRune>();
    addPart<RuneDetail>();
    addPart<RuneEditCell>();
    addPart<RuneSelector>();
    addPart<ThumbnailRelease>();
}

}  // namespace talvek::parts
