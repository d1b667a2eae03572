/*
 * Hands both comic cell classes to addPart, one call each.
 */
#include "app/parts/PartList.h"
#include "app/parts/comic/ComicCells.h"

namespace talvek::parts {

void addComicParts() {
    addPart<CellCharacterComic>();
    addPart<CellComicCover>();
}

}  // namespace talvek::parts
