/*
 * Hands eight part types of the story screens to addPart, so that a caller needs the one function
 * addStoryParts; a further part type needs its include and its own line there.
 */
#include "app/parts/PartList.h"
#include "app/parts/novel/BattleDifficultyThumbnail.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/CharacterEmotion.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/novel/NovelRewardTextBox.h"
#include "app/parts/novel/NovelTextBox.h"

namespace talvek::parts {

void addStoryParts() {
    addPart<CharacterAnimation>();
    addPart<CharacterEmotion>();
    addPart<NovelTextBox>();
    addPart<BattleDifficultyThumbnail>();
    addPart<BattleDifficultyThumbnailCell>();
    addPart<EventTitleBanner>();
    addPart<NovelFooter>();
    addPart<NovelRewardTextBox>();
}

}  // namespace talvek::parts
