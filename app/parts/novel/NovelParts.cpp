/*
 * Registers three story parts by their type and announces five more by name alone.
 */
#include "app/parts/PartList.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/CharacterEmotion.h"
#include "app/parts/novel/NovelTextBox.h"

namespace talvek::parts {

void addNovelParts() {
    addPart<CharacterAnimation>();
    addPart<CharacterEmotion>();
    addPart<NovelTextBox>();
    // These are plain strings, so the compiler notices no misspelling.
    addPlanned("BattleDifficultyThumbnail");
    addPlanned("BattleDifficultyThumbnailCell");
    addPlanned("EventTitleBanner");
    addPlanned("NovelFooter");
    addPlanned("NovelRewardTextBox");
}

}  // namespace talvek::parts
