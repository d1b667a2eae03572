#include "app/parts/PartList.h"

namespace talvek::parts {

void addComicParts() {
    addPlanned("CellCharacterComic");
    addPlanned("CellComicCover");
}

}  // namespace talvek::parts
